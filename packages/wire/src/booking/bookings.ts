import Type, { type Static } from 'typebox';
import { Tender } from '../bills/bills.ts';
import { Amount, EventId, Id, IdOf, IdTextOf, LooseId, Nullable, OneOf, Time } from '../fields.ts';
import { BookingHours, BookingSettings } from './bookingSettings.ts';

export const BookingStatus = OneOf(['pending_dp', 'booked', 'arrived', 'done', 'no_show', 'cancelled']);
export type BookingStatus = Static<typeof BookingStatus>;

const Text = Type.String({ maxLength: 2000 });
const Name = Type.String({ maxLength: 200 });

/** Whether the guests of a booking get one bill or one each. */
const Guests = OneOf(['one', 'split']);
/** What became of money that was paid ahead, once the customer doesn't come. */
const DpOutcome = OneOf(['refund', 'credit', 'forfeit', 'split']);
/** Nobody holds the chairs for more people, or plans a longer visit. */
const MOST = 20;

const NewBookingLine = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: Type.Optional(Nullable(IdOf('item_variants'))),
  staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
  assistant_staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
  /** The customer asked for this person; otherwise anyone may serve. */
  requested_staff: Type.Optional(Type.Boolean()),
  guest_no: Type.Integer({ minimum: 1, maximum: MOST }),
  guest_name: Type.Optional(Nullable(Name)),
  starts_at: Time,
  duration_min: Type.Integer({ minimum: 1, maximum: 1440 }),
  modifier_ids: Type.Optional(Type.Array(IdTextOf('modifiers'), { maxItems: 100 })),
  /** What the customer was told that it costs, options included. It counts for what comes out of a queue. */
  price_told_minor: Type.Optional(Amount),
});
export type NewBookingLine = Static<typeof NewBookingLine>;

/** The till chooses the ids, so that others can name the booking before the server knows it. */
export const NewBooking = Type.Object({
  id: Id,
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  customer_id: Type.Optional(Nullable(IdOf('customers'))),
  contact_name: Name,
  contact_phone_e164: Type.Optional(Nullable(Type.String({ maxLength: 30 }))),
  note: Type.Optional(Text),
  source: Type.Optional(Text),
  device_id: Type.Optional(Nullable(IdOf('devices'))),
  lines: Type.Array(NewBookingLine, { minItems: 1, maxItems: MOST }),
  authored_offline: Type.Boolean(),
  /** Paid ahead, in the same write: neither can get lost without the other. */
  payment: Type.Optional(Tender),
  /** Asked for, and paid another time. */
  dp_amount: Type.Optional(Nullable(Amount)),
  /** It will come by a code, and the hour is only kept for a while without it. */
  dp_by_code: Type.Optional(Type.Boolean()),
  /** What the customer has paid ahead for a visit that was called off. */
  credit_from_booking_id: Type.Optional(IdOf('service_bookings')),
  /** They are being served already, without an appointment: nobody's hour is in question, only that money. */
  is_here: Type.Optional(Type.Boolean()),
  site_request_id: Type.Optional(IdOf('site_requests')),
});
export type NewBooking = Static<typeof NewBooking>;

export const CancelRule = Type.Object({
  ...Type.Pick(BookingSettings, [
    'free_cancel_hours',
    'late_cancel_action',
    'late_cancel_pct',
    'no_show_dp_action',
  ]).properties,
  /** Missing in what a till has kept from the version before. */
  credit_valid_days: Type.Optional(BookingSettings.properties.credit_valid_days),
});

export const BookingLine = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: Nullable(IdOf('item_variants')),
  name: Type.String(),
  /** With its options. */
  price_snapshot_minor: Amount,
  modifier_ids: Type.Optional(Type.Array(IdTextOf('modifiers'))),
  staff_id: Nullable(IdOf('service_staff')),
  staff_name: Nullable(Type.String()),
  assistant_staff_id: Nullable(IdOf('service_staff')),
  assistant_name: Nullable(Type.String()),
  requested_staff: Type.Boolean(),
  guest_no: Type.Integer(),
  guest_name: Nullable(Type.String()),
  starts_at: Time,
  ends_at: Time,
  /** Until when it takes the person's time, with what has to follow on it. */
  block_until: Time,
  sort: Type.Integer(),
  cancelled_at: Nullable(Time),
  /** The person doesn't work that day. */
  staff_off: Type.Boolean(),
  /** They had the day off when it was agreed, and come for this customer. */
  comes_anyway: Type.Optional(Type.Boolean()),
});
export type BookingLine = Static<typeof BookingLine>;

