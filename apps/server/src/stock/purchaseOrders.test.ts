import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { stockMoves } from './ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

async function order(lines: object[]) {
  const { id: supplier_id } = (
    await shop.owner.post('/v1/suppliers', { client_event_id: randomUUID(), name: 'Sumber Susu' })
  ).body;
  const about = {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    supplier_id,
    po_number: 'PO-0012',
  };
  const { purchase_order } = (await shop.owner.post('/v1/purchase-orders', { ...about, lines })).body;
  const path = `/v1/purchase-orders/${purchase_order.id}`;
  const [{ id: purchase_order_item_id }] = purchase_order.lines;
  const receive = (client_event_id: string, came: object[]) =>
    shop.owner.post(`${path}/receive`, {
      ...{ client_event_id, gr_number: 'GR-1' },
      lines: came.map((line) => ({ purchase_order_item_id, ...line })),
    });
  return {
    receive: (...came: object[]) => receive(randomUUID(), came),
    receiveAs: (id: string, came: object) => receive(id, [came]),
    status: async () => (await shop.owner.get(path)).body.purchase_order.status,
  };
}

test('an order comes in parts, and what the screen calls the rest is all of it', async () => {
  const milk = someGoods(shop, 0);
  const bought = {
    item_variant_id: milk.id,
    quantity_ordered: '24',
    alt_unit_factor: 12,
    line_subtotal: 432_000,
  };
  const { receive, receiveAs, status } = await order([bought]);
  expect([(await receive({ quantity: '1.416667' })).status, milk.left()]).toEqual([204, '17']);
  expect(await status()).toBe('partially_received');

  const beyond = await receive({ quantity: '1' });
  expect(beyond.body).toMatchObject({
    error: 'po_received_beyond_owed',
    lines: [{ quantity_remaining: '0.583333' }],
  });
  // The answer got lost, and somebody pressed again.
  const again = randomUUID();
  for (const _ of [1, 2]) expect((await receiveAs(again, { quantity: '0.583333' })).status).toBe(204);
  expect([milk.left(), await status()]).toEqual(['24', 'received']);
  expect((await receive({ quantity: '1' })).body.error).toBe('po_receive_stale');

  expect(shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros).toBe(18_000_000_000);
  expect(shop.db.get(items, milk.item.id).unit_cost_minor).toBe(18_000);
});

test('nobody receives a line twice in one go, nor goods with batches without their code', async () => {
  const cheese = someGoods(shop, 0, { tracks_batches: true });
  const { receive } = await order([{ item_variant_id: cheese.id, quantity_ordered: '4' }]);
  expect((await receive({ quantity: '4' })).body.error).toBe('batch_code_required');
  const half = { quantity: '2', batch_code: 'K-118', free: true };
  expect((await receive(half, half)).body.error).toBe('po_receive_stale');
  expect((await receive(half)).status).toBe(204);
  expect([cheese.left(), shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros]).toEqual([
    '2',
    0,
  ]);
});

test('prices are for those who see costs', async () => {
  const milk = someGoods(shop, 0);
  await order([{ item_variant_id: milk.id, quantity_ordered: '2', line_subtotal: 36_000 }]);
  const list = async (client: { get: TestBusiness['owner']['get'] }) =>
    (await client.get(`/v1/purchase-orders?outlet_id=${shop.outlet.id}&status=sent`)).body.purchase_orders[0];
  expect(await list(shop.owner)).toMatchObject({ grand_total: 36_000, lines: [{ unit_cost: 18_000 }] });
  const seen = JSON.stringify(await list(await shop.staff('cashier')));
  expect(seen).not.toMatch(/grand_total|unit_cost|subtotal/);
});
