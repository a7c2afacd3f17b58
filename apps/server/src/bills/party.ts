import type { Db } from '../core/store/store.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from './rows.ts';

/** The bill of those who sit together, also for one who has paid their own part or whose table joined another. */
export function billOfParty(db: Db, order: OrderRow): OrderRow {
  const next = order.split_from ?? order.merged_into;
  return next ? billOfParty(db, db.get(orders, next)) : order;
}

/** Its id, and those of the bills of guests who have paid their own part. */
export function billsOfParty(db: Db, order: OrderRow): string[] {
  const { id } = billOfParty(db, order);
  return [id, ...db.list(orders, { split_from: id }).map((guest) => guest.id)];
}

/** What stands on all of these. */
export const linesOfParty = (db: Db, order: OrderRow): OrderItemRow[] =>
  db.list(orderItems, { order_id: billsOfParty(db, order) });
