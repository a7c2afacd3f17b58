import type { Cart } from './cart';
import { followDiscount } from './followDiscount';

/** What can be paid of a cart: on an open bill only what stands there. Drafts wait until they are sent. */
export function payable(cart: Cart): Cart {
  const { order, baseline, orderId } = cart;
  if (!orderId || order.length === baseline) return cart;
  return followDiscount({ ...cart, order: order.slice(0, baseline), sending: [] });
}
