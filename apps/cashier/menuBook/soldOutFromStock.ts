import { leftToOrder } from '@meradin/domain/stock/leftToOrder';
import type { StockMap } from '@meradin/domain/stock/stockSnapshot';

/** Of one size, in a set that also holds whole items by their ids. */
export const soldOutSizeKey = (itemId: string, sizeId: string): string => `${itemId}~${sizeId}`;

/** What guests can't order because none is left. What nobody has counted is never sold out. */
export function soldOutFromStock(
  stock: StockMap | null | undefined,
  { allowOversell = false }: { allowOversell?: boolean } = {},
): Set<string> {
  const soldOut = new Set<string>();
  if (allowOversell) return soldOut;
  for (const [itemId, snapshot] of stock ?? []) {
    const { byVariant } = snapshot;
    const isGone = (sizeId?: string) => leftToOrder(snapshot, sizeId) === 0;
    if (byVariant.size < 2) {
      if (isGone()) soldOut.add(itemId);
      continue;
    }
    const gone = [...byVariant.keys()].filter(isGone);
    if (gone.length === byVariant.size) soldOut.add(itemId);
    else for (const id of gone) soldOut.add(soldOutSizeKey(itemId, id));
  }
  return soldOut;
}
