import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { HOLD_LATE_MS } from '@meradin/domain/booking/holds';
import { loyaltyValueFor } from '@meradin/domain/customers/points';
import { addAmounts } from '@meradin/domain/money/amounts';
import { liveLotCount } from '@meradin/domain/outlet/serviceFeatures';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { type Needed, NeededQuery, WhoCountsOnIt } from '@meradin/wire/outlet/openInModule';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { paidFor } from '../bills/money.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { figuresOfBills } from '../bills/workedOut.ts';
import { reservations, serviceBookings } from '../booking/rows.ts';
import { requireOwnRight } from '../core/ownRight.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { activeProgram } from '../customers/pointMoves.ts';
import { paketLots } from '../packs/rows.ts';
import { stampCardOf } from '../packs/stamps.ts';
import { businessDate, openDate } from './businessDate.ts';
import { outlets, setLeftOpen } from './outlets.ts';

const NOBODY: WhoCountsOnIt = { count: 0, unpaid_minor: 0, held_minor: 0 };

/** By module: what customers have left, booked or paid ahead there. */
const openIn: Readonly<Record<string, (db: Db, outlet: Outlet) => WhoCountsOnIt>> = {
  kartu_stempel: stampCards,
  titipan: (db, { id }) => openOrders(db, id, 'dropoff'),
  pre_order: (db, { id }) => openOrders(db, id, 'preorder'),
  paket_sesi: (db, { id }) => ({
    ...NOBODY,
    count: liveLotCount(db.list(paketLots, { outlet_id: id })),
  }),
  // Also money of those who didn't come: somebody has to decide about it on the schedule.
  booking: (db, outlet) =>
    counted(
      db,
      `SELECT COUNT(*) AS count, SUM(COALESCE(held.grand_total, 0)) AS held_minor FROM service_bookings AS booking
       LEFT JOIN orders AS held
         ON held.id = booking.dp_order_id AND held.kind = 'rental_dp' AND held.status = 'closed'
       WHERE booking.outlet_id = :outlet
         AND (held.id IS NOT NULL OR (ends_at > :now AND booking.status IN ('pending_dp', 'booked', 'arrived')))`,
      { outlet: outlet.id, now: now() },
    ),
  member_bulanan: (db, outlet) =>
    counted(
      db,
      `SELECT (SELECT COUNT(DISTINCT COALESCE(customer_id, id)) FROM memberships
                WHERE outlet_id = :outlet AND cancelled = 0 AND ends_on >= :today)
            + (SELECT COUNT(*) FROM course_enrolments
                WHERE outlet_id = :outlet AND (stop_month IS NULL OR stop_month > :today)) AS count`,
      { outlet: outlet.id, today: today(outlet) },
    ),
  antrian: (db, outlet) =>
    counted(
      db,
      `SELECT COUNT(*) AS count FROM service_queue
       WHERE outlet_id = :outlet AND (status = 'called' OR (status = 'waiting' AND business_date = :today))`,
      { outlet: outlet.id, today: openDate(outlet, now()) },
    ),
  jadwal_kelas: (db, outlet) =>
    counted(
      db,
      `SELECT COUNT(DISTINCT held.id) AS count FROM class_sessions AS held
       JOIN class_enrolments AS place ON place.class_session_id = held.id
       WHERE held.outlet_id = :outlet AND held.status = 'scheduled' AND held.ends_at > :now
         AND place.status IN ('booked', 'waitlist', 'attended')`,
      { outlet: outlet.id, now: now() },
    ),
};

const now = () => new Date().toISOString();
const today = (outlet: Outlet) => businessDate(outlet, now());

function counted(db: Db, sql: string, where: Record<string, string>): WhoCountsOnIt {
  const [found] = db.select<Partial<WhoCountsOnIt>>(sql, where);
  return { ...NOBODY, count: found?.count ?? 0, held_minor: found?.held_minor ?? 0 };
}

/** Tills count drop-offs, preorders and packages themselves: those may be open only on a till. */
const COUNTED_HERE = ['antrian', 'booking', 'member_bulanan', 'jadwal_kelas'];
setLeftOpen((db, outlet) =>
  outlet.vertical === 'service'
    ? Object.fromEntries(
        COUNTED_HERE.filter((module) => !outlet.modules?.includes(module))
          .map((module) => [module, openIn[module]!(db, outlet).count] as const)
          .filter(([, count]) => count > 0),
      )
    : {},
);

/** Who counts on what is about to be taken away. */
const countOn = {
  module: (db, outlet, id) => (Object.hasOwn(openIn, id) ? openIn[id]!(db, outlet) : NOBODY),
  unit: (db, _outlet, id) => expected(db, 'table_id', id),
  // Other outlets sell it, too.
  rental_package: (db, _outlet, id) => expected(db, 'rental_package_id', id),
  booking_hours: bookedOutside,
  points: (db) => pointsLeft(db),
} satisfies Record<Needed, (db: Db, outlet: Outlet, id: string) => WhoCountsOnIt>;

