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
