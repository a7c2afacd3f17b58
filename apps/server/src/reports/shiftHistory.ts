import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import { moneyInShift } from '@meradin/domain/shift/moneyIn';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { ShiftHistoryQuery, ZHistoryPage, type ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { lessTaxes, shiftSums } from '../shift/shiftFigures.ts';
import { type ShiftRow, shifts } from '../shift/shiftRows.ts';
import { isUncounted, reopenedWith } from '../shift/uncounted.ts';
import { spanOf } from './salesReports.ts';

export const shiftHistoryRoutes = resource('shift_history', (route) => {
  route.get(
    '/v1/reports/shifts',
    { query: ShiftHistoryQuery, answer: ZHistoryPage, who: { can: 'report.zreport.view' }, aside: true },
    (call) => {
      const { outlets, from, to } = spanOf(call, call.query);
      const rows = outlets.flatMap((outlet) =>
        closedShifts(call.db, outlet, from, to).map((shift) => rowOf(call.db, outlet, shift)),
      );
      return { rows: rows.sort(latestFirst) };
    },
  );
});

/** Those that were opened on these business days. */
export function closedShifts(db: Db, outlet: Outlet, from: string, to: string): ShiftRow[] {
  const clock = outletClock(outlet);
  return db.where(
    shifts,
    'outlet_id = :outlet AND closed_at >= :from AND opened_at >= :from AND opened_at < :to',
    {
      outlet: outlet.id,
      from: businessDayStart(from, clock).toISOString(),
      to: businessDayStart(addDays(to, 1), clock).toISOString(),
    },
  );
}

function rowOf(db: Db, outlet: Outlet, shift: ShiftRow): ZHistoryRow {
  const nameOf = (id: string | null) => db.find(users, id)?.display_name || '';
  const figures = shift.figures ?? shiftSums(db, shift).figures;
  const refunded = refundedTaxes(db, shift, figures);
  const expected = shift.expected_cash ?? 0;
  const counted = shift.counted_cash ?? 0;
  return {
    shift_id: shift.id,
    outlet_id: outlet.id,
    outlet_name: outlet.name,
    business_date: businessDate(outlet, shift.opened_at),
    opened_at: shift.opened_at,
    closed_at: shift.closed_at!,
    cashier_user_id: shift.cashier_user_id,
    cashier_display_name: nameOf(shift.cashier_user_id),
    closed_by_name: nameOf(shift.closed_by_user_id),
    total_sales_minor: figures.net_sales,
    received_minor: moneyInShift(figures),
    net_pretax_minor: figures.net_sales_pretax,
    taxes_minor: figures.taxes - refunded.sum,
    tax_by_code: lessTaxes(figures.tax_by_code ?? {}, refunded.byCode),
    tips_minor: figures.tips - (figures.refunded_tips ?? 0),
    delivery_fees_minor: figures.delivery_fees,
    expected_cash_minor: expected,
    counted_cash_minor: counted,
    variance_minor: counted - expected,
    auto_closed: isUncounted(shift),
    ...(isUncounted(shift) && { reopened_minor: reopenedWith(db, shift) }),
    is_eod: shift.is_end_of_day,
    notes: shift.notes,
  };
}

/** Reports of earlier versions don't know them. Most shifts have none, and adding up all of one takes long. */
function refundedTaxes(db: Db, shift: ShiftRow, figures: ShiftFigures) {
  const isKnown = figures.refunded_tax_by_code !== undefined || figures.refund_pretax === 0;
  const { refunded_taxes = 0, refunded_tax_by_code = {} } = isKnown ? figures : shiftSums(db, shift).figures;
  return { sum: refunded_taxes, byCode: refunded_tax_by_code };
}

const latestFirst = (a: ZHistoryRow, b: ZHistoryRow) =>
  b.business_date.localeCompare(a.business_date) || b.closed_at.localeCompare(a.closed_at);
