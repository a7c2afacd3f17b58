import { BookingHourRow, BookingSettings } from '@meradin/wire/booking/bookingSettings';
import { BookingEvent, BookingLine, MessageStamps, ServiceBooking } from '@meradin/wire/booking/bookings';
import { Reservation } from '@meradin/wire/booking/reservations';
import { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type, { type Static } from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

export const reservations = table(
  'reservations',
  Type.Object({
    ...Type.Omit(Reservation, ['dp_waits', 'dp_terms', 'rental_package']).properties,
    /** Missing in those of former versions. */
    created_at: Type.Optional(Time),
    /** When they chose another package than at first. */
    package_since: Type.Optional(Time),
    /** Bills of others who have joined them at their table. */
    strangers: Type.Optional(Type.Array(IdOf('orders'))),
    /** What the house has kept of their deposit, should they come after all. */
    dp_kept: Type.Optional(Nullable(Type.Pick(Reservation, ['dp_amount', 'dp_method', 'dp_order_id']))),
  }),
  {
    indexes: [
      ['outlet_id', 'reserved_for'],
      ['status', 'outlet_id'],
      ['dp_order_id'],
      ['arrived_session_id'],
    ],
    renamed: { arrived_session_id: 'rental_session_id' },
    steps: {
      'guests who came are seated': "UPDATE reservations SET status = 'seated' WHERE status = 'arrived'",
      'how many come': 'UPDATE reservations SET party_size = 1 WHERE party_size IS NULL',
    },
  },
);
export type ReservationRow = RowOf<typeof reservations>;

export const waitlistEntries = table('waitlist_entries', WaitlistEntry, {
  indexes: [['outlet_id', 'status'], ['seated_table_id']],
});

/** People may change their names and days; the line only knows who they are. */
const KeptLine = Type.Omit(BookingLine, ['staff_name', 'assistant_name', 'staff_off']);
export type KeptLine = Static<typeof KeptLine>;

export const serviceBookings = table(
  'service_bookings',
  Type.Object({
    ...Type.Omit(ServiceBooking, ['cancel_rule']).properties,
    lines: Type.Array(KeptLine),
    created_at: Time,
    /** Made without a connection: from when its till knew the rules. */
    rules_of: Nullable(Time),
    /** When their hour was last moved. */
    moved_at: Nullable(Time),
    ...MessageStamps.properties,
    /** Since when no message gets through to them. */
    unreached_at: Nullable(Time),
    /** As it was planned, where they were served at another time. */
    lines_planned: Nullable(Type.Array(KeptLine)),
    /** Where they said that they are here. */
    arrived_device_id: Nullable(IdOf('devices')),
    /** The paid bills of the visit: guests of a group may pay one by one. */
    bill_ids: Type.Array(IdOf('orders')),
    /** Their money came when the visit had been called off already. */
    paid_after_end: Type.Boolean(),
    /** Another bill was paid when the visit was over: both tills had welcomed the customer without a connection. */
    paid_twice: Type.Boolean(),
    credit_expires_at: Nullable(Time),
    /** Opens the customer's own page. */
    link_token: Nullable(Type.String()),
    /** The forms that they have sent there: a page that is loaded anew sends its form again. */
    link_forms: Nullable(Type.Array(Type.String())),
    /** What the customer changed there, and how it was before. */
    link_action_at: Nullable(Time),
    link_lines_before: Nullable(Type.Array(KeptLine)),
    /** They came although their money had been settled, which only a queue can bring. */
    arrived_after_settle: Type.Boolean(),
  }),
  { indexes: [['outlet_id', 'starts_at'], ['dp_order_id']], lookups: [['link_token']] },
);
export type BookingRow = RowOf<typeof serviceBookings>;

/** What happened to a booking, for whoever asks weeks later. */
export const bookingEvents = table(
  'booking_events',
  Type.Object({ ...Type.Omit(BookingEvent, ['by']).properties, user_id: Nullable(IdOf('users')) }),
  { indexes: [['booking_id']] },
);

/** An outlet's rules for bookings, by its id; without a row it follows the usual ones. */
export const bookingSettings = table(
  'booking_settings',
  Type.Object({ id: Id, ...BookingSettings.properties, days: Type.Array(BookingHourRow) }),
  { remembers: 'promises' },
);
