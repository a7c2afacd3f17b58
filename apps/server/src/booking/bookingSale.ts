import { isNoVisit, takesDeposit } from '@meradin/domain/booking/day/arrivals';
import { asServicePayTiming, isPaidFirst } from '@meradin/domain/service/queueTimes';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { NewOrder } from '@meradin/wire/bills/orders';
import type { NewSale } from '@meradin/wire/bills/sales';
import { heldFor, tendersOf } from '../bills/money.ts';
import { overpaidBills } from '../bills/overpaid.ts';
import { takePaidTwice } from '../bills/paidTwice.ts';
import { type OrderItemRow, type OrderRow, orders, refunds } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { isFullyRefunded } from '../transactions/refundOf.ts';
import {
  billedLines,
  guestsWhoPaid,
  liveLines,
  noteEvent,
  spanOfLines,
  surplusBill,
  tellSchedules,
} from './bookingOf.ts';
import { isTaken } from './clashes.ts';
import { bringDeposit, wasPaidBeside } from './deposit.ts';
import { endBookingCodes } from './payAhead.ts';
import { type BookingRow, type KeptLine, serviceBookings } from './rows.ts';
import { waitingDeposit } from './waitingDeposit.ts';

/**
 * Two tills were paid for the same services of a visit: they were sold once, and what came second stands with that sale
 * until somebody gives it back.
 */
export function takeVisitTwice(
  call: BusinessCall,
  body: NewSale,
): { order: OrderRow; overpaid: number } | undefined {
  const { db, hasHappened } = call;
  const booking = body.booking_id && hasHappened && db.find(serviceBookings, body.booking_id);
  if (!booking) return undefined;
  const isPaidFor = (id: string) => {
    const order = db.get(orders, id);
    if (order.status !== 'closed' || isFullyRefunded(order, db.list(refunds, { order_id: id }))) return false;
    const billed = billedLines(db, { bill_ids: [id] });
    // What is in a set is sold with it.
    return body.lines.every(
      ({ booking_line_id, parent_local_id }) =>
        parent_local_id || (booking_line_id && billed.has(booking_line_id)),
    );
  };
  const id = booking.bill_ids.find(isPaidFor);
  if (!id) return undefined;
  const twice = takePaidTwice(call, db.get(orders, id), {
    ...body,
    tenders: tendersOf(body),
    handedBack: body.dp_change_method ? body.hand_back_cash_minor : undefined,
    author: body.cashier_user_id,
  });
  if (!twice) return undefined;
  db.update(serviceBookings, booking.id, { paid_twice: true });
  tellSchedules(call, booking);
  return { order: db.get(orders, id), overpaid: twice.overpaid };
}

/**
 * Whoever comes by appointment pays at the counter: what they have paid ahead comes off the first guest's bill. Answers
 * whether the till may have counted on more of it than there is by now.
 */
export function bringPaidAhead(call: BusinessCall, body: NewSale, order: OrderRow): boolean {
  const { db, isFromQueue } = call;
  const { booking_id, lines } = body;
  const booking = db.find(serviceBookings, booking_id);
  if (!booking || booking.outlet_id !== order.outlet_id) return false;
  // Their bill may still stand open at another till. What a queue brings was paid, and somebody is told.
  const billed = billedLines(db, booking);
  const isPaid = lines.some(({ booking_line_id }) => booking_line_id && billed.has(booking_line_id));
  if (isPaid && !isFromQueue) refuse(422, 'booking_already_paid');
  const own = new Set(lines.map(({ booking_line_id }) => booking_line_id));
  // Whoever is expected next week doesn't pay for the coffee of somebody else.
  const isHere = ['arrived', 'done'].includes(booking.status) || booking.lines.some(({ id }) => own.has(id));
  if (!isHere && !isFromQueue) {
    refuse(422, 'booking_status_invalid', { details: { status: booking.status } });
  }
  // A till that had never heard of it has asked for all: it stays theirs until somebody has decided.
  if (wasPaidBeside(call, body)) return false;
  const paid_guests = guestsWhoPaid(db, booking);
  if (takesDeposit({ ...booking, paid_guests }, ({ id }) => own.has(id)))
    bringDeposit(call, booking, order.id);
  return isFromQueue;
}

