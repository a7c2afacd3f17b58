/** "Januari" of a month or a day in it, and with its year where that could be mistaken. */
export const monthName = (day: string, locale: string, withYear = false): string =>
  new Intl.DateTimeFormat(locale, {
    month: 'long',
    ...(withYear && { year: 'numeric' }),
    timeZone: 'UTC',
  }).format(new Date(day.slice(0, 7)));
