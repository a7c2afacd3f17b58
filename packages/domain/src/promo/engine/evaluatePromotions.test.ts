/*
 * Runs whole bills through the engine and compares the discount, or the reason for none, per
 * promotion id. It starts with one promotion of each kind, goes on to several that compete for the
 * same units or the same bill, then to exclusive ones, and ends with the net part of a discount
 * and with frozen input. Amounts in the tables are gross unless a test reads the net fields.
 */
import { describe, expect, test } from 'vitest';
import { aContext, aLine, answersOf, aPromotion, evaluate } from './bill.fixture.ts';

/**
 * Without itemIds the list is undefined, which the parser reads as no restriction; an empty list
 * would restrict the rule to nothing.
 */
const buyOneGetOne = (itemIds?: string[]) => ({
  kind: 'bxgy',
  value: { buy_qty: 1, get_qty: 1, get_discount_percent: 100, applies_to_item_ids: itemIds },
});

const fixedOff = (amount: number) => ({ kind: 'fixed_off', value: { amount_minor: amount } });

describe('one promotion', () => {
  // Two teas at 10.000 and a cake at 30.000 make a bill of 50.000, on which the amounts below
  // rest.
  const lines = [aLine({ id: 'tea', qty: 2 }), aLine({ id: 'cake', unitGross: 30_000 })];

  // A percent of 150 is read as 150 basis points, and 50.000 * 150 / 10.000 gives 750, while a
  // get_discount_percent of 150 takes the whole price of the third unit, 10.000. Discounts stop at
  // the bill: 60.000 off gives 50.000. An unreadable amount_minor isn't passed over in favour of
  // the percent beside it. Buying 3 to get 1 needs four units, and the bill has three.
  test.each([
    ['percent_off', { percent: 10 }, 5_000],
    ['percent_off', { percent: 150 }, 750],
    ['percent_off', { percent: 10, percent_bp: 20_000 }, 50_000],
    ['percent_off', { percent: 10, percent_bp: null }, 5_000],
    ['percent_off', { percent: 100, max_off_minor: 7_000 }, 7_000],
    ['percent_off', { percent: 0 }, 'nothing_to_discount'],
    ['percent_off', { percent: 10, amount_minor: 'x' }, 'nothing_to_discount'],
    ['fixed_off', { amount_minor: 0, amount: 60_000 }, 50_000],
    ['fixed_off', {}, 'nothing_to_discount'],
    ['threshold_spend', { min_subtotal: 50_001, percent: 10 }, 'min_subtotal_not_met'],
    ['threshold_spend', { min_subtotal: 50_000, percent: 10 }, 5_000],
    ['threshold_spend', { min_subtotal: 1, discount_amount: 9_000, max_off_minor: 8_000 }, 8_000],
    ['bxgy', { buy_qty: 2, get_qty: 1, get_discount_percent: 150 }, 10_000],
    ['bxgy', { buy_qty: 2, get_qty: 1, get_discount_percent: 0 }, 'bxgy_threshold_not_met'],
    ['bxgy', { buy_qty: 3, get_qty: 1, get_discount_percent: 100 }, 'bxgy_threshold_not_met'],
    ['bundle_price', { item_ids: ['tea', 'cake'], bundled_price: 35_000 }, 5_000],
    ['bundle_price', { item_ids: ['tea', 'cake'], bundled_price: 40_000 }, 'bundle_not_completed'],
    ['play_pay', { play_minutes: 60 }, 'nothing_to_discount'],
  ])('%s %j gives %s', (kind, value, expected) => {
    expect(answersOf(evaluate(lines, [aPromotion({ kind, value })]))).toEqual({ promo: expected });
  });

  test('says on which units and how much of it is tax', () => {
    // Three teas hold one pair, so one is free. Of its 10.000, the part without 11 % tax is 10.000
    // / 1.11 = 9.009, and the third tea stays at full price.
    const withTax = [aLine({ id: 'tea', qty: 3, lineNet: 27_027, taxBp: 1_100 })];
    expect(evaluate(withTax, [aPromotion(buyOneGetOne())])).toEqual({
      applied: [{ promotionId: 'promo', amountNet: 9_009, amountGross: 10_000 }],
      units: [
        {
          lineId: 'tea',
          promotionId: 'promo',
          units: 1,
          discountNet: 9_009,
          discountGross: 10_000,
          free: true,
        },
      ],
      totalNet: 9_009,
      totalGross: 10_000,
      reasons: [],
    });
  });

  test('a line that costs nothing takes no part', () => {
    // The unit price is still 5.000, but the line total is 0. The total decides, so the line
    // neither shares an amount nor counts as a unit.
    const free = aLine({ id: 'free', unitGross: 5_000, lineGross: 0 });
    const { units } = evaluate(
      [free, aLine({ id: 'tea' })],
      [aPromotion(fixedOff(1_000)), aPromotion(buyOneGetOne())],
    );
    expect(units.map((unit) => unit.lineId)).toEqual(['tea']);
    // Two such lines would make a pair if their units counted.
    expect(answersOf(evaluate([free, { ...free, id: 'more' }], [aPromotion(buyOneGetOne())]))).toEqual({
      promo: 'bxgy_threshold_not_met',
    });
  });

  test('numbers that are none count as 0', () => {
    // The broken line adds nothing and spoils no sum: the 1.000 is 10 % of the sound line.
    const broken = aLine({ id: 'broken', lineGross: Number.NaN, qty: Number.NaN, lineNet: undefined });
    expect(evaluate([broken, aLine()], [aPromotion()]).totalGross).toBe(1_000);
  });
});

