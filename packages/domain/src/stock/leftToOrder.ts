import type { FreeStock } from './stockSnapshot.ts';
import { stockNotCounted } from './tileStock.ts';

/**
 * How many of a size guests can still order by themselves. What nobody has counted has no end, nor what is made when it
 * is ordered, as long as there is something to make it from.
 */
export function leftToOrder(stock: FreeStock | undefined, sizeId?: string): number {
  const endless = Number.POSITIVE_INFINITY;
  if (!stock || stock.limitedByUnstocked) return endless;
  const isSized = stock.byVariant.size > 1;
  const isUncounted = isSized
    ? stock.neverCounted || stock.uncountedVariants?.has(sizeId ?? '')
    : stockNotCounted(stock);
  if (isUncounted) return endless;
  const quantity = isSized ? (stock.byVariant.get(sizeId ?? '') ?? endless) : stock.quantity;
  return stock.derived && quantity > 0 ? endless : Math.max(0, Math.floor(quantity));
}
