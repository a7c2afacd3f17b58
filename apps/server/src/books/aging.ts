import { addAmounts } from '@meradin/domain/money/amounts';
import {
  businessDayShiftMs,
  businessToday,
  daysBetween,
  outletClock,
} from '@meradin/domain/schedule/businessDay';
import {
  AGES,
  type Age,
  ApAgingReport,
  type ApAgingRow,
  ArAgingReport,
  type ArAgingRow,
  type UnlinkedDebt,
  UnlinkedDebts,
} from '@meradin/wire/books/aging';
import { AsOfQuery } from '@meradin/wire/books/books';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import { groups } from '../core/groups.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { owedChanges } from '../reports/owedGoods.ts';
import { outletsOf } from '../reports/salesReports.ts';
import { suppliers } from '../stock/suppliers.ts';
import { sinceEver } from './statements.ts';

const who = { can: 'report.accounting.view' } as const;

export const agingRoutes = resource('aging', (route) => {
  route.get(
    '/v1/customers/debts/aging',
    { who, query: AsOfQuery, answer: ArAgingReport, aside: true },
    (call) => receivables(call.db, outletsOf(call), call.query.as_of),
  );
  route.get('/v1/customers/debts/unlinked', { who, answer: UnlinkedDebts, aside: true }, (call) => ({
    orders: unlinkedDebts(call.db, outletsOf(call)),
  }));
  route.get(
    '/v1/purchasing/payables/aging',
    { who, query: AsOfQuery, answer: ApAgingReport, aside: true },
    (call) => payables(call.db, outletsOf(call), call.query.as_of),
  );
});

interface Owed {
  /** Whom, or by whom. */
  id: string;
  /** Since when. */
  day: string;
  amount: number;
}

type InBuckets<Prefix extends string> = Record<`${Prefix}_${Age}_minor`, number>;

function ageOf(day: string, as_of: string): Age {
  const days = day >= as_of ? 0 : daysBetween(day, as_of) - 1;
  return days <= 30 ? '0_30' : days <= 60 ? '31_60' : days <= 90 ? '61_90' : '90_plus';
}

const inBuckets = <Prefix extends string>(prefix: Prefix, owed: readonly Owed[], as_of: string) =>
  Object.fromEntries(
    AGES.map((age) => [
      `${prefix}_${age}_minor`,
      addAmounts(owed.filter(({ day }) => ageOf(day, as_of) === age).map(({ amount }) => amount)),
    ]),
  ) as InBuckets<Prefix>;

const sumOf = (owed: readonly Owed[]) => addAmounts(owed.map(({ amount }) => amount));

const firstDay = (owed: readonly Owed[]) => owed.map(({ day }) => day).sort()[0]!;

/** What was paid after that day was still owed on it. */
function receivables(db: Db, outlets: readonly Outlet[], as_of: string): ArAgingReport {
  const clocks = new Map(outlets.map((outlet) => [outlet.id, outletClock(outlet)]));
  const dayOf = (outlet: string, at: string) => businessToday(Date.parse(at), clocks.get(outlet)!);
  const later = new Map<string, number>();
  for (const paid of db.select<{ debt_id: string; outlet_id: string; at: string; amount: number }>(
    `SELECT p.debt_id, d.outlet_id, p.created_at AS at, p.amount_minor AS amount
    FROM debt_payments p JOIN debts d ON d.id = p.debt_id JOIN orders o ON o.id = p.order_id
    WHERE o.status <> 'voided' AND p.created_at >= :as_of`,
    { as_of },
  )) {
    if (clocks.has(paid.outlet_id) && dayOf(paid.outlet_id, paid.at) > as_of)
      later.set(paid.debt_id, (later.get(paid.debt_id) ?? 0) + paid.amount);
  }
  const debts = db.select<{ id: string; customer_id: string; outlet_id: string; at: string; left: number }>(
    `SELECT d.id, d.customer_id, d.outlet_id, COALESCE(o.closed_at, d.created_at) AS at,
      d.amount_minor - d.paid_minor AS left
    FROM debts d LEFT JOIN orders o ON o.id = d.source_order_id`,
  );
  const owed = debts.flatMap(({ id, customer_id, outlet_id, at, left }): Owed[] => {
    if (!clocks.has(outlet_id)) return [];
    const day = dayOf(outlet_id, at);
    const amount = left + (later.get(id) ?? 0);
    return amount > 0 && day <= as_of ? [{ id: customer_id, day, amount }] : [];
  });
  const rows = groups(owed, ({ id }) => id).map(([customer_id, own]): ArAgingRow => {
    const { name = '', phone } = db.find(customers, customer_id) ?? {};
    return {
      customer_id,
      customer_name: name,
      oldest_on: firstDay(own),
      ...(phone && { customer_phone: phone }),
      ...inBuckets('bucket', own, as_of),
      total_outstanding_minor: sumOf(own),
    };
  });
  const goods = unpaidGoods(db, outlets, as_of);
  const all = [...owed, ...goods.map((sale) => sale.owed)];
  return {
    as_of,
    rows: [...rows, ...goods.map(({ row }) => row)].sort(
      (a, b) => b.total_outstanding_minor - a.total_outstanding_minor,
    ),
    ...inBuckets('total', all, as_of),
    total_outstanding_minor: sumOf(all),
  };
}