/** Which takes it away, too. */
const RIGHT = {
  module: 'settings.outlet.manage',
  unit: 'rental.config.manage',
  rental_package: 'rental.config.manage',
  booking_hours: 'settings.outlet.manage',
  points: 'settings.payment_methods.edit',
} satisfies Record<Needed, CapabilityKey>;

export const openInModuleRoutes = resource('open_in_module', (route) => {
  route.get(
    '/v1/outlets/:outlet_id/counts-on',
    {
      who: { asks: [...new Set(Object.values(RIGHT))] },
      query: NeededQuery,
      answer: WhoCountsOnIt,
    },
    (call) => {
      const { db, params, query } = call;
      requireOwnRight(call, RIGHT[query.needed]);
      return countOn[query.needed](db, db.get(outlets, params.outlet_id), query.key);
    },
  );

  // Earlier tills ask here.
  route.get(
    '/v1/outlets/:outlet_id/modules/:module/open',
    { who: { can: 'settings.outlet.manage' }, answer: WhoCountsOnIt },
    ({ db, params }) => countOn.module(db, db.get(outlets, params.outlet_id), params.module),
  );
});

const MINUTE_MS = 60_000;
const NAMED = 5;

const namesOf = (rows: readonly { contact_name: string }[]) =>
  [...new Set(rows.map(({ contact_name }) => contact_name))].slice(0, NAMED);

/** Who has booked a unit or a package, and hasn't come yet. */
function expected(db: Db, by: 'table_id' | 'rental_package_id', id: string): WhoCountsOnIt {
  const since = new Date(Date.now() - HOLD_LATE_MS).toISOString();
  const rows = db
    .list(reservations, { [by]: id, status: 'booked' }, { order: 'reserved_for' })
    .filter(({ reserved_for }) => reserved_for > since);
  return {
    ...NOBODY,
    count: rows.length,
    held_minor: addAmounts(rows.map(({ dp_paid = 0 }) => dp_paid)),
    names: namesOf(rows),
  };
}

/** Whose appointments a weekday would no longer have hours for. */
function bookedOutside(db: Db, outlet: Outlet, id: string): WhoCountsOnIt {
  const [weekday, open = 0, close = 0] = id.split('.').map(Number);
  const { utcOffsetMin } = outletClock(outlet);
  const rows = db
    .list(serviceBookings, { outlet_id: outlet.id, status: ['pending_dp', 'booked'] }, { order: 'starts_at' })
    .filter(({ starts_at, ends_at }) => {
      const start = new Date(Date.parse(starts_at) + utcOffsetMin * MINUTE_MS);
      const began = start.getUTCHours() * 60 + start.getUTCMinutes();
      const ended = began + (Date.parse(ends_at) - Date.parse(starts_at)) / MINUTE_MS;
      const isThen = (start.getUTCDay() || 7) === weekday && starts_at > now();
      return isThen && (open === close || began < open || ended > close);
    });
  const people = new Set(rows.map(({ contact_name }) => contact_name));
  return { ...NOBODY, count: people.size, names: namesOf(rows) };
}

function pointsLeft(db: Db): WhoCountsOnIt {
  const [found] = db.select<{ count: number; points: number | null }>(
    'SELECT COUNT(*) AS count, SUM(loyalty_points) AS points FROM customers WHERE loyalty_points > 0',
    {},
  );
  const rate = activeProgram(db)?.redeem_rate;
  return {
    ...NOBODY,
    count: found?.count ?? 0,
    held_minor: rate ? loyaltyValueFor(found?.points ?? 0, rate) : 0,
  };
}

function stampCards(db: Db): WhoCountsOnIt {
  const known = db.select<{ id: string }>(
    'SELECT customer_id AS id FROM stamp_moves GROUP BY customer_id HAVING SUM(stamps) > 0',
    {},
  );
  // Others have let theirs lapse.
  const count = known.filter(({ id }) => stampCardOf(db, id, now()).balance > 0).length;
  return { ...NOBODY, count };
}

function openOrders(db: Db, outlet_id: string, titipan: 'dropoff' | 'preorder'): WhoCountsOnIt {
  const open = db.list(orders, { outlet_id, titipan, status: OPEN });
  const figuresOf = figuresOfBills(db, open);
  const paid = open.map((order) => paidFor(db, order));
  return {
    count: open.length,
    unpaid_minor: addAmounts(open.map((order, at) => Math.max(0, figuresOf(order).grand_total - paid[at]!))),
    held_minor: addAmounts(paid),
  };
}
