import { addAmounts } from '@meradin/domain/money/amounts';
import { liveLotCount } from '@meradin/domain/outlet/serviceFeatures';
import { OpenInModule } from '@meradin/wire/outlet/openInModule';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { paidFor } from '../bills/money.ts';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import { figuresOfBills } from '../bills/workedOut.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { paketLots } from '../packs/rows.ts';
import { businessDate, openDate } from './businessDate.ts';
import { outlets, setLeftOpen } from './outlets.ts';

const NOTHING: OpenInModule = { count: 0, unpaid_minor: 0, held_minor: 0 };

/** By module: what customers have left, booked or paid ahead there. */
const openIn: Readonly<Record<string, (db: Db, outlet: Outlet) => OpenInModule>> = {
  titipan: (db, { id }) => openOrders(db, id, 'dropoff'),
  pre_order: (db, { id }) => openOrders(db, id, 'preorder'),
  paket_sesi: (db, { id }) => ({
    ...NOTHING,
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

function counted(db: Db, sql: string, where: Record<string, string>): OpenInModule {
  const [found] = db.select<Partial<OpenInModule>>(sql, where);
  return { ...NOTHING, count: found?.count ?? 0, held_minor: found?.held_minor ?? 0 };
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

export const openInModuleRoutes = resource('open_in_module', (route) => {
  route.get(
    '/v1/outlets/:outlet_id/modules/:module/open',
    { who: { can: 'settings.outlet.manage' }, answer: OpenInModule },
    ({ db, params }) => openIn[params.module]?.(db, db.get(outlets, params.outlet_id)) ?? NOTHING,
  );
});

function openOrders(db: Db, outlet_id: string, titipan: 'dropoff' | 'preorder'): OpenInModule {
  const open = db.list(orders, { outlet_id, titipan, status: OPEN });
  const figuresOf = figuresOfBills(db, open);
  const paid = open.map((order) => paidFor(db, order));
  return {
    count: open.length,
    unpaid_minor: addAmounts(open.map((order, at) => Math.max(0, figuresOf(order).grand_total - paid[at]!))),
    held_minor: addAmounts(paid),
  };
}
