import { addAmounts } from '@meradin/domain/money/amounts';
import type { BusyStaff, QueueEntry } from '@meradin/domain/service/queue';
import type { Appointment, ServingState } from '@meradin/domain/service/queueTimes';
import type { Cart } from '../../cart/cart';
import { partsOfPackage } from '../../cart/partsOf';
import { chairOf } from '../../cart/serviceCart';
import type { CartLine } from '../../order/cartLine';
import type { ParkedOrder } from '../../submit/parkedOrders';
import type { ServicePerson } from '../people/useServiceStaff';

type Ticket = Pick<
  Cart,
  'order' | 'servedBy' | 'askedOnce' | 'customer' | 'customerName' | 'queue' | 'bookingId'
>;

/** Somebody who is there today, and whom they serve now. */
export interface Chair {
  person: ServicePerson;
  /**
   * "here": the open ticket; "parked": one of this till that waits; "called": out of the queue, and nobody has their
   * ticket; "booked": came by appointment; "helps": works on a ticket of another chair; "elsewhere": at another till;
   * "paid": before the service; "busy": with something that needs no ticket now, such as a car that was left.
   */
  state: 'free' | 'here' | 'parked' | 'called' | 'booked' | 'helps' | 'elsewhere' | 'paid' | 'busy';
  /** What is sold next is theirs, whatever else they do. */
  isChosen: boolean;
  /** Whoever was called there. */
  entry?: QueueEntry;
  /** Of a ticket that waits. */
  parkedId?: string;
  /** Of whoever came by appointment. */
  bookingId?: string;
  customer: string;
  /** Null where nobody has said how long it takes. */
  minutesLeft: number | null;
  amount: number;
  /** Free for so many minutes; null before the first customer. */
  freeMin?: number | null;
  /** Whom they expect within the hour, or wait for. */
  next?: Appointment | undefined;
  /** Whose chair it is where they help. */
  at?: string | undefined;
  /** Who works at the other till. */
  till?: string | null | undefined;
}

/** Somebody who came by appointment and hasn't paid, with whoever serves them. */
export interface SeatedVisit {
  bookingId: string;
  staffId: string;
  customer: string;
  sinceMs?: number;
  untilMs: number;
  amount: number;
}

export interface ChairsNow<Open extends Ticket = Ticket> {
  people: readonly ServicePerson[];
  cart: Open;
  parked: readonly ParkedOrder[];
  serving: ReadonlyMap<string, ServingState>;
  called: readonly QueueEntry[];
  visits: readonly SeatedVisit[];
  busy: readonly BusyStaff[];
  appointments?: readonly Appointment[] | undefined;
  deviceId: string | null;
  minutesOf: (line: CartLine) => number | undefined;
  /** What the till will ask for a ticket. */
  sumOf: (ticket: Open | ParkedOrder) => number;
  nowMs: number;
}

const SOON_MS = 3_600_000;

export const customerOf = ({ customer, customerName, queue }: Ticket): string =>
  customer?.name || customerName || queue?.name || '';

const isAt = ({ servedBy }: Ticket, id: string): boolean => servedBy?.staffId === id;

/** Neither an empty ticket that only waits for its first line, nor one whose customer was called at another till. */
const takesChair = (ticket: Ticket): boolean =>
  !ticket.queue?.takenElsewhere &&
  (ticket.order.length > 0 || customerOf(ticket) !== '' || ticket.queue !== null);

/** How long some lines of an order take together; null where nobody has said so of any. */
export function minutesOfWork(
  work: readonly CartLine[],
  order: readonly CartLine[],
  minutesOf: ChairsNow['minutesOf'],
): number | null {
  // What was chosen for a set is done one after the other; soap takes no time.
  const ofParts = ({ id }: CartLine) =>
    addAmounts(partsOfPackage(order, id).map((part) => (minutesOf(part) ?? 0) * part.qty)) || undefined;
  const known = work.map((line) => minutesOf(line) ?? ofParts(line)).filter((each) => each !== undefined);
  return known.length ? addAmounts(known) : null;
}

/** When somebody will be done with a ticket: since its call or first line, as long as all their work takes. */
export function doneAt(
  { order, queue }: Pick<Ticket, 'order' | 'queue'>,
  staffId: string,
  minutesOf: ChairsNow['minutesOf'],
): { since: number; until: number | null } | null {
  const own = order.filter(
    ({ cls, people = [] }) => cls === 'service' && people.some((person) => person.staffId === staffId),
  );
  if (own.length === 0) return null;
  // Whoever was called anew may have what they wanted on another day.
  const begun = queue?.calledAt ? [queue.calledAt] : own.map(({ orderedAt }) => orderedAt);
  const [first] = begun.flatMap((at) => (at ? Date.parse(at) : [])).sort((one, other) => one - other);
  if (first === undefined || Number.isNaN(first)) return null;
  const minutes = minutesOfWork(own, order, minutesOf);
  return { since: first, until: minutes === null ? null : first + minutes * 60_000 };
}

