/*
 * Runs whole orders through commissionForOrder and compares the lines that come out. Small
 * builders supply a unit, its parts and the settings, so each case states only what differs from a
 * full-price service by one performer at 10 %. Fixed examples cover splitting, refunds, discounts,
 * materials and assistants. Two property tests cover what must hold for any input: percentages
 * stay within the price, and a package pays only by a rate that names it.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { addAmounts } from '../money/amounts.ts';
import { commissionForOrder } from './commissionForOrder.ts';
import type { CommissionPart, CommissionPerson, CommissionUnit } from './commissionOrder.ts';
import { type CommissionSettingsRow, commissionRateAt } from './commissionRules.ts';
import { theSettings } from './testSettings.ts';

const ONE = 1_000_000;
const ANI: CommissionPerson = { staff_id: 'ani', kind: 'utama' };
const BIMA: CommissionPerson = { staff_id: 'bima', kind: 'utama' };
const HELPER: CommissionPerson = { staff_id: 'citra', kind: 'asisten' };

/**
 * Sold and remaining quantity are equal by default, so nothing is refunded unless a case overrides
 * one of them.
 */
const aPart = (subtotal: number, part: Partial<CommissionPart> = {}): CommissionPart => ({
  subtotal,
  own_discount: 0,
  qty_micro: ONE,
  remaining_micro: ONE,
  ...part,
});

/** A haircut of 150,000 by Ani. */
const aUnit = (unit: Partial<CommissionUnit> = {}): CommissionUnit => ({
  id: 'potong',
  item_id: null,
  class: 'service',
  earns: true,
  remaining_micro: ONE,
  value_override: null,
  parts: [aPart(150_000)],
  people: [ANI],
  ...unit,
});

/**
 * Leaving `settings` out gives the test defaults, while null gives an empty list, so that no
 * settings are in force at all.
 */
const commission = (
  units: CommissionUnit[],
  settings: Partial<CommissionSettingsRow> | null = {},
  discount_total = 0,
) =>
  commissionForOrder({
    business_date: '2025-06-10',
    settings: settings === null ? [] : [theSettings(settings)],
    rates: [],
    discount_total,
    units,
  });

/** "who role base amount", line by line. */
const earned = (...order: Parameters<typeof commission>) =>
  commission(...order).map((line) => `${line.staff_id} ${line.role} ${line.base} ${line.amount}`);

const FIXED = { default_kind: 'fixed', default_value: 20_000 } as const;
/**
 * 500 basis points are 5 %, so goods of 150,000 earn 7,500.
 */
const GOODS = { goods_kind: 'percent', goods_value: 500 } as const;

// Amounts to follow by hand: 100,001 for two splits into 50,001 and 50,000, and 10 % of either
// rounds to 5,000. A fixed 20,000 for 1.5 units is 30,000, or 15,000 each. With one of two
// refunded, 100,001 becomes 50,000.5 and rounds up to 50,001, while the part with nothing
// remaining adds 0.
test.each<[string, Parameters<typeof commission>, string[]]>([
  ['a percentage', [[aUnit()]], ['ani utama 150000 15000']],
  [
    'a percentage for two',
    [[aUnit({ parts: [aPart(100_001)], people: [ANI, BIMA] })]],
    ['ani berdua 50001 5000', 'bima berdua 50000 5000'],
  ],
  [
    'a fixed amount for each unit, for two',
    [[aUnit({ remaining_micro: 1.5 * ONE, people: [ANI, BIMA] })], FIXED],
    ['ani berdua 75000 15000', 'bima berdua 75000 15000'],
  ],
  [
    'what was not refunded',
    [[aUnit({ parts: [aPart(100_001, { qty_micro: 2 * ONE }), aPart(9_000, { remaining_micro: 0 })] })]],
    ['ani utama 50001 5000'],
  ],
  [
    'an amount set by hand, whatever was refunded',
    [[aUnit({ value_override: 80_000, parts: [aPart(100_000, { qty_micro: 2 * ONE })] })]],
    ['ani utama 80000 8000'],
  ],
  [
    'what was paid before, and what comes on top',
    [[aUnit({ paid_ahead: 75_000, parts: [aPart(25_000)] })]],
    ['ani utama 100000 10000'],
  ],
  ['goods', [[aUnit({ class: 'goods', people: [ANI, HELPER] })], GOODS], ['ani produk 150000 7500']],
  ['goods that earn nothing', [[aUnit({ class: 'goods' })]], []],
  ['a service without a rule', [[aUnit()], null], ['ani utama 150000 0']],
  ['a unit that earns nothing', [[aUnit({ earns: false })]], []],
  ['a unit that was refunded', [[aUnit({ remaining_micro: 0 })]], []],
  ['a unit nobody worked on', [[aUnit({ people: [] })]], []],
])('%s', (_, order, lines) => {
  expect(earned(...order)).toEqual(lines);
});