describe('several promotions', () => {
  const tea = aLine({ id: 'tea', qty: 2 });

  test('the last one chosen on the bill replaces the others', () => {
    const promotions = [
      aPromotion({ id: 'a', ...fixedOff(3_000) }),
      aPromotion({ id: 'b', ...fixedOff(2_000) }),
    ];
    // The order of choice decides here and not the amount: b replaces a although it gives 1.000
    // less.
    expect(answersOf(evaluate([tea], promotions))).toEqual({ a: 'stack_replaced', b: 2_000 });
    expect(answersOf(evaluate([tea], promotions, { selectedIds: ['b', 'a'] }))).toEqual({
      a: 3_000,
      b: 'stack_replaced',
    });
  });

  test('force keeps them all, each on what the one before left', () => {
    const half = { value: { percent: 50 } };
    const promotions = [
      aPromotion({ id: 'a', ...half }),
      aPromotion({ id: 'b', ...half, isExclusive: true }),
    ];
    // The first half of 20.000 is 10.000 and the second is taken from the 10.000 left, so it gives
    // 5.000. With force, isExclusive of b has no effect.
    expect(answersOf(evaluate([tea], promotions, { force: true }))).toEqual({ a: 10_000, b: 5_000 });
  });

  test('the more generous one takes its units first, the older one among equals', () => {
    const bundle = { kind: 'bundle_price', value: { item_ids: ['tea', 'tea'], bundled_price: 15_000 } };
    const promotions = [
      aPromotion({ id: 'bundle', ...bundle }),
      aPromotion({ id: 'new', ...buyOneGetOne(), createdAt: '2026-02-02T00:00:00Z' }),
      aPromotion({ id: 'old', ...buyOneGetOne(), createdAt: '2026-02-01T00:00:00Z' }),
      aPromotion({ id: 'undated', ...buyOneGetOne(), createdAt: '' }),
    ];
    // The free tea gives 10.000 and the bundle 20.000 - 15.000 = 5.000, so the bundle comes last
    // although it was chosen first. Among the three equals the earliest date wins, and an empty
    // date stands behind a real one. With both teas used up, the others are replaced.
    expect(answersOf(evaluate([tea], promotions))).toEqual({
      old: 10_000,
      new: 'stack_replaced',
      undated: 'stack_replaced',
      bundle: 'stack_replaced',
    });
  });

  test('without a date that decides, the one chosen first goes first', () => {
    const promotions = ['a', 'b'].map((id) => aPromotion({ id, ...buyOneGetOne() }));
    // Choosing b before a turns the result round, although a comes first among the promotions.
    expect(answersOf(evaluate([tea], promotions, { selectedIds: ['b', 'a'] }))).toEqual({
      a: 'stack_replaced',
      b: 10_000,
    });
  });

  // The free tea leaves 10.000 of 20.000. A minimum of 20.000 held before that and fails after it,
  // one of 20.001 never held, and the two get different reasons. A minimum of 10.000 is met
  // exactly, and 10 % of what is left is 1.000.
  test.each([
    [20_000, 'below_min_after_items'],
    [20_001, 'min_subtotal_not_met'],
    [10_000, 1_000],
  ])('a minimum of %i after a free tea: %s', (minimum, expected) => {
    const spend = aPromotion({
      id: 'spend',
      kind: 'threshold_spend',
      value: { min_subtotal: minimum, percent: 10 },
    });
    const both = [aPromotion(buyOneGetOne()), spend];
    expect(answersOf(evaluate([tea], both))['spend']).toBe(expected);
    const reason = typeof expected === 'string' ? expected : undefined;
    // Here the spend promotion isn't selected. It is told the same reason as if it were, and gets
    // no answer at all when it would apply.
    expect(answersOf(evaluate([tea], both, { selectedIds: ['promo'] }))['spend']).toBe(reason);
  });

  test('refused, unknown and repeated records', () => {
    const promotions = [
      aPromotion({ id: 'a' }),
      aPromotion({ id: 'a', archived: true }),
      aPromotion({ id: 'members', requiresMember: true }),
    ];
    // The archived second record of a is ignored and its second selection doesn't double the
    // 2.000. An id without a record gets no answer, not even a reason.
    const selectedIds = ['a', 'members', 'gone', 'a'];
    expect(answersOf(evaluate([tea], promotions, { selectedIds }))).toEqual({
      a: 2_000,
      members: 'member_only',
    });
  });

  test('answers come in the order of the promotions given', () => {
    const promotions = ['z', 'a', 'm'].map((id) => aPromotion({ id, ...fixedOff(100) }));
    const result = evaluate([tea], promotions, { force: true, selectedIds: ['a', 'm', 'z'] });
    expect(result.applied.map((entry) => entry.promotionId)).toEqual(['z', 'a', 'm']);
    expect(result.units.map((unit) => unit.promotionId)).toEqual(['z', 'a', 'm']);
  });
});

