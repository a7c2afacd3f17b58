import { DAY_MS, outletMidnightMs, WIB_OFFSET_MIN } from '../api/txPeriod';

const MINUTE_MS = 60_000;

/**
 * The days of a range, for paper that is read later: "Rabu, 23 Desember 2026" or "17 Des – 23 Des 2026". By the
 * clocks of the outlet, whatever the device's say. Empty for what is no range.
 */
export function formatWibRange(
  from: string,
  to: string,
  offsetMin = WIB_OFFSET_MIN,
  locale = 'id-ID',
): string {
  // The end itself belongs to the next day.
  const [first, last] = [Date.parse(from), Date.parse(to) - 1] as const;
  const say = (at: number, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' }).format(at + offsetMin * MINUTE_MS);
  try {
    if (last - outletMidnightMs(first, offsetMin) < DAY_MS) {
      return say(last, { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' });
    }
    const short = { day: 'numeric', month: 'short' } as const;
    return `${say(first, short)} – ${say(last, { ...short, year: 'numeric' })}`;
  } catch {
    return '';
  }
}
