import {
  LiveQrisCharge,
  NewQrisCharge,
  QrisCharge,
  QrisNotice,
  QrisStatus,
} from '@meradin/wire/payment/qris';
import { changeOrder } from '../bills/announce.ts';
import { ifOpenToPay, isOpen, openOrder } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { absorb, canAbsorb } from '../bills/split/absorb.ts';
import { bookBookingCode } from '../booking/payAhead.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { tenants } from '../core/identity.ts';
import { publishIn } from '../core/publishIn.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { creditCode } from '../customers/topUps.ts';
import { bookCodeMoney } from '../titipan/codeMoney.ts';
import { takesCodes } from './paymentMethods.ts';
import {
  codeOf,
  type Ending,
  liveCharge,
  noteStatus,
  paymentsBy,
  type QrisChargeRow,
  qrisCharges,
  tellAtOnce,
} from './qrisCharges.ts';

export const NOTICE_PATH = '/v1/payments/midtrans/notice';

/** Codes that take one exact amount for one open bill. */
const who: Callers = { canWithPin: 'sales.payment.take' };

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
        refuseSecond(call, chargeable(db, body.order_id));
        const payee = db.get(tenants, db.tenantId!).display_name;
        return reached(call.gateway.create({ amount: body.amount, payee }));
      },
    },
    (call) => {
      const { db, body, ready: made, gateway } = call;
      const order = chargeable(db, body.order_id);
      // Another till may have asked in the same moment. Then nobody will ever show this code.
      if (liveCharge(db, order.id, call.now)) void gateway.cancel(made.charge_id).catch(() => {});
      refuseSecond(call, order);
      const other_order_ids = body.other_order_ids?.map((id) => openOrder(db, id).id);
      const charge = {
        ...made,
        order_id: order.id,
        other_order_ids,
        amount: body.amount,
        status: 'pending' as const,
      };
      return codeOf(db.insert(qrisCharges, { ...charge, booked: 0 }));
    },
  );

  route.get(
    `${path}/:charge_id/status`,
    {
      who,
      answer: QrisStatus,
      prepare: async (call) => {
        const { db, params, gateway } = call;
        const charge = chargeBy(db, params.charge_id);
        if (charge.status !== 'pending') return charge;
        return noteStatus(tellAtOnce(call), charge.id, await reached(gateway.status(charge.charge_id)));
      },
    },
    (call) => {
      creditCode(call, call.ready);
      bookCodeMoney(call, call.ready);
      bookBookingCode(call, call.ready);
      joinPaid(call, call.ready);
      return { aggregator_status: call.ready.status };
    },
  );

  route.post(
    `${path}/:charge_id/cancel`,
    {
      who,
      // Here and not in the handler, since its refusal would undo what the gateway has just said.
      prepare: async (call) => {
        const { db, params, gateway } = call;
        const charge = chargeBy(db, params.charge_id);
        if (charge.status !== 'pending') return charge;
        return noteStatus(tellAtOnce(call), charge.id, await reached(gateway.cancel(charge.charge_id)));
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
    { who: { anyone: 'The gateway signs what it says.' }, body: QrisNotice },
    (call) => {
      const { store, body, gateway, now } = call;
      if (!gateway.isGenuine(body)) refuse(403, 'signature_invalid');
      const { charge_id, status } = body;
      for (const tenantId of store.locate(qrisCharges, { charge_id })) {
        const db = store.business(tenantId);
        const publish = publishIn(call, db);
        const charge = noteStatus({ db, now, publish }, db.first(qrisCharges, { charge_id })!.id, status);
        creditCode({ db, now, publish }, charge);
        bookCodeMoney({ db, now, publish }, charge);
        bookBookingCode({ db, now, publish }, charge);
        joinPaid({ ...call, db, tenantId, publish }, charge);
        if (status !== 'refunded') continue;
        for (const { order_id } of paymentsBy(db, charge))
          changeOrder({ db, now, publish }, db.get(orders, order_id));
      }
    },
  );
});

/** One guest's code has paid for others as well: their bills are one from now on, whoever looks at them. */
function joinPaid(call: Ending, { status, order_id, other_order_ids = [] }: QrisChargeRow): void {
  const { db } = call;
  if (status !== 'settled' || !order_id) return;
  for (const id of other_order_ids) {
    const [bill, other] = [db.get(orders, order_id), db.get(orders, id)];
    // Whatever the till has named: the money has come, and a refusal would hide it.
    if ([bill, other].every(isOpen) && canAbsorb(bill, other)) absorb(call, bill, other);
  }
}

function chargeable(db: Db, orderId: string): OrderRow {
  const order = ifOpenToPay(db.get(orders, orderId));
  return takesCodes(db, order.outlet_id) ? order : refuse(422, 'midtrans_disabled');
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
