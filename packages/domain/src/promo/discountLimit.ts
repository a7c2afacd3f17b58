import type { MoneyMinor } from '../money/amounts.ts';

/** How much of a bill staff may take off by themselves: a whole percent, "all" for nothing at all, null without a limit. */
export type DiscountLimitPct = number | 'all' | null;

/** Of rupiah that rounding moves. */
export const ROUNDING_SLACK = 100;

/** As a business keeps it. "all" is a flag of its own beside a percent, which older tills go by. */
export interface StoredDiscountLimit {
  manual_discount_limit_pct?: number | null | undefined;
  manual_discount_limit_all?: boolean | undefined;
}

export const storedDiscountLimit = (limit: DiscountLimitPct) => ({
  manual_discount_limit_pct: limit === 'all' ? 10 : limit,
  manual_discount_limit_all: limit === 'all',
});

export function readDiscountLimit(stored: StoredDiscountLimit | undefined): DiscountLimitPct {
  const { manual_discount_limit_pct: pct, manual_discount_limit_all: all } = stored ?? {};
  if (!pct) return null;
  return all && pct === 10 ? 'all' : pct;
}

export function discountLimitAmount(base: MoneyMinor, limit: DiscountLimitPct): MoneyMinor {
  if (limit === null) return base;
  return limit === 'all' ? 0 : Math.floor((base * limit) / 100);
}

export const isOverDiscountLimit = (amount: MoneyMinor, base: MoneyMinor, limit: DiscountLimitPct): boolean =>
  limit !== null && amount > discountLimitAmount(base, limit);

/** What it takes to give the discount: nothing more, a manager's PIN, or another person. */
export function manualDiscountGate(discount: {
  amount: MoneyMinor;
  base: MoneyMinor;
  limitPct: DiscountLimitPct;
  canOutright: boolean;
  needsPin: boolean;
}): 'free' | 'pin' | 'blocked' {
  const { amount, base, limitPct, canOutright, needsPin } = discount;
  if (canOutright || !isOverDiscountLimit(amount, base, limitPct)) return 'free';
  return needsPin ? 'pin' : 'blocked';
}
