import { memberOn } from '@meradin/domain/outlet/serviceFeatures';
import type { TestBusiness } from '@meradin/server/testing';
import { beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { outlets } from '../../server/src/outlet/outlets';
import { startTillServer } from '../testing/startTillServer';
import { pairSelfFromSession } from './device/pairing';
import { setSessionToken } from './http/tokens';
import { recordFetchOutcome } from './online/onlineStatus';
import { clearOutletsCache } from './outlet/outlets';
import { loadCachedTaxCategories } from './outlet/taxCategories';
import { loadCachedPaymentMethods } from './payment/paymentMethods';
import {
  clearBootSnapshotState,
  fetchCashierBoot,
  preload,
  preloadCashierData,
  preloadOutletScopedData,
  preloadWhere,
} from './preload';
import { setActiveTenant } from './storage/activeTenant';
import { loadCachedTables } from './tables/tables';

const server = await startTillServer();
let shop: TestBusiness;
let sent: MockInstance<typeof fetch>;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  clearBootSnapshotState();
  sent = vi.spyOn(globalThis, 'fetch');
});

const BASICS = /cashier\/boot|\/tables|\/payment-methods\?|\/payment-methods$|tax-categories/;
const asked = () => {
  const paths = sent.mock.calls.map(([url]) => String(url).slice(server.url.length));
  sent.mockClear();
  return paths.filter((path) => BASICS.test(path)).map((path) => path.replace(/[?].*|[0-9a-f-]{36}/g, ''));
};

test('the first start of a run asks once for what belongs to the outlet', async () => {
  const { id } = shop.outlet;
  await shop.owner.post('/v1/tables', { outlet_id: id, code: '1' });
  sent.mockClear();
  await preloadOutletScopedData('');
  expect(sent).not.toHaveBeenCalled();

  server.fail('/v1/cashier/boot', { status: 503 }, { times: 1 });
  await preloadOutletScopedData(id);
  expect(asked()).toEqual(['/v1/cashier/boot']);
  await preloadOutletScopedData(id);
  expect(asked()).toEqual(['/v1/cashier/boot']);
  expect([
    (await loadCachedTables(id))?.length,
    (await loadCachedPaymentMethods(id))?.length,
    await loadCachedTaxCategories(),
  ]).toEqual([1, 14, []]);

  await preloadOutletScopedData(id);
  expect(asked()).toEqual(['/v1/tables', '/v1/outlets//payment-methods']);
  await expect(fetchCashierBoot('')).rejects.toThrow('fetchCashierBoot: outletId is required');
});

test('screens have what the disk holds before anything is asked, whatever fails', async () => {
  const order: string[] = [];
  preload.settings.push(() => order.push('settings'));
  preload.hydrate.push(
    () => {
      throw new Error('broken');
    },
    async () => {
      await new Promise((done) => setTimeout(done, 20));
      order.push('hydrated');
    },
  );
  preload.refresh.push(() => order.push('refreshed'));
  await preloadCashierData();
  expect(order).toEqual(['settings', 'hydrated', 'refreshed']);
});

test('what only some outlets need is read on a new till as soon as it knows its outlet', async () => {
  const { id } = shop.db.update(outlets, shop.outlet.id, { modules: ['member_bulanan'] });
  await clearOutletsCache();
  await pairSelfFromSession(id);
  const read = vi.fn(async () => {});
  preloadWhere(memberOn, read);
  await preloadOutletScopedData(id);
  await vi.waitFor(() => expect(read.mock.calls).toEqual([[id]]));
});