/** Who works on the tickets of appointments though somebody else was booked, each with that visit. */
export function visitHelpers<Visit extends Pick<SeatedVisit, 'bookingId' | 'staffId'>>(
  tickets: readonly Pick<Cart, 'order' | 'bookingId'>[],
  visits: readonly Visit[],
): { staffId: string; visit: Visit }[] {
  return tickets.flatMap(({ order, bookingId }) => {
    const own = visits.filter((visit) => visit.bookingId === bookingId);
    const people = order.flatMap((line) => (line.bookingLineId && line.people) || []);
    const helping = new Set(people.map(({ staffId }) => staffId));
    for (const { staffId } of own) helping.delete(staffId);
    return own.slice(0, 1).flatMap((visit) => [...helping].map((staffId) => ({ staffId, visit })));
  });
}

export function chairsOf<Open extends Ticket>(now: ChairsNow<Open>): Chair[] {
  const { people, cart, serving, busy, deviceId, nowMs } = now;
  const newestFirst = [...now.parked].sort((one, other) => other.parkedAt - one.parkedAt);
  const helpers = visitHelpers([cart, ...newestFirst], now.visits);
  // The clock of the screen may be a little older than the tap.
  const minutesTo = (until: number | null | undefined, since = 0) =>
    until ? Math.max(0, Math.ceil((until - Math.max(since, nowMs)) / 60_000)) : null;
  const minutesOn = (ticket: Ticket, staffId: string) => {
    const work = doneAt(ticket, staffId, now.minutesOf);
    return minutesTo(work?.until, work?.since);
  };
  const withTicket = (person: ServicePerson, ticket: Open | ParkedOrder) => ({
    person,
    customer: customerOf(ticket),
    minutesLeft: minutesOn(ticket, person.id),
    amount: now.sumOf(ticket),
  });
  return people.map((person): Chair => {
    const isChosen = isAt(cart, person.id);
    // Behind a ticket that nobody has begun, whatever else they do stays in sight.
    if (isChosen && takesChair(cart)) return { ...withTicket(person, cart), isChosen, state: 'here' };
    return { ...otherwise(person), isChosen };
  });

  function otherwise(person: ServicePerson): Omit<Chair, 'isChosen'> {
    const parked = newestFirst.find((entry) => {
      // The day knows more of an appointment.
      const by = entry.bookingId ? entry.servedBy : chairOf(entry);
      return by?.staffId === person.id && takesChair(entry);
    });
    if (parked) return { ...withTicket(person, parked), state: 'parked', parkedId: parked.id };
    const empty = { person, customer: '', amount: 0, minutesLeft: null };
    const helped = [cart, ...newestFirst].find(
      (ticket) => takesChair(ticket) && !isAt(ticket, person.id) && doneAt(ticket, person.id, now.minutesOf),
    );
    if (helped) {
      const about = { customer: customerOf(helped), minutesLeft: minutesOn(helped, person.id) };
      return { ...empty, ...about, state: 'helps', at: helped.servedBy?.name };
    }
    const helping = helpers.find(({ staffId }) => staffId === person.id)?.visit;
    if (helping) {
      const { customer, staffId, untilMs, sinceMs } = helping;
      const at = people.find(({ id }) => id === staffId)?.shortName;
      return { ...empty, customer, minutesLeft: minutesTo(untilMs, sinceMs), state: 'helps', at };
    }
    const other = busy.find(
      ({ staff_id, device_id }) => staff_id === person.id && device_id && device_id !== deviceId,
    );
    if (other) {
      const until = other.est_until ? Date.parse(other.est_until) : null;
      return { ...empty, state: 'elsewhere', till: other.device_name, minutesLeft: minutesTo(until) };
    }
    const state = serving.get(person.id);
    const entry = now.called.find(({ called_staff_id }) => called_staff_id === person.id);
    if (entry) {
      const about = { ...empty, minutesLeft: state?.minutesLeft ?? null };
      const { called_device_id: calledAt, called_device_name: till } = entry;
      return calledAt && calledAt !== deviceId
        ? { ...about, state: 'elsewhere', till }
        : { ...about, state: 'called', customer: entry.customer_name ?? '', entry };
    }
    const visit = now.visits.find(({ staffId }) => staffId === person.id);
    if (visit) {
      const { bookingId, customer, amount } = visit;
      return {
        person,
        bookingId,
        customer,
        amount,
        minutesLeft: minutesTo(visit.untilMs, visit.sinceMs),
        state: 'booked',
      };
    }
    if (state?.busy)
      return { ...empty, state: state.withNo === null ? 'busy' : 'paid', minutesLeft: state.minutesLeft };
    const since = state?.freeSinceMs;
    const [next] = (now.appointments ?? [])
      .filter(({ staff_id, fromMs }) => staff_id === person.id && fromMs < nowMs + SOON_MS)
      .sort((one, other) => one.fromMs - other.fromMs);
    return { ...empty, state: 'free', freeMin: since ? Math.floor((nowMs - since) / 60_000) : null, next };
  }
}
