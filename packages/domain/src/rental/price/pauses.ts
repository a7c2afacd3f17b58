import { RentalPriceError, type RentalSessionEvent, type RentalSpan } from '../types.ts';

/** The pauses of a session, from its events in time order. One still open runs to `until`. */
export function pauseIntervals(
  { until }: { until: number },
  events: readonly RentalSessionEvent[],
): { pauses: RentalSpan[]; pausedAtUntil: boolean } {
  const pauses: RentalSpan[] = [];
  let pausedAt: number | null = null;
  for (const { type, at } of events) {
    if (type !== 'paused' && type !== 'resumed') continue;
    if ((type === 'paused') !== (pausedAt === null)) throw new RentalPriceError('rental_events_invalid');
    if (pausedAt === null) pausedAt = at;
    else {
      pauses.push([pausedAt, at]);
      pausedAt = null;
    }
  }
  if (pausedAt === null) return { pauses, pausedAtUntil: false };
  return { pauses: [...pauses, [pausedAt, until]], pausedAtUntil: true };
}

/**
 * When an alarm rings whose clock stands still during pauses. A pause that was running when the alarm was
 * set counts from then on, and an alarm set for a time gone by rings at once, never in the past.
 */
export function ringAt(setAt: number, dueAt: number, pauses: readonly RentalSpan[]): number {
  let ring = Math.max(setAt, dueAt);
  for (const [from, to] of pauses) {
    if (from >= ring) break;
    if (to > setAt) ring += to - Math.max(from, setAt);
  }
  return ring;
}

const ALARM_CHANGES = new Set(['alarm_set', 'extended', 'alarm_cleared']);

/** When the alarm in force at an instant rings, or rang, if no further pause comes; null without an alarm. */
export function ringOfAlarm(until: number, events: readonly RentalSessionEvent[]): number | null {
  const alarm = events.findLast(({ type }) => ALARM_CHANGES.has(type));
  if (!alarm || alarm.type === 'alarm_cleared') return null;
  return ringAt(alarm.at, alarm.alarmAt ?? alarm.at, pauseIntervals({ until }, events).pauses);
}

/** The pauses as they stood at an instant. */
export function pausesUntil(pauses: readonly RentalSpan[], at: number): RentalSpan[] {
  return pauses.filter(([from]) => from < at).map(([from, to]) => [from, Math.min(to, at)]);
}

/** The events in the order they happened; equal times keep the order they came in. */
export function inTimeOrder<T extends { at: number }>(events: readonly T[]): T[] {
  return [...events].sort((a, b) => a.at - b.at);
}