/** The visit is over once everybody has paid. */
export function endVisit(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  // A bill that stayed open, or is open again, knows whose visit it is: no till brings that with the rest.
  { booking_id = order.terms.booking_id }: NewSale | CloseOrder,
): void {
  const { db, now } = call;
  const booking = db.find(serviceBookings, booking_id);
  if (!booking || booking.outlet_id !== order.outlet_id || booking.bill_ids.includes(order.id)) return;
  const paid_at = order.closed_at ?? now;
  const comesLater = isLongBefore(call, booking, paid_at, lines);
  // What they leave here to be worked on is what they have come for.
  const isServed = lines.some((line) => !isNoVisit(line, db.find(items, line.item_id)));
  if (!order.titipan && (comesLater || !isServed)) {
    // Their deposit has gone onto this bill, unless its till hadn't heard of it.
    if (!waitingDeposit(call, booking)) db.update(serviceBookings, booking.id, { dp_paid: 0 });
    // Who isn't expected again still sits there.
    if (comesLater) expectVisitAgain(call, booking);
    tellSchedules(call, booking);
    return;
  }
  const bill_ids = [...booking.bill_ids, order.id];
  const wasOver = booking.status === 'done';
  const isOver = hasEverybodyPaid(call, { ...booking, bill_ids });
  const arrived_at = booking.arrived_at ?? paid_at;
  const timing = asServicePayTiming(db.get(outlets, booking.outlet_id).service_pay_timing);
  // Often nobody says that they have come before they pay in the end.
  const isAtEnd = !timing && Date.parse(arrived_at) > middleOf(booking.lines_planned ?? booking.lines);
  const paid_first = !isAtEnd && isPaidFirst(timing, Date.parse(arrived_at), Date.parse(paid_at));
  db.update(serviceBookings, booking.id, {
    bill_ids,
    order_id: booking.order_id ?? order.id,
    ...(wasOver && { paid_twice: true }),
    ...(isOver && { status: 'done', arrived_at, conflicted: false }),
    ...(isOver && !wasOver && { paid_first }),
    ...(isOver && !wasOver && paid_first && { lines: booking.lines.map(servedAsBilled(lines)) }),
  });
  if (isOver && !wasOver) noteEvent(call, booking, 'booking.done');
  if (isOver) endBookingCodes(call, booking);
  tellSchedules(call, booking);
}

const HOUR_MS = 3_600_000;

/**
 * Whoever has their hair washed in the morning still comes for what they have booked in the afternoon. Who comes a day early
 * has come instead, and so has who was served with what they had booked, typed anew, or for as long as that takes.
 */
function isLongBefore(
  { db }: BusinessCall,
  booking: BookingRow,
  paid_at: string,
  lines: readonly OrderItemRow[],
): boolean {
  const outlet = db.get(outlets, booking.outlet_id);
  const isBooked = ({ booking_line_id, item_id }: OrderItemRow) =>
    booking.lines.some((line) => line.id === booking_line_id || line.item_id === item_id);
  const { starts_at } = spanOfLines(booking.lines_planned ?? booking.lines);
  return (
    booking.status === 'arrived' &&
    booking.bill_ids.length === 0 &&
    Date.parse(starts_at) - Date.parse(paid_at) > HOUR_MS &&
    openDate(outlet, starts_at) === openDate(outlet, paid_at) &&
    Date.parse(booking.ends_at) > Date.parse(paid_at) &&
    !lines.some(isBooked)
  );
}

/** At the hour that they were promised. */
function expectVisitAgain(call: BusinessCall, booking: BookingRow): void {
  const lines = booking.lines_planned ?? booking.lines;
  call.db.update(serviceBookings, booking.id, {
    status: 'booked',
    arrived_at: null,
    arrived_device_id: null,
    lines,
    lines_planned: null,
    ...spanOfLines(lines),
    conflicted: isTaken({ ...call, isFromQueue: true }, { ...booking, lines }),
  });
  noteEvent(call, booking, 'booking.booked');
}

