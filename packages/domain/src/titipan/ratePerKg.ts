import type { MoneyMinor } from '../money/amounts.ts';

/** What a kilogram costs on a line that was weighed: the price of the day on which it was taken in, options included. */
export const ratePerKg = (price: MoneyMinor, chargedGrams: number): MoneyMinor =>
  chargedGrams > 0 ? Math.floor((price * 1_000) / chargedGrams + 0.5) : 0;
