/*
 * Shows the PB1 of a month day by day, with a sum that leads from the turnover to the taxed base
 * and the tax. The loaded days pass through `everyDay` before they reach the table, which closes
 * the gaps between them; the exported file gets them as they came. Below the sum stand notes on
 * sales that arrived late and on a changed end of the day. With the right to see sales, a row
 * leads to the sales of its day.
 */
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { Pb1Day, Pb1Report } from '@meradin/wire/reports/taxReports';
import { useMemo } from 'react';
import { fetchPb1Report } from '../../api/reports/taxReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { percentOfBp } from '../../kit/format/percent';
import { useCan } from '../../session/permissions/useCan';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useMonthReport } from '../frame/useMonthReport';
import { openSalesReport } from '../period/chosenPeriod';
import { ClockNotes } from './ClockNotes';
import { LateNotes } from './LateNotes';

/**
 * The order here is also the order of the fields in the exported file, which the test compares
 * line by line. Moving a column changes the file.
 */
const columns: readonly Column<Pb1Day>[] = [
  { label: 'reports.pb1.col.day', kind: 'day', of: ({ date }) => date },
  {
    label: 'reports.pb1.col.tx',
    kind: 'count',
    of: (day) => day.transaction_count,
    yields: 5,
    hasTotal: true,
  },
  { label: 'reports.pb1.col.omzet', kind: 'money', of: ({ omzet }) => omzet, yields: 2, hasTotal: true },
  {
    label: 'reports.pb1.col.notTaxed',
    kind: 'money',
    // Negated, as are the returns and the unexplained rest, to read as a deduction from the
    // turnover: 20,000 not taxed shows as -20,000.
    of: (day) => -day.not_taxed,
    yields: 4,
    hasTotal: true,
  },
  {
    label: 'reports.pb1.col.returns',
    kind: 'money',
    of: ({ returns }) => -returns,
    yields: 3,
    hasTotal: true,
  },
  {
    label: 'reports.pb1.col.unexplained',
    kind: 'money',
    // Left off the table, but the sum shows it as a line when it isn't zero.
    of: ({ unexplained }) => -unexplained,
    onlyInFile: true,
    hasTotal: true,
  },
  {
    label: 'reports.pb1.col.service',
    kind: 'money',
    of: (day) => day.service_charge,
    onlyInFile: true,
    hasTotal: true,
  },
  { label: 'reports.pb1.col.dpp', kind: 'money', of: ({ dpp }) => dpp, yields: 1, hasTotal: true },
  { label: 'reports.pb1.col.pb1', kind: 'money', of: ({ pb1 }) => pb1, hasTotal: true },
];

/**
 * A day with returns but no sales isn't idle: money moved on it, so it must not read as closed.
 */
const isIdle = ({ transaction_count, returns }: Pb1Day) => transaction_count === 0 && returns === 0;

/** Days between the others on which nothing was sold stand there, too, or a missing one looks like a mistake. */
export function everyDay(days: readonly Pb1Day[]): Pb1Day[] {
  // The first and the last entry bound the range, so the days must come in ascending order.
  const [first, last] = [days[0], days.at(-1)];
  // No days give no rows; past this point both ends are known.
  if (!first || !last) return [];
  const known = new Map(days.map((day) => [day.date, day]));
  // A day of zeros, with its fields taken from the first real day, so a new field in the report
  // needs no change here. Even `date` is 0 at first, hence the cast; the real date replaces it
  // below.
  const none = Object.fromEntries(Object.keys(first).map((field) => [field, 0])) as unknown as Pb1Day;
  // Walks from the first date one day at a time. With entries for 3 and 5 November, step 1 is the
  // 4th, which `known` lacks, so it becomes a day of zeros.
  return Array.from({ length: daysBetween(first.date, last.date) }, (_, at) => {
    const date = addDays(first.date, at);
    return known.get(date) ?? { ...none, date };
  });
}

/** The restaurant tax of a month, as it is filed. */
export function Pb1Pane() {
  const t = useT();
  const maySeeSales = useCan('report.sales.view');
  const report = useMonthReport({
    id: 'pb1',
    fetch: fetchPb1Report,
    isEmpty: ({ days }: Pb1Report) => days.length === 0,
  });
  const { data } = report.load;
  // Built anew when the report changes, not on each render. The filled days go to the table alone;
  // `file.rows` takes `data.days`.
  const days = useMemo(() => everyDay(data?.days ?? []), [data]);
  const totals = data?.totals;
  // The rate comes in basis points, so 1000 stands for 10 percent. Without a rate, or with 0, the
  // label is just the tax's name.
  const rate = data?.rate_bp ? `PB1 ${percentOfBp(data.rate_bp)}` : 'PB1';
  return (
    <TablePane
      id="pb1"
      load={report.load}
      tools={report.tools}
      empty={t('reports.pb1.none', { month: report.name })}
      rows={days}
      columns={columns}
      keyOf={({ date }) => date}
      idleText={(day) => (isIdle(day) ? t('reports.pb1.closed') : undefined)}
      lead={
        maySeeSales
          ? {
              label: 'reports.seeSales',
              // Both ends are the same date, which makes a period of a single day.
              open: ({ date }) => openSalesReport({ preset: 'custom', from: date, to: date }),
            }
          : undefined
      }
      file={{
        period: report.name,
        days: report.fileMonth,
        outlet: report.outletName,
        rows: data?.days ?? [],
      }}
      sum={
        totals && (
          <ReportSum
            label={t('reports.pb1.fromSalesTpl', { tax: rate, month: report.name })}
            term="pb1"
            value={totals.pb1}
            lines={[
              {
                label: t('reports.pb1.turnoverTpl', { n: fmtCount(totals.transaction_count) }),
                value: totals.omzet,
              },
              ...linesOf([
                [t('reports.pb1.notTaxed'), -totals.not_taxed],
                [t('reports.pb1.col.returns'), -totals.returns],
                [t('reports.pb1.col.unexplained'), -totals.unexplained],
              ]),
              { label: t('reports.term.dpp.name'), term: 'dpp', value: totals.dpp, isTotal: true },
            ]}
          >
            <LateNotes late={data.late} />
            <ClockNotes moves={data.clock_moves} tax="PB1" />
          </ReportSum>
        )
      }
    />
  );
}

/** What is nothing needs no line. */
const linesOf = (lines: [label: string, value: number][]) =>
  lines.filter(([, value]) => value !== 0).map(([label, value]) => ({ label, value }));
