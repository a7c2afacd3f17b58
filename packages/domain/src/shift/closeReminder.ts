import { outletClock } from '../schedule/businessDay.ts';
import { SITTING_MS } from '../schedule/closing.ts';
import { autoCloseAt, closingAfter, isNeverClosed, type OpeningHours } from './autoClose.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** When an outlet last came to its closing time; null without a readable one. */
export function lastClosingAt(outlet: OpeningHours, now: number): number | null {
  const [, hours, minutes] =
    /^\s*([01]?\d|2[0-3]):([0-5]\d)(:[0-5]\d)?\s*$/.exec(outlet.closes_at ?? '') ?? [];
  if (hours === undefined || isNeverClosed(outlet)) return null;
  const ahead = outletClock(outlet).utcOffsetMin * MINUTE_MS;
  const midnight = Math.floor((now + ahead) / DAY_MS) * DAY_MS - ahead;
  const today = midnight + (Number(hours) * 60 + Number(minutes)) * MINUTE_MS;
  return today > now ? today - DAY_MS : today;
}

/** The shift still runs though its people want to go home: the kitchen may be closed while others still play. */
export const closeReminderDue = (
  outlet: OpeningHours,
  openedAt: string,
  now: number,
  worked: number | null,
): boolean => lastClosingAt(outlet, now) !== null && closingAfter(openedAt, outlet, worked)!.at <= now;

/**
 * Until the server has ended the shift by itself, which waits for guests who sit there: a till that slept all night may not
 * have heard of that.
 */
export function remindsToClose(
  outlet: OpeningHours,
  openedAt: string,
  now: number,
  worked: number | null,
): boolean {
  const ends = autoCloseAt(openedAt, outlet, worked);
  return closeReminderDue(outlet, openedAt, now, worked) && !(ends && Date.parse(ends) + SITTING_MS <= now);
}
