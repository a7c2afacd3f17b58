/*
 * Works out when an outlet last closed and whether it is open, by minutes of its own local day.
 * Hours that are absent or equal tell nothing: the business day then stands in for closing, and
 * the outlet counts as open.
 */
import { clockMinutes } from '../text/clockMinutes.ts';
import { businessDayStart, businessToday, type ClockedOutlet, outletClock } from './businessDay.ts';
import { utcOffsetOf } from './outletOffset.ts';

const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;

type Hours = ClockedOutlet & { opens_at?: string | null; closes_at?: string | null };

const minuteAt = (outlet: Hours, time: Date): number =>
  Math.floor(time.getTime() / MINUTE_MS + utcOffsetOf(outlet)) % DAY_MINUTES;

/** By then whoever sat there has ordered again, or left. */
export const SITTING_MS = 3 * 60 * MINUTE_MS;

/** Whoever came in before may have left with everybody else. Without hours, their night ends with the business day. */
export function lastClosing(outlet: Hours, now: Date): number {
  const [opens, closes] = [clockMinutes(outlet.opens_at), clockMinutes(outlet.closes_at)];
  if (opens === null || closes === null || opens === closes) {
    const clock = outletClock(outlet);
    const dayBegan = businessDayStart(businessToday(now, clock), clock).getTime();
    // At 05:00 with a 04:00 cutoff this gives 02:00, since somebody who came at 03:00 may still
    // sit there.
    return Math.min(dayBegan, now.getTime() - SITTING_MS);
  }
  // Adding a day avoids a negative: closing at 120, minute 60 is 1380 minutes after yesterday's
  // closing.
  const ago = (minuteAt(outlet, now) - closes + DAY_MINUTES) % DAY_MINUTES;
  return (Math.floor(now.getTime() / MINUTE_MS) - ago) * MINUTE_MS;
}

export function isOpenAt(outlet: Hours, time: Date): boolean {
  const [opens, closes] = [clockMinutes(outlet.opens_at), clockMinutes(outlet.closes_at)];
  if (opens === null || closes === null || opens === closes) return true;
  const minute = minuteAt(outlet, time);
  // From 18:00 to 02:00, minute 60 is open by the second half; the closing minute itself is shut.
  return opens < closes ? minute >= opens && minute < closes : minute >= opens || minute < closes;
}
