import type { MoneyMinor } from './amounts.ts';
import { applyPercentBp } from './percent.ts';

const STEP = 1_000;

/** A part of the bill as guests give it: in whole thousands, and never nothing. */
export function tipFromPct(base: MoneyMinor, bp: number): MoneyMinor {
  if (base <= 0) return 0;
  return Math.max(STEP, Math.round(applyPercentBp(base, bp) / STEP) * STEP);
}
