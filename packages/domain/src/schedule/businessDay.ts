import { dayOfISO, isoOfDay } from './calendarDay.ts';
import { utcOffsetOf } from './outletOffset.ts';

const DAY_MS = 86_400_000;

/** The most business days that a report covers. */
export const MAX_REPORT_DAYS = 90;
/** Its few figures tell a whole year, also one with a leap day. */
export const MAX_DASHBOARD_DAYS = 366;

/** Tells which day an outlet counts a moment to: it may close long after midnight. */
export interface OutletClock {
  /** After midnight, when its business day ends. */
  cutoffSeconds: number;
  /** East of Greenwich. */
  utcOffsetMin: number;
}

export interface ClockedOutlet {
  /** Such as "04:00". */
  day_end_cutoff_time?: string | null | undefined;
  utc_offset_min?: number | null | undefined;
  timezone?: string | null | undefined;
}

export function outletClock(outlet?: ClockedOutlet | null): OutletClock {
  const [, hours = 0, minutes = 0, seconds = 0] =
    /^(\d\d?):(\d\d)(?::(\d\d))?/.exec(outlet?.day_end_cutoff_time ?? '') ?? [];
  return {
    cutoffSeconds: Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds),
    utcOffsetMin: utcOffsetOf(outlet),
  };
}

/** How far UTC must be moved to read the business day off it. */
export const businessDayShiftMs = ({ cutoffSeconds, utcOffsetMin }: OutletClock): number =>
  utcOffsetMin * 60_000 - cutoffSeconds * 1000;

export const businessToday = (at: Date | number, clock: OutletClock): string =>
  new Date(Number(at) + businessDayShiftMs(clock)).toISOString().slice(0, 10);

/** When an outlet's business day begins. */
export const businessDayStart = (day: string, clock: OutletClock): Date =>
  new Date(Date.parse(day) - businessDayShiftMs(clock));

export const addDays = (day: string, days: number): string => isoOfDay(dayNumber(day) + days);

/** Both counted: 1 for a single day. */
export const daysBetween = (from: string, to: string): number => dayNumber(to) - dayNumber(from) + 1;

/** Days that no month has roll over into the next, as they do on a calendar. */
function dayNumber(day: string): number {
  const known = dayOfISO(day);
  if (known !== null) return known;
  const [year, month, date] = [day.slice(0, 4), day.slice(5, 7), day.slice(8, 10)].map(Number);
  return Date.UTC(year!, month! - 1, date) / DAY_MS;
}
