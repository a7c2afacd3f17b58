/*
 * Leads from a month's sales to the money received, then compares that with what the shifts held.
 * The figures up to 'received' come from the sales summary, the shifts' from drawersOf. While a
 * shift is still open, the last two steps stand without an amount, which is not the same as 0.
 */
import { paidWithoutMoney } from '@meradin/domain/money/paidWithoutMoney';
import type { MonthReconciliation } from '@meradin/wire/reports/taxReports';
import { balanceOn } from '../../books/statements.ts';
import type { Db } from '../../core/store/store.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { openShiftAt } from '../../shift/shiftRows.ts';
import { moneyInShifts } from '../moneyIn.ts';
import { salesSummary } from '../salesFigures.ts';
import type { SalesSpan } from '../soldWithin.ts';
import { taxesPayable } from './taxPayable.ts';

export function monthReconciliation(db: Db, span: SalesSpan): MonthReconciliation {
  const sums = salesSummary(db, span);
  // The rounding of refunds is taken out of the amount given back.
  const refunded = sums.refund_amount_minor - sums.refund_rounding_minor;
  const { gross_sales_minor, paid_ahead_minor, debts_paid_minor, unpaid_minor, received_minor } = sums;
  const shifts = drawersOf(db, span);
  return {
    steps: [
      { step: 'sales', amount_minor: gross_sales_minor },
      { step: 'refunds', amount_minor: -refunded },
      { step: 'ahead', amount_minor: paid_ahead_minor },
      { step: 'debts', amount_minor: debts_paid_minor },
      { step: 'unpaid', amount_minor: -unpaid_minor },
      { step: 'used', amount_minor: -paidWithoutMoney(sums) },
      { step: 'received', amount_minor: received_minor },
      { step: 'shifts', ...(shifts !== undefined && { amount_minor: shifts }) },
      { step: 'difference', ...(shifts !== undefined && { amount_minor: received_minor - shifts }) },
    ],
    taxes: taxesPayable(db, span),
  };
}

/**
 * What was there when people counted: the money of the closed shifts, less what they found missing. Nobody can tell that
 * before the last of them is closed.
 */
function drawersOf(db: Db, span: SalesSpan): number | undefined {
  // A shift opened after the last day of the span doesn't hold the answer back. Dates are compared
  // by the outlet's business day.
  const isRunning = span.outlets.some((outlet) => {
    const shift = openShiftAt(db, outlet.id);
    return shift && businessDate(outlet, shift.opened_at) <= span.to;
  });
  const counted = isRunning ? undefined : moneyInShifts(db, span);
  // With 500 in the shifts and a balance of 20 in differences, 480 were there.
  return counted === undefined ? undefined : counted - balanceOn(db, span, 'differences');
}
