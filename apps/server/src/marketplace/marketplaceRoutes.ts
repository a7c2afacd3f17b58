/*
 * Serves the marketplace pages of a till: a cheap count, the inbox, the pick list, and returned
 * parcels with what became of their goods. Reading is handed on to functions that take the
 * database and the outlet, while the outcome of a return is checked and written here. That route
 * makes all its checks before its first write, then books the stock, adds to the counts on the
 * lines and tells the outlet's listeners.
 */
import { IdOf } from '@meradin/wire/fields';
import {
  MarketplaceCount,
  MarketplaceInbox,
  PickList,
  type ReturnedUnits,
  ReturnOutcome,
  ReturnTask,
} from '@meradin/wire/marketplace/marketplaceOrders';
import Type from 'typebox';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { bringBack } from './hearOfOrder.ts';
import { inboxOf } from './inbox.ts';
import { pickListOf } from './pickList.ts';
import { type ReadLine, readOrders } from './readOrders.ts';
import { returnTask, unsaid } from './returnTask.ts';
import { marketplaceClaims, marketplaceLines, marketplaceOrders, marketplaceShops } from './rows.ts';

const who: Callers = { can: 'marketplace.orders.process' };
const OutletQuery = Type.Object({ outlet_id: IdOf('outlets') });
const PickQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  order_ids: Type.Optional(Type.String({ maxLength: 20_000, names: null })),
});

export const marketplaceRoutes = resource('marketplace', (route) => {
  route.get(
    '/v1/marketplace/orders/count',
    { who, query: OutletQuery, answer: MarketplaceCount },
    ({ db, query }) => countOf(db, query.outlet_id),
  );

  route.get('/v1/marketplace/orders', { who, query: OutletQuery, answer: MarketplaceInbox }, (call) =>
    inboxOf(call.db, call.query.outlet_id, call.now),
  );

  // The ids come as one comma-separated text. Empty pieces are dropped, and if none remain the
  // list covers every waiting order.
  route.get('/v1/marketplace/picklist', { who, query: PickQuery, answer: PickList }, ({ db, query, now }) =>
    pickListOf(db, query.outlet_id, now, query.order_ids?.split(',').filter(Boolean) ?? []),
  );

  route.get(
    '/v1/marketplace/returns/:marketplace_order_id',
    { who, answer: ReturnTask },
    ({ db, params }) => {
      const { order, lines } = returnedOrder(db, params.marketplace_order_id);
      return returnTask(db, order, lines);
    },
  );

  route.post(
    '/v1/marketplace/returns/:marketplace_order_id/outcome',
    { who, body: ReturnOutcome },
    (call) => {
      const { db, params, body, user, publish } = call;
      const { order, lines } = returnedOrder(db, params.marketplace_order_id);
      // Another till may have been faster.
      if (lines.some(({ id, returned }) => !isSame(body.expected_recorded[id], returned)))
        refuse(409, 'marketplace_return_outcome_changed');
      // Lines with nothing filled in are left out, so a till may send zeros for those it has no
      // news about.
      const chosen = Object.entries(body.lines).filter(([, units]) => totalOf(units) > 0);
      // An id that belongs to no line of this order is refused here, which keeps an outcome from
      // reaching the goods of another order.
      const lineOf = (id: string): ReadLine =>
        lines.find((line) => line.id === id) ?? refuse(422, 'marketplace_return_outcome_invalid');
      // Each line may account for no more than is still unsaid: with 2 units open, 1 good and 1
      // damaged pass, but 2 good and 1 damaged don't. An outcome without any units is refused as
      // well.
      if (chosen.length === 0 || chosen.some(([id, units]) => totalOf(units) > unsaid(lineOf(id))))
        refuse(422, 'marketplace_return_outcome_invalid');
      for (const [id, units] of chosen) {
        const line = lineOf(id);
        bringBack(call, order, line, units);
        // Counts are added to what was recorded before, so a return can be settled in several
        // goes: 1 good now and 1 damaged later end as one of each.
        db.update(marketplaceLines, id, { returned: together(line.returned, units) });
      }
      const case_no = body.claim_case_no.trim();
      // A blank case number records no claim.
      if (case_no) {
        db.insert(marketplaceClaims, { marketplace_order_id: order.id, case_no, user_id: user.id });
      }
      db.update(marketplaceOrders, order.id, {});
      publish(order.outlet_id, { kind: 'marketplace_orders_changed' });
      publish(order.outlet_id, { kind: 'stock_changed' });
    },
  );
});

/** Every till asks all the time, so SQLite counts. */
function countOf(db: Db, outlet: string): MarketplaceCount {
  // SUM over no rows is NULL in SQL, and COALESCE turns that into 0 for an outlet where nothing
  // waits.
  const [sums] = db.select<{ to_pack: number; packer: number }>(
    `SELECT COUNT(*) AS to_pack, COALESCE(SUM(cancel_requested), 0) AS packer FROM marketplace_orders
    WHERE outlet_id = :outlet AND status = 'to_pack'`,
    { outlet },
  );
  // An aggregate without GROUP BY gives one row even when nothing matches, so the row is there.
  const { to_pack, packer } = sums!;
  // Whatever somebody has to answer waits to be packed, too.
  return { count: to_pack, packer, to_pack, shops: db.list(marketplaceShops, { outlet_id: outlet }).length };
}

function returnedOrder(db: Db, id: string) {
  const order = db.find(marketplaceOrders, id);
  // An unknown id and an order that hasn't been returned get the same answer.
  if (order?.status !== 'returned') return refuse(404, 'marketplace_return_not_found');
  return { order, lines: readOrders(db, [order]).linesOf(order) };
}

const totalOf = ({ good, damaged, not_returned }: ReturnedUnits) => good + damaged + not_returned;

/**
 * A line that the till left out is undefined and fails at the first comparison, before the others
 * read from it. It therefore counts as changed, and a till has to send its expectation for all
 * lines of the order.
 */
const isSame = (one: ReturnedUnits | undefined, other: ReturnedUnits) =>
  one?.good === other.good && one.damaged === other.damaged && one.not_returned === other.not_returned;

const together = (one: ReturnedUnits, other: ReturnedUnits): ReturnedUnits => ({
  good: one.good + other.good,
  damaged: one.damaged + other.damaged,
  not_returned: one.not_returned + other.not_returned,
});
