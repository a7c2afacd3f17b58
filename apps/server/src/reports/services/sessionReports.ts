import { addDays, businessDayStart, daysBetween, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { SalesReportQuery } from '@meradin/wire/reports/salesReports';
import {
  ClassReport,
  MemberFigures,
  type MemberSales,
  type PackFigures,
  PackFlags,
  PackReport,
  ReviewPackFlag,
} from '@meradin/wire/reports/sessionReports';
import { orders } from '../../bills/rows.ts';
import type { Trade } from '../../bills/trade.ts';
import { classFigures, type HeldClass, heldClasses } from '../../classes/classFigures.ts';
import type { BusinessCall } from '../../core/call.ts';
import { groups } from '../../core/groups.ts';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { customers } from '../../customers/rows.ts';
import { memberFigures } from '../../membership/memberFigures.ts';
import { packFigures } from '../../packs/packFigures.ts';
import { paketFlags, paketLots } from '../../packs/rows.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import { permit } from '../../session/approvals.ts';
import { outletsOf } from '../salesReports.ts';
import { selectSold } from '../soldWithin.ts';

/** Three whole months. */
const MAX_DAYS = 93;

const asked = { who: { can: 'report.sales.view' }, aside: true, query: SalesReportQuery } as const;

export const sessionReportRoutes = resource('session_reports', (route) => {
  route.get('/v1/reports/members', { ...asked, answer: MemberFigures }, (call) => {
    const found = tradesOf(call).map((trade) => memberFigures(call.db, trade));
    const sum = (of: (one: MemberFigures) => number) => found.reduce((all, one) => all + of(one), 0);
    return {
      sales: added<MemberSales>(
        found.flatMap(({ sales }) => sales),
        ({ item_id, kind }) => `${item_id} ${kind}`,
      ),
      checkins: sum(({ checkins }) => checkins),
      visitors: sum(({ visitors }) => visitors),
      spp: {
        months: sum(({ spp }) => spp.months),
        amount_minor: sum(({ spp }) => spp.amount_minor),
        late_fee_minor: sum(({ spp }) => spp.late_fee_minor),
      },
    };
  });

  route.get('/v1/reports/kelas', { ...asked, answer: ClassReport }, (call) => {
    const classes = tradesOf(call).flatMap((trade) => heldClasses(call.db, trade));
    const staff = new Map(call.db.list(serviceStaff).map(({ id, name, nickname }) => [id, nickname || name]));
    const by = (nameOf: (one: HeldClass) => string) =>
      groups(classes, nameOf).map(([name, own]) => classFigures(name, own));
    return {
      totals: classFigures('', classes),
      by_template: by(({ name }) => name),
      by_instructor: by(({ instructor_staff_id: id }) => (id && staff.get(id)) || ''),
    };
  });

  route.get('/v1/reports/paket-sesi', { ...asked, answer: PackReport }, (call) => ({
    packages: added<PackFigures>(
      tradesOf(call).flatMap((trade) => packFigures(call.db, trade)),
      ({ item_id, name }) => `${item_id} ${name}`,
    ),
  }));

  route.get('/v1/reports/paket-sesi/flags', { ...asked, answer: PackFlags }, (call) => {
    const { db } = call;
    const flags = spansOf(call)
      .flatMap(({ outlet, from, until }) =>
        db.where(paketFlags, 'outlet_id = :outlet AND at >= :from AND at < :until', {
          outlet: outlet.id,
          from,
          until,
        }),
      )
      .sort((one, other) => other.at.localeCompare(one.at));
    return {
      flags: flags.map(({ id, flag, at, lot_id, order_id, outlet_id, reviewed_at }) => {
        const lot = db.find(paketLots, lot_id);
        const order = db.find(orders, order_id);
        const customer = db.find(customers, order?.customer_id);
        return {
          id,
          flag,
          at,
          order_id,
          outlet_id,
          reviewed_at,
          order_opened_at: order?.opened_at ?? null,
          package_name: lot?.package_name ?? '',
          customer_name: customer?.name ?? '',
          order_number: order?.order_number ?? '',
        };
      }),
    };
  });

  route.post(
    '/v1/reports/paket-sesi/flags/:paket_flag_id/reviewed',
    { who: { asks: 'paket.lot.adjust' }, body: ReviewPackFlag },
    (call) => {
      const { db, params, now } = call;
      const { id, reviewed_at } = db.get(paketFlags, params.paket_flag_id);
      permit(call, { capability: 'paket.lot.adjust', subject: id });
      if (!reviewed_at) db.update(paketFlags, id, { reviewed_at: now });
    },
  );
});

interface Span {
  outlet: Outlet;
  from: string;
  until: string;
}

/** The days that are asked for, by each outlet's own clock. What is still to come isn't in them. */
function spansOf(call: BusinessCall & { query: SalesReportQuery }): Span[] {
  const { from, to, outlet_id } = call.query;
  if (from > to) refuse(422, 'window_invalid');
  if (daysBetween(from, to) > MAX_DAYS) refuse(422, 'window_too_large');
  return outletsOf(call, outlet_id).map((outlet) => {
    const clock = outletClock(outlet);
    const end = businessDayStart(addDays(to, 1), clock).toISOString();
    return {
      outlet,
      from: businessDayStart(from, clock).toISOString(),
      until: [end, call.now].sort()[0]!,
    };
  });
}

function tradesOf(call: BusinessCall & { query: SalesReportQuery }): Trade[] {
  const { from: first, to } = call.query;
  return spansOf(call).map(({ outlet, from, until }) => ({
    outletId: outlet.id,
    from,
    until,
    orderIds: selectSold<{ id: string }>(
      call.db,
      { outlets: [outlet], from: first, to },
      'SELECT id FROM sold',
    ).map(({ id }) => id),
  }));
}

/** The rows of several outlets, each thing once. */
function added<Row extends object>(rows: readonly Row[], keyOf: (row: Row) => string): Row[] {
  const sums = new Map<string, Row>();
  for (const row of rows) {
    const known = sums.get(keyOf(row));
    const sum = Object.entries(row).map(([field, value]) => {
      const before = known?.[field as keyof Row];
      return [field, typeof value === 'number' && typeof before === 'number' ? before + value : value];
    });
    sums.set(keyOf(row), Object.fromEntries(sum));
  }
  return [...sums.values()];
}
