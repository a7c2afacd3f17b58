/*
 * Checks the clock arithmetic that the rest of rental pricing builds on: ranges that may cross
 * midnight, weekday bits, local minutes, and the business day an instant belongs to. Weekdays run
 * from 0 for Monday in the day functions, while opening hours count from 1, so the cut-off list is
 * indexed by the former.
 */
import { expect, test } from 'vitest';
import { wib } from '../session.fixture.ts';
import { rentalBusinessDay, rentalDayCutoffs } from './businessDay.ts';
import { openHours } from './priceWindow.fixture.ts';
import {
  rentalClockInRange,
  rentalClockMinute,
  rentalDayInMask,
  rentalISODate,
  rentalWeekday,
} from './rentalClock.ts';

test.each([
  ['a range', 600, 1020, 600, true],
  ['its end', 600, 1020, 1020, false],
  ['the evening of a range past midnight', 1320, 120, 1400, true],
  ['the night of a range past midnight', 1320, 120, 60, true],
  ['the day outside a range past midnight', 1320, 120, 600, false],
  ['a whole day', 600, 600, 59, true],
  ['an end at midnight written as 24:00', 600, 1440, 1439, true],
])('%s holds its minutes', (_, start, end, minute, holds) => {
  expect(rentalClockInRange(start, end, minute)).toBe(holds);
});

test('weekdays begin on Monday', () => {
  // Day 0 is 1 January 1970, a Thursday; four days earlier is a Sunday, so days before 1970 must
  // wrap too.
  expect(rentalWeekday(0)).toBe(3);
  expect(rentalWeekday(-4)).toBe(6);
  // 96 is 32 + 64, bits 5 and 6: Saturday and Sunday.
  expect([0, 1, 2, 3, 4, 5, 6].filter((weekday) => rentalDayInMask(96, weekday))).toEqual([5, 6]);
});

test('the clock is the outlet’s own', () => {
  // The 59 extra seconds are floored away, and 120 minutes more offset move 00:30 to 02:30, minute
  // 150.
  expect(rentalClockMinute(wib('2026-03-07 00:30') + 59, 420)).toBe(30);
  expect(rentalClockMinute(wib('2026-03-07 00:30') + 59, 540)).toBe(150);
});

test.each([
  ['small hours belong to the night before', openHours('10:00-02:00'), 0, '2026-03-07 01:59', '2026-03-06'],
  ['the day turns when the night has closed', openHours('10:00-02:00'), 0, '2026-03-07 02:00', '2026-03-07'],
  ['the outlet’s cut-off may be later', openHours('10:00-02:00'), 240, '2026-03-07 03:59', '2026-03-06'],
  ['an early closing turns at midnight', openHours('10:00-22:00'), 0, '2026-03-07 00:00', '2026-03-07'],
  ['no hours, only a cut-off', [], 180, '2026-03-07 02:59', '2026-03-06'],
])('%s', (_, hours, cutoff, time, day) => {
  expect(rentalISODate(rentalBusinessDay(hours, cutoff, wib(time), 420))).toBe(day);
});

test('each weekday’s cut-off follows the night before it', () => {
  const hours = openHours(
    '10:00-22:00',
    '',
    '10:00-22:00',
    '10:00-00:00',
    '10:00-03:00',
    '10:00-02:00',
    '10:00-01:00',
  );
  // Sunday's 01:00 closing gives Monday 60, Friday's 03:00 gives Saturday 180; closing at 22:00,
  // at midnight or not opening gives 0.
  expect(rentalDayCutoffs(hours, 0)).toEqual([60, 0, 0, 0, 0, 180, 120]);
});
