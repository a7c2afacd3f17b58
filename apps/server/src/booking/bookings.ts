/*
 * Takes new bookings, edits them and moves them to other hours or people. The routes refuse unfit
 * input first, then work out the lines, store the row, note the event and tell the schedules.
 * Edits and moves also run endClashes after storing, since a freed hour may end the conflict of
 * another booking. A call from a till's queue passes several checks that refuse a live one, and
 * may end up marked as conflicted instead.
 */
import { begunAt, ON_TIME_MS } from '@meradin/domain/booking/day/arrivals';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import {
  BookingAnswer,
  EditBooking,
  MoveBooking,
  NewBooking,
  ServiceBooking,
} from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { thenOf } from '../core/then.ts';
import { customers } from '../customers/rows.ts';
import { answerReservation } from '../guests/siteReserve.ts';
import { outlets } from '../outlet/outlets.ts';
import { phoneOf } from '../session/phone.ts';
import { bookedLines, refuseStrangers, spanOf, withDaysOff } from './bookedLines.ts';
import { bookingOf, liveLines, noteEvent, spanOfLines, tellSchedules, toldAt } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { clashOf, endClashes, isTaken } from './clashes.ts';
import { refuseWithoutModule } from './moduleOn.ts';
import { heldForCode, isHeld, pay } from './payAhead.ts';
import { refuseFar } from './refuseFar.ts';
import { type BookingRow, type KeptLine, serviceBookings } from './rows.ts';
import { takeCredit } from './settleBooking.ts';

/** Whoever sat down this morning may still be written down in the evening. */
const PAST_MS = 12 * 3_600_000;
const MINUTE_MS = 60_000;

export const who: Callers = { canWithPin: 'booking.manage' };

