import { addAmounts } from '@meradin/domain/money/amounts';
import { isTakenAtTill } from '@meradin/domain/shift/moneyIn';
import type { Tender } from '@meradin/wire/bills/bills';
import { changeOrder } from '../bills/announce.ts';
import { takeMoney } from '../bills/money.ts';
import { isOpen } from '../bills/openOrder.ts';
import { overpaidBills } from '../bills/overpaid.ts';
import { type OrderRow, orders, type PaymentRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { owedFor } from './goodsAccount.ts';
import { changeState, stateOf } from './rows.ts';

interface Late {
  tenders: readonly Tender[];
  userId: string;
  client_created_at?: string | undefined;
  /** The till that took it. */
  device_id?: string | undefined;
  notes?: string | undefined;
}

/**
 * A till took this money before it heard that the order was over, or that another till was paid for it. It lies in the
 * drawer, and its customer gets it back: every till of the outlet sees that on its board. At once, only what the goods
 * have left without can be paid.
 */
export function takeLateMoney(call: BusinessCall, order: OrderRow, late: Late): PaymentRow | undefined {
  const { db, now, isFromQueue } = call;
  if (!order.titipan || isOpen(order)) return undefined;
  const state = stateOf(db, order);
  if (!isFromQueue && !state.left_short) return undefined;
  // What isn't money is settled by a person, and what came by a code goes back by itself.
  const { device_id } = late;
  const money = late.tenders
    .filter(({ method }) => isTakenAtTill(method))
    .map((tender) => ({ ...tender, device_id }));
  if (money.length === 0) return undefined;
  const taking = {
    shift: shiftToBook(db, order.outlet_id, true),
    at: happenedAt(call, late.client_created_at, late),
    userId: late.userId,
    deposit: true,
    isPaid: isFromQueue,
    notes: late.notes,
  };
  if (state.taken_up_as) {
    // Its goods have left with their customer, who paid for those.
    const taken = db.get(orders, state.taken_up_as);
    if (!isOpen(taken)) return takeLateMoney(call, taken, late);
    const [payment] = takeMoney(db, money, { ...taking, order: taken });
    changeOrder(call, taken, { status: 'partial_paid' });
    return payment;
  }
  const isReturned = state.overpaid_returned_at !== null;
  // What went back of a sale before keeps its place in the reports.
  if (isReturned && order.sold_shift_id)
    db.insert(overpaidBills, {
      order_id: order.id,
      outlet_id: order.outlet_id,
      amount: state.overpaid_kept_minor,
      returned_at: state.overpaid_returned_at,
    });
  // What the goods left without is paid with it first.
  const missing = state.left_short ? owedFor(db, order) : 0;
  const over = addAmounts(money.map(({ amount }) => amount)) - missing;
  if (!isFromQueue && over > 0) refuse(422, 'amount_over_balance', { due_minor: missing });
  const [payment] = takeMoney(db, money, { ...taking, order });
  changeState(db, state, now, {
    ...(missing > 0 && over >= 0 && { left_short: null }),
    ...(over > 0 && {
      overpaid_kept_minor: (isReturned ? 0 : state.overpaid_kept_minor) + over,
      overpaid_returned_at: null,
      owes_back: true,
    }),
  });
  changeOrder(call, order);
  return payment;
}
