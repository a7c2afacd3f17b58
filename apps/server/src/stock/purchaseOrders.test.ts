/*
 * Drives purchase orders through the HTTP routes of one test server and checks the answers against
 * the ledger and the shelf. A fresh business stands ready before each test, so numbers, bills and
 * stock moves start from nothing. Most tests place an order, let goods come with it or without it,
 * and then compare what is left on the shelf with what the order says is still owed. The last test
 * needs no server: it opens a store file twice, to see an upgrade step fill in a column of older
 * rows.
 */
import { randomUUID } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import { afterAll, beforeEach, expect, onTestFinished, test } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { Store } from '../core/store/store.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { stockMoves } from './ledger.ts';
import { addOrder, purchaseOrders } from './purchaseOrders.ts';
import { stockReceipts } from './receipts.ts';
import { suppliers } from './suppliers.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * Replaced before each test. The helpers read it when they are called, so they work on the
 * business of the running test.
 */
let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

/**
 * Places an order with a new supplier and hands back what can be done with it. Deliveries go to
 * its first line unless an entry names another.
 */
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
  // The event id is passed in, so that a test can send the same press twice; receive draws a new
  // one each time, receiveAs keeps the given one.
  const receive = (client_event_id: string, came: object[]) =>
    shop.owner.post(`${path}/receive`, {
      client_event_id,
      gr_number: 'GR-1',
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
  // The screen counts in packs of 12. 17 pieces are 1.416667 packs, which multiplied back give
  // 17.000004, and 17 must land on the shelf.
  expect([(await receive({ quantity: '1.416667' })).status, milk.left()]).toEqual([204, '17']);
  expect(await status()).toBe('partially_received');

  // 7 of 24 are still owed, which the screen shows as 0.583333 packs. A whole pack is more than
  // that, and the refusal says how much would fit.
  const beyond = await receive({ quantity: '1' });
  expect(beyond.body).toMatchObject({
    error: 'po_received_beyond_owed',
    lines: [{ quantity_remaining: '0.583333' }],
  });
  // The answer got lost, and somebody pressed again.
  const again = randomUUID();
  // Both presses carry one event id, so both are answered well and the goods are booked once.
  // 0.583333 packs give 6.999996, yet the order must close at exactly 24.
  for (const _ of [1, 2]) expect((await receiveAs(again, { quantity: '0.583333' })).status).toBe(204);
  expect([milk.left(), await status()]).toEqual(['24', 'received']);
  // Once all has come the order is over, so the answer is that the till is behind, no longer that
  // too much was typed.
  expect((await receive({ quantity: '1' })).body.error).toBe('po_receive_stale');

  // 432,000 for 24 pieces is 18,000 each, and the ledger keeps a millionth of a rupiah as its
  // unit.
  expect(shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros).toBe(18_000_000_000);
  // The item has one size, so the cost of that size is written on the item too.
  expect(shop.db.get(items, milk.item.id).unit_cost_minor).toBe(18_000);
});

test('nobody receives a line twice in one go, nor goods with batches without their code', async () => {
  const cheese = someGoods(shop, 0, { tracks_batches: true });
  // The line has no subtotal, so the order knows no price for the cheese.
  const { receive } = await order([{ item_variant_id: cheese.id, quantity_ordered: '4' }]);
  // The code is asked for after the line has already been raised to 4. That the next deliveries
  // still find the line open shows that a refused call leaves nothing behind.
  expect((await receive({ quantity: '4' })).body.error).toBe('batch_code_required');
  const half = { quantity: '2', batch_code: 'K-118', free: true };
  // Two halves would fit into the 4 that are owed. They are refused because both entries name the
  // same line.
  expect((await receive(half, half)).body.error).toBe('po_receive_stale');
  expect((await receive(half)).status).toBe(204);
  // A cost of 0 says that the goods were free; without the word free it would be null, for
  // unknown.
  expect([cheese.left(), shop.db.first(stockMoves, { kind: 'received' })?.unit_cost_micros]).toEqual([
    '2',
    0,
  ]);
});

