import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import type { Cart } from '../../cart/cart';
import { guestNameOf } from '../../cart/guestName';

/** A member's name and number stand there by themselves, or those of whoever gets it, until somebody types others. */
export function whoOrders(cart: Cart): { name: string; phone: string } {
  const { ahead, customer, delivery, orderType } = cart;
  const guest = guestNameOf(cart);
  const isBroughtToThem = orderType === 'delivery' && (!customer || customer.name === guest);
  const phone = customer?.phone || (isBroughtToThem ? delivery.phone : '');
  return {
    name: ahead?.name ?? customer?.name ?? guest,
    phone: ahead?.phone ?? localIDPhone(phone),
  };
}
