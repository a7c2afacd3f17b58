import { inTimeOrder, pauseIntervals, ringAt } from '@meradin/domain/rental/price/pauses';
import { rentalAlarmState } from '@meradin/domain/rental/session/alarmState';
import { doubtedFrom } from '@meradin/domain/rental/session/longPlay';
import { packageEndAlarm } from '@meradin/domain/rental/session/packageEnd';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { longPlayHoursAt } from './longPlay';

export interface SessionAlarm {
  /** When the time was up. It stays there when the guest was asked and the alarm rings again later. */
  dueAt: number | null;
  ringAt: number | null;
  ringing: boolean;
  snoozed: boolean;
  /** The events make no sense, so somebody has to look. */
  error: boolean;
}

const SILENT: SessionAlarm = { dueAt: null, ringAt: null, ringing: false, snoozed: false, error: false };
export function sessionAlarm({ record }: Pick<RentalSession, 'record'>, now: number): SessionAlarm {
  try {
    const { startedAt } = record;
    const events = inTimeOrder(rentalSessionInput(packageEndAlarm(record), now, true).events ?? []).map(
      (event) => (event.at < startedAt ? { ...event, at: startedAt } : event),
    );
    const state = rentalAlarmState({ startedAt, now, events });
    if (state.ringAt === null) return SILENT;
    const { pauses } = pauseIntervals({ until: now }, events);
    let dueAt: number | null = null;
    for (const { type, at, alarmAt = at } of events) {
      if (type === 'alarm_set' || type === 'extended') dueAt = ringAt(at, alarmAt, pauses);
      if (type === 'alarm_cleared') dueAt = null;
      if (type === 'alarm_acked' && dueAt !== null && dueAt <= at) dueAt = null;
    }
    const { ringing, snoozed } = state;
    return { dueAt: dueAt ?? state.ringAt, ringAt: state.ringAt, ringing, snoozed, error: false };
  } catch {
    return { ...SILENT, error: true };
  }
}

/** The second at which a session is read: its rules refuse one before the start or the latest event. */
export const sessionNow = ({ record }: Pick<RentalSession, 'record'>, now: number): number =>
  Math.max(now, record.startedAt, ...record.events.map(({ at }) => at));

/** Whoever has played that long may have left without a word. Somebody who was asked about it plays on. */
export function checkReasonOf(session: RentalSession, now: number): 'long' | null {
  const { startedAt, events } = session.record;
  const confirmed = events.findLast(({ type }) => type === 'still_playing_confirmed')?.at;
  const { ringAt: ring } = sessionAlarm(session, now);
  return now >= doubtedFrom(confirmed ?? startedAt, ring, longPlayHoursAt(session.outlet_id)) ? 'long' : null;
}
