import { orderItems, orders, refunds } from '../../bills/rows.ts';
import type { Db } from '../../core/store/store.ts';
import { refundedTaxes } from '../../transactions/refundedTaxes.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';

export const TAX_CODES = ['PB1', 'PPN', 'PAJAK_HIBURAN'] as const;
export type TaxCode = (typeof TAX_CODES)[number];
export type Taxes = Record<TaxCode, number>;

export const NO_TAXES: Taxes = { PB1: 0, PPN: 0, PAJAK_HIBURAN: 0 };

const rate = (name: string) => `COALESCE(o.terms ->> '$.tax_rates_charged.${name}', 0)`;
export const PB1_RATE = `${rate('pb1_bp')} * COALESCE(o.terms ->> '$.pb1_charged', 1)`;

/** Older bills keep only the sum of their taxes and the rates, by which it is parted here. */
const PB1_OF_SUM = `CASE WHEN ${PB1_RATE} + ${rate('ppn_bp')} = 0 THEN o.tax_total * (o.vertical = 'fnb')
  ELSE ROUND(1.0 * o.tax_total * ${PB1_RATE} / (${PB1_RATE} + ${rate('ppn_bp')})) END`;

const codeOf = (code: TaxCode, ofSum: string) =>
  `CASE WHEN o.taxes_by_code IS NULL THEN ${ofSum} ELSE COALESCE(o.taxes_by_code ->> '$.${code}', 0) END`;

/** Of a bill `o`. */
export const TAX_OF: Record<TaxCode, string> = {
  PB1: codeOf('PB1', PB1_OF_SUM),
  PPN: codeOf('PPN', `o.tax_total - ${PB1_OF_SUM}`),
  PAJAK_HIBURAN: codeOf('PAJAK_HIBURAN', '0'),
};

export const TAX_COLUMNS = TAX_CODES.map((code) => `${TAX_OF[code]} AS ${code}`).join(', ');

export const addTaxes = (all: readonly Taxes[], sign = 1): Taxes => {
  const sums = { ...NO_TAXES };
  for (const taxes of all) for (const code of TAX_CODES) sums[code] += sign * taxes[code];
  return sums;
};

export const pickTaxes = (row: Taxes): Taxes => ({
  PB1: row.PB1,
  PPN: row.PPN,
  PAJAK_HIBURAN: row.PAJAK_HIBURAN,
});

/** A refund, or what taking a bill back has left of it. */
export interface Returned {
  order_id: string;
  outlet_id: string;
  day: string;
  received_at: string | null;
  /** All that the bill was charged. */
  charged: Taxes;
  taxes: Taxes;
  /** What had gone back before. */
  earlier: Taxes;
}

interface ReturnedRow extends Taxes {
  order_id: string;
  outlet_id: string;
  refund_id: string | null;
  day: string;
  received_at: string | null;
}

/** The taxes that went back within the span, whenever their bill was sold. */
export function returnedTaxes(db: Db, span: SalesSpan): Returned[] {
  const rows = selectSold<ReturnedRow>(
    db,
    span,
    `SELECT r.order_id, r.outlet_id, r.refund_id, r.day, r.received_at, ${TAX_COLUMNS}
    FROM returned r CROSS JOIN orders o ON o.id = r.order_id ORDER BY r.day`,
  );
  const known = new Map<string, Map<string | null, Taxes>>();
  return rows.map(({ order_id, outlet_id, refund_id, day, received_at, ...charged }) => {
    const steps = known.get(order_id) ?? stepsOf(db, order_id, charged);
    known.set(order_id, steps);
    const before = [...steps.keys()].indexOf(refund_id);
    const earlier = addTaxes([...steps.values()].slice(0, before));
    return { order_id, outlet_id, day, received_at, charged, taxes: steps.get(refund_id)!, earlier };
  });
}

/** What each refund of a bill took; null stands for the rest, which goes when the bill is taken back. */
function stepsOf(db: Db, order_id: string, charged: Taxes): Map<string | null, Taxes> {
  const order = { ...db.get(orders, order_id), taxes_by_code: charged };
  const items = db.list(orderItems, { order_id });
  const given = db.list(refunds, { order_id }, { order: 'created_at' });
  const steps = new Map<string | null, Taxes>();
  for (const [at, refund] of given.entries()) {
    const earlier = given.slice(0, at).map((each) => ({ ...each, taxes_by_code: steps.get(each.id)! }));
    const taxes = refund.taxes_by_code ?? refundedTaxes(order, items, earlier, refund);
    steps.set(refund.id, { ...NO_TAXES, ...taxes });
  }
  return steps.set(null, addTaxes([charged, addTaxes([...steps.values()], -1)]));
}
