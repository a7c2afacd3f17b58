import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('managers write receipts, owners say whether prices hold the tax', async () => {
  const shop = await server.business();
  const manager = await shop.staff('manager');
  expect((await manager.patch('/v1/tenant', { receipt_config: { title_line: 'Enak' } })).status).toBe(200);
  expect(await manager.patch('/v1/tenant', { item_tax_inclusive_default: false })).toMatchObject({
    status: 403,
    body: { details: { capability: 'settings.tax.edit' } },
  });
  const { body } = await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false });
  expect(body.item_tax_inclusive_default).toBe(false);
});

test('items keep the rule of before, but for those with one of their own', async () => {
  const shop = await server.business({ outlet: { pb1_rate: '10.00' } });
  const add = async (more = {}) =>
    (
      await shop.owner.post('/v1/items', {
        kind: 'menu_item',
        name_localized: { 'id-ID': crypto.randomUUID() },
        unit_price_minor: 22_000,
        ...more,
      })
    ).body.item.id;
  const ids = [await add(), await add({ tax_inclusive_override: false })];
  const rules = () =>
    Promise.all(ids.map(async (id) => (await shop.owner.get(`/v1/items/${id}`)).body.item.tax_inclusive));
  const change = { item_tax_inclusive_default: false, keeps_items: true };
  await shop.owner.patch('/v1/tenant', change);
  // The answer was lost.
  await shop.owner.patch('/v1/tenant', change);
  ids.push(await add());
  expect(await rules()).toEqual([true, false, false]);
  // The owner wants them all alike after all.
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false, keeps_items: false });
  expect(await rules()).toEqual([false, false, false]);
});
