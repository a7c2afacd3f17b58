import { dayInMonth, dayOfISO, isoOfDay, LAST_ISO_DAY, monthOfDay, weekdayOf } from './calendarDay.ts';

/** One version of a recurring expense's schedule. Dates are ISO texts. */
export interface RecurringSchedule {
  starts_on: string;
  ends_on?: string | null;
  /** "monthly", "weekly" or "every_n_days"; each reads its own field. */
  freq: string;
  /** 1 to 31; shorter months use their last day. */
  day_of_month?: number | null;
  /** 0 for Monday to 6 for Sunday. */
  weekday?: number | null;
  /** 2 to 90 */
  every_n_days?: number | null;
  /** The date from which this version counts. */
  effective_from?: string | null;
}

/** A payout up to this many days early still settles a due date. */
const EARLY_DAYS = 7;

/** A schedule as day numbers: its dates without end, the n-th from 0, never more than `step` days apart. */
interface Rhythm {
  dateAt(n: number): number;
  step: number;
}

export function recurringValid(schedule: RecurringSchedule): boolean {
  return rhythmOf(schedule) !== null;
}

/** The due dates from `from` to `to`, each by the version in force on it. */
export function recurringDueDates(
  versions: readonly RecurringSchedule[],
  from: string,
  to: string,
): string[] {
  const first = dayOfISO(from);
  const last = dayOfISO(to);
  if (first === null || last === null) return [];
  const inForce = versions
    .flatMap((schedule) => {
      const since = dayOfISO(schedule.effective_from);
      return since === null ? [] : [{ schedule, since }];
    })
    .sort((a, b) => a.since - b.since);
  return inForce.flatMap(({ schedule, since }, index) => {
    const replaced = inForce[index + 1]?.since ?? Infinity;
    return datesBetween(schedule, Math.max(first, since), Math.min(last, replaced - 1)).map(isoOfDay);
  });
}

/** The n-th date of a schedule from 1, whatever its end; the empty text when there is none. */
export function recurringNthDate(schedule: RecurringSchedule, n: number): string {
  const rhythm = rhythmOf(schedule);
  if (!rhythm || !Number.isInteger(n) || n < 1) return '';
  const day = rhythm.dateAt(n - 1);
  return day <= LAST_ISO_DAY ? isoOfDay(day) : '';
}

export function recurringPayoutSettles(dueOn: string, paidOn: string): boolean {
  const due = dayOfISO(dueOn);
  const paid = dayOfISO(paidOn);
  return due !== null && paid !== null && paid >= due - EARLY_DAYS;
}

/** Where to look for the payouts that settle a range's due dates. */
export function recurringPayoutWindow(from: string, to: string): { from: string; to: string } {
  const first = dayOfISO(from);
  return { from: first === null ? from : isoOfDay(first - EARLY_DAYS), to };
}

function datesBetween(schedule: RecurringSchedule, first: number, last: number): number[] {
  const rhythm = rhythmOf(schedule);
  if (!rhythm) return [];
  const until = Math.min(last, dayOfISO(schedule.ends_on) ?? last);
  const dates: number[] = [];
  let n = Math.max(0, Math.floor((first - rhythm.dateAt(0)) / rhythm.step));
  while (rhythm.dateAt(n) < first) n++;
  for (; rhythm.dateAt(n) <= until; n++) dates.push(rhythm.dateAt(n));
  return dates;
}

/** Null for a schedule that makes no sense. */
function rhythmOf(schedule: RecurringSchedule): Rhythm | null {
  const starts = dayOfISO(schedule.starts_on);
  const ends = schedule.ends_on ? dayOfISO(schedule.ends_on) : Infinity;
  if (starts === null || ends === null || ends < starts) return null;

  const { freq, day_of_month, weekday, every_n_days } = schedule;
  if (freq === 'monthly' && isWhole(day_of_month, 1, 31)) {
    const month = monthOfDay(starts);
    const firstMonth = dayInMonth(month, day_of_month) < starts ? month + 1 : month;
    return { dateAt: (n) => dayInMonth(firstMonth + n, day_of_month), step: 31 };
  }
  if (freq === 'weekly' && isWhole(weekday ?? 0, 0, 6)) {
    const first = starts + (((weekday ?? 0) - weekdayOf(starts) + 7) % 7);
    return { dateAt: (n) => first + n * 7, step: 7 };
  }
  if (freq === 'every_n_days' && isWhole(every_n_days, 2, 90)) {
    return { dateAt: (n) => starts + n * every_n_days, step: every_n_days };
  }
  return null;
}

function isWhole(value: number | null | undefined, min: number, max: number): value is number {
  return Number.isInteger(value) && Number(value) >= min && Number(value) <= max;
}
