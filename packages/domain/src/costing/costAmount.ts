/*
 * Turns whole amounts into fractions for exact sums and back into numbers, with an error in place
 * of a result that would lose digits.
 */
import { MICROS_PER_RUPIAH, type MoneyMinor } from '../money/amounts.ts';
import { mulDivHalfUp } from '../money/mulDiv.ts';
import { type Fraction, plus, rounded, whole, ZERO } from './fraction.ts';
import { RecipeCostError } from './recipeCostError.ts';

const MAX_AMOUNT = BigInt(Number.MAX_SAFE_INTEGER);

/** Money of either unit, rupiah or micro-rupiah. */
export function readAmount(amount: number): Fraction {
  // NaN and infinity fail here as invalid; a whole number beyond the exact range fails next, as
  // overflow.
  if (!Number.isInteger(amount)) throw new RecipeCostError('recipe_cost_invalid');
  if (!Number.isSafeInteger(amount)) throw new RecipeCostError('recipe_cost_overflow');
  return whole(amount);
}

export function roundedAmount(amount: Fraction): number {
  const value = rounded(amount);
  // Compared while still a bigint, because Number() would silently round a larger value.
  if (value > MAX_AMOUNT || value < -MAX_AMOUNT) throw new RecipeCostError('recipe_cost_overflow');
  return Number(value);
}

export function sumOfAmounts(amounts: readonly number[]): number {
  // Starting from ZERO lets an empty list through.
  return roundedAmount(amounts.map(readAmount).reduce(plus, ZERO));
}

export function microsToMinor(micros: number): MoneyMinor {
  return mulDivHalfUp(micros, 1, MICROS_PER_RUPIAH);
}
