/*
 * Answers two read requests: the sales figures of a span of days beside those of an earlier span,
 * and what at the outlets needs looking at right now. The first leaves its sums to the sales
 * report helpers. The second settles the list of outlets once and hands it to the small readers
 * below, which give lists that are empty where there is nothing to tell. The short goods are read
 * once per request and shared by the totals and the part per outlet.
 */
import { computeCostCoverage } from '@meradin/domain/costing/costCoverage';
import { FORGOTTEN_MS, LATE_MS } from '@meradin/domain/kitchen/lateness';
import { MAX_DASHBOARD_DAYS } from '@meradin/domain/schedule/businessDay';
import type { Names } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import {
  DashboardAttention,
  DashboardAttentionQuery,
  DashboardFigures,
  DashboardFiguresQuery,
} from '@meradin/wire/reports/dashboard';
import type { ItemSales } from '@meradin/wire/reports/salesReports';
import type { BusinessCall } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate, dayBegan } from '../outlet/businessDate.ts';
import { moneyToReturn } from '../preorder/preorderFigures.ts';
import { isForgotten } from '../shift/forgotten.ts';
import { shiftBefore } from '../shift/priorShift.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { lastClosedShiftAt, openShiftAt, shifts } from '../shift/shiftRows.ts';
import { isUncounted, openedWith, reopenedWith } from '../shift/uncounted.ts';
import { nameIn } from '../stock/nameIn.ts';
import { type ShortGoods, shortGoodsAt } from '../stock/shortGoods.ts';
import { countsBlind } from './cash/countsBlind.ts';
import { openDrawers } from './cash/openDrawers.ts';
import { countedClose } from './countedClose.ts';
import { previousSpan } from './previousSpan.ts';
import { salesByDay, salesByHour, salesSummary } from './salesFigures.ts';
import { costsOf, earlier, outletsOf, spanOf } from './salesReports.ts';
import { bestSellers, goodsSold } from './soldGoods.ts';

const TOP_ITEMS = 5;
const STOCK_ROWS = 5;

/** The card shows what is left after refunds: none at all is no best seller. */
const isStillSold = ({ qty_sold, refunded_qty }: ItemSales) => qty_sold > refunded_qty;

export const dashboardRoutes = resource('dashboard', (route) => {
  route.get(
    '/v1/dashboard/figures',
    {
      query: DashboardFiguresQuery,
      answer: DashboardFigures,
      who: { can: 'report.dashboard.view' },
      aside: true,
    },
    (call) => {
      const { db, query, now, can } = call;
      const span = spanOf(call, query, MAX_DASHBOARD_DAYS);
      // Without this right the coverage keys are missing, and the goods of the earlier span aren't
      // even read. The answer still has its `costs`, worked out from no sales at all.
      const seesCosts = can('report.sales.view');
      const goods = goodsSold(db, span);
      const { costs } = goods;
      const before = previousSpan(span, new Date(now), query.of && true);
      return {
        summary: salesSummary(db, span),
        previous_period: earlier(db, before),
        by_day: salesByDay(db, span),
        by_hour: salesByHour(db, span),
        top_items: bestSellers({ items: goods.items.filter(isStillSold) }, TOP_ITEMS),
        ...(seesCosts && { cost_coverage: costs, previous_coverage: goodsSold(db, before).costs }),
        costs: costsOf(seesCosts ? costs : computeCostCoverage([])),
      };
    },
  );

  route.get(
    '/v1/dashboard/attention',
    {
      query: DashboardAttentionQuery,
      answer: DashboardAttention,
      who: { can: 'report.dashboard.view' },
      aside: true,
    },
    (call) => {
      const { db, query, now } = call;
      const places = outletsOf(call, query.outlet_id);
      const short = new Map(places.map((outlet) => [outlet.id, shortGoodsAt(db, outlet, now)]));
      // Lists of one outlet go through the same helper as the whole list. A single outlet would
      // only repeat the totals, so `by_outlet` is left out then.
      return {
        ...waitingAt(db, short, places, now),
        ...(places.length > 1 && {
          by_outlet: places.map((outlet) => ({
            outlet_id: outlet.id,
            outlet_name: outlet.name,
            ...waitingAt(db, short, [outlet], now),
          })),
        }),
        running: { by_channel: channelsAt(db, places), ready_seconds: readySeconds(db, places, now) },
        forgotten_shifts: places.flatMap((outlet) => forgottenShiftAt(db, outlet, now)),
        last_closes: places.flatMap((outlet) => lastCloseAt(db, outlet)),
        uncounted_drawers: places.flatMap((outlet) => uncountedDrawerAt(db, outlet, now)),
        open_drawers: drawersAt(call, places),
        preorder_returns: places.flatMap((outlet) => preorderReturnsAt(db, outlet)),
      };
    },
  );
});

