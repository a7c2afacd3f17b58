import { type BookingDayWindow, serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { localDate } from '@meradin/domain/schedule/localDate';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import { getOutlet, outletUtcOffsetMin } from '../api/outlet/outlets';
import { peekRentalOutlet } from '../api/rental/rentalConfig';

const DAY_MIN = 1_440;
const WEEK = Array.from({ length: 7 }, (_, day) => `2024-01-0${day + 1}`);

/**
 * When an outlet is open on a date, in minutes since its midnight: past 1,440 after the next one. "unknown" where nobody
 * has said it, null on days on which it stays closed.
 */
export function openingOn(outletId: string, date: string): BookingDayWindow | 'unknown' | null {
  const outlet = getOutlet(outletId);
  const rented = peekRentalOutlet(outletId);
  const [open_min, close_min] = [clockMinutes(outlet?.opens_at), clockMinutes(outlet?.closes_at)];
  const fallback = open_min !== null && close_min !== null ? { open_min, close_min } : null;
  const hours = (rented?.hours_set_at && rented.hours) || [];
  return hours.length === 0 && !fallback ? 'unknown' : serviceBookingDayWindow(date, hours, fallback);
}

/**
 * By which an outlet's days are told apart, as its clocks are by their offset: whoever comes half an hour past midnight
 * belongs to the evening before, where guests are still there by then.
 */
export function dayOffsetMin(outletId: string): number {
  const late = WEEK.map((date) => {
    const hours = openingOn(outletId, date);
    const isAllDay = hours && hours !== 'unknown' && hours.close - hours.open >= DAY_MIN;
    return hours && hours !== 'unknown' && !isAllDay ? hours.close - DAY_MIN : 0;
  });
  return outletUtcOffsetMin(outletId) - Math.max(0, ...late);
}

/** Whether guests would stand before a closed door. */
export function isClosedAt(outletId: string, at: number): boolean {
  const day = localDate(at, dayOffsetMin(outletId));
  const hours = openingOn(outletId, day);
  if (hours === 'unknown') return false;
  const minute = at / 60_000 + outletUtcOffsetMin(outletId) - Date.parse(day) / 60_000;
  return !hours || minute < hours.open || minute >= hours.close;
}
