import type { MoneyMinor } from '../money/amounts.ts';
import { addAmounts } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';
import { computePresetDiscount, type Preset } from '../promo/presetDiscount.ts';
import {
  type BillLineFacts,
  clampDiscount,
  isFixedCartLine,
  lineDiscountGross,
  lineGross,
} from './billLine.ts';

export interface GivenDiscount {
  amount: MoneyMinor;
  /** Of a percentage: what it comes to is worked out by the lines. */
  rule?: Preset | undefined;
}

/** What each line bears of a discount of the whole bill. */
export function discountShares(
  lines: readonly BillLineFacts[],
  { amount, rule }: GivenDiscount,
): MoneyMinor[] {
  const weights = lines.map((line) => {
    const gross = lineGross(line);
    return isFixedCartLine(line) ? 0 : Math.max(0, gross - lineDiscountGross(line, gross));
  });
  const base = addAmounts(weights);
  return largestRemainder(clampDiscount(rule ? computePresetDiscount(rule, base) : amount, base), weights);
}
