import { clockMinutes } from '../text/clockMinutes.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;
const DAY_MIN = 24 * 60;

/**
 * When to remind the customer, null for no reminder. One that falls into the quiet hours waits for their end,
 * or goes out before they begin when the booking starts by then.
 */
export function serviceBookingReminderSendAt(
  startMs: number,
  hoursBefore: number,
  quietFrom: string | null,
  quietUntil: string | null,
  utcOffsetMin: number,
): number | null {
  if (hoursBefore <= 0) return null;
  const planned = startMs - hoursBefore * HOUR_MS;
  const from = clockMinutes(quietFrom);
  const until = clockMinutes(quietUntil);
  if (from === null || until === null || from === until) return planned;

  const offset = utcOffsetMin * MINUTE_MS;
  const midnight = Math.floor((planned + offset) / DAY_MS) * DAY_MS - offset;
  let quietStart = midnight + from * MINUTE_MS;
  let quietEnd = midnight + until * MINUTE_MS;
  if (from > until) {
    // Across midnight: the planned time is near the end of last night, or of the one to come.
    if (planned < quietEnd) quietStart -= DAY_MS;
    else quietEnd += DAY_MS;
  }
  if (planned <= quietStart || planned >= quietEnd) return planned;
  return startMs <= quietEnd ? quietStart : quietEnd;
}

/** What goes out as the quiet hours begin is still on its way a little later. */
const LAST_MIN = 10;

/** Whether people sleep at that moment: what was due earlier waits for the morning. */
export function isQuietHour(
  at: number,
  quietFrom: string | null,
  quietUntil: string | null,
  utcOffsetMin: number,
): boolean {
  const from = clockMinutes(quietFrom);
  const until = clockMinutes(quietUntil);
  if (from === null || until === null || from === until) return false;
  const minutesFrom = (minute: number) => (minute - from + DAY_MIN) % DAY_MIN;
  const since = minutesFrom(Math.floor(at / MINUTE_MS + utcOffsetMin) % DAY_MIN);
  return since >= LAST_MIN && since < minutesFrom(until);
}