export const ServiceBooking = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  client_event_id: EventId,
  customer_id: Nullable(IdOf('customers')),
  contact_name: Type.String(),
  /** "" when nobody asked for it. */
  contact_phone_e164: Type.String(),
  starts_at: Time,
  ends_at: Time,
  status: BookingStatus,
  /** So long it keeps its hour without its down payment. */
  hold_expires_at: Nullable(Time),
  confirmed_at: Nullable(Time),
  cancel_reason: Nullable(Type.String()),
  /** What becomes of money that was paid ahead depends on it. */
  cancelled_at: Nullable(Time),
  link_action: Nullable(OneOf(['moved', 'cancelled'])),
  link_action_undo_until: Nullable(Time),
  authored_offline: Type.Boolean(),
  /** Somebody else was promised the hour first. Both stand until a person has decided. */
  conflicted: Type.Boolean({ default: false }),
  /** The record of what was paid ahead. */
  dp_order_id: Nullable(IdOf('orders')),
  /** The bill of the visit. */
  order_id: Nullable(IdOf('orders')),
  price_mode: Type.Enum(['at_booking', 'at_arrival'], { default: 'at_booking' }),
  note: Type.String(),
  dp_amount: Nullable(Amount),
  dp_intent: Nullable(OneOf(['now', 'aggregator', 'later'])),
  dp_paid: Type.Integer({ minimum: 0, default: 0 }),
  dp_outcome: Nullable(DpOutcome),
  /** Of what was paid ahead: the rules of the day on which they booked. */
  cancel_rule: Type.Optional(CancelRule),
  arrived_at: Nullable(Time),
  /** Done for the till, but they had paid before they were served: their hour is still theirs. */
  paid_first: Type.Optional(Type.Boolean()),
  guests: Type.Optional(Guests),
  /** Who of several guests has paid their own bill while the others still sit there. */
  paid_guests: Type.Optional(Type.Array(Type.Integer())),
  /** While others have paid: what was paid ahead still waits for the first of them. */
  dp_waits: Type.Optional(Type.Boolean()),
  rates_seen: Type.Optional(Type.Object({ ppn_rate: Type.String(), service_charge_pct: Type.String() })),
  lines: Type.Array(BookingLine),
});
export type ServiceBooking = Static<typeof ServiceBooking>;

const LocalDate = Type.String({ format: 'date' });

export const BookingStaff = Type.Object({
  id: Id,
  name: Type.String(),
  nickname: Type.Optional(Type.String()),
  color: Type.Integer(),
  /** The dates on which they work. */
  working: Type.Record(Type.String(), Type.Boolean()),
  serves: Type.Optional(Type.Boolean()),
  /** Works here no more: somebody else has to take over who is booked with them. */
  has_left: Type.Optional(Type.Boolean()),
});
export type BookingStaff = Static<typeof BookingStaff>;

/** Somebody serves a customer who came without an appointment. */
export const WalkinBusy = Type.Object({
  staff_id: IdOf('service_staff'),
  since: Nullable(Time),
  est_until: Nullable(Time),
  device_id: Nullable(IdOf('devices')),
  device_name: Type.String(),
});
export type WalkinBusy = Static<typeof WalkinBusy>;

/** For how long somebody has served customers without an appointment on a day. */
export const WalkinServed = Type.Object({
  date: LocalDate,
  staff_id: IdOf('service_staff'),
  minutes: Type.Number(),
});
export type WalkinServed = Static<typeof WalkinServed>;

export const ClassHold = Type.Object({
  staff_id: IdOf('service_staff'),
  session_id: IdOf('class_sessions'),
  from: Time,
  until: Time,
  name: Type.String(),
});
export type ClassHold = Static<typeof ClassHold>;

export const BookingDayQuery = Type.Object({ outlet: IdOf('outlets'), from: LocalDate, to: LocalDate });

/** All that the schedule of some days needs, also without a connection. */
export const BookingDay = Type.Object({
  from: LocalDate,
  to: LocalDate,
  /** All clocks are the outlet's, whatever the device says. */
  utc_offset_min: Type.Integer(),
  /** So long after midnight each day lasts. */
  day_end_min: Type.Optional(Type.Number()),
  hours: BookingHours,
  staff: Type.Array(BookingStaff),
  bookings: Type.Array(ServiceBooking),
  busy: Type.Array(WalkinBusy),
  /** Of those who have paid and gone; whoever is still being served is in `busy`. */
  served: Type.Optional(Type.Array(WalkinServed)),
  class_holds: Type.Optional(Type.Array(ClassHold)),
  /** The outlet's rules for bookings. */
  settings: Type.Optional(BookingSettings),
});
export type BookingDay = Static<typeof BookingDay>;

/** Who serves a line instead of the person it was booked with. */
const Reassign = Type.Array(Type.Object({ line_id: LooseId, staff_id: Nullable(IdOf('service_staff')) }), {
  maxItems: MOST,
});

export const SetBookingStatus = Type.Object({
  client_event_id: EventId,
  to: BookingStatus,
  guests: Type.Optional(Guests),
  device_id: Type.Optional(IdOf('devices')),
  arrived_at: Type.Optional(Time),
  reassign: Type.Optional(Reassign),
});
export type SetBookingStatus = Static<typeof SetBookingStatus>;

export const ArriveBooking = Type.Object({
  client_event_id: EventId,
  device_id: Type.Optional(IdOf('devices')),
  guests: Type.Optional(Guests),
  /** They come after all, though their money has gone back or was kept. */
  force: Type.Optional(Type.Boolean()),
  reassign: Type.Optional(Reassign),
});
export type ArriveBooking = Static<typeof ArriveBooking>;

