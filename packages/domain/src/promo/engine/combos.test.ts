/*
 * Checks the two rules that count units, buy some get some and a bundle at one price, on plain
 * combo lines without a bill around them. Rules are built by the parsers from stored fields, so
 * reading and reckoning are tested together. For both, worked cases stand beside a property that
 * reckons random baskets again unit by unit and compares the sums.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { computeBundlePriceTakes, parseBundlePriceRule } from './bundlePrice.ts';
import { computeBxgyTakes, parseBxgyRule } from './bxgy.ts';
import type { PromoComboLine } from './comboLines.ts';

/**
 * The id joins item and price, so that an expected result can name a line as "tea@10". Two lines
 * with the same item and price would share an id and merge in Object.fromEntries.
 */
const aComboLine = (itemId: string, unitPrice: number, qty = 1, weighed = false): PromoComboLine => ({
  id: `${itemId}@${unitPrice}`,
  itemId,
  qty,
  unitPrice,
  weighed,
});

/**
 * Quantities and prices of 0 and weighed lines come up too, so the properties also meet lines
 * without units and units worth nothing.
 */
const basket = fc.array(
  fc.record({
    id: fc.uuid(),
    itemId: fc.constantFrom('tea', 'cake', 'rice'),
    qty: fc.integer({ min: 0, max: 9 }),
    unitPrice: fc.integer({ min: 0, max: 50 }),
    weighed: fc.boolean(),
  }),
  { maxLength: 6 },
);

/** The price of every counted unit, the dearest first. */
const unitPrices = (lines: readonly PromoComboLine[]) =>
  lines
    .flatMap((line) => (line.weighed ? [] : new Array<number>(line.qty).fill(line.unitPrice)))
    .sort((a, b) => b - a);

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);

describe('buy some, get some', () => {
  // The given fields replace the defaults. They must still make a readable rule, because the
  // result is taken as not null.
  const ruleOf = (fields: object = {}) =>
    parseBxgyRule({ buy_qty: 1, get_qty: 1, get_discount_percent: 100, ...fields })!;

  // With prices 1, 30 and 20 the order is 30, 20, 1: the first two make the pair, 20 is free and
  // the 1 is left over.
  test.each([
    [
      'the cheaper of two is free',
      {},
      [aComboLine('tea', 10), aComboLine('cake', 30)],
      { 'tea@10': [1, 10] },
    ],
    ['one unit alone gives nothing', {}, [aComboLine('tea', 10)], {}],
    [
      'a later, cheaper item leaves the pair before it alone',
      {},
      [aComboLine('tea', 1), aComboLine('cake', 30), aComboLine('rice', 20)],
      { 'rice@20': [1, 20] },
    ],
    ['weighed goods have no units', {}, [aComboLine('tea', 10), aComboLine('rice', 9, 5, true)], {}],
    [
      'only listed items take part',
      { applies_to_item_ids: ['tea'] },
      [aComboLine('tea', 10, 2), aComboLine('cake', 30)],
      { 'tea@10': [1, 10] },
    ],
    ['a restriction to nothing gives nothing', { applies_to_item_ids: [] }, [aComboLine('tea', 10, 2)], {}],
    ['a part off', { get_discount_bp: 2_500 }, [aComboLine('tea', 999, 4)], { 'tea@999': [2, 498] }],
    [
      'another way to pick takes the bill as it stands',
      { select: 'last' },
      [aComboLine('tea', 10), aComboLine('cake', 30)],
      { 'cake@30': [1, 30] },
    ],
  ])('%s', (_, fields, lines, expected) => {
    // Expected values are the units and the discount per line. A quarter off 999 is 249.75, cut to
    // 249 for each unit, so two units give 498, where cutting the sum would give 499.
    const { takes } = computeBxgyTakes(ruleOf(fields), lines);
    expect(Object.fromEntries(takes.map((take) => [take.lineId, [take.units, take.value]]))).toEqual(
      expected,
    );
  });

  test('gives the cheapest units of each group, unit by unit', () => {
    const count = fc.integer({ min: 1, max: 3 });
    fc.assert(
      fc.property(basket, count, count, (lines, buy, get) => {
        const prices = unitPrices(lines);
        // Only full groups count: with buy 1, get 2 and five units, three are grouped and the last
        // two give nothing, though one of them is past the bought unit.
        const grouped = prices.length - (prices.length % (buy + get));
        const free = prices.slice(0, grouped).filter((_, index) => index % (buy + get) >= buy);
        const { takes } = computeBxgyTakes(ruleOf({ buy_qty: buy, get_qty: get }), lines);
        // Totals are compared and not lines, because units of equal price may lie on several
        // lines.
        expect(sum(takes.map((take) => take.value))).toBe(sum(free));
        expect(sum(takes.map((take) => take.units))).toBe(free.length);
      }),
    );
  });

  test.each([
    null,
    [],
    { buy_qty: 1 },
    { buy_qty: 0, get_qty: 1 },
    { buy_qty: 1.5, get_qty: 1 },
    { buy_qty: 1, get_qty: 1, applies_to_item_ids: 'tea' },
  ])('%j is no rule', (value) => {
    expect(parseBxgyRule(value)).toBeNull();
  });
});

