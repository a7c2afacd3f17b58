/*
 * Runs the item writes against a test server and checks what a till reads back through the
 * catalog. Before each test a shop is opened, the list in memory dropped and one item made, which
 * the tests then change. `listed` reads it again by way of `fetchItems`, which asks only for
 * changes once it knows a list. So a write to a size, option or price passes only if its item
 * reaches the till anew.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { beforeEach, expect, test } from 'vitest';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { apiErrorCode } from '../http/errors';
import { fetchItems, getCachedItems, invalidateItemsCache } from './items';
import * as writes from './itemWrites';

const server = await startTillServer();

let item: CatalogItem;
beforeEach(async () => {
  await openShop(server);
  invalidateItemsCache();
  item = await writes.createItem({
    name_localized: { 'id-ID': 'Teh' },
    kind: 'menu_item',
    unit_price_minor: 9_000,
  });
});

/** As every till sees it, from the changes alone. */
async function listed(): Promise<CatalogItem> {
  // With a list in memory `fetchItems` would answer from it at once and hide the write.
  invalidateItemsCache();
  // Undefined once the item is purged, despite the `!`; the last test counts on that.
  return (await fetchItems()).find(({ id }) => id === item.id)!;
}
/**
 * Null when the write goes through, so a missing refusal fails the comparison too.
 */
const refusal = (write: Promise<unknown>) => write.then(() => null, apiErrorCode);

test('an item has a size from the start, which follows its price', async () => {
  expect(await listed()).toEqual(item);
  expect(item).toMatchObject({ variant_count: 1, sole_variant_id: item.variants?.[0]?.id });
  // Only the item is patched, yet its one size has to show the same price and code.
  await writes.patchItem(item.id, { unit_price_minor: 10_000, sku: 'TEH' });
  expect(await listed()).toMatchObject({
    unit_price_minor: 10_000,
    variants: [{ unit_price_minor: 10_000, sku: 'TEH' }],
  });
});

test('whatever a form sends for nothing takes a field off', async () => {
  await writes.patchItem(item.id, {
    prep_time_seconds: 60,
    kitchen_station: 'Bar',
    min_order_qty: 2,
    allergens: ['susu'],
  });
  await writes.patchItem(item.id, {
    prep_time_seconds: -1,
    kitchen_station: '',
    min_order_qty: 0,
    allergens: [],
    name_localized: {},
  });
  // The two patches may move `updated_at`; all else has to be as before, also the name, which `{}`
  // leaves alone.
  const { updated_at: _before, ...before } = item;
  expect(await listed()).toMatchObject(before);
  // `toMatchObject` overlooks extra fields, so their absence is checked one by one.
  for (const field of ['prep_time_seconds', 'kitchen_station', 'min_order_qty', 'allergens']) {
    expect(await listed()).not.toHaveProperty(field);
  }
});

test('sizes, options, prices and switches reach the tills with their item', async () => {
  const large = await writes.createVariant(item.id, {
    name_localized: { 'id-ID': 'Besar' },
    unit_price_minor: 12_000,
  });
  const group = await writes.createModifierGroup({
    name_localized: { 'id-ID': 'Gula' },
    is_required: true,
    selection_min: 1,
    selection_max: 1,
  });
  await writes.attachModifierGroup(item.id, group.id);
  const option = await writes.createModifier(group.id, {
    name_localized: { 'id-ID': 'Sedikit' },
    price_delta_minor: 0,
  });
  await writes.createItemChannelPrice(item.id, { channel: 'gofood', mode: 'markup_pct', markup_pct: '20' });
  // Both rounds name the same size and quantity: the second price replaces the first, leaving one
  // tier at 10_500.
  for (const unit_price_minor of [11_000, 10_500]) {
    await writes.createQtyPriceTier(item.id, { item_variant_id: large.id, min_qty: 6, unit_price_minor });
  }
  const full = await listed();
  expect(full).toMatchObject({
    variant_count: 2,
    modifier_groups: [{ id: group.id, modifiers: [option] }],
    channel_prices: [{ channel: 'gofood', markup_pct: '20', is_active: true }],
    qty_price_tiers: [{ min_qty: 6, unit_price_minor: 10_500 }],
  });

  await writes.archiveVariant(large.id);
  await writes.deleteModifier(option.id);
  await writes.archiveChannelPrice(full.channel_prices[0]!.id);
  expect(await listed()).toMatchObject({
    variant_count: 1,
    modifier_groups: [{ modifiers: [] }],
    channel_prices: [],
  });
  // The archived size is still listed here, though `variant_count` has gone down to 1.
  expect(await writes.fetchVariants(item.id)).toHaveLength(2);
});

test('a code belongs to one item, and only what was archived can go for good', async () => {
  await writes.patchItem(item.id, { sku: 'TEH' });
  const other = { name_localized: { 'id-ID': 'Kopi' }, kind: 'good', unit_price_minor: 1 };
  // Had this made a second item, the list at the end wouldn't be empty.
  expect(await refusal(writes.createItem({ ...other, sku: 'TEH' }))).toBe('sku_taken');
  expect(await refusal(writes.purgeItem(item.id))).toBe('item_not_archived');
  await writes.archiveItem(item.id);
  expect((await listed()).archived_at).toBeTruthy();
  await writes.purgeItem(item.id);
  // `listed` has to come first, as it fills the cache that `getCachedItems` reads. After a partial
  // answer the merged list still holds the purged item, 1 against a total of 0, which makes
  // `readChanges` fetch the whole list.
  expect([await listed(), getCachedItems()]).toEqual([undefined, []]);
});
