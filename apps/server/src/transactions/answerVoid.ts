import type { VoidOrder, VoidResult } from '@meradin/wire/transactions/orderReversals';
import { cancelRounds } from '../bills/cancelRounds.ts';
import { hasGoneOn } from '../bills/hasGoneOn.ts';
import { isStanding } from '../bills/lines.ts';
import { openWrongBill, takeUpCalledOff, wasCalledOff } from '../bills/openAgain.ts';
import { isOpen, orderOfGuests } from '../bills/openOrder.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders, payments } from '../bills/rows.ts';
import { endTable, lastOfPaidTable } from '../bills/split/endTable.ts';
import { endedWith } from '../bills/split/sharedDish.ts';
import type { BusinessCall } from '../core/call.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { modeOf } from '../core/rights.ts';
import { tellCancelled, tellPaidBack } from '../kitchen/tellKitchen.ts';
import { hasSession, refuseWhilePlaying, refuseWithSession } from '../rental/onBill.ts';
import { authorOf, requireRight } from '../session/approvals.ts';
import { drawerOf } from './returnMoney.ts';
import { reversedBy, reversible } from './reversible.ts';
import { noteReversal, type Reversal, voidOrder } from './voidOrder.ts';

type Call = BusinessCall & { body: VoidOrder; params: { order_id: string } };

const NOTHING_BACK: VoidResult = { cash_hand_over_minor: 0 };

/** Tills ask for all of this at one address, which stands in their queues: it depends on what the bill is by now. */
const ANSWERS = {
  /** Given up without a connection, it has joined another one meanwhile. */
  joined: dropRounds,
  /** The wrong order was called off. */
  calledOff: takeUp,
  /** Its guests have all paid apart. */
  paidApart: endPaidTable,
  open: giveUp,
  /** The wrong one was paid: its guests still sit there. */
  wronglyPaid: openAgain,
  paid: takeBack,
} satisfies Record<string, (call: Call, order: OrderRow) => VoidResult>;

export function answerVoid(call: Call): VoidResult {
  const order = call.db.get(orders, call.params.order_id);
  return ANSWERS[standOf(call, order)](call, order);
}

function standOf(call: Call, order: OrderRow): keyof typeof ANSWERS {
  const { db, body } = call;
  const about = { order_id: order.id };
  if (call.hasHappened && order.status === 'merged' && body.seen) return 'joined';
  if (body.opens_again && wasCalledOff(order, db.list(orderItems, about), db.list(payments, about)))
    return 'calledOff';
  reversible(db, order);
  // They are cancelled on their own board, with the fee that was agreed on.
  if (isOpen(order) && order.titipan) refuse(422, 'titipan_no_bill');
  if (lastOfPaidTable(call, order)) return 'paidApart';
  if (isOpen(order)) return 'open';
  return body.opens_again ? 'wronglyPaid' : 'paid';
}

function dropRounds(call: Call, order: OrderRow): VoidResult {
  const { body } = call;
  const { author, approval } = reversedBy(call, 'sales.void.open');
  const by = { reason: body.reason, userId: author.id, approverId: approval?.approver.id ?? null };
  const bill = orderOfGuests(call, order.id);
  tellCancelled(call, bill, cancelRounds(call, bill, body.seen!.rounds, by), body);
  noteReversal(call, order, 'void', { author, approval, reason: body.reason });
  return NOTHING_BACK;
}

function takeUp(call: Call, order: OrderRow): VoidResult {
  // Whoever takes orders may do that.
  requireRight(call, 'sales.order.create');
  needNoManager(call);
  takeUpCalledOff(call, order);
  return NOTHING_BACK;
}

function endPaidTable(call: Call, table: OrderRow): VoidResult {
  // Whoever takes money may do that.
  requireRight(call, 'sales.payment.take');
  needNoManager(call);
  endTable(call, lastOfPaidTable(call, table)!);
  return NOTHING_BACK;
}

function giveUp(call: Call, order: OrderRow): VoidResult {
  refuseGoneOn(call, order);
  const by = mayCloseEmptied(call, order)
    ? { author: authorOf(call, call.body.actor_user_id), approval: null }
    : reversedBy(call, 'sales.void.open');
  // Out of a queue, it is gone; those who play on get a bill of their own when they stop.
  if (!call.isFromQueue) refuseWithSession(call, order);
  const reversal = reversalBy(call, order, by);
  tellCancelled(call, order, dishesOf(call, order), call.body);
  return voidOrder(call, order, reversal);
}

function takeBack(call: Call, order: OrderRow): VoidResult {
  refuseGoneOn(call, order);
  const by = reversedBy(call, 'sale.void_closed');
  if (!call.isFromQueue) refuseWithSession(call, order);
  const reversal = reversalBy(call, order, by);
  tellPaidBack(call, order, dishesOf(call, order), { reason: call.body.reason });
  return voidOrder(call, order, reversal);
}

function openAgain(call: Call, order: OrderRow): VoidResult {
  refuseGoneOn(call, order);
  const by = reversedBy(call, 'sale.void_closed');
  // Players whose bill opens again owe their tickets again.
  if (!call.isFromQueue) refuseWhilePlaying(call, order);
  const reversal = { ...reversalBy(call, order, by), opensAgain: true };
  return openWrongBill(call, order, () => voidOrder(call, order, reversal));
}

/** The guests have paid or ordered more, and nobody could know it who gave their bill up without a connection. */
function refuseGoneOn({ db, body, hasHappened, saidAt }: Call, order: OrderRow): void {
  // Another till has taken the money while somebody was asked whether the open bill may go.
  if (!hasHappened && body.seen && !isOpen(order)) refuse(409, 'order_not_open');
  const wasOpen = body.seen !== undefined || isOpen(order) || order.closed_at! > saidAt;
  if (hasHappened && wasOpen && hasGoneOn(db, order, saidAt, body.seen)) refuse(409, 'bill_went_on');
}

function reversalBy(call: Call, order: OrderRow, by: Pick<Reversal, 'author' | 'approval'>): Reversal {
  const { db, body } = call;
  // The drawer may have been counted since.
  const since = order.closed_at ?? order.opened_at;
  const at = happenedAt(call, body.client_created_at, { ...body, since });
  return { ...by, reason: body.reason, at, drawerOf: drawerOf(db, body) };
}

const dishesOf = ({ db }: Call, { id }: OrderRow): OrderItemRow[] =>
  endedWith(db, db.list(orderItems, { order_id: id }));

/** Nothing stands on the bill any more: whoever may cancel dishes has done all that a manager would be asked about. */
function mayCloseEmptied(call: Call, order: OrderRow): boolean {
  const { db, user } = call;
  const about = { order_id: order.id };
  const isEmptied =
    !db.list(orderItems, about).some(isStanding) &&
    db.list(payments, about).length === 0 &&
    !hasSession(call, order, 'played');
  if (!isEmptied || modeOf(db, user.role, 'sales.line.cancel') === 'deny') return false;
  needNoManager(call);
  return true;
}

/** The core wants to see that right looked at, but nothing is taken back here that a manager has to know of. */
const needNoManager = ({ asked }: Call) => void asked.add('sales.void.open');