test('goods that aren’t paid yet leave one bill, and what never comes is ended', async () => {
  const water = someGoods(shop, 0);
  const event = () => ({ client_event_id: randomUUID() });
  const named = { ...event(), name: 'CV Sumber' };
  const { id: supplier_id } = (await shop.owner.post('/v1/suppliers', named)).body;
  // Other capitals and spaces are still the same name, so the supplier who is there already is
  // answered.
  const again = await shop.owner.post('/v1/suppliers', { ...event(), name: ' cv  sumber' });
  expect(again.body.id).toBe(supplier_id);

  const lines = [{ item_variant_id: water.id, quantity_ordered: '24', line_subtotal: 192_000 }];
  const about = { outlet_id: shop.outlet.id, supplier_id, lines };
  // Each call draws a new event id, so this places a second order instead of repeating the first.
  const ordered = async () =>
    (await shop.owner.post('/v1/purchase-orders', { ...event(), ...about })).body.purchase_order;
  const order = await ordered();
  expect([order.po_number, (await ordered()).po_number]).toEqual(['PO-0001', 'PO-0002']);
  // 20 of the 24 come, at 8,000 each, so the bill is 160,000 and not the 192,000 of the whole
  // order.
  const came = {
    ...event(),
    gr_number: 'GR-1',
    payment: { from: 'later', total_minor: 160_000 },
    lines: [{ purchase_order_item_id: order.lines[0].id, quantity: '20' }],
  };
  // The same event twice: one delivery of 20 and one bill.
  for (const _ of [1, 2]) {
    expect((await shop.owner.post(`/v1/purchase-orders/${order.id}/receive`, came)).status).toBe(204);
  }
  expect(water.left()).toBe('20');
  const bills = async () => (await shop.owner.get('/v1/purchasing/invoices')).body.supplier_invoices;
  expect(await bills()).toMatchObject([{ supplier_id, total_minor: 160_000, paid_minor: 0 }]);

  await shop.owner.post(`/v1/purchase-orders/${order.id}/end`, event());
  // The new event has to be spread after the old one. With the old id this would be a repeat of
  // the first press, not a late delivery of the last 4.
  const late = { ...came, ...event(), lines: [{ ...came.lines[0], quantity: '4' }] };
  const refused = await shop.owner.post(`/v1/purchase-orders/${order.id}/receive`, late);
  expect([refused.body.error, (await bills()).length]).toEqual(['po_receive_stale', 1]);
});

test('goods that are paid from the drawer leave it lighter once, with the word of whoever may decide', async () => {
  const rice = someGoods(shop, 0);
  // Ten at 24,100 make the 241,000 that are paid, so price and payment agree.
  const receive = (by: typeof shop.owner, client_event_id: string = randomUUID()) =>
    by.post('/v1/inventory/receive', {
      client_event_id,
      outlet_id: shop.outlet.id,
      payment: { from: 'drawer', total_minor: 241_000, reason: 'Beras' },
      lines: [{ item_variant_id: rice.id, quantity: 10, unit_cost_minor: 24_100 }],
    });
  // Without an open shift there is no drawer to take the money from, not even for the owner.
  expect((await receive(shop.owner)).body.error).toBe('shift_not_open');
  const till = await openTill(shop);
  // The till may not decide this alone. The refusal comes before anything is booked for good, as
  // the 10 on the shelf show further down.
  expect((await receive(till)).body.error).toBe('manager_override_required');
  const event = randomUUID();
  for (const _ of [1, 2]) expect((await receive(shop.owner, event)).status).toBe(204);
  const { movements } = (await shop.owner.get(`/v1/shifts/${till.shiftId}/till-movements`)).body;
  // The list has to hold exactly one movement, so a second pay-out by the repeated press would
  // fail here.
  expect([rice.left(), movements]).toMatchObject(['10', [{ type: 'pay_out', amount: 241_000 }]]);
});

