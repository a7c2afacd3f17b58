/*
 * Checks how counts from one or more shelves become a single pair of pieces and weight, and which
 * of the two is marked as estimated.
 */
import { expect, test } from 'vitest';
import { type CountedBoth, countInBoth, type Found } from './dualCount.ts';

/**
 * The weight is null, not 0: null means nobody weighed, while 0 would count as a weight found.
 */
const pieces = (count: number, more: Partial<Found> = {}): Found => ({
  pieces: count,
  weight: null,
  ...more,
});
const weight = (grams: number): Found => ({ pieces: null, weight: grams });

/** By the books there are three chickens of 1400 g each. */
test.each<[string, Found[], number, CountedBoth | null]>([
  ['the right number', [pieces(3)], 1_400, { pieces: 3, weight: 4_200, estimated: null }],
  ['one that is missing', [pieces(2)], 1_400, { pieces: 2, weight: 2_800, estimated: 'weight' }],
  [
    'a number that was wrong',
    [pieces(2, { keepsWeight: true })],
    1_400,
    { pieces: 2, weight: 4_200, estimated: null },
  ],
  ['both', [pieces(2, { weight: 2_950 })], 1_400, { pieces: 2, weight: 2_950, estimated: null }],
  ['only the weight', [weight(2_900)], 1_400, { pieces: 2, weight: 2_900, estimated: 'pieces' }],
  ['none', [pieces(0)], 0, { pieces: 0, weight: 0, estimated: null }],
  ['some of an unknown weight', [pieces(2)], 0, null],
  ['two shelves', [pieces(2), pieces(1)], 1_400, { pieces: 3, weight: 4_200, estimated: null }],
  [
    'two shelves, one of them weighed',
    [pieces(2, { weight: 2_900 }), pieces(2)],
    1_400,
    { pieces: 4, weight: 5_700, estimated: null },
  ],
])('%s', (_, found, one, counted) => {
  // The books stay at 3 pieces and 4_200 for each row. A count of 2 weighs 2 × 1_400 = 2_800
  // unless `keepsWeight` holds the booked weight. Of two shelves, the unweighed one adds 2 × 1_400
  // to 2_900, and the sum of 5_700 still isn't marked as estimated.
  expect(countInBoth(found, { pieces: 3, weight: 4_200 }, one)).toEqual(counted);
});
