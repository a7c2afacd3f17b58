/*
 * Checks that a booking's label names the day once the outlet's calendar has moved on.
 */
import { expect, test, vi } from 'vitest';
import { bookingTimeLabel } from './bookingTimeLabel';

test.each([
  ['2026-05-02T12:30:00.000Z', '19.30'],
  ['2026-05-02T18:05:00.000Z', 'Min, 3 Mei 01.05'],
])('on the evening of 2 May in Jakarta %s is %s', (at, label) => {
  // `dayLabel` is given no `now`, so the system date is fixed as well.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-02') });
  expect(bookingTimeLabel(at, Date.parse('2026-05-02T16:59:00.000Z'), 'id-ID', 420)).toBe(label);
});
