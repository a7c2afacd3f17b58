import { addAmounts } from '../../money/amounts.ts';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import type { RentalSegment } from '../../rental/types.ts';
import { type DiscountLimitPct, isOverDiscountLimit, ROUNDING_SLACK } from '../discountLimit.ts';
import { type HeldRentalDiscount, heldDiscountLinePlans, withoutTax } from './heldDiscounts.ts';
import type { TimeOfferRule } from './timeOffers.ts';

/**
 * What a further discount on played time takes off together with those that stand already, and whether that is more
 * than staff may give by themselves.
 */
export function judgeTimeDiscount(
  { lines, segments }: { lines: readonly RentalTimeLine[]; segments: readonly RentalSegment[] },
  held: readonly HeldRentalDiscount[],
  rule: TimeOfferRule,
  limit: DiscountLimitPct,
): { amount: number; isOver: boolean } {
  const off = heldDiscountLinePlans(lines, [...held, { ref: '', rule, reason: '' }], segments);
  const amount = -addAmounts(off.map(({ baseDelta }) => baseDelta));
  const time = addAmounts(lines.map(({ subtotal }) => subtotal));
  const slack = limit === 'all' ? 0 : ROUNDING_SLACK;
  // In the first minutes there may be little yet to take a share of, and an amount can't be judged by what comes.
  const { kind, percentBp = 0, amount: sum = 0 } = withoutTax(lines, rule);
  const isOverAlone =
    kind === 'percent_off'
      ? isOverDiscountLimit(percentBp / 100, 100, limit)
      : isOverDiscountLimit(sum - slack, time, limit);
  return { amount, isOver: isOverAlone || isOverDiscountLimit(amount - slack, time, limit) };
}
