import { isSamePerson, type KnownBy } from '@meradin/domain/booking/samePerson';
import { getCachedActiveTabs } from '../api/bills/tabsCache';
import { peekBookings } from '../api/booking/bookings';
import { clockNow } from '../api/http/serverClock';
import { outletDayAt } from '../api/outlet/outlets';
import { peekCachedServiceQueue } from '../api/service/serviceQueue';
import type { Cart } from '../cart/cart';
import { loadParkedOrders } from '../submit/parkedOrders';

type Guest = Pick<Cart, 'customer' | 'customerName'>;
const known = (customer_id: string | null | undefined, name: string | null | undefined): KnownBy => ({
  customer_id: customer_id ?? null,
  contact_name: name ?? '',
  contact_phone_e164: null,
});
const personOf = ({ customer, customerName }: Guest) => known(customer?.id, customer?.name ?? customerName);

/**
 * Another name on the ticket of whoever was called is mostly theirs. It is somebody else's only where that is known: they
 * wait or are served by a number of their own, sit here by appointment, or have an order already.
 */
export function hasOwnTicket(outletId: string, { queue }: Pick<Cart, 'queue'>, guest: Guest): boolean {
  // Whoever has no name in the queue may tell it now.
  if (!queue || (!guest.customer && !queue.name)) return false;
  const person = personOf(guest);
  const entries = peekCachedServiceQueue(outletId)?.entries ?? [];
  const called = entries.find(({ id }) => id === queue.entryId);
  if (isSamePerson(person, known(called?.customer_id, queue.name))) return false;
  const today = outletDayAt(outletId, clockNow());
  const others = [
    ...entries
      .filter(({ id, status }) => id !== queue.entryId && (status === 'waiting' || status === 'called'))
      .map((entry) => known(entry.customer_id, entry.customer_name)),
    ...(peekBookings(outletId, today)?.bookings ?? []).filter(({ status }) => status === 'arrived'),
    ...loadParkedOrders(outletId).map(personOf),
    ...(getCachedActiveTabs(outletId) ?? []).map((bill) => known(bill.customer_id, bill.customer_name)),
  ];
  return others.some((other) => isSamePerson(person, other));
}
