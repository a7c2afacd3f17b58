/*
 * Checks stepping a time of day across midnight, by minutes and by taps.
 */
import { expect, test } from 'vitest';
import { halfHourAfter, stepHHmm } from './stepHHmm';

// Seconds are dropped; "25:00" counts as midnight, hence 00:15.
test.each([
  ['23:30', 60, '00:30'],
  ['00:15', -30, '23:45'],
  ['8:05:00', 30, '08:35'],
  ['', 30, '00:30'],
  ['25:00', 15, '00:15'],
])('%j and %d minutes', (time, minutes, expected) => {
  expect(stepHHmm(time, minutes)).toBe(expected);
});

// From 08:30 a tap moves a whole half hour.
test.each([
  ['23:59', 1, '00:00'],
  ['23:59', -1, '23:30'],
  ['00:00', -1, '23:30'],
  ['08:30', 1, '09:00'],
] as const)('a tap from %s by %d leads to %s', (time, direction, expected) => {
  expect(halfHourAfter(time, direction)).toBe(expected);
});
