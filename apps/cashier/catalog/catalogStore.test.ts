import type { TestBusiness } from '@meradin/server/testing';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { changeItem, items } from '../../server/src/catalog/itemRows';
import { addMenu } from '../../server/src/sample/menu';
import { invalidateItemsCache } from '../api/catalog/items';
import { clearAllCaches } from '../api/clearCaches';
import { noteServerClock } from '../api/http/serverClock';
import { getStringSync, setStringSync } from '../api/storage/fastStorage';
import { CATALOG_KEY } from '../api/storage/keys';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { cutConnection, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { startTillServer } from '../testing/startTillServer';
import {
  catalogLoad,
  followCatalog,
  refreshCatalog,
  showFirstTiles,
  whenCatalogIsRead,
} from './catalogStore';
import { FIRST_TILES_KEY, keepFirstTiles, loadFirstTiles } from './firstTiles';
import { clearCachedCatalog } from './snapshot';
import { getCatalog } from './useCatalog';
import { itemWritten } from './visibilitySignal';

const server = await startTillServer();

let shop: TestBusiness;
let end: () => void;
async function openMenu() {
  ({ shop } = await openShop(server));
  addMenu({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  end = followCatalog();
  await vi.waitFor(() => expect(getCatalog().products).toHaveLength(17));
}
beforeEach(openMenu);
afterEach(async () => {
  end();
  await clearAllCaches();
});

const product = (name: string) => getCatalog().products.find((each) => each.name === name)!;
const change = async (name: string, to: Parameters<typeof changeItem>[2]) => {
  changeItem(shop.db, product(name).id, to);
  invalidateItemsCache();
  await refreshCatalog();
};

test('a changed price reaches the grid, and redraws only its own tile', async () => {
  const [before, latte] = [product('Cappuccino'), product('Kafe Latte')];
  await change('Kafe Latte', { unit_price_minor: 33_000 });
  expect([latte.price, product('Kafe Latte').price]).toEqual([32_000, 33_000]);
  expect(product('Cappuccino')).toBe(before);
});

test('a price that another till has changed shows at once', async () => {
  changeItem(shop.db, product('Kafe Latte').id, { unit_price_minor: 33_000 });
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  await vi.waitFor(() => expect(product('Kafe Latte').price).toBe(33_000));
});

test('so does one that was changed while nobody looked at the menu', async () => {
  end();
  changeItem(shop.db, product('Kafe Latte').id, { unit_price_minor: 33_000 });
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  end = followCatalog();
  await vi.waitFor(() => expect(product('Kafe Latte').price).toBe(33_000));
});

test('the next start shows its tiles at once, and sells without the server at the latest prices', async () => {
  await change('Kafe Latte', { unit_price_minor: 33_000 });
  const cocoa = product('Es Cokelat').id;
  await change('Es Cokelat', { archived_at: new Date().toISOString() });
  keepFirstTiles(getCatalog().products, getCatalog());
  const keys = [CATALOG_KEY, `${CATALOG_KEY}.changes`, FIRST_TILES_KEY];
  const kept = keys.map((key) => [key, getStringSync(key)!] as const);
  end();
  await clearAllCaches();
  for (const [key, text] of kept) setStringSync(key, text);

  const reconnect = cutConnection(server);
  showFirstTiles();
  expect(catalogLoad.get()).toMatchObject({ first: { hasPhotos: true, products: { length: 16 } } });
  // Nobody else takes a part for the whole, and a tap waits for what is sold now.
  expect(getCatalog().products).toEqual([]);
  const charged: number[] = [];
  whenCatalogIsRead(() => charged.push(product('Kafe Latte').price));
  expect(charged).toEqual([]);

  end = followCatalog();
  await vi.waitFor(() =>
    expect(getCatalog()).toMatchObject({
      status: 'ok',
      stale: true,
      cats: ['Semua', 'Kopi', 'Non-Kopi', 'Roti', 'Kue'],
    }),
  );
  expect(charged).toEqual([33_000]);
  expect([getCatalog().products.length, product('Kafe Latte').price]).toEqual([16, 33_000]);
  // A bill may still name it.
  expect(getCatalog().knownItemsById.has(cocoa)).toBe(true);

  reconnect();
  await vi.waitFor(refreshCatalog);
  expect(getCatalog().stale).toBeUndefined();
});

test('a start shows no tiles of a former price or of another hour', async () => {
  const keep = () => keepFirstTiles(getCatalog().products, getCatalog());
  keep();
  expect(loadFirstTiles()).toBeDefined();
  await change('Kafe Latte', { unit_price_minor: 33_000 });
  expect(loadFirstTiles()).toBeUndefined();

  const mornings = Array.from({ length: 7 }, () => [true, ...Array<boolean>(7).fill(false)]);
  await change('Kafe Latte', { availability_schedule: mornings });
  const serverSays = (time: string) =>
    noteServerClock({ headers: new Headers({ 'X-Server-Time': new Date(time).toISOString() }) });
  vi.useFakeTimers({ toFake: ['Date'] });
  serverSays('2026-03-02T07:30+07:00');
  keep();
  expect(loadFirstTiles()).toBeDefined();
  serverSays('2026-03-02T09:30+07:00');
  expect(loadFirstTiles()).toBeUndefined();
  vi.useRealTimers();
  serverSays(new Date().toISOString());
});

test('an item that is deleted for good leaves every till', async () => {
  shop.db.remove(items, product('Kafe Latte').id);
  itemWritten();
  await vi.waitFor(() => expect(getCatalog().products).toHaveLength(16));
});

test('nothing of one business shows in another', async () => {
  end();
  const other = await openShop(server);
  end = followCatalog();
  expect(getCatalog().products).toEqual([]);
  await vi.waitFor(() => expect(getCatalog().status).toBe('ok'));
  expect([getCatalog().items, other.shop.db.list(items)]).toEqual([[], []]);
  clearCachedCatalog();
});

test('whoever takes over sees at once what items cost, if they may', async () => {
  const enter = async (role: 'cashier' | 'manager') => {
    const { id } = (await shop.staff(role)).user;
    await signInWith({ id, userId: id, name: role, outletId: shop.outlet.id }, '1234');
  };
  await enter('cashier');
  await change('Kafe Latte', { unit_cost_minor: 9_000 });
  const costOf = () => getCatalog().itemsById.get(product('Kafe Latte').id)?.unit_cost_minor;
  expect(costOf()).toBeUndefined();
  await enter('manager');
  await refreshCatalog();
  expect(costOf()).toBe(9_000);
});
