/*
 * Holds the sharing of a total to exact figures, ties and sums past 2^53 among them, and then to
 * its general rules with random totals and weights.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { largestRemainder } from './largestRemainder.ts';

// For 7 over 5, 0, 5 both fives get 3 with equal remainders, so the missing one goes to the
// earlier. A negative weight counts as 0. In the last row the second and third weights tie at half
// a rupiah, and again the earlier gets it.
test.each([
  [100, [1, 1, 1], [34, 33, 33]],
  [10, [3, 3, 3, 1], [3, 3, 3, 1]],
  [7, [5, 0, 5], [4, 0, 3]],
  [7, [5, -9, 5], [4, 0, 3]],
  [10, [0, 0], [0, 0]],
  [0, [1, 2], [0, 0]],
  [10, [6e15 + 1, 6e15 + 1, 6e15 + 1], [4, 3, 3]],
  [9e15, [9e15, 9e15 - 1, 1], [4.5e15, 4.5e15, 0]],
])('shares %i over %j', (total, weights, shares) => {
  expect(largestRemainder(total, weights)).toEqual(shares);
});

test('shares add up, follow the weights and give an empty weight nothing', () => {
  const amount = fc.integer({ min: 1, max: 1e12 });
  fc.assert(
    fc.property(amount, fc.array(fc.integer({ min: 0, max: 1e11 }), { minLength: 1 }), (total, weights) => {
      const whole = weights.reduce((sum, weight) => sum + weight, 0);
      // Weights that are all zero give shares of zero, which can't add up to the total.
      fc.pre(whole > 0);
      const shares = largestRemainder(total, weights);
      expect(shares.reduce((sum, share) => sum + share, 0)).toBe(total);
      shares.forEach((share, index) => {
        // The product can reach 1e23, so the expected part is worked out in BigInt. Only a part
        // with a remainder may be rounded up, which holds an empty weight at 0.
        const exact = BigInt(total) * BigInt(weights[index]!);
        const floor = Number(exact / BigInt(whole));
        expect([floor, floor + (exact % BigInt(whole) > 0n ? 1 : 0)]).toContain(share);
      });
    }),
  );
});
