/*
 * Fetches the booking report of one outlet between two dates, with the parameters URL-encoded.
 */
import type { BookingReport } from '@meradin/wire/reports/bookingReport';
import { apiFetch } from '../http/client';

export const fetchBookingReport = (outlet: string, from: string, to: string) =>
  apiFetch<BookingReport>(`/v1/bookings/report?${new URLSearchParams({ outlet, from, to })}`);
