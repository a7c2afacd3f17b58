import { expect, test } from 'vitest';
import { serviceBookingDayWindow } from './dayWindow.ts';

const MONDAY = '2025-06-09';
const SUNDAY = '2025-06-15';
const day = (weekday: number, open_min: number, close_min: number, closed = false) => ({
  weekday,
  open_min,
  close_min,
  closed,
});
const FALLBACK = { open_min: 540, close_min: 1_020 };

test.each([
  ['a day', MONDAY, [day(1, 480, 1_260)], { open: 480, close: 1_260 }],
  ['a night past midnight', MONDAY, [day(1, 1_320, 120)], { open: 1_320, close: 1_560 }],
  ['opening and closing at one time', MONDAY, [day(1, 600, 600)], { open: 600, close: 2_040 }],
  ['Sunday as the seventh day', SUNDAY, [day(1, 0, 1), day(7, 480, 720)], { open: 480, close: 720 }],
  ['a weekday that is left out', SUNDAY, [day(1, 480, 1_260)], null],
  ['a closed weekday', MONDAY, [day(1, 480, 1_260, true)], null],
  ['no weekly hours', SUNDAY, [], { open: 540, close: 1_020 }],
  ['no date', 'besok', [], null],
])('takes bookings on %s', (_, date, hours, window) => {
  expect(serviceBookingDayWindow(date, hours, FALLBACK)).toEqual(window);
});

test('an outlet without any hours takes bookings all day', () => {
  expect(serviceBookingDayWindow(MONDAY, [], null)).toEqual({ open: 0, close: 1_440 });
});
