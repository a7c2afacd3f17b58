import { DatabaseSync } from '@photostructure/sqlite';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { devices } from '../core/identity.ts';
import { anOrder } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

test('the guest sees the order while it is taken, then the code to pay, and nothing of other outlets', async () => {
  const [shop, other] = [await server.business(), await server.business()];
  const [display, elsewhere] = [shop.device('cfd'), other.device('cfd')];
  const outlet_id = shop.outlet.id;
  const push = (body: object) => shop.owner.post('/v1/cfd/cart', { outlet_id, ...body });
  const seen = async (device = display) => (await device.get('/v1/cfd/screen')).body;
  const cart = {
    lines: [{ name: 'Latte', qty: '1', amount: 28_000 }],
    subtotal: 28_000,
    discount: 0,
    tax: 0,
    total: 28_000,
  };
  await push(cart);
  expect((await seen()).cart).toEqual(cart);
  expect((await seen(elsewhere)).cart).toBeUndefined();

  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }];
  await shop.owner.patch(`/v1/outlets/${outlet_id}/payment-methods`, { methods });
  const { body: bill } = await shop.owner.post('/v1/orders', anOrder(outlet_id));
  await shop.owner.post('/v1/payments/midtrans/qris/charge', { order_id: bill.order_id, amount: 28_000 });
  await push({ order_id: bill.order_id, seq: 2 });
  expect((await seen()).code).toMatchObject({
    amount: 28_000,
    svg: expect.stringContaining('<svg'),
    is_trial: true,
  });
  await push({ order_id: bill.order_id, seq: 3, clear: true });
  // It was sent before the one above, and comes late.
  await push({ order_id: bill.order_id, seq: 2 });
  expect((await seen()).code).toBeUndefined();

  // Two tills and one display: the guest who came last, if only by less than a millisecond, until that till is done.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  const [left, right] = [shop.device(), shop.device()].map(({ deviceId }) => ({ device_id: deviceId }));
  await push({ ...cart, clear: true });
  await push({ ...cart, ...left });
  await push({ ...cart, total: 5_000, ...right });
  await push({ ...cart, ...left });
  expect((await seen()).cart.total).toBe(5_000);
  await push({ clear: true, ...right });
  expect((await seen()).cart.total).toBe(28_000);
  // Paid: thanks and the change stay for a moment, and nothing of what was bought.
  await push({ thanks: { change: 43_000 }, ...left });
  await push({ clear: true, ...left });
  expect(await seen()).toEqual({ business: expect.any(String), thanks: { change: 43_000 } });
  await push({ ...cart, ...left });
  await push({ clear: true, ...left });
  expect(await seen()).toEqual({ business: expect.any(String) });
});

test('a display of before the update stands beside the only counter of its outlet, if there is one', () => {
  const sql = new DatabaseSync(':memory:');
  sql.exec(`CREATE TABLE devices (tenant_id, id, outlet_id, device_kind, form_factor, removed_at, beside_id);
    INSERT INTO devices (tenant_id, outlet_id, device_kind, id, form_factor, removed_at) VALUES
      ('a', 'one', 'cfd', 'display', NULL, NULL), ('a', 'one', 'cashier', 'counter', 'tablet', NULL),
      ('a', 'one', 'cashier', 'waiter', 'phone', NULL), ('a', 'one', 'cashier', 'old', 'tablet', '2026-12-01'),
      ('b', 'one', 'cashier', 'stranger', 'tablet', NULL),
      ('a', 'two', 'cfd', 'shared', NULL, NULL), ('a', 'two', 'cashier', 'left', NULL, NULL),
      ('a', 'two', 'cashier', 'right', 'tablet', NULL), ('a', 'none', 'cfd', 'alone', NULL, NULL)`);
  sql.exec(devices.options.steps!['a display stands beside the only counter of its outlet']!);
  const besides = sql
    .prepare(`SELECT id, beside_id FROM devices WHERE device_kind = 'cfd' ORDER BY id`)
    .all();
  expect(besides.map(({ id, beside_id }) => [id, beside_id])).toEqual([
    ['alone', null],
    ['display', 'counter'],
    ['shared', null],
  ]);
});

test('the list says which display shows the guests of several counters', async () => {
  const shop = await server.business();
  const display = shop.device('cfd');
  const counters = [shop.device(), shop.device()];
  const listed = async () => {
    const { body } = await shop.owner.get(`/v1/devices?outlet_id=${shop.outlet.id}`);
    return body.devices.find(({ device_kind }: { device_kind: string }) => device_kind === 'cfd');
  };
  expect(await listed()).toMatchObject({ shows_all_tills: true });
  const broken = shop.device().deviceId;
  shop.db.update(devices, display.deviceId, { beside_id: broken });
  expect(await listed()).not.toHaveProperty('shows_all_tills');
  shop.db.update(devices, broken, { removed_at: new Date().toISOString() });
  expect(await listed()).toMatchObject({ shows_all_tills: true });
  shop.db.update(devices, counters[0]!.deviceId, { form_factor: 'phone' });
  expect(await listed()).toMatchObject({ shows_all_tills: false });
});
