/*
 * Checks which taxes exampleTaxes adds to a one-row example bill with 10,000 off.
 */
import { expect, test } from 'vitest';
import { exampleTaxes } from './exampleTaxes';

const outlet = { vertical: 'fnb', pb1_rate: '10.00' } as const;
/**
 * The ids are positions, so the first flag is that of the dish with itemId "0".
 */
const menu = (...inclusive: boolean[]) =>
  new Map(inclusive.map((tax_inclusive, at) => [`${at}`, { id: `${at}`, tax_inclusive }]));
const basket = { qty: null, name: '', amount: 100_000 };
const dish = { itemId: '0', qty: 2, name: 'Sate', amount: 60_000 };

// The tax is taken after the discount: 10% of 60,000 - 10,000 is 5,000, and of 100,000 - 10,000 it
// is 9,000.
test.each([
  ['a dish without its tax', dish, menu(false, true), [['PB1', 5_000]]],
  ['a dish with its tax', dish, menu(true, false), []],
  ['any order, where no price holds the tax', basket, menu(false, false), [['PB1', 9_000]]],
  ['any order of a menu that has both', basket, menu(false, true), []],
])('the example of an offer adds what guests pay on top: %s', (_, row, items, taxes) => {
  expect(exampleTaxes({ rows: [row], off: 10_000, pay: 0 }, items, outlet)).toEqual(taxes);
});
