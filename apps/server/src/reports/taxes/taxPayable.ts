import { addDays } from '@meradin/domain/schedule/businessDay';
import type { TaxPayable, TaxPayableReport } from '@meradin/wire/reports/taxReports';
import type { Db } from '../../core/store/store.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { type LateSale, lateOf, lateSales } from './lateTaxes.ts';
import { addTaxes, returnedTaxes, TAX_CODES, TAX_COLUMNS, type Taxes } from './taxFlows.ts';

/** Each tax that was charged or went back within the span. */
export function taxesPayable(db: Db, span: SalesSpan): TaxPayable[] {
  const sums = TAX_CODES.map((code) => `COALESCE(SUM(${code}), 0) AS ${code}`).join(', ');
  const [charged] = selectSold<Taxes>(db, span, `SELECT ${sums} FROM (SELECT ${TAX_COLUMNS} FROM sold o)`);
  const back = addTaxes(returnedTaxes(db, span).map(({ taxes }) => taxes));
  return TAX_CODES.map((code) => ({
    code,
    charged_minor: charged![code],
    refunded_minor: back[code],
    payable_minor: charged![code] - back[code],
  })).filter(({ charged_minor, refunded_minor }) => charged_minor !== 0 || refunded_minor !== 0);
}

/** Months before this one may still have changed in it. */
const EARLIER_MONTHS = 3;

export function taxPayableReport(db: Db, span: SalesSpan): TaxPayableReport {
  const late = lateSales(db, span);
  const taxes = addTaxes(late.map((sale) => sale.taxes));
  return {
    taxes: taxesPayable(db, span),
    late_arrivals: {
      count: late.length,
      ppn_minor: taxes.PPN,
      pb1_minor: taxes.PB1,
      pajak_hiburan_minor: taxes.PAJAK_HIBURAN,
    },
    late_notices: noticesOf(db, span),
  };
}

function noticesOf(db: Db, span: SalesSpan): TaxPayableReport['late_notices'] {
  let { from } = span;
  return Array.from({ length: EARLIER_MONTHS }, () => {
    const to = addDays(from, -1);
    from = `${to.slice(0, 8)}01`;
    const came = lateSales(db, { outlets: span.outlets, from, to }).filter(
      ({ received_on }) => received_on >= span.from && received_on <= span.to,
    );
    return lateOf(came, taxOf).map(({ received_on, count, tax_minor }) => ({
      year: Number(from.slice(0, 4)),
      month: Number(from.slice(5, 7)),
      received_at: received_on,
      count,
      tax_minor,
      // Nobody can lock a month yet.
      period_status: 'open' as const,
    }));
  }).flat();
}

const taxOf = ({ taxes }: LateSale) => taxes.PB1 + taxes.PPN + taxes.PAJAK_HIBURAN;
