/*
 * Checks the till's caches against a running test server: what they hold after a refresh, what
 * they answer before one, and what they do when requests fail. One server serves the whole run,
 * while each test gets a business of its own. Failures are set up with server.fail for a fixed
 * number of requests, so the order of calls within a test matters.
 */
import type { TestBusiness } from '@meradin/server/testing';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { beforeEach, expect, test, vi } from 'vitest';
import { startTillServer } from '../testing/startTillServer';
import { setSessionToken } from './http/tokens';
import { recordFetchOutcome } from './online/onlineStatus';
import * as outlets from './outlet/outlets';
import * as taxCategories from './outlet/taxCategories';
import * as customPaymentMethods from './payment/customPaymentMethods';
import * as paymentMethods from './payment/paymentMethods';
import * as catalog from './payment/paymentMethodsCatalog';
import { findKnownPromotion, getKnownPromotions, refreshPromotions } from './promo/promotions';
import * as cashDrawers from './shift/cashDrawers';
import * as inventoryLevels from './stock/inventoryLevels';
import * as stockBatches from './stock/stockBatches';
import { setActiveTenant } from './storage/activeTenant';
import * as tables from './tables/tables';
import { clearStaffCache, listStaff } from './team/staff';
import { fetchTeam, getCachedTeamFor } from './team/team';

const server = await startTillServer();
let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  // Several tests make requests fail on purpose, so each one begins with a success on record.
  recordFetchOutcome(true);
});

test('each cache takes what the server gives it', async () => {
  const { id } = shop.outlet;
  await shop.owner.post('/v1/tables', { outlet_id: id, code: '7' });
  await shop.owner.post(`/v1/outlets/${id}/custom-payment-methods`, {
    name: 'Giro',
    rail_method: 'manual_transfer',
  });
  // Undefined means that nothing has been read yet. After the refresh below the same call gives
  // null: read, and no drawer is active.
  expect(await cashDrawers.loadCachedActiveCashDrawer(id)).toBeUndefined();
  const reads: [
    refresh: (outletId: string) => Promise<void>,
    load: (outletId: string) => Promise<unknown>,
  ][] = [
    [tables.refreshTablesCache, tables.loadCachedTables],
    [
      customPaymentMethods.refreshCustomPaymentMethodsCache,
      customPaymentMethods.loadCachedCustomPaymentMethods,
    ],
    [paymentMethods.refreshPaymentMethodsCache, paymentMethods.loadCachedPaymentMethods],
    [inventoryLevels.refreshInventoryLevelsCache, inventoryLevels.loadCachedInventoryLevels],
    [stockBatches.refreshStockBatchesCache, stockBatches.loadCachedExpiryRows],
    [taxCategories.refreshTaxCategoriesCache, taxCategories.loadCachedTaxCategories],
    [cashDrawers.refreshActiveCashDrawerCache, cashDrawers.loadCachedActiveCashDrawer],
  ];
  const cached = [];
  // One after the other, so that the results stand in the order of reads, which the expected list
  // relies on.
  for (const [refresh, load] of reads) {
    await refresh(id);
    cached.push(await load(id));
  }
  // An array has to match in length too, while {} matches any object: this asks for 14 payment
  // methods with cash first, whatever the other 13 are.
  expect(cached).toMatchObject([
    [{ code: '7' }],
    [{ name: 'Giro' }],
    [{ method: 'cash' }, ...Array(13).fill({})],
    [],
    [],
    [],
    null,
  ]);
});

test('offers are another list only once one of them has changed', async () => {
  const names = { internal_name: 'Hemat', name_localized: { 'id-ID': 'Hemat' } };
  const offer = { ...names, kind: 'percent_off', value: { percent: 10 } };
  const { id } = (await shop.owner.post('/v1/promotions', offer)).body;
  await refreshPromotions();
  const known = getKnownPromotions();
  await refreshPromotions();
  // toBe compares identity. A refresh that brings nothing new must keep the same array, or whoever
  // compares by reference would take it for a change.
  expect(getKnownPromotions()).toBe(known);
  await shop.owner.patch(`/v1/promotions/${id}`, { internal_name: 'Murah' });
  await refreshPromotions();
  expect(findKnownPromotion(id)?.internal_name).toBe('Murah');
});

