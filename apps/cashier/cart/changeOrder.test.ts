import { expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import { type Cart, emptyCart } from './cart';
import { repriceFnbTierLines } from './changeOrder';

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
  const repriced = repriceFnbTierLines({ ...emptyCart, ...cart }, new Map([[donut.id, donut]]));
  expect(repriced.order[0]?.price).toBe(price);
});
