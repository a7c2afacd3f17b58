import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let path = '';
beforeAll(async () => {
  shop = await server.business();
  const item = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 15_000 };
  path = `/v1/items/${(await shop.owner.post('/v1/items', item)).body.item.id}`;
});

const aGroup = (name: string, more: object = {}) =>
  shop.owner.post('/v1/modifier-groups', {
    name_localized: { 'id-ID': name },
    is_required: false,
    selection_min: 0,
    selection_max: 1,
    ...more,
  });
const offered = async () =>
  (await shop.owner.get(path)).body.item.modifier_groups.map((group: ModifierGroup) => {
    return group.name_localized['id-ID'];
  });

test('an item has its groups in an order of its own, and new ones at the end', async () => {
  const ids: string[] = [];
  for (const name of ['Gula', 'Es', 'Topping']) ids.push((await aGroup(name)).body.id);
  const attach = (group_id?: string) => shop.owner.post(`${path}/modifier-groups`, { group_id });
  await attach(ids[2]);
  await attach(ids[0]);
  await attach(ids[0]);
  expect(await offered()).toEqual(['Topping', 'Gula']);
  await shop.owner.put(`${path}/modifier-groups`, { group_ids: [ids[0], ids[2]] });
  await attach(ids[1]);
  expect(await offered()).toEqual(['Gula', 'Topping', 'Es']);
});

test('a dearer option stands in the history of each item that offers it', async () => {
  const group_id = (await aGroup('Susu')).body.id;
  await shop.owner.post(`${path}/modifier-groups`, { group_id });
  const oat = { name_localized: { 'id-ID': 'Oat' }, price_delta_minor: 5_000 };
  const { id } = (await shop.owner.post(`/v1/modifier-groups/${group_id}/modifiers`, oat)).body;
  await shop.owner.patch(`/v1/modifiers/${id}`, { price_delta_minor: 7_000 });
  const [latest] = (await shop.owner.get(`${path}/audit`)).body.entries;
  expect(latest).toMatchObject({ field: 'option_price', about: { name: 'Oat' }, from: 5_000, to: 7_000 });
});

test('no group asks for more than may be chosen', async () => {
  expect((await aGroup('Saus', { selection_min: 3 })).body.error).toBe('selection_range');
  const { id } = (await aGroup('Saus', { selection_min: 2, selection_max: 3 })).body;
  const narrowed = await shop.owner.patch(`/v1/modifier-groups/${id}`, { selection_max: 1 });
  expect(narrowed.body.error).toBe('selection_range');
  const { modifier_groups } = (await shop.owner.get('/v1/modifier-groups')).body;
  expect(modifier_groups.find((group: ModifierGroup) => group.id === id).selection_max).toBe(3);
});
