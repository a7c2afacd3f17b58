import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import type { Cart, OrderedAhead } from '../../cart/cart';

/** A member's name and number stand there by themselves, until somebody types others. */
export const whoOrders = ({ ahead, customer, customerName }: Cart): OrderedAhead => ({
  name: ahead?.name ?? customer?.name ?? customerName,
  phone: ahead?.phone ?? localIDPhone(customer?.phone ?? ''),
  deposit: ahead?.deposit ?? null,
  proposedFor: ahead?.proposedFor,
});
