import type { Outlet } from '@meradin/wire/outlet/outlets';
import { aMenuItem } from '../till/menuItem.fixture';
import { pretendBrowser } from './parts/pretendBrowser';

const LINES = 200;

async function fillOrder() {
  await pretendBrowser();
  const [{ secureStore }, keys, pairing, outlets, maps, catalog, projection, add, store, totals] =
    await Promise.all([
      import('../platform/storage/secureStore'),
      import('../api/storage/keys'),
      import('../api/device/pairing'),
      import('../api/outlet/outlets'),
      import('../catalog/catalogMaps'),
      import('../catalog/catalogStore'),
      import('../catalog/projectCatalog'),
      import('../cart/addItem'),
      import('../cart/cartStore'),
      import('../cart/useTotals'),
    ]);
  const paired = { deviceId: 'till', tenantId: 'shop', outletId: 'outlet', token: '' };
  await secureStore.set(keys.DEVICE_PAIRING_KEY, JSON.stringify(paired));
  await pairing.loadPairing();
  const taxes = { pb1_rate: '10.00', default_service_charge_pct: '5.00' };
  await outlets.saveCachedOutlets([{ id: 'outlet', name: 'Tebet', vertical: 'fnb', ...taxes } as Outlet]);
  const items = Array.from({ length: LINES + 1 }, (_, at) => aMenuItem(`Kopi ${at}`, 18_000 + at));
  const data = projection.projectCatalog(maps.buildCatalogMaps(items, []), 'id-ID');
  catalog.catalogLoad.set({ status: 'ok', data });
  const last = items.pop()!;
  for (const item of items) add.addItem(item, {});
  const full = store.getCart();
  return () => {
    store.changeCart(() => full);
    add.addItem(last, {});
    return totals.getTotals();
  };
}

let addOne: Awaited<ReturnType<typeof fillOrder>>;

/** Without what it takes to draw it. */
export const benches = [
  {
    name: `order: one more line on top of ${LINES}, with its totals`,
    limitMs: 4,
    setup: async () => {
      addOne = await fillOrder();
    },
    run: () => void addOne(),
  },
];
