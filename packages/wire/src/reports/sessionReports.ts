import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { PAKET_FLAGS } from '../packs/packages.ts';

const Count = Type.Integer({ minimum: 0 });

/** Sessions paid ahead, by the package that holds them. */
export const PackFigures = Type.Object({
  item_id: IdOf('items'),
  name: Type.String(),
  sold_count: Count,
  sold_net: Money,
  refunded_net: Money,
  used_sessions: Type.Integer(),
  /** What the used sessions had been paid with. */
  recognised_use: Money,
  /** What the business keeps: of packages that have ended, and as a fee of those that were given back. */
  recognised_breakage: Money,
});
export type PackFigures = Static<typeof PackFigures>;
export const PackReport = Type.Object({ packages: Type.Array(PackFigures) });
export type PackReport = Static<typeof PackReport>;

export const MemberSales = Type.Object({
  item_id: IdOf('items'),
  name: Type.String(),
  kind: OneOf(['new', 'renewal', 'day_pass']),
  /** Below zero where more went back than was sold. */
  count: Type.Integer(),
  amount_minor: Money,
});
export type MemberSales = Static<typeof MemberSales>;
export const MemberFigures = Type.Object({
  sales: Type.Array(MemberSales),
  checkins: Count,
  /** Each person once. */
  visitors: Count,
  /** Months of courses, below zero where more went back than was paid. */
  spp: Type.Object({ months: Type.Integer(), amount_minor: Money, late_fee_minor: Money }),
});
export type MemberFigures = Static<typeof MemberFigures>;

export const ClassFigures = Type.Object({
  name: Type.String(),
  sessions: Count,
  cancelled: Count,
  attended: Count,
  /** For each session that took place. */
  avg_attended_x100: Count,
  fill_rate_bp: Count,
  no_show_rate_bp: Count,
  no_show: Count,
  late_cancels: Count,
  waitlisted: Count,
  drop_in_minor: Money,
  /** Sessions of packages, and what these had been paid with. */
  paket_uses: Type.Integer(),
  paket_value_minor: Money,
});
export type ClassFigures = Static<typeof ClassFigures>;
export const ClassReport = Type.Object({
  totals: ClassFigures,
  by_template: Type.Array(ClassFigures),
  by_instructor: Type.Array(ClassFigures),
});
export type ClassReport = Static<typeof ClassReport>;

/** A use of a package that came out of a queue against its rules. */
export const PackFlag = Type.Object({
  id: Id,
  flag: OneOf([...PAKET_FLAGS]),
  at: Time,
  package_name: Type.String(),
  customer_name: Type.String(),
  order_id: Nullable(IdOf('orders')),
  order_number: Type.String(),
  order_opened_at: Nullable(Time),
  outlet_id: IdOf('outlets'),
  reviewed_at: Nullable(Time),
});
export type PackFlag = Static<typeof PackFlag>;
export const PackFlags = Type.Object({ flags: Type.Array(PackFlag) });
export type PackFlags = Static<typeof PackFlags>;
export const ReviewPackFlag = Type.Object({ client_event_id: EventId });
