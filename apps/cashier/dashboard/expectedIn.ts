import { addDays } from '@meradin/domain/schedule/businessDay';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { SalesForecast } from '@meradin/wire/reports/salesForecast';

/** The last day of a range that still goes on; null when all of its days are over. */
export function lastDayOf({ preset, from, to }: ReportPeriod, today: string): string | null {
  switch (preset) {
    case 'today':
      return today;
    case 'week':
      return addDays(from, 6);
    case 'month':
      return addDays(addMonths(`${today.slice(0, 7)}-01`, 1), -1);
    default:
      return to >= today ? today : null;
  }
}

/** What has come in, what today may still bring, and the days after it. Days that nobody can guess bring nothing. */
export function expectedIn(
  days: SalesForecast['days'],
  { today, received, receivedToday }: { today: string; received: number; receivedToday: number },
): number {
  return days.reduce(
    (sum, { date, expected_minor }) =>
      sum + (date === today ? Math.max(0, expected_minor - receivedToday) : expected_minor),
    received,
  );
}
