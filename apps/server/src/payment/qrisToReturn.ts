/*
 * Lists settled QRIS money that bills no longer open didn't take, and records that it went back.
 * The GET adds it up bill by bill for one outlet, and the POST marks a bill's codes with
 * `given_back_at`, which drops them from that list. `charged_at` ties the two: the list gives the
 * newest code's `created_at`, and the POST leaves alone codes made after the time in its body.
 */
import { IdOf } from '@meradin/wire/fields';
import { QrisGivenBack, type QrisToReturn, QrisToReturnAnswer } from '@meradin/wire/payment/qrisToReturn';
import Type from 'typebox';
import { isOpen } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { qrisCharges, unbookedQris } from './qrisCharges.ts';

/** It stays theirs, and no guest asks for it after a year. */
const DAYS = 366;
const DAY_MS = 86_400_000;

export const qrisToReturnRoutes = resource('qris_to_return', (route) => {
  // A code counts only with what is left of it: of 50000 with 30000 booked, 20000 is listed. Codes
  // without an order fall out by the join.
  route.get(
    '/v1/payments/qris-to-return',
    {
      who: { everybody: 'Guests ask whoever stands at the till.' },
      query: Type.Object({ outlet_id: IdOf('outlets') }),
      answer: QrisToReturnAnswer,
    },
    ({ db, query, now }) => ({
      rows: db.select<QrisToReturn>(
        `SELECT orders.id AS order_id, order_number, SUM(charge.amount - booked) AS amount,
          MAX(charge.created_at) AS charged_at
        FROM qris_charges charge JOIN orders ON orders.id = charge.order_id
        WHERE charge.created_at > :since AND charge.status = 'settled' AND charge.amount > booked
          AND given_back_at IS NULL AND outlet_id = :outlet AND orders.status NOT IN ('open', 'partial_paid')
        GROUP BY orders.id ORDER BY charged_at DESC`,
        {
          outlet: db.get(outlets, query.outlet_id).id,
          since: new Date(Date.parse(now) - DAYS * DAY_MS).toISOString(),
        },
      ),
    }),
  );
  route.post(
    '/v1/payments/qris-to-return/:order_id/done',
    { who: { asks: 'sale.refund' }, tells: 'qris_to_return_changed', body: QrisGivenBack },
    (call) => {
      const { db, params, body, user, now } = call;
      const order_id = params.order_id;
      const approval = permit(call, { capability: 'sale.refund', subject: order_id });
      // Else the bill itself still takes it.
      if (isOpen(db.get(orders, order_id))) return;
      // What has come since is money that nobody has seen.
      const given = db
        .list(qrisCharges, { order_id, status: 'settled' })
        .filter((row) => unbookedQris([row]) > 0 && row.created_at <= body.charged_at);
      // A repeated request ends here, since marked codes count as 0, and so leaves no second audit
      // entry.
      if (given.length === 0) return;
      for (const { id } of given) db.update(qrisCharges, id, { given_back_at: now });
      // Summed from the rows listed before the update: read afresh, they would carry
      // `given_back_at` and add up to 0.
      const details = { amount: unbookedQris(given) };
      recordAudit(db, {
        event_type: 'qris_payment_refunded',
        order_id,
        actor_user_id: user.id,
        approver_user_id: approval?.approver.id,
        details,
      });
    },
  );
});
