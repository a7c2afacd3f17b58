import type { OrderEvent } from '@meradin/wire/bills/orderStream';
import type { Telling } from '../core/call.ts';
import type { Change } from '../core/store/table.ts';
import { rentalSessions } from '../rental/rows.ts';
import { floorTables } from '../tables/tables.ts';
import { isOpen } from './openOrder.ts';
import { type OrderRow, orders } from './rows.ts';

/** Lets the outlet's other tills know. */
export function announce({ db, now, publish }: Telling, order: OrderRow, topic: OrderEvent['topic']): void {
  publish(order.outlet_id, {
    topic,
    order_id: order.id,
    source: order.source,
    table_id: order.table_id,
    table_code: db.find(floorTables, order.table_id)?.code,
    order_number: order.order_number,
    ...(topic === 'order.created' && !isOpen(order) && { is_paid: true }),
    occurred_at: now,
  });
  if (order.titipan) publish(order.outlet_id, { kind: 'order_changed' });
  // The units whose time stands on it ask for money no longer.
  if (!isOpen(order) && db.first(rentalSessions, { order_id: order.id })) {
    publish(order.outlet_id, { kind: 'rental_board_changed' });
  }
}

/** Of a bill whose lines are others now: what was worked out from the old ones holds no longer. */
export const LINES_CHANGED = { grand_total: 0, bill_check_total_minor: null } satisfies Partial<OrderRow>;

/** Changes the bill, or with an empty change only notes that something about it is new, and says so. */
export function changeOrder(call: Telling, order: OrderRow, change: Change<OrderRow> = {}): OrderRow {
  const changed = call.db.update(orders, order.id, change);
  announce(call, changed, 'order.updated');
  return changed;
}