type ShortAt = ReadonlyMap<string, readonly ShortGoods[]>;

const waitingAt = (db: Db, short: ShortAt, places: readonly Outlet[], now: string) => ({
  open_bills: openBillsAt(db, places),
  stock: shortagesAt(db, short, places, now),
  late_rounds: lateRoundsAt(db, places, now),
});

const idsOf = (places: readonly Outlet[]) => JSON.stringify(places.map(({ id }) => id));

/** Goods that customers have left here or ordered may take weeks, and nobody waits at a table for them. */
const IS_BILL = 'orders.titipan IS NULL';

/**
 * Gives the opening times, oldest first, so that one list tells both number and age. SQLite keeps
 * the table order of a CROSS JOIN: it goes from the outlets to their orders.
 */
const openBillsAt = (db: Db, places: readonly Outlet[]): string[] =>
  db
    .select<{ opened_at: string }>(
      `SELECT opened_at FROM json_each(:places) CROSS JOIN orders
        ON outlet_id = value AND status IN ('open', 'partial_paid') AND ${IS_BILL} ORDER BY opened_at`,
      { places: idsOf(places) },
    )
    .map(({ opened_at }) => opened_at);

/**
 * Takes the same bills as openBillsAt, so the counts add up to the length of that list. `GROUP BY
 * 1` groups by the filled-in value: bills without a type and those marked 'dine_in' share one row.
 */
const channelsAt = (db: Db, places: readonly Outlet[]): DashboardAttention['running']['by_channel'] =>
  db.select(
    `SELECT COALESCE(orders.fulfillment_type, 'dine_in') AS fulfillment_type, COUNT(*) AS count
    FROM json_each(:places) CROSS JOIN orders
      ON outlet_id = value AND status IN ('open', 'partial_paid') AND ${IS_BILL}
    GROUP BY 1 ORDER BY count DESC, 1`,
    { places: idsOf(places) },
  );

/** From the moment the kitchen got something until it was ready, on the average of today. */
function readySeconds(db: Db, places: readonly Outlet[], now: string): number | null {
  const rounds = places
    .filter(({ uses_kds }) => uses_kds)
    .map((outlet) => {
      const since = dayBegan(outlet, now);
      // An aggregate without GROUP BY gives one row even when nothing matched, with a null sum and
      // a count of 0, so `[0]!` holds. The condition on `updated_at` needs an order to be touched
      // whenever one of its lines becomes ready.
      return db.select<{ seconds: number | null; count: number }>(
        `SELECT SUM(unixepoch(line.ready_at) - unixepoch(COALESCE(line.called_at, line.batch_sent_at))) AS seconds,
          COUNT(*) AS count
        FROM orders CROSS JOIN order_items line ON line.order_id = orders.id AND line.ready_at >= :since
        WHERE orders.outlet_id = :outletId AND orders.updated_at >= :since`,
        { outletId: outlet.id, since },
      )[0]!;
    });
  const sum = (of: (round: (typeof rounds)[number]) => number) =>
    rounds.reduce((total, round) => total + of(round), 0);
  const count = sum((round) => round.count);
  // Seconds and lines are added up over the outlets before dividing, so a busy outlet weighs more:
  // 2 lines with 600 seconds and 8 with 4,000 give 4,600 / 10 = 460, not 400, the middle of 300
  // and 500.
  return count > 0 ? sum(({ seconds }) => seconds ?? 0) / count : null;
}

const PACE_DAYS = 14;
/** What was sold, used, or sent to other outlets. */
const LEAVES = `'sold', 'production_out', 'transfer_out'`;
const DAY_MS = 86_400_000;

