import { computeCartTotals, type TaxContext } from '../bill/cartTotals.ts';
import type { TaxedLine } from '../bill/taxContext.ts';
import type { CourseBill } from './courseBills.ts';

/** What it costs to be late is nothing that was sold, and bears no tax. */
export const LATE_FEE = {
  isOpenItem: true,
  cls: 'biaya_lain',
  openTaxable: false,
  openApplyPpn: false,
  openApplyPb1: false,
} as const;

/** What a family will be asked for at the till when it pays these months at once. */
export function feeCharge(
  bills: readonly (Pick<CourseBill, 'price'> & Partial<Pick<CourseBill, 'lateFee'>> & { courseId: string })[],
  taxes: TaxContext<TaxedLine>,
): number {
  const lines = bills.flatMap(({ courseId, price, lateFee = 0 }, at): TaxedLine[] => [
    { id: `${at}`, itemId: courseId, price, qty: 1 },
    ...(lateFee > 0 ? [{ ...LATE_FEE, id: `${at} late`, price: lateFee, qty: 1 }] : []),
  ]);
  return computeCartTotals(lines, taxes).totalRounded;
}
