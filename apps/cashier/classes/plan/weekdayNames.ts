/** "Sen" to "Min". */
export const weekdayNames = (locale: string): string[] => {
  const { format } = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' });
  // The fifth of January 1970 was a Monday.
  return Array.from({ length: 7 }, (_, day) => format((day + 4) * 86_400_000));
};
