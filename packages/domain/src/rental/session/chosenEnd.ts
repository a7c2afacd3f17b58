import { pauseIntervals, ringAt } from '../price/pauses.ts';
import { type RentalAlarmState, rentalAlarmState } from './alarmState.ts';
import { packageEndAlarm } from './packageEnd.ts';
import { rentalSessionInput } from './sessionInput.ts';
import type { RentalSessionRecord } from './sessionRecord.ts';

const ALARM_CHANGES = new Set(['alarm_set', 'alarm_cleared', 'extended', 'extend_undone']);

/** When it rings, and when it would if nobody had booked the unit. Null where the record can't be read. */
export function alarmAndChosenEnd(
  of: RentalSessionRecord,
  now: number,
): (RentalAlarmState & { chosen: number | null }) | null {
  try {
    const record = packageEndAlarm(of);
    const { events = [] } = rentalSessionInput(record, now, true);
    const state = rentalAlarmState({ startedAt: record.startedAt, now, events });
    const last = record.events?.findLast(({ type }) => ALARM_CHANGES.has(type));
    if (last?.payload?.['reason'] !== 'booking') return { ...state, chosen: state.ringAt };
    const prior = last.payload['prior_alarm_at'];
    const { pauses } = pauseIntervals({ until: now }, events);
    const chosen = typeof prior === 'number' ? ringAt(last.at, prior, pauses) : null;
    // Who plays on past both hours has answered for both.
    const ackedAt = record.events?.findLast(({ type }) => type === 'alarm_acked')?.at ?? 0;
    return { ...state, chosen: chosen !== null && chosen > ackedAt ? chosen : null };
  } catch {
    return null;
  }
}

interface Playing {
  record: RentalSessionRecord;
  players: readonly { status: string; ticket_end_at: number | null }[];
}

/** Until when those who play have paid or chosen to play; null where they haven't said it, and once it is over. */
export function staysUntil({ record, players }: Playing, now: number): number | null {
  const latest = Math.max(now, record.startedAt, ...(record.events ?? []).map(({ at }) => at));
  const alarm = record.mode === 'open_table' ? null : alarmAndChosenEnd(record, latest);
  const tickets = players.flatMap(
    ({ status, ticket_end_at }) => (status === 'playing' && ticket_end_at) || [],
  );
  const isOver = alarm?.ringing || alarm?.snoozed;
  const end = record.mode === 'open_table' ? Math.max(0, ...tickets) : isOver ? 0 : (alarm?.chosen ?? 0);
  return end > now ? end : null;
}
