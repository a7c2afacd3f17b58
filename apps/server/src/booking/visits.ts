import {
  ArriveBooking,
  BookingAnswer,
  ServiceBooking,
  SetBookingStatus,
} from '@meradin/wire/booking/bookings';
import type { BusinessCall } from '../core/call.ts';
import { devices, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { tillTime } from '../core/tillTime.ts';
import { outlets } from '../outlet/outlets.ts';
import { bookingOf, dateAt, noteEvent, tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { spanOfLines, who } from './bookings.ts';
import { endClashes, isTaken } from './clashes.ts';
import { waitingDeposit } from './deposit.ts';
import { type BookingRow, bookingEvents, type KeptLine, serviceBookings } from './rows.ts';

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
  const { db, params, now, isFromQueue } = call;
  const before = db.get(serviceBookings, params.booking_id);
  const { to } = body;
  if (before.status === to || (to === 'arrived' && before.status === 'done')) {
    refuseOtherTill(call, before, body);
    // The answer to the first press got lost.
    return bookingOf(db, before);
  }
  if (!moves[before.status]?.includes(to) || (to === 'cancelled' && waitingDeposit(call, before))) {
    refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }
  const at = tillTime(body.arrived_at, now);
  if (to === 'no_show') refuseEarly(call, before, at);
  const isSettled = to === 'arrived' && before.dp_outcome !== null && before.dp_outcome !== 'credit';
  if (isSettled && !body.force && !isFromQueue) refuse(422, 'booking_dp_already_settled');
  if (before.status === 'cancelled' && !isFromQueue && !body.force) {
    refuse(422, 'booking_status_invalid', { details: { status: before.status } });
  }

  const given = new Map(body.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
  const assigned = before.lines.map((line) =>
    given.has(line.id) ? { ...line, staff_id: given.get(line.id) ?? null } : line,
  );
  const lines = to === 'arrived' ? broughtForward(call, before, assigned, at) : assigned;
  // Somebody else may have got the hour of guests who hadn't come. Once they are here, they are served.
  const isExpectedAgain = before.status === 'no_show' && to === 'booked';
  const conflicted = isExpectedAgain ? isTaken(call, before) : to === 'booked' && before.conflicted;
  const booking = db.update(serviceBookings, before.id, {
    ...{ status: to, conflicted, lines, ...spanOfLines(lines), guests: body.guests },
    ...arrivalAfter(call, body, before, at),
    ...(isSettled && { arrived_after_settle: isFromQueue }),
    // They come after all: what waited for another visit pays for this one.
    ...(to === 'arrived' && before.dp_outcome === 'credit' && { dp_outcome: null, credit_expires_at: null }),
  });
  endClashes(call, booking.outlet_id);
  noteEvent(call, booking, `booking.${to}`);
  tellSchedules(call, booking);
  return bookingOf(db, booking);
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

/** Who comes on another day than booked is served now. */
function broughtForward({ db }: BusinessCall, before: BookingRow, lines: KeptLine[], at: string): KeptLine[] {
  const outlet = db.get(outlets, before.outlet_id);
  if (dateAt(outlet, before.starts_at) === dateAt(outlet, at)) return lines;
  const shift = Math.floor(Date.parse(at) / 60_000) * 60_000 - Date.parse(before.starts_at);
  const moved = (time: string) => new Date(Date.parse(time) + shift).toISOString();
  return lines.map((line) => ({
    ...line,
    starts_at: moved(line.starts_at),
    ends_at: moved(line.ends_at),
    block_until: moved(line.block_until ?? line.ends_at),
  }));
}

/** Whoever is done has come, and whoever is expected again hasn't. */
function arrivalAfter({ db }: BusinessCall, { to, device_id }: Visit, booking: BookingRow, at: string) {
  if (to === 'done') return { arrived_at: booking.arrived_at };
  if (to !== 'arrived') return { arrived_at: null, arrived_device_id: null };
  return { arrived_at: at, arrived_device_id: (device_id && db.find(devices, device_id)?.id) || null };
}
