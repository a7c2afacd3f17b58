import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { splitByWeights } from '@meradin/domain/preorder/splitByWeights';
import { SplitParts, SplitPreorder, SplitQuery, SplitQuote } from '@meradin/wire/preorder/preorders';
import { changeOrder } from '../bills/announce.ts';
import { quantityText, standingLines } from '../bills/lines.ts';
import { moveMoney } from '../bills/money.ts';
import { NO_FIGURES, nextNumber } from '../bills/newOrder.ts';
import {
  type OrderItemRow,
  type OrderRow,
  orderItems,
  orders,
  type PaymentRow,
  payments,
} from '../bills/rows.ts';
import { takeUnits } from '../bills/split/divideLine.ts';
import { figuresOfBill, openTotals } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { liveCharge } from '../payment/qrisCharges.ts';
import { isHere } from '../titipan/isHere.ts';
import { numberOf } from '../titipan/openTitipan.ts';
import { changeState, stateOf, titipanStates } from '../titipan/rows.ts';
import { standOf } from '../titipan/stand.ts';
import { goodsRows } from './goodsRows.ts';
import { preorderOf } from './preorders.ts';

const who: Callers = { canWithPin: 'sales.order.create' };

/** Only some of the goods have come, and their customer takes these along. */
export const splitPreorderRoutes = resource('preorder_splits', (route) => {
  route.get(
    '/v1/titipan/:order_id/split',
    { who, query: SplitQuery, answer: SplitQuote },
    (call): SplitQuote => {
      const order = preorderOf(call.db, call.params.order_id);
      const { arrived, waiting, bills, before, moves, held } = planSplit(call, order, call.query.arrived_qty);
      return {
        arrived_qty: quantityText(arrived),
        waiting_qty: quantityText(waiting),
        held_minor: held,
        moves: moves.map(({ payment, amount }) => ({ method: payment.method, amount_minor: amount })),
        bills: { arrived: bills[0]!, waiting: bills[1]!, before },
      };
    },
  );

  route.post('/v1/titipan/:order_id/split', { who, body: SplitPreorder, answer: SplitParts }, (call) =>
    split(call, preorderOf(call.db, call.params.order_id)),
  );
});

interface Plan {
  line: OrderItemRow;
  arrived: number;
  waiting: number;
  /** Of what has come, and of what has not. */
  bills: number[];
  off: Pick<OrderRow, 'declared' | 'made_good_minor'>[];
  madeGood: number[];
  before: number;
  held: number;
  /** What was paid ahead pays what comes first. */
  moves: { payment: PaymentRow; amount: number }[];
}

function planSplit({ db, now }: Pick<BusinessCall, 'db' | 'now'>, order: OrderRow, quantity: string): Plan {
  const state = stateOf(db, order);
  if (!isHere(order, state) || state.unavailable_at)
    refuse(422, 'titipan_not_open', { details: { status: state.status } });
  // Nobody can say yet which part it pays.
  if (standOf(db, order, now).awaited > 0) refuse(422, 'titipan_money_awaited');
  const standing = standingLines(db, order.id);
  const [line] = standing;
  const arrived = Number(quantity);
  const waiting = (line?.quantity ?? 0) - arrived;
  const paid = db.list(payments, { order_id: order.id });
  const reason =
    standing.length !== 1
      ? 'lines'
      : paid.some(({ amount }) => amount < 0)
        ? 'money_returned'
        : !(arrived > 0 && waiting > 0) && 'other';
  if (reason || !line) refuse(422, 'preorder_split_qty_invalid', { details: { reason: reason || 'lines' } });
  if (liveCharge(db, order.id, now)) refuse(422, 'payment_pending');

  const whole = figuresOfBill(db, order);
  const shares = (amount: number) => splitByWeights(amount, [arrived, waiting]);
  const {
    discount_total,
    manual_discount_gross: typed = 0,
    manual_discount_rule: rule,
  } = order.declared ?? {};
  const most = rule?.max_discount_minor;
  // What people typed is shared as such, so that both parts make the whole.
  const isTyped = discount_total === undefined && (order.given ?? []).length === 0;
  const madeGood = shares(state.compensation_minor);
  const off = [0, 1].map((at) => ({
    declared: {
      ...order.declared,
      discount_total: isTyped ? undefined : shares(whole.discount_total)[at]!,
      manual_discount_gross: shares(typed)[at]!,
      // The most that it takes off is for the whole order.
      ...(rule && most && { manual_discount_rule: { ...rule, max_discount_minor: shares(most)[at]! || 1 } }),
    },
    made_good_minor: madeGood[at],
  }));
  const bills = takeUnits(line, arrived).map(
    (part, at) =>
      openTotals(db, { ...order, ...off[at] }, [part]).total +
      // What waits keeps what the whole was rounded by.
      (at === 1 ? (order.paid_rounding_minor ?? 0) : 0),
  );
  let open = bills[0]!;
  const moves = paid.flatMap((payment) => {
    // What came by a code stays whole: the gateway gives it back as it came.
    const amount = payment.charges && payment.amount > open ? 0 : Math.min(open, payment.amount);
    open -= amount;
    return amount > 0 ? { payment, amount } : [];
  });
  const held = addAmounts(paid.map(({ amount }) => amount));
  return { line, arrived, waiting, bills, off, madeGood, before: whole.grand_total, held, moves };
}

