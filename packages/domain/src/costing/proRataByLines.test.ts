/*
 * Checks that the shares add up to the amount, that they come back in line number order, and that
 * a total weight of zero or less gives no shares.
 */
import { expect, test } from 'vitest';
import { proRataByLines } from './proRataByLines.ts';

test.each([
  [100, [1, 1, 1], [34, 33, 33]],
  [-100, [1, 2], [-33, -67]],
  [100, [0, 0], []],
  [100, [3, -5], []],
])('%i over lines of %j is %j', (amount, lines, shares) => {
  // Listed backwards: the line numbers set the order.
  const listed = lines.map((amount_minor, index) => ({ line_no: index + 1, amount_minor })).reverse();
  // The first of equal weights takes the remainder: 33 + 1 = 34.
  const expected = shares.map((amount_minor, index) => ({ line_no: index + 1, amount_minor }));
  expect(proRataByLines(amount, listed)).toEqual(expected);
});
