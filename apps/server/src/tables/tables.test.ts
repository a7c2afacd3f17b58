import { afterAll, beforeAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

const add = (code: string, more: object = {}) =>
  shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code, ...more });
const list = async () => (await shop.owner.get(`/v1/tables?outlet_id=${shop.outlet.id}`)).body.tables;

test('keeps the tables of an outlet, each code once', async () => {
  const id = crypto.randomUUID();
  const one = await add('1', { id, seats: 4, area: 'Teras' });
  expect(one.body).toMatchObject({ id, code: '1', seats: 4, area: 'Teras', cleaning_status: 'clean' });
  expect((await add('1', { id })).body).toEqual(one.body);
  expect(await add('1')).toMatchObject({ status: 422, body: { error: 'code_conflict' } });
  expect((await add(' m1 ')).body.code).toBe('m1');
  expect((await add('M1')).body.error).toBe('code_conflict');
  await shop.owner.delete(`/v1/tables/${(await list()).at(-1).id}`);

  const two = (await add('2')).body.id;
  expect((await shop.owner.patch(`/v1/tables/${two}`, { code: '1' })).status).toBe(422);
  expect((await shop.owner.patch(`/v1/tables/${id}`, { code: '1', area: null })).status).toBe(204);
  await shop.owner.delete(`/v1/tables/${two}`);
  expect(await list()).toMatchObject([{ id, area: null }]);
  expect((await add('2')).status).toBe(200);
});

test('a table with an open bill stays', async () => {
  const { id } = (await add('B')).body;
  const bill = { client_event_id: 'bill', outlet_id: shop.outlet.id, table_id: id, lines: [] };
  expect((await shop.owner.post('/v1/orders', bill)).status).toBe(200);
  expect((await shop.owner.delete(`/v1/tables/${id}`)).body.error).toBe('table_occupied');
});

test('a reservation on a table is replaced whole', async () => {
  const { id } = (await add('R')).body;
  const waiter = await shop.staff('waiter');
  const reserve = (body: object) => waiter.patch(`/v1/tables/${id}/reservation`, body);
  await reserve({ reserved_at: '2026-02-01T12:00:00.000Z', reserved_for_name: 'Bu Ani' });
  await reserve({ reserved_for_name: 'Pak Budi' });
  expect((await list()).at(-1)).toMatchObject({ reserved_at: null, reserved_for_name: 'Pak Budi' });
  await reserve({});
  expect((await list()).at(-1)).toMatchObject({ reserved_for_name: null });
  expect((await waiter.patch(`/v1/tables/${id}`, { code: 'X' })).status).toBe(403);
});

test('who works at the till says what is broken, and until when', async () => {
  const { id } = (await add('M')).body;
  const [cashier, waiter] = [await shop.staff('cashier'), await shop.staff('waiter')];
  const mark = (reason: string | null, who = cashier) =>
    who.patch(`/v1/tables/${id}/maintenance`, { reason });
  await mark('Kain robek');
  const first = (await list()).at(-1);
  expect(first).toMatchObject({ maintenance_reason: 'Kain robek', maintenance_by: expect.any(String) });
  await mark('');
  expect((await list()).at(-1)).toMatchObject({
    maintenance_at: first.maintenance_at,
    maintenance_reason: null,
  });
  await mark(null);
  expect((await list()).at(-1)).toMatchObject({ maintenance_at: null, maintenance_by: null });
  expect((await mark('', waiter)).status).toBe(403);
});

test('a bill stands at a table of its own outlet, and the boards show it', async () => {
  const { id: outlet_id } = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  const there = await shop.owner.post('/v1/tables', { outlet_id, code: '1' });
  const order = (table_id: string) => ({
    client_event_id: crypto.randomUUID(),
    outlet_id: shop.outlet.id,
    table_id,
    lines: [],
  });
  expect((await shop.owner.post('/v1/orders', order(there.body.id))).body.error).toBe('table_unknown');
  // It was taken at a till without a connection: the guests have ordered already.
  const late = await shop.owner.outbox.post('/v1/orders', order(there.body.id));
  expect(late.status).toBe(200);

  const { id } = (await add('Lama')).body;
  await shop.owner.delete(`/v1/tables/${id}`);
  expect(await list()).not.toContainEqual(expect.objectContaining({ id }));
  const bill = (await shop.owner.post('/v1/orders', order(id))).body.order_id;
  expect(await list()).toContainEqual(expect.objectContaining({ id }));
  const move = { client_event_id: crypto.randomUUID(), table_id: there.body.id };
  expect((await shop.owner.patch(`/v1/orders/${bill}/table`, move)).body.error).toBe('table_unknown');
});
