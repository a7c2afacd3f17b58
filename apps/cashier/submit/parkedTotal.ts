import { emptyCart } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { cartOfParked, type ParkedOrder } from './parkedOrders';

/** What its guest would pay now. */
export const parkedTotal = (entry: ParkedOrder): number =>
  getTotals({ ...emptyCart, ...cartOfParked(entry) }).totalRounded;
