/*
 * Checks the deposit of a visit with several preorders: what is proposed, the least that is asked,
 * the quick choices, and how a deposit is shared out. Settings give shares in basis points, so
 * 2,500 is a quarter. The closing property ties the shares to the bills for random amounts.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import type { DepositSettings } from '../titipan/deposit.ts';
import {
  defaultVisitDp,
  dpBelowMinimum,
  dpChips,
  minimumParts,
  payTimingOf,
  splitVisitDp,
} from './visitDeposit.ts';

// A quarter of 100,002 is 25,000.5, which goes up to 25,001; a fixed 500,000 stops at the total.
test.each<[string, DepositSettings | null, number]>([
  ['a share, halves up', { dp_default_kind: 'pct', dp_default_value: 2_500 }, 25_001],
  ['an amount', { dp_default_kind: 'fixed', dp_default_value: 30_000 }, 30_000],
  ['no more than all of it', { dp_default_kind: 'fixed', dp_default_value: 500_000 }, 100_002],
  ['nothing', { dp_default_kind: 'none', dp_default_value: 5_000 }, 0],
  ['nothing while the settings are unknown', null, 0],
])('proposes %s', (_, settings, proposed) => {
  expect(defaultVisitDp(settings, [60_000, 40_002])).toBe(proposed);
});

// At 2,000 basis points the parts are 27,000 and 13,000, so 39,999 falls short of 40,000. A
// deposit of 0 doesn't count as short.
test('asks for the least of each preorder, or for nothing at all', () => {
  const settings = { min_deposit_bp: 2_000 };
  const bills = [135_000, 65_000];
  expect(minimumParts(settings, bills)).toEqual([27_000, 13_000]);
  expect(minimumParts({ min_deposit_bp: null }, bills)).toEqual([0, 0]);
  expect([39_999, 40_000, 0].map((deposit) => dpBelowMinimum(deposit, settings, bills))).toEqual([
    true,
    false,
    false,
  ]);
});

test('offers quarters of the total', () => {
  expect(dpChips(250_001).map(({ amount }) => amount)).toEqual([62_500, 125_001, 187_501, 250_001]);
  expect(dpChips(-5).map(({ amount }) => amount)).toEqual([0, 0, 0, 0]);
});

test.each([
  [65_000, 'now'],
  [64_999, 'deposit'],
  [0, 'pickup'],
])('a deposit of %i for 65.000 is "%s"', (deposit, timing) => {
  expect(payTimingOf(deposit, 65_000)).toBe(timing);
});

// No share may pass its bill: the 1 keeps 1, and what flooring leaves over goes to the bill before
// it. A negative bill gets 0, and no bills give an empty list instead of an error.
test.each([
  [100_000, [50_000, 50_000, 1], [49_999, 50_000, 1]],
  [150_000, [100_000, 200_000], [50_000, 100_000]],
  [900, [500, -100, 200], [500, 0, 200]],
  [0, [500, 200], [0, 0]],
  [100, [], []],
])('shares %i out over %j as %j', (deposit, bills, shares) => {
  expect(splitVisitDp(deposit, bills)).toEqual(shares);
});

test('all of a deposit is shared out, and no preorder gets more than it costs', () => {
  const bills = fc.array(fc.nat(200_000), { minLength: 1, maxLength: 8 });
  fc.assert(
    fc.property(fc.nat(1_000_000), bills, (deposit, costs) => {
      const shares = splitVisitDp(deposit, costs);
      // A deposit above the sum of the bills is shared out up to that sum.
      expect(addAmounts(shares)).toBe(Math.min(deposit, addAmounts(costs)));
      shares.forEach((share, index) => {
        expect(share).toBeGreaterThanOrEqual(0);
        expect(share).toBeLessThanOrEqual(costs[index]!);
      });
    }),
  );
});
