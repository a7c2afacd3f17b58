import type { BookingHourRow, BookingHours } from '@meradin/wire/booking/bookingSettings';
import { parseClock } from '../../kit/format/clock';

const DAY_MIN = 1440;
const [OPENS, CLOSES] = [9 * 60, 21 * 60];

/** The hours from Monday to Sunday, also of a week that nobody has written down yet. */
export const weekHours = ({ days, fallback }: BookingHours): BookingHourRow[] =>
  [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
    const own = days.find((day) => (day.weekday || 7) === weekday);
    const { open_min, close_min } = own ?? fallback ?? { open_min: OPENS, close_min: CLOSES };
    // Hours for bookings end at midnight, also where the outlet is open for longer.
    const isPastMidnight = !own && close_min <= open_min;
    return {
      weekday,
      open_min,
      close_min: isPastMidnight ? DAY_MIN : close_min,
      closed: own?.closed ?? false,
    };
  });

export const isDayValid = ({ closed, open_min, close_min }: BookingHourRow): boolean =>
  closed || open_min < close_min;

/** Whether somebody may have booked what a day no longer has. */
export function isShorter(day: BookingHourRow, week: readonly BookingHourRow[]): boolean {
  const before = week.find(({ weekday }) => weekday === day.weekday);
  if (!before || before.closed) return false;
  return day.closed || day.open_min > before.open_min || day.close_min < before.close_min;
}

/** As the pad takes it: four digits. */
export const padOfMinute = (minute: number): string =>
  [Math.floor(minute / 60) % 24, minute % 60].map((part) => String(part).padStart(2, '0')).join('');

/** Midnight opens a day, and closes it. */
export function minuteOfPad(text: string, side: 'open_min' | 'close_min'): number | null {
  const time = parseClock(text);
  if (!time) return null;
  const minute = time.h * 60 + time.m;
  return minute === 0 && side === 'close_min' ? DAY_MIN : minute;
}
