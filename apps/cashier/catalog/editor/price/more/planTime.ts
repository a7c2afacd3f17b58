import { clockNow } from '../../../../api/http/serverClock';
import { parseClock } from '../../../../kit/format/clock';

const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

/** Midnight of a day on the outlet's calendar, as if the outlet were at UTC. */
export const outletDay = (nowMs: number, offsetMin: number, day: number): Date =>
  new Date((Math.floor((nowMs + offsetMin * MINUTE_MS) / DAY_MS) + day) * DAY_MS);

/** The instant at which the clock on the outlet's wall shows that; null for what is no time. */
export function planInstant(nowMs: number, offsetMin: number, day: number, time: string): string | null {
  const clock = parseClock(time);
  if (!clock) return null;
  const wall = outletDay(nowMs, offsetMin, day).getTime() + (clock.h * 60 + clock.m) * MINUTE_MS;
  return new Date(wall - offsetMin * MINUTE_MS).toISOString();
}

export const isLater = (instant: string | null): instant is string =>
  instant !== null && Date.parse(instant) > clockNow();
