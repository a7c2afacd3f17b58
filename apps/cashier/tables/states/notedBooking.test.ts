/*
 * Expects a noted reservation to keep its table 15 minutes ahead of its time, but neither 31 hours
 * before nor 13 hours after it.
 */
import { expect, test } from 'vitest';
import { isKeptByNote } from './notedBooking';

test.each([
  ['2026-05-02T19:00:00.000Z', '2026-05-01T12:00:00.000Z', false],
  ['2026-05-02T19:00:00.000Z', '2026-05-02T18:45:00.000Z', true],
  ['2026-05-02T19:00:00.000Z', '2026-05-03T08:00:00.000Z', false],
])('a table that is reserved for %s is kept at %s: %s', (reserved_at, now, isKept) => {
  expect(isKeptByNote({ id: 'a', reserved_at, reserved_for_name: null }, Date.parse(now))).toBe(isKept);
});
