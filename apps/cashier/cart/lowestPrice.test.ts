import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aMenuItem } from '../till/menuItem.fixture';
import { lowestPrice } from './lowestPrice';

const size = (id: string, unit_price_minor: number, archived_at?: string) => ({
  id,
  item_id: 'Teh',
  unit_price_minor,
  archived_at,
});
const sizes = [size('l', 25_000), size('s', 20_000), size('old', 1_000, '2026-01-01T00:00:00.000Z')];
const takeaway: CatalogItem['channel_prices'] = [
  { id: 'p', channel: 'takeaway', variant_id: 'l', is_active: true, mode: 'fixed', price_minor: 19_000 },
];

test('a tile names what the cheapest size costs in this order', () => {
  const tea = aMenuItem('Teh', 10_000, { variants: sizes, channel_prices: takeaway });
  expect(lowestPrice(tea, { orderType: 'dinein', platform: null })).toBe(20_000);
  expect(lowestPrice(tea, { orderType: 'takeaway', platform: null })).toBe(19_000);
  expect(lowestPrice({ ...tea, variants: [] }, { orderType: 'dinein', platform: null })).toBe(10_000);
});
