import {
  ArrivedReservation,
  ArriveReservation,
  Reservation,
  UnseatReservation,
} from '@meradin/wire/booking/reservations';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { dropEmptyBill } from '../rental/events.ts';
import { rentalSessions } from '../rental/rows.ts';
import { liveSession, note, refuseLate } from '../rental/session.ts';
import { startRental } from '../rental/start.ts';

export const reservations = table('reservations', Reservation, { indexes: [['outlet_id', 'reserved_for']] });

/** What is booked here is a rental unit, and its time begins or is undone. */
const who: Callers = { canWithPin: 'rental.session.operate' };

export const reservationRoutes = resource('reservations', (route) => {
  route.post(
    '/v1/reservations/:reservation_id/arrive',
    { who, fromQueue: true, body: ArriveReservation, answer: ArrivedReservation },
    (call) => {
      const { db, params, body, publish } = call;
      const reservation = db.get(reservations, params.reservation_id);
      // Someone has seated them already.
      if (reservation.rental_session_id)
        refuseLate(db, db.get(rentalSessions, reservation.rental_session_id));
      if (reservation.status !== 'booked') refuse(422, 'reservation_not_open');
      const bookedFor = Math.floor(Date.parse(reservation.reserved_for) / 1000);
      const { session, order_id } = startRental(call, {
        ...body,
        table_id: reservation.table_id,
        started_at_device:
          body.start_at === 'booked' ? Math.max(bookedFor, body.started_at_device) : body.started_at_device,
        guest_name: reservation.contact_name,
        bill: { new: { client_event_id: `${body.client_event_id}:bill` } },
      });
      db.update(reservations, reservation.id, { status: 'arrived', rental_session_id: session.id });
      publish(reservation.outlet_id, { kind: 'booking_changed' });
      return { session: { order_id, view: { order_number: session.order_number } } };
    },
  );

  route.post(
    '/v1/reservations/:reservation_id/unseat',
    { who, fromQueue: true, body: UnseatReservation },
    (call) => {
      const { db, params, body, now, publish } = call;
      const reservation = db.get(reservations, params.reservation_id);
      if (!reservation.rental_session_id) refuse(422, 'reservation_not_seated');
      const at = Math.floor(Date.parse(now) / 1000);
      const { client_event_id } = body;
      const session = liveSession(call, reservation.rental_session_id);
      note(call, session, { client_event_id, type: 'undone', at }, { status: 'voided', stopped_at: at });
      dropEmptyBill(call, session);
      db.update(reservations, reservation.id, { status: 'booked', rental_session_id: null });
      publish(reservation.outlet_id, { kind: 'booking_changed' });
    },
  );
});
