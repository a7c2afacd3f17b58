import { clockNow } from '../../api/http/serverClock';
import { type Clock, clockAt, formatClock, onOutletWall } from './clock';

const DAY_MS = 86_400_000;

const HALF_YEAR_MS = 182 * DAY_MS;

/** Without its year, people take a day for the nearest one of that name: whoever has paid for a year would seem to be out. */
export const isFar = (at: number): boolean => Math.abs(at - clockNow()) > HALF_YEAR_MS;

export const atClock = (day: Date, { h, m }: Clock): Date =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate(), h, m);

export const startOfDay = (date: Date): Date => atClock(date, { h: 0, m: 0 });

export const addDays = (date: Date, days: number): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** Rounded, since a day has 23 or 25 hours where clocks are changed. */
export const dayOffset = (from: Date, to: Date): number =>
  Math.round((startOfDay(to).getTime() - startOfDay(from).getTime()) / DAY_MS);

/** "Sen, 5 Jan" */
export function formatDay(date: Date, locale: string): string {
  try {
    return new Intl.DateTimeFormat(locale, { weekday: 'short', day: 'numeric', month: 'short' }).format(date);
  } catch {
    return `${date.getDate()}/${date.getMonth() + 1}`;
  }
}

export const whenLabel = (date: Date, clock: Clock, locale: string): string =>
  `${formatDay(date, locale)} · ${formatClock(clock, locale)}`;

/** The half hours of a day that are not over yet. */
export function halfHourSlots(day: Date, earliest: Date): Clock[] {
  const all = Array.from({ length: 48 }, (_, slot) => ({ h: Math.floor(slot / 2), m: (slot % 2) * 30 }));
  return all.filter((clock) => atClock(day, clock) >= earliest);
}

export const nextSlot = (date: Date): Date =>
  atClock(date, date.getMinutes() < 30 ? { h: date.getHours(), m: 30 } : { h: date.getHours() + 1, m: 0 });

/** Kept for UTC, in which long lists show a time in every row; the device's own zone may change meanwhile. */
const utcDayTimes = new Map<string, Intl.DateTimeFormat>();

function dayTimeFormatter(
  locale: string,
  timeZone: string | undefined,
  withYear: boolean,
): Intl.DateTimeFormat {
  const key = `${locale} ${withYear}`;
  const known = timeZone === 'UTC' && utcDayTimes.get(key);
  if (known) return known;
  const options = { day: 'numeric', month: 'short', hour: '2-digit', minute: '2-digit' } as const;
  const year = withYear ? 'numeric' : undefined;
  const made = new Intl.DateTimeFormat(locale, { ...options, year, hourCycle: 'h23', timeZone });
  if (timeZone === 'UTC') utcDayTimes.set(key, made);
  return made;
}

/** When shown data was saved, by the outlet's clock: "5 Jan 09.30". Empty for what is no time. */
export function dataTime(at: string | number, locale: string, timeZone?: string, withYear = false): string {
  const date = timeZone ? new Date(at) : onOutletWall(at);
  if (Number.isNaN(date.getTime())) return '';
  return dayTimeFormatter(locale, timeZone, withYear)
    .format(date)
    .replaceAll(',', '')
    .replace(/\s+/g, ' ')
    .replace(/(\d\d)[.:](\d\d)/, locale.startsWith('id') ? '$1.$2' : '$1:$2');
}

/** When something happened or will, which may be years away: "5 Jan 09.30", "5 Jan 2024 09.30". */
export const dayTime = (at: string | number, locale: string): string =>
  dataTime(at, locale, undefined, isFar(new Date(at).getTime()));

/** "09.30" of today, "5 Jan 09.30" of another day. */
export function timeSince(at: string | number, locale: string, now: number = Date.now()): string {
  const isToday = dayOffset(onOutletWall(at), onOutletWall(now)) === 0;
  return isToday ? clockAt(at, locale) : dayTime(at, locale);
}

/** The same by the clock on the outlet's wall, wherever the device believes it is. */
export const outletDayTime = (
  at: string | number,
  offsetMinutes: number,
  locale: string,
  withYear = isFar(new Date(at).getTime()),
): string => dataTime(new Date(at).getTime() + offsetMinutes * 60_000, locale, 'UTC', withYear);
