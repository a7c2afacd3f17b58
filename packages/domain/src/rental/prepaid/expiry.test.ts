import { expect, test } from 'vitest';
import { rentalISODate } from '../clock/rentalClock.ts';
import { rentalKuotaExpiresAt, rentalKuotaLastDay } from './expiry.ts';

const night = { open_min: 600, close_min: 120, closed: false };
const hall = {
  hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, ...night })),
  dayCutoffMin: 0,
  utcOffsetMin: 420,
};
const allDay = { hours: [], dayCutoffMin: 0, utcOffsetMin: 420 };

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
