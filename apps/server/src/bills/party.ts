import type { Db } from '../core/store/store.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from './rows.ts';

/** The bill of those who sit together, also for one who has paid their own part or whose table joined another. */
export function billOfParty(db: Db, order: OrderRow): OrderRow {
  const next = order.split_from ?? order.merged_into;
  return next ? billOfParty(db, db.get(orders, next)) : order;
}

/** What stands on it, and on the bills of guests who have paid theirs. */
export function linesOfParty(db: Db, order: OrderRow): OrderItemRow[] {
  const { id } = billOfParty(db, order);
  const apart = db.list(orders, { split_from: id }).map((guest) => guest.id);
  return db.list(orderItems, { order_id: [id, ...apart] });
}
