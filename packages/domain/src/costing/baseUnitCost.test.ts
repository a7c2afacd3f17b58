/*
 * Checks rounding to the nearest, halves up: 1,500 over 1,000 gives 2 and 1,499 gives 1. A factor
 * of 1 or a negative cost changes nothing.
 */
import { expect, test } from 'vitest';
import { baseUnitCostMinor } from './baseUnitCost.ts';

test.each([
  [125_000, 1_000, 125],
  [1_500, 1_000, 2],
  [1_499, 1_000, 1],
  [1_500, 1, 1_500],
  [-1_500, 1_000, -1_500],
])('%i for %i units is %i each', (cost, factor, each) => {
  expect(baseUnitCostMinor(cost, factor)).toBe(each);
});
