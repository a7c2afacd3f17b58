/*
 * Runs the engine on randomly drawn bills and promotions and checks rules that must hold whatever
 * was drawn, instead of fixed answers. Small generators for items, money and counts are combined
 * into lines, rules and promotion lists, which the properties pass to evaluate or addsNow. Ids are
 * given by position, so that each piece can be traced to its line and promotion.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { extractInclusiveTax } from '../../money/percent.ts';
import { addsNow } from './addsNow.ts';
import { aContext, aLine, answersOf, aPromotion, evaluate } from './bill.fixture.ts';
import type { EnginePromotion, PromoEngineLine } from './types.ts';

/**
 * With only three items, a drawn rule often names one that is on the bill.
 */
const items = ['tea', 'cake', 'rice'];
const item = fc.constantFrom(...items);
const money = fc.integer({ min: 0, max: 60_000 });
const count = fc.integer({ min: 1, max: 3 });
const percent = fc.integer({ min: 1, max: 100 });

const line = fc
  .record({
    itemId: item,
    qty: fc.integer({ min: 1, max: 6 }),
    unitGross: money,
    ownDiscount: fc.integer({ min: 0, max: 5_000 }),
    taxBp: fc.constantFrom(0, 1_000, 1_100),
    fixed: fc.boolean(),
    weighed: fc.boolean(),
  })
  .map(({ ownDiscount, taxBp, ...fields }): PromoEngineLine => {
    // The own discount may exceed the price: one unit at 3,000 less 5,000 gives 0, not a negative
    // line.
    const lineGross = Math.max(0, fields.unitGross * fields.qty - ownDiscount);
    const lineNet = extractInclusiveTax(lineGross, taxBp, 'half_up').base;
    // Rounded down, so units times price can fall short of the line: 10,000 over 3 units gives
    // 3,333 each, 9,999 together.
    const unitGross = Math.floor(lineGross / fields.qty);
    return aLine({ ...fields, unitGross, lineGross, lineNet, ...(taxBp > 0 && { taxBp }) });
  });

/**
 * applies_to_item_ids may be absent or empty, and item_ids may repeat an item, since fc.array
 * allows duplicates where fc.uniqueArray doesn't.
 */
const rule: fc.Arbitrary<Pick<EnginePromotion, 'kind' | 'value'>> = fc.oneof(
  fc.record({ kind: fc.constant('percent_off'), value: fc.record({ percent, max_off_minor: money }) }),
  fc.record({ kind: fc.constant('fixed_off'), value: fc.record({ amount_minor: money }) }),
  fc.record({ kind: fc.constant('threshold_spend'), value: fc.record({ min_subtotal: money, percent }) }),
  fc.record({
    kind: fc.constant('bxgy'),
    value: fc.record(
      {
        buy_qty: count,
        get_qty: count,
        get_discount_percent: percent,
        applies_to_item_ids: fc.uniqueArray(item),
      },
      { requiredKeys: ['buy_qty', 'get_qty', 'get_discount_percent'] },
    ),
  }),
  fc.record({
    kind: fc.constant('bundle_price'),
    value: fc.record({ item_ids: fc.array(item, { minLength: 2, maxLength: 4 }), bundled_price: money }),
  }),
);

/**
 * Ids are set after drawing, so no two lines share one; the bill may also be empty.
 */
const lines = fc
  .array(line, { maxLength: 8 })
  .map((drawn) => drawn.map((fields, index) => ({ ...fields, id: `line${index}` })));

/**
 * Creation times lie a second apart, so that byCreation can settle equal discounts without regard
 * to list order. At most six promotions keep the index to one digit, which the time text needs to
 * stay readable.
 */
const promotions = fc.array(fc.tuple(rule, fc.integer({ min: 0, max: 9 })), { maxLength: 6 }).map((drawn) =>
  drawn.map(([fields, one], index) =>
    aPromotion({
      ...fields,
      id: `promo${index}`,
      isExclusive: one === 0,
      createdAt: `2026-01-01T00:00:0${index}Z`,
    }),
  ),
);

test('the pieces add up and no line is discounted below zero', () => {
  fc.assert(
    fc.property(lines, promotions, fc.boolean(), (bill, offers, force) => {
      const result = evaluate(bill, offers, { force });
      const sumOf = (key: 'discountNet' | 'discountGross', id: string, by: 'lineId' | 'promotionId') =>
        result.units.reduce((sum, unit) => sum + (unit[by] === id ? unit[key] : 0), 0);

      for (const unit of result.units) {
        expect(unit.discountNet).toBeGreaterThanOrEqual(0);
        expect(unit.discountGross).toBeGreaterThanOrEqual(unit.discountNet);
      }
      for (const { id, fixed, lineGross, lineNet } of bill) {
        // A fixed line must get nothing even under force, which skips the conditions but still
        // works on open lines.
        expect(sumOf('discountGross', id, 'lineId')).toBeLessThanOrEqual(fixed ? 0 : lineGross);
        expect(sumOf('discountNet', id, 'lineId')).toBeLessThanOrEqual(lineNet);
      }
      for (const { promotionId, amountNet, amountGross } of result.applied) {
        expect(sumOf('discountNet', promotionId, 'promotionId')).toBe(amountNet);
        expect(sumOf('discountGross', promotionId, 'promotionId')).toBe(amountGross);
      }
      expect(result.applied.reduce((sum, { amountNet }) => sum + amountNet, 0)).toBe(result.totalNet);
      expect(result.applied.reduce((sum, { amountGross }) => sum + amountGross, 0)).toBe(result.totalGross);
      // Every selected promotion is either applied or told why not.
      expect(result.applied.length + result.reasons.length).toBe(offers.length);
    }),
    { numRuns: 500 },
  );
});

test('the order of the promotion list changes no amount', () => {
  fc.assert(
    fc.property(lines, promotions, (bill, offers) => {
      // The order of choice stays as drawn while the list is reversed, because that order does
      // count: without force, stackOf keeps only the last selected promotion on the bill.
      const selectedIds = offers.map((offer) => offer.id);
      const reversed = evaluate(bill, offers.toReversed(), { selectedIds });
      expect(answersOf(reversed)).toEqual(answersOf(evaluate(bill, offers)));
    }),
    { numRuns: 500 },
  );
});

test('the order of the lines changes nothing about one promotion', () => {
  fc.assert(
    fc.property(lines, rule, (bill, fields) => {
      const offer = aPromotion(fields);
      expect(answersOf(evaluate(bill.toReversed(), [offer]))).toEqual(answersOf(evaluate(bill, [offer])));
    }),
    { numRuns: 500 },
  );
});

test('adding a promotion changes the total by what was announced', () => {
  fc.assert(
    fc.property(lines, promotions, (bill, offers) => {
      const newest = offers.at(-1);
      // An empty list has no promotion to add, so the draw is discarded.
      fc.pre(newest !== undefined);
      const selectedIds = offers.slice(0, -1).map((offer) => offer.id);
      const input = { lines: bill, promotions: offers, selectedIds, ctx: aContext() };
      const { amountGross, action } = addsNow(input, newest!.id);
      fc.pre(action === 'add');
      const before = evaluate(bill, offers, { selectedIds }).totalGross;
      // Compares totals, not the newest promotion's own discount, because it may displace another
      // one and then adds only the difference.
      expect(evaluate(bill, offers).totalGross - before).toBe(amountGross);
    }),
  );
});
