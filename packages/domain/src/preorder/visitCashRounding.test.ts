/*
 * Checks which record takes the rounding when a visit's cash is brought to a step of 500. The
 * table walks down the order of preference: the sale, then a deposit with room to grow, then a cut
 * in the deposits. The property afterwards tries random visits, and holds for any of these ways
 * out.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import { type VisitCashRoundingInput, visitCashRounding } from './visitCashRounding.ts';

/** Preorders that owe no more than they pay, without minimums, in cash to the nearest 500. */
function aVisit({ parts = [], ...rest }: Partial<VisitCashRoundingInput>): VisitCashRoundingInput {
  // Balances equal to the parts leave no deposit room to grow; a case that wants growth passes
  // larger ones.
  return {
    sale: null,
    parts,
    rounding: { outlet: 'none', cashStep: 500, cashDirection: 'nearest' },
    nonCash: 0,
    balances: parts,
    minimums: parts.map(() => 0),
    ...rest,
  };
}

// Without cash in the sale, a deposit of 5,200 grows to 5,500 even though 5,000 is nearer, because
// growing goes before cutting. For 19,900 and 300 the cut is 200: taking it all from the last
// would leave 100, less than the cut, so it gives half, 150, and the first gives 50.
test.each<[string, Partial<VisitCashRoundingInput>, ReturnType<typeof visitCashRounding>]>([
  [
    'the sale first',
    { sale: 10_300, parts: [20_000] },
    { sale: 10_500, parts: [20_000], rounding: 200, roundingOn: 'sale' },
  ],
  [
    'the sale down as well',
    { sale: 10_200, parts: [20_000] },
    { sale: 10_000, parts: [20_000], rounding: -200, roundingOn: 'sale' },
  ],
  [
    'a deposit that can still grow',
    { parts: [30_200, 15_100], balances: [50_000, 20_000] },
    { sale: null, parts: [30_200, 15_300], rounding: 200, roundingOn: 1 },
  ],
  [
    'a deposit, when the sale is paid without cash',
    { sale: 10_000, nonCash: 10_000, parts: [5_200], balances: [9_000] },
    { sale: 10_000, parts: [5_500], rounding: 300, roundingOn: 0 },
  ],
  [
    'the last deposit down, when none can grow',
    { parts: [30_200, 15_100] },
    { sale: null, parts: [30_200, 14_800], rounding: -300, roundingOn: null },
  ],
  [
    'half of a small deposit, the rest elsewhere',
    { parts: [19_900, 300], minimums: [0, 300] },
    { sale: null, parts: [19_850, 150], rounding: -200, roundingOn: null },
  ],
  [
    'a deposit below one step to nothing',
    { parts: [300], minimums: [300] },
    { sale: null, parts: [0], rounding: -300, roundingOn: null },
  ],
  [
    'nothing without cash',
    { parts: [300], nonCash: 300 },
    { sale: null, parts: [300], rounding: 0, roundingOn: null },
  ],
])('rounds %s', (_, visit, rounded) => {
  expect(visitCashRounding(aVisit(visit))).toEqual(rounded);
});

test('the cash comes out on the step, and no preorder pays below 0 or above what it owes', () => {
  const preorders = fc.array(
    fc.record({ part: fc.nat(2_000), more: fc.nat(2_000), minimum: fc.nat(2_000) }),
    {
      minLength: 1,
      maxLength: 5,
    },
  );
  fc.assert(
    fc.property(fc.option(fc.nat(3_000)), preorders, fc.nat(3_000), (sale, rows, nonCash) => {
      // The balance is built as part plus more, since a part above its balance would break the
      // upper limit before any rounding.
      const visit = aVisit({
        sale,
        parts: rows.map((row) => row.part),
        balances: rows.map((row) => row.part + row.more),
        minimums: rows.map((row) => row.minimum),
        nonCash,
      });
      const total = (of: { sale: number | null; parts: readonly number[] }) =>
        (of.sale ?? 0) + addAmounts(of.parts);
      const rounded = visitCashRounding(visit);

      expect(total(rounded) - total(visit)).toBe(rounded.rounding);
      // A rounding of 0 may leave cash off the step: without a sale, the minimums can forbid the
      // cut that is needed.
      if (rounded.rounding !== 0) expect((total(rounded) - nonCash) % 500).toBe(0);
      rounded.parts.forEach((part, index) => {
        expect(part).toBeGreaterThanOrEqual(0);
        expect(part).toBeLessThanOrEqual(visit.balances[index]!);
      });
    }),
  );
});
