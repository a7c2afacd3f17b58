/*
 * Checks the charged weight and price of weighed lines, and the input that is refused.
 */
import { expect, test } from 'vitest';
import { perKgLine } from './perKgLine.ts';

test.each([
  [25_000, 1_300, 3_000, 3_000, 75_000],
  [7_500, 1_100, 0, 1_100, 8_250],
  [3_333, 100, 0, 100, 333],
  [5, 100, 0, 100, 1],
])('%i per kg, %i g of at least %i g: %i g for %i', (price, measured, minimum, chargedGrams, lineMinor) => {
  expect(perKgLine(price, measured, minimum)).toEqual({ chargedGrams, lineMinor });
});

// 1_250 g is no multiple of 100 g. In the last row the price is still a safe integer, but its
// product with the grams isn't.
test.each([
  [7_500, 1_250, 0],
  [7_500, 0, 0],
  [-1, 100, 0],
  [7_500.5, 1_000, 0],
  [7_500, 100, -1],
  [9_007_199_254_740_991, 100, 0],
])('refuses %d per kg, %d g of at least %d g', (price, measured, minimum) => {
  expect(() => perKgLine(price, measured, minimum)).toThrow('per_kg_invalid');
});
