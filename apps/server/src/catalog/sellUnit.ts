import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import type { ItemRow } from './itemRows.ts';

type Sold = Pick<ItemChange, 'kind' | 'weight_unit_label'>;

/** What an item is weighed in; empty for what is counted. */
export const unitOf = ({ kind, weight_unit_label }: Sold): string =>
  kind === 'weight' ? weight_unit_label?.trim() || 'gram' : '';

export interface SellUnitChange {
  before: string;
  /** How many new units are in an old one; null between pieces and weight, where nobody can work that out. */
  smaller: number | null;
}

/** Null when one of the item stays as much as it was. */
export function sellUnitChange(item: ItemRow, change: Sold): SellUnitChange | null {
  const { kind = item.kind, weight_unit_label = item.weight_unit_label } = change;
  const [before, after] = [unitOf(item), unitOf({ kind, weight_unit_label })];
  const smaller = smallerBy(before, after);
  return before === after || smaller === 1 ? null : { before, smaller };
}

/** How many of one unit are in one of another; null where nobody can work that out. */
export function smallerBy(before: string, after: string): number | null {
  const [one, other] = [gramsPerUnit(before), gramsPerUnit(after)];
  return one && other ? one / other : null;
}

/** Money is whole, and what had a price isn't given away for being measured in grams. */
export const priceInUnit = (price: number, smaller: number): number =>
  price === 0 ? 0 : Math.max(1, Math.round(price / smaller));
