import type { SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('a picked menu is made once, with its categories and options', async () => {
  const { owner } = await server.business();
  const spicy = { key: 'g1', name_id: 'Tingkat Pedas', required: true, selection_min: 1, selection_max: 1 };
  const pick: SeedMenuRequest = {
    business_type: 'restoran_indonesia',
    vertical: 'fnb',
    modifier_groups: [{ ...spicy, options: [{ name_id: 'Pedas', price_delta: 0 }] }],
    items: [
      { name_id: 'Nasi Goreng', price_minor: 25_000, category: 'Nasi', modifier_group_keys: ['g1', 'g1'] },
      { name_id: 'Mie Goreng', price_minor: 24_000, category: 'Mie', modifier_group_keys: ['g1'] },
    ],
  };
  const first = await owner.post('/v1/onboarding/seed-menu', pick);
  expect(first.body).toEqual({ created_count: 2, skipped_count: 0 });
  const more = { name_id: 'Nasi Uduk', price_minor: 18_000, category: 'nasi', modifier_group_keys: ['g1'] };
  const again = await owner.post('/v1/onboarding/seed-menu', { ...pick, items: [...pick.items, more] });
  expect(again.body).toEqual({ created_count: 1, skipped_count: 2 });

  const { items } = (await owner.get('/v1/items')).body;
  const [groups, categories] = [new Set(), new Set()];
  for (const item of items) {
    groups.add(item.modifier_groups[0].id);
    categories.add(item.category_id);
  }
  expect([items.length, groups.size, categories.size]).toEqual([3, 1, 2]);
});

test('shops get no menu of a restaurant', async () => {
  const { owner } = await server.business();
  const pick = { business_type: 'retail', vertical: 'retail', modifier_groups: [], items: [] };
  expect((await owner.post('/v1/onboarding/seed-menu', pick)).body.error).toBe('vertical_mismatch');
});

test.each([
  ['fnb', 'menu_item'],
  ['retail', 'good'],
  ['service', 'service'],
] as const)('what a business of the kind %s picks is a %s', async (vertical, kind) => {
  const { owner } = await server.business({ outlet: { vertical } });
  const items = [{ name_id: 'Cuci', price_minor: 8_000 }];
  await owner.post('/v1/onboarding/seed-menu', { business_type: 'x', vertical, modifier_groups: [], items });
  expect((await owner.get('/v1/items')).body.items).toMatchObject([{ kind }]);
});

const seed = (vertical: string, ...items: object[]) => ({
  business_type: 'x',
  vertical,
  modifier_groups: [],
  items,
});

test('what is weighed costs its price for that much, and sizes, drinks and their marks are kept', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail' } });
  const items = [
    { name_id: 'Keripik', price_minor: 7_000, unit: '100g' },
    { name_id: 'Telur', price_minor: 28_000, unit: 'kg', track_stock: false },
    { name_id: 'Bir', price_minor: 40_000, halal_status: 'contains_non_halal', contains_alcohol: true },
    {
      name_id: 'Kaos',
      price_minor: 90_000,
      variants: [
        { name_id: 'M', price_minor: 90_000 },
        { name_id: 'XL', price_minor: 99_000 },
      ],
    },
  ];
  await shop.owner.post('/v1/onboarding/seed-menu', seed('retail', ...items));
  const made = (await shop.owner.get('/v1/items')).body.items;
  expect(made).toMatchObject([
    { kind: 'weight', weight_unit_label: 'gram', unit_price_minor: 70, is_inventory_tracked: true },
    { kind: 'weight', weight_unit_label: 'kg', unit_price_minor: 28_000, is_inventory_tracked: false },
    { kind: 'good', halal_status: 'contains_non_halal', contains_alcohol: true },
    { variants: [{ unit_price_minor: 90_000 }, { unit_price_minor: 99_000 }] },
  ]);
});

test('a package is sold with its sessions, or not at all', async () => {
  const { owner } = await server.business({ outlet: { vertical: 'service' } });
  const cut = { name_id: 'Potong Rambut', price_minor: 50_000, duration_minutes: 30 };
  const five = (sessions: number) => ({
    name_id: 'Paket 5x',
    price_minor: 200_000,
    kind: 'paket',
    paket: { contents: [{ name_id: 'potong rambut', sessions }] },
  });
  const code = async (...items: object[]) =>
    (await owner.post('/v1/onboarding/seed-menu', seed('service', ...items))).body.error;
  expect(await code(five(5))).toBe('starter_item_missing');
  expect(await code(cut, five(0))).toBe('item_invalid');
  expect((await owner.get('/v1/items')).body.items).toEqual([]);
  expect(await code(cut, five(5))).toBeUndefined();
  expect((await owner.get('/v1/items')).body.items).toMatchObject([
    { kind: 'service', duration_minutes: 30 },
    { kind: 'paket', paket: { contents: [{ sessions: 5, normal_price_minor: 50_000 }] } },
  ]);
});

test.each([0, 100.5])(
  'nothing is made at a price of %s, nor by somebody who may not',
  async (price_minor) => {
    const shop = await server.business();
    const request = seed('fnb', { name_id: 'Teh', price_minor: 5_000 }, { name_id: 'Kopi', price_minor });
    expect((await shop.owner.post('/v1/onboarding/seed-menu', request)).status).toBe(400);
    const cashier = await shop.staff('cashier');
    const good = seed('fnb', { name_id: 'Teh', price_minor: 5_000 });
    expect((await cashier.post('/v1/onboarding/seed-menu', good)).status).toBe(403);
    expect((await shop.owner.get('/v1/items')).body.items).toEqual([]);
  },
);

test('whoever begins a course is asked for the fee that a list brings, unless the owner has decided on another', async () => {
  const { owner, outlet } = await server.business({ outlet: { vertical: 'service' } });
  const path = `/v1/outlets/${outlet.id}/member-settings`;
  const asked = async () => (await owner.get(path)).body;
  const bring = async (name_id: string) => {
    const fee = { name_id, price_minor: 100_000, is_registration_fee: true };
    await owner.post('/v1/onboarding/seed-menu', seed('service', fee));
    return (await asked()).kursus_registration_item_id;
  };
  const first = await bring('Pendaftaran');
  expect((await owner.get('/v1/items')).body.items).toMatchObject([{ id: first }]);
  expect(await bring('Uang Pangkal')).toBe(first);
  const { version } = await asked();
  await owner.patch(path, { expected_version: version, kursus_registration_item_id: '' });
  expect(await bring('Pendaftaran')).toBe('');
});
