import { addDays } from './businessDay.ts';

export const DAY_MINUTES = 24 * 60;
const MINUTE_MS = 60_000;

const two = (value: number) => String(Math.floor(value)).padStart(2, '0');
const clock = (minutes: number) => `${two(minutes / 60)}:${two(minutes % 60)}`;
const DAY = /^\d{4}-\d{2}-\d{2}$/;

export interface DaysOfPeriod {
  first: string;
  last: string;
  /** Minutes after the first day's midnight. */
  from: number;
  /** Minutes after the last day's midnight: all of them where it holds until the day is over. */
  until: number;
}

const isWhole = ({ from, until }: Pick<DaysOfPeriod, 'from' | 'until'>) =>
  from === 0 && until === DAY_MINUTES;

/**
 * What holds between two days of an outlet, by its clock. Whole days end with its business day, `cutoffMin` after
 * midnight.
 */
export function periodOfDays(
  { first, last, from = 0, until = DAY_MINUTES }: Partial<DaysOfPeriod> & { first: string; last: string },
  offsetMin: number,
  cutoffMin = 0,
) {
  const later = isWhole({ from, until }) ? cutoffMin : 0;
  const offset = `${offsetMin < 0 ? '-' : '+'}${clock(Math.abs(offsetMin))}`;
  const at = (day: string, minutes: number) =>
    `${addDays(day, Math.floor(minutes / DAY_MINUTES))}T${clock(minutes % DAY_MINUTES)}:00${offset}`;
  return { starts_at: at(first, from + later), ends_at: at(last, until + later) };
}

/** The first and last day on which something holds there; null for what nobody can read. */
export function daysOfPeriod(
  { starts_at, ends_at }: { starts_at: string; ends_at: string },
  offsetMin: number,
  cutoffMin = 0,
): DaysOfPeriod | null {
  const whole = cutoffMin > 0 && daysOfPeriod({ starts_at, ends_at }, offsetMin - cutoffMin);
  if (whole && isWhole(whole)) return whole;
  const shifted = (at: string) => Date.parse(at) + offsetMin * MINUTE_MS;
  const dayAt = (ms: number) => (Number.isNaN(ms) ? '' : new Date(ms).toISOString().slice(0, 10));
  const [start, end] = [shifted(starts_at), shifted(ends_at)];
  const [first, last] = [dayAt(start), dayAt(end - 1)];
  if (!DAY.test(first) || !DAY.test(last)) return null;
  const minutesOf = (day: string, ms: number) => Math.floor((ms - Date.parse(day)) / MINUTE_MS);
  return { first, last, from: minutesOf(first, start), until: minutesOf(last, end) };
}
