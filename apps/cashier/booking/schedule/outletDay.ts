/** "Kam 24", by the name that the reader's language has for the day. */
export function shortDay(date: string, locale: string): string {
  const weekday = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' }).format(
    new Date(date),
  );
  return `${weekday.replace(/\.$/, '')} ${Number(date.slice(8))}`;
}

/** "Kamis, 24 Desember". */
export const longDay = (date: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  }).format(new Date(date));

/** "7,5": whole hours without a fraction. */
export const hoursText = (minutes: number, locale: string): string =>
  String(Math.round(minutes / 6) / 10).replace('.', locale === 'id-ID' ? ',' : '.');
