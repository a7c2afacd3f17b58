/*
 * Puts an alarm at the head of a package session's events when none of them concerns an alarm, and
 * otherwise returns the record unchanged.
 */
import type { RentalSessionRecord } from './sessionRecord.ts';

const ALARM_EVENTS = new Set([
  'alarm_set',
  'extended',
  'extend_undone',
  'alarm_cleared',
  'asked',
  'alarm_acked',
]);

/** A package rings at its end, unless somebody has said otherwise. */
export function packageEndAlarm<Record extends RentalSessionRecord>(record: Record): Record {
  const { mode, terms, events = [], startedAt } = record;
  if (mode !== 'package' || !terms.package || events.some(({ type }) => ALARM_EVENTS.has(type)))
    return record;
  // A package of 120 minutes from 19:00 rings at 21:00.
  const alarm_at = startedAt + terms.package.durationMin * 60;
  return {
    ...record,
    events: [{ type: 'alarm_set', at: startedAt, deviceId: null, payload: { alarm_at } }, ...events],
  };
}
