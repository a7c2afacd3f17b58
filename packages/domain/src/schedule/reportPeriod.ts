import { addDays, daysBetween, MAX_REPORT_DAYS } from './businessDay.ts';

export type PeriodPreset = 'today' | 'yesterday' | '7' | '30' | '90' | 'month' | 'lastMonth' | 'custom';

/** Business days, both included. */
export interface ReportPeriod {
  preset: PeriodPreset;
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

export const rangeAllowed = (from: string, to: string, today: string, most = MAX_REPORT_DAYS): boolean =>
  from <= to && to <= today && daysBetween(from, to) <= most;

/** The period of the same length before or after, a month for a month; null beyond today. */
export function stepPeriod(period: ReportPeriod, step: -1 | 1, today: string): ReportPeriod | null {
  const { preset, from, to } = period;
  if (preset === 'month' || to === monthEnd(from)) {
    const month = step < 0 ? addDays(from, -1) : addDays(monthEnd(from), 1);
    return month > today ? null : monthPeriod(month, today);
  }
  const days = daysBetween(from, to) * step;
  const next = { from: addDays(from, days), to: addDays(to, days) };
  return next.to > today ? null : { preset: 'custom', ...next };
}
