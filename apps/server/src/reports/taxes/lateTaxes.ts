import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { LateTaxes } from '@meradin/wire/reports/taxReports';
import type { Db } from '../../core/store/store.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { addTaxes, pickTaxes, returnedTaxes, TAX_COLUMNS, type Taxes } from './taxFlows.ts';

export interface LateSale {
  outlet_id: string;
  day: string;
  /** The outlet's business day. */
  received_on: string;
  taxes: Taxes;
}

/** What was sold or given back within a month, and changed its taxes only after the outlet's month had ended. */
export function lateSales(db: Db, span: SalesSpan): LateSale[] {
  const sold = selectSold<Taxes & { outlet_id: string; day: string; received_at: string }>(
    db,
    span,
    // The order of a table may have come in time, and what was paid for it later.
    `SELECT o.outlet_id, o.day, o.came_at AS received_at, ${TAX_COLUMNS}
    FROM (
      SELECT o.*, MAX(o.received_at, COALESCE((
        SELECT MAX(received_at) FROM payments WHERE order_id = o.id AND returns_payment_id IS NULL), '')) AS came_at
      FROM sold o
    ) o JOIN places ON places.id = o.outlet_id WHERE o.came_at >= places.to_at`,
  );
  const clocks = new Map(span.outlets.map((outlet) => [outlet.id, outletClock(outlet)]));
  const dayOf = (outlet_id: string, at: string) => businessToday(Date.parse(at), clocks.get(outlet_id)!);
  const given = returnedTaxes(db, span).flatMap(({ outlet_id, day, received_at, taxes }): LateSale[] => {
    const received_on = received_at && dayOf(outlet_id, received_at);
    return received_on && received_on > span.to
      ? [{ outlet_id, day, received_on, taxes: addTaxes([taxes], -1) }]
      : [];
  });
  return [
    ...sold.map(({ outlet_id, day, received_at, ...taxes }) => ({
      outlet_id,
      day,
      received_on: dayOf(outlet_id, received_at),
      taxes: pickTaxes(taxes),
    })),
    ...given,
  ].filter(({ taxes }) => Object.values(taxes).some((tax) => tax !== 0));
}

/** Together by the day on which they came. */
export function lateOf(sales: readonly LateSale[], taxOf: (sale: LateSale) => number): LateTaxes[] {
  const days = new Map<string, LateTaxes>();
  for (const sale of sales.filter((each) => taxOf(each) !== 0)) {
    const { received_on, day } = sale;
    const known = days.get(received_on) ?? { received_on, sold_on: day, count: 0, tax_minor: 0 };
    days.set(received_on, {
      received_on,
      sold_on: [day, known.sold_on].sort()[1]!,
      count: known.count + 1,
      tax_minor: known.tax_minor + taxOf(sale),
    });
  }
  return [...days.values()].sort((a, b) => (a.received_on < b.received_on ? -1 : 1));
}
