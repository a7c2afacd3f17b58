import { begunAt, ON_TIME_MS } from '@meradin/domain/booking/day/arrivals';
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import {
  ArriveBooking,
  BookingAnswer,
  ServiceBooking,
  SetBookingStatus,
} from '@meradin/wire/booking/bookings';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { devices, users } from '../core/identity.ts';
import { noteWord } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { bookingOf, guestsWhoPaid, liveLines, noteEvent, spanOfLines, tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { who } from './bookings.ts';
import { clashOf, endClashes, isTaken } from './clashes.ts';
import { type BookingRow, bookingEvents, type KeptLine, serviceBookings } from './rows.ts';
import { undoSettled } from './settleBooking.ts';
import { waitingDeposit } from './waitingDeposit.ts';

/** From where a booking may go where. Who was marked by mistake comes back. */
const moves: Record<string, readonly string[]> = {
  pending_dp: ['booked', 'arrived', 'no_show', 'cancelled'],
  booked: ['arrived', 'no_show', 'cancelled'],
  arrived: ['done', 'booked'],
  no_show: ['booked', 'arrived'],
  done: [],
  cancelled: ['arrived'],
};

export const bookingVisitRoutes = resource('booking_visits', (route) => {
  route.post(
    '/v1/bookings/:booking_id/arrive',
    { who, fromQueue: true, body: ArriveBooking, answer: BookingAnswer },
    (call) => ({ booking: setStatus(call, { ...call.body, to: 'arrived' }) }),
  );

  route.post(
    '/v1/bookings/:booking_id/status',
    { who, fromQueue: true, body: SetBookingStatus, answer: ServiceBooking },
    (call) => setStatus(call, call.body),
  );
});

type Visit = SetBookingStatus & Pick<ArriveBooking, 'force'>;

function setStatus(call: BusinessCall & { params: { booking_id: string } }, body: Visit): ServiceBooking {
  const { db, params, isFromQueue } = call;
  const before = db.get(serviceBookings, params.booking_id);
  const { to } = body;
  if (before.status === to || (to === 'arrived' && before.status === 'done')) {
    refuseOtherTill(call, before, body);
    // The answer to the first press got lost.
    return bookingOf(db, before);
  }
  // Whoever came has come, whatever somebody at another till has concluded since.
  if (!noteWord(call, 'visit', before.id) && to !== 'arrived') refuse(409, 'newer_word');
  if (!moves[before.status]?.includes(to) || (to === 'cancelled' && waitingDeposit(call, before))) {
    refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }
  const at = happenedAt(call, body.arrived_at, { ...body, since: before.created_at });
  if (to === 'no_show') refuseEarly(call, before, at);
  const isBack = (to === 'arrived' || to === 'booked') && before.dp_outcome !== null;
  const money = isBack ? undoSettled(call, before) : {};
  // Whoever was expected again has been told of it.
  const isSettled =
    isBack &&
    to === 'arrived' &&
    before.status !== 'booked' &&
    before.dp_outcome !== 'credit' &&
    !money.dp_order_id;
  if (isSettled && !body.force && !isFromQueue) refuse(422, 'booking_dp_already_settled');
  if (before.status === 'cancelled' && !isFromQueue && !body.force) {
    refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }

  const given = new Map(body.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
  const assigned = before.lines.map((line) =>
    given.has(line.id) ? { ...line, staff_id: given.get(line.id) ?? null } : line,
  );
  const planned = to === 'booked' ? before.lines_planned : null;
  const hasPaid = guestsWhoPaid(db, before);
  // Some have paid, and the others never came: their people are free.
  const isWithoutSome = to === 'done' && hasPaid.length > 0;
  const lines =
    to === 'arrived'
      ? begunNow(call, before, assigned, at)
      : isWithoutSome
        ? assigned.map((line) => (hasPaid.includes(line.guest_no) ? line : { ...line, cancelled_at: at }))
        : (planned ?? assigned);
  // Somebody else may have got the hour of guests who hadn't come. Once they are here, they are served.
  const conflicted = planned
    ? isTaken({ ...call, isFromQueue: true }, { ...before, lines })
    : before.status === 'no_show' && to === 'booked'
      ? isTaken(call, before)
      : to === 'booked' && before.conflicted;
  const booking = db.update(serviceBookings, before.id, {
    ...((to === 'booked' || to === 'arrived') && {
      lines_planned: to === 'arrived' && lines !== assigned ? assigned : null,
    }),
    status: to,
    conflicted,
    lines,
    ...spanOfLines(lines),
    guests: body.guests,
    ...arrivalAfter(call, body, before, at),
    ...(isSettled && { arrived_after_settle: isFromQueue }),
    ...money,
  });
  endClashes(call, booking.outlet_id);
  noteEvent(
    call,
    booking,
    to !== 'done' ? `booking.${to}` : isWithoutSome ? 'booking.others_absent' : 'booking.left',
  );
  if (to === 'done' && !isWithoutSome) noteUnpaid(call, booking);
  tellSchedules(call, booking);
  return bookingOf(db, booking);
}

/** They were served and have gone: the owner hears of it, as of a cart that is emptied. */
function noteUnpaid({ db, user }: BusinessCall, booking: BookingRow): void {
  const amount = addAmounts(liveLines(booking).map((line) => line.price_snapshot_minor));
  recordAudit(db, {
    event_type: 'visit_unpaid',
    outlet_id: booking.outlet_id,
    shift_id: openShiftAt(db, booking.outlet_id)?.id ?? null,
    actor_user_id: user.id,
    payload_summary: `${booking.contact_name}: ${formatIDR(amount)}`,
    details: { amount },
  });
}

/** Two people at two tills welcome the same customer: the second must not open a bill of their own. */
function refuseOtherTill({ db, isFromQueue }: BusinessCall, booking: BookingRow, { to, device_id }: Visit) {
  const { arrived_device_id: first, arrived_at: at } = booking;
  if (to !== 'arrived' || isFromQueue || !device_id || !first || first === device_id) return;
  const arrived = db.first(
    bookingEvents,
    { booking_id: booking.id, type: 'booking.arrived' },
    { order: '-created_at' },
  );
  // Tills have no names of their own; whoever stands there does.
  const device_name = (arrived?.user_id && db.find(users, arrived.user_id)?.display_name) || '';
  refuse(409, 'booking_already_arrived', { device_name, at });
}

/** Nobody is given up before they could have come. In a queue the hour of the tap counts. */
function refuseEarly({ db }: BusinessCall, { outlet_id, starts_at }: BookingRow, at: string): void {
  const { no_show_after_min } = settingsOf(db, outlet_id);
  const from = new Date(Date.parse(starts_at) + no_show_after_min * 60_000).toISOString();
  if (at < from) refuse(422, 'booking_no_show_too_early', { from });
}

/**
 * Who comes on another day than booked is served now. On the day itself, so is who comes early or late, as long as nobody
 * else was promised that time; otherwise they wait for their hour, or make the next one wait.
 */
function begunNow({ db, now }: BusinessCall, before: BookingRow, lines: KeptLine[], at: string): KeptLine[] {
  const { id, outlet_id, starts_at } = before;
  const outlet = db.get(outlets, outlet_id);
  const begun = begunAt({ starts_at, lines }, Date.parse(at));
  if (openDate(outlet, starts_at) !== openDate(outlet, at)) return begun;
  const isOnTime = Math.abs(Date.parse(at) - Date.parse(starts_at)) < ON_TIME_MS;
  return isOnTime || clashOf(db, now, { id, outlet_id, lines: begun }) ? lines : begun;
}

/** Whoever is done has come, and whoever is expected again hasn't. */
function arrivalAfter({ db }: BusinessCall, { to, device_id }: Visit, booking: BookingRow, at: string) {
  if (to === 'done') return { arrived_at: booking.arrived_at };
  if (to !== 'arrived') return { arrived_at: null, arrived_device_id: null };
  return { arrived_at: at, arrived_device_id: (device_id && db.find(devices, device_id)?.id) || null };
}
