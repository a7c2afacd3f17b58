import {
  CollectedTitipan,
  CollectTitipan,
  MoveTitipan,
  TitipanLinesReady,
  TitipanPickup,
  TitipanState,
} from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { isOpen } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { settle } from '../bills/settle.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Change } from '../core/store/table.ts';
import { table } from '../core/store/table.ts';

/** Goods that a customer has left here or has ordered: how far they are. Money and lines stand on the order. */
export const titipanStates = table('titipan_states', TitipanState);

const answer = TitipanState;
const who: Callers = { canWithPin: 'sales.order.create' };

export const titipanRoutes = resource('titipan', (route) => {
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
      const { db, body, params, now } = call;
      const order = db.get(orders, params.order_id);
      const { order_number } = order;
      if (order.status === 'closed') return { order_number, already_collected: true };
      if (!isOpen(order)) refuse(422, 'titipan_not_open', { details: { status: order.status } });
      // The till only says what was paid: what was due stands here.
      const figures = figuresOfBill(db, order);
      changeOrder(call, settle(call, order, { ...body, ...figures, wait_for_open_shift: true }).order);
      change(call, order, { status: 'collected', status_changed_at: now });
      return { order_number, already_collected: false };
    },
  );
});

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
