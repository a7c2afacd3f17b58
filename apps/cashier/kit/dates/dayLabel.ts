import { isFar } from '../format/days';

/** Made once for each locale: long lists show a day in every row. */
const formatters = new Map<string, Intl.DateTimeFormat>();

/** "Rab, 23 Des" of a business day, "Kam, 23 Des 2027" of one that is far. */
export function dayLabel(day: string, locale: string): string {
  const year = isFar(Date.parse(day)) ? 'numeric' : undefined;
  const key = `${locale} ${year}`;
  let known = formatters.get(key);
  if (!known) {
    const options = { weekday: 'short', day: 'numeric', month: 'short', timeZone: 'UTC' } as const;
    known = new Intl.DateTimeFormat(locale, { ...options, year });
    formatters.set(key, known);
  }
  return known.format(new Date(day));
}
