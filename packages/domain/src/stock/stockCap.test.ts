/*
 * Follows the cap on a cart from choosing the figure that limits it, through refusing an add and
 * looking at the stock again, to lowering lines that exceed it. Snapshots come from `levelsOf`,
 * except where a bare quantity is enough.
 */
import { expect, test, vi } from 'vitest';
import { levelsOf } from './sizeLevel.fixture.ts';
import { capRoom, capScope, decideStockCap, lowerLinesTo, stockCapRefusal } from './stockCap.ts';
import { type SizeLevel, snapshotOf } from './stockSnapshot.ts';

// The cart holds one "s" and one line without a size. For any size, 3 - 1 and 2 - 0 leave 4, less
// the line without a size 3; the cart is then taken off already, so `inCart` is 0. Stock made of
// ingredients isn't split by size, so both lines count against it.
test.each<[string, SizeLevel[], string | undefined, [number, number] | null]>([
  ['the whole item', levelsOf(3), undefined, [3, 2]],
  ['any size, less what the cart has of each', levelsOf(3, 2), undefined, [3, 0]],
  ['one size', levelsOf(3, 2), 's', [3, 1]],
  ['a size that the shop doesn’t have', levelsOf(3, 2), 'xl', null],
  ['a size that nobody has counted', levelsOf(3, null), 'm', null],
  ['any size, of which one isn’t counted', levelsOf(3, null), undefined, null],
  ['what is made of ingredients', levelsOf(3, 2).map((size) => ({ ...size, is_derived: true })), 's', [3, 2]],
])('a cap is about %s', (_what, levels, variantId, expected) => {
  const itemLines = [{ variantId: 's', qty: 1 }, { qty: 1 }];
  const { stock, inCart } = capScope({ stock: snapshotOf(levels), variantId, itemLines });
  expect(stock ? [stock.quantity, inCart] : null).toEqual(expected);
});

const five = snapshotOf(levelsOf(5));
/**
 * Five in the cart and one more make 6 against a stock of 5, so this is refused unless a row
 * changes something.
 */
const asked = { stock: five, inCart: 5, adding: 1, allowOversell: false };

test.each([
  ['one more than there are', asked, { available: 5 }],
  ['the last one', { ...asked, inCart: 4 }, null],
  ['something whose figure is below zero', { ...asked, stock: { quantity: -2 } }, { available: 0 }],
  ['anything where selling on is allowed', { ...asked, allowOversell: true }, null],
  ['something that nobody has counted', { ...asked, stock: snapshotOf(levelsOf(null)) }, null],
])('adding %s', (_what, question, expected) => {
  expect(stockCapRefusal(question)).toEqual(expected);
});

test('the cart leaves room for the rest', () => {
  const about = { stock: five, itemLines: [{ qty: 1.9 }], allowOversell: false };
  expect(capRoom(about)).toEqual({ left: 3.1, inCart: 1.9 });
  expect(capRoom({ ...about, allowOversell: true })).toBeNull();
});

// A fresh answer replaces both the stock and the cart's count: 9 covers 5 + 1, 2 doesn't. Without
// an answer the first refusal stands, with its 5, marked as stale.
test.each([
  ['more have come in', true, () => ({ stock: { quantity: 9 }, inCart: 5 }), { kind: 'ok', refreshed: true }],
  [
    'none have',
    true,
    () => ({ stock: { quantity: 2 }, inCart: 5 }),
    { kind: 'refused', available: 2, stale: false },
  ],
  ['nobody answers', true, () => Promise.reject(new Error()), { kind: 'refused', available: 5, stale: true }],
  ['there is no connection', false, null, { kind: 'refused', available: 5, stale: true }],
])('looks anew before it refuses: %s', async (_what, online, answer, expected) => {
  // The row without a connection has no answer to call, which holds only as long as `refetch`
  // isn't called offline.
  const refetch = vi.fn(async () => answer!());
  expect(await decideStockCap({ ...asked, online, refetch })).toEqual(expected);
  expect(refetch).toHaveBeenCalledTimes(online ? 1 : 0);
});

// "x" doesn't count, so the sum is 5. A target of 2 takes off 3, which is all of B and leaves A
// alone; a target below zero is treated as 0.
test.each([
  [5, 'A2 x9 B3'],
  [4, 'A2 x9 B2'],
  [2, 'A2 x9'],
  [-1, 'x9'],
])('a cart is lowered to %i, the newest first', (target, expected) => {
  const lines = [
    { id: 'A', qty: 2 },
    { id: 'x', qty: 9 },
    { id: 'B', qty: 3 },
  ];
  const left = lowerLinesTo(lines, ({ id }) => id !== 'x', target);
  expect(left.map(({ id, qty }) => `${id}${qty}`).join(' ')).toBe(expected);
});