test('goods that came without their order count for it, as far as it owed them, also once they are put right', async () => {
  const milk = someGoods(shop, 0);
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Sumber Susu' });
  const about = { outlet_id: shop.outlet.id, supplier_id };
  const order = addOrder(shop.db, {
    ...about,
    lines: [{ item_variant_id: milk.id, quantity_ordered: '36' }],
  });
  const view = async () => {
    const { status, lines } = (await shop.owner.get(`/v1/purchase-orders/${order.id}`)).body.purchase_order;
    return [status, lines[0].quantity_received];
  };
  const receive = (quantity: number) =>
    shop.owner.post('/v1/inventory/receive', {
      client_event_id: randomUUID(),
      // Nobody has chosen a supplier.
      outlet_id: shop.outlet.id,
      purchase_order_id: order.id,
      lines: [{ item_variant_id: milk.id, quantity }],
    });
  await receive(12);
  expect(await view()).toEqual(['partially_received', '12']);
  // 12 and 30 make 42 on the shelf, but the order owed 36: it counts 24 of the 30 and is complete.
  await receive(30);
  expect([await view(), milk.left()]).toEqual([['received', '36'], '42']);
  expect((await receive(1)).body).toMatchObject({ error: 'po_receive_stale' });

  const path = `/v1/inventory/deliveries`;
  const { deliveries } = (await shop.owner.get(`${path}?outlet_id=${shop.outlet.id}`)).body;
  const last = deliveries.find(({ lines }: { lines: { quantity: string }[] }) => lines[0]!.quantity === '30');
  // The delivery named no supplier; the name comes from the order.
  expect(last.supplier_name).toBe('Sumber Susu');
  const correct = (quantity: string) =>
    shop.owner.post(`${path}/${last.id}/correct`, {
      client_event_id: randomUUID(),
      lines: [{ id: last.lines[0].id, quantity }],
    });
  // 12 and 25 are 37, still more than the 36 ordered, so the order doesn't notice the correction.
  await correct('25');
  expect(await view()).toEqual(['received', '36']);
  // 12 and 20 are 32. Of the 5 taken away, 1 lay beyond the order and 4 are owed again, which
  // opens it once more.
  await correct('20');
  expect(await view()).toEqual(['partially_received', '32']);

  // The bill came a week later, with fewer on it.
  const { updated_at } = shop.db.update(purchaseOrders, order.id, { updated_at: '2026-01-05T03:00:00.000Z' });
  // One fewer makes 31, and the status stays as it was. Such a correction must not look like a new
  // delivery, so the time of the last change has to stay too.
  await correct('19');
  expect(await view()).toEqual(['partially_received', '31']);
  expect(shop.db.get(purchaseOrders, order.id).updated_at).toBe(updated_at);
});

// The order says 112,000 for 40 noodles and 150,000 for 12 breads, so 2,800 and 12,500 each.
// Paying 288,200 instead of 262,000 raises both by a tenth. In the last row the 120,000 paid are
// used up by 40 noodles at 3,000, so nobody knows what the bread cost.
test.each([
  ['nobody has typed a price', {}, undefined, [2_800, 12_500]],
  ['a price is typed', { unit_cost_minor: 3_000 }, undefined, [3_000, 12_500]],
  ['they were free', { unit_cost_minor: 0 }, undefined, [0, 12_500]],
  ['a tenth more is paid for all', {}, 288_200, [3_080, 13_750]],
  ['what is paid is the price of some', { unit_cost_minor: 3_000 }, 120_000, [3_000, null]],
])(
  'goods that came without their order cost what it says, unless more is known: %s',
  async (_, typed, paid, costs) => {
    const [noodles, bread] = [someGoods(shop, 0), someGoods(shop, 0)];
    const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Grosir Maju' });
    const { id: purchase_order_id } = addOrder(shop.db, {
      outlet_id: shop.outlet.id,
      supplier_id,
      lines: [
        { item_variant_id: noodles.id, quantity_ordered: '40', line_subtotal: 112_000 },
        { item_variant_id: bread.id, quantity_ordered: '12', line_subtotal: 150_000 },
      ],
    });
    await shop.owner.post('/v1/inventory/receive', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      purchase_order_id,
      ...(paid && { payment: { from: 'bank', total_minor: paid } }),
      lines: [
        { item_variant_id: noodles.id, quantity: 40, ...typed },
        { item_variant_id: bread.id, quantity: 12 },
      ],
    });
    const costOf = ({ id: item_variant_id }: { id: string }) => {
      const micros = shop.db.first(stockMoves, { item_variant_id, kind: 'received' })?.unit_cost_micros;
      // Zero and null pass through as they are, since free and unknown must stay apart.
      return micros ? micros / 1_000_000 : micros;
    };
    expect([noodles, bread].map(costOf)).toEqual(costs);
  },
);

