import { NewBooking, ServiceBooking, SetBookingStatus } from '@meradin/wire/booking/bookings';
import { items } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { tillTime } from '../core/tillTime.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { clashWith } from '../service/busy.ts';
import { refuseFar } from './refuseFar.ts';
import { serviceBookings } from './rows.ts';

/** From where a booking may go where. Who was marked by mistake comes back. */
const moves: Record<string, readonly string[]> = {
  pending_dp: ['booked', 'arrived', 'no_show', 'cancelled'],
  booked: ['arrived', 'no_show', 'cancelled'],
  arrived: ['done', 'booked'],
  no_show: ['booked', 'arrived'],
  done: [],
  cancelled: [],
};

const who: Callers = { canWithPin: 'booking.manage' };

export const bookingRoutes = resource('service_bookings', (route) => {
  route.post('/v1/bookings', { who, fromQueue: true, body: NewBooking, answer: ServiceBooking }, (call) => {
    const { db, body, now, publish } = call;
    for (const { starts_at } of body.lines) refuseFar(starts_at, now);
    const outlet = db.get(outlets, body.outlet_id);
    if (db.find(serviceBookings, body.id)) refuse(422, 'booking_replay_mismatch');
    const lines = body.lines.map(({ duration_min, ...line }) => {
      const { buffer_minutes = 0 } = db.find(items, line.item_id) ?? {};
      const after = (minutes: number) =>
        new Date(Date.parse(line.starts_at) + minutes * 60_000).toISOString();
      const block_until = after(duration_min + buffer_minutes);
      return { ...line, starts_at: after(0), ends_at: after(duration_min), block_until };
    });
    const conflicted = isTaken(call, { id: body.id, outlet_id: outlet.id, lines });
    publish(outlet.id, { kind: 'booking_changed' });
    return db.insert(serviceBookings, {
      ...body,
      customer_id: body.customer_id ? db.get(customers, body.customer_id).id : null,
      contact_phone_e164: body.contact_phone_e164 ?? '',
      note: body.note ?? '',
      status: 'booked',
      conflicted,
      lines,
      starts_at: lines.map(({ starts_at }) => starts_at).sort()[0]!,
      ends_at: lines
        .map(({ ends_at }) => ends_at)
        .sort()
        .at(-1)!,
    });
  });

  route.post(
    '/v1/bookings/:booking_id/status',
    { who, fromQueue: true, body: SetBookingStatus, answer: ServiceBooking },
    (call) => {
      const { db, params, body, now, publish } = call;
      const booking = db.get(serviceBookings, params.booking_id);
      // The answer to the first press got lost.
      if (booking.status === body.to) return booking;
      if (!moves[booking.status]?.includes(body.to)) {
        refuse(422, 'booking_status_invalid', { details: { status: booking.status } });
      }
      const reassigned = new Map(body.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
      // Somebody else may have got the hour of guests who hadn't come. Once they are here, they are served.
      const isExpectedAgain = booking.status === 'no_show' && body.to === 'booked';
      const conflicted = isExpectedAgain ? isTaken(call, booking) : booking.conflicted;
      publish(booking.outlet_id, { kind: 'booking_changed' });
      return db.update(serviceBookings, booking.id, {
        status: body.to,
        conflicted,
        guests: body.guests,
        arrived_at: arrivalAfter(body, booking, now),
        lines: booking.lines.map((line) =>
          reassigned.has(line.id) ? { ...line, staff_id: reassigned.get(line.id) } : line,
        ),
      });
    },
  );
});

/**
 * Whether its people have promised the time to somebody else. On the spot the guest hears it and takes another hour;
 * out of a queue both were promised it, and a person has to decide.
 */
function isTaken(
  { db, now, isFromQueue }: BusinessCall,
  { id, outlet_id, lines }: Pick<ServiceBooking, 'id' | 'outlet_id' | 'lines'>,
): boolean {
  const work = lines.flatMap(({ staff_id, starts_at, ends_at, block_until = ends_at }) =>
    staff_id ? { staff_id, from: starts_at, until: block_until } : [],
  );
  const clash = clashWith(db, work, { outletId: outlet_id, now, except: id });
  if (clash && !isFromQueue) {
    refuse(409, 'booking_slot_taken', { staff_id: clash.staff_id, until: clash.until });
  }
  return clash !== undefined;
}

/** Whoever is done has come, and whoever is expected again hasn't. */
function arrivalAfter(
  { to, arrived_at }: SetBookingStatus,
  booking: Pick<ServiceBooking, 'arrived_at'>,
  now: string,
): string | null {
  if (to === 'arrived') return tillTime(arrived_at, now);
  return to === 'done' ? booking.arrived_at : null;
}
