/*
 * Gathers real items and prices from the catalogue, so that a commission rate can be explained by
 * an example. The catalogue comes from a hook, while the margin rows come from a request and start
 * out empty, so inMaterials may turn up later than the other samples. One memo derives everything
 * from both, and is rebuilt when the catalogue, the margins or the locale change.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ItemMarginRow } from '@meradin/wire/reports/itemMargin';
import { useEffect, useMemo, useState } from 'react';
import { fetchItemMargin } from '../../api/reports/itemMargin';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';
import { isPerKg } from '../../order/weighedWork';
import { type DealSample, dearestInMaterials } from './dealExample';

const DAYS = 30;

export interface DealSamples {
  service: DealSample | undefined;
  goods: DealSample | undefined;
  /** Undefined where no service is known to take any material. */
  inMaterials: DealSample | undefined;
  of: (itemId: string | null) => DealSample | undefined;
  /** Of all services, where some cost by the kilogram. */
  eachNota: 'deal.eachNotaByKilo' | undefined;
}

/** What is sold here, to explain a deal by. */
export function useDealSamples(outletId: string, today: string): DealSamples {
  const locale = useLocale();
  const { items, knownItemsById } = useCatalog();
  const [margins, setMargins] = useState<readonly ItemMarginRow[]>([]);
  useEffect(() => {
    // The cleanup sets this flag, so an answer for an earlier outlet or day, or one after
    // unmounting, doesn't replace the margins.
    let isGone = false;
    // Whoever may not see it, or has no connection, reads a simpler example.
    fetchItemMargin({ from: addDays(today, -DAYS), to: today, outletId }).then(
      ({ rows }) => !isGone && setMargins(rows),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [outletId, today]);
  return useMemo(() => {
    const sample = (item: CatalogItem | undefined) =>
      item && { name: pickName(item, locale), price: item.unit_price_minor };
    // An item priced 0 is passed over, since a percentage of it would explain nothing.
    const first = (cls: string) =>
      sample(items.find((item) => item.unit_price_minor > 0 && lineClassOf(item) === cls));
    // Pairs of variant id and item, by which margin rows can be traced to a name. An item with a
    // sole variant and two listed ones gives three pairs; a missing id gives none, and a repeated
    // id collapses in the Map.
    const sizes = items
      .filter((item) => lineClassOf(item) === 'service')
      .flatMap((item) =>
        [item.sole_variant_id, ...(item.variants ?? []).map(({ id }) => id)].flatMap((id) =>
          id ? [[id, { id: item.id, name: pickName(item, locale) }] as const] : [],
        ),
      );
    return {
      service: first('service'),
      goods: first('goods'),
      inMaterials: dearestInMaterials(margins, new Map(sizes)),
      of: (itemId) => sample(itemId ? knownItemsById.get(itemId) : undefined),
      eachNota: items.some(isPerKg) ? 'deal.eachNotaByKilo' : undefined,
    };
  }, [items, knownItemsById, margins, locale]);
}
