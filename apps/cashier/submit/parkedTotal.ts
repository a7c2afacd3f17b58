import { emptyCart } from '../cart/cart';
import { leftToPay } from '../cart/leftToPay';
import { getTotals } from '../cart/useTotals';
import { cartOfParked, type ParkedOrder } from './parkedOrders';

/** What its guest would pay now, beside what they have paid ahead. */
export function parkedTotal(entry: ParkedOrder): number {
  const cart = { ...emptyCart, ...cartOfParked(entry) };
  return leftToPay(cart, getTotals(cart), undefined);
}
