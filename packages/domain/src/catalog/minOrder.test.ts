/*
 * Checks minimum quantities from the single line up to the whole order. One donut with two sizes
 * serves most cases: its own minimum is 3, which size "s" falls back on, while "l" brings 4. The
 * later tests build their lines through lineMinOrder, so they rest on the grouping that the first
 * table checks.
 */
import { expect, test } from 'vitest';
import {
  firstAddQty,
  lineMinOrder,
  type MinOrderItem,
  minOrderGroupQty,
  minOrderShortByLine,
  minOrderShortfalls,
} from './minOrder.ts';

const sizes = [{ id: 's' }, { id: 'l', min_order_qty: 4 }];
const donut: MinOrderItem = { kind: 'menu_item', min_order_qty: 3, variants: sizes };

test.each<[string, MinOrderItem, string | undefined, object]>([
  ['a size without a minimum takes the item’s', donut, 's', { minOrderQty: 3 }],
  ['a size has its own', donut, 'l', { minOrderQty: 4, minOrderVariantId: 'l' }],
  ['that of an only size doesn’t count', { ...donut, variants: [sizes[1]!] }, 'l', { minOrderQty: 3 }],
  [
    'nor when the others are archived',
    { ...donut, variants: [{ id: 's', archived_at: 'x' }, sizes[1]!] },
    'l',
    { minOrderQty: 3 },
  ],
  ['what is weighed has none', { ...donut, kind: 'weight' }, 'l', {}],
  ['one is no minimum', { kind: 'good', min_order_qty: 1 }, undefined, {}],
])('%s', (_, item, size, expected) => {
  expect(lineMinOrder(item, size)).toEqual(expected);
});

// Only an empty order gets the whole minimum at once: with 2 of 6 there, a tap still adds just 1.
test.each([
  [6, 0, 6],
  [6, 2, 1],
  [1, 0, 1],
])('from %i on, with %i in the order, a tap adds %i', (minimum, inCart, adds) => {
  expect(firstAddQty(minimum, inCart)).toBe(adds);
});

const lines = [
  { id: 'a', itemId: 'donut', variantId: 's', qty: 1 },
  { id: 'b', itemId: 'donut', variantId: 's', qty: 1 },
  { id: 'c', itemId: 'donut', variantId: 'l', qty: 4 },
  { id: 'd', qty: 1 },
].map((line) => ({ ...line, ...(line.itemId ? lineMinOrder(donut, line.variantId) : {}) }));

test('lines that count together lack the same, and a size with a minimum of its own stands apart', () => {
  // "a" and "b" make 2 of 3, so both lack 1; "c" has its 4 and drops out.
  expect([...minOrderShortByLine(lines)]).toEqual([
    ['a', 1],
    ['b', 1],
  ]);
  expect(minOrderGroupQty(lines, 'donut')).toBe(2);
  expect(minOrderGroupQty(lines, 'donut', 'l')).toBe(4);
  // Minimums are read anew from the item here, not from the lines.
  expect(minOrderShortfalls(lines, () => donut)).toEqual([
    { itemId: 'donut', variantId: '', minOrderQty: 3, quantity: 2 },
  ]);
});