/** How long something lasts, going by what left the shelf lately. */
function daysLeft(
  db: Db,
  outlet_id: string,
  { sizes, quantity }: ShortGoods,
  now: string,
): number | undefined {
  if (quantity <= 0) return undefined;
  const since = new Date(Date.parse(now) - PACE_DAYS * DAY_MS).toISOString();
  // Takes the sizes of the goods together. What leaves has a negative quantity, so the sum is
  // turned round. `first` is the earliest move that counted, from which the days of use are
  // measured.
  const [{ used, first }] = db.select<{ used: number | null; first: string | null }>(
    `SELECT -SUM(quantity) AS used, MIN(at) AS first FROM stock_moves
    WHERE outlet_id = :outlet_id AND item_variant_id IN (SELECT value FROM json_each(:sizes)) AND at >= :since
      AND kind IN (${LEAVES})
      -- Pieces that were sold before its unit changed say nothing of kilograms.
      AND at > COALESCE((SELECT MAX(at) FROM stock_moves WHERE outlet_id = :outlet_id AND at >= :since
        AND item_variant_id IN (SELECT value FROM json_each(:sizes))
        AND kind = 'adjustment' AND source_quantity IS NOT NULL), '')`,
    { outlet_id, sizes: JSON.stringify(sizes), since },
  ) as [{ used: number | null; first: string | null }];
  if (!used || used <= 0 || !first) return undefined;
  // A new shop has no two weeks behind it.
  const days = Math.max(1, (Date.parse(now) - Date.parse(first)) / DAY_MS);
  // With 6 left and 21 used since a first move 7 days ago, 6 / 21 * 7 gives 2 days. With 3 used in
  // the first two hours and 6 left, the floor of one day gives 2 days instead of 4 hours.
  return (quantity / used) * days;
}

/** What the stock of each of these outlets calls out or low. */
function shortagesAt(
  db: Db,
  short: ShortAt,
  places: readonly Outlet[],
  now: string,
): DashboardAttention['stock'] {
  // The goods of the outlets go into one list, lowest stock first and then by name, so that
  // negative stock leads when the list is cut.
  const found = places
    .flatMap(({ id }) => short.get(id)!.map((goods) => ({ outlet_id: id, name: nameIn(goods.names), goods })))
    .sort((a, b) => a.goods.left - b.goods.left || (a.name < b.name ? -1 : 1));
  // Counts everything found, before the cut. With 3 goods below zero, 4 at zero and 10 low, the
  // rows hold the first 3 and two of the 4.
  const count = (isOf: (left: number) => boolean) => found.filter(({ goods }) => isOf(goods.left)).length;
  return {
    negative: count((left) => left < 0),
    out: count((left) => left === 0),
    low: count((left) => left > 0),
    rows: found.slice(0, STOCK_ROWS).map(({ outlet_id, name, goods }) => {
      const { unit, sizes, left, names } = goods;
      const days_left = daysLeft(db, outlet_id, goods, now);
      return {
        outlet_id,
        item_variant_id: sizes[0]!,
        item_name: name,
        name_localized: JSON.parse(names) as Names,
        stock: left,
        ...(unit && { unit }),
        ...(days_left !== undefined && { days_left }),
      };
    }),
  };
}

/** The shift of an earlier business day, if it still runs. */
function forgottenShiftAt(db: Db, outlet: Outlet, now: string): DashboardAttention['forgotten_shifts'] {
  const shift = openShiftAt(db, outlet.id);
  if (!shift || !isForgotten(db, shift, now)) return [];
  const cashier_name = db.find(users, shift.cashier_user_id)?.display_name ?? '';
  return [{ outlet_id: outlet.id, outlet_name: outlet.name, opened_at: shift.opened_at, cashier_name }];
}

function lastCloseAt(db: Db, outlet: Outlet): DashboardAttention['last_closes'] {
  const shift = lastClosedShiftAt(db, outlet.id);
  return shift ? countedClose(db, outlet, shift) : [];
}

