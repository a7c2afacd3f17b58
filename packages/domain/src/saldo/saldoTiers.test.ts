/*
 * Checks the bonus of a top-up, the order in which faults of a tier list are reported, and the
 * largest top-up that a balance has room for, the last also against a brute-force search.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type SaldoTier, saldoBonus, saldoMaxTopUp, validateSaldoTiers } from './saldoTiers.ts';

const tiers: SaldoTier[] = [
  { fromMinor: 100_000, percent: 5 },
  { fromMinor: 500_000, percent: 10 },
];

test.each([
  [99_999, 0],
  [499_999, 24_999],
  [500_000, 50_000],
])('a top-up of %i earns %i', (amount, bonus) => {
  expect(saldoBonus(amount, tiers)).toBe(bonus);
});

// Eleven tiers of 0 percent break the percent range too, so this row also fixes that the number of
// tiers is checked first.
test.each<[string, SaldoTier[]]>([
  ['', tiers],
  ['tier_too_many', Array<SaldoTier>(11).fill({ fromMinor: 0, percent: 0 })],
  ['tier_percent_range', [{ fromMinor: 100_000, percent: 101 }]],
  ['tier_below_minimum', [{ fromMinor: 9_999, percent: 5 }]],
  ['tier_threshold_order', [tiers[0]!, { fromMinor: 100_000, percent: 10 }]],
  ['tier_percent_order', [tiers[0]!, { fromMinor: 500_000, percent: 4 }]],
])('%j for %j', (fault, list) => {
  expect(validateSaldoTiers(list, 10_000)).toBe(fault);
});

// Room for 540_000 can't hold 500_000 with its 50_000 of bonus, so the answer stops just below
// that tier, at 499_999.
test.each([
  [540_000, 499_999],
  [550_000, 500_000],
  [0, 0],
  [-1, 0],
])('with room for %i the largest top-up is %i', (room, amount) => {
  expect(saldoMaxTopUp(1_000_000 - room, 1_000_000, tiers)).toBe(amount);
});

test('the largest top-up fits with its bonus, and no larger one does', () => {
  const lists = fc
    .tuple(
      fc.integer({ min: 1, max: 600 }),
      fc.integer({ min: 1, max: 600 }),
      fc.integer({ min: 1, max: 99 }),
    )
    .map(([from, gap, percent]) => [
      { fromMinor: from, percent },
      { fromMinor: from + gap, percent: percent + 1 },
    ]);
  fc.assert(
    fc.property(fc.nat(1_500), lists, (room, list) => {
      // Tries every amount up to the room. Fitting amounts can have a gap, because the bonus jumps
      // at a threshold, so the search can't stop at the first that fails. Zero always fits, so
      // there is always a last one.
      const fits = Array.from({ length: room + 1 }, (_, amount) => amount).filter(
        (amount) => amount + saldoBonus(amount, list) <= room,
      );
      expect(saldoMaxTopUp(0, room, list)).toBe(fits.at(-1));
    }),
  );
});
