/*
 * Runs discounts on rental time from bill lines down to amounts per tax rate: first those given by
 * hand, then promotion rules, then offers that make some of the minutes played free. The cases
 * share one time line of 40,000 net and 4,000 tax and override the fields they are about, so the
 * expected sums can be worked out from those two numbers. Nothing is mocked, so the limit and
 * offer cases also run through the held discounts they build on.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import type { RentalTimeLine } from '../../rental/bill/timeLines.ts';
import type { RentalPriceResult } from '../../rental/types.ts';
import { discountRule } from './heldDiscounts.ts';
import { rentalDiscountLines } from './rentalDiscountLines.ts';
import { rentalPlayPayFree } from './rentalPlayPayFree.ts';
import { type RentalPromoRule, rentalPromoDiscountLines } from './rentalPromoDiscountLines.ts';
import { judgeTimeDiscount } from './timeDiscountLimit.ts';
import { timeOfferEffect } from './timeOfferEffect.ts';
import type { TimeOfferRule } from './timeOffers.ts';

/**
 * The tax is a tenth of the net and comes on top of it, with no service charge. `fields` is spread
 * last, so a case can override any default.
 */
const aTimeLine = (fields: Partial<RentalTimeLine> = {}): RentalTimeLine => ({
  kind: 'open',
  bp: 1_000,
  subtotal: 40_000,
  tax: 4_000,
  inclusive: false,
  ...fields,
});

describe('a discount by hand', () => {
  // The limit of 20 percent is 8,000 of 40,000. An amount of 9,000 is beyond it, while 8,001 still
  // passes thanks to the rounding slack. In the second row 15 percent alone would be allowed; only
  // together with the held 10 percent is it too much.
  test.each([
    ['as much as the limit', 'percent', 20, [], false],
    ['more than that together with an earlier one', 'percent', 15, [10], true],
    ['an amount', 'amount', 9_000, [], true],
    ['an amount that is rounded up to the limit', 'amount', 8_001, [], false],
  ])('needs a manager beyond the limit: %s', (_, kind, value, earlier, isOver) => {
    const held = earlier.map((share) => ({ ref: '1', reason: '', rule: discountRule('percent', share) }));
    const time = { lines: [aTimeLine()], segments: [] };
    expect(judgeTimeDiscount(time, held, discountRule(kind, value), 20).isOver).toBe(isOver);
  });

  test('lowers each tax rate by its part, the lowest rate first', () => {
    // Nets of 30,000 and 10,000 split the 10,000 into 7,500 and 2,500, and the tax of 3,000 falls
    // by the same quarter, 750. The rate with no net gets no line, and the result is ordered by
    // `bp`, not by input.
    const lines = [
      aTimeLine({ subtotal: 30_000, tax: 3_000, inclusive: true }),
      aTimeLine({ bp: 0, subtotal: 10_000, tax: 0 }),
      aTimeLine({ bp: 500, subtotal: 0, tax: 0 }),
    ];
    expect(rentalDiscountLines(lines, 'amount', 10_000)).toEqual({
      amount: 10_000,
      lines: [
        { bp: 0, baseDelta: -2_500, taxDelta: 0, inclusive: false },
        { bp: 1_000, baseDelta: -7_500, taxDelta: -750, inclusive: true },
      ],
    });
  });

  test('takes the service charge and its tax along', () => {
    // A quarter of 40,000 takes 500 of the 2,000 service along. Of the 42,000 taxed, 31,500
    // remain, so 3,150 of the tax stays and 1,050 goes.
    const lines = [aTimeLine({ service: 2_000, tax: 4_200 })];
    expect(rentalDiscountLines(lines, 'percent', 25).lines).toEqual([
      { bp: 1_000, baseDelta: -10_000, serviceDelta: -500, taxDelta: -1_050, inclusive: false },
    ]);
  });

  test('says when it was more than the time costs', () => {
    expect(rentalDiscountLines([aTimeLine()], 'amount', 50_000)).toMatchObject({
      amount: 40_000,
      cappedFrom: 50_000,
    });
    // 100 percent asks for exactly the total, and `cappedFrom` is set only when more than the
    // total was asked for.
    expect(rentalDiscountLines([aTimeLine()], 'percent', 100)).not.toHaveProperty('cappedFrom');
  });

  // The cast below lets "gift" past the type checker, so that the check at run time is what
  // refuses it.
  test.each([
    ['percent', 0, 'discount_invalid'],
    ['percent', 101, 'discount_invalid'],
    ['amount', 0.5, 'discount_invalid'],
    ['gift', 5, 'discount_invalid'],
  ])('%s %d: %s', (mode, value, code) => {
    expect(() => rentalDiscountLines([aTimeLine()], mode as 'percent', value)).toThrow(code);
  });

  test('a whole discount leaves nothing of the bill', () => {
    const amount = fc.integer({ min: 0, max: 1e9 });
    const line = fc.record({
      bp: fc.constantFrom(0, 1_000, 4_000),
      subtotal: amount,
      service: amount,
      tax: amount,
    });
    fc.assert(
      fc.property(fc.array(line), (drawn) => {
        // A rate whose net is 0 gets no discount line, so its service and tax would stay on the
        // bill and the sum could not reach 0.
        const lines = drawn.map(aTimeLine).filter(({ subtotal }) => subtotal > 0);
        // With no lines left the discount is refused with an error, so such draws are skipped.
        fc.pre(lines.length > 0);
        const discount = rentalDiscountLines(lines, 'percent', 100);
        const billed = lines.reduce(
          (sum, { subtotal, service = 0, tax }) => sum + subtotal + service + tax,
          0,
        );
        const off = discount.lines.reduce(
          (sum, { baseDelta, serviceDelta = 0, taxDelta }) => sum + baseDelta + serviceDelta + taxDelta,
          0,
        );
        expect(billed + off).toBe(0);
      }),
    );
  });
});

