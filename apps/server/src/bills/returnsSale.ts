import type { Db } from '../core/store/store.ts';
import { orders, type PaymentRow, refunds } from './rows.ts';

/** Whether money went back for what had been sold, and not what was paid ahead beyond it. */
export function returnsSale(db: Db, { order_id, amount, processed_at }: PaymentRow): boolean {
  const { closed_at, status } = db.get(orders, order_id);
  if (amount >= 0 || !closed_at || processed_at <= closed_at) return false;
  return (
    status === 'voided' ||
    db.list(refunds, { order_id }).some(({ created_at }) => created_at === processed_at)
  );
}
