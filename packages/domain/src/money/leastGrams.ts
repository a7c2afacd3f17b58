import { addAmounts } from './amounts.ts';

interface WeighedItem {
  min_charge_grams?: number | null | undefined;
  min_charge_scope?: 'nota' | 'bag' | undefined;
}

/** The least that some bags of one wash are charged as: once for all of them, or each bag by itself. */
export function leastGrams(bags: readonly number[], item: WeighedItem | undefined): number {
  const least = item?.min_charge_grams ?? 0;
  return item?.min_charge_scope === 'bag' ? addAmounts(bags.map((grams) => Math.max(grams, least))) : least;
}
