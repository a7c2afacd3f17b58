/*
 * Checks when prepaid time ends, how an extension moves that end, and what hours carried over from
 * paper are worth. An end is an exclusive instant in seconds, so the last playable day is found
 * from the second before it.
 */
import { expect, test } from 'vitest';
import { rentalISODate } from '../clock/rentalClock.ts';
import { rentalKuotaExpiresAt, rentalKuotaExtendTo, rentalKuotaLastDay } from './expiry.ts';
import { kuotaOpeningValue } from './openingValue.ts';

const night = { open_min: 600, close_min: 120, closed: false };
const hall = {
  hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, ...night })),
  dayCutoffMin: 0,
  utcOffsetMin: 420,
};
const allDay = { hours: [], dayCutoffMin: 0, utcOffsetMin: 420 };

// Sold on 15 July for 30 days, the last day is 14 August, whose night closes at 02:00 on the 15th.
// A sale at 01:00 on 16 July still counts from the 15th.
test.each([
  ['until the doors close on its last night', hall, '2026-07-15T19:00+07:00', 30, '2026-08-15T02:00+07:00'],
  [
    'from the night that still counts as the day before',
    hall,
    '2026-07-16T01:00+07:00',
    1,
    '2026-07-17T02:00+07:00',
  ],
  ['until midnight where nobody closes', allDay, '2026-07-15T19:00+07:00', 7, '2026-07-23T00:00+07:00'],
])('prepaid time is good %s', (_about, clock, soldAt, days, until) => {
  const expiresAt = rentalKuotaExpiresAt(clock, Date.parse(soldAt) / 1000, days);
  expect(new Date(expiresAt * 1000)).toEqual(new Date(until));
});

test('names the last day by the calendar of the hall', () => {
  const expiresAt = Date.parse('2026-08-15T02:00+07:00') / 1000;
  expect(rentalISODate(rentalKuotaLastDay(hall, expiresAt))).toBe('2026-08-14');
});

test.each([
  ['a hall that closes at 02.00', hall, '2026-03-25T02:00+07:00', '2026-04-24T02:00+07:00'],
  ['one that never closes', allDay, '2026-03-25T00:00+07:00', '2026-04-24T00:00+07:00'],
])('thirty days more move 24 March to 23 April in %s', (_about, clock, endsAt, until) => {
  // Counting from `endsAt` itself would start on 25 March and give a day too many.
  const extended = rentalKuotaExtendTo(clock, Date.parse(endsAt) / 1000, 30);
  expect(new Date(extended * 1000)).toEqual(new Date(until));
  expect(rentalISODate(rentalKuotaLastDay(clock, extended))).toBe('2026-04-23');
});

// 330,000 × 45 / 600 is 24,750; 10 / 3 rounds down to 3, and 5 / 2 rounds its half up to 3.
test.each([
  [330_000, 600, 45, 24_750],
  [10, 3, 1, 3],
  [5, 2, 1, 3],
  [330_000, 600, 0, 0],
])('of %i for %i minutes, %i are worth %i', (price, minutes, opening, value) => {
  expect(kuotaOpeningValue({ price, minutes }, opening)).toBe(value);
});