describe('a promotion', () => {
  // Half of 40,000 is 20,000, which `maxOff` lowers to 15,000 before it is compared with the time;
  // that is why no `cappedFrom` appears there. It appears only where the amount left after
  // `maxOff` exceeds the 40,000.
  test.each<[RentalPromoRule, object]>([
    [{ kind: 'percent_off', percentBp: 1_250 }, { amount: 5_000 }],
    [{ kind: 'percent_off', percentBp: 5_000, maxOff: 15_000 }, { amount: 15_000 }],
    [
      { kind: 'fixed_off', amount: 60_000 },
      { amount: 40_000, cappedFrom: 60_000 },
    ],
    [
      { kind: 'play_pay', amount: 60_000 },
      { amount: 40_000, cappedFrom: 60_000 },
    ],
    [{ kind: 'play_pay', amount: 60_000, maxOff: 10_000 }, { amount: 10_000 }],
  ])('%j gives %j', (rule, expected) => {
    // `discount` keeps everything but the lines, so a `cappedFrom` that should not be there fails
    // the comparison.
    const { lines, ...discount } = rentalPromoDiscountLines([aTimeLine()], rule);
    expect(discount).toEqual(expected);
    expect(lines).toHaveLength(1);
  });

  // A missing amount makes "fixed_off" invalid, but "play_pay" may be worth 0 and so fails later
  // for having nothing to give. One basis point of 40 rounds to 0 and ends the same way.
  // "toString" shows that names inherited by every object don't count as kinds.
  test.each<[RentalPromoRule, number, string]>([
    [{ kind: 'percent_off', percentBp: 10_001 }, 40_000, 'discount_invalid'],
    [{ kind: 'percent_off' }, 40_000, 'discount_invalid'],
    [{ kind: 'fixed_off' }, 40_000, 'discount_invalid'],
    [{ kind: 'play_pay', amount: 1, maxOff: -1 }, 40_000, 'discount_invalid'],
    [{ kind: 'play_pay' }, 40_000, 'discount_no_charge'],
    [{ kind: 'percent_off', percentBp: 1 }, 40, 'discount_no_charge'],
    [{ kind: 'fixed_off', amount: 5 }, 0, 'discount_no_charge'],
    [{ kind: 'bxgy' }, 40_000, 'promo_kind_not_for_rental'],
    [{ kind: 'toString' }, 40_000, 'promo_kind_not_for_rental'],
  ])('%j on %i is refused: %s', (rule, subtotal, code) => {
    expect(() => rentalPromoDiscountLines([aTimeLine({ subtotal })], rule)).toThrow(code);
  });
});