describe('discounts', () => {
  // The gift earns nothing but still carries its share of the order's discount. Of 15,000 in
  // total, 5,000 is the wash's own; the other 10,000 is split over 60,000 and 40,000, so the wash
  // bears 6,000 and 54,000 is left to earn on.
  const units = [
    aUnit({ id: 'cuci', parts: [aPart(65_000, { own_discount: 5_000 })] }),
    aUnit({ id: 'hadiah', earns: false, parts: [aPart(40_000)] }),
  ];

  test('count only where commission is on prices after them, and each once', () => {
    expect(earned(units, { base: 'after_discount' }, 15_000)).toEqual(['ani utama 54000 5400']);
    expect(earned(units, { base: 'before_discount' }, 15_000)).toEqual(['ani utama 65000 6500']);
  });

  test('can take all there is to earn on', () => {
    // The discount is capped at the sum of the prices, so the base stops at zero and the line is
    // still returned.
    expect(earned(units, { base: 'after_discount' }, 999_999)).toEqual(['ani utama 0 0']);
  });
});

describe('materials', () => {
  const settings = { materials_deducted: true };
  // Two performers make each figure pass through the even split, so the sums below also show that
  // no rupiah is lost, as with the odd 2,001.
  const withCost = (cost_minor: number, cost_estimated_minor = 0) =>
    aUnit({ people: [ANI, BIMA], parts: [aPart(150_000, { cost_minor, cost_estimated_minor })] });

  // In the second row 200,000 of materials meets a price of 150,000 and is cut to that. The known
  // 120,000 counts first, which leaves 30,000 as estimated. In the third row nothing is known, so
  // the whole 150,000 is estimated.
  test.each([
    [32_000, 2_001, 118_000, 32_000, 2_001],
    [200_000, 80_000, 0, 150_000, 30_000],
    [200_000, 200_000, 0, 150_000, 150_000],
  ])('of %i, %i of it estimated, leave %i', (cost, estimated, base, materials, materialsEstimated) => {
    const lines = commission([withCost(cost, estimated)], settings);
    const sum = (field: 'base' | 'materials' | 'materials_estimated') =>
      lines.reduce((total, line) => total + line[field], 0);
    expect([sum('base'), sum('materials'), sum('materials_estimated')]).toEqual([
      base,
      materials,
      materialsEstimated,
    ]);
  });

  // The first order has a cost but no deduction in its settings; the second has the deduction
  // switched on but sells goods. Both keep the full 75,000 for each of the two people.
  test('are left alone for goods and unless the outlet says so', () => {
    expect(earned([withCost(32_000)])[0]).toBe('ani berdua 75000 7500');
    const goods = { ...withCost(32_000), class: 'goods' } as const;
    expect(earned([goods], { ...settings, ...GOODS })[0]).toBe('ani produk 75000 3750');
  });
});

