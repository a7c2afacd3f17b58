import { expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import type { Cart } from './cart';
import { emptyCart } from './cart';
import { repriceFnbTierLines } from './changeOrder';
import { newLine } from './newLine';
import { cartPriceSavings, linePriceFact } from './priceFact';

const noodles = aMenuItem('Mi', 3_500, {
  sole_variant_id: 'only',
  wholesale_price_minor: 3_200,
  qty_price_tiers: [
    { id: 't', item_variant_id: 'only', min_qty: 40, unit_price_minor: 3_100, is_active: true },
  ],
});
const items = new Map([[noodles.id, noodles]]);

test.each<[number, Cart['orderType'], ReturnType<typeof linePriceFact>, number]>([
  [39, 'retail', null, 0],
  [40, 'retail', { kind: 'tier', min: 40, was: 3_500 }, 16_000],
  [10, 'wholesale', { kind: 'wholesale', was: 3_500 }, 3_000],
])('%i in an order of type %s', (qty, orderType, fact, saved) => {
  const priced = { ...emptyCart, orderType };
  const line = { ...newLine(noodles, { qty }, priced, 'id-ID'), id: 'a' };
  const cart = repriceFnbTierLines({ ...priced, order: [line] }, items, priced);
  expect(linePriceFact(cart.order[0]!, noodles, cart)).toEqual(fact);
  expect(cartPriceSavings(cart, items)).toBe(saved);
});

test('a price that was agreed on below the lowest one is no price for buying much', () => {
  const colouring = aMenuItem('Semir', 120_000, { kind: 'service', price_is_minimum: true });
  const line = { ...newLine(colouring, { price: 90_000 }, emptyCart, 'id-ID'), id: 'a' };
  expect(line).toMatchObject({ price: 90_000, minPrice: 120_000 });
  expect(linePriceFact(line, colouring, emptyCart)).toBeNull();
});
