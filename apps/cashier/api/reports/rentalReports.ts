/*
 * Reads the rental reports for a range of days, one by one as JSON or all together as a
 * spreadsheet file. fetchRental takes the last segment of the path and gives back the fetcher for
 * it.
 */
import type {
  RentalBookingReport,
  RentalChangeReport,
  RentalPrepaidReport,
  RentalStaffReport,
  RentalTaxReport,
  RentalUnitReport,
} from '@meradin/wire/reports/rentalReports';
import { apiFetch, apiFetchRaw } from '../http/client';
import { type DaysParams, daysQuery } from './daysQuery';
import type { FileLocale } from './salesReports';

/**
 * The answer type can't be inferred from the segment, so the two have to be paired by hand where a
 * fetcher is made.
 */
const fetchRental =
  <Report>(source: string) =>
  (days: DaysParams) =>
    apiFetch<Report>(`/v1/rental/reports/${source}?${daysQuery(days)}`);

/** All parts of the report, as a file for spreadsheets. */
export const fetchRentalXlsx = async (days: DaysParams, locale: FileLocale): Promise<Blob> =>
  (await apiFetchRaw(`/v1/rental/reports/all?${daysQuery(days)}&locale=${locale}`)).blob();

export const fetchRentalUnits = fetchRental<RentalUnitReport>('units');
export const fetchRentalStaff = fetchRental<RentalStaffReport>('staff');
export const fetchRentalTax = fetchRental<RentalTaxReport>('tax');
export const fetchRentalBookings = fetchRental<RentalBookingReport>('booking');
/**
 * The segment differs from the name: these come from /v1/rental/reports/review.
 */
export const fetchRentalChanges = fetchRental<RentalChangeReport>('review');
export const fetchRentalPrepaid = fetchRental<RentalPrepaidReport>('kuota');
