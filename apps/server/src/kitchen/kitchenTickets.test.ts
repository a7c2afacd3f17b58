import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
});

const toKitchen = { kitchen_print_client_mode: 'kitchen_device' } as const;
const lineNamed = (open_name: string) => aLine({ open_name });
const ticketsOf = async (states: string) => {
  const path = `/v1/kitchen/tickets?outlet_id=${shop.outlet.id}&states=${states}`;
  const { tickets } = (await shop.device('kds').get(path)).body;
  return tickets.map(({ name, order_status }: Record<string, string>) => `${name} ${order_status}`);
};

test('the kitchen goes on with what was paid, but not with what was taken back or forgotten', async () => {
  const cashier = await openTill(shop);
  const [open, taken, forgotten] = ['Teh', 'Kopi', 'Roti'].map((name) =>
    anOrder(shop.outlet.id, { ...toKitchen, lines: [lineNamed(name)] }),
  );
  for (const order of [open, taken, forgotten]) await shop.owner.post('/v1/orders', order);
  await cashier.post('/v1/sales', aSale(shop.outlet.id, { ...toKitchen, lines: [lineNamed('Mie')] }));
  const idOf = ({ client_event_id } = taken!) => shop.db.first(orders, { client_event_id })!.id;
  shop.db.update(orders, idOf(taken), { status: 'voided' });
  shop.db.update(orders, idOf(forgotten), { updated_at: new Date(Date.now() - 90_000_000).toISOString() });
  expect(await ticketsOf('pending,preparing,ready')).toEqual(['Teh open', 'Mie closed']);
  expect(await ticketsOf('served')).toEqual([]);
});

test('what a till brings late doesn’t undo what the kitchen has done since', async () => {
  const { body } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, toKitchen));
  const path = `/v1/order-items/${body.line_ids[0]}/kitchen-state`;
  const tillSays = (state: string) => shop.owner.patch(path, { client_event_id: randomUUID(), state });
  await shop.device('kds').patch(path, { state: 'ready' });
  expect(await tillSays('preparing')).toMatchObject({
    status: 409,
    body: { error: 'invalid_kitchen_transition' },
  });
  expect((await tillSays('served')).status).toBe(200);
  // A cook who recalls a dish means it.
  expect((await shop.device('kds').patch(path, { state: 'ready' })).status).toBe(200);
});
