/*
 * Checks how typed text becomes stock: the units that `stockPadUnits` offers, the one that
 * `entryUnit` opens with, and what the text amounts to in the base unit and on a receipt line. The
 * units built from `stockPadUnits` are shared by the tests after them. Free-text quantities and
 * expiry dates have tables of their own.
 */
import { expect, test } from 'vitest';
import { expiryToIso } from './expiryToIso.ts';
import { parseStockQtyInput } from './parseStockQtyInput.ts';
import { entryUnit, padBaseQuantity, padLineQuantity, stockPadUnits } from './stockUnits.ts';

/**
 * Only the first two may be offered: a blank label, a factor below 2 and a broken factor are all
 * filtered out.
 */
const altUnits = [
  { label: 'karton', factor: 12 },
  { label: 'palet', factor: 480 },
  { label: ' ', factor: 6 },
  { label: 'satuan', factor: 1 },
  { label: 'ikat', factor: 2.5 },
];

// The kilogram that flour is bought in leaves the packs and stands after the sack of the same
// size, and `big` then adds no second one. With no base unit the last label is empty, hence the
// two spaces before the 1.
test.each([
  ['pieces in packs', { isWeight: false, altUnits }, 'palet 480, karton 12,  1'],
  ['an ingredient by the gram', { isWeight: false, baseUnit: 'gram' }, 'kg 1000, gram 1'],
  [
    'flour by the kilogram and the sack',
    {
      isWeight: false,
      baseUnit: 'gram',
      altUnits: [
        { label: 'kg', factor: 1000 },
        { label: 'sak', factor: 1000 },
      ],
    },
    'sak 1000, kg 1000, gram 1',
  ],
  [
    'milk by the litre',
    { isWeight: false, baseUnit: 'ml', altUnits: [{ label: 'liter', factor: 1000 }] },
    'liter 1000, ml 1',
  ],
  ['a syrup', { isWeight: false, baseUnit: 'ml' }, 'L 1000, ml 1'],
  ['goods by the gram', { isWeight: true }, 'kg 1000, g 1'],
  ['goods by the kilogram', { isWeight: true, weightUnit: 'kg' }, 'kg 1'],
])('%s', (_what, facts, expected) => {
  const units = stockPadUnits(facts, { big: true });
  expect(units.map(({ label, factor }) => `${label} ${factor}`).join(', ')).toBe(expected);
});

const [kilograms, grams] = stockPadUnits({ isWeight: true }, { big: true }) as [never, never];
const [box] = stockPadUnits({ isWeight: false, altUnits: [altUnits[0]!] }) as [never];
const [ownKilograms] = stockPadUnits({ isWeight: true, weightUnit: 'kg' }) as [never];

// 2,7 boxes of 12 are 32.4 pieces, but a receipt line takes whole packs, so 2; of 0,4 nothing is
// left. An empty text is null in base units, where a typed 0 stays 0.
test.each([
  ['2,7', box, 32.4, { quantity: 2, altUnitFactor: 12 }],
  ['0,4', box, 4.8, null],
  ['1,5', kilograms, 1500, { quantity: 1500 }],
  ['1,5', ownKilograms, 1.5, { quantity: 1.5 }],
  ['0', grams, 0, null],
  ['', grams, null, null],
])('"%s" typed in a unit', (text, unit, base, line) => {
  expect([padBaseQuantity(text, unit), padLineQuantity(text, unit)]).toEqual([base, line]);
});

test('a kilogram is entered as one, what is less in grams', () => {
  expect([1000, 999, 0].map((onHand) => entryUnit([kilograms, grams], onHand))).toEqual([
    kilograms,
    grams,
    grams,
  ]);
  // Bought by the kilogram, an empty shelf opens in kilograms, while 999 g still open in grams.
  const bought = stockPadUnits({ isWeight: true, altUnits: [{ label: 'kg', factor: 1000 }] }, { big: true });
  expect([999, 0].map((onHand) => entryUnit(bought, onHand).label)).toEqual(['g', 'kg']);
  expect(padLineQuantity('2,5', entryUnit(bought, 0))).toEqual({ quantity: 2500 });
});

const weighed = { isWeight: true };
test.each([
  ['', {}, 0],
  ['1.500', {}, 1500],
  ['1.234,5', {}, 1234.5],
  ['1,5', {}, 1.5],
  ['1.5000', {}, 1.5],
  ['+3', {}, 3],
  ['-3', {}, null],
  ['-3', { signed: true }, -3],
  ['1,2,3', {}, null],
  ['1.2.3', {}, null],
  ['2kg', {}, null],
  ['1.5 kg', weighed, 1500],
  ['1.500kg', weighed, 1500],
  ['1,2345kg', weighed, null],
  ['250 gr', weighed, 250],
  ['2', { ...weighed, bareUnit: 'kg' as const }, 2000],
  ['dua', {}, null],
])('"%s" is a quantity of %o', (text, options, expected) => {
  expect(parseStockQtyInput(text, options)).toBe(expected);
});

// An empty text stays empty, while null refuses days that don't exist, such as 29 February 2025.
test.each([
  ['', ''],
  ['01/03/2025', '2025-03-01'],
  ['29/02/2024', '2024-02-29'],
  ['29/02/2025', null],
  ['31/04/2025', null],
  ['1/3/2025', null],
  ['01/01/0099', null],
])('goods are good until "%s"', (typed, expected) => {
  expect(expiryToIso(typed)).toBe(expected);
});
