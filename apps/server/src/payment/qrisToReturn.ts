import { Id } from '@meradin/wire/fields';
import { type QrisToReturn, QrisToReturnAnswer } from '@meradin/wire/payment/qrisToReturn';
import Type from 'typebox';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';

/** Afterwards the guest has asked for it, or never will. */
const DAYS = 30;
const DAY_MS = 86_400_000;

export const qrisToReturnRoutes = resource('qris_to_return', (route) => {
  route.get(
    '/v1/payments/qris-to-return',
    {
      who: { everybody: 'Guests ask whoever stands at the till.' },
      query: Type.Object({ outlet_id: Id }),
      answer: QrisToReturnAnswer,
    },
    ({ db, query, now }) => ({
      rows: db.select<QrisToReturn>(
        `SELECT orders.id AS order_id, order_number, SUM(charge.amount - booked) AS amount,
          MAX(charge.created_at) AS charged_at
        FROM qris_charges charge JOIN orders ON orders.id = charge.order_id
        WHERE charge.created_at > :since AND charge.status = 'settled' AND charge.amount > booked
          AND outlet_id = :outlet AND orders.status NOT IN ('open', 'partial_paid')
        GROUP BY orders.id ORDER BY charged_at DESC`,
        {
          outlet: db.get(outlets, query.outlet_id).id,
          since: new Date(Date.parse(now) - DAYS * DAY_MS).toISOString(),
        },
      ),
    }),
  );
});
