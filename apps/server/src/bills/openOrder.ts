import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type OrderRow, orders } from './rows.ts';

export const OPEN: OrderRow['status'][] = ['open', 'partial_paid'];

/** The bills that guests have open now. What is to be fetched some day isn't among them. */
export const openBills = (db: Db, outlet_id: string): OrderRow[] =>
  db.list(orders, { outlet_id, status: OPEN, titipan: null }, { order: 'opened_at' });

export const isOpen = ({ status }: OrderRow): boolean => OPEN.includes(status);

/** The bill, if it may still change. */
export const openOrder = (db: Db, id: string): OrderRow => ifOpen(db.get(orders, id));

export const ifOpen = (order: OrderRow): OrderRow =>
  order.titipan ? refuse(422, 'titipan_no_bill') : ifOpenToPay(order);

/** Goods that are to be fetched take money and a customer's name like any bill, but nothing else. */
export const ifOpenToPay = (order: OrderRow): OrderRow =>
  isOpen(order) ? order : refuse(409, 'order_not_open', { details: { status: order.status } });

/**
 * The bill that guests have now. A till without a connection may not know that they joined others: what they ordered
 * and paid there belongs to the bill of all.
 */
export function orderOfGuests(call: Pick<BusinessCall, 'db' | 'isFromQueue'>, id: string): OrderRow {
  const order = call.db.get(orders, id);
  const { status, merged_into } = order;
  const isElsewhere = status === 'merged' || status === 'voided';
  return call.isFromQueue && isElsewhere && merged_into ? orderOfGuests(call, merged_into) : order;
}
