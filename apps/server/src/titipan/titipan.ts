import { MoveTitipan, TitipanPickup } from '@meradin/wire/titipan/titipan';
import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import { TitipanRow, type TitipanStatus } from '@meradin/wire/titipan/titipanRow';
import { changeOrder } from '../bills/announce.ts';
import { type OrderRow, orderItems } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Change } from '../core/store/table.ts';
import { isHere } from './isHere.ts';
import { assignWork, isNobodys, titipanOrder } from './openTitipan.ts';
import { fetchBags } from './pickups.ts';
import { changeState, stateOf, type TitipanStateRow } from './rows.ts';
import { startWork } from './startWork.ts';
import { takeUpAgain } from './takeUpAgain.ts';
import { titipanRows } from './titipanRows.ts';

const who: Callers = { canWithPin: 'sales.order.create' };
const answer = TitipanRow;

export const titipanRoutes = resource('titipan', (route) => {
  route.post('/v1/titipan/:order_id/status', { who, fromQueue: true, body: MoveTitipan, answer }, (call) => {
    const { body, params } = call;
    return onOpen(call, params.order_id, (order, state) => {
      const { to, people } = body;
      if (people) {
        const lines = call.db.list(orderItems, { order_id: order.id });
        // Who was proposed has taken over nothing from the others.
        const isProposed = state.people !== undefined && isSameTeam(state.people, people);
        assignWork(call.db, isProposed ? lines.filter(isNobodys) : lines, people);
      }
      // Who works on them isn't free for others.
      call.publish(order.outlet_id, { kind: 'antrian_changed' });
      const at = happenedAt(call, body.client_created_at, body);
      if (body.not_ready && state.status === 'ready' && at >= state.status_changed_at)
        return { status: to, status_changed_at: at };
      // Any other step back changes who works on it, and nothing else: a queue may be late.
      if (STEP[to] <= STEP[state.status]) return { people };
      if (state.status === 'received') startWork(call, order);
      const status_changed_at = happenedAt(call, body.client_created_at, {
        ...body,
        since: state.status_changed_at,
      });
      return { people, status: to, status_changed_at };
    });
  });

  route.post('/v1/titipan/:order_id/pickup', { who, fromQueue: true, body: TitipanPickup, answer }, (call) =>
    onOpen(call, whoseBags(call), (_, state) => {
      const left = state.bags - state.bags_collected;
      if (call.body.bags > left && !call.isFromQueue) {
        refuse(422, 'titipan_edit_invalid', { details: { reason: 'bags_invalid' }, left });
      }
      return fetchBags(state, Math.min(left, call.body.bags));
    }),
  );
});

const STEP: Record<TitipanStatus, number> = { received: 0, started: 1, ready: 2, collected: 3, cancelled: 3 };

const isSameTeam = (before: TitipanWorkers, now: TitipanWorkers): boolean =>
  before.length === now.length &&
  before.every(({ staff_id, kind }, at) => now[at]?.staff_id === staff_id && now[at].kind === kind);

/** Bags that have left were fetched, also when another till had cancelled their order meanwhile. */
function whoseBags(call: BusinessCall & { params: { order_id: string } }): string {
  const { db, isFromQueue, params } = call;
  const order = titipanOrder(db, params.order_id);
  const isEnded = isFromQueue && stateOf(db, order).status === 'cancelled';
  return isEnded ? takeUpAgain(call, order).id : order.id;
}

/** Changes goods that are still here. What a queue says of others came too late to matter. */
function onOpen(
  call: BusinessCall,
  orderId: string,
  change: (order: OrderRow, state: TitipanStateRow) => Change<TitipanStateRow>,
): TitipanRow {
  const { db, now, isFromQueue, settings } = call;
  const order = titipanOrder(db, orderId);
  const state = stateOf(db, order);
  if (!isHere(order, state) && !isFromQueue)
    refuse(422, 'titipan_not_open', { details: { status: state.status } });
  const changed = isHere(order, state) ? changeState(db, state, now, change(order, state)) : state;
  if (changed !== state) changeOrder(call, order);
  return titipanRows(db, [changed], { serverUrl: settings.url, now })[0]!;
}