test('shows a new table where the others are known', async () => {
  const table = (await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '1' })).body;
  await tables.cacheCreatedTable(shop.outlet.id, table);
  // One new table must not pass for the whole list, so an outlet whose tables were never read
  // stays unknown.
  expect(await tables.loadCachedTables(shop.outlet.id)).toBeUndefined();
  await tables.saveCachedTables(shop.outlet.id, [table]);
  // The same id with another code: the entry is replaced, not added a second time.
  await tables.cacheCreatedTable(shop.outlet.id, { ...table, code: '1A' });
  expect(await tables.loadCachedTables(shop.outlet.id)).toEqual([{ ...table, code: '1A' }]);
});

test('an outlet without a clock of its own is in Western Indonesia', async () => {
  await outlets.clearOutletsCache();
  // 420 minutes is UTC+7, and also the answer for an outlet that the cache doesn't know.
  expect(outlets.outletUtcOffsetMin('bali')).toBe(420);
  // Not awaited, since the offsets have to be readable right after the call. Solo is known but has
  // no offset, so it falls back to 420 as well.
  void outlets.saveCachedOutlets([{ id: 'bali', utc_offset_min: 480 }, { id: 'solo' }] as Outlet[]);
  expect(['bali', 'solo'].map(outlets.outletUtcOffsetMin)).toEqual([480, 420]);
});

test('a watch delivers the catalog from wherever it comes first', async () => {
  const heard = vi.fn();
  const asked = vi.spyOn(globalThis, 'fetch');
  // Two failures and then the answer make the three requests counted below.
  server.fail('/v1/payment-methods/catalog', { status: 503 }, { times: 2 });
  const end = catalog.watchPaymentMethodsCatalog(heard, [10]);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
  expect([heard.mock.lastCall?.[0][0].method, asked.mock.calls.length]).toEqual(['cash', 3]);

  // Not awaited either: the watcher has to hear of the emptied cache at once, as null.
  void catalog.clearPaymentMethodsCatalogCache();
  expect(heard).toHaveBeenLastCalledWith(null);
  end();

  server.fail('/v1/payment-methods/catalog', { status: 503 }, { times: 1 });
  const endOther = catalog.watchPaymentMethodsCatalog(heard, [200]);
  // The fourth request is the first of this watch. Looking every 5 ms leaves time to save a
  // catalog before the retry, which is due after 200 ms.
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(4), { interval: 5 });
  // Only Date is faked, so the retry and the wait below run in real time. The catalog is saved
  // while the clock stands an hour back.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 3_600_000 });
  void catalog.saveCachedPaymentMethodsCatalog([]);
  await new Promise((done) => setTimeout(done, 300));
  vi.useRealTimers();
  // After 300 ms the retry would have shown as a fifth request. The count stays at 4, so the saved
  // catalog has ended the asking, and the watcher heard its empty list.
  expect([heard.mock.lastCall, asked.mock.calls.length]).toEqual([[[]], 4]);
  endOther();
  asked.mockRestore();
});

test('the staff list outlives a moment without the server, but no refusal', async () => {
  const known = await listStaff();
  expect(known).toMatchObject([{ id: shop.owner.user.id, role: 'owner', archivedAt: null }]);
  // Makes just the next request for the staff fail, so each expectation below needs a call of its
  // own.
  const failing = (status: number) => server.fail('/v1/users', { status }, { times: 1 });
  failing(503);
  expect(await listStaff()).toEqual(known);
  // Whoever asks for a fresh list gets the error and not the known list.
  failing(503);
  await expect(listStaff({ fresh: true })).rejects.toMatchObject({ status: 503 });
  // A refusal must come through although a list is still known from before.
  failing(403);
  await expect(listStaff()).rejects.toMatchObject({ status: 403 });
  // With nothing known any more, a 503 can't be bridged.
  await clearStaffCache();
  failing(503);
  await expect(listStaff()).rejects.toMatchObject({ status: 503 });
});

test('lends nobody the rights of another reader of the team', async () => {
  const team = await fetchTeam();
  expect(getCachedTeamFor(shop.owner.user.id)).toEqual(team);
  expect(getCachedTeamFor('someone-else')).toBeUndefined();
  // Without a reader's id the team still comes, but with a viewer who has no role and no right to
  // invite an owner.
  expect(getCachedTeamFor()?.viewer).toMatchObject({ business_role: '', can_invite_owner: false });
});
