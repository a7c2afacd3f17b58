/*
 * Shows one row per member of staff for the chosen days, with the sums over all of them above the
 * table. The report hook loads the rows and supplies the tools and the file's name; the pane draws
 * from the same rows that the sums are taken from. The file's days get a prefix of their own, so
 * that this view's export is told apart from those of the other rental views.
 */
import type { RentalStaffReport, RentalStaffRow } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { fetchRentalStaff } from '../../api/reports/rentalReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { hoursOf } from './rentedHours';

const isEmpty = ({ rows }: RentalStaffReport) => rows.length === 0;

/**
 * Outside the component because nothing here depends on a render: labels are translation keys, and
 * each value comes from the row alone.
 */
const columns: readonly Column<RentalStaffRow>[] = [
  { label: 'reports.rental.cashier', kind: 'text', of: ({ name }) => name },
  {
    label: 'reports.rental.sessions',
    kind: 'count',
    of: (row) => row.sessions_started,
    yields: 1,
    hasTotal: true,
  },
  { label: 'reports.rental.corrections', kind: 'count', of: (row) => row.corrections, yields: 2 },
  { label: 'reports.rental.voids', kind: 'count', of: (row) => row.voids, yields: 3 },
  {
    label: 'reports.rental.overtimeHours',
    kind: 'quantity',
    // Minutes become hours with one decimal: 95 minutes are 15.8 sixths, rounded to 16, hence 1.6.
    of: (row) => hoursOf(row.overtime_minutes),
    yields: 4,
  },
  { label: 'reports.rental.played', kind: 'quantity', of: (row) => hoursOf(row.minutes), hasTotal: true },
];

/** Who rents out, and who changes or voids it afterwards. */
export function RentalStaff({ views }: { views: ReactNode }) {
  const t = useT();
  // The id is shared with the other rental views, so `by` is what sets this request apart.
  const { load, tools, file } = useDaysReport({
    id: 'rental',
    fetch: fetchRentalStaff,
    isEmpty,
    more: { by: 'staff' },
  });
  // Before the first answer there is no data; an empty list keeps the sums at 0 instead of
  // failing.
  const { rows = [] } = load.data ?? {};
  // Adds up whichever number the caller picks: corrections of 2, 0 and 3 give 5.
  const sum = (of: (row: RentalStaffRow) => number) => rows.reduce((total, row) => total + of(row), 0);
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      file={{ ...file, days: `kasir-${file.days}` }}
      empty={t('reports.rental.none')}
      rows={rows}
      columns={columns}
      keyOf={({ user_id }) => user_id}
      sum={
        <ReportSum
          label={t('reports.rental.sessions')}
          value={fmtCount(sum((row) => row.sessions_started))}
          lines={[
            { label: t('reports.rental.overtime'), value: fmtCount(sum((row) => row.overtime_sessions)) },
            { label: t('reports.rental.corrections'), value: fmtCount(sum((row) => row.corrections)) },
            { label: t('reports.rental.voids'), value: fmtCount(sum((row) => row.voids)) },
          ]}
        />
      }
    />
  );
}
