/*
 * The prepaid view of the rental report: one row for each lot of hours, and above them the value
 * still outstanding with what was sold, used, expired and refunded. useDaysReport brings the data
 * and the tools, and TablePane draws them from the columns below. Until there is data the table
 * has no rows and no sum.
 */
import type { RentalLotRow, RentalPrepaidReport } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { fetchRentalPrepaid } from '../../api/reports/rentalReports';
import { useT } from '../../i18n/I18nProvider';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { hoursOf } from './rentedHours';

/**
 * These are keys of the report and endings of text keys alike, and their order is that of the
 * lines in the sum.
 */
const CHANGES = ['sold', 'used', 'expired', 'refunded'] as const;

/**
 * No lots left isn't enough to be empty: if the last hours expired in these days, the sums still
 * have something to show. Minutes decide, not money.
 */
const isEmpty = ({ lots, ...sums }: RentalPrepaidReport) =>
  lots.length === 0 && CHANGES.every((change) => sums[change].minutes === 0);

const columns: readonly Column<RentalLotRow>[] = [
  { label: 'reports.rental.kuota.customer', kind: 'text', of: (row) => row.customer_name },
  { label: 'reports.rental.kuota.lastDay', kind: 'day', of: (row) => row.last_day, yields: 2 },
  {
    label: 'reports.rental.kuota.hoursLeft',
    kind: 'quantity',
    // The row counts minutes, and hoursOf turns them into what the column shows.
    of: (row) => hoursOf(row.minutes_left),
    yields: 1,
    hasTotal: true,
  },
  {
    label: 'reports.rental.kuota.valueLeft',
    kind: 'money',
    of: (row) => row.value_left_minor,
    hasTotal: true,
  },
];

/** Hours that members have bought ahead, and can still play. */
export function PrepaidHours({ views }: { views: ReactNode }) {
  const t = useT();
  // Bookings and changes use the id rental too. What sets this view apart is the value of by, and
  // the prefix put before the days in the name of its file.
  const { load, tools, file } = useDaysReport({
    id: 'rental',
    fetch: fetchRentalPrepaid,
    isEmpty,
    more: { by: 'kuota' },
  });
  const { data } = load;
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      file={{ ...file, days: `jam-prabayar-${file.days}` }}
      empty={t('reports.rental.kuota.none')}
      rows={data?.lots ?? []}
      columns={columns}
      keyOf={({ lot_id }) => lot_id}
      noteOf={({ product }) => product}
      sum={
        data && (
          <ReportSum
            label={t('reports.rental.kuota.outstanding')}
            value={data.outstanding.value_minor}
            lines={CHANGES.map((change) => ({
              label: t(`reports.rental.kuota.${change}`),
              value: data[change].value_minor,
            }))}
          />
        )
      }
    />
  );
}
