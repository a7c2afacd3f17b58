/*
 * Reads and changes an outlet's booking settings and hours over HTTP; each call answers with the
 * settings, so a caller can show the new state without fetching again.
 */
import type {
  BookingHourRow,
  BookingSettingsAnswer,
  BookingSettingsChange,
} from '@meradin/wire/booking/bookingSettings';
import { apiFetch, apiSend } from '../http/client';

const pathOf = (outletId: string, what: string) => `/v1/outlets/${encodeURIComponent(outletId)}/${what}`;

export const fetchBookingSettings = (outletId: string): Promise<BookingSettingsAnswer> =>
  apiFetch(pathOf(outletId, 'booking-settings'));

export const patchBookingSettings = (
  outletId: string,
  change: BookingSettingsChange,
): Promise<BookingSettingsAnswer> => apiSend('PATCH', pathOf(outletId, 'booking-settings'), change);

/**
 * The rows are wrapped in an object under "days", not sent as a bare list.
 */
export const putBookingHours = (outletId: string, days: BookingHourRow[]): Promise<BookingSettingsAnswer> =>
  apiSend('PUT', pathOf(outletId, 'booking-hours'), { days });
