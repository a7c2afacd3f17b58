import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { DaySales, HourSales, SalesReport, WeekdaySales } from '@meradin/wire/reports/salesReports';

/** Every hour from the first sale to the last, in the order of a business day; `others` are to be among them. */
export function fillHours(
  rows: readonly HourSales[],
  others: readonly number[] = [],
  /** The hour in which the business day begins. */
  start = 0,
): HourSales[] {
  const byHour = new Map(rows.map((row) => [row.hour, row]));
  const places = [...byHour.keys(), ...others].map((hour) => (hour - start + 24) % 24);
  const first = Math.min(...places);
  return Array.from({ length: places.length && Math.max(...places) - first + 1 }, (_, at) => {
    const hour = (start + first + at) % 24;
    return byHour.get(hour) ?? { hour, gross: 0, received: 0, tx_count: 0 };
  });
}

export function fillDays(rows: readonly DaySales[], from: string, to: string): DaySales[] {
  const byDate = new Map(rows.map((row) => [row.date, row]));
  return Array.from({ length: daysBetween(from, to) }, (_, at) => {
    const date = addDays(from, at);
    return byDate.get(date) ?? { date, gross: 0, net: 0, received: 0, tx_count: 0 };
  });
}

/** A shop that has only begun must not look worse for the days before: then the period starts with its first sale. */
export function soldSince(
  { by_day, previous_period }: Pick<SalesReport, 'by_day' | 'previous_period'>,
  from: string,
): string {
  const isNew = previous_period?.summary.transactions_count === 0;
  const dates = isNew ? by_day.filter(({ tx_count }) => tx_count > 0).map(({ date }) => date) : [];
  return dates.sort()[0] ?? from;
}

export interface WeekdayRow {
  /** 0 is Sunday. */
  dow: number;
  /** So many there are within the period. */
  days: number;
  gross: number;
  tx: number;
  /** For each of these days. */
  avg: number;
}

const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0];

/**
 * Monday first. A weekday that comes once more in the period must not look better for it, nor worse for a day that isn't
 * over: `running` is left out.
 */
export function weekdayRows(
  rows: readonly WeekdaySales[],
  from: string,
  to: string,
  running?: DaySales,
): WeekdayRow[] {
  const dates = Array.from({ length: daysBetween(from, to) }, (_, at) => addDays(from, at));
  const weekdayOf = (date: string) => new Date(date).getUTCDay();
  return MONDAY_FIRST.map((dow) => {
    const all = rows.find((row) => row.dow === dow) ?? { gross: 0, tx_count: 0 };
    const out = running && weekdayOf(running.date) === dow ? running : { gross: 0, tx_count: 0 };
    const gross = all.gross - out.gross;
    const days = dates.filter((date) => weekdayOf(date) === dow && date !== running?.date).length;
    return { dow, days, gross, tx: all.tx_count - out.tx_count, avg: days ? Math.round(gross / days) : 0 };
  });
}
