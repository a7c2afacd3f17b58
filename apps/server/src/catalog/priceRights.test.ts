import { afterAll, beforeAll, expect, test } from 'vitest';
import { decidedModeId, decidedModes } from '../core/rights.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
/** May edit the menu and not its prices. */
let manager: Client;
beforeAll(async () => {
  shop = await server.business();
  const [role, capability] = ['manager', 'menu.item.price_edit'];
  shop.db.insert(decidedModes, { id: decidedModeId(role, capability), role, capability, mode: 'deny' });
  manager = await shop.staff('manager');
});

async function aTea(more: object = {}) {
  const item = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 18_000, ...more };
  const { id } = (await shop.owner.post('/v1/items', item)).body.item;
  const path = `/v1/items/${id}`;
  return { id, path, read: async () => (await shop.owner.get(path)).body.item };
}
const sizes = (...prices: number[]) => ({
  sizes: prices.map((unit_price_minor, at) => ({ label: ['Reguler', 'Besar'][at], unit_price_minor })),
});
async function aGroup(itemPath: string) {
  const rule = { is_required: false, selection_min: 0, selection_max: 1 };
  const group = { name_localized: { 'id-ID': 'Susu' }, ...rule };
  const { id } = (await shop.owner.post('/v1/modifier-groups', group)).body;
  await shop.owner.post(`${itemPath}/modifier-groups`, { group_id: id });
  return id as string;
}
const option = (price_delta_minor: number) => ({ name_localized: { 'id-ID': 'Oat' }, price_delta_minor });

test('whoever may not change prices adds sizes and options that cost nothing more or less', async () => {
  const tea = await aTea();
  const options = `/v1/modifier-groups/${await aGroup(tea.path)}/modifiers`;
  expect((await manager.post(`${tea.path}/variants/generate`, sizes(18_000, 18_000))).status).toBe(200);
  expect((await tea.read()).variants).toMatchObject([
    { unit_price_minor: 18_000 },
    { unit_price_minor: 18_000 },
  ]);
  expect((await manager.post(options, option(0))).status).toBe(200);

  const other = await aTea();
  const [size] = (await other.read()).variants;
  const refused = [
    await manager.post(`${other.path}/variants/generate`, sizes(1_000, 2_000)),
    await manager.post(`${other.path}/variants`, { unit_price_minor: 1_000 }),
    await manager.post(options, option(-20_000)),
    await manager.post(options, { ...option(0), size_overrides: { [size.id]: -20_000 } }),
    await manager.patch(other.path, { wholesale_price_minor: 1_000 }),
    await manager.patch(other.path, { kind: 'weight' }),
  ];
  expect(refused.map(({ status }) => status)).toEqual(refused.map(() => 403));
  expect(await other.read()).toMatchObject({ kind: 'menu_item', variant_count: 1, unit_price_minor: 18_000 });
});

test('the history names who gave a size or an option its price', async () => {
  const tea = await aTea();
  const group = await aGroup(tea.path);
  await shop.owner.post(`${tea.path}/variants/generate`, sizes(18_000, 24_000));
  await shop.owner.post(`/v1/modifier-groups/${group}/modifiers`, option(5_000));
  const { entries } = (await shop.owner.get(`${tea.path}/audit`)).body;
  const user_name = shop.owner.user.display_name;
  expect(entries.slice(0, 2)).toMatchObject([
    { field: 'option_price', about: { name: 'Oat' }, from: 0, to: 5_000, user_name },
    { field: 'unit_price_minor', from: 18_000, to: 24_000, user_name },
  ]);
});
