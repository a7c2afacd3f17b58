/*
 * Checks how many times a sold item takes its recipe, when a recipe is offered, and the example
 * cost for each basis.
 */
import { expect, test } from 'vitest';
import { basisExampleMinor, jasaRecipeOffered, soldRecipeQty } from './serviceRecipe.ts';

const wash = { kind: 'weight', revenue_class: 'service', weight_unit_label: 'kg' };

// Grams turn into kilograms only for the service: 4250 becomes 4.25 for the wash, while rice keeps
// 4250. Centimetres stay as they are. Without a bag count, per_bag takes the recipe once.
test.each<[string, Parameters<typeof soldRecipeQty>[0], string, string]>([
  ['a haircut', { kind: 'service' }, '2', '2'],
  ['a wash by the kilogram', wash, '4.25', '4.25'],
  ['a wash by the gram', { ...wash, weight_unit_label: 'gram' }, '4250', '4.25'],
  ['a wash that takes the same for any load', { ...wash, recipe_qty_basis: 'per_line' }, '4.25', '1'],
  ['a wash whose bags nobody counts', { ...wash, recipe_qty_basis: 'per_bag' }, '4.25', '1'],
  ['rice', { kind: 'weight', weight_unit_label: 'gram' }, '4250', '4250'],
  ['cloth by the metre', { ...wash, weight_unit_label: 'cm' }, '150', '150'],
])('%s takes its recipe as often as it should', (_, item, quantity, times) => {
  expect(soldRecipeQty(item, quantity)).toBe(times);
});

// The measures decide here and not the sold quantity of 1: 4,200 g give 4.2 without a basis, and
// two bags give 2.
test.each([
  [{}, '4.2'],
  [{ recipe_qty_basis: 'per_line' }, '1'],
  [{ recipe_qty_basis: 'per_bag' }, '2'],
])('4.2 kg in two bags take a recipe of %o %s times', (item, times) => {
  expect(soldRecipeQty({ kind: 'service', ...item }, '1', { grams: 4_200, bags: 2 })).toBe(times);
});

// In a service business a service is offered a recipe before it has one, a good only when it
// already has one, and a bundle not even then.
test.each([
  [true, 'service', false, true],
  [true, 'good', false, false],
  [true, 'good', true, true],
  [true, 'bundle', true, false],
  [false, 'service', true, false],
])('service business %s, %s, has one %s: offered %s', (jasa, kind, hasRecipe, offered) => {
  expect(jasaRecipeOffered({ jasa, kind, hasRecipe })).toBe(offered);
});

// 1,001 × 4.2 = 4,204.2 is expected as 4,204, and three bags at 5,000 make 15,000. A negative or
// fractional amount gives null, as does per_line.
test.each([
  ['measured_kg', 1_001, 4_204],
  ['per_bag', 5_000, 15_000],
  ['per_line', 5_000, null],
  ['measured_kg', -1, null],
  ['per_bag', 2.5, null],
] as const)('%s of %s is for example %s', (basis, amount, example) => {
  expect(basisExampleMinor(basis, amount)).toBe(example);
});
