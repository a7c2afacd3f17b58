/*
 * Checks how promotions and a bill discount are spread over the units of a bill's lines.
 * Promotions go first, and what they leave of each line's net is its weight for the bill discount.
 * `sharesOf` returns just the amounts per unit, with no discounts unless a case sets them.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { type DiscountedLine, shareBillDiscount } from './shareBillDiscount.ts';

const aLine = (id: string, units: number, net: number, fixed = false): DiscountedLine => ({
  id,
  units,
  net,
  fixed,
});
const lines = [aLine('a', 2, 20_000), aLine('b', 1, 10_000)];
const sharesOf = (input: Partial<Parameters<typeof shareBillDiscount>[0]>) =>
  Object.fromEntries(shareBillDiscount({ lines, billDiscount: 0, promos: [], ...input }).perUnit);

test('spreads promotions over the units they cover and the bill discount over what is left', () => {
  const covers = [
    { id: 'a', units: 1 },
    { id: 'b', units: 1 },
  ];
  // The promotion puts 2_500 on one unit of each line, leaving 17_500 and 7_500. The 3_000 then
  // splits into 2_100 and 900, and the 2_100 into 1_050 for each unit of a.
  const input = { lines, billDiscount: 3_000, promos: [{ amount: 5_000, covers }] };
  const { shares, perUnit } = shareBillDiscount(input);
  expect(Object.fromEntries(perUnit)).toEqual({ a: [3_550, 1_050], b: [3_400] });
  expect(Object.fromEntries(shares)).toEqual({ a: 4_600, b: 3_400 });
});

test('no unit takes two promotions', () => {
  const promo = (amount: number, id: string, units: number) => ({ amount, covers: [{ id, units }] });
  // The second promotion asks for 5 units but finds one free and puts its whole 500 there. The
  // third finds none and the fourth names an unknown line, so both amounts fall away.
  const promos = [promo(1_000, 'a', 1), promo(500, 'a', 5), promo(700, 'a', 1), promo(900, 'gone', 1)];
  expect(sharesOf({ promos })).toEqual({ a: [1_000, 500], b: [0] });
});

// Fixed lines and lines without units weigh nothing, so b bears the whole 1_000.
test.each([
  ['above the bill', 99_000, lines, { a: [10_000, 10_000], b: [10_000] }],
  ['below zero', -1_000, lines, { a: [0, 0], b: [0] }],
  ['with a fixed line', 1_000, [aLine('a', 1, 20_000, true), aLine('b', 1, 10_000)], { a: [0], b: [1_000] }],
  ['with a line of no units', 1_000, [aLine('a', 0, 20_000), aLine('b', 1, 10_000)], { a: [], b: [1_000] }],
])('a bill discount %s', (_, billDiscount, over, perUnit) => {
  expect(sharesOf({ lines: over, billDiscount })).toEqual(perUnit);
});

test('hands out the whole bill discount and never more than a line is worth', () => {
  const line = fc.record({
    units: fc.integer({ min: 0, max: 20 }),
    net: fc.integer({ min: 0, max: 1e8 }),
    fixed: fc.boolean(),
  });
  fc.assert(
    fc.property(fc.array(line), fc.integer({ min: 0, max: 1e9 }), (rows, billDiscount) => {
      // Shares are kept by line id, so each id must be unique.
      const over = rows.map((row, index) => ({ ...row, id: `line${index}` }));
      const { shares } = shareBillDiscount({ lines: over, billDiscount, promos: [] });
      // Without promotions a line's weight is its full net, which is also the most it can be
      // given.
      const worth = over.map(({ units, net, fixed }) => (fixed || units === 0 ? 0 : net));
      const total = worth.reduce((sum, net) => sum + net, 0);
      expect([...shares.values()].reduce((sum, share) => sum + share, 0)).toBe(Math.min(billDiscount, total));
      over.forEach(({ id }, index) => {
        expect(shares.get(id)).toBeLessThanOrEqual(worth[index]!);
      });
    }),
  );
});
