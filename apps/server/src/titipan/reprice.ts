import { type OrderRow, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';

/**
 * Works the order out anew from its lines, by the taxes of the day on which it was taken in. What was taken off for
 * something that went wrong is a discount before taxes.
 */
export function repriced(db: Db, order: OrderRow, compensation: number): OrderRow {
  // A percentage follows the lines.
  const declared = { ...order.declared, discount_total: undefined };
  const before = figuresOfBill(db, { ...order, declared });
  const discount_total = Math.min(before.subtotal, before.discount_total + compensation);
  const { grand_total } = figuresOfBill(db, { ...order, declared: { ...declared, discount_total } });
  return db.update(orders, order.id, { declared: { ...declared, discount_total }, grand_total });
}
