import { addAmounts } from '@meradin/domain/money/amounts';
import {
  CollectedTitipan,
  CollectTitipan,
  MoveTitipan,
  TitipanLinesReady,
  TitipanPickup,
  TitipanState,
} from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { paidFor, takeMoney, tendersOf } from '../bills/money.ts';
import { isOpen } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { declared } from '../core/resource.ts';
import type { Change } from '../core/store/table.ts';
import { table } from '../core/store/table.ts';
import { tillTime } from '../core/tillTime.ts';
import { owe } from '../customers/debts.ts';
import { shiftToBook } from '../shift/shiftRows.ts';

/** Goods that a customer has left here or has ordered: how far they are. Money and lines stand on the order. */
export const titipanStates = table('titipan_states', TitipanState);

const answer = TitipanState;
const who: Callers = { canWithPin: 'sales.order.create' };

export const titipanRoutes = declared('titipan', (route) => {
  route.post('/v1/titipan/:order_id/status', { who, fromQueue: true, body: MoveTitipan, answer }, (call) => {
    const { body, now, params } = call;
    const { to: status, people } = body;
    return change(call, openTitipan(call, params.order_id), { status, status_changed_at: now, people });
  });

  route.post(
    '/v1/titipan/:order_id/lines-ready',
    { who, fromQueue: true, body: TitipanLinesReady, answer },
    (call) =>
      change(call, openTitipan(call, call.params.order_id), {
        goods_ready_qty: String(call.body.goods_ready_qty),
      }),
  );

  route.post(
    '/v1/titipan/:order_id/pickup',
    { who, fromQueue: true, body: TitipanPickup, answer },
    (call) => {
      const order = openTitipan(call, call.params.order_id);
      const { bags_collected } = stateOf(call, order);
      return change(call, order, { bags_collected: bags_collected + call.body.bags });
    },
  );

  route.post(
    '/v1/titipan/:order_id/collect',
    {
      who: { canWithPin: 'sales.payment.take' },
      fromQueue: true,
      body: CollectTitipan,
      answer: CollectedTitipan,
    },
    (call) => {
      const { db, params, now } = call;
      const order = db.get(orders, params.order_id);
      const { order_number } = order;
      if (order.status === 'closed') return { order_number, already_collected: true };
      if (!isOpen(order)) refuse(422, 'titipan_not_open', { details: { status: order.status } });
      close(call, order);
      change(call, order, { status: 'collected', status_changed_at: now });
      return { order_number, already_collected: false };
    },
  );
});

function close(call: BusinessCall & { body: CollectTitipan }, order: OrderRow): void {
  const { db, body, user, now } = call;
  const at = tillTime(body.client_created_at, now);
  const tenders = tendersOf(body);
  const shift = shiftToBook(db, order.outlet_id, true);
  takeMoney(db, tenders, { order, shift, at, userId: user.id, deposit: false });
  const onAccount = addAmounts(tenders.filter(({ method }) => method === 'tab').map(({ amount }) => amount));
  if (onAccount > 0) {
    const { customer_id, notes } = body.bon ?? {};
    const customerId = customer_id ?? order.customer_id;
    owe(call, order, { customerId, notes, amount: onAccount, authorId: user.id, isGiven: body.queued });
  }
  changeOrder(call, order, {
    status: 'closed',
    closed_at: at,
    closed_by_event_id: body.client_event_id,
    cashier_user_id: user.id,
    grand_total: paidFor(db, order),
  });
}

function openTitipan(call: BusinessCall, orderId: string): OrderRow {
  const order = call.db.get(orders, orderId);
  return isOpen(order) ? order : refuse(422, 'titipan_not_open', { details: { status: order.status } });
}

const stateOf = ({ db, now }: BusinessCall, { id }: OrderRow): TitipanState =>
  db.find(titipanStates, id) ??
  db.insert(titipanStates, { id, status: 'received', status_changed_at: now, bags_collected: 0 });

function change(call: BusinessCall, order: OrderRow, to: Change<TitipanState>): TitipanState {
  const { id } = stateOf(call, order);
  call.publish(order.outlet_id, { kind: 'order_changed' });
  return call.db.update(titipanStates, id, to);
}
