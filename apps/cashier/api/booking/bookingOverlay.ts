/*
 * Shows a day of bookings as this device knows it, with its unsent or refused writes laid over the
 * server's answer. Pending entries are gathered from the queue and the quarantine; bookings made
 * here are turned into the server's shape and added to the day. Then the writes are run over each
 * booking in turn, for payments, status changes and sales. Refused writes about a booking don't
 * change it, but a refused sale still does. New objects are returned, and the day passed in isn't
 * altered.
 */
import {
  begunAt,
  canBeginNow,
  isNoVisit,
  ON_TIME_MS,
  takesDeposit,
} from '@meradin/domain/booking/day/arrivals';
import { dpPaid, liveLinesOf } from '@meradin/domain/booking/day/types';
import { isPaidFirst } from '@meradin/domain/service/queueTimes';
import type { BookingDay, BookingLine, NewBooking, ServiceBooking } from '@meradin/wire/booking/bookings';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { isBookingRecord } from '../outbox/queue/kinds';
import { getLists } from '../outbox/queue/lists';

/** A booking with what only this device knows of it. */
export interface ShownBooking extends ServiceBooking {
  /** Whether its writes still wait here, or were refused. */
  pending?: 'none' | 'queued' | 'failed';
  /**
   * Set on bookings made here: true while queued, false once refused. Those from the server come
   * without it.
   */
  holdsSlot?: boolean;
}
export type ShownDay = Omit<BookingDay, 'bookings'> & { bookings: readonly ShownBooking[] };

export interface PendingBookingWrite {
  entry: OutboxEntry;
  isRefused: boolean;
}

/** Writes about bookings that the server doesn't have, or didn't want; also what their customers have paid. */
export function pendingBookingWrites(): PendingBookingWrite[] {
  // The queue comes before the quarantine, and the overlay applies them in that order.
  const { queue, quarantine } = getLists();
  const about = (entries: readonly OutboxEntry[], isRefused: boolean) =>
    entries
      .filter((entry) => isBookingRecord(entry) || visitPaidBy(entry) !== undefined)
      .map((entry) => ({ entry, isRefused }));
  return [...about(queue, false), ...about(quarantine, true)];
}

/**
 * Undefined for anything but a sale, and for a sale that belongs to no booking; the filter above
 * drops both.
 */
const visitPaidBy = (entry: OutboxEntry) => (entry.kind === 'sale' ? entry.body.booking_id : undefined);

/** What the catalog says of a service that was booked here. */
export type ServiceFacts = (
  itemId: string,
  variantId: string | null,
) =>
  | { name: string; price: number; buffer: number; kind: string; revenue_class: string | undefined }
  | undefined;

/** The days as they will be once the queue is sent. A booking that both know is drawn once, as the server has it. */
export function applyBookingOverlay(
  day: BookingDay,
  writes: readonly PendingBookingWrite[],
  factsOf: ServiceFacts,
): ShownDay {
  // With nothing pending the same day object goes back.
  if (writes.length === 0) return day;
  const known = new Set(day.bookings.map(({ id }) => id));
  const made = writes.flatMap(({ entry, isRefused }) => {
    if (entry.kind !== 'serviceBookingCreate') return [];
    const { body } = entry;
    const isHere = body.outlet_id === undefined || !known.has(body.id);
    return isHere ? [bookingFrom(body, day, isRefused, factsOf)] : [];
  });
  // Writes run over bookings made here too, so one that was created and then paid while offline
  // shows both.
  const bookings = [...day.bookings, ...made].map((booking) => withWrites(booking, writes, day, factsOf));
  return { ...day, bookings };
}

