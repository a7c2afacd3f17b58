/*
 * Checks what is made of a delivery of goods that are weighed and counted: the missing figure is
 * filled in, an unlikely weight is noticed, and a price is converted to another basis.
 */
import { expect, test } from 'vitest';
import { cameInBoth, isOddWeight, priceFor } from './dualReceive.ts';
import type { DualUnitFacts } from './dualUnit.ts';

/** Ten fish of 200 g. */
const fish = (more: Partial<DualUnitFacts> = {}): DualUnitFacts => ({
  label: 'ekor',
  pieces: 10,
  heldPieces: 0,
  grams: 2_000,
  heldGrams: 0,
  gramFactor: 1,
  avg: 200,
  nominal: null,
  minPieces: null,
  wacPerGram: null,
  ...more,
});

// At 200 g each, 1_100 g is 5.5 fish and rounds to 6, while 50 g would round to 0 and is raised to
// 1. Without any known weight the grams stay 0 but still count as estimated.
test.each([
  ['both', fish(), [6, 1_500], [6, 1_500, null]],
  ['pieces', fish(), [3, 0], [3, 600, 'grams']],
  ['weight', fish(), [0, 1_100], [6, 1_100, 'pieces']],
  ['a little weight', fish(), [0, 50], [1, 50, 'pieces']],
  ['pieces of what nobody has weighed', fish({ pieces: 0, avg: null }), [3, 0], [3, 0, 'grams']],
  ['pieces by the usual weight', fish({ pieces: 0, avg: null, nominal: 250 }), [3, 0], [3, 750, 'grams']],
])('whoever types %s gets both', (_name, facts, [pieces = 0, grams = 0], came) => {
  // Compares by position, so it relies on the result listing pieces, grams and estimated in that
  // order.
  expect(Object.values(cameInBoth(facts, { pieces, grams }))).toEqual(came);
});

test('a weight that can’t be right is noticed', () => {
  const odd = (grams: number) => isOddWeight(fish(), cameInBoth(fish(), { pieces: 6, grams }));
  // Six fish may weigh from 100 to 400 g each: 500 g makes 83 each and 3_000 g makes 500, both
  // outside.
  expect([500, 700, 2_300, 3_000].map(odd)).toEqual([true, false, false, true]);
});

test('a price moves to what the invoice says it is for', () => {
  const came = { pieces: 6, units: 1.5 };
  expect((['unit', 'piece', 'total'] as const).map((basis) => priceFor(60_000, basis, came))).toEqual([
    40_000, 10_000, 60_000,
  ]);
  // No pieces to divide by gives null instead of an infinite price.
  expect(priceFor(60_000, 'piece', { pieces: 0, units: 1.5 })).toBeNull();
});