/** What they came with stays here to be worked on, and they go. It is paid when they fetch it. */
export function leaveThings(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  { booking_id }: NewOrder,
): void {
  if (!booking_id) return;
  endVisit(call, order, lines, { booking_id } as CloseOrder);
  const booking = call.db.find(serviceBookings, booking_id);
  // Nobody is being served for it now.
  if (booking?.paid_first) call.db.update(serviceBookings, booking.id, { paid_first: false });
}

/** Whoever is on the bill has their time taken, also where somebody else was booked or nobody was to help. */
const servedAsBilled =
  (billed: readonly OrderItemRow[]) =>
  (line: KeptLine): KeptLine => {
    const [first, second] = billed.find(({ booking_line_id }) => booking_line_id === line.id)?.staff ?? [];
    return first ? { ...line, staff_id: first.staff_id, assistant_staff_id: second?.staff_id ?? null } : line;
  };

function middleOf(lines: readonly Pick<KeptLine, 'starts_at' | 'ends_at'>[]): number {
  const times = lines.flatMap(({ starts_at, ends_at }) => [Date.parse(starts_at), Date.parse(ends_at)]);
  return (Math.min(...times) + Math.max(...times)) / 2;
}

/** One bill ends the visit, whatever they chose instead of what was booked; of guests who pay apart, each has one. */
function hasEverybodyPaid({ db }: BusinessCall, booking: BookingRow): boolean {
  const lines = liveLines(booking);
  const guests = new Set(lines.map(({ guest_no }) => guest_no));
  if (guests.size < 2 || booking.guests === 'one') return true;
  const paid = guestsWhoPaid(db, booking);
  return booking.bill_ids.length >= guests.size || [...guests].every((guest) => paid.includes(guest));
}

/** The bill is taken back, with all that was paid for it: the customer still sits there. */
export function reopenVisit(call: BusinessCall, order: OrderRow): void {
  const { db } = call;
  const id = order.terms?.booking_id;
  const booking = db.find(serviceBookings, id);
  if (!booking?.bill_ids.includes(order.id)) return;
  const bill_ids = booking.bill_ids.filter((bill) => bill !== order.id);
  db.update(serviceBookings, booking.id, {
    bill_ids,
    order_id: bill_ids[0] ?? null,
    // It went back with the bill, unless it still waits for another guest.
    ...(!waitingDeposit(call, booking) && { dp_paid: 0 }),
    ...(bill_ids.length === 0 && booking.status === 'done' && { status: 'arrived' }),
    paid_twice: booking.paid_twice && (bill_ids.length > 1 || surplusBill(db, { bill_ids }) !== undefined),
  });
  tellSchedules(call, booking);
}

/**
 * Some money of a visit that was paid twice has gone back: nobody is to give back the other half, too, unless more of it
 * still stands with one of its sales.
 */
export function recountVisit({ db, publish }: BusinessCall, order: OrderRow): void {
  const id = order.terms?.booking_id;
  const booking = db.find(serviceBookings, id);
  if (!booking?.paid_twice || surplusBill(db, booking)) return;
  const standing = booking.bill_ids.filter((id) => {
    const [bill, given] = [db.get(orders, id), db.list(refunds, { order_id: id })];
    // A till without a connection took only the rest: the deposit was on the other bill.
    return !isFullyRefunded(bill, given) && (given.length === 0 || heldFor(db, bill) > 0);
  });
  const guests = new Set(liveLines(booking).map(({ guest_no }) => guest_no)).size;
  const hasGoneBack =
    standing.length < booking.bill_ids.length ||
    db.first(overpaidBills, { order_id: booking.bill_ids }) !== undefined;
  if (!hasGoneBack || standing.length > Math.max(1, guests)) return;
  db.update(serviceBookings, booking.id, { paid_twice: false });
  tellSchedules({ publish }, booking);
}
