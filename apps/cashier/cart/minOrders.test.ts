import { expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import { type Cart, emptyCart } from './cart';
import { shortDraft } from './minOrders';

const donut = aMenuItem('Donat', 4_000, { min_order_qty: 3 });
const line = (id: string, qty: number) => ({ id, itemId: 'Donat', name: 'Donat', qty, price: 4_000 });

test.each<[string, Partial<Cart>, string | undefined]>([
  ['one too few is named', { order: [line('a', 1), line('b', 1)] }, 'a'],
  ['what the kitchen has counts too', { order: [line('a', 2), line('b', 1)], baseline: 1 }, undefined],
  [
    'and is paid for, even when others of it were cancelled',
    { order: [line('a', 1)], baseline: 1 },
    undefined,
  ],
  ['the parts of a package are its own', { order: [{ ...line('a', 1), parentLocalId: 'p' }] }, undefined],
])('%s', (_, cart, short) => {
  expect(shortDraft({ ...emptyCart, ...cart }, new Map([[donut.id, donut]]))?.line.id).toBe(short);
});
