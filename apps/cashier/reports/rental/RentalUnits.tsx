/*
 * Shows the rented units in one of two tables over the same rows: money and counts, or use by time
 * of day. Both ask for the same report, so the switch changes columns and the file's name but not
 * the figures. The sums above the table wait for data and are the same for either table. The whole
 * report object also goes to the workbook button, which reads the period and outlet from it.
 */
import type { RentalUnitReport, RentalUnitRow } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { fetchRentalUnits } from '../../api/reports/rentalReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { RentalWorkbook } from './RentalWorkbook';
import { hoursOf, shareInBand, wholePercent } from './rentedHours';

/**
 * Units are listed even when nobody rented them, so rows alone prove nothing. One session or any
 * time money other than 0 is enough to fill the report; no rows at all count as empty too.
 */
const isEmpty = ({ rows }: RentalUnitReport) =>
  rows.every(({ sessions, time_net_minor }) => sessions === 0 && time_net_minor === 0);

const unit: Column<RentalUnitRow> = { label: 'reports.rental.unit', kind: 'text', of: ({ label }) => label };
const inUse: Column<RentalUnitRow> = {
  label: 'reports.rental.inUse',
  kind: 'text',
  yields: 2,
  // In hundredths of a percent: 4,250 is 42.5, shown as 43%.
  of: ({ utilization_bp }) => wholePercent(utilization_bp),
};

const money: readonly Column<RentalUnitRow>[] = [
  unit,
  { label: 'reports.rental.sessions', kind: 'count', of: (row) => row.sessions, yields: 3, hasTotal: true },
  {
    label: 'reports.rental.played',
    kind: 'quantity',
    // Rounded for each unit by itself: 100 minutes show as 1.7 hours.
    of: (row) => hoursOf(row.minutes_played),
    yields: 1,
    hasTotal: true,
  },
  inUse,
  {
    label: 'reports.rental.overtime',
    kind: 'count',
    of: (row) => row.overtime_sessions,
    yields: 6,
    hasTotal: true,
  },
  {
    label: 'reports.rental.discount',
    kind: 'money',
    of: (row) => row.rental_discount_minor,
    yields: 5,
    hasTotal: true,
  },
  {
    label: 'reports.rental.other.short',
    kind: 'money',
    of: (row) => row.other_net_minor,
    yields: 4,
    hasTotal: true,
  },
  { label: 'reports.rental.time', kind: 'money', of: (row) => row.time_net_minor, hasTotal: true },
];

/**
 * Eight bands of three hours cover the day, from band 0 for hours 0 to 2 up to band 7 for hours 21
 * to 23.
 */
const hours: readonly Column<RentalUnitRow>[] = [
  unit,
  ...Array.from({ length: 8 }, (_, band): Column<RentalUnitRow> => {
    // The mean of three hourly shares. Band 6 takes hours 18, 19 and 20: with 9,000, 6,000 and
    // 3,000 it is 6,000, shown as 60% with a heat of 0.6.
    const share = ({ hours_bp }: RentalUnitRow) => shareInBand(hours_bp, band);
    return {
      label: `reports.rental.band.${band}`,
      kind: 'text',
      yields: 8 - band,
      // Blank only when the share is 0; a small one such as 20 still shows, as 0%.
      of: (row) => (share(row) > 0 ? wholePercent(share(row)) : ''),
      // 10,000 is full use. The cap keeps the heat within 1 if a share should exceed that.
      heat: (row) => Math.min(1, share(row) / 10_000),
    };
  }),
  inUse,
];

/** Which units are rented most, and when. */
export function RentalUnits({ views, isByHour = false }: { views: ReactNode; isByHour?: boolean }) {
  const t = useT();
  const report = useDaysReport({ id: 'rental', fetch: fetchRentalUnits, isEmpty });
  const { load, tools, file } = report;
  const { rows = [] } = load.data ?? {};
  // Minutes are added before they are rounded: three units with 10 minutes each give 0.5 hours,
  // where rounding each first would give 0.6. Use is the plain mean over units, so 6,000 and 2,000
  // make 40%; the divisor is at least 1, which gives 0% without rows.
  const sum = (of: (row: RentalUnitRow) => number) => rows.reduce((total, row) => total + of(row), 0);
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      moreFiles={<RentalWorkbook report={report} />}
      file={{ ...file, days: `${isByHour ? 'jam' : 'unit'}-${file.days}` }}
      empty={t('reports.rental.none')}
      rows={rows}
      columns={isByHour ? hours : money}
      keyOf={({ table_id }) => table_id}
      noteOf={({ category, kelas }) => [category, kelas].filter(Boolean).join(' · ') || undefined}
      sum={
        load.data && (
          <ReportSum
            label={t('reports.rental.time')}
            value={sum((row) => row.time_net_minor)}
            lines={[
              { label: t('reports.rental.other'), value: sum((row) => row.other_net_minor) },
              { label: t('reports.rental.sessions'), value: fmtCount(sum((row) => row.sessions)) },
              {
                label: t('reports.rental.played'),
                value: fmtCount(hoursOf(sum((row) => row.minutes_played))),
              },
              {
                label: t('reports.rental.inUse'),
                value: wholePercent(sum((row) => row.utilization_bp) / Math.max(1, rows.length)),
              },
            ]}
          />
        )
      }
    />
  );
}
