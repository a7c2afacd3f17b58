import { type FreeStock, roundQuantity, type StockMap, sum } from './stockSnapshot.ts';

/** What the bill that is open on this till holds. */
export interface OwnBillLines {
  byItem: ReadonlyMap<string, number>;
  byVariant: ReadonlyMap<string, number>;
}

interface OwnLine {
  itemId: string;
  itemVariantId?: string | null;
  qty: number;
  kitchenState?: string | null;
}

export function ownBillLines(lines: readonly OwnLine[]): OwnBillLines {
  const byItem = new Map<string, number>();
  const byVariant = new Map<string, number>();
  const add = (to: Map<string, number>, id: string | null | undefined, qty: number) =>
    id && to.set(id, (to.get(id) ?? 0) + qty);
  for (const { itemId, itemVariantId, qty, kitchenState } of lines) {
    if (kitchenState === 'cancelled' || !(qty > 0)) continue;
    add(byItem, itemId, qty);
    add(byVariant, itemVariantId, qty);
  }
  return { byItem, byVariant };
}

/**
 * What is free for the bill at hand: without what others hold. Its own lines stay in, since they are counted with
 * whatever is added to them.
 */
export function snapshotAfterOpenBills(
  snapshot: FreeStock,
  itemId: string,
  own: OwnBillLines | null,
  orderId: string | null = null,
): FreeStock {
  const { openBills, onHand, derived } = snapshot;
  if (onHand !== undefined || !openBills?.size) return snapshot;
  const isLeftOut = orderId !== null && orderId === snapshot.excludedOrderId;
  const mine = isLeftOut ? null : own;
  const ownQuantity = mine?.byItem.get(itemId) ?? 0;
  // Its ingredients are missing from the shelf already, and nobody knows which bill took them.
  if (derived && ownQuantity > 0) return snapshot;
  const held = roundQuantity(Math.max(0, sum(openBills.values()) - ownQuantity));
  if (held === 0) return snapshot;
  const byVariant = new Map(snapshot.byVariant);
  for (const [size, onBills] of openBills) {
    const others = Math.max(0, onBills - (mine?.byVariant.get(size) ?? 0));
    const quantity = byVariant.get(size);
    if (quantity !== undefined) byVariant.set(size, roundQuantity(quantity - others));
  }
  const { quantity } = snapshot;
  return {
    ...snapshot,
    quantity: roundQuantity(quantity - held),
    byVariant,
    onHand: quantity,
    heldInOpenBills: held,
  };
}

/** The very same map where no other bill holds anything. */
export function afterOpenBills(
  stock: StockMap,
  own: OwnBillLines | null,
  orderId: string | null = null,
): ReadonlyMap<string, FreeStock> {
  let free: Map<string, FreeStock> | undefined;
  for (const [itemId, snapshot] of stock) {
    const after = snapshotAfterOpenBills(snapshot, itemId, own, orderId);
    if (after === snapshot) continue;
    free ??= new Map(stock);
    free.set(itemId, after);
  }
  return free ?? stock;
}

/** What other open bills hold, where that is anything. */
export const heldShown = (snapshot: FreeStock | undefined): number | null =>
  snapshot?.heldInOpenBills && snapshot.heldInOpenBills > 0 ? snapshot.heldInOpenBills : null;

/** There are some, but not for this bill. */
export const leftZeroByOpenBills = (snapshot: FreeStock | undefined): boolean =>
  heldShown(snapshot) !== null && (snapshot?.onHand ?? 0) > 0;
