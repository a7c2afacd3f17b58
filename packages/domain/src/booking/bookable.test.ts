import { expect, test } from 'vitest';
import { serviceBookingBookable, serviceBookingLineDuration } from './bookable.ts';

test.each([
  [true, 'retail', true],
  [false, 'service', false],
  [null, 'service', true],
  [undefined, 'fnb', false],
])('an item marked %s can be booked at a %s outlet: %s', (flag, vertical, bookable) => {
  expect(serviceBookingBookable(flag, vertical)).toBe(bookable);
});

test('a duration of 0 is none', () => {
  expect(serviceBookingLineDuration(null, 0, 45)).toBe(45);
  expect(serviceBookingLineDuration(null, 0, null)).toBeNull();
});
