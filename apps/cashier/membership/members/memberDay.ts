import { dayOfISO } from '@meradin/domain/schedule/calendarDay';

const formatters = new Map<string, Intl.DateTimeFormat>();

/** "28 Jan" of a business day; any other text stays as it is. */
export function memberDay(day: string, locale: string): string {
  if (dayOfISO(day) === null) return day;
  let formatter = formatters.get(locale);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short', timeZone: 'UTC' });
    formatters.set(locale, formatter);
  }
  return formatter.format(Date.parse(day));
}
