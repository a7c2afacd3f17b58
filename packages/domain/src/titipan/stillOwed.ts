import type { MoneyMinor } from '../money/amounts.ts';

interface Owing {
  total: MoneyMinor;
  paid: MoneyMinor;
  /** Taken at a till that hasn't sent it yet. */
  awaited?: MoneyMinor | undefined;
}

/** What a customer has paid, as far as anybody can know. What another till took too much isn't here to go back. */
export const paidSoFar = ({ total, paid, awaited = 0 }: Owing): MoneyMinor =>
  paid + Math.max(0, Math.min(awaited, total - paid));

/** What they still owe; below zero where they have paid too much. */
export const stillOwed = (owing: Owing): MoneyMinor => owing.total - paidSoFar(owing);
