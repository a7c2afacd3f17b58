import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let outlet: string;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  outlet = `/v1/outlets/${shop.outlet.id}`;
});
afterAll(() => server.close());

test('an outlet begins with the usual methods and changes them as a whole', async () => {
  const path = `${outlet}/payment-methods`;
  const save = (methods: object[]) => shop.owner.patch(path, { methods });
  expect((await shop.owner.get(path)).body.methods).toEqual(DEFAULT_PAYMENT_METHODS);

  const cash = { method: 'cash', enabled: true, display_order: 1, label_localized: { 'id-ID': 'Kontan' } };
  const alipay = { method: 'alipay', enabled: true, display_order: 2 };
  expect(await save([cash, alipay])).toMatchObject({ status: 422, body: { error: 'alipay_not_ready' } });
  expect((await save([cash, { ...alipay, method: 'seashells' }])).status).toBe(400);
  expect((await save([cash, { ...alipay, enabled: false }])).status).toBe(200);
  expect((await shop.owner.get(path)).body.methods).toEqual([cash, { ...alipay, enabled: false }]);
  expect((await (await shop.staff('manager')).patch(path, { methods: [cash] })).status).toBe(403);
});

test('two people who switch on different methods at the same moment get both', async () => {
  const path = `${outlet}/payment-methods`;
  const was = ['cash', 'gopay', 'manual_transfer'].map((method, display_order) => ({
    method,
    display_order,
    enabled: method === 'cash',
  }));
  await shop.owner.patch(path, { methods: was });
  const withOn = (method: string) =>
    was.map((each) => (each.method === method ? { ...each, enabled: true } : each));
  await Promise.all(
    ['gopay', 'manual_transfer'].map((method) => shop.owner.patch(path, { methods: withOn(method), was })),
  );
  const { methods } = (await shop.owner.get(path)).body;
  expect(methods.map((each: { enabled: boolean }) => each.enabled)).toEqual([true, true, true]);
});

test('every change of an own method answers the whole list', async () => {
  const path = `${outlet}/custom-payment-methods`;
  const added = await shop.owner.post(path, { name: 'QRIS BCA', rail_method: 'qris_static' });
  const [method] = added.body.methods;
  expect(method).toEqual({
    id: method.id,
    name: 'QRIS BCA',
    rail_method: 'qris_static',
    enabled: true,
  });
  const till = await openTill(shop);
  const payment = { method: 'qris_static', custom_method_id: method.id, amount: 28_000 };
  const sell = () => till.post('/v1/sales', aSale(shop.outlet.id, { payment }));
  expect((await sell()).status).toBe(200);
  const changed = await shop.owner.patch(`${path}/${method.id}`, { enabled: false });
  expect((await sell()).body.error).toBe('payment_method_off');
  expect(changed.body.methods).toEqual([{ ...method, enabled: false }]);
  expect((await shop.owner.post(path, { name: 'X', rail_method: 'seashells' })).body.error).toBe(
    'custom_method_rail_invalid',
  );
  expect((await shop.owner.post(path, { name: 'X', rail_method: 'stored_value' })).status).toBe(422);
  expect(await shop.owner.post(path, { name: ' qris bca', rail_method: 'manual_edc' })).toMatchObject({
    status: 422,
    body: { error: 'custom_method_name_taken' },
  });
  expect((await shop.owner.delete(`${path}/${method.id}`)).body.methods).toEqual([]);
});