describe('promotions that stand alone', () => {
  const exclusive = (id: string, amount: number) =>
    aPromotion({ id, ...fixedOff(amount), isExclusive: true });
  const other = aPromotion({ id: 'other', ...fixedOff(5_000) });

  // A tie goes to the others, so 5.000 against 5.000 refuses x. With only exclusive promotions,
  // equal gains leave the first chosen, and the loser gets the same reason as if it had lost to a
  // higher gain.
  test.each([
    ['gives more', [exclusive('x', 5_001), other], { x: 5_001, other: 'exclusive_alone_better' }],
    ['gives as much', [exclusive('x', 5_000), other], { x: 'exclusive_rest_better', other: 5_000 }],
    [
      'is the best of several',
      [exclusive('x', 6_000), exclusive('y', 7_000), other],
      { x: 'exclusive_alone_better', y: 7_000, other: 'exclusive_alone_better' },
    ],
    [
      'has no others against it',
      [exclusive('x', 1), exclusive('y', 1)],
      { x: 1, y: 'exclusive_alone_better' },
    ],
  ])('one that %s', (_, promotions, expected) => {
    expect(answersOf(evaluate([aLine()], promotions))).toEqual(expected);
  });
});

describe('the net part where prices include tax', () => {
  const taxed = aLine({ lineNet: 9_009, taxBp: 1_100 });

  test('is the drop of the tax-free part of the bill', () => {
    // What remains is 9.995, or 9.004.5 without tax, which rounds to 9.005, and 9.009 - 9.005 = 4.
    // Taking the tax out of the 5 alone gives 4.5 and would round to 5.
    expect(evaluate([taxed], [aPromotion(fixedOff(5))]).totalNet).toBe(4);
  });

  test('never exceeds what the units of a piece cost without tax', () => {
    // The bill's tax-free part drops by 7.208, but one unit of three holds only 7.207 of it.
    const line = aLine({ qty: 3, unitGross: 8_000, lineNet: 21_622, taxBp: 1_100 });
    // The 16.000 left hold 14.414 without tax, and 21.622 - 14.414 = 7.208. A third of 21.622 is
    // 7.207.33, which limits the piece to 7.207.
    expect(evaluate([line], [aPromotion(buyOneGetOne())]).totalNet).toBe(7_207);
  });

  test('holds for weighed goods, which have no whole units', () => {
    // A quarter at 40.000 costs 10.000, the same as the taxed line. A limit reckoned from whole
    // units would find none here, yet the full 9.009 must come off.
    const weighed = { ...taxed, qty: 0.25, weighed: true, unitGross: 40_000 };
    expect(evaluate([weighed], [aPromotion({ value: { percent: 100 } })]).totalNet).toBe(9_009);
  });
});

test('reads its input without changing it', () => {
  // Modules run in strict mode, where writing to a frozen object throws, so a change to the list,
  // a line or a promotion fails the test. The freeze is shallow and doesn't cover the value inside
  // a promotion.
  const frozen = Object.freeze([Object.freeze(aLine({ qty: 4, lineNet: 36_036, taxBp: 1_100 }))]);
  const promotions = [aPromotion(buyOneGetOne()), aPromotion({ id: 'b' })].map((promotion) =>
    Object.freeze(promotion),
  );
  expect(evaluate(frozen, promotions, { ctx: Object.freeze(aContext()) }).applied).toHaveLength(2);
});
