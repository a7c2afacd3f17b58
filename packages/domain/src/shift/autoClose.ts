import type { RentalOutletHours } from '../rental/config.ts';
import {
  addDays,
  businessDayStart,
  businessToday,
  type ClockedOutlet,
  outletClock,
} from '../schedule/businessDay.ts';

const MINUTE_MS = 60_000;
const DAY_MIN = 1_440;
/** For the last guests of places that close after midnight, and after each payment. */
export const AUTO_CLOSE_GRACE_MIN = 30;

export interface OpeningHours extends ClockedOutlet {
  opens_at?: string | null | undefined;
  closes_at?: string | null | undefined;
  /** Until when units are rented out, which may be long after the kitchen has closed. */
  rental_hours?: readonly RentalOutletHours[] | undefined;
}

const minutesOf = (time: string | null | undefined): number | null => {
  const [, hours, minutes] = /^(\d\d?):(\d\d)/.exec(time ?? '') ?? [];
  return hours === undefined ? null : Number(hours) * 60 + Number(minutes);
};

/** Around the clock: nobody goes home there because of the time. */
export function isNeverClosed({ opens_at, closes_at }: OpeningHours): boolean {
  const opens = minutesOf(opens_at);
  return opens !== null && opens === minutesOf(closes_at);
}

/** In minutes after the midnight that a day begins with; 0 on days without rentals. */
function rentedUntil({ rental_hours = [] }: OpeningHours, day: string): number {
  const weekday = new Date(day).getUTCDay() || 7;
  const today = rental_hours.find((each) => each.weekday === weekday && !each.closed);
  return today ? today.close_min + (today.close_min <= today.open_min ? DAY_MIN : 0) : 0;
}

/** The closing time that a shift runs towards, and whether that is past midnight. */
export function closingAfter(
  openedAt: string,
  outlet: OpeningHours,
): { at: number; day: string; isLate: boolean } | null {
  const closes = minutesOf(outlet.closes_at);
  if (closes === null || isNeverClosed(outlet)) return null;
  const clock = outletClock(outlet);
  const isPastMidnight =
    closes * 60 <= clock.cutoffSeconds || closes <= (minutesOf(outlet.opens_at) ?? Number.NEGATIVE_INFINITY);
  const closingOn = (day: string) => {
    const minutes = Math.max(closes + (isPastMidnight ? DAY_MIN : 0), rentedUntil(outlet, day));
    const at = Date.parse(day) + (minutes - clock.utcOffsetMin) * MINUTE_MS;
    return { at, day, isLate: minutes >= DAY_MIN };
  };
  const today = closingOn(businessToday(Date.parse(openedAt), clock));
  // Who opens after closing time has something on, and isn't sent home at midnight.
  return Date.parse(openedAt) < today.at ? today : closingOn(addDays(today.day, 1));
}

/**
 * When the server closes a shift that everybody forgot: at the end of its business day, or soon after closing where that
 * is past midnight. Null for outlets without a closing time, whose shifts wait for somebody.
 */
export function autoCloseAt(openedAt: string, outlet: OpeningHours): string | null {
  const closing = closingAfter(openedAt, outlet);
  if (!closing) return null;
  const due = closing.isLate
    ? closing.at + AUTO_CLOSE_GRACE_MIN * MINUTE_MS
    : businessDayStart(addDays(closing.day, 1), outletClock(outlet)).getTime();
  return new Date(due).toISOString();
}
