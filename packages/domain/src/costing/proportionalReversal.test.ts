/*
 * Checks the cost taken back by a refund, with fixed cases for amounts and refusals and random
 * steps for the sum over a whole line.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import { proportionalReversal } from './proportionalReversal.ts';

// Each refund is the difference of two rounded running costs. Of 10,000 over three, the first
// takes 3,333 and the rest 10,000 - 3,333 = 6,667.
test.each([
  ['0', '1', true, 3_333],
  ['1', '3', true, 6_667],
  ['1', '3', false, 0],
])('refunding from %s to %s of three (active %s) takes back %i', (before, after, active, cost) => {
  expect(proportionalReversal(10_000, '3', before, after, active)).toBe(cost);
});

test.each([
  ['3', '2', '1', 'refund_quantity_invalid'],
  ['3', '-1', '1', 'refund_quantity_invalid'],
  ['0', '0', '0', 'refund_quantity_invalid'],
  ['3', '0', '3.1', 'refund_quantity_exceeds_line'],
])('refuses %s sold, from %s to %s', (sold, before, after, code) => {
  expect(() => proportionalReversal(10_000, sold, before, after, true)).toThrow(
    expect.objectContaining({ code }),
  );
});

test('refunds in steps take back the whole cost, and never give any', () => {
  const steps = fc.array(fc.integer({ min: 1, max: 5_000 }), { minLength: 1, maxLength: 8 });
  fc.assert(
    fc.property(fc.nat(1e9), steps, (cost, grams) => {
      // Grams are summed as integers before the division, so the end of one step and the start of
      // the next are the same text. The differences then cancel out to the whole cost.
      const kilos = (upTo: number) => (addAmounts(grams.slice(0, upTo)) / 1_000).toFixed(3);
      const sold = kilos(grams.length);
      const taken = grams.map((_, step) =>
        proportionalReversal(cost, sold, kilos(step), kilos(step + 1), true),
      );
      expect(addAmounts(taken)).toBe(cost);
      expect(Math.min(...taken)).toBeGreaterThanOrEqual(0);
    }),
  );
});
