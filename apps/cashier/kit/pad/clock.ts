/**
 * Writes hours and minutes with the locale's own separator and reads typed times into one fixed
 * form. The separator is found by formatting 01:02, once per locale, and kept in this map.
 */
const separators = new Map<string, string>();

function clockSeparator(locale: string): string {
  let separator = separators.get(locale);
  if (separator === undefined) {
    // Any other shape, such as the empty text after a failure, falls back on a colon.
    separator = /^\d\d(\D)\d\d$/.exec(oneTwo(locale))?.[1] ?? ':';
    separators.set(locale, separator);
  }
  return separator;
}

function oneTwo(locale: string): string {
  try {
    const clock = new Intl.DateTimeFormat(locale, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' });
    return clock.format(new Date(2000, 0, 1, 1, 2));
  } catch {
    return '';
  }
}

/** "09.30" in Indonesian, "09:30" elsewhere. */
export const clockHm = (hours: number, minutes: number, locale: string) =>
  [hours, minutes].map((part) => String(part).padStart(2, '0')).join(clockSeparator(locale));

/** A typed time as "09:30": 9:30, 09.30, 930, or whole hours alone. */
export function parseClock(text: string): string | null {
  // "930" can't split as 93 and 0, so it becomes 9 and 30.
  const typed = /^(\d{1,2})(?:[:.]?(\d{2}))?$/.exec(text.trim());
  if (!typed) return null;
  const [, hours = '', minutes = '00'] = typed;
  return Number(hours) < 24 && Number(minutes) < 60 ? `${hours.padStart(2, '0')}:${minutes}` : null;
}
