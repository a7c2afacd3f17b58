import { addAmounts } from '@meradin/domain/money/amounts';
import { refundCashHandOver } from '@meradin/domain/refund/planRefundTenders';
import { previewRefundTenders } from '@meradin/domain/refund/previewRefundTenders';
import { GoodsHereAgain, HereAgain } from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { isWaitingToKeep } from '../bills/keptMoney.ts';
import { heldFor } from '../bills/money.ts';
import { type OrderRow, orderItems, orders, type PaymentRow, payments } from '../bills/rows.ts';
import { sellThrownAway } from '../bills/stock.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { debts } from '../customers/debts.ts';
import { permit } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { paidOrder, tendersBack } from '../transactions/returnMoney.ts';
import { voidOrder } from '../transactions/voidOrder.ts';
import { isHere } from './isHere.ts';
import { titipanOrder } from './openTitipan.ts';
import { keepBags } from './pickups.ts';
import { changeState, stateOf, type TitipanStateRow } from './rows.ts';
import { startWork } from './startWork.ts';
import { carryOver, openAgain, standAgain } from './takeUpAgain.ts';

/** Goods were called handed over, or their order called off, and they lie here. */
export const hereAgainRoutes = resource('titipan_here_again', (route) => {
  route.post(
    '/v1/titipan/:order_id/here-again',
    { who: { asks: ['sales.order.create', 'sale.void_closed'] }, body: HereAgain, answer: GoodsHereAgain },
    (call): GoodsHereAgain => {
      const { db, now, params, publish } = call;
      if (!call.can('sales.order.create')) refuse(403, 'capability_denied');
      const order = titipanOrder(db, params.order_id);
      const state = stateOf(db, order);
      const known = db.find(orders, state.taken_up_as);
      if (known) return { order_id: known.id, ...NO_MONEY };
      if (isHere(order, state)) {
        if (state.bags_collected === 0)
          refuse(422, 'titipan_not_open', { details: { status: state.status } });
        changeState(db, state, now, keepBags(state));
        changeOrder(call, order);
        return { order_id: order.id, ...NO_MONEY };
      }
      const answer = bringBack(call, order, state);
      publish(order.outlet_id, { kind: 'stock_changed' });
      return answer;
    },
  );
});

const NO_MONEY = {
  hand_back_minor: 0,
  cash_hand_over_minor: 0,
  tenders: [],
  ask_back_minor: 0,
  returned_minor: 0,
} satisfies Partial<GoodsHereAgain>;

/**
 * The sale, or what was kept for the goods, is taken back; they stand on the board again as an order of their own. What
 * was paid ahead is theirs still, unless it went back to them in a shift that was counted since. What was paid with the
 * end goes back to whoever has paid it.
 */
function bringBack(call: BusinessCall, ended: OrderRow, state: TitipanStateRow): GoodsHereAgain {
  const { db, user, now } = call;
  const isCalledOff = state.status === 'cancelled';
  // What came for it after its end is settled first.
  if (isCalledOff && state.owes_back) refuse(422, 'titipan_has_gone_on');
  // What was kept of the deposit is booked by the next shift, and can go back then.
  if (isWaitingToKeep(db, ended.id)) refuse(422, 'shift_not_open');
  const had = db.list(payments, { order_id: ended.id });
  const { ahead, paidAhead, paidNow } = whenPaid(had, ended, state);
  const approval = paidNow > 0 ? permit(call, { capability: 'sale.void_closed', subject: ended.id }) : null;
  const owed = db.list(debts, { source_order_id: ended.id });
  const legs = previewRefundTenders(paidOrder(had, owed), heldFor(db, ended));
  // A refund before may have taken it from the deposit, and left what somebody else has paid.
  const [theirs, handed] = cutAt(
    paidAhead,
    [true, false].flatMap((isAhead) => legs.filter(({ paymentId }) => ahead.has(paymentId) === isAhead)),
  );

  const { status, since } = state.ended_from ?? { status: 'received', since: now };
  const { order, lines } = standAgain(call, ended, status);
  const reason = isCalledOff ? 'order_not_off' : 'goods_not_collected';
  if (ended.status !== 'voided')
    voidOrder(call, db.get(orders, ended.id), { author: user, approval, reason });
  changeState(db, stateOf(db, order), now, {
    ...(!isCalledOff && keepBags(state)),
    status_changed_at: since,
  });
  const known = new Set(had.map(({ id }) => id));
  const back = db.list(payments, { order_id: ended.id }).filter(({ id }) => !known.has(id));
  const kept = theirs.flatMap(({ paymentId, method, amount }) => {
    const row = back.find((each) => each.returns_payment_id === paymentId && each.method === method);
    return row ? { ...row, amount: -amount } : [];
  });
  const withEnd = had.filter((row) => row.amount < 0 && !row.returns_payment_id);
  const shiftId = openShiftAt(db, ended.outlet_id)?.id;
  // What a customer got before the drawer was counted isn't in anybody's hands.
  const asked = withEnd.filter(({ shift_id }) => shift_id && shift_id === shiftId);
  const paid = carryOver(call, [...asked, ...kept], order);

  for (const { was, is } of lines) {
    const used = { ...is, stock_line_id: was.stock_line_id ?? was.id };
    if (sellThrownAway(db, used)) db.update(orderItems, is.id, { kitchen_state: 'served', called_at: now });
  }
  if (stateOf(db, order).status !== 'received') startWork(call, order);
  recordAudit(db, {
    event_type: 'titipan_here_again',
    order_id: order.id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    details: { amount: paidNow },
  });
  openAgain(call, order, paid);
  return {
    order_id: order.id,
    hand_back_minor: sumOf(handed),
    cash_hand_over_minor: refundCashHandOver(handed),
    tenders: tendersBack(handed),
    ask_back_minor: -sumOf(asked),
    returned_minor: sumOf(asked) - sumOf(withEnd),
  };
}

const sumOf = (rows: readonly { amount: number }[]) => addAmounts(rows.map(({ amount }) => amount));

/** What was paid before the end, and what came with it. */
function whenPaid(
  had: readonly PaymentRow[],
  { closed_by_event_id }: OrderRow,
  { status_changed_at: end }: TitipanStateRow,
) {
  // What came by a code at the pickup was booked a moment before the goods left.
  const isAhead = ({ deposit, amount, processed_at, client_event_id }: PaymentRow) =>
    (deposit || amount < 0) &&
    processed_at < end &&
    (client_event_id === undefined || client_event_id !== closed_by_event_id);
  const before = had.filter(isAhead);
  return {
    ahead: new Set(before.map(({ id }) => id)),
    paidAhead: sumOf(before),
    paidNow: sumOf(had.filter((row) => row.amount > 0 && !isAhead(row))),
  };
}

/** The first parts of a sum, up to `amount`, and the others. */
function cutAt<Part extends { amount: number }>(amount: number, parts: readonly Part[]): [Part[], Part[]] {
  let left = amount;
  const first = parts.map((part) => {
    const own = Math.min(left, part.amount);
    left -= own;
    return { ...part, amount: own };
  });
  const rest = parts.map((part, at) => ({ ...part, amount: part.amount - first[at]!.amount }));
  const isSome = (part: Part) => part.amount > 0;
  return [first.filter(isSome), rest.filter(isSome)];
}
