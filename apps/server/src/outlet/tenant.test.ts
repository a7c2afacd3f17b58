/*
 * Checks over HTTP what a change to the tenant does: who may send which field, which names are
 * refused or tidied, and what becomes of existing prices when the tax default turns. Each test
 * makes a business of its own on one shared server, so their settings do not mix.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { rentalCategories } from '../rental/configRows.ts';
import { rentOut } from '../rental/hall.fixture.ts';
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
  // The same manager just got through with receipt_config, so the refusal hangs on the field that
  // was sent, and it names the capability that field needs.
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
  // Added after the switch, this item follows the new default. The rules then read true (kept from
  // before), false (its own override) and false (the new default).
  ids.push(await add());
  expect(await rules()).toEqual([true, false, false]);
  // The owner wants them all alike after all.
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false, keeps_items: false });
  // Only the first item changes here: it loses the rule it had kept and falls back to the default
  // of false.
  expect(await rules()).toEqual([false, false, false]);
});

test('owners name the business for customers and for the tax office', async () => {
  const { owner, ...shop } = await server.business();
  const code = async (change: object) => (await owner.patch('/v1/tenant', change)).body.error;
  expect(await code({ display_name: ' ' })).toBe('tenant_name_required');
  expect(await code({ display_name: 'hendra@kopi.test' })).toBe('business_name_is_email');
  expect(await code({ legal_name: '' })).toBe('legal_name_required');
  expect(await code({ npwp: '12' })).toBe('npwp_invalid');
  // The first test shows that a manager holds the capability which legal_name needs, so this
  // refusal comes from the separate check on the owner's role.
  expect(await (await shop.staff('manager')).patch('/v1/tenant', { legal_name: 'PT Lain' })).toMatchObject({
    status: 403,
    body: { error: 'legal_name_owner_only' },
  });
  await owner.patch('/v1/tenant', { legal_name: ' PT Serambi Rasa ', npwp: '01.234.567.8-901.000' });
  expect((await owner.get('/v1/tenant')).body).toMatchObject({
    legal_name: 'PT Serambi Rasa',
    npwp: '012345678901000',
  });
});

test('prices of hours keep the rule of before as well', async () => {
  const shop = await server.business({ outlet: { pb1_rate: '10.00' } });
  const { category } = rentOut(shop.db, shop.outlet.id, []);
  // 'tenant' lets the category follow the default of the business, so there is a rule for the
  // first call to pin.
  shop.db.update(rentalCategories, category.id, { prices_include_tax: 'tenant' });
  const rule = async (keeps_items: boolean) => {
    await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false, keeps_items });
    return (await shop.owner.get('/v1/rental/config')).body.categories[0].prices_include_tax;
  };
  // The two calls run one after the other: the first pins the rule of before as 'include', the
  // second puts the category back to following the business.
  expect([await rule(true), await rule(false)]).toEqual(['include', 'tenant']);
});
