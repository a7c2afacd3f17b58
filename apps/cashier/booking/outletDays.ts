import { isoOfDay } from '@meradin/domain/schedule/calendarDay';
import type { Translate } from '../i18n/translate';
import { dayLabel } from '../kit/dates/dayLabel';

const DAY_MS = 86_400_000;
const HALF_HOUR_MS = 1_800_000;

/** The offset is that of the outlet's days: see `openingHours.ts`. */
const dayNumber = (epochMs: number, offsetMin: number) => Math.floor((epochMs + offsetMin * 60_000) / DAY_MS);

/** Whole days from today by the outlet's calendar. */
export const daysAhead = (time: string, now: number, offsetMin: number): number =>
  dayNumber(Date.parse(time) || now, offsetMin) - dayNumber(now, offsetMin);

/** The outlet's day as "2026-12-24". */
export const dayText = (ahead: number, now: number, offsetMin: number): string =>
  isoOfDay(dayNumber(now, offsetMin) + ahead);

/** "Besok", or "Jum, 25 Des". */
export function dayOfOutlet(
  ahead: number,
  now: number,
  offsetMin: number,
  locale: string,
  t: Translate,
): string {
  if (ahead === 0) return t('reservasi.form.today');
  if (ahead === 1) return t('reservasi.form.tomorrow');
  return dayLabel(dayText(ahead, now, offsetMin), locale);
}

/** The half hours of one of the outlet's days that are still to come. */
export function halfHoursOf(ahead: number, now: number, offsetMin: number): number[] {
  const start = (dayNumber(now, offsetMin) + ahead) * DAY_MS - offsetMin * 60_000;
  return Array.from({ length: 48 }, (_, slot) => start + slot * HALF_HOUR_MS).filter(
    (at) => at > now - HALF_HOUR_MS,
  );
}

/** The same clock time on another day. */
export const onDay = (at: number, ahead: number, now: number, offsetMin: number): number =>
  at + (ahead - (dayNumber(at, offsetMin) - dayNumber(now, offsetMin))) * DAY_MS;
