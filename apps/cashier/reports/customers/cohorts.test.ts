/*
 * Checks that `cameAgain` counts only cohorts with at least three active months, and gives null
 * without one.
 */
import { expect, test } from 'vitest';
import { cameAgain } from './cohorts';

test.each([
  ['nobody’s next month is over', [[4, 1], [2]], null],
  ['those who were new last month have days left to come', [[6, 5, 2], [4, 1], [2]], 5 / 6],
])('%s', (_what, months, share) => {
  expect(cameAgain(months.map((active) => ({ active, size: active[0]! })))).toBe(share);
});
