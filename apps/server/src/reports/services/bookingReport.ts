/*
 * Serves the booking figures of one outlet over a range of days: the window is checked first, then
 * the outlet is looked up for the caller, and bookingFigures does the counting.
 */
import { daysBetween } from '@meradin/domain/schedule/businessDay';
import { BookingDayQuery } from '@meradin/wire/booking/bookings';
import { BookingReport } from '@meradin/wire/reports/bookingReport';
import { bookingFigures } from '../../booking/bookingFigures.ts';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { outletsOf } from '../salesReports.ts';

/** Three whole months. */
const MAX_DAYS = 93;

export const bookingReportRoutes = resource('booking_report', (route) => {
  route.get(
    '/v1/bookings/report',
    { who: { can: 'report.sales.view' }, aside: true, query: BookingDayQuery, answer: BookingReport },
    (call) => {
      const { outlet: id, from, to } = call.query;
      if (from > to) refuse(422, 'window_invalid');
      if (daysBetween(from, to) > MAX_DAYS) refuse(422, 'window_too_large');
      // The `!` holds only if outletsOf yields an outlet for this id or throws.
      const [outlet] = outletsOf(call, id);
      return bookingFigures(call.db, outlet!, from, to);
    },
  );
});
