import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

const event = () => ({ client_event_id: crypto.randomUUID() });
const create = (code: object) =>
  shop.owner.post('/v1/qr-codes', { ...event(), outlet_id: shop.outlet.id, ...code });
const tokens = async (by: Client = shop.owner) =>
  (await by.get(`/v1/qr-codes?outlet_id=${shop.outlet.id}`)).body.codes.map(
    ({ token }: { token: string }) => token,
  );
const aTable = async (code: string) =>
  (await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code })).body.id;

test('a table has one code, until it gets another or is gone', async () => {
  const table_id = await aTable('1');
  const first = (await create({ mode: 'self_order', table_id })).body.qr_code;
  expect((await create({ mode: 'self_order', table_id })).body.qr_code).toEqual(first);

  const { qr_code, new_id } = (await shop.owner.post(`/v1/qr-codes/${first.id}/rotate`, event())).body;
  expect(qr_code).toMatchObject({ id: new_id, table_id });
  expect(await tokens()).toEqual([qr_code.token]);
  expect((await shop.owner.post(`/v1/qr-codes/${first.id}/rotate`, event())).body.error).toBe(
    'qr_code_replaced',
  );

  await shop.owner.delete(`/v1/tables/${table_id}`);
  expect(await tokens()).toEqual([]);
});

test.each([
  [{ mode: 'self_order' }, 'table_unknown'],
  [{ mode: 'waiter', label: '  ' }, 'waiter_label_required'],
  [{ mode: 'waiter', label: 'sari ' }, 'waiter_label_taken'],
])('%o is refused', async (code, error) => {
  await create({ mode: 'waiter', label: 'Sari' });
  expect((await create(code)).body.error).toBe(error);
});

test('no waiter sees the code of another', async () => {
  await create({ mode: 'waiter', label: 'Dewi' });
  expect(await tokens()).not.toEqual([]);
  expect(await tokens(await shop.staff('waiter'))).toEqual([]);
});
