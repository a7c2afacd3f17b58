import type { MoneyMinor } from '../money/amounts.ts';
import { readAmount, roundedAmount } from './costAmount.ts';
import { dividedBy, type Fraction, minus, parseDecimal, times } from './fraction.ts';
import { RecipeCostError } from './recipeCostError.ts';

/**
 * The cost that a refund takes back, for the quantity refunded up to now and that after it. Refunds of a
 * line in several steps take back exactly its cost in the end.
 */
export function proportionalReversal(
  lineCost: MoneyMinor,
  lineQuantity: string,
  refundedBefore: string,
  refundedAfter: string,
  active: boolean,
): MoneyMinor {
  const cost = readAmount(lineCost);
  const [sold, before, after] = [lineQuantity, refundedBefore, refundedAfter].map(parseDecimal);
  const valid = sold && before && after && sold.num > 0n && before.num >= 0n && !isBelow(after, before);
  if (!valid) throw new RecipeCostError('refund_quantity_invalid');
  if (isBelow(sold, after)) throw new RecipeCostError('refund_quantity_exceeds_line');
  if (!active) return 0;
  const costOf = (quantity: Fraction) => roundedAmount(dividedBy(times(cost, quantity), sold));
  return costOf(after) - costOf(before);
}

function isBelow(a: Fraction, b: Fraction): boolean {
  return minus(a, b).num < 0n;
}
