/*
 * These cases pin how recipe rows and modifiers become stock draws. The builders below make the
 * input, explodeLine turns it into component and quantity pairs, and the expectations cover
 * amounts, order and error codes. Amounts are compared as text, so a lost digit or a trailing zero
 * would fail.
 */
import { expect, test } from 'vitest';
import { explodeLine, type RecipeModifier, type RecipeRow } from './explodeLine.ts';

const row = (component: string, quantity: string, yield_pct = ''): RecipeRow => ({
  component,
  quantity,
  yield_pct,
});
const delta = (component: string, quantity: string, count = 1): RecipeModifier => ({
  component,
  mode: 'delta',
  quantity,
  count,
});
const remove = (component: string): RecipeModifier => ({ component, mode: 'remove', quantity: '', count: 1 });

// Three sold of batches of two is 1.5 batches. Beef: 100 / 0.8 = 125 a batch, times 1.5 is 187.5.
// Milk: 150 from the row, and the extra goes by units sold and not by batches, so 20 × 2 × 3 = 120
// makes 270. Sugar comes to 15 - 15 = 0 and salt rounds to 0 millionths, so neither is listed.
test.each<[string, RecipeRow[], RecipeModifier[], Record<string, string>]>([
  ['more of what has waste', [row('beef', '100', '80')], [], { beef: '187.5' }],
  ['an ingredient of two rows once', [row('rice', '0.1'), row('rice', '0.2')], [], { rice: '0.45' }],
  ['extras for each unit sold', [row('milk', '100')], [delta('milk', '20', 2)], { milk: '270' }],
  ['nothing of what was removed', [row('milk', '100')], [delta('milk', '20'), remove('milk')], {}],
  ['nothing of what was taken off', [row('sugar', '10')], [delta('sugar', '-5')], {}],
  ['nothing of what is too little to store', [row('salt', '0.0000001')], [], {}],
])('three sold of batches of two draw %s', (_, rows, modifiers, draws) => {
  const exploded = explodeLine(rows, modifiers, '3', '2', false);
  expect(Object.fromEntries(exploded.map((draw) => [draw.component, draw.quantity]))).toEqual(draws);
});

// The row gives 10 × 2.5 = 25 and the extra is added once, 30 in all; taken for every kilogram it
// would be 37.5.
test('a weighed line takes its extras once', () => {
  const draws = explodeLine([row('syrup', '10')], [delta('syrup', '5')], '2.5', '1', true);
  expect(draws).toEqual([{ component: 'syrup', quantity: '30' }]);
  expect(explodeLine([row('syrup', '10')], [], '0', '1', true)).toEqual([]);
});

// The emoji is a surrogate pair whose first unit, D83C, is below FF21, so a plain string sort
// would put it before the fullwidth letter.
test('lists the components by code point', () => {
  const rows = ['b', '\u{1f35a}', '\uff21', 'ab', 'a'].map((component) => row(component, '1'));
  const components = explodeLine(rows, [], '1', '1', false).map((draw) => draw.component);
  expect(components).toEqual(['a', 'ab', 'b', '\uff21', '\u{1f35a}']);
});

// Cases without rows show that the sold quantity and the yield are checked anyway. The last needs
// 10^12, one digit more than the twelve that can be stored before the point.
test.each<[string, Parameters<typeof explodeLine>]>([
  ['recipe_quantity_invalid', [[], [], '-1', '1', false]],
  ['recipe_quantity_invalid', [[row('rice', '1,5')], [], '1', '1', false]],
  ['recipe_quantity_invalid', [[], [delta('rice', '')], '1', '1', false]],
  ['recipe_yield_invalid', [[], [], '1', '0', false]],
  ['recipe_yield_invalid', [[row('rice', '1', '100.1')], [], '1', '1', false]],
  ['recipe_yield_invalid', [[row('rice', '1', 'all')], [], '1', '1', false]],
  ['recipe_modifier_invalid', [[], [delta('rice', '1', 0)], '1', '1', false]],
  ['recipe_quantity_too_large', [[row('rice', '1000000')], [], '1000000', '1', false]],
])('refuses with %s', (code, line) => {
  expect(() => explodeLine(...line)).toThrow(expect.objectContaining({ code }));
});