/** Where the next shift began with less, a count at its end doesn't tell where the rest went: that stands for the day. */
function uncountedDrawerAt(db: Db, outlet: Outlet, now: string): DashboardAttention['uncounted_drawers'] {
  const last = lastClosedShiftAt(db, outlet.id);
  // A last shift that was counted and began today may hide an uncounted one before it, so then the
  // one before is looked at. Otherwise it is the last shift itself, which drops out below if it
  // was counted.
  const isCountedToday =
    last && !isUncounted(last) && businessDate(outlet, last.opened_at) === businessDate(outlet, now);
  const shift = isCountedToday ? shiftBefore(db, outlet.id, last.opened_at) : last;
  if (!shift?.expected_cash || !isUncounted(shift)) return [];
  // An uncounted shift that should have left 500,000 stays in the list when the next one opened
  // with 300,000, and leaves it when that one opened with 500,000 or more.
  if (isCountedToday && openedWith(db, last, shift) >= shift.expected_cash) return [];
  return [
    {
      outlet_id: outlet.id,
      outlet_name: outlet.name,
      closed_at: shift.closed_at!,
      shift_id: shift.id,
      expected_minor: shift.expected_cash,
      reopened_minor: reopenedWith(db, shift),
      business_date: businessDate(outlet, shift.opened_at),
    },
  ];
}

function drawersAt(
  { db, user }: Pick<BusinessCall, 'db' | 'user'>,
  places: readonly Outlet[],
): DashboardAttention['open_drawers'] {
  const isSecret = countsBlind(user);
  // Asking for one outlet at a time ties its id and the check for blind counting to the drawer at
  // hand. Where the user counts blind, the expected sum isn't worked out, and its key is missing
  // rather than zero.
  return places.flatMap((outlet) =>
    openDrawers(db, [outlet]).map(({ id, outlet_name, cashier_name, opened_at }) => ({
      id,
      outlet_id: outlet.id,
      outlet_name,
      cashier_name,
      opened_at,
      ...(!isSecret(outlet) && { expected_minor: shiftSums(db, db.get(shifts, id)).expected_cash }),
    })),
  );
}

function preorderReturnsAt(db: Db, outlet: Outlet): DashboardAttention['preorder_returns'] {
  const to_return = moneyToReturn(db, outlet.id);
  return to_return.count > 0 ? [{ outlet_id: outlet.id, outlet_name: outlet.name, ...to_return }] : [];
}

/** So far ahead guests choose the hour at which they come for their order. */
const ORDERED_AHEAD_MS = 8 * 3_600_000;

const lateRoundsAt = (db: Db, places: readonly Outlet[], now: string): DashboardAttention['late_rounds'] => {
  // Gives the same form as strftime in the query, UTC with three decimals. The times are compared
  // as text, which follows time only while the forms agree.
  const ago = (ms: number) => new Date(Date.parse(now) - ms).toISOString();
  // Lines of an order with the same moment make one row. An order for later gets the moment
  // LATE_MS before its hour: if that were 15 minutes, one sent at 12:00 for 18:00 would count as
  // sent at 17:45 and be late from 18:00. Closed orders stay in, since a bill can be paid while
  // the kitchen still works. `ordered` reaches back further than `forgotten`, or an order
  // untouched since it was placed would be missed at its hour.
  return db.select(
    `SELECT tables.code AS table_code, orders.order_number,
      -- What was ordered for a later hour is late at that hour.
      MAX(COALESCE(line.called_at, line.batch_sent_at),
        COALESCE(strftime('%Y-%m-%dT%H:%M:%fZ', orders.wanted_at, '-' || :lateSeconds || ' seconds'), '')) AS sent_at
    FROM json_each(:places) CROSS JOIN orders
        ON orders.outlet_id = value AND orders.updated_at >= :ordered
          AND orders.status IN ('open', 'partial_paid', 'closed')
      CROSS JOIN order_items line ON line.order_id = orders.id AND line.kitchen_state IN ('pending', 'preparing')
      LEFT JOIN floor_tables tables ON tables.id = orders.table_id
    GROUP BY orders.id, sent_at HAVING sent_at > :forgotten AND sent_at <= :late ORDER BY sent_at`,
    {
      places: idsOf(places.filter(({ uses_kds }) => uses_kds)),
      late: ago(LATE_MS),
      forgotten: ago(FORGOTTEN_MS),
      ordered: ago(FORGOTTEN_MS + ORDERED_AHEAD_MS),
      lateSeconds: LATE_MS / 1000,
    },
  );
};
