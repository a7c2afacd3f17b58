/*
 * Answers one question for an outlet: which money has the gateway given back without a refund on
 * record? It finds closed bills with returned payments, drops those that are fully refunded, and
 * gives one row for each returned payment. Orders whose money came back twice go into a list of
 * their own. It only reads, so a row disappears once the refund is booked elsewhere.
 */
import { IdOf } from '@meradin/wire/fields';
import { GatewayReturns } from '@meradin/wire/payment/gatewayReturns';
import Type from 'typebox';
import { paymentsOf } from '../bills/money.ts';
import { orders, payments, refunds } from '../bills/rows.ts';
import { resource } from '../core/resource.ts';
import { returnedTwice } from '../preorder/returnedTwice.ts';
import { isFullyRefunded } from './refundOf.ts';

const DAY_MS = 86_400_000;
/** Nobody has to look for longer at what came back twice. */
const SHOWN_DAYS = 14;

export const gatewayReturnRoutes = resource('gateway_returns', (route) => {
  route.get(
    '/v1/payments/returns-unrecorded',
    {
      who: { everybody: 'Whoever sees it tells those who may refund.' },
      query: Type.Object({ outlet_id: IdOf('outlets') }),
      answer: GatewayReturns,
    },
    ({ db, query, now }) => {
      const twice = returnedTwice(db, query.outlet_id);
      const isTwice = new Set(twice.map(({ order_id }) => order_id));
      // The limit holds for returned_twice alone: a return without a refund stays listed however
      // old it is.
      const since = new Date(Date.parse(now) - SHOWN_DAYS * DAY_MS).toISOString();
      // DISTINCT, since a bill with two returned payments would otherwise come twice, and each
      // time with all its rows.
      const returned = db.select<{ id: string }>(
        `SELECT DISTINCT orders.id FROM payments JOIN orders ON orders.id = payments.order_id
        WHERE gateway_returned > 0 AND outlet_id = :outlet_id AND orders.status = 'closed'
          AND (kind IS NULL OR kind = 'saldo_topup')
        ORDER BY closed_at DESC`,
        { outlet_id: query.outlet_id },
      );
      const rows = returned.flatMap(({ id }) => {
        const order = db.get(orders, id);
        const { order_number, closed_at } = order;
        // isTwice was filled before the limit of days, so an older order doesn't turn up here once
        // it has left the other list.
        if (isTwice.has(id)) return [];
        // Of what is left, a tip perhaps, there is nothing to refund.
        if (isFullyRefunded(order, db.list(refunds, { order_id: id }))) return [];
        // The amount is what came back, not what was paid; payments without a return give no row.
        return paymentsOf(db.list(payments, { order_id: id })).flatMap((payment) =>
          payment.returned_minor
            ? {
                payment_id: payment.id,
                order_id: id,
                order_number,
                closed_at: closed_at!,
                amount: payment.returned_minor,
              }
            : [],
        );
      });
      return { rows, returned_twice: twice.filter(({ returned_at }) => returned_at >= since) };
    },
  );
});
