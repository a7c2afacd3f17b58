import { addAmounts, type MoneyMinor } from '../../money/amounts.ts';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import type { RentalPriceResult } from '../../rental/types.ts';
import { type HeldRentalDiscount, heldDiscountLinePlans } from './heldDiscounts.ts';
import { rentalPlayPayFree } from './rentalPlayPayFree.ts';
import type { TimeOfferRule } from './timeOffers.ts';

/**
 * What an offer takes off the time played so far, beside what was given already, at the prices that guests are told;
 * and how many minutes are missing where only longer play is rewarded.
 */
export function timeOfferEffect(
  played: { lines: readonly RentalTimeLine[]; deviceResult: RentalPriceResult },
  beside: readonly HeldRentalDiscount[],
  rule: TimeOfferRule,
): { off: MoneyMinor; missing: number } {
  const { segments, activeSeconds } = played.deviceResult;
  const plans = heldDiscountLinePlans(played.lines, [...beside, { ref: 'new', rule, reason: '' }], segments);
  const off = plans
    .filter(({ discount }) => discount.ref === 'new')
    .map(({ baseDelta, taxDelta, inclusive }) => (inclusive ? baseDelta + taxDelta : baseDelta));
  const isShort = rule.terms !== undefined && rentalPlayPayFree(segments, rule.terms).blocks === 0;
  const missing = isShort ? Math.max(1, rule.terms!.playMin - Math.floor(activeSeconds / 60)) : 0;
  return { off: 0 - addAmounts(off), missing };
}
