import { getCart, swapCart } from '../cart/cartStore';
import { nextGuest } from '../cart/nextGuest';
import { loadLiveCart, saveLiveCart } from './liveCart';
import { swapTo } from './swapTo';

/** Whoever was called and hasn't paid by the end of a shift: the first customer of the next one isn't asked to pay for both. */
export function putCalledAside(outletId: string): void {
  const called = loadLiveCart(outletId);
  if (!called?.queue || called.orderId) return;
  swapCart(called);
  swapTo(outletId, nextGuest());
  saveLiveCart(outletId, getCart());
}
