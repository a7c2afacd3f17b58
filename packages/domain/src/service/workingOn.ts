import { dayOfISO, weekdayOf } from '../schedule/calendarDay.ts';

interface Rostered {
  archived_at?: string | null;
  serves: boolean;
  /** 1 is Monday, 7 is Sunday. */
  regular_days_off: readonly number[];
  days: readonly { business_date: string; status: string }[];
}

/**
 * Whether somebody serves on a date: what was said for that very day counts before the weekly days off. Whoever has left
 * did so until then.
 */
export function workingOn({ archived_at, serves, regular_days_off, days }: Rostered, date: string): boolean {
  const day = dayOfISO(date);
  if (!serves || day === null || (archived_at && date >= archived_at.slice(0, 10))) return false;
  const exception = days.find(({ business_date }) => business_date === date);
  if (exception) return exception.status === 'on';
  return !regular_days_off.includes(weekdayOf(day) + 1);
}
