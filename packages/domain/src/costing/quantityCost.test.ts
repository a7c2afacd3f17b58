/*
 * Checks subtotals and batch costs from typed quantities, where unreadable or oversized input
 * gives null instead of an error.
 */
import { expect, test } from 'vitest';
import { poLineSubtotalMicros, poLineSubtotalMinor, productionBatchCostMinor } from './quantityCost.ts';

// Halves round up: 1.5 × 3,333 = 4,999.5 gives 5,000, and 0.0125 × 1,000 = 12.5 gives 13. Twice
// the largest safe integer no longer fits, so it is null.
test.each([
  ['1.5', 3_333, 5_000],
  [' 2e3 ', 7, 14_000],
  ['1.25E-2', 1_000, 13],
  ['0.1', 9_007_199_254_740_991, 900_719_925_474_099],
  ['2', 9_007_199_254_740_991, null],
  ['0.000', 7, null],
  ['1', -7, null],
  ['1', 7.5, null],
  ['1,5', 7, null],
  ['.5', 7, null],
  ['1.', 7, null],
  ['-1', 7, null],
  ['1e100', 7, null],
])('%j at Rp %d is %s', (quantity, price, subtotal) => {
  expect(poLineSubtotalMinor(quantity, price)).toBe(subtotal);
});

test('reads unit costs in micro-rupiah', () => {
  expect(poLineSubtotalMicros('3', 333_333_333)).toBe(1_000);
});

// Production quantities are read more strictly than purchases: no exponent and at most six
// decimals.
test.each([
  [10_000, '1.5', '4', 3_750],
  [1, '1', '2', 1],
  [10_000, '1', '0', null],
  [10_000, '1.0000001', '4', null],
  [10_000, '1e1', '4', null],
  [-1, '1', '4', null],
])('a cost of %i for %s on a basis of %s is %s', (cost, quantity, basis, batchCost) => {
  expect(productionBatchCostMinor(cost, quantity, basis)).toBe(batchCost);
});