/** Each sale of goods that were fetched without all of their money: whoever has them is perhaps no member. */
const unpaidGoods = (db: Db, outlets: readonly Outlet[], as_of: string) =>
  groups(owedChanges(db, sinceEver(outlets, as_of)), ({ order_id }) => order_id).flatMap(([id, changes]) => {
    const amount = addAmounts(changes.map(({ owed }) => owed));
    if (amount === 0) return [];
    const { outlet_id, opened_at, customer_name = '' } = db.get(orders, id);
    const owed: Owed = { id, day: changes[0]!.day, amount };
    const row: ArAgingRow = {
      customer_id: id,
      customer_name,
      sale: { id, outlet_id, opened_at },
      oldest_on: owed.day,
      ...inBuckets('bucket', [owed], as_of),
      total_outstanding_minor: amount,
    };
    return { owed, row };
  });

const unlinkedDebts = (db: Db, outlets: readonly Outlet[]): UnlinkedDebt[] =>
  db
    .select<UnlinkedDebt>(
      `SELECT o.id, o.order_number, o.outlet_id, o.opened_at, SUM(p.amount) AS amount_minor
      FROM payments p JOIN orders o ON o.id = p.order_id
      WHERE p.method = 'tab' AND o.outlet_id IN (SELECT value FROM json_each(:outlets))
        AND NOT EXISTS (SELECT 1 FROM debts d WHERE d.source_order_id = o.id)
      GROUP BY o.id HAVING SUM(p.amount) > 0 ORDER BY o.opened_at`,
      { outlets: JSON.stringify(outlets.map(({ id }) => id)) },
    )
    .map((row) => ({ ...row }));

/** By when each bill was written down. They are the whole business's, whose days are those of its first outlet. */
function payables(db: Db, [main]: readonly Outlet[], as_of: string): ApAgingReport {
  const owed = db.select<Owed & { due: string }>(
    `SELECT supplier_id AS id, COALESCE(DATE(created_at, :day), due_date) AS day, due_date AS due,
      total_minor - COALESCE(cancelled_minor, 0) - paid_minor AS amount
    FROM supplier_invoices WHERE status IN ('open', 'partial_paid')
      AND (created_at IS NULL OR DATE(created_at, :day) <= :as_of)`,
    { as_of, day: `${businessDayShiftMs(outletClock(main)) / 1000} seconds` },
  );
  const rows = groups(owed, ({ id }) => id).map(
    ([supplier_id, own]): ApAgingRow => ({
      supplier_id,
      supplier_name: db.find(suppliers, supplier_id)?.name ?? '',
      invoice_count: own.length,
      next_due: own.map(({ due }) => due).sort()[0]!,
      ...inBuckets('bucket', own, as_of),
      total_unpaid_minor: sumOf(own),
    }),
  );
  return {
    as_of,
    buckets: rows.sort((a, b) => (a.next_due < b.next_due ? -1 : 1)),
    total_invoice_count: owed.length,
    ...inBuckets('total', owed, as_of),
    total_unpaid_minor: sumOf(owed),
  };
}
