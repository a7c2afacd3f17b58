import { coveredAgain, paidAgain } from '../order/paidAgain';
import type { Cart, CartCustomer } from './cart';

/**
 * Another customer, or none any more: what the one before has paid ahead here, or earned, pays for nothing on this order.
 * A package that stands on the order itself belongs to whoever buys it.
 */
export function servedFor(cart: Cart, customer: CartCustomer | null): Cart {
  if (!cart.customer || cart.customer.id === customer?.id) return { ...cart, customer };
  const order = cart.order.map((line) => {
    if (line.paketUse?.lotId) return paidAgain(line);
    // Only the one before wanted to keep theirs for another day.
    const { paketDeclined, ...asked } = line;
    return paketDeclined && !line.paketCharge ? asked : line;
  });
  return { ...cart, customer, order, stampReward: null };
}

/** The customer before is the right one after all, with all that was theirs. */
export const servedAgainFor = (cart: Cart, before: Cart): Cart =>
  cart.customer?.id === before.customer?.id
    ? cart
    : {
        ...cart,
        customer: before.customer,
        order: coveredAgain(cart.order, before.order),
        stampReward: before.stampReward,
      };

/** What somebody's place on an order had paid for, and doesn't any more. */
export const lostWith = (before: Cart, now: Cart): 'sessions' | 'stamps' | null => {
  const sessions = ({ order }: Cart) => order.filter(({ paketUse }) => paketUse).length;
  if (sessions(now) < sessions(before)) return 'sessions';
  return before.stampReward && !now.stampReward ? 'stamps' : null;
};
