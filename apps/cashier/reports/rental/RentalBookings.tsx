/*
 * The bookings view of the rental report: a row for each booking with its time, unit, payment and
 * status, and a sum of how many came. The counts are taken from the loaded rows, while the money
 * kept comes from the report itself. The columns are built within the component because the status
 * is translated there.
 */
import type { RentalBookingReport, RentalBookingRow } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { fetchRentalBookings } from '../../api/reports/rentalReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

/**
 * Money can have been kept without a booking in the list, and such a report still has a figure to
 * show.
 */
const isEmpty = ({ rows, kept_minor }: RentalBookingReport) => rows.length === 0 && kept_minor === 0;

/** Who had booked a unit, and didn't come. */
export function RentalBookings({ views }: { views: ReactNode }) {
  const t = useT();
  const lang = useCurrentLang();
  const { load, tools, file } = useDaysReport({
    id: 'rental',
    fetch: fetchRentalBookings,
    isEmpty,
    more: { by: 'booking' },
  });
  // Before the data is there these defaults stand in, so the sum is drawn with zeros rather than
  // left out.
  const { rows = [], kept_minor = 0 } = load.data ?? {};
  // Takes several statuses, since one line can stand for more than one of them.
  const count = (...wanted: RentalBookingRow['status'][]) =>
    rows.filter(({ status }) => wanted.includes(status)).length;
  // Somebody still at play counts as having come, just like somebody who has finished.
  const came = count('seated', 'completed');
  // The share below is taken of those who came or were missed; cancelled and still expected
  // bookings stay out of it. With 18 who came and 2 who didn't it is 10 %. Dividing by at least 1
  // gives 0 instead of NaN while there are neither.
  const missed = count('no_show');
  const columns: readonly Column<RentalBookingRow>[] = [
    { label: 'reports.rental.booking.customer', kind: 'text', of: (row) => row.contact_name },
    {
      label: 'reports.rental.booking.at',
      kind: 'time',
      of: (row) => row.reserved_for,
      // The offset is looked up for each row by its outlet, so a booking is shown in the time of
      // the place it was made for.
      offsetOf: (row) => outletUtcOffsetMin(row.outlet_id),
      yields: 1,
    },
    { label: 'reports.rental.unit', kind: 'text', of: ({ unit }) => unit, yields: 2 },
    { label: 'reports.rental.booking.paid', kind: 'money', of: (row) => row.paid_minor, yields: 3 },
    {
      label: 'reports.rental.booking.status',
      kind: 'text',
      // The status is part of the text key, so a new status needs a text of its own.
      of: ({ status }) => t(`reservasi.status.${status}`),
    },
  ];
  // Counts are formatted here, while kept_minor is handed to the sum as a bare amount.
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      file={{ ...file, days: `booking-${file.days}` }}
      empty={t('reports.rental.booking.none')}
      rows={rows}
      columns={columns}
      keyOf={({ id }) => id}
      sum={
        <ReportSum
          label={t('reports.booking.came')}
          value={fmtCount(came)}
          lines={[
            { label: t('reports.booking.missed'), value: fmtCount(missed) },
            {
              label: t('reports.booking.missedShare'),
              value: formatPercent1((100 * missed) / Math.max(1, came + missed), lang),
            },
            { label: t('reports.booking.cancelled'), value: fmtCount(count('cancelled')) },
            { label: t('reports.booking.expected'), value: fmtCount(count('booked')) },
            { label: t('reports.rental.booking.kept'), value: kept_minor },
          ]}
        />
      }
    />
  );
}
