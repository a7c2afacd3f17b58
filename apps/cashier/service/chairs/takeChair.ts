import type { Cart } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { lacksPeople } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { restoreParked, swapTo } from '../../submit/swapTo';
import type { ServicePerson } from '../people/useServiceStaff';
import type { Chair } from './chairs';

export const asLinePerson = ({ id, shortName }: ServicePerson): LinePerson => ({
  ...{ staffId: id, name: shortName },
  kind: 'utama',
});

const isBegun = ({ order, queue, customer, customerName }: Cart): boolean =>
  order.length > 0 || queue !== null || customer !== null || customerName !== '';

/** From now on the ticket is theirs, with all that was nobody's. */
export const serveBy =
  (person: LinePerson) =>
  (cart: Cart): Cart => ({
    ...cart,
    servedBy: person,
    order: cart.order.map((line) => (lacksPeople(line) ? { ...line, people: [person] } : line)),
  });

/**
 * A tap on a chair: brings its ticket, or begins one there. What was open is put aside. A ticket that nobody serves yet
 * goes to whoever was tapped.
 */
export function takeChair(outletId: string, chair: Chair): void {
  if (chair.state === 'here') return;
  if (chair.parkedId) {
    restoreParked(outletId, chair.parkedId);
    return;
  }
  const cart = getCart();
  const person = asLinePerson(chair.person);
  if (cart.orderId === null && (!cart.servedBy || !isBegun(cart))) changeCart(serveBy(person));
  else swapTo(outletId, { ...nextGuest(), servedBy: person });
}
