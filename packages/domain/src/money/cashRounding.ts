import type { MoneyMinor } from './amounts.ts';

/** The outlet's own rounding of every bill; it goes before the business's cash rounding. */
export type OutletRounding = 'none' | 'nearest_100' | 'nearest_500';

export interface CashRounding {
  /** 0 rounds nothing. */
  step: MoneyMinor;
  direction: 'up' | 'down' | 'nearest';
}

export interface RoundedAmount {
  rounded: MoneyMinor;
  /** `rounded` less the amount before. */
  adjustment: MoneyMinor;
}

export const OUTLET_ROUNDING_STEP: Readonly<Record<OutletRounding, MoneyMinor>> = {
  none: 0,
  nearest_100: 100,
  nearest_500: 500,
};

export function roundByPolicy(
  amount: MoneyMinor,
  step: CashRounding['step'],
  direction: CashRounding['direction'],
): RoundedAmount {
  const over = step > 0 ? amount % step : 0;
  if (over === 0) return { rounded: amount, adjustment: 0 };
  const goesUp = direction === 'up' || (direction !== 'down' && 2 * over >= step);
  const adjustment = goesUp ? step - over : -over;
  return { rounded: amount + adjustment, adjustment };
}

export function roundToNearest(amount: MoneyMinor, strategy: OutletRounding): RoundedAmount {
  return roundByPolicy(amount, OUTLET_ROUNDING_STEP[strategy], 'nearest');
}

/** What costs something never costs nothing: a single copy costs the smallest coin. */
export function roundGrandTotal(
  amount: MoneyMinor,
  cashRounding: CashRounding | null | undefined,
  outletRounding: OutletRounding | null | undefined,
): MoneyMinor {
  const rounded = roundCash(amount, cashRounding, outletRounding);
  if (amount <= 0 || rounded > 0) return rounded;
  return OUTLET_ROUNDING_STEP[outletRounding ?? 'none'] || (cashRounding?.step ?? 0);
}

/** The same for a part of a sum, which may well be nothing. */
export function roundCash(
  amount: MoneyMinor,
  cashRounding: CashRounding | null | undefined,
  outletRounding: OutletRounding | null | undefined,
): MoneyMinor {
  if (outletRounding && outletRounding !== 'none') return roundToNearest(amount, outletRounding).rounded;
  if (cashRounding) return roundByPolicy(amount, cashRounding.step, cashRounding.direction).rounded;
  return amount;
}

/** What a bill still owes, with the `time` that a running rental unit has cost so far. */
export function billDue(bill: {
  unrounded: MoneyMinor;
  time: MoneyMinor;
  cashRounding: CashRounding | null | undefined;
  outletRounding: OutletRounding | null | undefined;
  paidToDate: MoneyMinor;
}): MoneyMinor {
  const total = roundGrandTotal(bill.unrounded + bill.time, bill.cashRounding, bill.outletRounding);
  return Math.max(0, total - bill.paidToDate);
}
