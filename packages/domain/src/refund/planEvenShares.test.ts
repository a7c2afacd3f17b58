/*
 * Checks how a bill is split among people, by worked examples and by drawn totals.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import { planEvenShares } from './planEvenShares.ts';

// 100 steps of 1,000 among three give 34, 33 and 33. In 1,500 there is one step, which would leave
// the second person nothing, so the split falls back to 500 each. Two units among five make only
// two shares.
test.each([
  [100_000, 3, 0, [33_333, 33_333, 33_334]],
  [100_000, 3, Number.NaN, [33_333, 33_333, 33_334]],
  [100_000, 3, 1_000, [34_000, 33_000, 33_000]],
  [100_500, 2, 1_000, [50_000, 50_500]],
  [1_500, 3, 1_000, [500, 500, 500]],
  [2, 5, 0, [1, 1]],
  [100_000, 1, 1_000, [100_000]],
  [100_000, 1_001, 0, []],
  [100_000, Number.NaN, 0, []],
  [0, 2, 0, []],
])('%i among %d in steps of %d is %j', (total, people, step, shares) => {
  expect(planEvenShares(total, people, step)).toEqual(shares);
});

test('everybody pays something and the shares add up', () => {
  fc.assert(
    fc.property(
      fc.integer({ min: 1, max: 1e9 }),
      fc.integer({ min: 1, max: 40 }),
      fc.nat(2_000),
      (total, people, step) => {
        const shares = planEvenShares(total, people, step);
        expect(addAmounts(shares)).toBe(total);
        expect(Math.min(...shares)).toBeGreaterThan(0);
      },
    ),
  );
});
