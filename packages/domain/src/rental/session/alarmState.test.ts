/*
 * Checks rentalAlarmState on a session that starts at 18:00 with an alarm set for 19:00. The table
 * adds events and compares the ring time and the raised flags at a given moment; the last test
 * covers events outside the session's time.
 */
import { expect, test } from 'vitest';
import type { RentalSessionEvent } from '../types.ts';
import { rentalAlarmState } from './alarmState.ts';

/**
 * Times are seconds since midnight, with missing parts as 0: 18:59:59 gives 68,399.
 */
const clock = (text: string) => {
  const [hours = 0, minutes = 0, seconds = 0] = text.split(':').map(Number);
  return hours * 3600 + minutes * 60 + seconds;
};
const event = (type: string, at: string, alarmAt?: string): RentalSessionEvent => ({
  type,
  at: clock(at),
  ...(alarmAt ? { alarmAt: clock(alarmAt) } : {}),
});
const stateAt = (now: string, ...events: RentalSessionEvent[]) =>
  rentalAlarmState({
    startedAt: clock('18:00'),
    now: clock(now),
    events: [event('alarm_set', '18:00', '19:00'), ...events],
  });

// A pause from 18:30 to 18:40 moves the ring from 19:00 to 19:10, and one still open at 19:30
// leaves 30 minutes of play, hence 20:00. Asking at 19:02 sets the next ring 180 seconds later, at
// 19:05.
test.each<[string, string, RentalSessionEvent[], string | null, string]>([
  ['waits for its time', '18:59:59', [], '19:00', ''],
  ['rings at its time', '19:00', [], '19:00', 'ringing'],
  ['stands still in a pause', '18:50', [event('paused', '18:30'), event('resumed', '18:40')], '19:10', ''],
  ['never rings in a pause', '19:30', [event('paused', '18:30')], '20:00', 'heldByPause'],
  ['is snoozed by asking', '19:04', [event('asked', '19:02')], '19:05', 'snoozed'],
  ['rings again after the snooze', '19:05', [event('asked', '19:02')], '19:05', 'ringing snoozed'],
  ['is snoozed again', '19:07', [event('asked', '19:02'), event('asked', '19:06')], '19:09', 'snoozed'],
  ['ignores asking ahead of time', '19:00', [event('asked', '18:50')], '19:00', 'ringing'],
  ['ends when acknowledged', '19:02', [event('alarm_acked', '19:01')], null, ''],
  ['starts afresh with an extension', '19:04', [event('extended', '19:03', '20:00')], '20:00', ''],
  [
    'set for a time gone by rings at once',
    '19:04',
    [event('alarm_set', '19:03', '18:30')],
    '19:03',
    'ringing',
  ],
])('an alarm %s', (_, now, events, ringAt, flags) => {
  const state = stateAt(now, ...events);
  // A null ring time passes through `&&`, so it is compared as null and not parsed.
  expect(state.ringAt).toBe(ringAt && clock(ringAt));
  // Comparing the joined names also proves that no other flag is raised.
  const raised = (['ringing', 'snoozed', 'heldByPause'] as const).filter((flag) => state[flag]);
  expect(raised.join(' ')).toBe(flags);
});

test('an alarm event outside the session is refused, any other is not read', () => {
  const refusal = expect.objectContaining({ code: 'rental_events_invalid' });
  expect(() => stateAt('17:59')).toThrow(refusal);
  expect(() => stateAt('18:30', event('asked', '18:31'))).toThrow(refusal);
  expect(stateAt('18:30', event('moved', '18:31')).ringAt).toBe(clock('19:00'));
});
