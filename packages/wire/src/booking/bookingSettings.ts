import Type, { type Static } from 'typebox';
import { Nullable, OneOf } from '../fields.ts';

const Minutes = (maximum: number, minimum = 0) => Type.Integer({ minimum, maximum });
const Hours = Type.Integer({ minimum: 0, maximum: 24 * 60 });
const Clock = Type.String({ pattern: '^([01]\\d|2[0-3]):[0-5]\\d$' });

/** One weekday: 1 is Monday, 7 is Sunday; whoever writes may call Sunday 0. */
export const BookingHourRow = Type.Object({
  weekday: Type.Integer({ minimum: 0, maximum: 7 }),
  open_min: Minutes(1440),
  close_min: Minutes(1440),
  closed: Type.Boolean(),
});
export type BookingHourRow = Static<typeof BookingHourRow>;

export const BookingHours = Type.Object({
  days: Type.Array(BookingHourRow),
  /** For outlets without days of their own; null: open all day. */
  fallback: Nullable(Type.Pick(BookingHourRow, ['open_min', 'close_min'])),
  /** "booking" when they were set for bookings, else "outlet". */
  source: Type.String(),
});
export type BookingHours = Static<typeof BookingHours>;

const rules = {
  slot_step_min: Minutes(240, 5),
  lead_min: Minutes(30 * 1440),
  horizon_days: Type.Integer({ minimum: 1, maximum: 730 }),
  dp_mode: OneOf(['none', 'fixed', 'percent']),
  /** Rupiah for "fixed", basis points for "percent". */
  dp_value: Type.Integer({ minimum: 0, maximum: 900_000_000_000 }),
  price_mode: OneOf(['at_booking', 'at_arrival']),
  no_show_grace_min: Minutes(1440),
  no_show_after_min: Minutes(1440),
  no_show_dp_action: OneOf(['ask', 'forfeit', 'credit', 'refund']),
  free_cancel_hours: Hours,
  late_cancel_action: OneOf(['credit', 'forfeit', 'forfeit_percent']),
  late_cancel_pct: Type.Integer({ minimum: 0, maximum: 100 }),
  customer_can_reschedule: Type.Boolean(),
  reschedule_until_hours: Hours,
  customer_can_cancel: Type.Boolean(),
  confirm_whatsapp: Type.Boolean(),
  reminder_hours_before: Hours,
  reminder2_hours_before: Hours,
  no_show_whatsapp: Type.Boolean(),
  any_staff_label: Type.String({ maxLength: 60 }),
  walkin_blocks_calendar: Type.Boolean(),
  dp_hold_min: Minutes(10_080, 5),
  quiet_from: Clock,
  quiet_until: Clock,
  link_undo_hours: Hours,
  credit_valid_days: Type.Integer({ minimum: 1, maximum: 3650 }),
};

/** How an outlet takes bookings. The version tells whether somebody else changed them meanwhile. */
export const BookingSettings = Type.Object({ ...rules, version: Type.Integer() });
export type BookingSettings = Static<typeof BookingSettings>;

/** With the hours, which the page shows first. */
export const BookingSettingsAnswer = Type.Object({ ...BookingSettings.properties, hours: BookingHours });
export type BookingSettingsAnswer = Static<typeof BookingSettingsAnswer>;

export const BookingSettingsChange = Type.Object({
  ...Type.Partial(Type.Object(rules)).properties,
  expected_version: Type.Integer(),
});
export type BookingSettingsChange = Static<typeof BookingSettingsChange>;

export const PutBookingHours = Type.Object({
  days: Type.Array(BookingHourRow, { minItems: 7, maxItems: 7 }),
});
