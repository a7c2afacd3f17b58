/*
 * Covers how weighed quantities and prices are written, and the two checks on a typed price:
 * whether a price per gram looks like one per 100 g, and what it comes to per kilogram.
 */
import { expect, test } from 'vitest';
import { formatQtyID } from './formatQtyID.ts';
import {
  formatWeighedQty,
  formatWeighedRate,
  perGramPriceSuspect,
  weighedPriceCheck,
} from './weighedRate.ts';

// At most three decimals remain, so 1.9996 becomes 2, and -0.0001 loses its sign with its digits.
test.each([
  [1.5, '1,5'],
  [0.125, '0,125'],
  [1_234.5678, '1.234,568'],
  [1_000_000.25, '1.000.000,25'],
  [2.0004, '2'],
  [1.9996, '2'],
  [-0.25, '-0,25'],
  [0.0005, '0,001'],
  [-0.0001, '0'],
  [0.05, '0,05'],
])('%d is written %s', (quantity, text) => {
  expect(formatQtyID(quantity)).toBe(text);
});

// Only "gram" and "g" switch to 100 g; "grams" is kept as free text.
test.each([
  [150, ' Gram ', 'Rp 15.000/100 g', '250 g'],
  [45_000, ' kg ', 'Rp 45.000/kg', '250 kg'],
  [45_000, 'grams', 'Rp 45.000/grams', '250 grams'],
  [45_000, undefined, 'Rp 45.000', '250'],
])('%i per "%s" is %s', (price, unit, rate, quantity) => {
  expect([formatWeighedRate(price, unit), formatWeighedQty(250, unit)]).toEqual([rate, quantity]);
});

test.each([
  [4_999, null],
  [5_000, 50],
  [12_345, 123],
  [Number.NaN, null],
])('%i per gram was meant as %s', (price, meant) => {
  expect(perGramPriceSuspect(price)).toBe(meant);
});

// An ons counts ten to the kilogram, so 5_000 becomes 50_000; a pack has no known weight, hence
// null.
test.each([
  [0, 'gram', null],
  [150, 'gram', { rate: 'Rp 15.000/100 g', perKg: 'Rp 150.000' }],
  [5_000, 'Ons', { rate: 'Rp 5.000/Ons', perKg: 'Rp 50.000' }],
  [5_000, 'pack', { rate: 'Rp 5.000/pack', perKg: null }],
])('checks %i per %s', (price, unit, check) => {
  expect(weighedPriceCheck(price, unit)).toEqual(check);
});
