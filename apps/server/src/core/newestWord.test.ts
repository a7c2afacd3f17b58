import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { customers } from '../customers/rows.ts';
import { queueEntries } from '../service/queueRows.ts';
import { floorTables } from '../tables/tables.ts';
import { anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { pins } from './identity.ts';

const server = await startTestServer();
afterAll(() => server.close());

async function openShop() {
  const shop = await server.business();
  const { db, outlet } = shop;
  const till = await openTill(shop, 'manager');
  const at = { outlet_id: outlet.id };
  const member = { tier: 'reguler', loyalty_points: 0, notes: '' } as const;
  const food = { name_localized: {}, kind: 'menu_item', unit_price_minor: 1, is_sellable: true } as const;
  const waits = {
    business_date: '2026-03-20',
    queue_no: 1,
    wanted_item_ids: [],
    flags: [],
    joined_at: '2026-03-20T03:00:00.000Z',
  };
  return {
    db,
    till,
    ...at,
    bill: (await till.post('/v1/orders', anOrder(outlet.id))).body.order_id as string,
    tables: ['1', '2'].map((code) => db.insert(floorTables, { ...at, code, cleaning_status: 'clean' }).id),
    people: ['Ani', 'Budi'].map((name) => db.insert(customers, { ...member, name }).id),
    item: db.insert(items, food).id,
    waiting: db.insert(queueEntries, { ...at, ...waits, status: 'waiting' }).id,
    dimas: (await shop.staff('cashier')).user.id,
  };
}
type Shop = Awaited<ReturnType<typeof openShop>>;
type Write = [method: string, path: string, body: object];

const discount = (amount: number) => ({ discount: { amount, reason: 'x' }, promotions: [] });

test.each<[string, (shop: Shop) => [older: Write, newer: Write], (shop: Shop) => unknown]>([
  [
    'the table of a bill',
    ({ bill, tables }) => [
      ['PATCH', `/v1/orders/${bill}/table`, { table_id: tables[0] }],
      ['PATCH', `/v1/orders/${bill}/table`, { table_id: tables[1] }],
    ],
    ({ db, bill }) => db.get(orders, bill).table_id,
  ],
  [
    'its member',
    ({ bill, people }) => [
      ['PATCH', `/v1/orders/${bill}/customer`, { customer_id: people[0] }],
      ['PATCH', `/v1/orders/${bill}/customer`, { customer_id: people[1] }],
    ],
    ({ db, bill }) => db.get(orders, bill).customer_id,
  ],
  [
    'its discount',
    ({ bill }) => [
      ['PATCH', `/v1/orders/${bill}/reductions`, discount(2_000)],
      ['PATCH', `/v1/orders/${bill}/reductions`, discount(10_000)],
    ],
    ({ db, bill }) => db.get(orders, bill).declared?.manual_discount_gross,
  ],
  [
    'what is sold out',
    ({ item, outlet_id }) => [
      ['POST', `/v1/items/${item}/temp-out`, { outlet_id, reason: 'Habis' }],
      ['DELETE', `/v1/items/${item}/temp-out?outlet_id=${outlet_id}`, {}],
    ],
    ({ db, item }) => db.select('SELECT id FROM item_temp_outs WHERE item_id = :item', { item }).length,
  ],
  [
    'who has left the queue',
    ({ waiting }) => [
      ['POST', `/v1/service-queue/${waiting}/end`, { status: 'left' }],
      ['POST', `/v1/service-queue/${waiting}/call`, {}],
    ],
    ({ db, waiting }) => db.get(queueEntries, waiting).status,
  ],
  [
    'a new PIN',
    ({ dimas }) => [
      ['POST', `/v1/users/${dimas}/cashier-pin/reset`, { new_pin: '4702' }],
      ['POST', `/v1/users/${dimas}/cashier-pin/reset`, { new_pin: '8135' }],
    ],
    ({ db, dimas }) => db.get(pins, dimas).hash,
  ],
])('%s: an older word that arrives late undoes no newer one', async (_what, writes, read) => {
  const shop = await openShop();
  const [older, newer] = writes(shop);
  const send = ([method, path, body]: Write, headers = {}) => {
    const named = method === 'DELETE' ? undefined : { ...body, client_event_id: randomUUID() };
    return shop.till.send(method, path, named, headers);
  };
  const minuteAgo = new Date(Date.now() - 60_000).toISOString();
  const done = await send(newer);
  expect([done.status < 300, done.body?.error]).toEqual([true, undefined]);
  const now = read(shop);
  const late = await send(older, { 'Idempotency-Key': randomUUID(), 'X-Queued-At': minuteAgo });
  expect(late).toMatchObject({ status: 409, body: { error: 'newer_word' } });
  expect(read(shop)).toEqual(now);
});