describe('play some, pay less', () => {
  const paid = (billedMinutes: number, ratePerHour = 40_000) => ({
    kind: 'paid' as const,
    billedMinutes,
    ratePerHour,
  });
  const terms = { playMin: 180, payMin: 120, repeat: false };

  // 400 minutes hold two complete blocks of 180, of which only one counts without `repeat`. In the
  // change of price, 30 minutes at 40,000 and 30 at 60,000 an hour make 50,000. If the "kuota"
  // segment counted, it would take up the later free minutes and give 40,000. One minute at 30 an
  // hour is 0.5, rounded up to 1.
  test.each([
    ['one block', [paid(180)], {}, [40_000, 60, 1]],
    ['a block not played out', [paid(170)], {}, [0, 0, 0]],
    ['only one block', [paid(400)], {}, [40_000, 60, 1]],
    ['every block', [paid(400)], { repeat: true }, [80_000, 120, 2]],
    // Minutes 121 to 180 are free: 30 at the first rate, 30 at the second.
    [
      'a change of price',
      [paid(150), { ...paid(99), kind: 'kuota' as const }, paid(50, 60_000)],
      {},
      [50_000, 60, 1],
    ],
    ['half a rupiah', [paid(2, 30)], { playMin: 2, payMin: 1 }, [1, 1, 1]],
  ])('%s', (_, segments, fields, [free, freeMinutes, blocks]) => {
    expect(rentalPlayPayFree(segments, { ...terms, ...fields })).toEqual({ free, freeMinutes, blocks });
  });

  // The missing minutes are counted from the 126 active ones, 180 - 126 = 54, not from the 135
  // billed. The 20,250 is a fifth of the net 101,250; the tax is left out because this line is not
  // inclusive.
  test.each([
    [
      'two hours and six minutes are too short for free ones',
      { kind: 'play_pay', terms },
      { off: 0, missing: 54 },
    ],
    ['a share of them is said before it is given', discountRule('percent', 20), { off: 20_250, missing: 0 }],
  ])('%s', (_, rule, effect) => {
    const deviceResult = { activeSeconds: 126 * 60, segments: [paid(135, 45_000)] } as RentalPriceResult;
    const played = { lines: [aTimeLine({ subtotal: 101_250, tax: 10_125 })], deviceResult };
    expect(timeOfferEffect(played, [], rule as TimeOfferRule)).toEqual(effect);
  });

  // Guests read 44,000 here, tax included, so 11,000 off is 10,000 of net and 1,000 of tax. With
  // `ofPrice: false` the 10,000 is already net, and its tax brings it to the same 11,000.
  test.each([
    ['an amount', { kind: 'fixed_off', amount: 11_000 }, 11_000],
    [
      'half of it, but not more than an amount',
      { kind: 'percent_off', percentBp: 5_000, maxOff: 11_000 },
      11_000,
    ],
    ['the same as tills gave it before', { kind: 'fixed_off', amount: 10_000, ofPrice: false }, 11_000],
  ])('%s comes off the price that guests read', (_, rule, off) => {
    const played = {
      lines: [aTimeLine({ inclusive: true })],
      deviceResult: { activeSeconds: 3_600, segments: [paid(60, 44_000)] } as RentalPriceResult,
    };
    // `rule` is spread after the default, so the last row can switch `ofPrice` off.
    expect(timeOfferEffect(played, [], { ofPrice: true, ...rule })).toMatchObject({ off });
  });

  // Paying for as many minutes as are played leaves none free, which also rules out 0 and 0. The
  // terms are checked before the segments are read, so an empty list is enough.
  test.each([
    [180, 180],
    [180, -1],
    [180.5, 120],
    [0, 0],
  ])('play %d, pay %d is refused', (playMin, payMin) => {
    expect(() => rentalPlayPayFree([], { ...terms, playMin, payMin })).toThrow('discount_invalid');
  });
});
