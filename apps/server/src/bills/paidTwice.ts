import { addAmounts } from '@meradin/domain/money/amounts';
import { isTakenAtTill } from '@meradin/domain/shift/moneyIn';
import type { Tender } from '@meradin/wire/bills/bills';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { approvalOf, authorOf } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { changeOrder } from './announce.ts';
import { giveBack, paidAtSale, takeMoney } from './money.ts';
import { addOverpaid, overpaidFor } from './overpaid.ts';
import { type OrderRow, type PaymentRow, payments } from './rows.ts';

interface PaidTwice {
  payment: PaymentRow | undefined;
  /** All that is still to go back with that sale. */
  overpaid: number;
}

interface Paid {
  client_event_id: string;
  client_created_at?: string | undefined;
  tenders: readonly Tender[];
  /** Cash that went back to the guests, of what they had paid ahead. */
  handedBack?: number | undefined;
  author: string | null | undefined;
  /** The till that took it: its drawer may have been opened before the others. */
  device_id?: string | undefined;
}

/**
 * Guests have paid at a till without a connection what another one was paid for as well. That money lies in the drawer
 * of the shift that runs, and stands with the sale until somebody gives it back. Answers nothing where none has moved:
 * debts, points and the like are only taken once they are booked, and what came by a code goes back by itself.
 */
export function takePaidTwice(
  call: BusinessCall,
  order: OrderRow,
  { client_event_id, client_created_at, tenders, handedBack = 0, author, device_id }: Paid,
): PaidTwice | undefined {
  const { db, hasHappened } = call;
  const isOwn = order.closed_by_event_id === client_event_id;
  if (!hasHappened || order.status !== 'closed' || order.titipan || isOwn) return undefined;
  const money = tenders
    .filter(({ method }) => isTakenAtTill(method))
    .map((tender) => ({ ...tender, device_id }));
  // Nobody has had more back than was ever paid ahead.
  const before = db.list(payments, { order_id: order.id });
  const ahead = before.filter(({ deposit }) => deposit).map(({ amount }) => amount);
  const back = Math.min(handedBack, addAmounts(ahead));
  if (money.length === 0 && back <= 0) return undefined;

  const shift = shiftToBook(db, order.outlet_id, true);
  const at = happenedAt(call, client_created_at, { device_id });
  const userId = authorOf(call, author).id;
  const taking = { order, shift, at, userId, deposit: true, isPaid: true };
  const [payment] = takeMoney(db, money, taking);
  if (back > 0) giveBack(db, [{ method: 'cash', amount: back }], taking);
  // What was refunded of the sale has nothing to do with it.
  const missing = Math.max(0, order.grand_total + (order.change_kept_minor ?? 0) - paidAtSale(before));
  const taken = addAmounts(money.map(({ amount }) => amount));
  addOverpaid(db, order, taken - back - missing);
  const about = { order_id: order.id, shift_id: shift.id, actor_user_id: userId };
  if (taken > 0) recordAudit(db, { ...about, event_type: 'paid_twice', details: { amount: taken } });
  if (back > 0) {
    const approval = approvalOf(call, { subject: order.id, capability: null });
    recordAudit(db, {
      ...about,
      event_type: 'overpayment_returned',
      approver_user_id: approval?.approver.id,
      is_unproven: approval === null,
      details: { amount: back, method: 'cash' },
    });
  }
  changeOrder(call, order);
  return { payment, overpaid: overpaidFor(db, order) };
}
