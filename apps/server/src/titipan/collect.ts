import { addAmounts } from '@meradin/domain/money/amounts';
import type { CollectedTitipan, CollectTitipan } from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { paidFor, takeMoney, tendersOf } from '../bills/money.ts';
import type { OrderRow } from '../bills/rows.ts';
import { settle } from '../bills/settle.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { memberStand } from '../customers/memberStand.ts';
import { authorOf } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { claimCode } from './codeMoney.ts';
import { isHere } from './isHere.ts';
import { takeLateMoney } from './lateMoney.ts';
import { fetchBags } from './pickups.ts';
import { returnSurplus } from './returnSurplus.ts';
import { changeState, stateOf, type TitipanStateRow } from './rows.ts';
import { standOf } from './stand.ts';
import { takeUpAgain } from './takeUpAgain.ts';

type Call = BusinessCall & { body: CollectTitipan };

/** Hands the goods over. `rounding` is this order's part where the cash for several was rounded once. */
export function collect(call: Call, order: OrderRow, rounding = 0): CollectedTitipan {
  const { db, body, isFromQueue } = call;
  const state = stateOf(db, order);
  if (isFromQueue && state.status === 'cancelled') {
    // What was paid by a code goes back by itself once its order has ended.
    const payments = tendersOf(body).filter(({ method }) => method !== 'qris_dynamic');
    const brought = { ...body, payment: payments[0] ?? NOTHING, payments };
    return collect({ ...call, body: brought }, takeUpAgain(call, order), rounding);
  }
  return isHere(order, state) ? sell(call, order, state, rounding) : fetchedTwice(call, order, state);
}

/** From now on the order is a sale, whenever its money came in. */
function sell(call: Call, order: OrderRow, state: TitipanStateRow, rounding: number): CollectedTitipan {
  const { db, body, now, isFromQueue } = call;
  const { order_number } = order;
  // The till only says what was paid: what was due stands here.
  const bill = figuresOfBill(db, order);
  const figures = {
    ...bill,
    rounding_adjustment: bill.rounding_adjustment + rounding,
    grand_total: bill.grand_total + rounding,
  };
  // What came by a code was booked as it arrived.
  const tenders = tendersOf(body).filter((tender) => !claimCode(db, order, tender, body));
  const { awaited, owes: left } = standOf(db, order, now, figures.grand_total);
  const brought = addAmounts(tenders.map(({ amount }) => amount));
  const told = body.hand_back && body.hand_back.method !== 'kept' ? body.hand_back_minor : undefined;
  const differs = brought !== Math.max(0, left) || (told !== undefined && told !== Math.max(0, -left));
  if (!isFromQueue && (differs || (left < 0 && !body.hand_back))) {
    refuse(422, 'payment_sum_mismatch', { due_minor: left });
  }
  const at = happenedAt(call, body.client_created_at, { ...body, since: state.status_changed_at });
  if (differs) {
    const details = { brought, due: left, returned: told ?? 0 };
    recordAudit(db, { event_type: 'bill_figures_differ', occurred_at: at, order_id: order.id, details });
  }
  const missing = left - brought + (told ?? 0);
  if (missing > 0 && order.titipan === 'dropoff') {
    takeTooLittle(call, order, { tenders, told, at });
    return { order_number, already_collected: false, due_minor: missing };
  }

  // Only the till that took the goods in has said that they are paid, and its money may never come.
  if (awaited > 0) {
    recordAudit(db, {
      event_type: 'sent_unproven',
      occurred_at: at,
      order_id: order.id,
      actor_user_id: call.user.id,
      is_unproven: true,
      payload_summary: 'money_awaited',
      details: { amount: awaited, kind: 'titipanPickup' },
    });
  }
  const [payment = NOTHING] = tenders;
  const settled = settle(
    call,
    order,
    {
      ...body,
      ...figures,
      payment,
      payments: tenders,
      queued: isFromQueue,
      wait_for_open_shift: true,
    },
    { awaited },
  );
  const over = paidFor(db, order) - figures.grand_total;
  const back =
    over > 0 || told ? returnSurplus(call, settled.order, { over: Math.max(0, over), told, at }) : 0;
  const kept = Math.max(0, over - back);
  changeState(db, state, now, {
    status: 'collected',
    status_changed_at: at,
    ended_from: { status: state.status, since: state.status_changed_at },
    ...fetchBags(state, state.bags - state.bags_collected),
    ...(kept > 0 && { overpaid_kept_minor: kept, owes_back: true }),
    ...((over < back || missing > 0) && { left_short: true }),
  });
  changeOrder(call, settled.order);
  // Whoever gives it back, or keeps it for the customer, knows of it.
  const gap = {
    ...(missing > 0 && { due_minor: missing }),
    ...(isFromQueue && kept > 0 && !body.hand_back && { overpaid_minor: kept }),
  };
  return { order_number, already_collected: false, ...gap, ...memberStand(db, settled.order) };
}

