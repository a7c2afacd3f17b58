import { type OrderRow, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { Db } from '../core/store/store.ts';

/**
 * Works the order out anew from its lines, by the taxes of the day on which it was taken in. What people took off it, and
 * what was made good, stays as they typed it.
 */
export function repriced(db: Db, order: OrderRow, madeGood: number): OrderRow {
  const changed = { ...order, ...withMadeGood(order, madeGood) };
  const { declared } = changed;
  const { grand_total } = figuresOfBill(db, changed);
  return db.update(orders, order.id, { declared, made_good_minor: madeGood || null, grand_total });
}

/** What counts as taken off the order from now on. */
export const withMadeGood = (
  { declared }: OrderRow,
  madeGood: number,
): Pick<OrderRow, 'declared' | 'made_good_minor'> => ({
  declared: { ...declared, discount_total: undefined },
  made_good_minor: madeGood || undefined,
});