function split(call: BusinessCall & { body: SplitPreorder }, order: OrderRow): SplitParts {
  const { db, body, now, user, settings, publish } = call;
  const plan = planSplit(call, order, body.arrived_qty);
  const { line, arrived, waiting, bills, off, madeGood, moves } = plan;
  const { expected } = body;
  if (expected.bill_arrived !== bills[0] || expected.bill_waiting !== bills[1]) {
    refuse(422, 'preorder_split_bill_changed');
  }
  const state = stateOf(db, order);
  const moved = addAmounts(moves.map(({ amount }) => amount));
  const left = plan.held - moved;
  const { id: _, ...about } = order;
  const part = db.insert(orders, {
    ...about,
    ...NO_FIGURES,
    ...nextNumber(db, order.outlet_id),
    client_event_id: body.client_event_id,
    ...off[0],
    paid_rounding_minor: undefined,
    grand_total: bills[0]!,
    status: moved > 0 ? 'partial_paid' : 'open',
  });
  const [goods, { id, ...rest }] = takeUnits(line, arrived);
  db.insert(orderItems, { ...goods, id: randomUUID(), order_id: part.id });
  db.update(orderItems, id, rest);
  for (const { payment, amount } of moves) moveMoney(db, payment, amount, part.id);

  const agreed = state.dp_agreed_minor ?? 0;
  const { id: ___, ...terms } = state;
  const number = { nota_prefix: state.nota_prefix, nota_letter: body.nota_letter, nota_seq: body.nota_seq };
  const partState = db.insert(titipanStates, {
    ...terms,
    id: part.id,
    ...numberOf(db, number),
    split_root: state.split_root ?? state.id,
    status: 'ready',
    status_changed_at: now,
    goods_ready_at: now,
    goods_marked_at: now,
    goods_ready_qty: quantityText(arrived),
    dp_agreed_minor: Math.min(agreed, moved) || undefined,
    compensation_minor: madeGood[0]!,
  });
  // What has come as well, and stays here for now, is still kept for the customer.
  const stays = Math.min(waiting, Math.max(0, Number(state.goods_ready_qty ?? 0) - arrived));
  const status = stays === waiting ? 'ready' : 'received';
  changeState(db, state, now, {
    goods_ready_qty: stays > 0 ? quantityText(stays) : null,
    goods_marked_at: now,
    goods_ready_at: status === 'ready' ? state.goods_ready_at : null,
    dp_agreed_minor: Math.min(agreed, left) || null,
    compensation_minor: madeGood[1]!,
    ...(state.status !== status && { status, status_changed_at: now }),
  });
  changeOrder(call, order, {
    ...off[1],
    grand_total: bills[1]!,
    status: left > 0 ? 'partial_paid' : 'open',
  });
  changeOrder(call, part);
  recordAudit(db, {
    event_type: 'preorder_split',
    order_id: order.id,
    actor_user_id: user.id,
    details: { amount: moved },
    payload_summary: partState.nota_number,
  });
  publish(order.outlet_id, { kind: 'stock_changed' });
  const [first, second] = goodsRows(db, [partState, stateOf(db, order)], { serverUrl: settings.url, now });
  return { arrived: first!, waiting: second! };
}