export const bookingRoutes = resource('service_bookings', (route) => {
  route.post('/v1/bookings', { who, fromQueue: true, body: NewBooking, answer: ServiceBooking }, (call) => {
    const { db, body, isFromQueue } = call;
    const outlet = db.get(outlets, body.outlet_id);
    if (!isFromQueue) refuseWithoutModule(outlet);
    const contact = contactOf(call, body);
    for (const { starts_at } of body.lines) refuseOtherTimes(call, starts_at);
    // The id comes from the caller; one that is already stored can't be booked again.
    if (db.find(serviceBookings, body.id)) refuse(422, 'booking_replay_mismatch');
    const lines = withDaysOff(db, outlet, bookedLines(call, outlet, body.lines));
    refuseStrangers(call, outlet, lines);
    // Somebody already sitting there isn't checked for a free hour. Otherwise a live call for a
    // taken hour is refused inside isTaken, while one from the queue goes on and is marked.
    const conflicted = !body.is_here && isTaken(call, { id: body.id, outlet_id: outlet.id, lines });
    const { price_mode } = settingsOf(db, outlet.id);
    const booking = db.insert(serviceBookings, {
      id: body.id,
      client_event_id: body.client_event_id,
      outlet_id: outlet.id,
      ...contact,
      note: body.note?.trim() ?? '',
      authored_offline: isFromQueue || body.authored_offline,
      rules_of: thenOf(db)?.heardAt,
      ...(body.is_here
        ? { status: 'arrived' as const, arrived_at: call.now }
        : { status: 'booked' as const }),
      conflicted,
      lines,
      ...spanOfLines(lines),
      price_mode,
      rates_seen: ratesOf(outlet),
      ...(body.dp_amount && { dp_amount: body.dp_amount, dp_intent: 'later' }),
      ...(body.dp_amount && body.dp_by_code && !isFromQueue && heldForCode(call, outlet.id)),
      dp_paid: 0,
      bill_ids: [],
      arrived_after_settle: false,
      paid_after_end: false,
      paid_twice: false,
    });
    noteEvent(call, booking, 'booking.created', isFromQueue ? { offline: true } : {});
    if (body.site_request_id) answerReservation(call, body.site_request_id, booking);
    // Credit first, payment after: pay gets the row as takeCredit left it. A payment of 0 counts
    // as none.
    const credited = body.credit_from_booking_id
      ? takeCredit(call, booking, body.credit_from_booking_id)
      : booking;
    const { payment, client_event_id } = body;
    tellSchedules(call, booking);
    return bookingOf(db, payment?.amount ? pay(call, credited, payment, client_event_id) : credited);
  });

  route.post('/v1/bookings/:booking_id/edit', { who, body: EditBooking, answer: BookingAnswer }, (call) => {
    const { db, params, body } = call;
    const before = db.get(serviceBookings, params.booking_id);
    refuseEnded(before);
    // Without lines in the body this is an empty map, and the edit stores no new hours.
    const minutes = new Map(body.lines?.map(({ id, duration_min }) => [id, duration_min]));
    refuseOtherLines(before, [...minutes.keys()]);
    const lasting = (planned: readonly KeptLine[]) =>
      planned.map((line) => {
        // The start stays, and so do the minutes after the work: 11:00 to 12:00 with 10 more, set
        // to 40 minutes, becomes 11:00 to 11:40, blocked until 11:50.
        const own = minutes.get(line.id);
        return own ? { ...line, ...spanOf(line.starts_at, own, bufferOf(line)) } : line;
      });
    // Whoever came late sits there from then on: a shorter service may fit before the next customer.
    const begun = minutes.size > 0 && begunLate(before);
    // The clash is tested with the new minutes, or a shorter service would be judged by its old
    // length. 40 minutes from 11:20 fit before a booking at 12:10, 60 don't; in that case the
    // planned hours remain.
    const isServed = begun && !clashOf(db, call.now, { ...before, lines: lasting(begun) });
    const lines = lasting(isServed ? begun : before.lines);
    const {
      contact_name = before.contact_name,
      contact_phone_e164 = before.contact_phone_e164,
      customer_id = before.customer_id,
    } = body;
    const contact = contactOf(call, { contact_name, contact_phone_e164, customer_id });
    // New hours go in only if minutes came along, so a new name or note doesn't end the customer's
    // own undo. lines_planned keeps the first plan: a second edit must not replace it with the
    // hours of the late start.
    const change = {
      ...contact,
      ...toldAt(before, contact.contact_phone_e164),
      ...(body.note !== undefined && { note: body.note.trim() }),
      ...(minutes.size > 0 && plannedAgain(call, { ...before, lines })),
      ...(isServed && { lines_planned: before.lines_planned ?? before.lines }),
    };
    const booking = db.update(serviceBookings, before.id, change);
    // Runs after the update, since it has to see the new hours. It may change stored rows, so the
    // answer reads this one again.
    endClashes(call, booking.outlet_id);
    noteEvent(call, booking, 'booking.edited');
    tellSchedules(call, booking);
    return { booking: bookingOf(db, db.get(serviceBookings, before.id)) };
  });

  route.post('/v1/bookings/:booking_id/move', { who, body: MoveBooking, answer: BookingAnswer }, (call) => {
    const { db, params, body } = call;
    const before = db.get(serviceBookings, params.booking_id);
    refuseEnded(before);
    if (before.status === 'pending_dp' && isHeld(call, before)) refuse(422, 'booking_dp_pending');
    moveTo(call, before, body);
    // before still has the old start, which the event keeps as from.
    noteEvent(call, before, 'booking.moved', { from: before.starts_at });
    tellSchedules(call, before);
    return { booking: bookingOf(db, db.get(serviceBookings, before.id)) };
  });
});

/** As they are served if they came later than the schedule says. */
function begunLate({ status, arrived_at, starts_at, lines }: BookingRow): KeptLine[] | null {
  // Without arrived_at this is NaN, and no comparison with NaN holds, so nobody counts as late.
  const at = Date.parse(arrived_at ?? '');
  const isLate = status === 'arrived' && at - Date.parse(starts_at) >= ON_TIME_MS;
  return isLate ? begunAt({ starts_at, lines }, at) : null;
}

/** What it takes to find an hour, also for customers on their own page. */
export type Planning = Pick<BusinessCall, 'db' | 'now' | 'isFromQueue'>;

