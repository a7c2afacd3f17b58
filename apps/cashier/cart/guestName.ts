import type { OrderType } from '../order/orderType';
import type { Cart } from './cart';

type Named = Pick<Cart, 'orderType' | 'customerName' | 'delivery'>;

/** The name on an order is its guest's, but on a delivery the driver's: there the guest is who gets it. */
export const guestNameOf = ({ orderType, customerName, delivery }: Named): string =>
  orderType === 'delivery' ? delivery.recipient.trim() : customerName;

export const withGuestName = (
  { orderType, delivery }: Pick<Named, 'orderType' | 'delivery'>,
  name: string,
): Partial<Omit<Named, 'orderType'>> =>
  orderType === 'delivery' ? { delivery: { ...delivery, recipient: name } } : { customerName: name };

/** The guest stays the same however the order is served; a driver belongs to the delivery. */
export function servedAs<C extends Named>(cart: C, orderType: OrderType): C {
  if (orderType === cart.orderType) return cart;
  const guest = guestNameOf(cart) || cart.delivery.recipient;
  const next = { ...cart, orderType, customerName: '' };
  return { ...next, ...withGuestName(next, guest) };
}
