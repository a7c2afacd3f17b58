import { ALL_OUTLET_CHANNELS } from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { noteServerClock } from '../api/http/serverClock';
import { buildCatalogMaps } from './catalogMaps';
import { GRADIENTS, gradientOf } from './gradients';
import { projectCatalog } from './projectCatalog';
import { reuseStableProjection } from './stableProjection';

let made = 0;
const anItem = (more: Partial<CatalogItem> = {}): CatalogItem => ({
  id: `item-${++made}`,
  name_localized: { 'id-ID': 'Teh', 'en-US': 'Tea' },
  kind: 'menu_item',
  unit_price_minor: 9_000,
  is_sellable: true,
  is_inventory_tracked: false,
  channel_prices: [],
  qty_price_tiers: [],
  updated_at: '',
  ...more,
});
const category = (id: string, name: string, display_order: number, archived_at?: string) => ({
  id,
  name_localized: { 'id-ID': name },
  display_order,
  archived_at,
});
const project = (items: CatalogItem[], categories = [category('food', 'Makanan', 1)], locale = 'id-ID') =>
  projectCatalog(buildCatalogMaps(items, categories), locale);

const never = Array.from({ length: 7 }, () => Array<boolean>(8).fill(false));
const tomorrow = new Date(Date.now() + 86_400_000).toISOString();

test('shows what is sold now, and what is sold out as such', () => {
  const view = project([
    anItem({ id: 'tea' }),
    anItem({ id: 'gone', temp_out_until: tomorrow, temp_out_reason: ' Habis ' }),
    anItem({ id: 'back', temp_out_until: '2020-01-01T00:00:00.000Z' }),
    anItem({ availability_schedule: never }),
    anItem({ archived_at: '2020-01-01T00:00:00.000Z' }),
    anItem({ is_sellable: false }),
  ]);
  expect(view.products.map(({ id, tempOutReason }) => [id, tempOutReason])).toEqual([
    ['tea', undefined],
    ['gone', 'Habis'],
    ['back', undefined],
  ]);
  // Bills may still name what isn't sold.
  expect([view.itemsById.size, view.knownItemsById.size]).toEqual([4, 6]);
});

test('has a chip for each category in its order, and one for the rest', () => {
  const categories = [
    category('cake', 'Kue', 2),
    category('old', 'Lama', 0, tomorrow),
    category('tea', 'Teh', 1),
  ];
  const view = project(
    [anItem({ id: 'a', category_id: 'cake' }), anItem({ id: 'b', category_id: 'old' })],
    categories,
  );
  expect(view.cats).toEqual(['Semua', 'Teh', 'Kue', 'Lainnya']);
  expect([...view.categoryById]).toEqual([
    ['a', 'Kue'],
    ['b', 'Lainnya'],
  ]);
  expect(project([], categories).cats).toEqual(['Semua', 'Teh', 'Kue']);
});

test('has no chip for a category that only other outlets sell, and keeps that of the breakfast', () => {
  const names = ['Sabun', 'Minuman', 'Sarapan', 'Baru'];
  const categories = names.map((name, at) => category(name, name, at));
  const outlet_channels = ALL_OUTLET_CHANNELS.map((channel) => ({
    outlet_id: 'warung',
    channel,
    is_active: false,
  }));
  const items = [
    anItem({ category_id: 'Sabun', outlet_channels }),
    anItem({ category_id: 'Minuman', outlet_channels }),
    anItem({ category_id: 'Minuman' }),
    anItem({ category_id: 'Sarapan', outlet_channels }),
    anItem({ category_id: 'Sarapan', availability_schedule: never }),
  ];
  const at = (outletId: string) =>
    projectCatalog(buildCatalogMaps(items, categories), 'id-ID', { outletId }).cats;
  expect(at('warung')).toEqual(['Semua', 'Minuman', 'Sarapan', 'Baru']);
  expect(at('toko')).toEqual(['Semua', ...names]);
});

test('speaks the language of the till, and is found in all of them', () => {
  const items = [anItem({ tags: ['Hangat'] })];
  const [english] = project(items, [], 'en-US').products;
  expect([english?.name, english?.searchText]).toEqual(['Tea', 'teh tea\nhangat']);
  expect(project(items, [], 'id-ID').products[0]?.name).toBe('Teh');
});

test('leaves out what says nothing', () => {
  const [plain, full] = project([
    anItem({ sku: ' ', halal_status: 'unspecified', min_order_qty: 1, weight_step_qty: '50' }),
    anItem({ kind: 'weight', weight_step_qty: '0.5', image_url: ' /a ', image_ground: ['#111', '#222'] }),
  ]).products;
  expect(Object.keys(plain ?? {})).toHaveLength(8);
  expect(full).toMatchObject({ weightStepQty: 0.5, imageUrl: '/a', a: '#111', b: '#222' });
  expect(['', 'a', 'item-1'].map((id) => GRADIENTS.indexOf(gradientOf(id) as never))).toEqual([0, 1, 1]);
});

test('what has not changed stays the same object', () => {
  const [tea, coffee] = [anItem(), anItem()];
  const ok = (items: CatalogItem[]) => ({ status: 'ok', data: project(items) }) as const;
  const before = ok([tea, coffee]);
  const after = reuseStableProjection(before, ok([{ ...coffee }, { ...tea, unit_price_minor: 1 }]));
  if (after.status !== 'ok') throw new Error();
  expect(after.data.products[0]).toBe(before.data.products[1]);
  expect(after.data.products[1]).toMatchObject({ id: tea.id, price: 1 });
  expect(after.data.cats).toBe(before.data.cats);
  const same = reuseStableProjection(before, ok([{ ...tea }, { ...coffee }]));
  expect(same).toMatchObject({ data: { products: before.data.products } });
  expect(same.status === 'ok' && same.data.products === before.data.products).toBe(true);
});

test('a device with a wrong clock sells what the others do', () => {
  const serverSays = (at: number) =>
    noteServerClock({ headers: new Headers({ 'X-Server-Time': new Date(at).toISOString() }) });
  serverSays(Date.now() + 2 * 86_400_000);
  expect(project([anItem({ temp_out_until: tomorrow })]).products[0]?.tempOutUntil).toBeUndefined();
  serverSays(Date.now());
});
