import { daysBetween, MAX_REPORT_DAYS } from '@meradin/domain/schedule/businessDay';
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import {
  type PersonSums,
  type StaffLine,
  type StaffSummary,
  StaffSummaryQuery,
  StaffSummaryReport,
} from '@meradin/wire/service/staffSums';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { commissionRates, commissionSettings, type EarningRow } from './commissionRows.ts';
import { serviceStaff } from './serviceStaff.ts';

export const staffSummaryRoutes = resource('staff_summary', (route) => {
  route.get(
    '/v1/reports/staff-summary',
    {
      who: { canWithPin: 'report.sales.view' },
      query: StaffSummaryQuery,
      answer: StaffSummaryReport,
      aside: true,
    },
    ({ db, query, can }) => {
      const { outlet_id, from, to, detail } = query;
      db.get(outlets, outlet_id);
      if (to < from) refuse(422, 'window_invalid');
      if (daysBetween(from, to) > MAX_REPORT_DAYS) refuse(422, 'window_too_large');
      const showsCommission = can('service.commission.view');
      const summary = staffSums(db, outlet_id, { from, to }, showsCommission);
      const lines = detail && staffLines(db, outlet_id, { from, to }, showsCommission);
      return { ...summary, ...(lines && { lines }) };
    },
  );
});

export interface Days {
  from: string;
  to: string;
}

type Sum = Pick<
  EarningRow,
  'staff_id' | 'kind' | 'role' | 'name' | 'quantity' | 'amount' | 'commission' | 'tip'
> & {
  lines: number;
};

const SUMS = `SELECT staff_id, kind, role, name, COUNT(*) AS lines, SUM(quantity) AS quantity,
    SUM(amount) AS amount, SUM(commission) AS commission, SUM(tip) AS tip
  FROM staff_earnings`;
const GROUPED = 'GROUP BY staff_id, kind, role, name ORDER BY amount DESC';

/** What everybody at an outlet did and earned on some days. */
export const staffSums = (db: Db, outlet: string, { from, to }: Days, showsCommission = true): StaffSummary =>
  summed(
    db,
    outlet,
    db.select<Sum>(
      `${SUMS} WHERE outlet_id = :outlet AND business_date >= :from AND business_date <= :to ${GROUPED}`,
      { outlet, from, to },
    ),
    showsCommission,
  );

/** The same for the sales of a shift, until its drawer was counted. */
export const staffSumsOfShift = (
  db: Db,
  { id, outlet_id }: { id: string; outlet_id: string },
  until: string | null,
): StaffSummary =>
  summed(
    db,
    outlet_id,
    db.select<Sum>(
      `${SUMS}
      WHERE order_id IN (SELECT id FROM orders WHERE sold_shift_id = :shift AND closed_at <= :until) ${GROUPED}`,
      { shift: id, until: until ?? '9999' },
    ),
    true,
  );

/** For whoever may not see what others earn. */
export const withoutCommission = (summary: StaffSummary): StaffSummary => ({
  ...summary,
  people: summary.people.map(({ commission: _own, ...person }) => ({
    ...person,
    work: person.work.map(({ commission: _earned, ...work }) => work),
  })),
  commission: { ...summary.commission, shown: false },
});

function summed(db: Db, outlet_id: string, sums: readonly Sum[], shown: boolean): StaffSummary {
  const staff = db.list(serviceStaff, { outlet_id });
  const names = shortNamesOf(staff);
  const people = staff.flatMap(({ id }): PersonSums[] => {
    const own = sums.filter((sum) => sum.staff_id === id);
    if (own.length === 0) return [];
    const total = (pick: (sum: Sum) => number) => own.reduce((all, sum) => all + pick(sum), 0);
    const count = (kind: string) => total((sum) => (sum.kind === kind ? sum.quantity : 0));
    return [
      {
        id,
        name: names.get(id)!,
        services: count('service'),
        goods: count('goods'),
        // Helpers are paid for their help, but the sale is that of the main one.
        sales_minor: total((sum) => (sum.role === 'asisten' || sum.role === 'tip' ? 0 : sum.amount)),
        ...(shown && { commission: total((sum) => sum.commission) }),
        tips: total((sum) => sum.tip),
        paket_sold: count('paket') || undefined,
        member_sold: count('member') || undefined,
        work: own
          .filter(({ kind }) => kind !== 'tip')
          .map(({ name, kind, quantity, commission }) => ({
            name,
            kind,
            count: quantity,
            ...(shown && { commission }),
          })),
      },
    ];
  });
  const nobodys = sums.filter(({ staff_id }) => staff_id === null);
  const of = (isTip: boolean) => nobodys.filter(({ role }) => (role === 'tip') === isTip);
  const sumOf = (some: readonly Sum[], field: 'amount' | 'lines') =>
    some.reduce((all, sum) => all + sum[field], 0);
  const rulesOf = { outlet_id };
  return {
    people: people.sort((one, other) => other.sales_minor - one.sales_minor),
    unassigned: { lines: sumOf(of(false), 'lines'), total: sumOf(of(false), 'amount') },
    unassigned_tips: { count: sumOf(of(true), 'lines'), total: sumOf(of(true), 'amount') },
    commission: {
      shown,
      configured:
        db.first(commissionSettings, rulesOf) !== undefined ||
        db.first(commissionRates, rulesOf) !== undefined,
    },
  };
}

/** Line by line, the latest first. */
function staffLines(db: Db, outlet: string, { from, to }: Days, shown: boolean): StaffLine[] {
  const names = shortNamesOf(db.list(serviceStaff, { outlet_id: outlet }));
  const rows = db.select<EarningRow & { order_number: string; closed_at: string }>(
    `SELECT staff_earnings.*, order_number, closed_at FROM staff_earnings JOIN orders ON orders.id = order_id
    WHERE staff_earnings.outlet_id = :outlet AND business_date >= :from AND business_date <= :to
    ORDER BY closed_at DESC, order_id, order_item_id, role = 'asisten'`,
    { outlet, from, to },
  );
  const lines = new Map<string, StaffLine>();
  for (const row of rows) {
    const key = `${row.order_id} ${row.order_item_id}`;
    const line = lines.get(key) ?? {
      order_id: row.order_id,
      order_item_id: row.order_item_id,
      order_number: row.order_number,
      closed_at: row.closed_at,
      name: row.name,
      kind: row.kind,
      qty: row.quantity,
      amount: row.amount,
      people: [],
    };
    lines.set(key, line);
    if (!row.staff_id) continue;
    line.people.push({
      staff_id: row.staff_id,
      name: names.get(row.staff_id) ?? '',
      kind: row.role === 'asisten' ? 'asisten' : 'utama',
      ...(shown && row.kind !== 'tip' && { commission: row.commission }),
    });
  }
  return [...lines.values()];
}
