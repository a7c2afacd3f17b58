/*
 * Checks conversion between units, the refusals and the choice of units offered for a recipe row.
 * The throwing and the null-returning conversion are run on the same bad input, so they have to
 * agree on what can't be converted.
 */
import { expect, test } from 'vitest';
import { convertToBase, recipeUnitChoices, sameUnitSize, stockQuantity, unitDimension } from './units.ts';

const sack = { label: 'Karung  besar', factor: 25_000 };

// An empty source unit means the base unit, and an empty base means "pcs". A label that is no
// standard unit still converts to itself, whatever its case.
test.each([
  ['1.5', 'kg', 'gram', '1500'],
  ['250', ' GRAM ', 'kg', '0.25'],
  ['0.5', 'karung besar', 'gram', '12500'],
  ['-0.10', '', 'liter', '-0.1'],
  ['3', 'pcs', '', '3'],
  ['1', 'ekor', 'Ekor', '1'],
])('%s %s in %s is %s', (quantity, from, base, converted) => {
  expect(convertToBase(quantity, from, base, [sack])).toBe(converted);
});

// 0.0001 gram is 0.0000001 kg, which would be written as 0; a quantity that isn't zero must not
// vanish that way.
test.each([
  ['1,5', 'kg', 'gram', 'recipe_quantity_invalid'],
  ['1', 'liter', 'gram', 'recipe_unit_not_convertible'],
  ['0.0001', 'gram', 'kg', 'recipe_quantity_too_small'],
  ['1000000000', 'kg', 'gram', 'recipe_quantity_too_large'],
])('refuses %s %s in %s with %s, and gives no hint', (quantity, from, base, code) => {
  expect(() => convertToBase(quantity, from, base, [])).toThrow(expect.objectContaining({ code }));
  expect(stockQuantity(quantity, from, base, [])).toBeNull();
});

// A factor that isn't a whole number, such as 2.5, is ignored as well.
test('ignores units of the item that hold less than two base units', () => {
  expect(stockQuantity('1', 'dus', 'gram', [{ label: 'dus', factor: 1 }])).toBeNull();
  expect(stockQuantity('1', 'dus', 'gram', [{ label: 'dus', factor: 2.5 }])).toBeNull();
});

// A standard unit of the base's own size is left out, so "Kilogram" isn't offered "kg" again.
// Repeated and blank labels are dropped, and the first spelling stays.
test.each([
  ['gram', [{ label: 'kg', factor: 1_000 }, sack], ['gram', 'kg', 'ons', 'Karung besar']],
  ['Kilogram', [], ['Kilogram', 'gram', 'ons']],
  ['ekor', [{ label: ' ', factor: 10 }], ['ekor']],
  [null, [], ['pcs']],
])('a recipe in %s may be entered in %j: %j', (base, altUnits, choices) => {
  expect(recipeUnitChoices(base, altUnits)).toEqual(choices);
});

test('knows other names of one unit', () => {
  expect(sameUnitSize('KG', 'kilogram')).toBe(true);
  expect(sameUnitSize('karung', 'Karung')).toBe(true);
  expect(sameUnitSize('kg', 'gram')).toBe(false);
  expect(sameUnitSize('ml', 'gram')).toBe(false);
  expect([unitDimension('Liter'), unitDimension('karung')]).toEqual(['volume', '']);
});
