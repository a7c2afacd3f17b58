import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, Nullable, OneOf, Time } from '../fields.ts';

export const BookingStatus = OneOf(['pending_dp', 'booked', 'arrived', 'done', 'no_show', 'cancelled']);
export type BookingStatus = Static<typeof BookingStatus>;

const Text = Type.String({ maxLength: 2000 });

/** Whether the guests of a booking get one bill or one each. */
const Guests = OneOf(['one', 'split']);

const NewBookingLine = Type.Object({
  id: Id,
  item_id: Id,
  item_variant_id: Type.Optional(Nullable(Id)),
  staff_id: Type.Optional(Nullable(Id)),
  requested_staff: Type.Optional(Type.Boolean()),
  guest_no: Type.Integer({ minimum: 1, maximum: 100 }),
  guest_name: Type.Optional(Nullable(Text)),
  starts_at: Time,
  duration_min: Type.Integer({ minimum: 1, maximum: 1440 }),
  modifier_ids: Type.Optional(Type.Array(Type.String())),
});

/** The till chooses the ids, so that others can name the booking before the server knows it. */
export const NewBooking = Type.Object({
  id: Id,
  client_event_id: EventId,
  outlet_id: Id,
  customer_id: Type.Optional(Nullable(Id)),
  contact_name: Text,
  contact_phone_e164: Type.Optional(Nullable(Type.String({ maxLength: 30 }))),
  note: Type.Optional(Text),
  source: Type.Optional(Text),
  device_id: Type.Optional(Nullable(Id)),
  lines: Type.Array(NewBookingLine, { minItems: 1, maxItems: 100 }),
  authored_offline: Type.Boolean(),
});
export type NewBooking = Static<typeof NewBooking>;

export const ServiceBooking = Type.Object({
  id: Id,
  outlet_id: Id,
  client_event_id: EventId,
  customer_id: Nullable(Id),
  contact_name: Type.String(),
  contact_phone_e164: Type.String(),
  starts_at: Time,
  ends_at: Time,
  status: BookingStatus,
  authored_offline: Type.Boolean(),
  /** Somebody else was promised the hour first. Both stand until a person has decided. */
  conflicted: Type.Boolean({ default: false }),
  note: Type.String(),
  arrived_at: Nullable(Time),
  guests: Type.Optional(Guests),
  lines: Type.Array(
    Type.Object({
      ...Type.Omit(NewBookingLine, ['duration_min']).properties,
      ends_at: Time,
      /** Until when it takes the person's time, with what has to follow on it. */
      block_until: Type.Optional(Time),
      price_snapshot_minor: Type.Optional(Amount),
    }),
  ),
});
export type ServiceBooking = Static<typeof ServiceBooking>;

export const SetBookingStatus = Type.Object({
  client_event_id: EventId,
  to: BookingStatus,
  guests: Type.Optional(Guests),
  device_id: Type.Optional(Id),
  arrived_at: Type.Optional(Time),
  /** Who serves a line instead of the person it was booked with. */
  reassign: Type.Optional(Type.Array(Type.Object({ line_id: Id, staff_id: Nullable(Id) }))),
});
export type SetBookingStatus = Static<typeof SetBookingStatus>;
