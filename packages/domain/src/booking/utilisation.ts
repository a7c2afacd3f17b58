/*
 * Measures how much of a day's opening hours is covered by busy ranges. The day window is turned
 * into instants, then the ranges are walked by start time while a marker remembers how far time
 * has been counted.
 */
import {
  type BookingHoursDay,
  type BookingHoursFallback,
  localMidnight,
  MINUTE_MS,
  serviceBookingDayWindow,
} from './dayWindow.ts';
import type { BusyRange } from './slots.ts';

export interface UtilisationInput {
  date: string;
  utc_offset_min: number;
  hours: readonly BookingHoursDay[];
  fallback: BookingHoursFallback | null;
  working: boolean;
  busy: readonly Pick<BusyRange, 'from_ms' | 'until_ms'>[];
}

export interface Utilisation {
  available_min: number;
  filled_min: number;
}

/** How much of the day's booking hours a staff member is taken; time taken twice counts once. */
export function serviceBookingUtilisation(input: UtilisationInput): Utilisation {
  const window = serviceBookingDayWindow(input.date, input.hours, input.fallback);
  if (window === null) return { available_min: 0, filled_min: 0 };
  const midnight = localMidnight(input.date, input.utc_offset_min);
  const closing = midnight + window.close * MINUTE_MS;

  // Starting at opening cuts off earlier time: 8:00 to 9:05 adds just 5 minutes.
  let counted = midnight + window.open * MINUTE_MS;
  let filled = 0;
  // The copy leaves the caller's array alone. Out of order, a late range would move the marker
  // past earlier ones and lose their time.
  for (const range of [...input.busy].sort((a, b) => a.from_ms - b.from_ms)) {
    const until = Math.min(range.until_ms, closing);
    const from = Math.max(range.from_ms, counted);
    if (until <= from) continue;
    filled += until - from;
    counted = until;
  }
  return {
    available_min: input.working ? window.close - window.open : 0,
    filled_min: Math.floor(filled / MINUTE_MS),
  };
}
