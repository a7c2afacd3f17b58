/*
 * Checks what a production run needs and leaves on the shelf, and when the answer is null.
 */
import { expect, test } from 'vitest';
import { productionDraws } from './productionDraws.ts';

const rows = [
  { component: 'flour', quantity: '200', yield_pct: '' },
  { component: 'water', quantity: '100', yield_pct: '50' },
];
/**
 * Five portions are 2.5 batches: flour 200 × 2.5 = 500, and water 100 / 0.5 × 2.5 = 500. A
 * shortage stays negative, 300 - 500 = -200.
 */
const dough = { rows, yieldQty: '2', isWeighed: false };
const onHand = (component: string) => (component === 'flour' ? 300 : undefined);

test('five portions of a dough for two take two and a half times as much', () => {
  expect(productionDraws(dough, '5', onHand)).toEqual([
    { component: 'flour', need: 500, left: -200 },
    { component: 'water', need: 500, left: null },
  ]);
});

// A yield of zero throws inside explodeLine and is turned into null.
test.each([
  [{ ...dough, rows: [] }, '5'],
  [dough, '0'],
  [dough, ''],
  [{ ...dough, yieldQty: '0' }, '5'],
])('nothing can be said of %j for "%s"', (recipe, quantity) => {
  expect(productionDraws(recipe, quantity, onHand)).toBeNull();
});
