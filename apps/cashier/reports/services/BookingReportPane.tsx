import type { BookingStatus } from '@meradin/wire/booking/bookings';
import type { BookingReport, BookingReportRow } from '@meradin/wire/reports/bookingReport';
import { fetchBookingReport } from '../../api/reports/bookingReport';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

const isEmpty = ({ visits }: BookingReport) => Object.keys(visits).length === 0;

/** To a tenth. */
const hours = (minutes: number) => Math.round(minutes / 6) / 10;

const columns: readonly Column<BookingReportRow>[] = [
  { label: 'reports.petugas.staff', kind: 'text', of: ({ name }) => name },
  { label: 'reports.booking.visits', kind: 'count', of: ({ visits }) => visits, yields: 1, hasTotal: true },
  {
    label: 'reports.booking.filled',
    kind: 'quantity',
    of: ({ filled_min }) => hours(filled_min),
    yields: 2,
    hasTotal: true,
  },
  {
    label: 'reports.booking.available',
    kind: 'quantity',
    of: ({ available_min }) => hours(available_min),
    yields: 3,
    hasTotal: true,
  },
  {
    label: 'reports.booking.share',
    kind: 'percent',
    // Who came in on a day off was never there to be booked.
    of: ({ filled_min, available_min }) => (available_min > 0 ? (100 * filled_min) / available_min : null),
  },
];

/** Who came to their appointments, and how full everybody's day was. */
export function BookingReportPane() {
  const t = useT();
  const lang = useCurrentLang();
  const { load, tools, file } = useDaysReport({
    id: 'booking',
    isOfOne: true,
    isEmpty,
    fetch: ({ outletId = '', from, to }) => fetchBookingReport(outletId, from, to),
  });
  const { visits = {}, people = [] } = load.data ?? {};
  const count = (...wanted: BookingStatus[]) =>
    wanted.reduce((sum, status) => sum + (visits[status] ?? 0), 0);
  const came = count('arrived', 'done');
  const missed = count('no_show');
  return (
    <TablePane
      id="booking"
      load={load}
      tools={tools}
      file={file}
      empty={t('reports.booking.none')}
      rows={people}
      columns={columns}
      keyOf={({ staff_id }) => staff_id}
      sum={
        load.data && (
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
              { label: t('reports.booking.expected'), value: fmtCount(count('booked', 'pending_dp')) },
            ]}
          />
        )
      }
    />
  );
}
