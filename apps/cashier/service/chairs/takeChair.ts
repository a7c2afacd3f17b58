import type { Cart } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { chairOf, type ServedBy } from '../../cart/serviceCart';
import { lacksPeople } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { restoreParked, swapTo } from '../../submit/swapTo';
import { getServiceTeam, type ServicePerson, type ServiceTeam } from '../people/useServiceStaff';
import type { Chair } from './chairs';

export const asLinePerson = ({ id, shortName }: ServicePerson): LinePerson => ({
  staffId: id,
  name: shortName,
  kind: 'utama',
});

const isBegun = ({ order, queue, customer, customerName }: Cart): boolean =>
  order.length > 0 || queue !== null || customer !== null || customerName !== '';

/** What is sold next is theirs, because somebody said so. */
export const chosen = (person: LinePerson): ServedBy => ({
  servedBy: person,
  pickedOn: getServiceTeam().today,
  stayedSince: null,
});

const isMeant = (cart: Cart): Cart => (cart.stayedSince ? { ...cart, stayedSince: null } : cart);

/** From now on the ticket is theirs, with all that was nobody's. */
const serveBy = (cart: Cart, by: ServedBy): Cart => ({
  ...cart,
  ...by,
  order: cart.order.map((line) =>
    by.servedBy && lacksPeople(line) ? { ...line, people: [by.servedBy] } : line,
  ),
});

/**
 * The ticket as the team is now. Whoever is alone does all work. Somebody who was chosen stays so while they are at
 * work, and for the next customer only on the day on which they were chosen.
 */
export function servedByTeam(cart: Cart, { staff, working, only, today }: ServiceTeam): Cart {
  const named = renamePeople(cart, staff);
  const { servedBy, pickedOn } = named;
  const isAtWork = working.some(({ id }) => id === servedBy?.staffId);
  const alone = only && { servedBy: asLinePerson(only), pickedOn: null, stayedSince: null };
  if (alone) return isAtWork ? named : serveBy(named, alone);
  if (!servedBy || (isAtWork && (isBegun(named) || pickedOn === today))) return named;
  return { ...named, servedBy: null, pickedOn: null, stayedSince: null };
}

/** With a second Budi, "Budi" tells nobody who it was. */
function renamePeople(cart: Cart, staff: readonly ServicePerson[]): Cart {
  const names = new Map(staff.map(({ id, shortName }) => [id, shortName]));
  const isOld = ({ staffId, name }: Pick<LinePerson, 'staffId' | 'name'>) =>
    (names.get(staffId) ?? name) !== name;
  const renamed = <P extends Pick<LinePerson, 'staffId' | 'name'>>(person: P): P =>
    isOld(person) ? { ...person, name: names.get(person.staffId)! } : person;
  const { servedBy, tipStaff, order } = cart;
  const all = [servedBy, tipStaff, ...order.flatMap(({ people = [] }) => people)];
  if (!all.some((person) => person && isOld(person))) return cart;
  return {
    ...cart,
    servedBy: servedBy && renamed(servedBy),
    tipStaff: tipStaff && renamed(tipStaff),
    order: order.map((line) =>
      line.people?.some(isOld) ? { ...line, people: line.people.map(renamed) } : line,
    ),
  };
}

/**
 * A tap on a chair: brings its ticket, or begins one there. What was open is put aside. A ticket that nobody serves
 * yet, or that has only its customer, goes to whoever was tapped, and so does one on which they work while nobody's chair
 * was tapped for it.
 */
export function takeChair(outletId: string, chair: Chair): void {
  if (chair.state === 'here') {
    changeCart(isMeant);
    return;
  }
  const by = chosen(asLinePerson(chair.person));
  if (chair.parkedId) {
    if (restoreParked(outletId, chair.parkedId))
      changeCart((now) => (now.servedBy ? isMeant(now) : serveBy(now, by)));
    return;
  }
  const cart = getCart();
  const hasOnlyCustomer = cart.order.length === 0 && !cart.queue && !cart.bookingId;
  const isTheirs = cart.order.some(({ people = [] }) =>
    people.some(({ staffId }) => staffId === chair.person.id),
  );
  const isFree = !chairOf(cart) || hasOnlyCustomer || (!cart.servedBy && isTheirs);
  if (cart.orderId === null && isFree) changeCart((now) => serveBy(now, by));
  else swapTo(outletId, { ...nextGuest(), ...by });
}
