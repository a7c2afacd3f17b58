import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let path: string;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  path = `/v1/outlets/${shop.outlet.id}/floor-plan`;
});
afterAll(() => server.close());

const planOf = (w: number) => ({ v: 2, rooms: { teras: { w, h: 12, items: [] } } });
const save = (w: number, base_updated_at: string | null, client_event_id: string = crypto.randomUUID()) =>
  shop.owner.put(path, { client_event_id, plan: planOf(w), base_updated_at });

test('a plan is replaced only by whoever has seen it', async () => {
  expect((await shop.owner.get(path)).body).toEqual({ plan: null, updated_at: null });
  const first = (await save(24, null)).body.updated_at;
  expect(await save(25, null)).toMatchObject({
    status: 409,
    body: { error: 'plan_changed', updated_at: first },
  });
  const second = (await save(26, first)).body.updated_at;
  expect(second > first).toBe(true);
  expect((await shop.owner.get(path)).body).toEqual({ plan: planOf(26), updated_at: second });
  expect((await save(2, second)).body.error).toBe('invalid_plan');
});

test('a save whose answer was lost is no change by somebody else', async () => {
  const { updated_at } = (await shop.owner.get(path)).body;
  const event = crypto.randomUUID();
  const saved = await save(30, updated_at, event);
  expect(await save(30, updated_at, event)).toMatchObject({ status: 200, body: saved.body });
});

test('only who may change tables draws and orders the rooms', async () => {
  const orderPath = `/v1/outlets/${shop.outlet.id}/area-order`;
  const waiter = await shop.staff('waiter');
  const put = (who: typeof waiter, ...order: string[]) =>
    who.put(orderPath, { client_event_id: crypto.randomUUID(), order });
  expect((await put(waiter, 'teras')).status).toBe(403);
  await put(shop.owner, 'teras', 'dalam');
  await put(shop.owner, 'dalam', 'teras');
  expect((await waiter.get(orderPath)).body).toEqual({ order: ['dalam', 'teras'] });
});
