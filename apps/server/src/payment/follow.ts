import { changeOrder } from '../bills/announce.ts';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { absorb, canAbsorb } from '../bills/split/absorb.ts';
import { bookBookingCode } from '../booking/payAhead.ts';
import { creditCode } from '../customers/topUps.ts';
import { bookCodeMoney } from '../titipan/codeMoney.ts';
import { type Ending, paymentsBy, type QrisChargeRow, qrisCharges } from './qrisCharges.ts';

/**
 * What becomes of money that a guest has paid by a code or had back, whoever has heard of it: a till that waits, the
 * gateway's notice or the timer. A second time changes nothing.
 */
export function follow(call: Ending, chargeId: string): void {
  const { db } = call;
  // Another request may have seen to it since this one asked.
  const charge = db.get(qrisCharges, chargeId);
  creditCode(call, charge);
  bookCodeMoney(call, charge);
  bookBookingCode(call, charge);
  joinPaid(call, charge);
  if (!charge.is_open || !['settled', 'refunded'].includes(charge.status)) return;
  if (charge.status === 'refunded')
    for (const { order_id } of paymentsBy(db, charge)) changeOrder(call, db.get(orders, order_id));
  db.update(qrisCharges, chargeId, { is_open: null });
}

/** One guest's code has paid for others as well: their bills are one from now on, whoever looks at them. */
function joinPaid(call: Ending, { status, order_id, other_order_ids = [] }: QrisChargeRow): void {
  const { db } = call;
  if (status !== 'settled' || !order_id) return;
  for (const id of other_order_ids) {
    const [bill, other] = [db.get(orders, order_id), db.get(orders, id)];
    // Whatever the till has named: the money has come, and a refusal would hide it.
    if ([bill, other].every(isOpen) && canAbsorb(bill, other)) absorb(call, bill, other);
  }
}
