import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';

export interface GivenBackLine {
  amount_minor: MoneyMinor;
  tax_refunded_minor: MoneyMinor;
  service_refunded_minor: MoneyMinor;
}

/** What each line of a refund brought the guest, taxes and service included. Together never more than went back. */
export function refundLinesBackMinor(refund: {
  amount: MoneyMinor;
  lines: readonly GivenBackLine[];
}): MoneyMinor[] {
  const back = refund.lines.map(
    (line) => line.amount_minor + line.tax_refunded_minor + line.service_refunded_minor,
  );
  const tooMuch = largestRemainder(addAmounts(back) - refund.amount, back);
  return back.map((amount, at) => amount - tooMuch[at]!);
}
