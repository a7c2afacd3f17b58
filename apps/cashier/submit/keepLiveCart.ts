import type { BillEnd } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { type Cart, draftsOf, emptyCart } from '../cart/cart';
import { getCart, subscribeCart, swapCart } from '../cart/cartStore';
import type { AppLocale } from '../i18n/lang';
import { createStore } from '../platform/createStore';
import { saveLiveCart } from './liveCart';
import { parkOnSwap, parkOrder } from './parkedOrders';
import { restoreLiveCart } from './restoreLiveCart';

const SAVE_SOON_MS = 200;

/** Whether the last run's cart is back, and changes are stored. Before that, what is put into the cart may be lost. */
export const isCartKept = createStore(false, 'device');

/**
 * Brings back the cart of the last run and from then on stores its changes. For as long as the till works for the
 * outlet; the returned function ends it. `onBillGone` hears what became of its bill where that isn't open any more: what
 * the cart brings is a new order, unless the guests have joined others.
 */
export function keepLiveCart(
  outletId: string,
  locale: AppLocale,
  onBillGone?: (end: ActiveTab | BillEnd | null) => void,
): () => void {
  // Whoever has locked the till and comes back finds the cart where it was.
  if (getCart().order.length > 0) return storeChanges(outletId);
  let stop = () => {};
  let isEnded = false;
  restoreLiveCart(outletId, locale)
    .catch((error) => {
      console.warn('cart: the last one was not restored', error);
      return { cart: null, end: undefined };
    })
    .then(({ cart, end }) => {
      if (isEnded) return;
      if (cart) putBack(outletId, cart);
      if (end !== undefined) onBillGone?.(end);
      stop = storeChanges(outletId);
    });
  return () => {
    isEnded = true;
    stop();
  };
}

function putBack(outletId: string, restored: Partial<Cart>): void {
  if (getCart().order.length === 0) {
    swapCart(restored);
    return;
  }
  // The cashier was faster than the answer about the bill.
  const parked = parkOnSwap({ ...emptyCart, ...restored });
  if (parked) parkOrder(outletId, parked);
}

function storeChanges(outletId: string): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let drafts = 0;
  const save = () => {
    clearTimeout(timer);
    timer = undefined;
    const cart = getCart();
    drafts = draftsOf(cart).length;
    try {
      saveLiveCart(outletId, cart);
    } catch (error) {
      // The storage is full. Whoever serves somebody goes on, and the next change is stored again.
      console.warn('cart: it was not stored', error);
    }
  };
  const end = subscribeCart(() => {
    // Lines that are sent or paid must not come back as drafts after a power cut; a tap that gets lost is soon repeated.
    if (draftsOf(getCart()).length < drafts) save();
    else timer ??= setTimeout(save, SAVE_SOON_MS);
  });
  save();
  isCartKept.set(true);
  return () => {
    isCartKept.set(false);
    end();
    if (timer) save();
  };
}
