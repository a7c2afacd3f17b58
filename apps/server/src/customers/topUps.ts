import type { Tender } from '@meradin/wire/bills/bills';
import { announce } from '../bills/announce.ts';
import { takeMoney } from '../bills/money.ts';
import { NO_FIGURES, nextNumber } from '../bills/newOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import { personMeant } from '../core/records.ts';
import { outlets } from '../outlet/outlets.ts';
import { type QrisChargeRow, qrisCharges } from '../payment/qrisCharges.ts';
import { lastClosedShiftAt, openShiftAt, type ShiftRow } from '../shift/shiftRows.ts';
import { customers } from './rows.ts';
import { storedValueMoves } from './storedValueRows.ts';

interface TopUp {
  customerId: string;
  outletId: string;
  shift: ShiftRow;
  payment: Tender;
  bonus: number;
  userId: string;
  eventId: string;
  /** The code that it was paid by. */
  chargeId?: string | undefined;
  at: string;
  /** The money is there, whatever the outlet takes by now. */
  isPaid: boolean;
}

/** Puts money that has come onto a member's balance, with an order that records it. */
export function bookTopUp(telling: Telling, topUp: TopUp): OrderRow {
  const { db, now } = telling;
  const { shift, payment, bonus, userId, eventId, chargeId, at, isPaid } = topUp;
  const outlet = db.get(outlets, topUp.outletId);
  const customer = db.get(customers, topUp.customerId);
  const order = db.insert(orders, {
    ...NO_FIGURES,
    ...nextNumber(db, outlet.id),
    outlet_id: outlet.id,
    kind: 'saldo_topup',
    status: 'closed',
    source: 'cashier',
    vertical: outlet.vertical,
    fulfillment_type: 'takeaway',
    client_event_id: eventId,
    closed_by_event_id: eventId,
    customer_id: customer.id,
    customer_name: customer.name,
    opened_by_user_id: userId,
    cashier_user_id: userId,
    opened_at: at,
    received_at: now,
    closed_at: at,
    subtotal: payment.amount,
    grand_total: payment.amount,
    terms: {},
  });
  if (chargeId) db.update(qrisCharges, chargeId, { order_id: order.id });
  const [taken] = takeMoney(db, [payment], { order, shift, at, userId, deposit: false, isPaid });
  db.insert(storedValueMoves, {
    customer_id: customer.id,
    kind: 'topup',
    amount_minor: payment.amount + bonus,
    paid_minor: payment.amount,
    payment_id: taken!.id,
    actor_user_id: userId,
    created_at: at,
  });
  announce(telling, order, 'order.created');
  return order;
}

/**
 * A member has paid the code for their balance. That counts whether a till still waits for it or not, and also after
 * the shift: then it belongs to the next one.
 */
export function creditCode(telling: Telling, charge: QrisChargeRow): void {
  const { id, status, order_id, top_up, amount } = charge;
  if (!top_up || order_id || status !== 'settled') return;
  const { customer_id, outlet_id, user_id, bonus } = top_up;
  telling.publish(outlet_id, { kind: 'customers_changed' });
  bookTopUp(telling, {
    customerId: personMeant(telling.db, customer_id),
    outletId: outlet_id,
    shift: openShiftAt(telling.db, outlet_id) ?? lastClosedShiftAt(telling.db, outlet_id)!,
    payment: { method: 'qris_dynamic', amount },
    bonus,
    userId: user_id,
    eventId: id,
    chargeId: id,
    at: telling.now,
    isPaid: true,
  });
}
