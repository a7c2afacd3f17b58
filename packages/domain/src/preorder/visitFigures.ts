import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { DepositSettings } from '../titipan/deposit.ts';
import type { MomentRounding } from './momentRounding.ts';
import { visitCashRounding } from './visitCashRounding.ts';
import { defaultVisitDp, dpBelowMinimum, minimumDp, minimumParts, splitVisitDp } from './visitDeposit.ts';

/** One thing that a customer orders ahead: what it costs, and when that is paid. */
export interface OrderedAheadBill {
  bill: MoneyMinor;
  payTiming: 'full' | 'deposit' | 'pickup';
}

export interface VisitFigures {
  /** What is taken now for each thing that is ordered ahead. */
  parts: MoneyMinor[];
  /** The sum of which the deposit is a part. */
  depositOf: MoneyMinor;
  deposit: MoneyMinor;
  /** The least that the outlet takes of it. */
  minimum: MoneyMinor;
  isBelowMinimum: boolean;
  paidNow: MoneyMinor;
  rest: MoneyMinor;
}

/** What a customer pays now who takes some goods along and orders others. Without a `deposit` the outlet's usual one. */
export function visitFigures(about: {
  /** The goods that leave now, null where there are none. */
  sale: MoneyMinor | null;
  ahead: readonly OrderedAheadBill[];
  deposit: MoneyMinor | null;
  settings: DepositSettings | null | undefined;
}): VisitFigures {
  const { sale, ahead, settings } = about;
  const bills = ahead.filter(({ payTiming }) => payTiming === 'deposit').map(({ bill }) => bill);
  const depositOf = addAmounts(bills);
  const asked = about.deposit ?? defaultVisitDp(settings, bills);
  const deposit = Math.min(Math.max(0, Math.floor(asked)), depositOf);
  const shares = splitVisitDp(deposit, bills);
  const parts = ahead.map(({ bill, payTiming }) =>
    payTiming === 'full' ? bill : payTiming === 'deposit' ? shares.shift()! : 0,
  );
  const taken = addAmounts(parts);
  return {
    parts,
    depositOf,
    deposit,
    minimum: minimumDp(settings, bills),
    isBelowMinimum: dpBelowMinimum(deposit, settings, bills),
    paidNow: (sale ?? 0) + taken,
    rest: addAmounts(ahead.map(({ bill }) => bill)) - taken,
  };
}

export interface VisitPayment {
  sale: MoneyMinor | null;
  parts: MoneyMinor[];
  /** Of each thing that is ordered and paid in full: what its bill was rounded by. */
  rounded: MoneyMinor[];
  total: MoneyMinor;
}

/**
 * The same money as it is handed over: only cash is rounded, and once for all of it. Whoever pays something in full pays
 * a rounded bill and owes nothing; only a deposit leaves for later what no coin could pay.
 */
export function planVisitPayment(about: {
  sale: MoneyMinor | null;
  parts: readonly MoneyMinor[];
  bills: readonly MoneyMinor[];
  settings: DepositSettings | null | undefined;
  rounding: MomentRounding;
  /** Whether cash pays the rest, or all of it. */
  isCash: boolean;
  /** What is paid by other means before that. */
  nonCash?: MoneyMinor;
}): VisitPayment {
  const { sale, parts, bills, settings, rounding, isCash, nonCash = 0 } = about;
  const rounded = parts.map(() => 0);
  const totalOf = (plan: { sale: MoneyMinor | null; parts: MoneyMinor[] }): VisitPayment => ({
    ...plan,
    rounded,
    total: (plan.sale ?? 0) + addAmounts(plan.parts),
  });
  if (!isCash) return totalOf({ sale, parts: [...parts] });
  const isWhole = (at: number) => parts[at]! > 0 && parts[at] === bills[at];
  const only = (amounts: readonly MoneyMinor[]) => amounts.map((amount, at) => (isWhole(at) ? 0 : amount));
  const last = parts.findLastIndex((_, at) => isWhole(at));
  const whole = last < 0 ? sale : (sale ?? 0) + addAmounts(parts.filter((_, at) => isWhole(at)));
  const plan = visitCashRounding({
    sale: whole,
    parts: only(parts),
    rounding,
    nonCash,
    balances: only(bills),
    minimums: only(minimumParts(settings, bills)),
  });
  const adjustment = (plan.sale ?? 0) - (whole ?? 0);
  const taken = parts.map((part, at) => (isWhole(at) ? part : plan.parts[at]!));
  const saleInCash = (sale ?? 0) - Math.min(nonCash, sale ?? 0);
  const isOnSale = last < 0 || (saleInCash > 0 && saleInCash + adjustment >= 0);
  if (isOnSale) return totalOf({ sale: sale === null ? null : sale + adjustment, parts: taken });
  rounded[last] = adjustment;
  taken[last]! += adjustment;
  return totalOf({ sale, parts: taken });
}