function withWrites(
  booking: ShownBooking,
  writes: readonly PendingBookingWrite[],
  day: BookingDay,
  factsOf: ServiceFacts,
): ShownBooking {
  let shown = booking;
  // Each write builds on the result of the one before, so two payments add up.
  for (const { entry, isRefused } of writes) {
    // The money is in the drawer, whatever the server says to it.
    if (entry.kind === 'sale' && visitPaidBy(entry) === booking.id) shown = afterSale(shown, entry, factsOf);
    if (isRefused || !('bookingId' in entry) || entry.bookingId !== booking.id) continue;
    if (entry.kind === 'serviceBookingPay') {
      const dp_paid = shown.dp_paid + entry.payment.amount;
      // The agreed deposit is never shown below what was paid: with 50000 agreed, payments of
      // 30000 and 30000 raise it to 60000, while the first alone leaves it at 50000.
      shown = Object.assign({}, shown, { dp_paid, dp_amount: Math.max(shown.dp_amount ?? 0, dp_paid) });
    } else if (entry.kind === 'serviceBookingStatus') {
      const status = entry.to;
      const arrived_at = status === 'arrived' ? entry.enqueuedAt : shown.arrived_at;
      // Maps line to new staff member. Without reassignments the map is empty and the lines stay
      // as they are.
      const instead = new Map(entry.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
      const lines = shown.lines.map((line) => {
        const staff_id = instead.get(line.id);
        if (staff_id === undefined) return line;
        return { ...line, staff_id, staff_name: nameIn(day, staff_id), staff_off: false };
      });
      const at = Date.parse(entry.enqueuedAt);
      const next = { ...shown, lines };
      // Times move if the customer came, early or late by at least ON_TIME_MS, and the visit can
      // begin now. That last check gets the lines after reassignment, because it is the new staff
      // who must be free.
      const isShifted =
        status === 'arrived' &&
        Math.abs(at - Date.parse(shown.starts_at)) >= ON_TIME_MS &&
        canBeginNow(next, day, at);
      shown = { ...next, status, arrived_at, lines: isShifted ? begunAt(next, at) : lines };
    }
  }
  return shown;
}

/**
 * An empty nickname falls back to the name; someone who isn't in the day's staff gives null.
 */
function nameIn({ staff }: BookingDay, id: string | null | undefined): string | null {
  const person = staff.find((each) => each.id === id);
  return person ? person.nickname || person.name : null;
}

/** As the server will have it: the visit is over once each guest has paid, but not with goods that they only take along. */
function afterSale(
  booking: ShownBooking,
  { body: { lines = [] }, clientEventId, enqueuedAt }: EntryOf<'sale'>,
  factsOf: ServiceFacts,
): ShownBooking {
  // Sale lines without a booking line put undefined into the set, which matches no id of a booking
  // line.
  const billed = new Set(lines.map(({ booking_line_id }) => booking_line_id));
  const hasDeposit = takesDeposit(booking, ({ id }) => billed.has(id));
  // Goods alone don't end the visit, though they may use up the deposit. The length is checked
  // because every() is true for an empty list, and a sale without lines would pass for goods.
  if (lines.length > 0 && lines.every((line) => isNoVisit(line, factsOf(line.item_id ?? '', null))))
    return hasDeposit ? { ...booking, dp_paid: 0 } : booking;
  // Guests whose lines were all cancelled owe nothing and must not keep the visit open.
  const guests = new Set(liveLinesOf(booking).map(({ guest_no }) => guest_no));
  const own = booking.lines.flatMap(({ id, guest_no }) => (billed.has(id) ? guest_no : []));
  const paid_guests = [...new Set([...(booking.paid_guests ?? []), ...own])];
  // With guests 1 and 2, a sale for 1 leaves the visit open and a later one for 2 ends it. A visit
  // with fewer than two guests is over with its first sale, even if that names no booking line.
  const isOver = guests.size < 2 || [...guests].every((guest) => paid_guests.includes(guest));
  const paidAt = Date.parse(enqueuedAt);
  // Nobody marked the arrival, so the time of payment stands in for it.
  const arrivedAt = booking.arrived_at ? Date.parse(booking.arrived_at) : paidAt;
  // The first sale's order id is kept when further guests pay. A paid deposit goes on waiting if
  // this sale didn't take it.
  return {
    ...booking,
    paid_guests,
    order_id: booking.order_id ?? clientEventId,
    dp_waits: dpPaid(booking) > 0 && !hasDeposit,
    ...(isOver && { status: 'done', paid_first: isPaidFirst(null, arrivedAt, paidAt) }),
  };
}

function bookingFrom(
  body: Omit<NewBooking, 'authored_offline'>,
  day: BookingDay,
  isRefused: boolean,
  factsOf: ServiceFacts,
): ShownBooking {
  // Gives the time in UTC. A line from 10:00 of 60 minutes with a buffer of 15 ends at 11:00 and
  // blocks the staff until 11:15.
  const after = (time: string, minutes: number) =>
    new Date(Date.parse(time) + minutes * 60_000).toISOString();
  const lines = body.lines.map((line, sort): BookingLine => {
    // The catalog may not know the item: then the name is empty, and the price is the one told to
    // the customer, or 0.
    const facts = factsOf(line.item_id, line.item_variant_id ?? null);
    return {
      id: line.id,
      item_id: line.item_id,
      item_variant_id: line.item_variant_id ?? null,
      name: facts?.name ?? '',
      price_snapshot_minor: line.price_told_minor ?? facts?.price ?? 0,
      modifier_ids: line.modifier_ids,
      staff_id: line.staff_id ?? null,
      staff_name: nameIn(day, line.staff_id),
      assistant_staff_id: null,
      assistant_name: null,
      requested_staff: line.requested_staff ?? false,
      guest_no: line.guest_no,
      guest_name: line.guest_name ?? null,
      starts_at: line.starts_at,
      sort,
      ends_at: after(line.starts_at, line.duration_min),
      block_until: after(line.starts_at, line.duration_min + (facts?.buffer ?? 0)),
      cancelled_at: null,
      staff_off: false,
    };
  });
  // Money paid now counts as the deposit and makes the intent 'now'; otherwise the agreed amount
  // stands with 'later', and without either both are null. The start and end below come from
  // sorting the times as text, which needs one format throughout and at least one line.
  const dp_paid = body.payment?.amount ?? 0;
  return {
    id: body.id,
    outlet_id: body.outlet_id,
    client_event_id: body.client_event_id,
    lines,
    customer_id: body.customer_id ?? null,
    contact_name: body.contact_name,
    note: body.note ?? '',
    contact_phone_e164: body.contact_phone_e164 ?? '',
    starts_at: lines.map(({ starts_at }) => starts_at).sort()[0]!,
    ends_at: lines
      .map(({ ends_at }) => ends_at)
      .sort()
      .at(-1)!,
    status: 'booked',
    hold_expires_at: null,
    confirmed_at: null,
    cancel_reason: null,
    cancelled_at: null,
    arrived_at: null,
    link_action: null,
    link_action_undo_until: null,
    authored_offline: true,
    conflicted: false,
    dp_order_id: null,
    order_id: null,
    price_mode: 'at_booking',
    dp_outcome: null,
    dp_amount: dp_paid || (body.dp_amount ?? null),
    dp_paid,
    dp_intent: dp_paid > 0 ? 'now' : body.dp_amount ? 'later' : null,
    pending: isRefused ? 'failed' : 'queued',
    holdsSlot: !isRefused,
  };
}
