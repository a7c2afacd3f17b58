import { addDays } from '../schedule/businessDay.ts';
import { dayInMonth, dayOfISO, isoOfDay, monthOfDay } from '../schedule/calendarDay.ts';

export interface RenewalTerms {
  /** "end" goes on where the last period ends, "today" begins on the day of the sale. */
  renewFrom: 'end' | 'today';
  /** So many days after its end, a sale still renews a membership. */
  graceDays: number;
  unit: 'days' | 'months';
  /** How many of them a period has. */
  value: number;
}

export interface RenewalSale extends RenewalTerms {
  /** The last day of what the member has now, or null. */
  currentEnd: string | null;
  saleDate: string;
  periods: number;
}

/** The days that a sale buys, and whether they renew what the member had. */
export function memberRenewal(sale: RenewalSale): { start: string; end: string; renew: boolean } {
  const { currentEnd, saleDate, renewFrom, graceDays, unit, value, periods } = sale;
  const renew = currentEnd !== null && saleDate <= addDays(currentEnd, graceDays);
  const start = renew && renewFrom === 'end' ? addDays(currentEnd, 1) : saleDate;
  return { start, end: memberPeriodEnd(start, unit, value * periods), renew };
}

/** A month ends the day before the same date, or on its last day where it has no such date. */
export function memberPeriodEnd(start: string, unit: 'days' | 'months', count: number): string {
  if (unit === 'days') return addDays(start, count - 1);
  const date = Number(start.slice(8));
  const month = monthOfDay(dayOfISO(start)!) + count;
  const same = dayInMonth(month, date);
  return isoOfDay(Number(isoOfDay(same).slice(8)) < date ? same : same - 1);
}
