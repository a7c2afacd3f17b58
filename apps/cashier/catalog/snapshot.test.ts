/*
 * Checks that a saved catalog survives storage, and that one which no longer fits is dropped,
 * marked or not written at all. Each test starts from two items saved for one paired shop, and
 * some then spoil the stored JSON.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { beforeEach, expect, test } from 'vitest';
import { bumpCacheEpoch, cacheEpoch } from '../api/cache/cacheEpoch';
import { loadPairing } from '../api/device/pairing';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { CATALOG_KEY, DEVICE_PAIRING_KEY } from '../api/storage/keys';
import { secureStore } from '../platform/storage/secureStore';
import { buildCatalogMaps } from './catalogMaps';
import { clearCachedCatalog, getCatalogLastSyncAt, loadCachedCatalog, saveCachedCatalog } from './snapshot';

/**
 * Has empty price lists, so that their removal from an older form can be seen.
 */
const tea = {
  id: 'tea',
  is_sellable: true,
  channel_prices: [],
  qty_price_tiers: [],
} as unknown as CatalogItem;
/**
 * Has no price lists, but text beyond ASCII, with an emoji that takes two UTF-16 units.
 */
const water = {
  id: 'water',
  is_sellable: true,
  name_localized: { 'zh-CN': '水 💧' },
} as unknown as CatalogItem;

// The pairing is loaded before the save, because the stored catalog carries its `tenantId`.
beforeEach(async () => {
  clearCachedCatalog();
  const pairing = { deviceId: 'till', tenantId: 'shop', outletId: 'outlet', token: '' };
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify(pairing));
  await loadPairing();
  saveCachedCatalog(buildCatalogMaps([tea, water], []));
});

/**
 * A field set to undefined is left out by `JSON.stringify`, which makes the catalog "of nobody".
 */
const change = (fields: object) =>
  setStringSync(CATALOG_KEY, JSON.stringify({ ...JSON.parse(getStringSync(CATALOG_KEY)!), ...fields }));

test('comes back as it was stored', () => {
  expect([...loadCachedCatalog()!.itemsById]).toEqual([
    ['tea', tea],
    ['water', water],
  ]);
  expect(getCatalogLastSyncAt()).toBe(loadCachedCatalog()?.savedAt);
});

test.each([
  ['of another business', () => change({ tenantId: 'other' })],
  ['of nobody', () => change({ tenantId: undefined })],
  ['that nobody can read', () => setStringSync(CATALOG_KEY, '{')],
])('a catalog %s is thrown away', (_, spoil) => {
  spoil();
  // Evaluated from left to right: loading comes first and clears what the other two then read.
  expect([loadCachedCatalog(), getStringSync(CATALOG_KEY), getCatalogLastSyncAt()]).toEqual([
    null,
    null,
    null,
  ]);
});

test('prices of an older form are not trusted', () => {
  change({ payloadVersion: 4 });
  const stored = loadCachedCatalog()!;
  expect(stored.shapeStale).toBe(true);
  expect([...stored.itemsById.values()]).toEqual([{ id: 'tea', is_sellable: true }, water]);
});

test('nothing is stored once the business has been left', () => {
  const epoch = cacheEpoch();
  bumpCacheEpoch();
  // The epoch is from before the bump, so this empty catalog isn't written and the two items
  // remain.
  saveCachedCatalog(buildCatalogMaps([], []), epoch);
  expect(loadCachedCatalog()?.itemsById.size).toBe(2);
});