describe('bundle at one price', () => {
  const ruleOf = (itemIds: string[], price: number) =>
    parseBundlePriceRule({ item_ids: itemIds, bundled_price: price })!;

  // The list names tea twice, so one bundle needs two teas and a cake: 10 + 10 + 30 - 35 saves 15.
  // The cheaper units in the last case cost 1 + 1 + 2 = 4, below 35, and stay out of any bundle.
  test.each([
    ['not complete', [aComboLine('tea', 10), aComboLine('cake', 30)], 0, {}],
    [
      'two units of one item',
      [aComboLine('tea', 10, 3), aComboLine('cake', 30)],
      15,
      { 'tea@10': 2, 'cake@30': 1 },
    ],
    [
      'the dearer size first, and no bundle that costs more than its units',
      [aComboLine('tea', 1, 2), aComboLine('tea', 10, 2), aComboLine('cake', 30), aComboLine('cake', 2)],
      15,
      { 'tea@10': 2, 'cake@30': 1 },
    ],
  ])('%s', (_, lines, amount, units) => {
    const result = computeBundlePriceTakes(ruleOf(['tea', 'cake', 'tea'], 35), lines);
    expect(result.amount).toBe(amount);
    expect(Object.fromEntries(result.takes.map((take) => [take.lineId, take.units]))).toEqual(units);
  });

  test('saves what bundles made one by one from the dearest units save', () => {
    fc.assert(
      fc.property(basket, fc.integer({ min: 1, max: 120 }), (lines, price) => {
        const teas = unitPrices(lines.filter((line) => line.itemId === 'tea'));
        const cakes = unitPrices(lines.filter((line) => line.itemId === 'cake'));
        let saving = 0;
        while (teas.length >= 2 && cakes.length >= 1) {
          // Both lists run from the dearest down, so splice takes the dearest units left and
          // shortens the lists until the loop ends. A bundle dearer than its units adds 0 and not
          // a loss.
          saving += Math.max(0, sum([...teas.splice(0, 2), ...cakes.splice(0, 1)]) - price);
        }
        expect(computeBundlePriceTakes(ruleOf(['tea', 'cake', 'tea'], price), lines).amount).toBe(saving);
      }),
    );
  });

  test('a quantity typed by mistake costs no time', () => {
    // These quantities make 1e12 bundles that save 50 - 49 = 1 each. A loop over units or bundles
    // would not end in reasonable time.
    const lines = [aComboLine('tea', 10, 2e12), aComboLine('cake', 30, 1e12)];
    expect(computeBundlePriceTakes(ruleOf(['tea', 'cake', 'tea'], 49), lines).amount).toBe(1e12);
  });

  // One entry that isn't a text voids the whole rule, as do an empty list and a price that is
  // missing or 0.
  test.each([
    null,
    { item_ids: [], bundled_price: 10 },
    { item_ids: ['tea', 5], bundled_price: 10 },
    { item_ids: ['tea', 'cake'] },
    { item_ids: ['tea', 'cake'], bundled_price: 0 },
  ])('%j is no rule', (value) => {
    expect(parseBundlePriceRule(value)).toBeNull();
  });
});
