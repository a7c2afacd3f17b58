import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { applyPercentBp } from '../money/percent.ts';
import type { DepositSettings } from '../titipan/deposit.ts';
import { preorderMinimumDeposit } from './deposit.ts';
import { splitByWeights } from './splitByWeights.ts';

/** What an outlet says about deposits; nothing while its settings have never been read. */
type Settings = DepositSettings | null | undefined;
type Bills = readonly MoneyMinor[];

/** The least that each preorder of a visit takes ahead, where it takes anything. */
export const minimumParts = (settings: Settings, bills: Bills): MoneyMinor[] =>
  bills.map((bill) => preorderMinimumDeposit(bill, settings?.min_deposit_bp ?? 0));

export const minimumDp = (settings: Settings, bills: Bills): MoneyMinor =>
  addAmounts(minimumParts(settings, bills));

/** What the till proposes for all preorders of a visit together. */
export function defaultVisitDp(settings: Settings, bills: Bills): MoneyMinor {
  const total = Math.max(0, addAmounts(bills));
  const { dp_default_kind: kind, dp_default_value = 0 } = settings ?? {};
  const value = Math.max(0, dp_default_value);
  if (kind === 'pct') return Math.min(total, applyPercentBp(total, value, 'half_up'));
  return kind === 'fixed' ? Math.min(total, value) : 0;
}

/** Nothing is never too little: such preorders are paid when they are fetched. */
export const dpBelowMinimum = (deposit: MoneyMinor, settings: Settings, bills: Bills): boolean =>
  deposit > 0 && deposit < minimumDp(settings, bills);

export interface DpChip {
  pct: 25 | 50 | 75 | 100;
  amount: MoneyMinor;
}

export function dpChips(total: MoneyMinor): DpChip[] {
  const whole = Math.max(0, Math.floor(total));
  return ([25, 50, 75, 100] as const).map((pct) => ({
    pct,
    amount: applyPercentBp(whole, pct * 100, 'half_up'),
  }));
}

export function payTimingOf(deposit: MoneyMinor, bill: MoneyMinor): 'now' | 'deposit' | 'pickup' {
  if (deposit <= 0) return 'pickup';
  return deposit >= bill ? 'now' : 'deposit';
}

/** Shares one deposit out by what the preorders cost; none gets more than its bill. */
export function splitVisitDp(deposit: MoneyMinor, bills: Bills): MoneyMinor[] {
  if (bills.length === 0) return [];
  const rooms = bills.map((bill) => Math.max(0, bill));
  const amount = Math.min(Math.max(0, Math.floor(deposit)), addAmounts(rooms));
  const shares = splitByWeights(amount, rooms);
  // The last one takes what rounding has left, which may be more than it costs.
  let excess = 0;
  for (let index = shares.length - 1; index >= 0; index--) {
    const over = Math.max(0, shares[index]! - rooms[index]!);
    shares[index]! -= over;
    excess += over;
  }
  for (let index = shares.length - 1; excess > 0 && index >= 0; index--) {
    const more = Math.min(excess, rooms[index]! - shares[index]!);
    shares[index]! += more;
    excess -= more;
  }
  return shares;
}
