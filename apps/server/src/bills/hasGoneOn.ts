import type { SeenBill } from '@meradin/wire/bills/seenBill';
import type { Db } from '../core/store/store.ts';
import { isStanding, isTime } from './lines.ts';
import { paidFor } from './money.ts';
import { isOpen } from './openOrder.ts';
import { type OrderRow, orderItems, payments } from './rows.ts';

/**
 * Whether guests have ordered or paid what somebody couldn't know of who ended their bill at a till without a connection.
 * Tills of earlier versions don't say what they saw, only when.
 */
export function hasGoneOn(db: Db, order: OrderRow, at: string, seen?: SeenBill): boolean {
  const lines = db
    .list(orderItems, { order_id: order.id })
    .filter((line) => isStanding(line) && !isTime(line));
  if (seen) {
    const isUnseen = lines.some(({ batch_id }) => !seen.rounds.includes(batch_id));
    return !isOpen(order) || paidFor(db, order) > seen.paid_minor || isUnseen;
  }
  const isPaid = db.list(payments, { order_id: order.id }).some(({ processed_at }) => processed_at > at);
  return isPaid || lines.some(({ batch_sent_at }) => batch_sent_at > at);
}
