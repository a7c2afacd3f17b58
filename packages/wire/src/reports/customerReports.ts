import Type, { type Static } from 'typebox';
import { IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

const Count = Type.Integer({ minimum: 0 });
const Month = Type.String({ pattern: '^[0-9]{4}-(0[1-9]|1[0-2])$' });

export const CohortQuery = Type.Object({ months: Type.Integer({ minimum: 1, maximum: 36 }) });

/** Whoever bought first in the same month, and how many of them came in each month since. */
export const CustomerCohorts = Type.Object({
  rows: Type.Array(Type.Object({ cohort_month: Type.String(), size: Count, active: Type.Array(Count) })),
  /** Only sales with a name can be counted. */
  identified_orders: Count,
  total_orders: Count,
});
export type CustomerCohorts = Static<typeof CustomerCohorts>;

export const RFM_SEGMENTS = [
  'champions',
  'loyal',
  'potential_loyalist',
  'new',
  'promising',
  'needs_attention',
  'at_risk',
  'about_to_sleep',
  'hibernating',
  'lost',
] as const;
export type RfmSegment = (typeof RFM_SEGMENTS)[number];

const Score = Type.Integer({ minimum: 1, maximum: 5 });

export const RfmCustomer = Type.Object({
  customer_id: IdOf('customers'),
  name: Type.String(),
  phone: Nullable(Type.String()),
  segment: OneOf(RFM_SEGMENTS),
  /** How lately, how often and for how much they bought, each beside the others. */
  r: Score,
  f: Score,
  m: Score,
  last_on: Day,
  orders: Count,
  spent_minor: Money,
});
export type RfmCustomer = Static<typeof RfmCustomer>;
export const Rfm = Type.Object({ customers: Type.Array(RfmCustomer) });
export type Rfm = Static<typeof Rfm>;

export const PointsMonthQuery = Type.Object({ month: Month });

/** Movements as amounts; only corrections may be below zero. */
export const PointsMonth = Type.Object({
  opening: Type.Integer(),
  earned: Type.Integer(),
  redeemed: Type.Integer(),
  returned: Type.Integer(),
  reversed: Type.Integer(),
  expired: Type.Integer(),
  adjusted: Type.Integer(),
  closing: Type.Integer(),
});
export type PointsMonth = Static<typeof PointsMonth>;

export const SaldoSummary = Type.Object({
  face_total: Money,
  paid_total: Money,
  bonus_total: Money,
  members_with_saldo: Count,
  month: Type.Object({ topups: Money, spent: Money, cashed_out: Money }),
  business_face_total: Money,
});
export type SaldoSummary = Static<typeof SaldoSummary>;

/** `face` with the bonus, `paid` without. Outflows are above zero. */
export const SaldoMonth = Type.Object({
  opening_face: Money,
  opening_paid: Money,
  topups_by_method: Type.Array(Type.Object({ method: Type.String(), paid: Money, bonus: Money })),
  topup_bonus: Money,
  spent: Money,
  spent_paid: Money,
  refunded_to_saldo: Money,
  refunded_paid: Money,
  voided_topups: Money,
  voided_paid: Money,
  cashed_out: Money,
  cashed_out_paid: Money,
  adjusted: Money,
  adjusted_paid: Money,
  expired: Money,
  closing_face: Money,
  closing_paid: Money,
  /** What the books say of it, and by how much that is more. */
  ledger_22002: Money,
  ledger_gap: Money,
});
export type SaldoMonth = Static<typeof SaldoMonth>;

export const SaldoMovementQuery = Type.Object({
  from: Day,
  to: Day,
  group: Type.Optional(OneOf(['day', 'shift'])),
});

export const SaldoMovementRow = Type.Object({
  /** The day, or the shift. */
  key: Type.String(),
  shift_id: Type.Optional(Nullable(IdOf('shifts'))),
  shift_opened_at: Type.Optional(Time),
  outlet_name: Type.Optional(Type.String()),
  topup_paid: Money,
  topup_bonus: Money,
  spend_face: Money,
  refund_face: Money,
  void_face: Money,
  cashout_face: Money,
  adjust_face: Money,
  net_face_delta: Money,
});
export type SaldoMovementRow = Static<typeof SaldoMovementRow>;
export const SaldoMovements = Type.Object({ rows: Type.Array(SaldoMovementRow) });

export const SaldoBalanceQuery = Type.Object({ cursor: Type.Optional(Type.String({ maxLength: 100 })) });
export const SaldoBalance = Type.Object({
  customer_id: IdOf('customers'),
  customer_name: Type.String(),
  face: Money,
  paid: Money,
  last_moved_at: Time,
  /** Where that was; null for what was corrected in the office. */
  last_outlet_id: Nullable(IdOf('outlets')),
});
export type SaldoBalance = Static<typeof SaldoBalance>;
export const SaldoBalances = Type.Object({
  /** The highest first. */
  rows: Type.Array(SaldoBalance),
  next_cursor: Type.Optional(Type.String()),
});
export type SaldoBalances = Static<typeof SaldoBalances>;
