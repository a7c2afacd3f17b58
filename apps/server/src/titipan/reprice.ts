import { isStanding } from '../bills/lines.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { figuresOfBill, openTotals } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';

/**
 * Works the order out anew from its lines, by the taxes of the day on which it was taken in. What was taken off for
 * something that went wrong is a discount before taxes; without one, what people took off stays as they typed it.
 */
export function repriced(db: Db, order: OrderRow, compensation: number): OrderRow {
  const lines = db.list(orderItems, { order_id: order.id }).filter(isStanding);
  const declared = takenOff(db, order, lines, compensation);
  const { grand_total } = figuresOfBill(db, { ...order, declared });
  return db.update(orders, order.id, { declared, grand_total });
}

/** What counts as taken off the order once it has these lines. */
export function takenOff(
  db: Db,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  compensation: number,
): OrderRow['declared'] {
  const typed = { ...order.declared, discount_total: undefined };
  if (compensation === 0) return typed;
  const { subtotal, discount } = openTotals(db, { ...order, declared: typed }, lines);
  return { ...typed, discount_total: Math.min(subtotal, discount + compensation) };
}
