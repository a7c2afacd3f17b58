import { afterAll, beforeAll, expect, test } from 'vitest';
import { users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { orderStreamRoutes } from './orderStream.ts';

const tables = resource('tables', (route) => {
  route.post('/v1/call-waiter', { who: { everybody: 'A test.' } }, ({ publish, header }) => {
    publish(header('x-outlet') ?? null, { kind: 'waiter_call', reason: 'bill' }, header('x-client'));
    if (header('x-fail')) throw new Error('after publishing');
  });
});

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer({ resources: [orderStreamRoutes, tables] });
  shop = await server.business();
});
afterAll(() => server.close());

async function listen(outletId = shop.outlet.id, clientId = 'me', token = shop.owner.token) {
  const headers = { Authorization: `Bearer ${token}` };
  const answer = await fetch(`${server.url}/v1/orders/stream?outlet_id=${outletId}&client_id=${clientId}`, {
    headers,
  });
  const reader = answer.body!.pipeThrough(new TextDecoderStream()).getReader();
  return { answer, next: async () => (await reader.read()).value, stop: () => reader.cancel() };
}

const callWaiter = (headers: Record<string, string>) =>
  shop.owner.post('/v1/call-waiter', undefined, headers);
const frame = (data: object) => `event: signal\ndata: ${JSON.stringify(data)}\n\n`;

test('tells an outlet’s listeners what others did there', async () => {
  const elsewhere = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  const stream = await listen();
  expect(stream.answer.headers.get('content-type')).toBe('text/event-stream');
  expect(await stream.next()).toBe(frame({ kind: 'connected' }));

  await callWaiter({ 'X-Outlet': elsewhere.id });
  await callWaiter({ 'X-Client': 'me' });
  await (await server.business()).owner.post('/v1/call-waiter');
  await callWaiter({ 'X-Outlet': shop.outlet.id, 'X-Client': 'another' });
  expect(await stream.next()).toBe(frame({ kind: 'waiter_call', reason: 'bill' }));
  await stream.stop();
});

test('whoever was removed hears no more', async () => {
  const cashier = await shop.staff('cashier');
  const stream = await listen(shop.outlet.id, 'me', cashier.token);
  await stream.next();
  shop.db.update(users, cashier.user.id, { archived_at: new Date().toISOString() });
  await callWaiter({ 'X-Outlet': shop.outlet.id });
  await expect(stream.next()).rejects.toThrow();
});

test('opens no stream of another business', async () => {
  const other = await server.business();
  expect((await listen(other.outlet.id)).answer.status).toBe(404);
});
