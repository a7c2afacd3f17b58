import type { StockMap } from '@meradin/domain/stock/stockSnapshot';
import { stockNotCounted } from '@meradin/domain/stock/tileStock';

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
    const { byVariant, uncountedVariants, quantity } = snapshot;
    if (snapshot.limitedByUnstocked) continue;
    if (byVariant.size < 2) {
      if (quantity <= 0 && !stockNotCounted(snapshot)) soldOut.add(itemId);
      continue;
    }
    if (snapshot.neverCounted) continue;
    const gone = [...byVariant].filter(([id, left]) => left <= 0 && !uncountedVariants?.has(id));
    if (gone.length === byVariant.size) soldOut.add(itemId);
    else for (const [id] of gone) soldOut.add(soldOutSizeKey(itemId, id));
  }
  return soldOut;
}
