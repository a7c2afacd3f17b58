import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { ItemDraft } from '../itemDraft';

/** Bundles and packages are never weighed; of services, those of a service business, such as a wash. */
export const kindSwitchAvailable = (kind: string, vertical: Vertical): boolean =>
  ['menu_item', 'good', 'weight'].includes(kind) || (kind === 'service' && vertical === 'service');

/** What an item is when it is sold by the piece. */
function plainKindFor({ kind, revenueClass }: ItemDraft, vertical: Vertical): string {
  if (revenueClass && kind !== 'menu_item') return revenueClass === 'service' ? 'service' : 'good';
  if (kind !== 'weight') return kind;
  return vertical === 'fnb' ? 'menu_item' : 'good';
}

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
