/*
 * Checks how a payout is split between tips and commission, and how payouts add up against
 * earnings.
 */
import { expect, test } from 'vitest';
import { splitPayout, staffOwed } from './staffPayout.ts';

// Negative amounts and negative tips owed both count as zero, so neither part of the split goes
// below it.
test.each([
  [100_000, 30_000, 30_000, 70_000],
  [20_000, 30_000, 20_000, 0],
  [20_000, -5_000, 0, 20_000],
  [-20_000, 30_000, 0, 0],
])('a payout of %i with %i tips owed is %i tips and %i commission', (amount, owed, tips, commission) => {
  expect(splitPayout(amount, owed)).toEqual({ tips, commission });
});

test('counts every payout that was not voided', () => {
  const payouts = [
    { commission: 50_000, tips: 10_000, voided: false },
    { commission: 90_000, tips: 0, voided: true },
  ];
  expect(staffOwed(50_000, 20_000, true, payouts)).toEqual({
    earned: 70_000,
    paid: 60_000,
    owed: 10_000,
    overpaid: 0,
  });
  // Tips no longer count as earned, yet the 10_000 paid as tips still counts as paid: 50_000 less
  // 60_000.
  expect(staffOwed(50_000, 20_000, false, payouts)).toEqual({
    earned: 50_000,
    paid: 60_000,
    owed: -10_000,
    overpaid: 10_000,
  });
});
