import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove } from './ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
const cheese = () => someGoods(shop, 0, { tracks_batches: true });

async function batches({ id }: { id: string }, outletId = shop.outlet.id) {
  const path = `/v1/inventory/batches?outlet_id=${outletId}&variant_id=${id}`;
  const { body } = await shop.owner.get(path);
  return Object.fromEntries(
    body.batches.map((batch: Record<string, string>) => [batch.batch_code, batch.quantity_remaining]),
  );
}

const writeOff = (goods: { id: string }, more: object) =>
  shop.owner.post('/v1/inventory/batches/write-off', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    item_variant_id: goods.id,
    ...more,
  });

test('sales take what expires first, and give it back; nobody sells what has expired', async () => {
  const goods = cheese();
  expect((await goods.receive({ quantity: 4 })).body.error).toBe('batch_code_required');
  await goods.receive({ quantity: 4, batch_code: 'later', expiry_date: inDays(40) });
  await goods.receive({ quantity: 3, batch_code: 'soon', expiry_date: inDays(5) });
  await goods.receive({ quantity: 2, batch_code: 'past', expiry_date: inDays(-5) });
  goods.sell(4);
  expect(await batches(goods)).toEqual({ past: '2', later: '3' });
  bookMove(shop.db, { ...goods.shelf, kind: 'sold', quantity: 2, at: new Date().toISOString() });
  expect(await batches(goods)).toEqual({ past: '2', soon: expect.any(String), later: expect.any(String) });
  bookCount(shop.db, { ...goods.shelf, counted: 1, at: new Date().toISOString() });
  expect(Object.values(await batches(goods)).reduce((sum, left) => Number(sum) + Number(left), 0)).toBe(1);
});

test('a batch is thrown away to its last half gram, but never more than there is', async () => {
  const goods = cheese();
  await goods.receive({ quantity: 499.6, batch_code: 'K-1', expiry_date: inDays(-1) });
  await goods.receive({ quantity: 200, batch_code: 'K-2', expiry_date: inDays(9) });
  const { body } = await shop.owner.get(`/v1/inventory/expiry-report?outlet_id=${shop.outlet.id}`);
  const [{ id: batch_id, item_variant_id }] = body.rows;
  expect(item_variant_id).toBe(goods.id);
  expect((await writeOff(goods, { batch_id, quantity: '600' })).body.error).toBe('batch_has_less');
  expect((await writeOff(goods, { batch_id, quantity: '500' })).status).toBe(200);
  expect([goods.left(), await batches(goods)]).toEqual(['200', { 'K-2': '200' }]);
});

test('what a count missed, or was thrown away by mistake, is found again with its day', async () => {
  const goods = cheese();
  await goods.receive({ quantity: 3, batch_code: 'soon', expiry_date: inDays(5) });
  await goods.receive({ quantity: 4, batch_code: 'later', expiry_date: inDays(40) });
  const count = (counted: number) =>
    bookCount(shop.db, { ...goods.shelf, counted, at: new Date().toISOString() });
  count(1);
  expect(await batches(goods)).toEqual({ later: '1' });
  count(5);
  expect(await batches(goods)).toEqual({ soon: '1', later: '4' });
  count(7);
  expect(await batches(goods)).toEqual({ soon: '3', later: '4' });
  await writeOff(goods, { quantity: '1' });
  count(7);
  expect(await batches(goods)).toEqual({ soon: '3', later: '4' });
  const waste = {
    outlet_id: shop.outlet.id,
    item_variant_id: goods.id,
    movement_type: 'waste',
    quantity: '-4',
  };
  const { body } = await shop.owner.post('/v1/inventory/movements', {
    client_event_id: randomUUID(),
    ...waste,
  });
  expect([goods.left(), await batches(goods)]).toEqual(['3', { later: '3' }]);
  for (const client_event_id of [randomUUID(), randomUUID()])
    await shop.owner.post(`/v1/inventory/waste/${body.waste_id}/undo`, { client_event_id });
  expect([goods.left(), await batches(goods)]).toEqual(['7', { soon: '3', later: '4' }]);
  // Whoever agrees says that the rest is gone.
  count(5);
  count(5);
  count(7);
  expect(await batches(goods)).toEqual({ soon: '1', later: '4' });
});

test('what had expired when it was thrown away is never found again, unless that was a slip', async () => {
  const goods = cheese();
  await goods.receive({ quantity: 10, batch_code: 'past', expiry_date: inDays(-5) });
  const about = { outlet_id: shop.outlet.id, item_variant_id: goods.id, movement_type: 'waste' };
  const throwAway = async () =>
    (
      await shop.owner.post('/v1/inventory/movements', {
        ...about,
        client_event_id: randomUUID(),
        quantity: '-10',
      })
    ).body.waste_id;
  const undo = () => ({ client_event_id: randomUUID() });
  const throwBatchAway = async () => (await writeOff(goods, { quantity: '10' })).body.waste_id;
  for (const way of [throwAway, throwBatchAway]) {
    await shop.owner.post(`/v1/inventory/waste/${await way()}/undo`, undo());
    expect(await batches(goods)).toEqual({ past: '10' });
  }
  await throwAway();
  await goods.receive({ quantity: 20, batch_code: 'new', expiry_date: inDays(40) });
  bookCount(shop.db, { ...goods.shelf, counted: 24, at: new Date().toISOString() });
  expect(await batches(goods)).toEqual({ new: '20' });
});

test('goods move to another outlet once, with their batch and their cost, and never more than there are', async () => {
  const there = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Kemang' });
  const goods = cheese();
  await goods.receive({ quantity: 6, unit_cost_minor: 9_000, batch_code: 'K-1', expiry_date: inDays(9) });
  const move = (quantity: string, client_event_id = randomUUID()) =>
    shop.owner.post('/v1/stock-transfers', {
      client_event_id,
      source_outlet_id: shop.outlet.id,
      destination_outlet_id: there.id,
      lines: [{ item_variant_id: goods.id, quantity }],
    });
  const once = randomUUID();
  for (const _ of [1, 2]) expect((await move('4', once)).status).toBe(204);
  expect((await move('3')).body.error).toBe('transfer_above_stock');
  expect([goods.left(), goods.left(there.id)]).toEqual(['2', '4']);
  expect([await batches(goods), await batches(goods, there.id)]).toEqual([{ 'K-1': '2' }, { 'K-1': '4' }]);
  const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${there.id}`);
  expect(body.levels[0].stock_value_minor).toBe(36_000);
});

test('more of the same batch costs what both did together', async () => {
  const goods = cheese();
  const batch = { batch_code: 'K-1', expiry_date: inDays(5) };
  await goods.receive({ quantity: 10, unit_cost_minor: 5_000, ...batch });
  await goods.receive({ quantity: 1, unit_cost_minor: 9_000, ...batch });
  const report = await shop.owner.get(`/v1/inventory/expiry-report?outlet_id=${shop.outlet.id}`);
  expect(report.body.rows).toMatchObject([{ available_qty: '11', value_minor: 59_000 }]);
});
