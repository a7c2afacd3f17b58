import { isoOfDay, weekdayOf } from '../../schedule/calendarDay.ts';

export const MINUTES_PER_DAY = 1_440;
const SECONDS_PER_DAY = 86_400;

/**
 * The local day of an instant, counted from 1970-01-01. With a cut-off the day begins that many minutes
 * after midnight, so the small hours still belong to the day before.
 */
export function rentalDayNumber(at: number, utcOffsetMin: number, cutoffMin: number): number {
  return Math.floor((at + (utcOffsetMin - cutoffMin) * 60) / SECONDS_PER_DAY);
}

export const rentalISODate = isoOfDay;
export const rentalWeekday = weekdayOf;

export function rentalDayInMask(days: number, weekday: number): boolean {
  return (days & (1 << weekday)) !== 0;
}

/** The minute of the local day, 0 to 1,439. */
export function rentalClockMinute(at: number, utcOffsetMin: number): number {
  const midnight = rentalDayNumber(at, utcOffsetMin, 0) * SECONDS_PER_DAY;
  return Math.floor((at + utcOffsetMin * 60 - midnight) / 60);
}

/** Whether a minute of the day lies in [start, end), which may run past midnight; equal ends are a whole day. */
export function rentalClockInRange(startMin: number, endMin: number, minute: number): boolean {
  if (startMin === endMin) return true;
  if (startMin < endMin) return minute >= startMin && minute < endMin;
  return minute >= startMin || minute < endMin;
}

/** The minutes from a start to an end on the clock, 1 to 1,440. */
export function clockRangeLength(startMin: number, endMin: number): number {
  return ((endMin - startMin - 1 + MINUTES_PER_DAY) % MINUTES_PER_DAY) + 1;
}