export const BookingAnswer = Type.Object({ booking: ServiceBooking });
export type BookingAnswer = Static<typeof BookingAnswer>;

export const PayBooking = Type.Object({ client_event_id: EventId, payment: Tender });
export type PayBooking = Static<typeof PayBooking>;

/** Asks for a code that takes exactly this amount ahead. */
export const NewBookingCode = Type.Object({ amount: Type.Integer({ minimum: 1, maximum: 1e12 }) });

export const EditBooking = Type.Object({
  client_event_id: Type.Optional(EventId),
  contact_name: Type.Optional(Name),
  contact_phone_e164: Type.Optional(Nullable(Type.String({ maxLength: 30 }))),
  customer_id: Type.Optional(Nullable(IdOf('customers'))),
  note: Type.Optional(Text),
  lines: Type.Optional(
    Type.Array(Type.Object({ id: Id, duration_min: Type.Integer({ minimum: 1, maximum: 1440 }) })),
  ),
});
export type EditBooking = Static<typeof EditBooking>;

export const MoveBooking = Type.Object({
  client_event_id: Type.Optional(EventId),
  lines: Type.Array(
    Type.Object({
      id: Id,
      starts_at: Time,
      staff_id: Nullable(IdOf('service_staff')),
      assistant_staff_id: Type.Optional(Nullable(IdOf('service_staff'))),
    }),
    { minItems: 1, maxItems: MOST },
  ),
});
export type MoveBooking = Static<typeof MoveBooking>;

export const CancelBooking = Type.Object({
  client_event_id: EventId,
  /** Missing: as the outlet's rule says. */
  choice: Type.Optional(OneOf(['refund', 'credit', 'forfeit', 'ask'])),
  device_id: Type.Optional(IdOf('devices')),
  asked_by: Type.Optional(OneOf(['customer', 'shop'])),
});
export type CancelBooking = Static<typeof CancelBooking>;

/** Cash that the till has to hand over now. */
export const CancelledBooking = Type.Object({
  booking: ServiceBooking,
  cash_hand_over_minor: Type.Integer(),
});
export type CancelledBooking = Static<typeof CancelledBooking>;

export const RestoreBooking = Type.Object({ client_event_id: EventId });

export const BookingEvent = Type.Object({
  id: Id,
  booking_id: IdOf('service_bookings'),
  type: Type.String(),
  created_at: Time,
  by: Nullable(Type.String()),
  payload: Type.Record(Type.String(), Type.Unknown()),
});
export type BookingEvent = Static<typeof BookingEvent>;

export const MessageStamps = Type.Object({
  confirm_sent_at: Nullable(Time),
  reminder_sent_at: Nullable(Time),
  reminder2_sent_at: Nullable(Time),
  no_show_sent_at: Nullable(Time),
});

export const BookingDetail = Type.Object({
  booking: Type.Object({
    ...ServiceBooking.properties,
    ...MessageStamps.properties,
    dp_pending: Type.Boolean(),
    dp_method: Nullable(Type.String()),
    dp_paid_at: Nullable(Time),
    dp_order_number: Nullable(Type.String()),
    credit_expires_at: Nullable(Time),
  }),
  dp_paid: Amount,
  dp_rail: Type.Optional(Type.String()),
  cancel_rule: CancelRule,
  events: Type.Array(BookingEvent),
});
export type BookingDetail = Static<typeof BookingDetail>;

export const AskBookingLink = Type.Object({ rotate: Type.Boolean() });
export const BookingLink = Type.Object({ url: Type.String() });

export const BookingAttentionRow = Type.Object({
  kind: Type.String(),
  /** Of somebody who isn't there: they work here no more. */
  has_left: Type.Optional(Type.Boolean()),
  booking_id: Type.Optional(IdOf('service_bookings')),
  order_id: Type.Optional(IdOf('orders')),
  contact_name: Type.String(),
  staff_names: Type.Array(Type.String()),
  /** Two people may bear the same name. */
  staff_id: Type.Optional(IdOf('service_staff')),
  amount: Amount,
  starts_at: Nullable(Time),
  conflict_with: Type.Array(
    Type.Object({ booking_id: IdOf('service_bookings'), contact_name: Type.String(), starts_at: Time }),
  ),
  actions: Type.Array(Type.String()),
  action_at: Nullable(Time),
  undo_until: Nullable(Time),
  previous_starts_at: Nullable(Time),
  credit_expires_at: Nullable(Time),
});
export type BookingAttentionRow = Static<typeof BookingAttentionRow>;
export const BookingAttentionQuery = Type.Object({ outlet: IdOf('outlets') });
/** Paid ahead for a visit that was called off, and put by for another one. */
export const BookingCredit = Type.Object({
  booking_id: IdOf('service_bookings'),
  customer_id: Nullable(IdOf('customers')),
  contact_name: Type.String(),
  contact_phone_e164: Nullable(Type.String()),
  amount: Amount,
});
export type BookingCredit = Static<typeof BookingCredit>;
export const BookingAttention = Type.Object({
  rows: Type.Array(BookingAttentionRow),
  credits: Type.Array(BookingCredit),
});
export type BookingAttention = Static<typeof BookingAttention>;
