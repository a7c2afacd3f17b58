/** "Januari", and with its year where that could be mistaken. */
export const monthName = (month: string, locale: string, withYear = false): string =>
  new Intl.DateTimeFormat(locale, {
    month: 'long',
    ...(withYear && { year: 'numeric' }),
    timeZone: 'UTC',
  }).format(new Date(`${month}-01`));
