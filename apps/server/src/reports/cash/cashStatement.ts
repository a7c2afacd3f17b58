import { addAmounts } from '@meradin/domain/money/amounts';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { CashStatement, CashStatementRow } from '@meradin/wire/reports/cashReports';
import { movedMoney } from '../../bills/movedMoney.ts';
import { returnsSale } from '../../bills/returnsSale.ts';
import type { PaymentRow } from '../../bills/rows.ts';
import { payments } from '../../bills/rows.ts';
import { users } from '../../core/identity.ts';
import type { Db } from '../../core/store/store.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { shiftSums } from '../../shift/shiftFigures.ts';
import { moneyOf } from '../../shift/shiftMoney.ts';
import type { ShiftRow } from '../../shift/shiftRows.ts';
import { openShiftAt } from '../../shift/shiftRows.ts';
import { closedShifts } from '../shiftHistory.ts';
import type { SalesSpan } from '../soldWithin.ts';

type Row = CashStatementRow;

/** The drawers of all shifts that were opened within the span. */
export function cashStatement(
  db: Db,
  { outlets, from, to }: SalesSpan,
  countsBlind: (outlet: Outlet) => boolean,
): CashStatement {
  const rows = outlets
    .flatMap((outlet) => {
      const open = openShiftAt(db, outlet.id);
      const opened = open && businessDate(outlet, open.opened_at);
      const isWithin = opened !== undefined && opened >= from && opened <= to;
      return [...closedShifts(db, outlet, from, to), ...(open && isWithin ? [open] : [])].map((shift) =>
        rowOf(db, outlet, shift, countsBlind(outlet)),
      );
    })
    .sort((a, b) => (a.opened_at > b.opened_at ? -1 : 1));
  const total = (field: keyof Row) => addAmounts(rows.map((row) => Number(row[field] ?? 0)));
  const isHidden = rows.some((row) => row.expected_close_minor === undefined);
  return {
    from,
    to,
    rows,
    total_opening_float_minor: total('opening_float_minor'),
    total_pay_ins_minor: total('pay_ins_minor'),
    total_drops_minor: total('drops_minor'),
    total_pay_outs_minor: total('pay_outs_minor'),
    total_cash_refunds_minor: total('cash_refunds_minor'),
    total_cash_expenses_minor: total('cash_expenses_minor'),
    total_dp_returned_cash_minor: total('dp_returned_cash_minor'),
    ...(rows.some((row) => row.counted_close_minor !== undefined) && {
      total_counted_minor: total('counted_close_minor'),
      total_variance_minor: total('variance_minor'),
    }),
    // A total less all closed shifts would tell what was hidden.
    ...(!isHidden && {
      total_cash_sales_minor: total('cash_sales_minor'),
      total_expected_minor: total('expected_close_minor'),
    }),
  };
}

function rowOf(db: Db, outlet: Outlet, shift: ShiftRow, isBlind: boolean): Row {
  const money = moneyOf(db, shift);
  const { figures, expected_cash: derived } = shiftSums(db, shift);
  const cash = movedMoney(money.payments).filter(({ method }) => method === 'cash');
  const back = cash.filter(({ amount }) => amount < 0);
  const sum = (rows: readonly { amount: number }[]) => addAmounts(rows.map(({ amount }) => amount));
  const moved = (wanted: string) => sum(money.movements.filter(({ type }) => type === wanted));
  // The cash of sales that came late lay in the counted float: it is no sale of this drawer, and no pay-out either.
  const { toSafe = 0, inFloat = 0, ...others } = figures.cash_terms ?? {};
  // Such as what members took out of their balances.
  const unnamed = addAmounts(Object.values<number>(others));
  const returned = -sum(back.filter((payment) => isChange(db, payment)));
  const expected = shift.expected_cash ?? derived;
  const counted = shift.closed_at && !shift.cash_count_skipped ? shift.counted_cash : null;
  return {
    shift_id: shift.id,
    business_date: businessDate(outlet, shift.opened_at),
    opened_at: shift.opened_at,
    utc_offset_min: outletClock(outlet).utcOffsetMin,
    outlet_name: outlet.name,
    cashier_name: db.find(users, shift.cashier_user_id)?.display_name ?? '',
    is_open: shift.closed_at === null,
    auto_closed: shift.closed_at !== null && counted === null,
    opening_float_minor: shift.opening_float,
    pay_ins_minor: moved('pay_in') + Math.max(0, unnamed),
    drops_minor: -toSafe,
    pay_outs_minor: moved('pay_out') + Math.max(0, -unnamed),
    cash_refunds_minor: -sum(back) - returned,
    cash_expenses_minor: addAmounts(money.expenses.map(({ amount_minor }) => amount_minor)),
    dp_returned_cash_minor: returned,
    ...(!(isBlind && shift.closed_at === null) && {
      cash_sales_minor: sum(cash) - sum(back) + inFloat,
      expected_close_minor: expected,
      derived_expected_close_minor: derived,
    }),
    ...(counted !== null && { counted_close_minor: counted, variance_minor: counted - expected }),
  };
}

/** Of deposits that were more than their bill. What belongs to none of them by itself was paid out of them all. */
const isChange = (db: Db, payment: PaymentRow): boolean =>
  !returnsSale(db, payment) &&
  (payment.returns_payment_id === null || db.find(payments, payment.returns_payment_id)?.deposit === true);
