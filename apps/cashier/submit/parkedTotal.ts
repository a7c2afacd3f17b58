import { emptyCart } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { leftAfterParts } from './leftAfterParts';
import { cartOfParked, type ParkedOrder } from './parkedOrders';

/** What its guest would pay now, beside what they have paid already. */
export function parkedTotal(entry: ParkedOrder): number {
  const cart = { ...emptyCart, ...cartOfParked(entry) };
  return leftAfterParts(cart, getTotals(cart));
}
