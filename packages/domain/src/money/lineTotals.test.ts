/*
 * Covers a line's price in two steps: unit price times quantity, rounded to whole rupiah, and then
 * discount and tax on that amount.
 */
import { expect, test } from 'vitest';
import { computeLine, lineGrossMinor, type OrderLineInput } from './lineTotals.ts';

// Halves go away from zero, so 500.5 becomes 501 and -500.5 becomes -501. With a whole quantity
// the price isn't rounded first: 333.5 × 3 is 1_000.5 and gives 1_001, where 334 × 3 would give
// 1_002.
test.each([
  [12_500, 0.35, 4_375],
  [999, 0.3335, 333],
  [1_001, 0.5, 501],
  [-1_001, 0.5, -501],
  [1_001, 3, 3_003],
  [333.5, 3, 1_001],
  // 1.15 and 1.005 lie just below themselves as binary numbers
  [10_000_000, 1.15, 11_500_000],
  [1_000, 1.005, 1_005],
  // past 2^53 in millionths
  [90_000_000_001, 0.5, 45_000_000_001],
])('%d × %d is %i', (unitPrice, quantity, gross) => {
  expect(lineGrossMinor(unitPrice, quantity)).toBe(gross);
});

const ppn = { code: 'PPN', bp: 1_100, isInclusive: false } as const;

// The discount comes off before the tax: 11_100 less 1_100 leaves 10_000, taxed with 1_100. A zero
// rate drops the tax code, but an amount cut to 0 by its discount keeps it.
test.each<[string, Partial<OrderLineInput>, (number | string | null)[]]>([
  ['tax in the price', { taxRule: { ...ppn, isInclusive: true } }, [10_000, 1_100, 'PPN', 11_100]],
  ['tax on top', { taxRule: ppn }, [11_100, 1_221, 'PPN', 12_321]],
  ['tax on what the discount leaves', { taxRule: ppn, lineDiscount: 1_100 }, [10_000, 1_100, 'PPN', 11_100]],
  ['no tax', {}, [11_100, 0, null, 11_100]],
  ['a zero rate', { taxRule: { ...ppn, bp: 0 } }, [11_100, 0, null, 11_100]],
  ['a discount above the price', { taxRule: ppn, lineDiscount: 20_000 }, [0, 0, 'PPN', 0]],
])('prices a line with %s', (_, line, [base, tax, taxCode, total]) => {
  const input = { unitPrice: 11_100, quantity: 1, lineDiscount: 0, taxRule: null, ...line };
  expect(computeLine(input, 'half_up')).toEqual({ base, tax, taxCode, total });
});
