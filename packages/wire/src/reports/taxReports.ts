import Type, { type Static } from 'typebox';
import { IdOf, Money, OneOf } from '../fields.ts';

const Day = Type.String({ format: 'date' });
const Count = Type.Integer({ minimum: 0 });

export const MonthQuery = Type.Object({
  year: Type.Integer({ minimum: 2000, maximum: 2999 }),
  month: Type.Integer({ minimum: 1, maximum: 12 }),
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});
export type MonthQuery = Static<typeof MonthQuery>;

/** What came in or went back of the restaurant tax, and what it was charged on. */
export const Pb1Figures = Type.Object({
  transaction_count: Count,
  /** The goods after discounts, and the service charge where it is taxed. */
  omzet: Money,
  not_taxed: Money,
  /** Of bills whose taxes don't follow from their lines. */
  unexplained: Money,
  /** What was taxed and has gone back. */
  returns: Money,
  dpp: Money,
  service_charge: Money,
  pb1: Money,
});
export type Pb1Figures = Static<typeof Pb1Figures>;

export const Pb1Day = Type.Object({ date: Day, ...Pb1Figures.properties });
export type Pb1Day = Static<typeof Pb1Day>;

/** Sales and refunds of a month that the server learned of only after it had ended. */
export const LateTaxes = Type.Object({
  /** The last day of their sales, and the first on which they came. */
  sold_on: Day,
  received_on: Day,
  count: Count,
  tax_minor: Money,
});
export type LateTaxes = Static<typeof LateTaxes>;

/** Since these days were over, their outlet's day ends at another hour: what that has moved into them, or out of them. */
export const ClockMove = Type.Object({ changed_on: Day, tax_minor: Money });
export type ClockMove = Static<typeof ClockMove>;

export const Pb1Report = Type.Object({
  /** Only those with sales or refunds. */
  days: Type.Array(Pb1Day),
  totals: Pb1Figures,
  /** Of a single rate, in hundredths of a percent. */
  rate_bp: Type.Optional(Count),
  late: Type.Array(LateTaxes),
  clock_moves: Type.Optional(Type.Array(ClockMove)),
});
export type Pb1Report = Static<typeof Pb1Report>;

export const TaxPayableQuery = Type.Omit(MonthQuery, ['outlet_id']);

export const TaxPayable = Type.Object({
  code: OneOf(['PB1', 'PPN', 'PAJAK_HIBURAN']),
  charged_minor: Money,
  refunded_minor: Money,
  payable_minor: Money,
});
export type TaxPayable = Static<typeof TaxPayable>;

const LateNotice = Type.Object({
  /** The month that has changed. */
  year: Type.Integer(),
  month: Type.Integer(),
  received_at: Day,
  count: Count,
  tax_minor: Money,
  period_status: OneOf(['open', 'locked']),
});

/** What the whole business has to pass on for a month. */
export const TaxPayableReport = Type.Object({
  taxes: Type.Array(TaxPayable),
  late_arrivals: Type.Object({
    count: Count,
    ppn_minor: Money,
    pb1_minor: Money,
    pajak_hiburan_minor: Money,
  }),
  /** What came in this month, and belongs to earlier ones. */
  late_notices: Type.Array(LateNotice),
  clock_moves: Type.Optional(Type.Array(ClockMove)),
});
export type TaxPayableReport = Static<typeof TaxPayableReport>;

export const RECONCILIATION_STEPS = [
  'sales',
  'refunds',
  'ahead',
  'debts',
  'unpaid',
  'used',
  'received',
  'shifts',
  'difference',
] as const;

/** How a month's sales come to its money, and whether the drawers and the taxes tell the same. */
export const MonthReconciliation = Type.Object({
  /** Without an amount where it can't be told yet. */
  steps: Type.Array(Type.Object({ step: OneOf(RECONCILIATION_STEPS), amount_minor: Type.Optional(Money) })),
  taxes: Type.Array(TaxPayable),
});
export type MonthReconciliation = Static<typeof MonthReconciliation>;
