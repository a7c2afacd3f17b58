/*
 * Hands over ordered goods by doing the preorder's own work first and leaving the payment and the
 * closing to `collect`. The rounding is checked before anything is written, then the serial
 * numbers and the moment are stored. The stored `moment_id` is how the next order of the same
 * payment finds this one when it adds up what was rounded.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { momentRoundingInRange } from '@meradin/domain/preorder/momentRounding';
import type { HandOverPreorder } from '@meradin/wire/preorder/preorders';
import type { CollectedTitipan } from '@meradin/wire/titipan/titipan';
import { roundingThen } from '../bills/chargesThen.ts';
import { standingLines } from '../bills/lines.ts';
import { tendersOf } from '../bills/money.ts';
import { type OrderRow, orderItems, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { collect } from '../titipan/collect.ts';
import { isHere } from '../titipan/isHere.ts';
import { changeState, stateOf, titipanStates } from '../titipan/rows.ts';
import { standOf } from '../titipan/stand.ts';

type Call = BusinessCall & { body: HandOverPreorder };

/** The customer fetches what they ordered, often several orders at once with one payment for all. */
export function handOver(call: Call, order: OrderRow): CollectedTitipan {
  const { db, body, now, isFromQueue } = call;
  const state = stateOf(db, order);
  // An order that is not here goes straight to `collect`, with no rounding passed on and nothing
  // stored.
  if (!isHere(order, state)) return collect(call, order);

  const { moment_id, serials = [], picked_up_by } = body;
  const rounding = body.rounding_adjustment ?? 0;
  const isFair = rounding === 0 || isRoundedFairly(db, order, body);
  // A call from the queue is not refused for its rounding. It goes on with a rounding of 0.
  if (!isFair && !isFromQueue)
    refuse(422, 'payment_sum_mismatch', { due_minor: standOf(db, order, now).owes });
  const [goods] = standingLines(db, order.id);
  if (goods && serials.length > 0) db.update(orderItems, goods.id, { serial_nos: serials });
  // A name of nothing but spaces is stored as no name.
  changeState(db, state, now, { moment_id, picked_up_by: picked_up_by?.trim() || undefined });
  return collect(call, order, isFair ? rounding : 0);
}

/** Only cash is rounded, and all orders of one payment together by no more than the step of their day. */
function isRoundedFairly(db: Db, { charges }: OrderRow, body: HandOverPreorder): boolean {
  // One tender other than cash is enough to rule out rounding for the whole payment.
  if (tendersOf(body).some(({ method }) => method !== 'cash')) return false;
  const { moment_id, rounding_adjustment = 0 } = body;
  // Without a moment the order is judged by its own rounding alone.
  const ids = moment_id ? db.list(titipanStates, { moment_id }).map(({ id }) => id) : [];
  const before = db.list(orders, { id: ids }).map(
    // What was rounded when it was ordered was another payment.
    (order) => order.rounding_adjustment - (order.paid_rounding_minor ?? 0),
  );
  // An earlier -40 and a new -40 are judged as -80, by the rounding in this order's own charges.
  return momentRoundingInRange(addAmounts([...before, rounding_adjustment]), roundingThen(charges));
}
