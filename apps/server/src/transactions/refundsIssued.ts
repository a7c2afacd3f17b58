import { addAmounts } from '@meradin/domain/money/amounts';
import type { RecentOrderQuery, RefundsIssued } from '@meradin/wire/transactions/recentOrders';
import type { Db } from '../core/store/store.ts';

/**
 * What was refunded within the range, whenever the sale was: the money that went out, as the reports of its shifts say.
 * A sale that was taken back counts nowhere, so what was paid for it is no refund; neither is the change of a deposit.
 * What went back on a debt that is still open was never among the takings.
 */
export function refundsIssued(db: Db, { outlet_id, from, since, to }: RecentOrderQuery): RefundsIssued {
  const rows = db.select<{ order_id: string; method: string; amount_minor: number }>(
    `SELECT order_id, method, -SUM(amount) AS amount_minor
    FROM (
      SELECT DISTINCT order_id AS refunded, created_at AS at FROM refunds
      WHERE created_at >= :from AND created_at < :to
    )
    CROSS JOIN orders ON orders.id = refunded
    CROSS JOIN payments ON order_id = refunded AND processed_at = at
    WHERE outlet_id = :outlet_id AND amount < 0 AND status <> 'voided'
      AND (method <> 'tab' OR NOT EXISTS (
        SELECT 1 FROM debts WHERE source_order_id = refunded AND amount_minor > paid_minor))
    GROUP BY order_id, method`,
    { outlet_id, from: from ?? since ?? '', to: to ?? '9' },
  );
  const byMethod = new Map<string, number>();
  for (const { method, amount_minor } of rows)
    byMethod.set(method, (byMethod.get(method) ?? 0) + amount_minor);
  return {
    amount_minor: addAmounts(rows.map(({ amount_minor }) => amount_minor)),
    order_count: new Set(rows.map(({ order_id }) => order_id)).size,
    by_method: [...byMethod]
      .map(([method, amount_minor]) => ({ method, amount_minor }))
      .sort((a, b) => b.amount_minor - a.amount_minor),
  };
}
