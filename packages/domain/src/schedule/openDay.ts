import { clockMinutes } from '../text/clockMinutes.ts';
import { type ClockedOutlet, outletClock } from './businessDay.ts';
import { localDate } from './localDate.ts';
import { utcOffsetOf } from './outletOffset.ts';

/** The days of an outlet, which go on past midnight until it has closed. */
export interface OpenDays {
  utc_offset_min: number;
  /** So long after midnight the day before lasts. */
  day_end_min?: number | undefined;
}

interface OpenOutlet extends ClockedOutlet {
  /** Such as "09:00"; empty where nobody has said it. */
  opens_at?: string | undefined;
  closes_at?: string | undefined;
}

/** On the night before a holiday, a barber cuts hair until two, whatever stands on the door: nobody goes home at midnight. */
const HOME_MIN = 240;

/**
 * The day of those who work: it ends neither with the books nor while the doors are open, but once everybody has gone
 * home, and at the latest when they open again.
 */
export function openDaysOf(outlet?: OpenOutlet | null): OpenDays {
  const booksEnd = outletClock(outlet).cutoffSeconds / 60;
  const [opens, closes] = [clockMinutes(outlet?.opens_at), clockMinutes(outlet?.closes_at)];
  const isKnown = opens !== null && closes !== null;
  const closed = isKnown && closes <= opens ? closes : 0;
  const home = Math.max(booksEnd, closed, HOME_MIN);
  return {
    utc_offset_min: utcOffsetOf(outlet),
    day_end_min: isKnown ? Math.min(home, opens) : home,
  };
}

/**
 * The one answer to which day a moment belongs to, for whoever works, is expected or sits there: at a quarter past
 * midnight it is still the evening before.
 */
export const openDayAt = (days: OpenDays, ms: number): string =>
  localDate(ms, days.utc_offset_min - (days.day_end_min ?? 0));

/** When one of these days begins. */
export const openDayStart = ({ utc_offset_min, day_end_min = 0 }: OpenDays, date: string): number =>
  Date.parse(date) + (day_end_min - utc_offset_min) * 60_000;
