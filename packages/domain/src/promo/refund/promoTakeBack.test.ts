/*
 * Checks which discounts are taken back when units of a line are refunded, in what order and with
 * what rounding. Single refunds are compared directly, and series of them go through a helper that
 * hands each call the give-backs of the calls before. The random test closes the circle: once all
 * units are refunded, each discount must have come back in full.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { type PromoAttribution, type PromoGiveBack, promoTakeBack } from './promoTakeBack.ts';

const anAttribution = (fields: Partial<PromoAttribution> = {}): PromoAttribution => ({
  id: 'a',
  lineId: 'tea',
  level: 'item',
  units: 1,
  discountNet: 1_000,
  discountGross: 1_110,
  free: false,
  ...fields,
});

/** Refunds the units one after the other. */
function refundAll(attributions: readonly PromoAttribution[], sizes: readonly number[]): PromoGiveBack[] {
  // Serves as the result and as the history: each call reads it before its own give-backs are
  // added, so no discount is taken twice.
  const backs: PromoGiveBack[] = [];
  for (const units of sizes) backs.push(...promoTakeBack(attributions, 'tea', units, backs));
  return backs;
}

/**
 * Leaves out the gross, which only the random test adds up.
 */
const summary = (backs: readonly PromoGiveBack[]) =>
  backs.map((back) => [back.attributionId, back.units, back.discountNet]);

// Per unit, "d" has 3.001 ÷ 3, a third of a rupiah more than the 1.000 of "b" and "c", so it goes
// first. The fourth unit falls to "b" by its id, for half of 2.000.
test.each<[string, PromoAttribution[], number, unknown]>([
  [
    'the larger discount per unit first, then the smaller id',
    [
      anAttribution({ id: 'c' }),
      anAttribution({ id: 'b', units: 2, discountNet: 2_000 }),
      anAttribution({ id: 'd', units: 3, discountNet: 3_001 }),
    ],
    4,
    [
      ['d', 3, 3_001],
      ['b', 1, 1_000],
    ],
  ],
  ['only the line refunded', [anAttribution({ lineId: 'cake' })], 1, []],
  ['units without a discount take nothing back', [anAttribution()], 5, [['a', 1, 1_000]]],
  ['no units', [anAttribution()], 0, []],
])('%s', (_, attributions, units, expected) => {
  expect(summary(promoTakeBack(attributions, 'tea', units, []))).toEqual(expected);
});

// A third of 1.000 is floored to 333 twice, and the third unit takes the remaining 334. The fourth
// refund finds no units and adds no entry.
test('the last unit takes what rounding left', () => {
  const three = [anAttribution({ units: 3 })];
  expect(refundAll(three, [1, 1, 1, 1]).map((back) => back.discountNet)).toEqual([333, 333, 334]);
});

describe('with a promotion on the bill', () => {
  // Each paid unit carries 600 ÷ 3 = 200 of this one. A unit that also has 50 of its own is worth
  // 250 and goes before those worth 200.
  const onBill = anAttribution({ id: 'bill', level: 'bill', units: 3, discountNet: 600 });
  const free = anAttribution({ id: 'free', free: true, discountNet: 10_000 });

  test.each<[string, PromoAttribution[], number[], unknown]>([
    [
      'a free unit takes back only its own discount',
      [onBill, free],
      [1, 1],
      [
        ['free', 1, 10_000],
        ['bill', 1, 200],
      ],
    ],
    [
      'a unit with both takes back both, before one with the bill alone',
      [onBill, anAttribution({ id: 'half', discountNet: 50 })],
      [1, 1],
      [
        ['half', 1, 50],
        ['bill', 1, 200],
        ['bill', 1, 200],
      ],
    ],
    [
      'every promotion on the bill goes back on the same units',
      [onBill, anAttribution({ id: 'also', level: 'bill', units: 3, discountNet: 90 }), free],
      [2],
      [
        ['free', 1, 10_000],
        ['also', 1, 30],
        ['bill', 1, 200],
      ],
    ],
  ])('%s', (_, attributions, sizes, expected) => {
    expect(summary(refundAll(attributions, sizes))).toEqual(expected);
  });
});

test('refunds in any steps take back each discount exactly once', () => {
  const attribution = fc.record({
    level: fc.constantFrom('item', 'bill'),
    units: fc.integer({ min: 1, max: 4 }),
    discountNet: fc.integer({ min: 0, max: 9_999 }),
  });
  // Four attributions of up to four units make at most 16 units, so twenty steps of at least one
  // unit always use them up.
  const steps = fc.array(fc.integer({ min: 1, max: 4 }), { minLength: 20, maxLength: 20 });
  fc.assert(
    fc.property(fc.array(attribution, { maxLength: 4 }), steps, (drawn, sizes) => {
      // Earlier give-backs are matched by id alone, so the ids must differ for the sums to hold.
      const attributions = drawn.map((fields, index) => anAttribution({ ...fields, id: `${index}` }));
      const backs = refundAll(attributions, sizes);
      for (const { id, units, discountNet, discountGross } of attributions) {
        const own = backs.filter((back) => back.attributionId === id);
        const sum = (key: 'units' | 'discountNet' | 'discountGross') =>
          own.reduce((total, back) => total + back[key], 0);
        expect([sum('units'), sum('discountNet'), sum('discountGross')]).toEqual([
          units,
          discountNet,
          discountGross,
        ]);
      }
    }),
  );
});
