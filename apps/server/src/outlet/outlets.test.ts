import { afterAll, beforeAll, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let path: string;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  path = `/v1/outlets/${shop.outlet.id}`;
});
afterAll(() => server.close());

const outlet = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0];

test('tells the rates of an outlet that has set none', async () => {
  expect(await outlet()).toMatchObject({ ppn_rate: '0.00', pb1_rate: '0.00', modules: [], uses_kds: false });
});

test('managers change the outlet, owners its taxes', async () => {
  const manager = await shop.staff('manager');
  const both = { table_first: true, pb1_rate: '10.00' };
  expect(await manager.patch(path, both)).toMatchObject({
    status: 403,
    body: { details: { capability: 'settings.tax.edit' } },
  });
  expect((await manager.patch(path, { table_first: true })).status).toBe(200);
  await shop.owner.patch(path, { pb1_rate: '10.00', tax_confirmed: true });
  expect(await outlet()).toMatchObject({ ...both, tax_confirmed_at: expect.any(String) });
  expect((await (await shop.staff('cashier')).patch(path, { name: 'X' })).status).toBe(403);
});

test('of two people who change one list at the same moment, both have their way', async () => {
  const change = (sales_platforms: string[], was: string[]) =>
    shop.owner.patch(path, { sales_platforms, was: { sales_platforms: was } });
  await shop.owner.patch(path, { sales_platforms: ['gofood'] });
  await Promise.all([change(['gofood', 'grabfood'], ['gofood']), change([], ['gofood'])]);
  expect((await outlet()).sales_platforms).toEqual(['grabfood']);
});

test('switches only modules that fit the kind of business', async () => {
  const turn = (module: string, enabled: boolean) => shop.owner.put(`${path}/modules/${module}`, { enabled });
  await turn('buku_menu', true);
  expect((await turn('mode_meja', true)).body.modules).toEqual(['buku_menu', 'mode_meja']);
  expect((await turn('buku_menu', false)).body.modules).toEqual(['mode_meja']);
  expect(await turn('titipan', true)).toMatchObject({ status: 422, body: { error: 'vertical_mismatch' } });
});

test('preorders wait for the tills that would take them for ordinary sales', async () => {
  const { owner, outlet } = await server.business({ outlet: { vertical: 'retail' } });
  const { device_id } = (await owner.post('/v1/devices/pair-self', {})).body;
  const turnOn = (version: string) =>
    owner.put(
      `/v1/outlets/${outlet.id}/modules/pre_order`,
      { enabled: true },
      { 'X-Till': `${device_id} 0 secret ${version}` },
    );
  expect(await turnOn('0.9.4')).toMatchObject({
    status: 409,
    body: { error: 'preorder_tills_outdated', devices: [{ device_id, app_version: '0.9.4' }] },
  });
  expect((await turnOn('1.0.0')).body.modules).toContain('pre_order');
});

test('stores nothing of a change with wrong fields, and names them', async () => {
  const before = await outlet();
  expect(await shop.owner.patch(path, { name: '', opens_at: '99:99', pb1_rate: '100.01' })).toMatchObject({
    status: 422,
    body: { error: 'outlet_invalid', fields: ['name', 'opens_at', 'pb1_rate'] },
  });
  expect((await shop.owner.patch(path, { name: ' ' })).body.error).toBe('outlet_name_required');
  expect((await shop.owner.patch(path, { name: 'x'.repeat(201) })).body.error).toBe('outlet_name_too_long');
  expect((await shop.owner.patch(path, {})).status).toBe(200);
  expect(await outlet()).toEqual(before);
});

test('says who changed the taxes, from what to what', async () => {
  await shop.owner.patch(path, { pb1_rate: '7.5', ppn_rate: '0.00' });
  await shop.owner.patch(path, { pb1_rate: '7.5' });
  expect(shop.db.list(auditEvents, { event_type: 'taxes_changed' }).at(-1)).toMatchObject({
    outlet_id: shop.outlet.id,
    actor_user_id: shop.owner.user.id,
    details: { after: { pb1_rate: '7.5' } },
  });
});

test('a kitchen is connected by a display of its own, or by a cook who works at a tablet', async () => {
  const { staff, device } = await server.business({ outlet: { uses_kds: true } });
  const [cook, cashier] = [await staff('kitchen'), await staff('cashier')];
  const tablet = device();
  const connected = async () => (await cashier.get('/v1/outlets')).body.outlets[0].kds_connected;
  const seen = [await connected()];
  for (const { user } of [cook, cashier]) {
    await tablet.post('/v1/auth/pin', { user_id: user.id, pin: '1234' });
    seen.push(await connected());
  }
  expect(seen).toEqual([false, true, false]);
});

test('an outlet that begins to charge PPN beside PB1 charges its meals only one of them', async () => {
  const { owner, outlet: cafe } = await server.business({ outlet: { pb1_rate: '10.00' } });
  const change = async (rates: object) => (await owner.patch(`/v1/outlets/${cafe.id}`, rates)).body;
  expect(await change({ ppn_rate: '11' })).toMatchObject({ pb1_spares_ppn: true });
  expect(await change({ ppn_rate: '12' })).toMatchObject({ pb1_spares_ppn: true });
  // Without PB1 nothing is spared any more.
  expect(await change({ pb1_rate: '0' })).toMatchObject({ pb1_spares_ppn: false });
});
