/*
 * Checks that an amount split by weights stays whole, with the remainder on the last weight above
 * zero, or on the last of all when every weight is 0.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import { splitByWeights } from './splitByWeights.ts';

// In the last row both large shares floor to 49,999, so the weight of 1 gets 2: a share may exceed
// its weight.
test.each([
  [100, [1, 1, 1], [33, 33, 34]],
  [100, [1, 1, 0], [50, 50, 0]],
  [100, [0, 0], [0, 100]],
  [100_000, [50_000, 50_000, 1], [49_999, 49_999, 2]],
])('%i by %j is %j', (amount, weights, shares) => {
  expect(splitByWeights(amount, weights)).toEqual(shares);
});

test.each([
  [-1, [1], 'split_negative'],
  [-1, [], 'split_negative'],
  [1, [], 'split_empty'],
  [1, [1, -1], 'split_negative'],
])('refuses %i by %j with %s', (amount, weights, code) => {
  expect(() => splitByWeights(amount, weights)).toThrow(expect.objectContaining({ code }));
});

// Amount times weight reaches 1e24 here, far beyond exact integers in a plain number.
test('neither loses nor makes a rupiah', () => {
  const bills = fc.array(fc.nat(1e12), { minLength: 1, maxLength: 20 });
  fc.assert(
    fc.property(fc.nat(1e12), bills, (amount, weights) => {
      const shares = splitByWeights(amount, weights);
      expect(addAmounts(shares)).toBe(amount);
      expect(Math.min(...shares)).toBeGreaterThanOrEqual(0);
    }),
  );
});
