import { NewBooking, ServiceBooking, SetBookingStatus } from '@meradin/wire/booking/bookings';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { refuseFar } from './refuseFar.ts';

export const serviceBookings = table('service_bookings', ServiceBooking, {
  indexes: [['outlet_id', 'starts_at']],
});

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
    const lines = body.lines.map(({ duration_min, ...line }) => ({
      ...line,
      ends_at: new Date(Date.parse(line.starts_at) + duration_min * 60_000).toISOString(),
    }));
    publish(outlet.id, { kind: 'booking_changed' });
    return db.insert(serviceBookings, {
      ...body,
      customer_id: body.customer_id ? db.get(customers, body.customer_id).id : null,
      contact_phone_e164: body.contact_phone_e164 ?? '',
      note: body.note ?? '',
      status: 'booked',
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
      if (!moves[booking.status]?.includes(body.to)) {
        refuse(422, 'booking_status_invalid', { details: { status: booking.status } });
      }
      const reassigned = new Map(body.reassign?.map(({ line_id, staff_id }) => [line_id, staff_id]));
      publish(booking.outlet_id, { kind: 'booking_changed' });
      return db.update(serviceBookings, booking.id, {
        status: body.to,
        guests: body.guests,
        arrived_at: body.to === 'arrived' ? tillTime(body.arrived_at, now) : null,
        lines: booking.lines.map((line) =>
          reassigned.has(line.id) ? { ...line, staff_id: reassigned.get(line.id) } : line,
        ),
      });
    },
  );
});
