import { type OrderRow, orderItems } from '../bills/rows.ts';
import { takeFromStock } from '../bills/stock.ts';
import type { BusinessCall } from '../core/call.ts';
import { isWorkLine } from './openTitipan.ts';

/** From now on there is detergent in it. Goods that were bought along stay on the shelf until they are fetched. */
export function startWork(call: BusinessCall, order: OrderRow): void {
  const { db, now } = call;
  const work = db
    .list(orderItems, { order_id: order.id, kitchen_state: 'held' })
    .filter((line) => isWorkLine(db, line));
  const begun = work.map(({ id }) => db.update(orderItems, id, { kitchen_state: 'served', called_at: now }));
  takeFromStock(call, order.outlet_id, begun, now);
}
