/*
 * Turns the time a shift was opened into a date, whole hours or hours and minutes; a time that
 * can't be read gives a plain fallback, never NaN.
 */
import { onOutletWall } from '../kit/format/clock';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/** "Senin, 5 Jan": when a shift began. */
export function formatBusinessDate(openedAt: string, locale: string): string {
  const date = onOutletWall(openedAt);
  if (Number.isNaN(date.getTime())) return openedAt;
  return date.toLocaleDateString(locale, { weekday: 'long', day: 'numeric', month: 'short' });
}

/**
 * At least 1, and rounded: 20 minutes give 1, 25 h 40 min give 26.
 */
export function staleRunningHours(openedAt: string, now: number): number | undefined {
  const opened = Date.parse(openedAt);
  return Number.isNaN(opened) ? undefined : Math.max(1, Math.round((now - opened) / HOUR_MS));
}

export function shiftElapsed(openedAt: string, now: number): { h: number; m: number } | null {
  const opened = Date.parse(openedAt);
  if (Number.isNaN(opened)) return null;
  // An opening ahead of `now` counts as 0; 125 minutes become 2 h 5 min.
  const minutes = Math.max(0, Math.floor((now - opened) / MINUTE_MS));
  return { h: Math.floor(minutes / 60), m: minutes % 60 };
}
