import type { Tender } from '@meradin/wire/bills/bills';
import { changeOrder } from '../bills/announce.ts';
import { takeMoney } from '../bills/money.ts';
import { type OrderRow, orders, type PaymentRow, payments } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { arrivedFor, type QrisChargeRow } from '../payment/qrisCharges.ts';
import { lastClosedShiftAt, openShiftAt } from '../shift/shiftRows.ts';
import { isHere } from './isHere.ts';
import { stateOf } from './rows.ts';

/**
 * Money that has come by a code for goods that are to be fetched is paid, whatever becomes of the till that showed it:
 * nobody may ask the customer again.
 */
export function bookCodeMoney(telling: Telling, { status, order_id }: QrisChargeRow): void {
  const { db, now } = telling;
  const order = status === 'settled' && order_id ? db.get(orders, order_id) : undefined;
  // What comes for goods that were given up goes back to their customer.
  if (!order?.titipan || !isHere(order, stateOf(db, order))) return;
  const amount = arrivedFor(db, order);
  const shift = openShiftAt(db, order.outlet_id) ?? lastClosedShiftAt(db, order.outlet_id);
  if (amount <= 0 || !shift) return;
  const userId = order.opened_by_user_id;
  const taking = { order, shift, at: now, userId, deposit: true, isPaid: true };
  takeMoney(db, [{ method: 'qris_dynamic', amount }], taking);
  changeOrder(telling, order, { status: 'partial_paid' });
}

/** The till brings the payment that the server has booked by itself: it learns which one it is. */
export function claimCode(
  db: Db,
  order: OrderRow,
  { method, amount, code_id }: Pick<Tender, 'method' | 'amount' | 'code_id'>,
  { client_event_id, device_id }: { client_event_id: string; device_id?: string | undefined },
): PaymentRow | undefined {
  if (!order.titipan) return undefined;
  const isOfCode = ({ charges = [] }: PaymentRow) =>
    method === 'qris_dynamic' || charges.some(({ id }) => id === code_id);
  const booked = db
    .list(payments, { order_id: order.id, method: 'qris_dynamic', amount })
    .find((payment) => payment.client_event_id === undefined && isOfCode(payment));
  return booked && db.update(payments, booked.id, { client_event_id, device_id });
}
