/*
 * Checks that gross is net plus discounts and refunds, with a missing refund counting as nothing.
 */
import { expect, test } from 'vitest';
import { shiftLadderGross } from './shiftLadder.ts';

test('puts discounts and refunds back onto the net sales', () => {
  const shift = { netSalesPretax: 900_000, discounts: 60_000 };
  expect(shiftLadderGross({ ...shift, refundPretax: 40_000 })).toBe(1_000_000);
  expect(shiftLadderGross(shift)).toBe(960_000);
});
