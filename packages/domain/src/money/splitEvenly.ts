import type { MoneyMinor } from './amounts.ts';

/** Equal whole parts; the last one takes what doesn't divide. */
export function splitEvenly(amount: MoneyMinor, parts: number): MoneyMinor[] {
  const part = Math.floor(amount / parts);
  return Array.from({ length: parts }, (_, index) => (index < parts - 1 ? part : amount - part * index));
}
