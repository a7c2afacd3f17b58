/** Made once for each locale: long lists show a day in every row. */
const formatters = new Map<string, Intl.DateTimeFormat>();

/** "Rab, 23 Des" of a business day. */
export function dayLabel(day: string, locale: string): string {
  let known = formatters.get(locale);
  if (!known) {
    const options = { weekday: 'short', day: 'numeric', month: 'short', timeZone: 'UTC' } as const;
    known = new Intl.DateTimeFormat(locale, options);
    formatters.set(locale, known);
  }
  return known.format(new Date(day));
}
