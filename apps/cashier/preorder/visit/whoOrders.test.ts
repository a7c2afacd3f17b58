/*
 * Checks whose name and number an order ahead gets when typed details, a member and a recipient
 * compete.
 */
import { expect, test } from 'vitest';
import { type Cart, emptyCart } from '../../cart/cart';
import { EMPTY_DELIVERY } from '../../order/deliveryDetails';
import { whoOrders } from './whoOrders';

const brought: Partial<Cart> = {
  orderType: 'delivery',
  customerName: 'Joko',
  delivery: { ...EMPTY_DELIVERY, recipient: 'Bu Ratna', phone: '0812 3456 7890' },
};
const customer = { id: 'c', name: 'Pak Hadi' };

// The third row has an "ahead" with a deposit but no name, so the recipient still counts. In the
// last one the empty phone was typed and stays empty, instead of falling back to the recipient's.
test.each<[string, Partial<Cart>, string, string]>([
  ['whoever gets it, and not who drives', brought, 'Bu Ratna', '0812 3456 7890'],
  ['a member who has it brought to somebody else', { ...brought, customer }, 'Pak Hadi', ''],
  ['whoever gets it by now', { ...brought, ahead: { deposit: 50_000 } }, 'Bu Ratna', '0812 3456 7890'],
  ['what was typed for it', { ...brought, ahead: { name: 'Sari', phone: '', deposit: null } }, 'Sari', ''],
])('an order ahead stands under the name of %s', (_, cart, name, phone) => {
  expect(whoOrders({ ...emptyCart, ...cart })).toMatchObject({ name, phone });
});
