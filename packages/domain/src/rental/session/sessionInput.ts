import { inTimeOrder, ringOfAlarm } from '../price/pauses.ts';
import type { RentalSessionEvent, RentalSessionInput, RentalSnapshot } from '../types.ts';
import type { RentalRecordEvent, RentalSessionRecord } from './sessionRecord.ts';
import { rentalUndoneEventIds } from './undoneEvents.ts';

/** A stored session as the price and the alarm read it. */
export function rentalSessionInput(
  record: RentalSessionRecord,
  until: number,
  live: boolean,
): RentalSessionInput {
  const { startedAt, mode, terms, memberAtStart = false, kuota = [] } = record;
  const snapshots = [record.snapshot];
  const events: RentalSessionEvent[] = [];
  const stored = record.events ?? [];
  const undone = rentalUndoneEventIds(stored);
  // A start that was corrected to a later time leaves events before it.
  const corrected = stored.some(({ type }) => type === 'corrected');
  for (const event of inTimeOrder(stored)) {
    const at = corrected ? Math.max(event.at, startedAt) : event.at;
    // What was taken back still moved the alarm, but it sold nothing and cut nothing off.
    const takenBack = undone.has(event.clientEventId ?? '');
    const payload = takenBack ? { ...event.payload, add: null, trims: [] } : event.payload;
    const read = readEvent({ ...event, at, payload }, events, snapshots);
    if (read) events.push(read);
  }
  return {
    mode,
    startedAt,
    until,
    live,
    snapshots,
    events,
    package: terms.package,
    kuota,
    openTableChargePerHour: terms.openTableChargePerHour,
    memberAtStart,
    waiveTimeupGap: false,
  };
}

/**
 * The session as it was at a second that has passed, such as when guests left whom nobody stopped: what was pressed for
 * them later doesn't count.
 */
export const recordUntil = <Record extends RentalSessionRecord>(record: Record, at: number): Record => ({
  ...record,
  events: record.events?.filter((event) => event.at <= at || event.type === 'corrected'),
});

/** Null for what neither the price nor the alarm reads. A move adds the terms of its unit to `snapshots`. */
function readEvent(
  { type, at, clientEventId: id, payload = {} }: RentalRecordEvent,
  before: readonly RentalSessionEvent[],
  snapshots: RentalSnapshot[],
): RentalSessionEvent | null {
  const { alarm_at, minutes = 0, add, trims, customer_id, snapshot } = payload;
  switch (type) {
    case 'paused':
    case 'resumed':
    case 'asked':
    case 'alarm_acked':
    case 'alarm_cleared':
      return { type, at };
    case 'alarm_set':
      return alarm_at == null ? null : { type, at, alarmAt: alarm_at, trims };
    case 'extended': {
      // An extension still waiting on the till knows its minutes only.
      const alarmAt = alarm_at ?? Math.max(at, ringOfAlarm(at, before) ?? at) + minutes * 60;
      return { type, at, alarmAt, add, minutes, id };
    }
    case 'extend_undone':
      return alarm_at == null ? { type: 'alarm_cleared', at } : { type: 'alarm_set', at, alarmAt: alarm_at };
    case 'member_changed':
      return { type, at, member: customer_id != null };
    case 'moved':
      return snapshot ? { type, at, snapshotIndex: snapshots.push(snapshot) - 1 } : null;
    default:
      return null;
  }
}
