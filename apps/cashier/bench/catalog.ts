import type { CatalogItem, CatalogItemList } from '@meradin/wire/catalog/items';
import { pretendBrowser } from './parts/pretendBrowser';

const ITEMS = 20_000;
const CATEGORIES = 40;

const idOf = (kind: string, number: number) => `${kind}-0000-4000-8000-${`${number}`.padStart(12, '0')}`;

const anItem = (number: number, price = 18_000): CatalogItem => {
  const id = idOf('11111111', number);
  const size = { id: idOf('22222222', number), item_id: id, unit_price_minor: price, sku: `KSG-${number}` };
  return {
    id,
    name_localized: { 'id-ID': `Kopi susu gula aren ${number}`, 'en-US': `Palm sugar latte ${number}` },
    kind: 'good',
    category_id: idOf('33333333', number % CATEGORIES),
    unit_price_minor: price,
    barcode: `89912${`${number}`.padStart(8, '0')}`,
    is_sellable: true,
    is_inventory_tracked: true,
    tax_inclusive: true,
    apply_ppn: true,
    apply_pb1: false,
    apply_ppn_bm: false,
    apply_service_charge: false,
    revenue_class_resolved: 'goods',
    sole_variant_id: size.id,
    variant_count: 1,
    variants: [size],
    modifier_groups: [],
    channel_prices: [],
    qty_price_tiers: [],
    updated_at: '2027-01-01T00:00:00.000Z',
  };
};

/** A server that has another price for ten items whenever it is asked. */
let asked = 0;
function answer(path: string): object {
  if (path.startsWith('/v1/categories')) {
    const categories = Array.from({ length: CATEGORIES }, (_, order) => ({
      id: idOf('33333333', order),
      name_localized: { 'id-ID': `Rak ${order}` },
      display_order: order,
    }));
    return { categories };
  }
  const is_partial = path.includes('changed_since');
  const price = 18_000 + ++asked;
  const items = Array.from({ length: is_partial ? 10 : ITEMS }, (_, number) => anItem(number * 7, price));
  return { items, is_partial, cursor: `${asked}`, total: ITEMS } satisfies CatalogItemList;
}

async function startTill() {
  process.env.EXPO_PUBLIC_API_URL = 'http://localhost';
  await pretendBrowser();
  globalThis.fetch = async (url) => {
    const path = `${url}`.replace('http://localhost', '');
    return Response.json(answer(path), { headers: { 'X-Request-ID': 'bench' } });
  };
  const [storage, keys, secure, pairing, wipe, items, store, tokens] = await Promise.all([
    import('../api/storage/fastStorage'),
    import('../api/storage/keys'),
    import('../platform/storage/secureStore'),
    import('../api/device/pairing'),
    import('../api/cache/cacheWipe'),
    import('../api/catalog/items'),
    import('../catalog/catalogStore'),
    import('../api/http/tokens'),
  ]);
  tokens.setSessionToken('bench');
  await storage.hydrateFastStorage();
  const paired = { deviceId: 'till', tenantId: 'shop', outletId: 'outlet', token: '' };
  await secure.secureStore.set(keys.DEVICE_PAIRING_KEY, JSON.stringify(paired));
  await pairing.loadPairing();
  await store.refreshCatalog();
  return { ...storage, ...wipe, ...items, ...store, catalogKey: keys.CATALOG_KEY };
}

let till: Awaited<ReturnType<typeof startTill>>;
async function setup() {
  till ??= await startTill();
}

/** From the text on the disk to tiles that can be tapped. */
async function start(): Promise<number> {
  const text = till.getStringSync(till.catalogKey) ?? '';
  await till.wipeCaches();
  till.setStringSync(till.catalogKey, text);
  const begun = performance.now();
  await till.showStoredCatalog();
  if (till.catalogLoad.get().status !== 'ok') throw new Error('Nothing to sell');
  return performance.now() - begun;
}

/** The longest time for which the till could not have drawn. */
async function refresh(): Promise<number> {
  let longest = 0;
  let last = performance.now();
  const look = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  };
  const watch = setInterval(look);
  till.invalidateItemsCache();
  await till.refreshCatalog();
  look();
  clearInterval(watch);
  return longest;
}

export const benches = [
  { name: 'catalog: 20,000 items ready to sell after a start', limitMs: 1_000, setup, run: start },
  { name: 'catalog: longest pause while ten of 20,000 change', limitMs: 16, setup, run: refresh },
];
