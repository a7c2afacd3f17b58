import type { MoneyMinor } from '../money/amounts.ts';

/** The cost of one base unit from that of a larger one: a price per kilogram gives that of a gram. */
export function baseUnitCostMinor(cost: MoneyMinor, factor: number): MoneyMinor {
  if (factor <= 1 || cost < 0) return cost;
  return Math.floor((cost + Math.floor(factor / 2)) / factor);
}
