/*
 * Checks the percentage arithmetic under taxes: a part of an amount in basis points, a tax added
 * on top, and a tax taken out of a price that holds it. The last test joins the two directions,
 * since taking out must undo adding.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { applyExclusiveTax, applyPercentBp, extractInclusiveTax, type RoundingMode } from './percent.ts';

// 1_005 at 10% is 100.5: half_up, also used when no mode is given, makes it 101, and truncate cuts
// it to 100. Negative amounts mirror this.
test.each<[number, number, RoundingMode | undefined, number]>([
  [1_005, 1_000, 'half_up', 101],
  [-1_005, 1_000, 'half_up', -101],
  [1_005, 1_000, undefined, 101],
  [1_004, 1_000, 'half_up', 100],
  [1_005, 1_000, 'truncate', 100],
  [-1_005, 1_000, 'truncate', -100],
  [25_050, 1_000, 'half_up', 2_505],
  [0, 1_100, 'half_up', 0],
  // amount × bp is past 2^53 here
  [90_000_000_000_001, 9_999, 'half_up', 89_991_000_000_001],
])('%i at %i bp (%s) is %i', (amount, bp, mode, part) => {
  expect(applyPercentBp(amount, bp, mode)).toBe(part);
});

test('adds a tax to a net amount', () => {
  expect(applyExclusiveTax(25_000, 1_100, 'half_up')).toEqual({ base: 25_000, tax: 2_750, total: 27_750 });
});

describe('extractInclusiveTax', () => {
  // The base is rounded and the tax is what remains, so both always add up to the gross. 11_105 at
  // 11% has a base of about 10_004.5045: half_up gives 10_005 and 1_100, truncate 10_004 and
  // 1_101.
  test.each<[number, number, RoundingMode, number, number]>([
    [111_000, 1_100, 'half_up', 100_000, 11_000],
    [11_105, 1_100, 'half_up', 10_005, 1_100],
    [11_105, 1_100, 'truncate', 10_004, 1_101],
    [50_000, 1_000, 'half_up', 45_455, 4_545],
    [-11_105, 1_100, 'half_up', -10_005, -1_100],
    [50_000, 0, 'half_up', 50_000, 0],
  ])('%i at %i bp (%s) holds %i and %i of tax', (gross, bp, mode, base, tax) => {
    expect(extractInclusiveTax(gross, bp, mode)).toEqual({ base, tax, total: gross });
  });

  // Rounding the tax shifts the total by at most half a rupiah, and dividing by one plus the rate
  // shrinks that shift, so the nearest whole base is the net amount again.
  test('takes out the tax that was added', () => {
    fc.assert(
      fc.property(fc.integer({ min: 0, max: 1e13 }), fc.integer({ min: 0, max: 10_000 }), (net, bp) => {
        const { total } = applyExclusiveTax(net, bp, 'half_up');
        expect(extractInclusiveTax(total, bp, 'half_up').base).toBe(net);
      }),
    );
  });
});