describe('an assistant', () => {
  // The assistant is listed first on purpose: the expected lines still begin with the performer.
  const unit = aUnit({ people: [HELPER, ANI] });
  const fixed = { asisten_kind: 'fixed', asisten_value: 5_000 } as const;

  // When performers pay, 5,000 moves from 15,000 and leaves 10,000. At 200 basis points the
  // performer earns only 3,000, so the assistant gets 3,000 of the 5,000 and the performer is left
  // with 0.
  test.each<[string, Partial<CommissionSettingsRow>, string[]]>([
    ['is paid by the shop', fixed, ['ani utama 150000 15000', 'citra asisten 150000 5000']],
    [
      'is paid by who performed',
      { ...fixed, asisten_source: 'utama' },
      ['ani utama 150000 10000', 'citra asisten 150000 5000'],
    ],
    [
      'gets no more than there is',
      { ...fixed, asisten_source: 'utama', default_value: 200 },
      ['ani utama 150000 0', 'citra asisten 150000 3000'],
    ],
    ['gets nothing without a rule', {}, ['ani utama 150000 15000']],
  ])('%s', (_, settings, lines) => {
    expect(earned([unit], settings)).toEqual(lines);
  });
});

test('percentages never pay out more than the unit brought in', () => {
  // The same person may be drawn more than once, and a draw may hold assistants only. In that case
  // no performer has earned anything to hand over.
  const people = fc.array(fc.constantFrom(ANI, BIMA, HELPER), { minLength: 1, maxLength: 5 });
  const bp = fc.integer({ min: 0, max: 10_000 });
  fc.assert(
    fc.property(fc.nat(1e12), people, bp, bp, fc.nat(1e12), (price, staff, own, assistant, discount) => {
      const lines = commission(
        [aUnit({ parts: [aPart(price)], people: staff })],
        {
          base: 'after_discount',
          default_value: own,
          asisten_kind: 'percent',
          asisten_value: assistant,
          asisten_source: 'utama',
        },
        discount,
      );
      const total = lines.reduce((sum, line) => sum + line.amount, 0);
      expect(total).toBeLessThanOrEqual(Math.max(0, price - discount));
      for (const line of lines) expect(line.amount).toBeGreaterThanOrEqual(0);
    }),
  );
});

// Many of the drawn rates are near misses: another staff member, another item, or a start one day
// after the order. The default and the assistant's rule would both pay if they were let through,
// so a total of 0 shows that neither was used.
test('a package pays whoever sells it by a rate for it that is in force for them, and by nothing else', () => {
  const kinds = fc.constantFrom('percent' as const, 'fixed' as const, 'none' as const);
  const aRate = fc.record({
    staff_id: fc.constantFrom('ani', 'bima', null),
    item_id: fc.constantFrom('paket', 'potong', null),
    kind: kinds,
    value: fc.constant(500),
    effective_from: fc.constantFrom('2025-06-01', '2025-06-10', '2025-06-11'),
    seq: fc.nat(9),
  });
  fc.assert(
    fc.property(fc.array(aRate, { maxLength: 8 }), kinds, (rates, default_kind) => {
      const settings = [
        theSettings({ default_kind, default_value: 4_000, asisten_kind: 'percent', asisten_value: 1_000 }),
      ];
      const unit = aUnit({ item_id: 'paket', named_only: true, people: [ANI, HELPER] });
      const order = { business_date: '2025-06-10', settings, discount_total: 0 };
      const paid = addAmounts(
        commissionForOrder({ ...order, rates, units: [unit] }).map(({ amount }) => amount),
      );
      // Ani's own rate and the one for everybody are looked up separately, since a "none" on hers
      // only hands over to the general one.
      const isNamed = ['ani', null].some((staff) => {
        const rate = commissionRateAt(rates, staff, 'paket', order.business_date);
        return rate !== null && rate.kind !== 'none';
      });
      expect(paid > 0).toBe(isNamed);
    }),
    { seed: 95 },
  );
});
