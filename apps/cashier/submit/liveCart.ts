import type { Cart } from '../till/cart';

/** What a restart brings back: the drafts, and the bill that they belong to. */
export type LiveCart = Pick<
  Cart,
  | 'order'
  | 'orderId'
  | 'orderNumber'
  | 'orderType'
  | 'platform'
  | 'table'
  | 'guests'
  | 'customer'
  | 'customerName'
  | 'tip'
  | 'discount'
  | 'promotions'
>;

export function loadLiveCart(_outletId: string): LiveCart | null {
  return null;
}
export function saveLiveCart(_outletId: string, _cart: Cart): void {}
export function clearLiveCart(_outletId: string): void {}
/** Takes paid lines out of the stored cart, at once. */
export function settleLiveCart(_outletId: string, _paidLineIds: readonly string[]): void {}
