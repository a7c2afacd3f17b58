import Type, { type Static } from 'typebox';
import { ReservationStatus } from '../booking/reservations.ts';
import { Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { LossQuery } from './lossReports.ts';
import { SalesReportQuery } from './salesReports.ts';

export const RentalFileQuery = Type.Object({
  ...LossQuery.properties,
  locale: SalesReportQuery.properties.locale,
});

const Count = Type.Integer({ minimum: 0 });
const Minutes = Type.Integer({ minimum: 0 });
/** Of the hours that an outlet was open; 10,000 is all of them. */
const Share = Type.Integer({ minimum: 0 });

export const RentalUnitRow = Type.Object({
  table_id: IdOf('floor_tables'),
  label: Type.String(),
  category: Type.Optional(Type.String()),
  kelas: Type.Optional(Type.String()),
  /** What the time brought in, and whatever else its guests had. */
  time_net_minor: Money,
  other_net_minor: Money,
  rental_discount_minor: Money,
  sessions: Count,
  minutes_played: Minutes,
  overtime_sessions: Count,
  utilization_bp: Share,
  /** Of each hour of the day, from midnight on. */
  hours_bp: Type.Array(Share, { minItems: 24, maxItems: 24 }),
});
export type RentalUnitRow = Static<typeof RentalUnitRow>;

export const RentalUnitReport = Type.Object({ rows: Type.Array(RentalUnitRow) });
export type RentalUnitReport = Static<typeof RentalUnitReport>;

export const RentalStaffRow = Type.Object({
  user_id: IdOf('users'),
  name: Type.String(),
  sessions_started: Count,
  minutes: Minutes,
  overtime_sessions: Count,
  overtime_minutes: Minutes,
  /** Times that they changed, and games that they voided. */
  corrections: Count,
  voids: Count,
});
export type RentalStaffRow = Static<typeof RentalStaffRow>;

export const RentalStaffReport = Type.Object({ rows: Type.Array(RentalStaffRow) });
export type RentalStaffReport = Static<typeof RentalStaffReport>;

export const RentalTaxRow = Type.Object({
  /** Hours that were sold ahead and the money of guests who didn't come belong to no category. */
  source: OneOf(['played', 'prepaid', 'kept']),
  category_id: Type.String(),
  category: Type.String(),
  play_minor: Money,
  /** What guests paid to reach the minimum of their unit. */
  min_spend_minor: Money,
  /** Less what went back. */
  tax_minor: Money,
  /** Null where there were several. */
  rate_bp: Nullable(Type.Integer()),
});
export type RentalTaxRow = Static<typeof RentalTaxRow>;

export const RentalTaxReport = Type.Object({
  rows: Type.Array(RentalTaxRow),
  /** Entertainment tax, less what went back. */
  tax_minor: Money,
});
export type RentalTaxReport = Static<typeof RentalTaxReport>;

const Prepaid = Type.Object({ minutes: Minutes, value_minor: Money });

export const RentalLotRow = Type.Object({
  lot_id: IdOf('rental_kuota_lots'),
  customer_name: Type.String(),
  product: Type.String(),
  minutes_left: Minutes,
  value_left_minor: Money,
  last_day: Nullable(Type.String()),
});
export type RentalLotRow = Static<typeof RentalLotRow>;

export const RentalPrepaidReport = Type.Object({
  sold: Prepaid,
  used: Prepaid,
  expired: Prepaid,
  refunded: Prepaid,
  /** What members can still play. */
  outstanding: Prepaid,
  lots: Type.Array(RentalLotRow),
});
export type RentalPrepaidReport = Static<typeof RentalPrepaidReport>;

export const RentalBookingRow = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  reserved_for: Time,
  status: ReservationStatus,
  contact_name: Type.String(),
  unit: Type.String(),
  /** What waits for them as a down payment. */
  paid_minor: Money,
});
export type RentalBookingRow = Static<typeof RentalBookingRow>;
export const RentalBookingReport = Type.Object({
  rows: Type.Array(RentalBookingRow),
  /** Down payments of guests who didn't come, which the hall kept on these days. */
  kept_minor: Money,
});
export type RentalBookingReport = Static<typeof RentalBookingReport>;

export const RentalChangeRow = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  change: OneOf(['corrected', 'voided', 'player_voided']),
  /** Of a pause, which earlier tills read as a correction. */
  paused_minutes: Type.Optional(Type.Integer()),
  changed_at: Time,
  started_at: Time,
  unit: Type.String(),
  /** Who did it. */
  name: Type.String(),
  reason: Type.String(),
});
export type RentalChangeRow = Static<typeof RentalChangeRow>;
export const RentalChangeReport = Type.Object({ rows: Type.Array(RentalChangeRow) });
export type RentalChangeReport = Static<typeof RentalChangeReport>;
