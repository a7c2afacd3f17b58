/*
 * Checks earning, redeeming and the quick choices with small rates whose rounding can be followed
 * by hand.
 */
import { expect, test } from 'vitest';
import {
  loyaltyPartialPresets,
  loyaltyValueFor,
  maxRedeemablePoints,
  pointsForRedemption,
  pointsToEarn,
} from './points.ts';

test.each([
  [25_000, 2],
  [9_999, 0],
  [-25_000, 0],
])('%i earns %i points', (amount, points) => {
  expect(pointsToEarn({ points: 1, per_amount: 10_000 }, amount)).toBe(points);
});

// Costs round up and the most that can be used rounds down: 1001 at 3 points for 1000 costs 4 but
// takes 3. For 333 the plain division gives 0, yet one point is worth 333 after rounding, so 1 is
// taken.
test.each([
  { rate: [1, 100], amount: 250, costs: 3, most: 2, worth: 200 },
  { rate: [3, 1000], amount: 1001, costs: 4, most: 3, worth: 1000 },
  { rate: [3, 1000], amount: 333, costs: 1, most: 1, worth: 333 },
  // Less than a rupiah for a point.
  { rate: [10, 5], amount: 250, costs: 0, most: 0, worth: 0 },
])('at $rate, $amount costs $costs points and takes $most', ({ rate, amount, costs, most, worth }) => {
  const redeem = { points: rate[0]!, discount_amount: rate[1]! };
  expect(pointsForRedemption(redeem, amount)).toBe(costs);
  // A balance of 100 is more than any row needs, so the bill sets the limit.
  expect(maxRedeemablePoints(100, amount, redeem)).toBe(most);
  expect(loyaltyValueFor(most, redeem)).toBe(worth);
});

test('offers a part of the points only where it reaches the minimum', () => {
  expect(loyaltyPartialPresets(10, 3).map(({ points, ok }) => [points, ok])).toEqual([
    [2, false],
    [5, true],
    [10, true],
  ]);
});
