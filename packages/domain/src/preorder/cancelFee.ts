import type { MoneyMinor } from '../money/amounts.ts';
import { applyPercentBp } from '../money/percent.ts';

/** An agreed cap this close to the whole bill is the bill itself, give or take its rounding. */
export const PREORDER_FORFEIT_ROUNDING_SLACK = 999;

/**
 * One fee for each bill of a visit. The value is rupiah for a "fixed" fee, which is charged once a visit,
 * and basis points for a "percent" one; any other kind charges nothing.
 */
export function visitCancelFees(kind: string, value: number, bases: readonly MoneyMinor[]): MoneyMinor[] {
  if (kind === 'percent') return bases.map((base) => applyPercentBp(Math.max(base, 0), value, 'half_up'));
  const charged = kind === 'fixed' ? bases.findIndex((base) => base > 0) : -1;
  return bases.map((base, index) => (index === charged ? Math.min(value, base) : 0));
}

/** Fees are taken of the bill before its rounding. */
export function preorderCancelFeeBase(grandTotal: MoneyMinor, roundingAdjustment: MoneyMinor): MoneyMinor {
  return Math.max(grandTotal - roundingAdjustment, 0);
}

/** Whether the customer agreed to lose a part of the down payment, and not simply all of it. */
export function preorderForfeitCapStands(cap: MoneyMinor, base: MoneyMinor): boolean {
  return cap > 0 && cap < base - PREORDER_FORFEIT_ROUNDING_SLACK;
}

export function preorderCancelFeeCap(cap: MoneyMinor, base: MoneyMinor): MoneyMinor {
  return preorderForfeitCapStands(cap, base) ? cap : 0;
}

export function preorderCancelFee(
  kind: string,
  value: number,
  base: MoneyMinor,
  cap: MoneyMinor,
): MoneyMinor {
  const [fee = 0] = visitCancelFees(kind, value, [base]);
  return Math.min(fee, preorderCancelFeeCap(cap, base));
}
