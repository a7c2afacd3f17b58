/*
 * Gives a sale its customer afterwards. The changed order is handed to `startEarning`, and what
 * that returns goes to the recounts and to `tellOfCustomer`, so these steps must keep their order.
 */
import { changeOrder } from '../bills/announce.ts';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { saleEffects } from '../bills/saleEffects.ts';
import type { BusinessCall } from '../core/call.ts';
import { tellOfCustomer } from '../transactions/voidOrder.ts';
import { startEarning } from './earnedPoints.ts';
import { customers } from './rows.ts';

/** Whoever owns what a bill has sold has bought it, where nobody had said who the customer was. */
export function ownSale(call: BusinessCall, orderId: string | null | undefined, customer_id: string): void {
  const { db, now, user } = call;
  const order = db.find(orders, orderId);
  // An order that isn't found, has a customer already, is still open or was voided stays as it is,
  // without an error.
  if (!order || order.customer_id || isOpen(order) || order.status === 'voided') return;
  const customer_name = order.customer_name || db.get(customers, customer_id).name;
  const owned = startEarning(db, changeOrder(call, order, { customer_id, customer_name }), {
    at: now,
    userId: user.id,
  });
  for (const { recount } of saleEffects) recount?.(call, owned);
  tellOfCustomer(call, owned);
}
