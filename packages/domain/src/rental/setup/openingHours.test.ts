/*
 * Checks how the hours of several days are merged into one opening and closing time, or into null
 * where that can't be done.
 */
import { expect, test } from 'vitest';
import { openingHoursOf } from './openingHours.ts';

const day = (open_min: number, close_min: number, closed = false) => ({
  weekday: 1,
  open_min,
  close_min,
  closed,
});

// Closing before opening means the next day: 900 to 180 ends at 1,620, shown as 03:00. In the
// fifth row 480 to 1,920 spans a full 1,440 minutes, hence null.
test.each([
  ['until three at night', [day(900, 180), day(900, 180)], { opens: '15:00', closes: '03:00' }],
  ['the earliest and the latest', [day(900, 1_380), day(600, 60)], { opens: '10:00', closes: '01:00' }],
  ['closed days say nothing', [day(900, 180), day(0, 0, true)], { opens: '15:00', closes: '03:00' }],
  ['a day without an end', [day(900, 180), day(0, 0)], null],
  ['days that leave no time between them', [day(900, 480), day(480, 900)], null],
  ['no days', [], null],
])('%s', (_, hours, opening) => {
  expect(openingHoursOf(hours)).toEqual(opening);
});
