import { NO_MONEY } from '@meradin/domain/shift/moneyIn';
import type { SalesSummary } from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { keptSurplus, sumOfParts } from './keptSurplus.ts';
import { COUNTS, type SalesSpan, selectSold } from './soldWithin.ts';

export type MoneyIn = Pick<SalesSummary, 'received_minor' | 'paid_ahead_minor' | 'debts_paid_minor'>;

const METHODS = NO_MONEY.map((method) => `'${method}'`).join(', ');

/** Goods were fetched on an earlier day without all of their money: this is the rest. */
const IS_REST = `(o.titipan IS NOT NULL AND o.closed_at < places.from_at AND p.amount > 0
  AND NOT EXISTS (SELECT 1 FROM titipan_states t WHERE t.id = o.id AND t.overpaid_kept_minor > 0))`;

/** Money on the day on which it came in, whatever it was for, less what went back. */
const MONEY = `, money AS (
  SELECT p.amount, o.kind IS 'debt_settlement' OR ${IS_REST} AS is_debt,
    CASE WHEN o.kind IS NULL THEN o.closed_at IS NULL OR o.closed_at >= places.to_at OR NOT (${COUNTS})
      ELSE o.kind <> 'debt_settlement' END AS is_ahead,
    DATE(p.processed_at, places.day) AS day, STRFTIME('%H', p.processed_at, places.wall) AS hour, p.shift_id
  FROM places CROSS JOIN payments p
      ON p.processed_at >= places.from_at AND p.processed_at < places.to_at
    JOIN orders o ON o.id = p.order_id AND o.outlet_id = places.id
  WHERE p.method NOT IN (${METHODS})
  UNION ALL
  SELECT m.paid_minor, 0, 1, DATE(m.created_at, places.day), STRFTIME('%H', m.created_at, places.wall), m.shift_id
  FROM places CROSS JOIN stored_value_moves m
    ON m.outlet_id = places.id AND m.created_at >= places.from_at AND m.created_at < places.to_at
  WHERE m.kind = 'cash_out'
)`;

export function moneyIn(db: Db, span: SalesSpan): MoneyIn {
  const [sums] = selectSold<MoneyIn>(
    db,
    span,
    `${MONEY} SELECT COALESCE(SUM(amount), 0) AS received_minor,
      COALESCE(SUM(amount * is_ahead), 0) AS paid_ahead_minor,
      COALESCE(SUM(amount * is_debt), 0) AS debts_paid_minor
    FROM money`,
  );
  // Also what customers have paid beyond what they fetched, until they get it back.
  const { kept, returned } = keptSurplus(db, span);
  return {
    ...sums!,
    paid_ahead_minor: sums!.paid_ahead_minor + sumOfParts(kept) - sumOfParts(returned),
  };
}

/** What was fetched in the span and still wasn't paid at its end. */
export function leftUnpaid(db: Db, span: SalesSpan): number {
  const [found] = selectSold<{ amount: number }>(
    db,
    span,
    `SELECT COALESCE(SUM(MAX(0, sold.grand_total - (SELECT COALESCE(SUM(p.amount), 0) FROM payments p
      WHERE p.order_id = sold.id AND p.processed_at < places.to_at
        AND (p.amount > 0 OR p.processed_at <= sold.closed_at)))), 0) AS amount
    FROM sold JOIN places ON places.id = sold.outlet_id WHERE sold.titipan IS NOT NULL`,
  );
  return found!.amount;
}

/**
 * Of that money, what went through a drawer that was counted, whenever its shift began and ended. Nobody can tell while
 * a shift still holds some of it, such as a sale of the month before that arrived late.
 */
export function moneyInShifts(db: Db, span: SalesSpan): number | undefined {
  const [found] = selectSold<{ amount: number; running: number }>(
    db,
    span,
    `${MONEY} SELECT COALESCE(SUM(amount), 0) AS amount, COALESCE(SUM(shifts.closed_at IS NULL), 0) AS running
    FROM money JOIN shifts ON shifts.id = shift_id`,
  );
  return found!.running > 0 ? undefined : found!.amount;
}

/** The same money by the business day, or by the hour on the outlet's wall. */
export function moneyInBy(db: Db, span: SalesSpan, part: 'day' | 'hour'): Map<string, number> {
  const rows = selectSold<{ part: string; amount: number }>(
    db,
    span,
    `${MONEY} SELECT ${part} AS part, SUM(amount) AS amount FROM money GROUP BY 1`,
  );
  return new Map(rows.map(({ part: of, amount }) => [of, amount]));
}
