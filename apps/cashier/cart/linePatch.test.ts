import { lineGross } from '@meradin/domain/bill/billLine';
import { expect, test } from 'vitest';
import type { CartLine } from '../order/cartLine';
import { emptyCart } from './cart';
import { applyLinePatch, type LinePatch, splitOne } from './linePatch';

const latte: CartLine = {
  id: 'a',
  itemId: 'latte',
  name: 'Kafe Latte',
  qty: 3,
  price: 28_000,
  basePrice: 28_000,
};

test('one split off takes its share of the discount and pays for its own options', () => {
  const cart = { ...emptyCart, order: [{ ...latte, lineDiscount: 6_000 }] };
  const after = splitOne(
    cart,
    'a',
    { modifiers: ['Shot'], modifierIds: ['shot'], priceDelta: 5_000, lineDiscount: 6_000 },
    'b',
  ).order;
  expect(after.map(({ id, qty, price, lineDiscount }) => [id, qty, price, lineDiscount])).toEqual([
    ['a', 2, 28_000, 4_000],
    ['b', 1, 33_000, 2_000],
  ]);
  const due = after.reduce((sum, line) => sum + lineGross(line) - (line.lineDiscount ?? 0), 0);
  expect(due).toBe(83_000);
});

test.each<[string, Partial<CartLine>, Partial<LinePatch>, number[]]>([
  ['two thousand for a dented one', {}, { lineDiscount: 2_000 }, [0, 2_000]],
  ['a tenth', {}, { lineDiscount: 8_400, lineDiscountRule: { kind: 'percent', value: '10' } }, [0, 2_800]],
  ['more than one costs', {}, { lineDiscount: 30_000 }, [2_000, 28_000]],
  ['something more than all had', { lineDiscount: 6_000 }, { lineDiscount: 7_000 }, [4_000, 3_000]],
  ['nothing any more', { lineDiscount: 6_000 }, {}, [4_000, 0]],
])('what was just taken off goes with the one that is split off: %s', (_, more, patch, expected) => {
  const cart = { ...emptyCart, order: [{ ...latte, ...more }] };
  const { order } = splitOne(cart, 'a', { priceDelta: 0, ...patch }, 'b');
  expect(order.map(({ lineDiscount = 0 }) => lineDiscount)).toEqual(expected);
});

test.each<[string, Partial<CartLine>, number]>([
  ['one of a kind', { qty: 1 }, 0],
  ['a weighed line', { qtyUnitLabel: 'gram' }, 0],
])('nothing can be split off %s', (_, more) => {
  const cart = { ...emptyCart, order: [{ ...latte, ...more }] };
  expect(splitOne(cart, 'a', { priceDelta: 0 }, 'b')).toBe(cart);
});

test.each<[string, Partial<CartLine>, number, Partial<CartLine>]>([
  [
    'options change the price of one',
    { optionsPerUnit: 2_000, price: 30_000 },
    3_000,
    { price: 33_000, optionsPerUnit: 5_000 },
  ],
  ['but never below nothing', {}, -30_000, { price: 0 }],
  [
    'of a weighed line they are paid once',
    { qtyUnitLabel: 'gram' },
    3_000,
    { price: 28_000, lineAddOn: 3_000 },
  ],
])('%s', (_, more, priceDelta, expected) => {
  expect(applyLinePatch({ ...latte, ...more }, { priceDelta })).toMatchObject(expected);
});
