import { NO_MONEY } from '@meradin/domain/shift/moneyIn';
import type { MethodMoney, SalesSummary } from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { owedWithin } from './owedGoods.ts';
import { COUNTS, type SalesSpan, selectSold } from './soldWithin.ts';

export type MoneyIn = Pick<SalesSummary, 'received_minor' | 'paid_ahead_minor' | 'debts_paid_minor'>;

const METHODS = NO_MONEY.map((method) => `'${method}'`).join(', ');

/** Money on the day on which it came in, whatever it was for, less what went back. */
const MONEY = `, money AS (
  SELECT p.amount, p.amount > 0 AND p.carries_payment_id IS NULL AS is_new, p.method, NULLIF(COALESCE(
      NULLIF(p.custom_method_name, ''),
      (SELECT custom_method_name FROM payments paid WHERE paid.id = p.returns_payment_id)), '') AS name,
    o.kind IS 'debt_settlement' AS is_debt,
    CASE WHEN o.kind IS NULL THEN o.closed_at IS NULL OR o.closed_at >= places.to_at OR NOT (${COUNTS})
      ELSE o.kind <> 'debt_settlement' END AS is_ahead,
    DATE(p.processed_at, places.day) AS day, STRFTIME('%H', p.processed_at, places.wall) AS hour, p.shift_id
  FROM places CROSS JOIN payments p
      ON p.processed_at >= places.from_at AND p.processed_at < places.to_at
    JOIN orders o ON o.id = p.order_id AND o.outlet_id = places.id
  WHERE p.method NOT IN (${METHODS})
  UNION ALL
  SELECT m.paid_minor, m.paid_minor > 0, 'cash', NULL, 0, 1, DATE(m.created_at, places.day), STRFTIME('%H', m.created_at, places.wall), m.shift_id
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
  // What came for goods after they had left is a debt that was paid, or stays with the shop until it goes back.
  const { paid, ahead } = owedWithin(db, span);
  return {
    ...sums!,
    paid_ahead_minor: sums!.paid_ahead_minor + ahead,
    debts_paid_minor: sums!.debts_paid_minor + paid,
  };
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

/** What a bank's list or a drawer has of it. */
export const moneyByMethod = (db: Db, span: SalesSpan): MethodMoney[] =>
  selectSold<Omit<MethodMoney, 'name'> & { name: string | null }>(
    db,
    span,
    `${MONEY} SELECT method, name, SUM(is_new) AS times, SUM(amount) AS amount_minor
    FROM money GROUP BY method, name ORDER BY amount_minor DESC`,
  ).map(({ name, ...row }) => (name === null ? row : { ...row, name }));

/** The same money by the business day, or by the hour on the outlet's wall. */
export function moneyInBy(db: Db, span: SalesSpan, part: 'day' | 'hour'): Map<string, number> {
  const rows = selectSold<{ part: string; amount: number }>(
    db,
    span,
    `${MONEY} SELECT ${part} AS part, SUM(amount) AS amount FROM money GROUP BY 1`,
  );
  return new Map(rows.map(({ part: of, amount }) => [of, amount]));
}
