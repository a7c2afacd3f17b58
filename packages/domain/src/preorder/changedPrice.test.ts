/*
 * Checks the price of one piece after an order gets another number or size. The first table
 * changes an order once; the second changes it again from 120, with the earlier eighty on record.
 */
import { expect, test } from 'vitest';
import { changedPrice } from './changedPrice.ts';

const small = { id: 'small', unit_price_minor: 20_000 };
const large = { id: 'large', unit_price_minor: 25_000 };
const tier = (min_qty: number, unit_price_minor: number, channel: string | null = null) => ({
  item_variant_id: 'small',
  min_qty,
  unit_price_minor,
  channel,
});
/**
 * Each list has prices of its own, so a result shows where it came from: one piece costs 20,000
 * and from a hundred on 18,000, against 19,000 and 16,000 for wholesale.
 */
const box = {
  kind: 'good',
  unit_price_minor: 20_000,
  wholesale_price_minor: 19_000,
  variants: [small],
  qty_price_tiers: [tier(100, 18_000), tier(100, 16_000, 'wholesale')],
};

// The larger size costs 17,000 + 25,000 − 20,000 = 22,000: the typed price moves by what the sizes
// differ. 19,500 isn't the menu's price for eighty, so 120 don't lower it.
test.each([
  ['more at the lower price for many', box, 20_000, [small, 80], [small, 120], 18_000],
  [
    'more, at a price that was typed and happens to be the wholesale one',
    box,
    19_000,
    [small, 80],
    [small, 120],
    19_000,
  ],
  ['more, but not many', box, 20_000, [small, 80], [small, 99], 20_000],
  ['more, at a price that somebody has typed', box, 17_000, [small, 80], [small, 120], 17_000],
  ['more, as promised before the menu changed', box, 19_500, [small, 80], [small, 120], 19_500],
  ['two guests fewer', box, 18_000, [small, 100], [small, 98], 18_000],
  ['more of what is weighed', { ...box, kind: 'weight' }, 20_000, [small, 80], [small, 120], 20_000],
  ['a larger size', { ...box, variants: [small, large] }, 17_000, [small, 80], [large, 120], 22_000],
] as const)('whoever had ordered takes %s', (_, item, each, [from, had], [to, takes], price) => {
  expect(changedPrice(item, each, { size: from, quantity: had }, { size: to, quantity: takes })).toBe(price);
});

// Eighty cost 1,600,000 / 80 = 20,000 again, while 81 have no record. At 17,000 the record isn't
// consulted, since the menu asks 18,000 for 120.
test.each([
  ['the number that was ordered first costs what it did', 18_000, 80, 20_000],
  ['a number that nobody had ordered keeps the lower price', 18_000, 81, 18_000],
  ['a price that somebody has typed since stays', 17_000, 80, 17_000],
])('after eighty have become 120, %s', (_, each, takes, price) => {
  const once = [{ quantity: 80, price_minor: 1_600_000 }];
  const [before, then] = [120, takes].map((quantity) => ({ size: small, quantity }));
  expect(changedPrice(box, each, before!, then!, once)).toBe(price);
});
