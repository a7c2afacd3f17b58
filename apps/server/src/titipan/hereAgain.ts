import { addAmounts } from '@meradin/domain/money/amounts';
import { GoodsHereAgain, HereAgain } from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { isWaitingToKeep } from '../bills/keptMoney.ts';
import { type OrderRow, orderItems, orders, type PaymentRow, payments } from '../bills/rows.ts';
import { sellThrownAway } from '../bills/stock.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { permit } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { voidOrder } from '../transactions/voidOrder.ts';
import { isHere } from './isHere.ts';
import { titipanOrder } from './openTitipan.ts';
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
      const known = state.taken_up_as && db.find(orders, state.taken_up_as);
      if (known) return { order_id: known.id, hand_back_minor: 0, cash_hand_over_minor: 0 };
      if (isHere(order, state)) {
        if (state.bags_collected === 0)
          refuse(422, 'titipan_not_open', { details: { status: state.status } });
        changeState(db, state, now, { bags_collected: 0 });
        changeOrder(call, order);
        return { order_id: order.id, hand_back_minor: 0, cash_hand_over_minor: 0 };
      }
      const answer = bringBack(call, order, state);
      publish(order.outlet_id, { kind: 'stock_changed' });
      return answer;
    },
  );
});

/**
 * The sale, or what was kept for the goods, is taken back; they stand on the board again as an order of their own. What
 * was paid ahead is theirs still. What was paid with the end goes back to whoever has paid it.
 */
function bringBack(call: BusinessCall, ended: OrderRow, state: TitipanStateRow): GoodsHereAgain {
  const { db, user, now } = call;
  const end = state.status_changed_at;
  const had = db.list(payments, { order_id: ended.id });
  // What came by a code at the pickup was booked a moment before the goods left.
  const isAhead = ({ deposit, processed_at, client_event_id }: PaymentRow) =>
    deposit &&
    processed_at < end &&
    (client_event_id === undefined || client_event_id !== ended.closed_by_event_id);
  if (state.owes_back || state.left_short || isWaitingToKeep(db, ended.id))
    refuse(422, 'titipan_has_gone_on');
  // What went back to a customer days ago isn't in anybody's hands.
  const isOver =
    state.status === 'cancelled' && had.some((row) => row.amount < 0 && !isOfShift(call, ended, row));
  if (isOver) refuse(422, 'titipan_has_gone_on');

  const paidNow = addAmounts(
    had.filter((row) => row.amount > 0 && !isAhead(row)).map(({ amount }) => amount),
  );
  const approval =
    paidNow > 0 ? permit(call, user, { capability: 'sale.void_closed', subject: ended.id }) : null;
  const { status, since } = state.ended_from ?? { status: 'received', since: now };
  const { order, lines } = standAgain(call, ended, status);
  const reason = state.status === 'cancelled' ? 'order_not_off' : 'goods_not_collected';
  if (ended.status !== 'voided')
    voidOrder(call, db.get(orders, ended.id), { author: user, approval, reason });
  changeState(db, stateOf(db, order), now, { bags_collected: 0, status_changed_at: since });
  const ids = new Set(had.map(({ id }) => id));
  const back = db.list(payments, { order_id: ended.id }).filter(({ id }) => !ids.has(id));
  const ahead = new Set(had.filter(isAhead).map(({ id }) => id));
  const isCarried = ({ returns_payment_id }: PaymentRow) => ahead.has(returns_payment_id ?? '');
  const withEnd = had.filter((row) => row.amount < 0 && !row.returns_payment_id);
  const paid = carryOver(call, [...withEnd, ...back.filter(isCarried)], order);

  for (const { was, is } of lines) {
    const used = { ...is, stock_line_id: was.stock_line_id ?? was.id };
    if (sellThrownAway(db, used)) db.update(orderItems, is.id, { kitchen_state: 'served', called_at: now });
  }
  if (stateOf(db, order).status !== 'received') startWork(call, order);
  recordAudit(db, {
    event_type: 'titipan_here_again',
    order_id: order.id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id ?? null,
    details: { amount: paidNow },
  });
  openAgain(call, order, paid);
  const handed = back.filter((row) => !isCarried(row));
  const sumOf = (rows: readonly PaymentRow[]) => -addAmounts(rows.map(({ amount }) => amount));
  return {
    order_id: order.id,
    hand_back_minor: sumOf(handed),
    cash_hand_over_minor: sumOf(handed.filter(({ method }) => method === 'cash')),
  };
}

const isOfShift = ({ db }: BusinessCall, { outlet_id }: OrderRow, { shift_id }: PaymentRow): boolean =>
  shift_id !== null && shift_id === openShiftAt(db, outlet_id)?.id;
