/**
 * Writes a range of days as short as the locale allows. Text of another shape comes back
 * unformatted, and so does a day like 2024-13-01, which fits the pattern but makes the formatter
 * throw.
 */
const isoDay = /^\d{4}-\d{2}-\d{2}$/;

/** "1–7 Mei 2024"; days that can't be read stand as they are. */
export function formatReportWindow(from: string, to: string, locale: string): string {
  const raw = `${from} – ${to}`;
  if (!isoDay.test(from) || !isoDay.test(to)) return raw;
  try {
    // Some engines put thin or narrow spaces into dates; plain ones keep the text the same
    // everywhere.
    return windowLabel(from, to, locale).replace(/[\u2009\u202f]/g, ' ');
  } catch {
    return raw;
  }
}

function windowLabel(from: string, to: string, locale: string): string {
  const formatter = (withYear: boolean) =>
    new Intl.DateTimeFormat(locale, {
      day: 'numeric',
      month: 'short',
      ...(withYear && { year: 'numeric' }),
      timeZone: 'UTC',
    });
  // A bare ISO day is read as midnight UTC, so the formatter has to use UTC as well. West of it,
  // local time would show the day before.
  const [start, end] = [new Date(from), new Date(to)];
  const full = formatter(true);
  if (from === to) return full.format(start);
  // Android's engine has no ranges.
  if (typeof full.formatRange === 'function') return full.formatRange(start, end);
  const endText = full.format(end);
  // Only where the locale puts the day first: "1–" goes before "7 Mei 2024". Otherwise both dates
  // are written out.
  if (from.slice(0, 7) === to.slice(0, 7) && /^\d/.test(endText)) return `${start.getUTCDate()}–${endText}`;
  // The start has its own year only if it differs from that of the end.
  return `${formatter(from.slice(0, 4) !== to.slice(0, 4)).format(start)} – ${endText}`;
}
