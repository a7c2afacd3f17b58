import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { type ItemDraft, sizesOf } from '../itemDraft';

/** Bundles and packages are never weighed; of services, those of a service business, such as a wash. */
export const kindSwitchAvailable = (kind: string, vertical: Vertical): boolean =>
  ['menu_item', 'good', 'weight'].includes(kind) || (kind === 'service' && vertical === 'service');

/** What an item is when it is sold by the piece. */
function plainKindFor({ kind, revenueClass }: ItemDraft, vertical: Vertical): string {
  if (revenueClass && kind !== 'menu_item') return revenueClass === 'service' ? 'service' : 'good';
  if (kind !== 'weight') return kind;
  return vertical === 'fnb' ? 'menu_item' : 'good';
}

/** Whether a price stands for another amount than before. */
export function isSoldAnew({ draft, base }: { draft: SoldIn; base: SoldIn }): boolean {
  const [now = '', before = ''] = [draft, base].map(({ kind, weightUnitLabel }) =>
    weighedUnitOf({ kind, weight_unit_label: weightUnitLabel }),
  );
  return now !== before;
}
type SoldIn = Pick<ItemDraft, 'kind' | 'weightUnitLabel'>;

/** What each size costs in the new unit. */
export const switchSizeVariantPrices = (typed: ItemDraft['sizePrices']) =>
  Object.entries(typed).flatMap(([item_variant_id, digits]) => {
    const unit_price_minor = Number(digits) || 0;
    return unit_price_minor > 0 ? { item_variant_id, unit_price_minor } : [];
  });

/**
 * Each size needs its new price before the item is sold by it. Those of a copy are gone as soon as somebody tries another
 * unit.
 */
export const lacksSizePrices = ({
  item,
  copyOf,
  draft,
  base,
}: {
  item?: CatalogItem;
  copyOf?: CatalogItem;
  draft: ItemDraft;
  base: ItemDraft;
}): boolean =>
  sizesOf(item ?? copyOf).some(
    ({ id, unit_price_minor }) =>
      !(Number(draft.sizePrices[id]) > 0) && (item ? isSoldAnew({ draft, base }) : unit_price_minor > 0),
  );

type SellUnit = Pick<ItemDraft, 'kind' | 'weightUnitLabel' | 'priceMinor' | 'costMinor'>;

/**
 * The price of a piece is not the price of a kilogram: whoever changes the unit enters both amounts anew, and whoever
 * changes their mind finds the old ones again.
 */
export function sellIn(unit: string, base: ItemDraft, vertical: Vertical): SellUnit {
  const kind = unit ? 'weight' : plainKindFor(base, vertical);
  const isAsBefore = kind === base.kind && unit === base.weightUnitLabel;
  const { priceMinor, costMinor } = base;
  return {
    kind,
    weightUnitLabel: unit,
    ...(isAsBefore ? { priceMinor, costMinor } : { priceMinor: 0, costMinor: 0 }),
  };
}
