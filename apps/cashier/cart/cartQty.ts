import type { CartLine } from '../order/cartLine';
import type { Cart } from './cart';
import { useCart } from './cartStore';

/** How many of each item are in the drafts; something weighed counts once, whatever its weight. */
export function draftCartQtyByItemId(cart: Pick<Cart, 'order' | 'baseline'>): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  for (const line of cart.order.slice(cart.baseline)) {
    if (!line.itemId || line.parentLocalId) continue;
    counts.set(line.itemId, (counts.get(line.itemId) ?? 0) + (line.qtyUnitLabel ? 1 : line.qty));
  }
  return counts;
}

/** How many of an item were sent already with the bill that is open here. */
export const useSentQty = (itemId: string): number =>
  useCart(({ order, baseline }) =>
    order
      .slice(0, baseline)
      .reduce(
        (sum, line) => sum + (line.itemId === itemId && line.kitchenState !== 'cancelled' ? line.qty : 0),
        0,
      ),
  );

let counted:
  | { order: readonly CartLine[]; baseline: number; counts: ReadonlyMap<string, number> }
  | undefined;

/** Counted once for each change of the cart: every tile on the screen asks. */
function countsOf(cart: Cart) {
  if (counted?.order !== cart.order || counted.baseline !== cart.baseline)
    counted = { order: cart.order, baseline: cart.baseline, counts: draftCartQtyByItemId(cart) };
  return counted.counts;
}

/** Redraws its tile only when the count of this very item changes. */
export const useCartQty = (itemId: string): number => useCart((cart) => countsOf(cart).get(itemId) ?? 0);
