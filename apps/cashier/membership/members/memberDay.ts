import { dayOfISO } from '@meradin/domain/schedule/calendarDay';
import { isFar } from '../../kit/format/days';

const formatters = new Map<string, Intl.DateTimeFormat>();

/** "28 Jan" of a business day, "28 Jan 2028" of one that is far; any other text stays as it is. */
export function memberDay(day: string, locale: string): string {
  if (dayOfISO(day) === null) return day;
  const year = isFar(Date.parse(day)) ? 'numeric' : undefined;
  const key = `${locale} ${year}`;
  let formatter = formatters.get(key);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short', year, timeZone: 'UTC' });
    formatters.set(key, formatter);
  }
  return formatter.format(Date.parse(day));
}
