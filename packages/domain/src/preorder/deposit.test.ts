/*
 * Checks the least deposit for a total and how the cash for the rest is cut down to a step.
 */
import { expect, test } from 'vitest';
import { preorderMinimumDeposit, preorderPayRestCash } from './deposit.ts';

// 3,333 basis points are 33.33 percent, which makes 49,995 of 150,000.
test.each([
  [150_000, 3_333, 49_995],
  [150_000, 0, 0],
  [0, 5_000, 0],
  [-10_000, 5_000, 0],
])('%i at %i bp needs a deposit of %i', (total, bp, deposit) => {
  expect(preorderMinimumDeposit(total, bp)).toBe(deposit);
});

// 45,300 is 90 steps of 500 and 300 over. That remainder stays owed although `cashDirection` says
// 'up', and 300 alone takes no cash.
test.each([
  [45_300, 'none', 500, 45_000, 300],
  [45_300, 'nearest_100', 500, 45_300, 0],
  [45_300, 'none', 0, 45_300, 0],
  [300, 'none', 500, 0, 300],
  [-300, 'none', 500, 0, 0],
] as const)(
  '%i under %s and a step of %i takes %i and leaves %i',
  (amount, outlet, cashStep, cash, remainder) => {
    const rounding = { outlet, cashStep, cashDirection: 'up' } as const;
    expect(preorderPayRestCash(amount, rounding)).toEqual({ cash, remainder });
  },
);
