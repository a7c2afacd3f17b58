import type { MoneyMinor } from '../money/amounts.ts';

export const MAX_SPLIT_PEOPLE = 1_000;

/**
 * The shares of a bill, in whole steps where everybody then still pays something. The first people pay the
 * odd steps, the last one what is below a step. Empty for a total or a number of people that can't be split.
 */
export function planEvenShares(total: MoneyMinor, people: number, step: number): MoneyMinor[] {
  const splits = total > 0 && Number.isFinite(total) && people >= 1 && people <= MAX_SPLIT_PEOPLE;
  if (!splits) return [];
  const count = Math.min(Math.floor(people), total);
  const whole = Math.floor(step);
  if (whole > 1) {
    const steps = Math.floor(total / whole);
    const shares = Array.from(
      { length: count },
      (_, index) => (Math.floor(steps / count) + (index < steps % count ? 1 : 0)) * whole,
    );
    shares[count - 1]! += total % whole;
    if (shares.every((share) => share > 0)) return shares;
  }
  const share = Math.floor(total / count);
  return [...Array<MoneyMinor>(count - 1).fill(share), total - share * (count - 1)];
}
