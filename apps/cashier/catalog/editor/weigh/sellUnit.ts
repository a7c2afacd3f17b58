import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { ItemDraft } from '../itemDraft';

/** Bundles, packages and services are never weighed. */
export const kindSwitchAvailable = (kind: string): boolean => ['menu_item', 'good', 'weight'].includes(kind);

/** What an item is when it is sold by the piece. */
function plainKindFor(stored: string, vertical: Vertical): string {
  if (stored !== 'weight') return stored;
  return vertical === 'fnb' ? 'menu_item' : 'good';
}

type SellUnit = Pick<ItemDraft, 'kind' | 'weightUnitLabel' | 'priceMinor' | 'costMinor'>;

/**
 * The price of a piece is not the price of a kilogram: whoever changes the unit enters both amounts anew, and whoever
 * changes their mind finds the old ones again.
 */
export function sellIn(unit: string, base: ItemDraft, vertical: Vertical): SellUnit {
  const kind = unit ? 'weight' : plainKindFor(base.kind, vertical);
  const isAsBefore = kind === base.kind && unit === base.weightUnitLabel;
  const { priceMinor, costMinor } = base;
  return {
    kind,
    weightUnitLabel: unit,
    ...(isAsBefore ? { priceMinor, costMinor } : { priceMinor: 0, costMinor: 0 }),
  };
}
