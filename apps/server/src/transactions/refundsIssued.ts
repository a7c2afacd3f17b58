import { addAmounts } from '@meradin/domain/money/amounts';
import type { RecentOrderQuery, RefundsIssued } from '@meradin/wire/transactions/recentOrders';
import type { Db } from '../core/store/store.ts';

/**
 * What was refunded within the range, whenever the sale was, cash as it was before it was rounded. A sale that was
 * taken back counts nowhere, so what was paid for it is no refund; neither is the change of a deposit.
 */
export function refundsIssued(db: Db, { outlet_id, from, since, to }: RecentOrderQuery): RefundsIssued {
  const by_method = db.select<{ method: string; amount_minor: number }>(
    `SELECT method, SUM(COALESCE(rounding_kept, 0) - amount) AS amount_minor
    FROM payments JOIN orders ON orders.id = payments.order_id
    WHERE outlet_id = :outlet_id AND amount < 0 AND status <> 'voided'
      AND processed_at >= :from AND processed_at < :to
      AND EXISTS (SELECT 1 FROM refunds
        WHERE refunds.order_id = orders.id AND refunds.created_at = processed_at)
    GROUP BY method ORDER BY amount_minor DESC`,
    { outlet_id, from: from ?? since ?? '', to: to ?? '9' },
  );
  return {
    amount_minor: addAmounts(by_method.map(({ amount_minor }) => amount_minor)),
    by_method: by_method.map((row) => ({ ...row })),
  };
}
