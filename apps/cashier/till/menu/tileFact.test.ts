/*
 * Checks that a price tier of 5,000 from five on is promised for goods sold by the piece, and that
 * the same tier gives null for an item priced per kilogram.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { tileTierHint } from './tileFact';

const tier = {
  id: 'five',
  item_variant_id: 'one',
  channel: null,
  min_qty: 5,
  unit_price_minor: 5_000,
  is_active: true,
};

test.each<[string, Pick<CatalogItem, 'price_basis'>, ReturnType<typeof tileTierHint>]>([
  ['shirts', {}, { min: 5, price: 5_000 }],
  ['a wash by the kilogram, whose price never falls', { price_basis: 'per_kg' }, null],
])('a tile promises a lower price for many: %s', (_, item, promised) => {
  expect(tileTierHint({ ...item, qty_price_tiers: [tier] }, { orderType: 'retail', platform: null })).toEqual(
    promised,
  );
});
