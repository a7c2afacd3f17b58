/*
 * Runs the cashier's reading and keeping of recent orders against a server started once, with a
 * new business for each test. Setting the session token, the active tenant and a successful fetch
 * beforehand lets requests go out as that shop's owner. The tests follow a list from the server's
 * pages into memory, on to its JSON file and back, and check what may share a key. The last one
 * calls collectRecentPages with pages made by hand instead.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { aSale, openTill } from '@meradin/server/testing/bills';
import type { RecentOrderPage } from '@meradin/wire/transactions/recentOrders';
import { beforeEach, expect, test, vi } from 'vitest';
import { files } from '../../platform/storage/files';
import { startTillServer } from '../../testing/startTillServer';
import { aRecentOrder } from '../../transactions/recentOrder.fixture';
import { setSessionToken } from '../http/tokens';
import { recordFetchOutcome } from '../online/onlineStatus';
import { setActiveTenant } from '../storage/activeTenant';
import {
  clearRecentOrdersCache,
  collectRecentPages,
  getCachedRecentOrders,
  getCachedRefundsIssued,
  listRecentOrders,
  listRecentOrdersAll,
  loadCachedRecentOrdersAsync,
} from './recentOrders';
import { clearRecentOrdersDiskCache, recentOrdersDiskKey } from './recentOrdersCache';

const server = await startTillServer();
let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
});

async function sell(times: number): Promise<void> {
  const till = await openTill(shop);
  for (let sale = 0; sale < times; sale++) await till.post('/v1/sales', aSale(shop.outlet.id));
}

const fileOf = (more = '') =>
  `${files.documentDirectory}meradin-recent-orders-v1-${shop.outlet.id}${more}.json`;
/**
 * With a limit of 2, five sales fill pages of 2, 2 and 1, so the list is whole only when each next
 * offset is followed.
 */
const today = () => ({ outletId: shop.outlet.id, limit: 2, window: 'settled' });

test('a list of several pages is whole, and there again after a restart', async () => {
  await sell(5);
  const { orders, truncated, refundsIssued } = await listRecentOrdersAll(today());
  expect(orders.map(({ order_number }) => order_number)).toHaveLength(5);
  expect([truncated, refundsIssued]).toEqual([false, { amount_minor: 0, order_count: 0, by_method: [] }]);
  expect(getCachedRefundsIssued(today())).toEqual(refundsIssued);
  expect(getCachedRecentOrders(today())).toBe(orders);

  // Saving is not awaited by the listing, so the file may appear after the answer.
  await vi.waitFor(async () => expect(await files.exists(fileOf())).toBe(true));
  const text = (await files.readText(fileOf()))!;
  clearRecentOrdersCache();
  expect(getCachedRecentOrders(today())).toBeNull();
  // The call above empties only the map in recentOrders.ts. The cache module has its own, which
  // would still answer; clearing it deletes the file too, so its text was read first and is put
  // back below.
  await clearRecentOrdersDiskCache([shop.outlet.id]);
  expect(await loadCachedRecentOrdersAsync(today())).toBeNull();
  await files.writeText(fileOf(), text);
  // The path is the same for both limits, but the key inside the file names limit 2. A mismatch
  // returns null and leaves the file for the next line.
  expect(await loadCachedRecentOrdersAsync({ ...today(), limit: 3 })).toBeNull();
  expect(await loadCachedRecentOrdersAsync(today())).toEqual(orders);
});

test('what has changed lately never passes for the whole list', async () => {
  await sell(2);
  const query = { outletId: shop.outlet.id, limit: 50 };
  const all = await listRecentOrders(query);
  // The key leaves out updatedSince, so this empty answer, if kept, would replace the full list.
  expect(
    await listRecentOrders({ ...query, updatedSince: new Date(Date.now() + 60_000).toISOString() }),
  ).toEqual([]);
  expect(getCachedRecentOrders(query)).toBe(all);
});

test('a torn file is thrown away', async () => {
  // Parsing fails on the open string, and the catch in readFile removes the file.
  await files.writeText(fileOf(), '{"outletId":"');
  expect(await loadCachedRecentOrdersAsync(today())).toBeNull();
  expect(await files.exists(fileOf())).toBe(false);
});

test('every question has a key of its own', () => {
  // Unset fields keep their empty places, so a value cannot slip into its neighbour's position.
  expect(recentOrdersDiskKey({ outletId: 'o', limit: 200, window: 'settled' })).toBe('o|200|||||settled');
  expect(recentOrdersDiskKey({ outletId: 'o', from: 'a', customerId: 'ani' })).toBe('o||a|||||c:ani');
});

test('sales that come in while pages are read are listed once, and reading ends', async () => {
  const page = (ids: string[], more: Partial<RecentOrderPage> = {}): RecentOrderPage => ({
    orders: ids.map((id) => aRecentOrder({ id })),
    truncated: true,
    ...more,
  });
  const idsOf = async (pages: RecentOrderPage[], most = 10) => {
    // The mock has already recorded the current call here, so the first read gets page 0.
    const read = vi.fn(async () => pages[read.mock.calls.length - 1]!);
    const { orders, truncated } = await collectRecentPages(read, most);
    return [orders.map(({ id }) => id).join(''), truncated, read.mock.calls.flat()];
  };
  expect(await idsOf([page(['c', 'b'], { next_offset: 2 }), page(['b', 'a'])])).toEqual([
    'cba',
    false,
    [0, 2],
  ]);
  // Each page names another, so after three reads an offset is still open and truncated stays
  // true.
  const endless = Array.from({ length: 4 }, (_, at) => page([`${at}`], { next_offset: at + 1 }));
  expect(await idsOf(endless, 3)).toEqual(['012', true, [0, 1, 2]]);
});
