import type { Cart } from '../cart/cart';
import { getCart, swapCart } from '../cart/cartStore';
import { saveLiveCart } from './liveCart';
import { cartOfParked, discardParked, loadParkedOrders, parkOnSwap, parkOrder } from './parkedOrders';

/**
 * The one way to another bill or guest: what wasn't sent is put aside first. Answers whether something was, so that
 * the cashier is told.
 */
export function swapTo(outletId: string, next: Partial<Cart>, parkedAt?: number): boolean {
  const parked = parkOnSwap(getCart());
  if (parked) parkOrder(outletId, parked, parkedAt);
  swapCart(next);
  return parked !== null;
}

/** Goes on with a parked order. It leaves the list only once the cart with it is stored. */
export function restoreParked(
  outletId: string,
  id: string,
  isTableTaken?: (tableId: string) => boolean,
): boolean {
  const entry = loadParkedOrders(outletId).find((each) => each.id === id);
  if (!entry) return false;
  swapTo(outletId, cartOfParked(entry, isTableTaken));
  saveLiveCart(outletId, getCart());
  discardParked(outletId, id);
  return true;
}
