/*
 * Checks that zone names are trimmed and that unlisted or absent ones give 420 minutes.
 */
import { expect, test } from 'vitest';
import { outletOffsetMin } from './outletOffset.ts';

test.each([
  [' Asia/Makassar ', 480],
  ['Asia/Jayapura', 540],
  ['Europe/Vienna', 420],
  [undefined, 420],
])('%s is %i minutes ahead', (zone, minutes) => {
  expect(outletOffsetMin(zone)).toBe(minutes);
});
