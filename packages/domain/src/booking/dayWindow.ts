/** One weekday of an outlet's booking hours. Closing at or before the opening means after midnight. */
export interface BookingHoursDay {
  /** 1 is Monday, 7 is Sunday. */
  weekday: number;
  open_min: number;
  close_min: number;
  closed: boolean;
}

export type BookingHoursFallback = Pick<BookingHoursDay, 'open_min' | 'close_min'>;

/** Minutes since the date's local midnight; `close` passes 1,440 when the outlet closes after midnight. */
export interface BookingDayWindow {
  open: number;
  close: number;
}

export const MINUTE_MS = 60_000;
const DAY_MIN = 1_440;

/**
 * When the outlet takes bookings on a date, null when it doesn't. Once an outlet has weekly hours, a weekday
 * it left out is closed; the fallback serves outlets without any.
 */
export function serviceBookingDayWindow(
  date: string,
  hours: readonly BookingHoursDay[],
  fallback: BookingHoursFallback | null,
): BookingDayWindow | null {
  const midnight = utcMidnight(date);
  if (Number.isNaN(midnight)) return null;
  if (hours.length === 0) return fallback === null ? { open: 0, close: DAY_MIN } : windowOf(fallback);
  const weekday = new Date(midnight).getUTCDay() || 7;
  const day = hours.find((row) => row.weekday === weekday);
  return day === undefined || day.closed ? null : windowOf(day);
}

function windowOf({ open_min: open, close_min: close }: BookingHoursFallback): BookingDayWindow {
  return { open, close: close <= open ? close + DAY_MIN : close };
}

/** The instant that minute 0 of the date stands for. */
export function localMidnight(date: string, utcOffsetMin: number): number {
  return utcMidnight(date) - utcOffsetMin * MINUTE_MS;
}

const utcMidnight = (date: string) => Date.parse(`${date}T00:00:00Z`);
