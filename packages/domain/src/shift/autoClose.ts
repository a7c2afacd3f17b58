import {
  addDays,
  businessDayStart,
  businessToday,
  type ClockedOutlet,
  outletClock,
} from '../schedule/businessDay.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
/** For the last guests of places that close after midnight, and after each payment. */
export const AUTO_CLOSE_GRACE_MIN = 30;

export interface OpeningHours extends ClockedOutlet {
  opens_at?: string | null | undefined;
  closes_at?: string | null | undefined;
}

const minutesOf = (time: string | null | undefined): number | null => {
  const [, hours, minutes] = /^(\d\d?):(\d\d)/.exec(time ?? '') ?? [];
  return hours === undefined ? null : Number(hours) * 60 + Number(minutes);
};

/**
 * When the server closes a shift that everybody forgot: at the end of its business day, or soon after closing where that
 * is past midnight. Null for outlets without a closing time, whose shifts wait for somebody.
 */
export function autoCloseAt(openedAt: string, outlet: OpeningHours): string | null {
  const closes = minutesOf(outlet.closes_at);
  if (closes === null) return null;
  const clock = outletClock(outlet);
  const isPastMidnight =
    closes * 60 <= clock.cutoffSeconds || closes <= (minutesOf(outlet.opens_at) ?? Number.NEGATIVE_INFINITY);
  const dueOn = (day: string) => {
    const midnight = Date.parse(day) - clock.utcOffsetMin * MINUTE_MS;
    const closing = midnight + closes * MINUTE_MS + (isPastMidnight ? DAY_MS : 0);
    const due = isPastMidnight
      ? closing + AUTO_CLOSE_GRACE_MIN * MINUTE_MS
      : businessDayStart(addDays(day, 1), clock).getTime();
    return { closing, due };
  };
  const day = businessToday(Date.parse(openedAt), clock);
  const today = dueOn(day);
  // Who opens after closing time has something on, and isn't sent home at midnight.
  const { due } = Date.parse(openedAt) < today.closing ? today : dueOn(addDays(day, 1));
  return new Date(due).toISOString();
}
