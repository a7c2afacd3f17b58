import { dayInMonth, dayOfISO, isoOfDay, monthOfDay } from './calendarDay.ts';

/** The same date so many months later, or the last day of a month that has no such date. */
export function addMonths(day: string, months: number): string {
  return isoOfDay(dayInMonth(monthOfDay(dayOfISO(day)!) + months, Number(day.slice(8))));
}
