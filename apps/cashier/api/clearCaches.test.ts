/*
 * Checks which caches, carts and unsent sales remain after a sign-out and after a change of
 * business. Each test starts a till with one sale queued for business A and one for B, then sets
 * the active business or the owner of the cache.
 */
import { expect, test } from 'vitest';
import { aSale, idsOf, startOutbox } from './outbox/outbox.fixture';
import { CACHE_OWNER_TENANT_KEY } from './storage/keys';

/**
 * The outlet list is saved empty and still counts as a cache, because `hasCache` compares with
 * undefined.
 */
async function startTill() {
  const outbox = await startOutbox();
  const clear = await import('./clearCaches');
  const { loadCachedOutlets, peekCachedOutlets, saveCachedOutlets } = await import('./outlet/outlets');
  const { onCacheWipe } = await import('./cache/cacheWipe');
  const carts = ['cart'];
  // Stands in for the carts: the list is emptied unless the wipe asks to keep them.
  onCacheWipe(({ keepCarts }) => keepCarts || carts.splice(0));
  outbox.editLists(() => ({
    queue: [
      { ...aSale('a'), tenantId: 'A' },
      { ...aSale('b'), tenantId: 'B' },
    ],
  }));
  await saveCachedOutlets([]);
  return {
    ...outbox,
    ...clear,
    carts,
    hasCache: async () => peekCachedOutlets() !== undefined || (await loadCachedOutlets()) !== undefined,
    queued: () => idsOf(outbox.loadLists().queue),
  };
}

// Each row gives the active business, the owner of the cache, the options and the sales that stay
// queued.
test.each([
  ['the active one', 'A', 'B', {}, ['b']],
  ['the last active one', null, 'B', {}, ['b']],
  ['nobody’s when asked to keep it', 'A', 'A', { keepOutbox: true }, ['a', 'b']],
])('a sign-out takes the unsent work of %s', async (_what, active, cacheOwner, options, staying) => {
  const till = await startTill();
  till.setActiveTenant('A');
  // With null in the second row, A remains the last active business and goes before the owner B,
  // so only `b` stays.
  till.setActiveTenant(active);
  till.setStringSync(CACHE_OWNER_TENANT_KEY, cacheOwner);
  await till.clearAllCaches(options);
  expect([await till.hasCache(), till.carts, till.queued()]).toEqual([false, [], staying]);
});

test('with no business known, a sign-out takes the work of the one whose data the device holds', async () => {
  const till = await startTill();
  till.setStringSync(CACHE_OWNER_TENANT_KEY, 'B');
  // No business was set active, so the owner B decides and `a` stays.
  await till.clearAllCaches({ keepCarts: true });
  expect([till.carts, till.queued()]).toEqual([['cart'], ['a']]);
});

test('a till that enters a business shows nothing of the former one, and loses no work', async () => {
  const till = await startTill();
  till.setStringSync(CACHE_OWNER_TENANT_KEY, 'A');
  await till.ensureCachesForTenant('A');
  expect(await till.hasCache()).toBe(true);
  till.setActiveTenant('B');
  await till.ensureCachesForTenant('B');
  expect([await till.hasCache(), till.carts, till.queued()]).toEqual([false, ['cart'], ['a', 'b']]);
  expect(till.getStringSync(CACHE_OWNER_TENANT_KEY)).toBe('B');
});