/** Puts the lines to other hours or people, as free as for a new booking. */
export function moveTo(call: Planning, before: BookingRow, { lines: moved }: MoveBooking): BookingRow {
  const { db } = call;
  const outlet = db.get(outlets, before.outlet_id);
  const to = new Map(moved.map((line) => [line.id, line]));
  refuseOtherLines(before, [...to.keys()]);
  const planned = before.lines.map((line): KeptLine => {
    const next = to.get(line.id);
    if (!next) return line;
    const { starts_at, staff_id, assistant_staff_id = line.assistant_staff_id } = next;
    // Compared as instants, as the same hour can be written with another offset. A line that keeps
    // its hour and changes only its person isn't refused for being long past.
    if (Date.parse(starts_at) !== Date.parse(line.starts_at)) refuseOtherTimes(call, starts_at);
    // Another person than the customer has asked for.
    const requested_staff = line.requested_staff && staff_id === line.staff_id;
    // The length comes from the line as it stands, so an earlier change of its minutes survives
    // the move.
    const span = spanOf(starts_at, minutesOf(line), bufferOf(line));
    return { ...line, staff_id, assistant_staff_id, requested_staff, ...span };
  });
  // Days off are looked up for the new hours and people before refuseStrangers judges the lines,
  // of which only live ones count.
  const lines = withDaysOff(db, outlet, planned);
  refuseStrangers(call, outlet, liveLines({ lines }));
  const booking = db.update(serviceBookings, before.id, {
    ...plannedAgain(call, { ...before, lines }),
    // They are told of the new hour in good time.
    moved_at: call.now,
    confirmed_at: null,
    reminder_sent_at: null,
    reminder2_sent_at: null,
    confirm_sent_at: null,
  });
  endClashes(call, booking.outlet_id);
  return booking;
}

/** The shop has agreed on something else since: what the customer had changed by themselves is no longer undone. */
const plannedAgain = (call: Planning, planned: BookingRow) => ({
  link_action: null,
  link_action_undo_until: null,
  link_lines_before: null,
  lines: planned.lines,
  ...spanOfLines(liveLines(planned)),
  conflicted: isTaken(call, planned),
});

const minutesOf = ({ starts_at, ends_at }: KeptLine) =>
  Math.round((Date.parse(ends_at) - Date.parse(starts_at)) / MINUTE_MS);
/**
 * A line without block_until has no minutes after it: the default makes the difference 0. Work
 * until 10:45, blocked until 10:55, gives 10.
 */
const bufferOf = ({ ends_at, block_until = ends_at }: KeptLine) =>
  Math.max(0, Math.round((Date.parse(block_until) - Date.parse(ends_at)) / MINUTE_MS));

function contactOf(
  { db, isFromQueue }: BusinessCall,
  body: Pick<NewBooking, 'contact_name' | 'contact_phone_e164' | 'customer_id'>,
) {
  const contact_name = body.contact_name.trim();
  if (!contact_name) refuse(422, 'booking_invalid', { fields: ['contact_name'] });
  const typed = body.contact_phone_e164?.trim() ?? '';
  const phone = typed && normalizeIDPhone(typed) ? phoneOf(typed) : null;
  // A live call with 0812 is refused; from the queue it is stored as typed, since phone is null
  // then.
  if (typed && !phone && !isFromQueue) refuse(422, 'booking_invalid', { fields: ['contact_phone'] });
  // A customer who isn't found is dropped, and the booking goes on with name and number.
  const customer = db.find(customers, body.customer_id);
  return { contact_name, contact_phone_e164: phone ?? typed, customer_id: customer?.id ?? null };
}

function refuseOtherTimes({ now, isFromQueue }: Planning, starts_at: string): void {
  refuseFar(starts_at, now);
  // With now at 21:00, a start at 09:00 that day is just allowed. refuseFar above holds for the
  // queue as well, this limit doesn't.
  const isOver = Date.parse(starts_at) < Date.parse(now) - PAST_MS;
  if (isOver && !isFromQueue) refuse(422, 'booking_invalid', { fields: ['starts_at'] });
}

function refuseEnded({ status }: BookingRow): void {
  if (!['pending_dp', 'booked', 'arrived'].includes(status)) {
    refuse(422, 'booking_status_invalid', { details: { status } });
  }
}

function refuseOtherLines(booking: BookingRow, ids: readonly string[]): void {
  // Ids have to be among the live lines; an empty list passes.
  const own = liveLines(booking).map(({ id }) => id);
  if (!ids.every((id) => own.includes(id))) refuse(422, 'booking_invalid', { fields: ['lines'] });
}

/**
 * Stored with the booking as the outlet has them when it is made; a rate that is undefined counts
 * as '0'.
 */
const ratesOf = ({ ppn_rate = '0', default_service_charge_pct = '0' }: Outlet) => ({
  ppn_rate,
  service_charge_pct: default_service_charge_pct,
});
