import { expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import { addLine, applyQtyDelta, type Cart, emptyCart } from './cart';
import { repriceFnbTierLines } from './changeOrder';
import { newLine } from './newLine';

const donut = aMenuItem('Donat', 12_000, {
  sole_variant_id: 'only',
  channel_prices: [{ id: 'p', channel: 'takeaway', is_active: true, mode: 'fixed', price_minor: 10_000 }],
  qty_price_tiers: [
    { id: 't', item_variant_id: 'only', min_qty: 6, unit_price_minor: 9_000, is_active: true },
  ],
});
const line = {
  id: 'a',
  itemId: 'Donat',
  itemVariantId: 'only',
  name: 'Donat',
  price: 12_000,
  basePrice: 12_000,
};

test.each<[string, Partial<Cart>, number]>([
  ['a few cost what the menu says', { order: [{ ...line, qty: 2 }] }, 12_000],
  ['from six on, each costs less', { order: [{ ...line, qty: 6 }] }, 9_000],
  ['options are added to that', { order: [{ ...line, qty: 6, optionsPerUnit: 500 }] }, 9_500],
  ['takeaway has its own price', { order: [{ ...line, qty: 1 }], orderType: 'takeaway' }, 10_000],
  ['the kitchen’s lines keep theirs', { order: [{ ...line, qty: 6 }], baseline: 1 }, 12_000],
  ['so does what the menu has lost', { order: [{ ...line, itemId: 'gone', qty: 6 }] }, 12_000],
  ['and what was weighed before', { order: [{ ...line, qtyUnitLabel: 'gram', qty: 6 }] }, 12_000],
])('%s', (_, cart, price) => {
  const repriced = repriceFnbTierLines({ ...emptyCart, ...cart }, new Map([[donut.id, donut]]), emptyCart);
  expect(repriced.order[0]?.price).toBe(price);
});

test('a price that the owner raises meanwhile is that of what comes from then on', () => {
  const bread = aMenuItem('Roti', 25_000, {
    qty_price_tiers: [
      { id: 't', item_variant_id: 'only', min_qty: 6, unit_price_minor: 20_000, is_active: true },
    ],
    sole_variant_id: 'only',
  });
  const raised = { ...bread, unit_price_minor: 30_000 };
  const add = (cart: Cart, item: typeof bread, id: string) =>
    addLine(cart, newLine(item, {}, cart, 'id-ID'), id).cart;
  const prices = (cart: Cart, before: Cart) =>
    repriceFnbTierLines(cart, new Map([[bread.id, raised]]), before).order.map(({ qty, price }) => [
      qty,
      price,
    ]);

  const heard = add(emptyCart, bread, 'a');
  expect(prices(add(heard, aMenuItem('Croissant', 26_000), 'b'), heard)).toEqual([
    [1, 25_000],
    [1, 26_000],
  ]);
  expect(prices(add(heard, raised, 'b'), heard)).toEqual([
    [1, 25_000],
    [1, 30_000],
  ]);
  expect(prices(applyQtyDelta(heard, 'a', 1), heard)).toEqual([[2, 25_000]]);
  expect(prices(applyQtyDelta(heard, 'a', 5), heard)).toEqual([[6, 20_000]]);
  expect(prices({ ...heard, orderType: 'takeaway' }, heard)).toEqual([[1, 25_000]]);
});
