import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { InventoryLevel } from '@meradin/wire/stock/inventory';
import { expect, test } from 'vitest';
import { stockRows } from './stockRows';

const level = (item_id: string, quantity: string, more: Partial<InventoryLevel> = {}): InventoryLevel => ({
  item_id,
  item_variant_id: item_id,
  item_name: item_id,
  sku: '',
  quantity,
  reorder_threshold: 5,
  never_counted: false,
  last_movement_at: null,
  held_in_open_bills: null,
  ...more,
});

test('what has run out comes first, and what nobody counts isn’t there', () => {
  const tracked = ['Donat', 'Bolu', 'Kukis', 'Air', 'Roti'];
  const items = new Map<string, CatalogItem>(
    [...tracked, 'Kopi'].map((id) => [id, { id, is_inventory_tracked: tracked.includes(id) } as CatalogItem]),
  );
  const levels = [
    level('Kopi', '3'),
    level('Air', '40'),
    level('Kukis', '0', { never_counted: true }),
    level('Roti', '6', { variant_min_stock: 8 }),
    level('Donat', '5'),
    level('Bolu', '-2'),
  ];
  expect(stockRows(levels, items, 'id-ID').map((row) => [row.name, row.class])).toEqual([
    ['Bolu', 'out'],
    ['Donat', 'low'],
    ['Roti', 'low'],
    ['Kukis', 'uncounted'],
    ['Air', 'ok'],
  ]);
});
