import Type, { type Static } from 'typebox';
import { EventId, Id, Nullable, OneOf, Time } from '../fields.ts';
import { NewRentalSession } from '../rental/rentalSessions.ts';

/** A rental unit that someone has booked. */
export const Reservation = Type.Object({
  id: Id,
  outlet_id: Id,
  table_id: Id,
  reserved_for: Time,
  contact_name: Type.String(),
  status: OneOf(['booked', 'arrived', 'cancelled', 'no_show']),
  /** The session that the guests play since they came. */
  rental_session_id: Nullable(Id),
});
export type Reservation = Static<typeof Reservation>;

/** Set by tills that mean a rental unit, not a table. */
const rental_client = Type.Optional(Type.Boolean());

export const ArriveReservation = Type.Object({
  rental_client,
  ...Type.Pick(NewRentalSession, [
    'client_event_id',
    'session_id',
    'mode',
    'package_id',
    'member_customer_id',
    'device_id',
    'alarm_at',
    'started_at_device',
    'device_sent_at',
    'authored_offline',
  ]).properties,
  /** "booked": their time began when it was booked for, unless they came later. */
  start_at: OneOf(['booked', 'now']),
  package_price_v2: Type.Optional(Type.Boolean()),
});
export type ArriveReservation = Static<typeof ArriveReservation>;

export const ArrivedReservation = Type.Object({
  session: Type.Object({ order_id: Id, view: Type.Object({ order_number: Type.String() }) }),
});
export type ArrivedReservation = Static<typeof ArrivedReservation>;

export const UnseatReservation = Type.Object({ client_event_id: EventId, rental_client });
