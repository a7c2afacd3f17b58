/*
 * Checks where an opened day begins, with five hours in sight at once and a day that ends at
 * 21:00.
 */
import { expect, test } from 'vitest';
import { beginningOf } from './beginning';

const h = (hours: number) => hours * 60;

// The last row: 20:30 less 75 minutes is 19:15, but 21:00 less the five hours in sight allows
// 16:00 at most.
test.each([
  ['another day begins with its first hour', null, h(9), h(9)],
  ['a little before now, so that who is late is seen, too', h(14), h(9), h(12.75)],
  ['before the doors open, with somebody on a chair already', h(6), h(9), h(9)],
  ['shortly before, when now and the first hour find room together', h(8), h(9), h(6.75)],
  ['in the evening only as far as it can be scrolled', h(20.5), h(9), h(16)],
])('%s', (_, nowMin, opensMin, expected) => {
  // Somebody who is there before opening widens the window to 5:00; otherwise it begins with the
  // first hour.
  const window = { fromMin: nowMin !== null && nowMin < opensMin ? h(5) : opensMin, toMin: h(21) };
  expect(beginningOf({ window, opensMin, nowMin, seenMin: h(5) })).toBe(expected);
});