test('prices are for those who see costs', async () => {
  const milk = someGoods(shop, 0);
  await order([{ item_variant_id: milk.id, quantity_ordered: '2', line_subtotal: 36_000 }]);
  const list = async (client: { get: TestBusiness['owner']['get'] }) =>
    (await client.get(`/v1/purchase-orders?outlet_id=${shop.outlet.id}&status=sent`)).body.purchase_orders[0];
  expect(await list(shop.owner)).toMatchObject({ grand_total: 36_000, lines: [{ unit_cost: 18_000 }] });
  // The answer is searched as text, so that a cost inside a line is found as well as one on the
  // order.
  const seen = JSON.stringify(await list(await shop.staff('cashier')));
  expect(seen).not.toMatch(/grand_total|unit_cost|subtotal/);
});

test('a supplier whose name was mistyped gets the right one, or leaves the list', async () => {
  const write = async (name: string) =>
    (await shop.owner.post('/v1/suppliers', { client_event_id: randomUUID(), name })).body;
  const [right, wrong] = [await write('Tani Segar'), await write('Tani Segr')];
  // Acts on the mistyped supplier in every call below.
  const change = (body: object) => shop.owner.patch(`/v1/suppliers/${wrong.id}`, body);
  expect((await change({ name: 'Tani Subur' })).body.name).toBe('Tani Subur');
  // The other supplier has this name already, whatever the capitals.
  expect((await change({ name: 'tani segar' })).body.error).toBe('supplier_exists');
  expect((await change({ archived: true })).body.archived_at).toBeTruthy();
  // Written down once more, they are back, with all that they have sold.
  expect(await write('Tani Subur')).toEqual({ id: wrong.id, name: 'Tani Subur' });
  expect((await write('Tani Segar')).id).toBe(right.id);
});

test('after the update, an order knows when the last truck came', () => {
  const folder = mkdtempSync(join(tmpdir(), 'orders-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'old.db');
  const before = new Store(file);
  const about = { outlet_id: 'tebet', supplier_id: 'dairy', po_number: 'PO-0012' };
  // Both businesses use the same order ids, so an upgrade that forgot to compare the business
  // would mix up their dates.
  for (const business of ['a', 'b']) {
    const db = before.business(business);
    for (const id of ['begun', 'awaited']) db.insert(purchaseOrders, { ...about, id, status: 'sent' });
    // The later day is written first, so the step has to take the latest date and not the last
    // row.
    for (const day of business === 'a' ? ['11', '09'] : ['12']) {
      const received_at = `2026-01-${day}T03:00:00.000Z`;
      const receipt = { outlet_id: 'tebet', user_id: 'rani', received_at, approver_user_id: null };
      db.insert(stockReceipts, { ...receipt, purchase_order_id: 'begun' });
      // A delivery without an order, which must not give a date to any.
      db.insert(stockReceipts, receipt);
    }
  }
  before.close();
  const sql = new DatabaseSync(file);
  // Puts the file back to before the step: the column is empty, and the records of the version and
  // of the steps for this table are gone, so that opening it runs them again.
  sql.exec(`UPDATE purchase_orders SET updated_at = NULL;
    DELETE FROM core_schema WHERE name = 'version' OR name LIKE 'step purchase_orders:%'`);
  sql.close();

  const store = new Store(file);
  const cameAt = (business: string) =>
    store
      .business(business)
      .list(purchaseOrders, {}, { order: 'id' })
      .map(({ updated_at }) => updated_at);
  // Sorted by id, awaited comes before begun. Nothing has come of it, so it keeps no date.
  expect(cameAt('a')).toEqual([undefined, '2026-01-11T03:00:00.000Z']);
  expect(cameAt('b')).toEqual([undefined, '2026-01-12T03:00:00.000Z']);
  store.close();
});
