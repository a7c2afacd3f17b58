import { type OrderRow, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';

/**
 * Works the order out anew from its lines, by the taxes of the day on which it was taken in. What was taken off for
 * something that went wrong is a discount before taxes; without one, what people took off stays as they typed it.
 */
export function repriced(db: Db, order: OrderRow, compensation: number): OrderRow {
  const typed = { ...order, declared: { ...order.declared, discount_total: undefined } };
  const before = figuresOfBill(db, typed);
  if (compensation === 0)
    return db.update(orders, order.id, { declared: typed.declared, grand_total: before.grand_total });
  const discount_total = Math.min(before.subtotal, before.discount_total + compensation);
  const declared = { ...typed.declared, discount_total };
  const { grand_total } = figuresOfBill(db, { ...order, declared });
  return db.update(orders, order.id, { declared, grand_total });
}
