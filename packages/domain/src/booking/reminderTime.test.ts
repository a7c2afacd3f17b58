import { expect, test } from 'vitest';
import { isQuietHour, serviceBookingReminderSendAt } from './reminderTime.ts';

const at = (local: string) => Date.parse(`2025-06-${local.replace(' ', 'T')}:00+07:00`);

test.each([
  ['21:00', '07:00', '11 09:00', 12, '10 21:00'],
  ['21:00', '07:00', '11 09:30', 12, '11 07:00'],
  ['21:00', '07:00', '11 06:00', 2, '10 21:00'],
  ['21:00', '07:00', '11 10:00', 3, '11 07:00'],
  ['21:00', '07:00', '11 10:00', 1, '11 09:00'],
  // at the very start of the booking it would come too late
  ['21:00', '07:00', '11 07:00', 1, '10 21:00'],
  ['12:00', '14:00', '11 15:00', 2, '11 14:00'],
  ['12:00', '14:00', '11 13:30', 1, '11 12:00'],
  ['12:00', '12:00', '11 13:30', 1, '11 12:30'],
  ['12:00', 'sore', '11 13:30', 1, '11 12:30'],
])('quiet from %s to %s, for %s it goes out %i hours before: %s', (from, until, start, hours, sent) => {
  expect(serviceBookingReminderSendAt(at(start), hours, from, until, 420)).toBe(at(sent));
});

test('there is no reminder 0 hours before', () => {
  expect(serviceBookingReminderSendAt(at('11 09:00'), 0, null, null, 420)).toBeNull();
});

test.each([
  ['10 20:59', false],
  // the last reminders of the evening are due now
  ['10 21:00', false],
  ['10 21:30', true],
  ['11 03:00', true],
  ['11 07:00', false],
])('whether people sleep at %s: %s', (time, isQuiet) => {
  expect(isQuietHour(at(time), '21:00', '07:00', 420)).toBe(isQuiet);
});
