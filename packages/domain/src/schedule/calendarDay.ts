const MS_PER_DAY = 86_400_000;

/** The last day that a four-digit year can write. */
export const LAST_ISO_DAY = 2_932_896;

/** The ISO date of a day counted from 1970-01-01. */
export function isoOfDay(day: number): string {
  return new Date(day * MS_PER_DAY).toISOString().slice(0, 10);
}

/** The day number of an ISO date, or null for any other text and for days that don't exist. */
export function dayOfISO(text: string | null | undefined): number | null {
  if (!text || !/^\d{4}-\d{2}-\d{2}$/.test(text)) return null;
  const day = Date.parse(text) / MS_PER_DAY;
  // Some engines roll 30 February over into March.
  return Number.isNaN(day) || isoOfDay(day) !== text ? null : day;
}

/** 0 for Monday to 6 for Sunday. */
export function weekdayOf(day: number): number {
  // 1970-01-01 was a Thursday.
  return (((day + 3) % 7) + 7) % 7;
}

/** The months up to a day's month, counted from year 0. */
export function monthOfDay(day: number): number {
  const date = new Date(day * MS_PER_DAY);
  return date.getUTCFullYear() * 12 + date.getUTCMonth();
}

/** A day of a month, or the month's last when it is shorter. */
export function dayInMonth(month: number, dayOfMonth: number): number {
  const first = new Date(0).setUTCFullYear(0, month, 1) / MS_PER_DAY;
  const last = new Date(0).setUTCFullYear(0, month + 1, 0) / MS_PER_DAY;
  return Math.min(first + dayOfMonth - 1, last);
}
