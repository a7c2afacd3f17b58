/*
 * Gives three views of the catalogue items that aren't archived and cost more than zero: a list
 * sorted by name, a map of the same objects by id, and a map of the untouched catalogue items.
 * They are made together and keep their identity until the catalogue or the locale changes.
 */
import type { TaxedItems } from '@meradin/domain/bill/taxContext';
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { PromoItem } from '@meradin/domain/promo/draft/promoItem';
import { useMemo } from 'react';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';

/** What an offer can be about: everything on the menu that has a price. */
export function usePromoItems(): {
  items: readonly PromoItem[];
  itemsById: ReadonlyMap<string, PromoItem>;
  /** The same with what their taxes hang on. */
  menu: TaxedItems;
} {
  const locale = useLocale();
  const { itemsById } = useCatalog();
  return useMemo(() => {
    const sold = [...itemsById.values()].filter((item) => !item.archived_at && item.unit_price_minor > 0);
    // The sort works on the new array that map made, so sold keeps the order of the catalogue, and
    // menu with it.
    const items = sold
      .map(
        (item): PromoItem => ({
          id: item.id,
          name: pickName(item, locale),
          price: item.unit_price_minor,
          weighed: item.kind === 'weight',
        }),
      )
      .sort((a, b) => a.name.localeCompare(b.name, locale));
    return {
      items,
      itemsById: new Map(items.map((item) => [item.id, item])),
      menu: new Map(sold.map((item) => [item.id, item])),
    };
  }, [itemsById, locale]);
}
