import { isPaymentInProgress } from '../../api/write/paymentInProgress';
import type { Cart } from '../../cart/cart';
import { uncertainSale } from '../../submit/submitSale';
import { paidCart } from './paidCart';

/** At this till, or it was, and nobody knows yet what the server has of it: what was paid for stays as it is. */
export const isBeingPaid = (cart: Cart): boolean =>
  isPaymentInProgress() || paidCart.get() === cart.epoch || uncertainSale(cart) !== undefined;