const NOTHING = { method: 'cash', amount: 0 };

/**
 * Two tills have handed over the same goods, and money may have moved at both. What came in lies in the drawer and is owed
 * to the customer; what went back a second time is missing there, and the customer owes it.
 */
function fetchedTwice(call: Call, order: OrderRow, state: TitipanStateRow): CollectedTitipan {
  const { db, body, isFromQueue } = call;
  const { order_number } = order;
  const brought = tendersOf(body);
  const unknown = brought.filter((tender) => !claimCode(db, order, tender, body));
  if (!isFromQueue) {
    if (state.status !== 'collected') refuse(422, 'titipan_not_open', { details: { status: state.status } });
    return { order_number, already_collected: brought.length === 0 || unknown.length > 0 };
  }
  const { client_created_at, device_id } = body;
  const userId = authorOf(call, body.cashier_user_id).id;
  const payment = takeLateMoney(call, order, { client_created_at, device_id, tenders: unknown, userId });
  returnTwice(call, order);
  // Tills of before would set it apart as refused, and pay it back a second time.
  if (payment) return { order_number, already_collected: false, is_owed_back: true };
  // What came by a code after the end goes back by itself: only other money makes a till ask for it.
  const isRefused = unknown.some(({ method }) => method !== 'qris_dynamic');
  return { order_number, already_collected: brought.length === 0 || isRefused };
}

/** What the second till says it has given back. */
function returnTwice(call: Call, order: OrderRow): void {
  const { db, body, now } = call;
  const at = happenedAt(call, body.client_created_at, { device_id: body.device_id });
  const returned = returnSurplus(call, order, { over: 0, told: body.hand_back_minor, at });
  if (returned <= 0) return;
  const state = stateOf(db, order);
  // The first till may have kept it for the customer, who has it now.
  const isKept = state.owes_back && state.overpaid_kept_minor === returned;
  changeState(db, state, now, isKept ? { owes_back: null, overpaid_returned_at: at } : { left_short: true });
  changeOrder(call, order);
}

/** The bags are gone and the bill has changed meanwhile: it stays open for the rest. */
function takeTooLittle(
  call: Call,
  order: OrderRow,
  { tenders, told, at }: { tenders: CollectTitipan['payment'][]; told: number | undefined; at: string },
): void {
  const { db, body, now } = call;
  const state = stateOf(db, order);
  takeMoney(db, tenders, {
    order,
    shift: shiftToBook(db, order.outlet_id, true),
    at,
    userId: authorOf(call, body.cashier_user_id).id,
    deposit: true,
    isPaid: true,
  });
  returnSurplus(call, order, { over: 0, told, at });
  changeState(db, state, now, {
    ...fetchBags(state, state.bags - state.bags_collected),
    ...(state.status !== 'ready' && { status: 'ready', status_changed_at: at }),
  });
  changeOrder(call, order, { status: 'partial_paid' });
}
