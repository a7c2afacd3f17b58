/*
 * Lists what was charged, refunded and is payable of each tax in a month, for all outlets
 * together. `isOfAll` asks `useMonthReport` for that, and the exported file names no outlet. The
 * sum adds up the payable amounts. Under it stand notes on late sales, on a changed end of the day
 * and on notices about other months, each with the tax concerned.
 */
import type { TaxPayable, TaxPayableReport } from '@meradin/wire/reports/taxReports';
import { fetchTaxPayable } from '../../api/reports/taxReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { monthName } from '../../kit/format/monthName';
import type { Column } from '../frame/columns';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useMonthReport } from '../frame/useMonthReport';
import { ClockNotes } from './ClockNotes';
import { shortDay } from './LateNotes';

/** Of all outlets: the business files them together. */
export function TaxPayablePane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, name, fileMonth } = useMonthReport({
    id: 'taxPayable',
    fetch: fetchTaxPayable,
    // A month without taxes of its own still has something to say when a notice has come in, so
    // both lists must be empty.
    isEmpty: ({ taxes, late_notices }: TaxPayableReport) => taxes.length + late_notices.length === 0,
    isOfAll: true,
  });
  const columns: readonly Column<TaxPayable>[] = [
    { label: 'reports.tax.col.tax', kind: 'text', of: ({ code }) => t(`tax.code.${code}`) },
    {
      label: 'reports.tax.col.charged',
      kind: 'money',
      // The three amounts come from the report as they are; nothing here works out the payable one
      // from the other two.
      of: (tax) => tax.charged_minor,
      yields: 1,
      hasTotal: true,
    },
    {
      label: 'reports.tax.col.refunded',
      kind: 'money',
      // Negated to read as a deduction: a refund of 20,000 shows as -20,000.
      of: (tax) => -tax.refunded_minor,
      yields: 2,
      hasTotal: true,
    },
    { label: 'reports.tax.col.payable', kind: 'money', of: (tax) => tax.payable_minor, hasTotal: true },
  ];
  // The defaults let the pane render before the report is there: no rows, a sum of 0 and no
  // notices. `late` has no default, and its note is left out while it is undefined or its count is
  // 0.
  const { taxes = [], late_arrivals: late, late_notices: notices = [] } = load.data ?? {};
  // One figure for all three taxes, as the note doesn't split them: 10,000, 5,000 and 0 give
  // 15,000.
  const lateTaxes = late
    ? [late.pb1_minor, late.ppn_minor, late.pajak_hiburan_minor].reduce((sum, tax) => sum + tax, 0)
    : 0;
  // In the notices below, `Date.UTC` counts months from 0, hence `month - 1`: November 2025
  // becomes '2025-11-01', which `monthName` turns into words. Their keys join the month with
  // `received_at`, because one month can have notices from several days.
  return (
    <TablePane
      id="taxPayable"
      load={load}
      tools={tools}
      empty={t('reports.tax.none', { month: name })}
      rows={taxes}
      columns={columns}
      keyOf={({ code }) => code}
      file={{ period: name, days: fileMonth }}
      sum={
        <ReportSum
          label={t('reports.tax.fromSalesTpl', { month: name })}
          value={taxes.reduce((sum, { payable_minor }) => sum + payable_minor, 0)}
          lines={taxes.map(({ code, payable_minor }) => ({
            label: t(`tax.code.${code}`),
            value: payable_minor,
            ...(code === 'PB1' && { term: 'pb1' as const }),
            ...(code === 'PPN' && { term: 'ppn' as const }),
          }))}
        >
          {late && late.count > 0 && (
            <SumNote
              title={t('reports.tax.lateLabel', { n: late.count })}
              text={t('reports.tax.lateReason', { amount: fmtIDR(lateTaxes) })}
            />
          )}
          <ClockNotes moves={load.data?.clock_moves} tax={t('reports.tax.col.tax')} />
          {notices.map(({ year, month, received_at, count, tax_minor }) => (
            <SumNote
              key={`${year}-${month} ${received_at}`}
              title={t('reports.tax.noticeTpl', {
                month: monthName(new Date(Date.UTC(year, month - 1, 1)).toISOString().slice(0, 10), locale),
                n: count,
                day: shortDay(received_at, locale),
              })}
              text={t('reports.tax.noticeTax', { tax: fmtIDR(tax_minor) })}
            />
          ))}
        </ReportSum>
      }
    />
  );
}
