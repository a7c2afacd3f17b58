/*
 * Checks that a tip lands on whole thousands and that a small positive bill still gives 1_000.
 */
import { expect, test } from 'vitest';
import { tipFromPct } from './tip.ts';

test.each([
  [250_000, 1_000, 25_000],
  [52_000, 1_000, 5_000],
  [12_345, 500, 1_000],
  [1_000, 1_000, 1_000],
  [35_000, 1_000, 4_000],
  [0, 1_000, 0],
])('of %i at %i basis points a guest gives %i', (base, bp, tip) => {
  expect(tipFromPct(base, bp)).toBe(tip);
});
