import Type, { type Static } from 'typebox';
import { Amount, Id, IdOf, Money, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

export const CashStatementQuery = Type.Object({
  from: Day,
  to: Day,
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});

/**
 * How a shift's drawer came to what it should hold. Whoever counts it blind gets nothing that leads to that sum as long
 * as the shift runs.
 */
export const CashStatementRow = Type.Object({
  shift_id: IdOf('shifts'),
  business_date: Day,
  opened_at: Time,
  /** The outlet's clock. */
  utc_offset_min: Type.Integer(),
  outlet_name: Type.String(),
  cashier_name: Type.String(),
  is_open: Type.Boolean(),
  /** Nobody has counted. */
  auto_closed: Type.Boolean(),
  opening_float_minor: Amount,
  cash_sales_minor: Type.Optional(Money),
  pay_ins_minor: Money,
  drops_minor: Money,
  pay_outs_minor: Money,
  cash_refunds_minor: Money,
  cash_expenses_minor: Money,
  dp_returned_cash_minor: Money,
  expected_close_minor: Type.Optional(Money),
  /** Worked out anew from what moved; another sum means that something has changed since. */
  derived_expected_close_minor: Type.Optional(Money),
  counted_close_minor: Type.Optional(Amount),
  variance_minor: Type.Optional(Money),
});
export type CashStatementRow = Static<typeof CashStatementRow>;

export const CashStatement = Type.Object({
  from: Day,
  to: Day,
  /** The latest first. */
  rows: Type.Array(CashStatementRow),
  total_opening_float_minor: Money,
  total_cash_sales_minor: Type.Optional(Money),
  total_pay_ins_minor: Money,
  total_drops_minor: Money,
  total_pay_outs_minor: Money,
  total_cash_refunds_minor: Money,
  total_cash_expenses_minor: Money,
  total_dp_returned_cash_minor: Money,
  total_expected_minor: Type.Optional(Money),
  /** Of the shifts that were counted; missing while none was. */
  total_counted_minor: Type.Optional(Money),
  total_variance_minor: Type.Optional(Money),
});
export type CashStatement = Static<typeof CashStatement>;

export const OpenDrawer = Type.Object({
  id: Id,
  cashier_name: Type.String(),
  outlet_name: Type.String(),
  opening_float: Amount,
  opened_at: Time,
});
export type OpenDrawer = Static<typeof OpenDrawer>;
export const OpenDrawers = Type.Object({ shifts: Type.Array(OpenDrawer) });

export const OperationStats = Type.Object({
  stats: Type.Object({ items_sellable: Type.Integer(), customers_total: Type.Integer() }),
});
export type OperationStats = Static<typeof OperationStats>['stats'];
