/*
 * Puts a cart with two kopi against various stock levels and checks how many more may go in,
 * whether one more is refused and which text says so. The levels run through snapshotOf and
 * snapshotAfterOpenBills first, so the figures under test already have other bills taken off.
 */
import { expect, test } from 'vitest';
import { snapshotAfterOpenBills } from './openBills.ts';
import { aLevel, levelsOf } from './sizeLevel.fixture.ts';
import { type SizeLevel, snapshotOf } from './stockSnapshot.ts';
import { reweighStockLeft, stockCapReached, stockCapToastArgs, stockLeftToAdd } from './tillStockCap.ts';

/**
 * The nine teh are there to be ignored: counted as kopi, they would use up every stock in the
 * table below.
 */
const order = [
  { id: '1', itemId: 'kopi', itemVariantId: 's', qty: 2 },
  { id: '2', itemId: 'teh', itemVariantId: 't', qty: 9 },
];
const ask = (levels: SizeLevel[], variantId?: string) => ({
  itemId: 'kopi',
  variantId,
  tracked: true,
  stock: new Map([['kopi', snapshotAfterOpenBills(snapshotOf(levels), 'kopi', null)]]),
  order,
});
const derived = levelsOf(2, 1).map((size) => ({ ...size, is_derived: true }));

test.each<[string, ReturnType<typeof ask>, number | null, object | null]>([
  ['no more are there', ask(levelsOf(2)), 0, { remaining: 2 }],
  ['one more is there', ask(levelsOf(3)), 1, null],
  [
    'other bills hold the rest',
    ask([aLevel({ quantity: 5, held_in_open_bills: { qty: '3' } })]),
    0,
    { remaining: 2, held: 3 },
  ],
  ['another size is free', ask(levelsOf(2, 1), 'm'), 1, null],
  ['the ingredients don’t suffice', ask(derived, 's'), 0, { remaining: 2 }],
  ['only the other size is counted', ask(levelsOf(null, 1), 's'), null, null],
  ['it isn’t counted', { ...ask(levelsOf(0)), tracked: false }, null, null],
  ['selling on is allowed', { ...ask(levelsOf(0)), allowOversell: true } as never, null, null],
])('one more for the cart when %s', (_what, asked, left, reached) => {
  // Both answers are checked together because they have to agree: 0 left goes with a refusal, null
  // or 1 left with none.
  expect([stockLeftToAdd(asked), stockCapReached(asked)]).toEqual([left, reached]);
});

test('a line that is weighed anew doesn’t count against itself', () => {
  expect(reweighStockLeft({ ...ask(levelsOf(3)), lineId: '1' })).toBe(3);
});

test.each([
  [2, 2, 0, 'toast.stockLimitTpl', { name: 'Kopi', remaining: 2 }],
  [0, 0, 0, 'products.outOfStockToastTpl', { name: 'Kopi', remaining: 0 }],
  [0, 0, 3, 'products.outOfStockHeldToastTpl', { name: 'Kopi', held: 3 }],
  [2, 2, 3, 'toast.stockLimitHeldTpl', { name: 'Kopi', remaining: 2, held: 3 }],
  [5, 2, 3, 'toast.stockLeftTpl', { name: 'Kopi', left: 3 }],
])('of %i, %i in the cart and %i held: %s', (remaining, inCart, held, key, params) => {
  // Held stock is named only once the cart has reached the limit: with 5 remaining and 2 in the
  // cart, the text speaks of the 3 left.
  expect(stockCapToastArgs('Kopi', remaining, inCart, held)).toEqual({ key, params });
});
