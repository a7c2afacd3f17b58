/*
 * Checks that tax falls along with a cut, down to zero.
 */
import { expect, test } from 'vitest';
import { totalAfterCut } from './compensation.ts';

test.each([
  [0, 111_000],
  [20_000, 89_000],
  [100_000, 0],
  [250_000, 0],
])('taking %i off leaves %i', (cut, total) => {
  const order = {
    grand_total_minor: 111_000,
    bill: { subtotal: 100_000, discount_total: 0, rounding_adjustment: 0 },
    rounding_step: 500,
  };
  // With 80,000 of 100,000 left, 111,000 shrinks to 88,800, which rounds to 89,000.
  expect(totalAfterCut(order, cut)).toBe(total);
});
