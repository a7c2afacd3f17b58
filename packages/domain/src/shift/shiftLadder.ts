import type { MoneyMinor } from '../money/amounts.ts';

/** Gross sales at the top of the shift report: the net sales with what was taken off them put back. */
export function shiftLadderGross(shift: {
  netSalesPretax: MoneyMinor;
  discounts: MoneyMinor;
  refundPretax?: MoneyMinor | null;
}): MoneyMinor {
  return shift.netSalesPretax + shift.discounts + (shift.refundPretax ?? 0);
}
