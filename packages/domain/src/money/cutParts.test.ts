/*
 * Checks that cutting one unit between payers loses neither money nor quantity, first with worked
 * cases, then with random ones.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { cutParts, SplitShareError } from './cutParts.ts';
import { lineGrossMinor } from './lineTotals.ts';

// The last part takes the remainder. For 10,000 in three, 0.333334 at 10,000 would come to 3,333,
// one short of 3,334, so its unit price rises to 10,001.
test.each([
  [10_000, 3, [3_333, '0.333333', 10_000], [3_334, '0.333334', 10_001]],
  [10_001, 2, [5_000, '0.500000', 10_000], [5_001, '0.500000', 10_001]],
  [100, 7, [14, '0.142857', 100], [16, '0.142858', 109]],
])('cuts %i into %i parts', (price, parts, first, last) => {
  const cut = cutParts(price, price, parts).map((part) => [part.money, part.quantity, part.unitPrice]);
  expect(cut).toHaveLength(parts);
  expect([cut[0], cut.at(-1)]).toEqual([first, last]);
});

test.each([1, 0, -2, 2.5, Number.NaN, 1_000_001])('refuses %d parts', (parts) => {
  expect(() => cutParts(10_000, 10_000, parts)).toThrow(new SplitShareError('split_parts_invalid'));
});

test('parts add up to the unit, and each costs its money at its own price', () => {
  const amount = fc.integer({ min: 0, max: 1e9 });
  // Money and unit price are drawn independently, so the given price is often far from fitting and
  // has to be pulled into the range that yields the part's money.
  fc.assert(
    fc.property(amount, amount, fc.integer({ min: 2, max: 300 }), (money, unitPrice, parts) => {
      const cut = cutParts(money, unitPrice, parts);
      expect(cut.reduce((sum, part) => sum + part.money, 0)).toBe(money);
      // Counted in whole millionths, because summing the decimal fractions could miss 1 by a
      // floating-point error.
      expect(cut.reduce((sum, part) => sum + Math.round(Number(part.quantity) * 1e6), 0)).toBe(1e6);
      for (const part of cut) {
        expect(lineGrossMinor(part.unitPrice, Number(part.quantity))).toBe(part.money);
      }
    }),
  );
});
