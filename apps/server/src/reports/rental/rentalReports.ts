/*
 * Binds each rental report to a path. A route turns the query into a span of outlets and days,
 * hands it with the database to the function that builds the report, and names the schema of the
 * answer. Nothing is computed or kept here. The reports that depend on the present moment also get
 * it, converted to seconds.
 */
import { LossQuery } from '@meradin/wire/reports/lossReports';
import {
  RentalBookingReport,
  RentalChangeReport,
  RentalFileQuery,
  RentalPrepaidReport,
  RentalStaffReport,
  RentalTaxReport,
  RentalUnitReport,
} from '@meradin/wire/reports/rentalReports';
import { FileAnswer } from '../../core/answer/fileAnswer.ts';
import { resource } from '../../core/resource.ts';
import { secondOf } from '../../rental/session.ts';
import { spanOf } from '../salesReports.ts';
import { XLSX_TYPE } from '../workbook.ts';
import { rentalBookingReport, rentalChangeReport } from './bookings.ts';
import { rentalPrepaidReport } from './prepaid.ts';
import { rentalWorkbook } from './rentalWorkbook.ts';
import { rentalStaffReport } from './staff.ts';
import { rentalTaxReport, rentalUnitReport } from './units.ts';

/**
 * Shared by all routes, so that they ask for the same permission. A route spreads it first and may
 * then replace a part.
 */
const days = { query: LossQuery, who: { can: 'report.sales.view' }, aside: true } as const;

/** Of games whose bill was paid on these days, so that their money is that of the sales report. */
export const rentalReportRoutes = resource('rental_reports', (route) => {
  route.get('/v1/rental/reports/units', { ...days, answer: RentalUnitReport }, (call) =>
    rentalUnitReport(call.db, spanOf(call, call.query), secondOf(call.now)),
  );
  route.get('/v1/rental/reports/staff', { ...days, answer: RentalStaffReport }, (call) =>
    rentalStaffReport(call.db, spanOf(call, call.query)),
  );
  route.get('/v1/rental/reports/tax', { ...days, answer: RentalTaxReport }, (call) =>
    rentalTaxReport(call.db, spanOf(call, call.query)),
  );
  // Replaces the query to let the reader choose a language, and answers with a file instead of a
  // schema. `no-store` keeps the figures out of caches.
  route.get('/v1/rental/reports/all', { ...days, query: RentalFileQuery }, (call) => {
    const book = rentalWorkbook(call.db, spanOf(call, call.query), secondOf(call.now), call.query.locale);
    return new FileAnswer(XLSX_TYPE, book, { 'Cache-Control': 'no-store' });
  });
  // Goes by the time that was booked, not by payment.
  route.get('/v1/rental/reports/booking', { ...days, answer: RentalBookingReport }, (call) =>
    rentalBookingReport(call.db, spanOf(call, call.query)),
  );
  // Goes by the moment of the change, so unpaid games are in it too.
  route.get('/v1/rental/reports/review', { ...days, answer: RentalChangeReport }, (call) =>
    rentalChangeReport(call.db, spanOf(call, call.query)),
  );
  route.get('/v1/rental/reports/kuota', { ...days, answer: RentalPrepaidReport }, (call) =>
    rentalPrepaidReport(call.db, spanOf(call, call.query), secondOf(call.now)),
  );
});
