/*
 * Sells a drop-off whose bags have all left once its account is even, by handing it to collect
 * with a payment of zero.
 */
import type { PartialPayment } from '@meradin/wire/bills/orderPayments';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { liveCharge } from '../payment/qrisCharges.ts';
import { collect } from './collect.ts';
import { stateOf } from './rows.ts';
import { standOf } from './stand.ts';

/** Goods had left before all of their money was here: with the last of it they are sold, and off the board. */
export function finishGone(call: BusinessCall & { body: PartialPayment }, order: OrderRow): OrderRow {
  const { db, now, body } = call;
  if (order.titipan !== 'dropoff') return order;
  const { status, bags, bags_collected } = stateOf(db, order);
  const { owes, awaited } = standOf(db, order, now);
  const isGone = status === 'ready' && bags_collected >= bags;
  // An order that is overpaid stays as it is too, since owes must be exactly zero.
  if (!isGone || owes !== 0 || awaited > 0 || liveCharge(db, order.id, now)) return order;
  const { client_event_id, client_created_at, device_id, actor_user_id: cashier_user_id } = body;
  // Nothing is owed here any more, so any other amount would be money too much.
  const payment = { method: 'cash', amount: 0 };
  const written = { client_event_id, client_created_at, device_id, cashier_user_id, payment };
  collect({ ...call, body: written }, order);
  // Read again, so that the caller gets the row as collect left it.
  return db.get(orders, order.id);
}
