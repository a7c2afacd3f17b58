import Type, { type Static } from 'typebox';
import { TaxesByCode } from '../bills/bills.ts';
import { Amount, IdOf, Money, Nullable, Time } from '../fields.ts';
import { SalesReportQuery } from '../reports/salesReports.ts';

const { from, to, outlet_id } = SalesReportQuery.properties;

export const ShiftHistoryQuery = Type.Object({ from, to, outlet_id });

/** How a shift ended. */
export const ZHistoryRow = Type.Object({
  shift_id: IdOf('shifts'),
  outlet_id: IdOf('outlets'),
  outlet_name: Type.String(),
  /** On which it was opened, so that a night belongs to its evening. */
  business_date: Type.String({ format: 'date' }),
  opened_at: Time,
  closed_at: Time,
  cashier_user_id: IdOf('users'),
  cashier_display_name: Type.String(),
  closed_by_name: Type.String(),
  /** What the guests paid for it all, less refunds. */
  total_sales_minor: Money,
  /** The money that came in, whatever it was for, less what went back. */
  received_minor: Money,
  net_pretax_minor: Money,
  /** Less those that went back. */
  taxes_minor: Money,
  /** Each under its name, as they are declared. */
  tax_by_code: TaxesByCode,
  tips_minor: Money,
  delivery_fees_minor: Money,
  expected_cash_minor: Money,
  counted_cash_minor: Amount,
  /** Below zero when cash was missing. */
  variance_minor: Money,
  /** There was cash, and nobody counted it. */
  auto_closed: Type.Boolean(),
  /** What the next shift began with, where nobody had counted. */
  reopened_minor: Type.Optional(Nullable(Amount)),
  is_eod: Type.Boolean(),
  /** What whoever closed it had to say. */
  notes: Type.Optional(Type.String()),
});
export type ZHistoryRow = Static<typeof ZHistoryRow>;

/** The latest first. */
export const ZHistoryPage = Type.Object({ rows: Type.Array(ZHistoryRow) });
export type ZHistoryPage = Static<typeof ZHistoryPage>;
