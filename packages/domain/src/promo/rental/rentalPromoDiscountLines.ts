/*
 * Turns a promotion rule into a plain amount and hands that to the discount by hand, which splits
 * it over the tax rates and caps it at the time's net. The rule is checked first, so the sums
 * below only see whole numbers in range.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import { RentalPriceError } from '../../rental/types.ts';
import { FULL_DISCOUNT_BP } from '../engine/percentBpOf.ts';
import { discountableNet, type RentalDiscount, rentalDiscountLines } from './rentalDiscountLines.ts';

/** A promotion on rental time, ready to be reckoned. */
export interface RentalPromoRule {
  /** "percent_off", "fixed_off", or "play_pay". */
  kind: string;
  /**
   * For "percent_off", from 1 up to `FULL_DISCOUNT_BP`; when absent it counts as 0 and is refused.
   */
  percentBp?: number;
  /** For "play_pay" the worth of the free minutes. */
  amount?: MoneyMinor;
  /** The most that a percentage or free minutes give; 0 for no limit. */
  maxOff?: MoneyMinor;
}

export function rentalPromoDiscountLines(
  lines: readonly RentalTimeLine[],
  rule: RentalPromoRule,
): RentalDiscount {
  const { kind, percentBp = 0, amount = 0, maxOff = 0 } = rule;
  checkRule(kind, percentBp, amount, maxOff);
  const asked =
    kind === 'percent_off' ? mulDivHalfUp(discountableNet(lines), percentBp, FULL_DISCOUNT_BP) : amount;
  // A `maxOff` of 0 has to be skipped, or it would limit the discount to nothing.
  const limited = kind !== 'fixed_off' && maxOff > 0 ? Math.min(asked, maxOff) : asked;
  // Passed on, a 0 would be reported as "discount_invalid" instead.
  if (limited < 1) throw new RentalPriceError('discount_no_charge');
  return rentalDiscountLines(lines, 'amount', limited);
}

function checkRule(kind: string, percentBp: number, amount: number, maxOff: number): void {
  const isWhole = (value: number, from: number, to = Number.MAX_SAFE_INTEGER) =>
    Number.isInteger(value) && value >= from && value <= to;
  const checks: Record<string, boolean> = {
    percent_off: isWhole(percentBp, 1, FULL_DISCOUNT_BP) && isWhole(maxOff, 0),
    fixed_off: isWhole(amount, 1),
    play_pay: isWhole(amount, 0) && isWhole(maxOff, 0),
  };
  // A plain lookup would find inherited names such as "toString" and take them for valid.
  if (!Object.hasOwn(checks, kind)) throw new RentalPriceError('promo_kind_not_for_rental');
  if (!checks[kind]) throw new RentalPriceError('discount_invalid');
}
