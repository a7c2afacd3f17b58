/*
 * Serves the board that preorders share with goods left at the shop, takes the marks of how much
 * has come, and hands goods over. Every route looks up the order by its id or reads the board, and
 * the order's kind decides which rules apply. A ready mark runs through markReady, which compares
 * it with the stored state, caps or refuses the quantity, saves it and tells the listeners. Marks
 * and collections may arrive late from a queue, so they are answered with what stands now where
 * the counter would get a refusal.
 */
import { HandOverPreorder, MarkedReady, TitipanLinesReady } from '@meradin/wire/preorder/preorders';
import { CollectedTitipan } from '@meradin/wire/titipan/titipan';
import { TitipanBoard, TitipanBoardQuery } from '@meradin/wire/titipan/titipanRow';
import { changeOrder } from '../bills/announce.ts';
import { standingLines } from '../bills/lines.ts';
import type { OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { happenedAt } from '../core/happenedAt.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { boardRows } from '../titipan/boardRows.ts';
import { collect } from '../titipan/collect.ts';
import { isHere } from '../titipan/isHere.ts';
import { titipanOrder } from '../titipan/openTitipan.ts';
import { changeState, stateOf } from '../titipan/rows.ts';
import { goodsRows, withFacts } from './goodsRows.ts';
import { handOver } from './handOver.ts';

/**
 * Enough for reading the board and marking goods; collecting asks for the right to take payment
 * instead.
 */
const who: Callers = { canWithPin: 'sales.order.create' };

export const preorderRoutes = resource('preorders', (route) => {
  // One read for both boards: goods that were left here, and goods that customers have ordered.
  route.get('/v1/titipan', { who, query: TitipanBoardQuery, answer: TitipanBoard }, (call) => ({
    titipan: withFacts(call.db, boardRows(call, call.query), call.now),
  }));

  route.post(
    '/v1/titipan/:order_id/lines-ready',
    { who, fromQueue: true, body: TitipanLinesReady, answer: MarkedReady },
    (call) => markReady(call, preorderOf(call.db, call.params.order_id)),
  );

  route.post(
    '/v1/titipan/:order_id/collect',
    {
      who: { canWithPin: 'sales.payment.take' },
      fromQueue: true,
      body: HandOverPreorder,
      answer: CollectedTitipan,
    },
    (call) => {
      // Both kinds are fetched through this one path, so the choice is made on the order and not
      // by the caller.
      const order = titipanOrder(call.db, call.params.order_id);
      return order.titipan === 'preorder' ? handOver(call, order) : collect(call, order);
    },
  );
});

/** Goods that a customer has ordered; those that were left here have no such thing as "has come". */
export function preorderOf(db: Db, id: string): OrderRow {
  const order = titipanOrder(db, id);
  return order.titipan === 'preorder'
    ? order
    : refuse(422, 'titipan_not_open', { details: { status: order.status } });
}

/** Says how much of the goods has come. So much is kept for the customer from now on. */
function markReady(call: BusinessCall & { body: TitipanLinesReady }, order: OrderRow): MarkedReady {
  const { db, body, now, isFromQueue, publish, settings } = call;
  const state = stateOf(db, order);
  // Reads the state again at each call, so after changeState the answer shows the new mark, and an
  // ignored one shows what was kept.
  const answer = (ignored?: MarkedReady['ignored']): MarkedReady => ({
    ...goodsRows(db, [stateOf(db, order)], { serverUrl: settings.url, now })[0]!,
    ...(ignored && { ignored }),
  });
  const at = happenedAt(call, body.client_created_at, body);
  // It came after all, unless somebody has said since that it can't be had.
  const isGone = state.unavailable_at !== null && (at < state.unavailable_at || body.release);
  // A release never lifts the unavailable mark, and neither does a mark made before it.
  if (!isHere(order, state) || isGone) {
    // A queued mark can't be put right by whoever sent it, so it gets the current row and not an
    // error.
    if (isFromQueue) return answer('closed');
    refuse(422, 'titipan_not_open', { details: { status: state.status } });
  }
  // Only a strictly older mark loses; one of the same moment still counts.
  if (isFromQueue && state.goods_marked_at && at < state.goods_marked_at) return answer('newer_mark');

  const wanted = orderedQuantity(db, order);
  const told = body.release ? 0 : Number(body.goods_ready_qty);
  if (told > wanted && !isFromQueue) refuse(422, 'preorder_ready_too_many', { goods_qty: wanted });
  // Cuts down what came from a queue: 999 of 3 ordered becomes 3. At the counter the refusal above
  // has already stopped it.
  const ready = Math.min(told, wanted);
  // The check for more than 0 keeps an order without standing lines, where 0 equals 0, from
  // becoming ready.
  const isAll = ready > 0 && ready === wanted;
  const status = isAll ? 'ready' : 'received';
  // goods_ready_at keeps its first time when a full mark is repeated, and is cleared once the
  // goods are no longer complete. With 3 ordered, a mark of 1 gives "received" and no time.
  changeState(db, state, now, {
    goods_ready_qty: String(ready),
    goods_marked_at: at,
    unavailable_at: null,
    goods_ready_at: isAll ? (state.goods_ready_at ?? at) : null,
    ...(status !== state.status && { status, status_changed_at: at }),
  });
  changeOrder(call, order);
  // What is kept for the customer alters what the till can sell, so stock is announced besides the
  // order.
  publish(order.outlet_id, { kind: 'stock_changed' });
  return answer();
}

/** Of the goods themselves; what was chosen with them comes along. */
export const orderedQuantity = (db: Db, { id }: Pick<OrderRow, 'id'>): number =>
  standingLines(db, id)[0]?.quantity ?? 0;
