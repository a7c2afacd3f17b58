import {
  CustomerPackages,
  PackagesQuery,
  PackagesSync,
  PackagesSyncQuery,
  PaketAttention,
} from '@meradin/wire/packs/packages';
import { orderItems, orders } from '../bills/rows.ts';
import { resource } from '../core/resource.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { lotsShown } from './lots.ts';
import { moneyLeft, wayBack } from './refundSale.ts';
import { paketLedger, paketLots, paketMatters } from './rows.ts';

const who = { can: 'sales.order.create' } as const;
const KEPT_LOTS = 200;
/** Of packages of other outlets that have ended: so long somebody asks for more time. */
const OTHERS_KEPT_MS = 14 * 86_400_000;

export const packageRoutes = resource('packages', (route) => {
  route.get('/v1/customers/:customer_id/packages', { who, answer: CustomerPackages }, (call) => {
    const { db, params, now } = call;
    const { id: customer_id } = db.get(customers, params.customer_id);
    const lots = db.list(paketLots, { customer_id }, { order: '-sold_at', limit: KEPT_LOTS });
    const ledger = db.list(paketLedger, { lot_id: lots.map(({ id }) => id) }, { order: '-at' });
    const lineOf = lookUp(db, orderItems, lots, ({ order_item_id }) => order_item_id);
    return {
      lots: lotsShown(db, lots, now).map((lot, at) => {
        const line = lot.kind === 'purchase' ? lineOf(lots[at]!.order_item_id) : undefined;
        if (!line || lot.status !== 'active') return lot;
        const { net, tax } = moneyLeft(db, lots[at]!, line);
        const refund_way = wayBack(call, db.get(orders, line.order_id), net + tax);
        return { ...lot, refund_minor: net + tax, refund_way };
      }),
      ledger: ledger.map(
        ({ id, lot_id, kind, sessions, value_minor, content_item_id, reason, at, ...by }) => ({
          id,
          lot_id,
          kind,
          sessions,
          value_minor,
          content_item_id,
          reason,
          at,
          order_number: db.find(orders, by.order_id)?.order_number,
          other_name: db.find(customers, by.other_customer_id)?.name,
        }),
      ),
    };
  });

  route.get(
    '/v1/packages/sync',
    { who, query: PackagesSyncQuery, answer: PackagesSync },
    ({ db, now, query: { outlet, since = 0 } }) => {
      const { id } = db.get(outlets, outlet);
      // What has ended matters to tills only as a change of what they know. The rest may be used at any outlet.
      const rows = db.where(
        paketLots,
        `seq > :since AND (:since > 0 OR (status = 'active'
           AND (outlet_id = :outlet OR expires_at IS NULL OR expires_at >= :lately)))
         ORDER BY seq`,
        { since, outlet: id, lately: new Date(Date.parse(now) - OTHERS_KEPT_MS).toISOString() },
      );
      const [latest] = db.select<{ seq: number | null }>('SELECT MAX(seq) AS seq FROM paket_lots');
      return { lots: lotsShown(db, rows, now), seq: latest?.seq ?? 0 };
    },
  );

  route.get(
    '/v1/packages/attention',
    { who, query: PackagesQuery, answer: PaketAttention },
    ({ db, query }) => {
      const { id: outlet_id } = db.get(outlets, query.outlet);
      const unowned = db.list(paketLots, { outlet_id, customer_id: null, status: 'active' });
      const matters = db.list(paketMatters, { outlet_id, settled_at: null });
      const numberOf = (order: string | null) => db.find(orders, order)?.order_number;
      const userOf = (lotId: string | null, orderId: string | null) => {
        const id = lotId ? db.get(paketLots, lotId).customer_id : db.find(orders, orderId)?.customer_id;
        const customer = db.find(customers, id);
        return customer && { customer_id: customer.id, customer_name: customer.name };
      };
      return {
        items: [
          ...unowned.map(({ id, order_id }) => ({
            kind: 'no_owner' as const,
            ref: id,
            lot_id: id,
            order_number: numberOf(order_id),
          })),
          ...matters.map(({ id, kind, lot_id, item_id, order_id }) => ({
            kind,
            ref: id,
            lot_id,
            item_id,
            order_number: numberOf(order_id),
            ...userOf(lot_id, order_id),
          })),
        ],
      };
    },
  );
});
