import { isFar } from '../../kit/format/days';

/** "Kam 24", by the name that the reader's language has for the day: only where the month stands beside it. */
export function shortDay(date: string, locale: string): string {
  const weekday = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' }).format(
    new Date(date),
  );
  return `${weekday.replace(/\.$/, '')} ${Number(date.slice(8))}`;
}

/** "Kamis, 24 Desember", and "Jumat, 24 Desember 2027" of a day that is far. */
export const longDay = (date: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    year: isFar(Date.parse(date)) ? 'numeric' : undefined,
    timeZone: 'UTC',
  }).format(new Date(date));

/** "7,5": whole hours without a fraction. */
export const hoursText = (minutes: number, locale: string): string =>
  String(Math.round(minutes / 6) / 10).replace('.', locale === 'id-ID' ? ',' : '.');
