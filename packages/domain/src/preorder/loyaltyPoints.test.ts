/*
 * Checks how points are earned and redeemed, with one base rule of 1 point per full 10,000.
 */
import { expect, test } from 'vitest';
import { computePointsEarned, computeRedemptionAmount, visitMomentPoints } from './loyaltyPoints.ts';

const rule = { perAmount: 10_000, points: 1 };

// The multiplier comes after the flooring: 25,000 holds 2 full steps, and 150 percent of 2 is 3.
test.each([
  [25_000, 100, 2],
  [25_000, 150, 3],
  [9_999, 100, 0],
  [-25_000, 100, 0],
  [25_000, 0, 0],
])('%i earns at %i percent %i points', (amount, multiplier, points) => {
  expect(computePointsEarned(amount, rule, multiplier)).toBe(points);
});

test('earns nothing under a rule that is switched off', () => {
  expect(computePointsEarned(25_000, { perAmount: 0, points: 1 }, 100)).toBe(0);
});

// Singly they would earn 1 + 1; the running sum of 30,000 earns 3, less the 1 already given.
test('parts paid together earn what their sum earns', () => {
  expect(visitMomentPoints([15_000, 15_000], rule, 100)).toEqual([1, 2]);
});

test('redeems whole steps of points only', () => {
  expect(computeRedemptionAmount(250, { points: 100, discountAmount: 10_000 })).toBe(20_000);
  expect(computeRedemptionAmount(250, { points: 0, discountAmount: 10_000 })).toBe(0);
});
