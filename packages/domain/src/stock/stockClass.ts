import { dualStatus } from './dualUnit.ts';
import type { FreeStock } from './stockSnapshot.ts';
import { productStockStatus, sizeFactsOf, statusLevel } from './stockStatus.ts';

export type StockClass = 'out' | 'low' | 'recount' | 'uncounted' | 'ok' | 'none' | 'derived';

/** What the rules need of an item beside its stock. */
export interface StockedItem {
  isIngredient: boolean;
  /** At the outlet whose stock it is. */
  isSold: boolean;
}

/** So long after the last of it has left, what an outlet no longer sells is missed by nobody. */
const MISSED_MS = 14 * 24 * 60 * 60_000;

/** Nobody sells it here any more, nor takes it to use or to send it on. */
export const isGoneFrom = ({ lastMovedAt = '' }: FreeStock, { isSold }: StockedItem, now: number): boolean =>
  !isSold && !(Date.parse(lastMovedAt) > now - MISSED_MS);

/**
 * How an item stands, for everybody who asks what is short: that is what is "out" or "low". Ingredients that never came in
 * haven't run out: nobody has stocked them yet.
 */
export function stockClass(stock: FreeStock, item: StockedItem, now: number): StockClass {
  if (stock.derived) return 'derived';
  if (isGoneFrom(stock, item, now)) return stock.quantity > 0 ? 'ok' : 'none';
  if (stock.neverCounted && !item.isIngredient) return 'uncounted';
  if (stock.neverMoved && stock.quantity === 0) return 'none';
  const both = [...(stock.dual ?? [])]
    .filter(([size]) => !stock.neverCounted && !stock.uncountedVariants?.has(size))
    .map(([, facts]) => dualStatus(facts));
  const first = (['out', 'low', 'recount'] as const).find((status) => both.includes(status));
  if (first) return first;
  return statusLevel(productStockStatus(stock.reorderThreshold, sizeFactsOf(stock)).status);
}
