import { addDays, daysBetween, MAX_REPORT_DAYS } from './businessDay.ts';

/** "2026-12" is that month, as far as it has come; a week began on Monday. */
export type PeriodName =
  'today' | 'yesterday' | 'week' | '7' | '30' | '90' | 'month' | 'lastMonth' | `${number}-${number}`;

/** Business days, both included. */
export interface ReportPeriod {
  preset: PeriodName | 'custom';
  from: string;
  to: string;
}

const monthStart = (day: string) => `${day.slice(0, 7)}-01`;
const monthEnd = (day: string) => addDays(monthStart(addDays(monthStart(day), 31)), -1);

/** Null for what is no preset, and for 'custom', whose days are chosen. */
export function periodOf(preset: string, today: string): ReportPeriod | null {
  switch (preset) {
    case 'today':
      return { preset, from: today, to: today };
    case 'yesterday':
      return { preset, from: addDays(today, -1), to: addDays(today, -1) };
    case '7':
    case '30':
    case '90':
      return { preset, from: addDays(today, 1 - Number(preset)), to: today };
    case 'month':
      return { preset, from: monthStart(today), to: today };
    case 'lastMonth': {
      const to = addDays(monthStart(today), -1);
      return { preset, from: monthStart(to), to };
    }
    default:
      return null;
  }
}

/** A calendar month, as far as it has come. */
export function monthPeriod(month: string, today: string): ReportPeriod {
  const end = monthEnd(month);
  return { preset: 'custom', from: monthStart(month), to: end < today ? end : today };
}

/**
 * What somebody has chosen, as of today: what has a name stands for other days tomorrow, also where it comes with those
 * that it had when it was chosen.
 */
export function periodAsOf(chosen: PeriodName | ReportPeriod, today: string): ReportPeriod {
  const preset = typeof chosen === 'string' ? chosen : chosen.preset;
  if (preset === 'custom') return chosen as ReportPeriod;
  if (preset === 'week') {
    const sinceMonday = (new Date(today).getUTCDay() + 6) % 7;
    return { preset, from: addDays(today, -sinceMonday), to: today };
  }
  // Where the day ends later, a new month may not have begun yet.
  return periodOf(preset, today) ?? { ...monthPeriod(preset < today ? preset : today, today), preset };
}

/** Days that were picked one by one. Those until today are called as everybody calls them, and move on. */
export function pickedPeriod(from: string, to: string, today: string): ReportPeriod {
  const named = (['today', '7', '30'] as const).map((name) => periodAsOf(name, today));
  return named.find((period) => period.from === from && period.to === to) ?? { preset: 'custom', from, to };
}

export const monthNameOf = (day: string): PeriodName => day.slice(0, 7) as `${number}-${number}`;

export const rangeAllowed = (from: string, to: string, today: string, most = MAX_REPORT_DAYS): boolean =>
  from <= to && to <= today && daysBetween(from, to) <= most;

/** A month, and not some days that happen to end with one. */
const isMonth = ({ preset, from, to }: ReportPeriod): boolean =>
  preset === 'month' ||
  preset === monthNameOf(from) ||
  (preset !== '30' && from === monthStart(from) && to === monthEnd(from));

/** The period of the same length before or after, a month for a month; null beyond today. */
export function stepPeriod(period: ReportPeriod, step: -1 | 1, today: string): ReportPeriod | null {
  const { from, to } = period;
  if (isMonth(period)) {
    const month = step < 0 ? addDays(from, -1) : addDays(monthEnd(from), 1);
    return month > today ? null : periodAsOf(monthNameOf(month), today);
  }
  const days = daysBetween(from, to) * step;
  const next = { from: addDays(from, days), to: addDays(to, days) };
  return next.to > today ? null : pickedPeriod(next.from, next.to, today);
}
