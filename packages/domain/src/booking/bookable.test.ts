/*
 * Checks three booking helpers: an explicit flag wins over the kind of outlet, a duration of 0 is
 * passed over, and the minutes of a set add up from its slots.
 */
import { expect, test } from 'vitest';
import { bundleMinutes, serviceBookingBookable, serviceBookingLineDuration } from './bookable.ts';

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

const minutes: Record<string, number | null> = { creambath: 60, cut: 30, mask: null };
const slot = (min_pick: number, ...ids: string[]) => ({
  min_pick,
  options: ids.map((item_id) => ({ item_id, item_variant_id: item_id })),
});
// A slot adds min_pick times its longest option, so the second case is 1 × 60 + 2 × 30 = 120. With
// min_pick 0 it adds nothing; an unknown time counts as 0, and a sum of 0 becomes null.
test.each([
  ['one service', [slot(1, 'creambath')], 60],
  ['the longest of a choice, and another service', [slot(1, 'cut', 'creambath'), slot(2, 'cut')], 120],
  ['something that needn’t be taken', [slot(1, 'cut'), slot(0, 'creambath')], 30],
  ['nothing of which anybody knows the time', [slot(1, 'mask')], null],
])('a set takes as long as %s', (_, slots, expected) => {
  expect(bundleMinutes(slots, ({ item_id }) => minutes[item_id!] ?? null)).toBe(expected);
});
