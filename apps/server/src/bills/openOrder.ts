import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store.ts';
import { type OrderRow, orders } from './rows.ts';

export const OPEN: OrderRow['status'][] = ['open', 'partial_paid'];

export const isOpen = ({ status }: OrderRow): boolean => OPEN.includes(status);

/** The bill, if it may still change. */
export function openOrder(db: Db, id: string): OrderRow {
  const order = db.get(orders, id);
  return isOpen(order) ? order : refuse(409, 'order_not_open', { details: { status: order.status } });
}
