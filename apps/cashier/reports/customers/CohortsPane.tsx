/*
 * Shows, for each month in which guests first came, what share of them came in the months after.
 * The chosen span goes into the request, and the answer decides how many month columns there are.
 * The helpers from cohorts do the reckoning; this pane chooses between a percentage and a plain
 * head count and builds the summary. Shares from those helpers are fractions and are multiplied by
 * 100 here, whereas the identified share is used as a percentage already.
 */
import type { CustomerCohorts } from '@meradin/wire/reports/customerReports';
import { useState } from 'react';
import { fetchCustomerCohorts } from '../../api/reports/customerReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { cameAgain, cohortIsMeaningful, cohortWidth, identifiedPct, shareOf } from './cohorts';

type Row = CustomerCohorts['rows'][number];

/**
 * The choices for the span, in months. The tabs deal in strings, so a choice is turned into text
 * for them and back into a number when picked.
 */
const MONTHS = [6, 12, 18, 24] as const;
/** Below it, what is told holds for too few guests. */
const THIN = 20;

const isEmpty = ({ rows }: CustomerCohorts) => rows.length === 0;

/** How many of those who came first in a month came again. */
export function CohortsPane() {
  const t = useT();
  const lang = useCurrentLang();
  const [months, setMonths] = useState<number>(12);
  const load = useReport({
    id: 'cohorts',
    params: { months },
    // The span goes into params as well as into the request, and both must name the same one.
    fetch: () => fetchCustomerCohorts(months),
    isEmpty,
  });
  const { data } = load;
  const rows = data?.rows ?? [];
  const monthOf = new Intl.DateTimeFormat(langToLocale(lang), {
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  });
  // A group too small for a percentage shows its number of people instead, as one guest more or
  // less would move the share too far. A share of 0.254 is shown as 25%.
  const cell = (row: Row, month: number) => {
    // A later group has had fewer months to come back in. Its cells beyond that stay blank, which
    // tells them apart from a month in which nobody came.
    if (month >= row.active.length) return '';
    const people = row.active[month] ?? 0;
    return cohortIsMeaningful(row.size)
      ? `${Math.round(shareOf(row, month) * 100)}%`
      : t('reports.cohorts.peopleTpl', { count: people });
  };
  // The month columns start at index 1 of the active list, hence one fewer than the width and the
  // + 1 throughout: a width of 4 gives columns 1, 2 and 3. A negative length makes no columns.
  const columns: readonly Column<Row>[] = [
    {
      label: 'reports.cohorts.col.cohort',
      kind: 'text',
      // The first of the month is read as midnight UTC, and the formatter uses UTC too. In a local
      // zone west of it the label would slip to the month before.
      of: ({ cohort_month }) => monthOf.format(new Date(`${cohort_month}-01`)),
    },
    ...Array.from(
      { length: cohortWidth(rows) - 1 },
      (_, at): Column<Row> => ({
        label: `reports.cohorts.month.${at + 1}`,
        kind: 'text',
        yields: at + 1,
        of: (row) => cell(row, at + 1),
        // Heat uses the share even where the cell shows a head count.
        heat: (row) => shareOf(row, at + 1),
      }),
    ),
    { label: 'reports.cohorts.col.size', kind: 'count', of: ({ size }) => size, hasTotal: true },
  ];
  const pct = data ? identifiedPct(data) : 0;
  // Adds the sizes of all groups: 30, 50 and 20 make 100 new guests.
  const came = rows.reduce((sum, { size }) => sum + size, 0);
  // Null means that there is no share to tell, and is shown as a dash, not as 0%.
  const again = cameAgain(rows);
  return (
    <TablePane
      id="cohorts"
      load={load}
      tools={
        <SegmentedTabs
          segments={MONTHS.map((count) => ({
            id: String(count),
            label: t('reports.cohorts.monthsTpl', { count }),
          }))}
          value={String(months)}
          onChange={(count) => setMonths(Number(count))}
        />
      }
      file={{ period: t('reports.cohorts.monthsTpl', { count: months }), days: `${months}` }}
      empty={t('reports.cohorts.empty')}
      rows={rows}
      columns={columns}
      keyOf={({ cohort_month }) => cohort_month}
      sum={
        data && (
          <ReportSum
            label={t('reports.cohorts.again')}
            term="cohort"
            value={again === null ? '—' : formatPercent1(100 * again, lang)}
            lines={[
              { label: t('reports.cohorts.new'), value: fmtCount(came) },
              { label: t('reports.cohorts.named'), value: formatPercent1(pct, lang) },
            ]}
          >
            {pct < THIN && (
              <SumNote
                title={t('reports.cohorts.coverageTpl', {
                  identified: fmtCount(data.identified_orders),
                  total: fmtCount(data.total_orders),
                })}
                text={t('reports.cohorts.coverageThin')}
              />
            )}
          </ReportSum>
        )
      }
    />
  );
}
