import { wallOffsetMin } from '../../api/outlet/wallOffset';

/** A time of day: hours 0 to 23, minutes 0 to 59. */
export interface Clock {
  h: number;
  m: number;
}

/** Made once for each locale: long lists show a time in every row. */
const formatters = new Map<string, Intl.DateTimeFormat>();
const separators = new Map<string, string>();

const twoDigits = (value: number) => String(value).padStart(2, '0');

function formatter(locale: string): Intl.DateTimeFormat {
  let known = formatters.get(locale);
  if (!known) {
    // In UTC, or a change of the device's time zone would shift what the kept formatter writes.
    const options = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone: 'UTC' } as const;
    known = new Intl.DateTimeFormat(locale, options);
    formatters.set(locale, known);
  }
  return known;
}

/** "09.30" in Indonesian, "09:30" in English and Chinese. */
export function formatClock({ h, m }: Clock, locale: string): string {
  try {
    return formatter(locale).format(Date.UTC(2000, 0, 1, h, m));
  } catch {
    return `${twoDigits(h)}:${twoDigits(m)}`;
  }
}

function separator(locale: string): string {
  let known = separators.get(locale);
  if (known === undefined) {
    known = /^\d\d(\D)\d\d$/.exec(formatClock({ h: 1, m: 2 }, locale))?.[1] ?? ':';
    separators.set(locale, known);
  }
  return known;
}

export const clockHm = (hours: number, minutes: number, locale: string): string =>
  twoDigits(hours) + separator(locale) + twoDigits(minutes);

export const clockOfMinute = (minuteOfDay: number, locale: string): string =>
  clockHm(Math.floor(minuteOfDay / 60), minuteOfDay % 60, locale);

/**
 * A date whose own hours and days are those on the wall of the outlet that this device serves. Until it serves one, they
 * are its own. To be read, not to be sent or compared: it is another moment.
 */
export function onOutletWall(at: Date | string | number): Date {
  const date = new Date(at);
  const offset = wallOffsetMin() ?? -date.getTimezoneOffset();
  return new Date(date.getTime() + (offset + date.getTimezoneOffset()) * 60_000);
}

/** The time of day at the outlet; empty without a valid time. */
export function clockAt(at: Date | string | number | null | undefined, locale: string): string {
  if (at === null || at === undefined || at === '') return '';
  const date = onOutletWall(at);
  if (Number.isNaN(date.getTime())) return '';
  return formatClock({ h: date.getHours(), m: date.getMinutes() }, locale);
}

/** What the clock on the outlet's wall shows, wherever the device believes it is. */
export function fmtWall(epochMs: number, offsetMinutes: number, locale: string): string {
  const wall = new Date(epochMs + offsetMinutes * 60_000);
  if (Number.isNaN(wall.getTime())) return '';
  return formatClock({ h: wall.getUTCHours(), m: wall.getUTCMinutes() }, locale);
}

/** Reads "9:30", "09.30", "930" and "9". */
export function parseClock(typed: string): Clock | null {
  const [, hours, minutes = '0'] = /^(\d{1,2})(?:[:.]?(\d\d))?$/.exec(typed.trim()) ?? [];
  const clock = { h: Number(hours), m: Number(minutes) };
  return hours !== undefined && clock.h < 24 && clock.m < 60 ? clock : null;
}
