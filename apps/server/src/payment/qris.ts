import {
  LiveQrisCharge,
  NewQrisCharge,
  QrisCharge,
  QrisNotice,
  QrisStatus,
} from '@meradin/wire/payment/qris';
import { ifOpenToPay, openOrder } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { AttemptLimit } from '../core/attempts.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { publishIn } from '../core/publishIn.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { follow } from './follow.ts';
import { type Asking, hearOf } from './hearOf.ts';
import { codesAt, newCode } from './newCode.ts';
import {
  codeOf,
  endCharges,
  liveCharge,
  noteStatus,
  type QrisChargeRow,
  qrisCharges,
  tellAtOnce,
} from './qrisCharges.ts';

export const NOTICE_PATH = '/v1/payments/midtrans/notice';

/** Codes that take one exact amount for one open bill. */
const who: Callers = { canWithPin: 'sales.payment.take' };
/** Of one code. Anybody may send one, and each asks the gateway. */
const NOTICES: AttemptLimit = { burst: 20, burstSeconds: 600 };

export const qrisRoutes = resource('qris', (route) => {
  const path = '/v1/payments/midtrans/qris';

  route.post(
    `${path}/charge`,
    {
      who,
      body: NewQrisCharge,
      answer: QrisCharge,
      prepare: (call) => {
        const { db, body } = call;
        const order = ifOpenToPay(db.get(orders, body.order_id));
        codesAt(call, order.outlet_id);
        refuseSecond(call, order);
        return newCode(call, order.outlet_id, body.amount);
      },
    },
    (call) => {
      const { db, body, ready: made } = call;
      const order = ifOpenToPay(db.get(orders, body.order_id));
      const gateway = codesAt(call, order.outlet_id);
      // Another till may have asked in the same moment. Then nobody will ever show this code.
      if (liveCharge(db, order.id, call.now)) void gateway.cancel(made.charge_id).catch(() => {});
      refuseSecond(call, order);
      // Its time is over here, and perhaps not yet on the guest's phone.
      endCharges(call, order.id);
      const other_order_ids = body.other_order_ids?.map((id) => openOrder(db, id).id);
      return codeOf(db.insert(qrisCharges, { ...made, order_id: order.id, other_order_ids }));
    },
  );

  route.get(
    `${path}/:charge_id/status`,
    {
      who,
      answer: QrisStatus,
      prepare: async (call) => {
        const charge = chargeBy(call.db, call.params.charge_id);
        return charge.status === 'pending' ? reached(hearOf(call, charge)) : charge;
      },
    },
    (call) => {
      follow(call, call.ready.id);
      return { aggregator_status: call.ready.status };
    },
  );

  route.post(
    `${path}/:charge_id/cancel`,
    {
      who,
      // Here and not in the handler, since its refusal would undo what the gateway has just said.
      prepare: async (call) => {
        const charge = chargeBy(call.db, call.params.charge_id);
        return charge.status === 'pending' ? cancel(call, charge) : charge;
      },
    },
    ({ ready }) => {
      if (ready.status === 'settled') refuse(409, 'payment_already_settled');
    },
  );

  route.get('/v1/orders/:order_id/live-charge', { who, answer: LiveQrisCharge }, ({ db, params, now }) => {
    const charge = liveCharge(db, db.get(orders, params.order_id).id, now) ?? refuse(404, 'no_live_charge');
    return { ...codeOf(charge), amount: charge.amount, status: charge.status };
  });

  route.open.post(
    NOTICE_PATH,
    {
      who: { anyone: 'It only makes the server look for itself.' },
      body: QrisNotice,
      prepare: async (call) => {
        const { store, body, gatewayOf, events } = call;
        const { order_id: charge_id } = body;
        const [tenantId] = store.locate(qrisCharges, { charge_id });
        // A code whose answer got lost, or the gateway tries out whether anybody listens.
        if (!tenantId) return undefined;
        call.countAttempt(`notices of ${charge_id}`, NOTICES);
        const db = store.business(tenantId);
        const asking = { db, tenantId, events, gateway: gatewayOf(db) };
        const { id } = await reached(hearOf(asking, db.first(qrisCharges, { charge_id })!, true));
        return { id, asking };
      },
    },
    (call) => {
      const { ready } = call;
      if (ready) follow({ ...call, ...ready.asking, publish: publishIn(call, ready.asking.db) }, ready.id);
    },
  );
});

/**
 * Nobody at the till waits for a gateway that is silent: the bill may be paid in another way at once. `hearOfLeftCodes` ends
 * the code as soon as it can, and a guest who was faster has the money back.
 */
async function cancel(call: Asking, charge: QrisChargeRow): Promise<QrisChargeRow> {
  const { db, gateway } = call;
  const status = await gateway?.cancel(charge.charge_id).catch(() => undefined);
  const ended = noteStatus(tellAtOnce(call), charge.id, status ?? 'cancelled');
  if (status || ended.status !== 'cancelled') return ended;
  db.update(qrisCharges, charge.id, { is_open: true });
  // Also once the key is gone: what the cashier has seen come is this code's money, and the key may come back.
  return refuse(503, 'gateway_unreachable');
}

function refuseSecond({ db, now }: BusinessCall, { id }: OrderRow): void {
  const live = liveCharge(db, id, now);
  if (live) refuse(409, 'aggregator_charge_exists', { payment_id: live.id });
}

const chargeBy = (db: Db, id: string): QrisChargeRow =>
  db.find(qrisCharges, id) ?? refuse(404, 'payment_not_found');

/** What the gateway answers; when it can't be reached, the till asks again. */
const reached = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  answer.catch(() => refuse(503, 'gateway_unreachable'));
