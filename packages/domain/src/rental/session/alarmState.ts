/*
 * Replays a session's events up to `now` to find the alarm still set and whether it rings. Events
 * are filtered, ordered and checked first, then the pauses are derived, since each ring time is
 * worked out against them.
 */
import { inTimeOrder, pauseIntervals, ringAt } from '../price/pauses.ts';
import { RentalPriceError, type RentalSessionEvent } from '../types.ts';

/** How long after the staff asked the guest an alarm rings again. */
export const RENTAL_RE_RING_SEC = 180;

export interface RentalAlarmState {
  ringAt: number | null;
  ringing: boolean;
  /** It rings again because the staff asked and nothing was settled since. */
  snoozed: boolean;
  heldByPause: boolean;
}

const READ = new Set(['paused', 'resumed', 'alarm_set', 'extended', 'alarm_cleared', 'asked', 'alarm_acked']);

interface Alarm {
  setAt: number;
  dueAt: number;
  snoozed: boolean;
}

export function rentalAlarmState(input: {
  startedAt: number;
  now: number;
  events?: readonly RentalSessionEvent[];
}): RentalAlarmState {
  const { startedAt, now } = input;
  const events = inTimeOrder((input.events ?? []).filter(({ type }) => READ.has(type)));
  // Both ends are allowed: an event at the very start or at `now` counts.
  if (now < startedAt || events.some(({ at }) => at < startedAt || at > now)) {
    throw new RentalPriceError('rental_events_invalid');
  }
  const { pauses, pausedAtUntil } = pauseIntervals({ until: now }, events);
  const ringOf = ({ setAt, dueAt }: Alarm) => ringAt(setAt, dueAt, pauses);

  let alarm: Alarm | null = null;
  for (const { type, at, alarmAt = at } of events) {
    if (type === 'alarm_set' || type === 'extended') alarm = { setAt: at, dueAt: alarmAt, snoozed: false };
    else if (type === 'alarm_cleared') alarm = null;
    else if (alarm && ringOf(alarm) <= at) {
      // Counted from the asking, not from the earlier ring: asked at 19:02, it rings at 19:05.
      // Asking before the ring never gets here.
      if (type === 'asked') alarm = { setAt: at, dueAt: at + RENTAL_RE_RING_SEC, snoozed: true };
      if (type === 'alarm_acked') alarm = null;
    }
  }
  if (!alarm) return { ringAt: null, ringing: false, snoozed: false, heldByPause: false };
  const ring = ringOf(alarm);
  const ringing = ring <= now;
  // An alarm that has already rung stays ringing in a pause; only one yet to ring is held.
  return { ringAt: ring, ringing, snoozed: alarm.snoozed, heldByPause: pausedAtUntil && !ringing };
}
