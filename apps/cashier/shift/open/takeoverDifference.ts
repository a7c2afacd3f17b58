import type { MoneyMinor } from '@meradin/domain/money/amounts';

export interface TakeoverDifference {
  /** Counted less expected. */
  diff: MoneyMinor;
  tone: 'match' | 'over' | 'short';
}

/** Null for whoever may not know what the drawer should hold. */
export function takeoverDifference(
  counted: MoneyMinor,
  expected: MoneyMinor | null,
): TakeoverDifference | null {
  if (expected === null) return null;
  const diff = counted - expected;
  return { diff, tone: diff === 0 ? 'match' : diff > 0 ? 'over' : 'short' };
}
