import type { LateTaxes, Pb1Day, Pb1Figures, Pb1Report } from '@meradin/wire/reports/taxReports';
import type { Db } from '../../core/store/store.ts';
import { PAID_FOR_LINE } from '../soldGoods.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { lateOf, lateSales } from './lateTaxes.ts';
import { PB1_RATE, returnedTaxes, TAX_OF } from './taxFlows.ts';

/** Lines of earlier tills know only the sum of their taxes. */
const LINE_PB1 = `COALESCE(l.line_taxes_by_code ->> '$.PB1', CASE WHEN l.line_taxes_by_code IS NULL THEN l.line_tax_total END, 0)`;
const ofLines = (what: string) => `COALESCE((SELECT SUM(${what}) FROM order_items l
  WHERE l.order_id = o.id AND l.kitchen_state <> 'cancelled' AND ${LINE_PB1} > 0), 0)`;

/**
 * What the tax of a bill was charged on: the goods that have it, and as much of the service charge as has it, too.
 * Where no line says, its rate tells.
 */
const BILLS = (from: string) => `bills AS (
  SELECT id, outlet_id, day, pb1, rate, goods, service,
    CASE WHEN pb1 = 0 THEN 0 WHEN taxed_goods > 0 THEN taxed_goods + taxed_service
      WHEN rate > 0 THEN ROUND(pb1 * 10000.0 / rate) ELSE goods END AS base,
    goods + taxed_service AS turnover, taxed_goods > 0 OR pb1 = 0 AS is_explained
  FROM (
    SELECT *, CASE WHEN pb1 <= line_pb1 OR taxed_goods = 0 THEN 0 WHEN taxed_goods = goods THEN service
      ELSE MIN(service, ROUND((pb1 - line_pb1) * 10000.0 / MAX(rate, 1))) END AS taxed_service
    FROM (
      SELECT o.id, o.outlet_id, o.day, ${TAX_OF.PB1} AS pb1, ${PB1_RATE} AS rate,
        o.subtotal - o.discount_total AS goods, o.service_charge_total AS service,
        ROUND(${ofLines(PAID_FOR_LINE)}) AS taxed_goods, ${ofLines(LINE_PB1)} AS line_pb1
      FROM ${from} o
    )
  )
)`;

interface SoldDay {
  date: string;
  transaction_count: number;
  omzet: number;
  base: number;
  unexplained: number;
  service_charge: number;
  pb1: number;
  least_rate: number | null;
  most_rate: number | null;
}

const NONE: Pb1Figures = {
  transaction_count: 0,
  omzet: 0,
  not_taxed: 0,
  unexplained: 0,
  returns: 0,
  dpp: 0,
  service_charge: 0,
  pb1: 0,
};

/** The restaurant tax by the day on which it came in or went back. */
export function pb1Report(db: Db, span: SalesSpan): Pb1Report {
  const sold = selectSold<SoldDay>(
    db,
    span,
    `, ${BILLS('sold')}
    SELECT day AS date, COUNT(*) AS transaction_count, SUM(turnover) AS omzet, SUM(base) AS base,
      SUM(CASE WHEN is_explained THEN 0 ELSE turnover - base END) AS unexplained,
      SUM(service) AS service_charge, SUM(pb1) AS pb1,
      MIN(CASE WHEN pb1 > 0 THEN rate END) AS least_rate, MAX(CASE WHEN pb1 > 0 THEN rate END) AS most_rate
    FROM bills GROUP BY day`,
  );
  const days = new Map<string, Pb1Day>();
  for (const { date, base, least_rate: _least, most_rate: _most, ...row } of sold) {
    const not_taxed = row.omzet - base - row.unexplained;
    days.set(date, { date, ...row, not_taxed, returns: 0, dpp: base });
  }
  for (const { day, base, pb1 } of returnedBases(db, span)) {
    const known = days.get(day) ?? { date: day, ...NONE };
    days.set(day, { ...known, returns: known.returns + base, dpp: known.dpp - base, pb1: known.pb1 - pb1 });
  }
  const rows = [...days.values()].sort((a, b) => (a.date < b.date ? -1 : 1));
  const rates = new Set(sold.flatMap(({ least_rate, most_rate }) => [least_rate, most_rate]).filter(Boolean));
  const [rate] = rates;
  return {
    days: rows,
    totals: rows.reduce(add, NONE),
    ...(rates.size === 1 && rate && { rate_bp: rate }),
    late: lateOf(lateSales(db, span), ({ taxes }) => taxes.PB1) satisfies LateTaxes[],
  };
}

function add(sum: Pb1Figures, day: Pb1Figures): Pb1Figures {
  const fields = Object.keys(NONE) as (keyof Pb1Figures)[];
  return Object.fromEntries(fields.map((field) => [field, sum[field] + day[field]])) as Pb1Figures;
}

/** Of what went back, the part that was taxed. All of a bill comes back to exactly what it was charged on. */
function returnedBases(db: Db, span: SalesSpan): { day: string; base: number; pb1: number }[] {
  const back = returnedTaxes(db, span).filter(({ taxes }) => taxes.PB1 !== 0);
  if (back.length === 0) return [];
  const bases = new Map(
    selectSold<{ id: string; base: number }>(
      db,
      span,
      `, ${BILLS('(SELECT orders.*, NULL AS day FROM (SELECT DISTINCT order_id FROM returned) r CROSS JOIN orders ON orders.id = r.order_id)')}
      SELECT id, base FROM bills`,
    ).map(({ id, base }) => [id, base]),
  );
  return back.map(({ order_id, day, taxes, earlier, charged }) => {
    const until = (pb1: number) => Math.round(((bases.get(order_id) ?? 0) * pb1) / charged.PB1);
    return { day, base: until(earlier.PB1 + taxes.PB1) - until(earlier.PB1), pb1: taxes.PB1 };
  });
}
