import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { DaySales, HourSales, WeekdaySales } from '@meradin/wire/reports/salesReports';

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

/** Monday first. A weekday that comes once more in the period must not look better for it. */
export function weekdayRows(rows: readonly WeekdaySales[], from: string, to: string): WeekdayRow[] {
  const weekdays = Array.from({ length: daysBetween(from, to) }, (_, at) =>
    new Date(addDays(from, at)).getUTCDay(),
  );
  return MONDAY_FIRST.map((dow) => {
    const { gross = 0, tx_count: tx = 0 } = rows.find((row) => row.dow === dow) ?? {};
    const days = weekdays.filter((day) => day === dow).length;
    return { dow, days, gross, tx, avg: days ? Math.round(gross / days) : 0 };
  });
}
