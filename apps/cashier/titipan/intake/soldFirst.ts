import type { Cart } from '../../cart/cart';
import { changeCart, getCart, swapCart, useCart } from '../../cart/cartStore';
import { createStore, useStore } from '../../platform/createStore';
import { discardParked, loadParkedOrders, parkOnSwap, parkOrder } from '../../submit/parkedOrders';
import { restoreParked } from '../../submit/swapTo';
import { isSoldAtOnce, newDropOff } from './dropOff';

/** Things that were put aside while their owner pays for a package or the like, and the order that is paid. */
const staying = createStore<{ epoch: number; parkedId: string } | null>(null, 'device');

/**
 * Most buy a package because they have just brought something: that stays here all the same. What is sold at once becomes
 * an order of its own, and the things wait until it is paid. Answers whether they do.
 */
export function sellFirst(outletId: string): boolean {
  const cart = getCart();
  const { order, orderId, bookingId, sending, dropOff, leftDropOff, customer, customerName } = cart;
  const sold = order.filter(isSoldAtOnce);
  const stays = order.filter((line) => !isSoldAtOnce(line));
  const isForIntake = (dropOff ?? leftDropOff) !== null && orderId === null && !bookingId;
  const isLeft = stays.some(({ cls, weighed }) => cls === 'service' || weighed);
  if (!isForIntake || !isLeft || sold.length === 0 || sending.length > 0) return false;
  const known = staying.get();
  const before =
    known?.epoch === cart.epoch
      ? loadParkedOrders(outletId).find(({ id }) => id === known.parkedId)
      : undefined;
  const things = before ?? parkOnSwap({ ...cart, promotions: [], stampReward: null, leftDropOff: null });
  if (!things) return false;
  try {
    const order = before ? [...before.order, ...stays] : stays;
    parkOrder(outletId, { ...things, order, dropOff: things.dropOff ?? leftDropOff ?? newDropOff() });
  } catch {
    return false;
  }
  const parkedId = loadParkedOrders(outletId).at(-1)!.id;
  if (before) {
    discardParked(outletId, before.id);
    changeCart((now) => ({ ...now, order: sold }));
  } else
    swapCart({ orderType: cart.orderType, order: sold, customer, customerName, leftDropOff: newDropOff() });
  staying.set({ epoch: getCart().epoch, parkedId });
  return true;
}

/** The things are taken in now, for whoever has paid, and so with what that has given them. */
export function takeInAfter(outletId: string, { epoch, customer }: Pick<Cart, 'epoch' | 'customer'>): void {
  const wait = staying.get();
  if (wait?.epoch !== epoch) return;
  staying.set(null);
  if (restoreParked(outletId, wait.parkedId) && customer)
    changeCart((cart) => (cart.customer ? cart : { ...cart, customer }));
}

/** Whether things wait for the payment of the order in hand. */
export function useIsSoldFirst(): boolean {
  const wait = useStore(staying);
  return useCart(({ epoch }) => epoch === wait?.epoch);
}
