/*
 * Checks how movements, deliveries and counts change a stock level and its cost, mostly through
 * the HTTP routes. Where a test needs a past that the routes wouldn't give it, it books straight
 * into the ledger. The helpers act on the variant held in size, which is new for each test and is
 * replaced where a test brings its own goods.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { bookMove, levelOf, stockLevels, stockMoves } from './ledger.ts';
import { changeMove } from './recost.ts';
import { stockValues } from './worth.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let size: string;
beforeEach(async () => {
  shop = await server.business();
  size = aSize();
});

/**
 * The variant starts without any move or count, so its level is unknown.
 */
function aSize(): string {
  const donut = { kind: 'good', name_localized: { 'id-ID': 'Donat' }, unit_price_minor: 8_000 };
  const { id } = addItem(shop.db, { ...donut, is_sellable: true, is_inventory_tracked: true });
  return shop.db.insert(itemVariants, { item_id: id, unit_price_minor: 8_000 }).id;
}

/**
 * The body is spread last, so a test can put in another variant or repeat an earlier
 * client_event_id.
 */
const move = (body: object, client: Client = shop.owner, headers = {}) =>
  client.post(
    '/v1/inventory/movements',
    { client_event_id: randomUUID(), outlet_id: shop.outlet.id, item_variant_id: size, ...body },
    headers,
  );
/**
 * Gives the number that is there. The server works out the difference.
 */
const count = (count_to: string) => move({ movement_type: 'count_correction', count_to });
const receive = (line: object, client: Client = shop.owner) =>
  client.post('/v1/inventory/receive', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    lines: [{ item_variant_id: size, ...line }],
  });

/**
 * A level that was never counted has no number to rely on, so it is told apart from 0.
 */
async function level() {
  const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}`);
  const { quantity, never_counted } = body.levels.find(
    (row: { item_variant_id: string }) => row.item_variant_id === size,
  );
  return never_counted ? 'unknown' : quantity;
}

test('stock is counted, added to and thrown away, each once', async () => {
  expect(await level()).toBe('unknown');
  expect((await count('12')).body).toEqual({ delta: '12', unsynced_tills: [] });
  // Both requests carry the same client_event_id, so 2.5 are taken once: 12 - 2.5 + 6 = 15.5.
  const once = { client_event_id: randomUUID(), movement_type: 'waste', quantity: '-2.5', reason: 'Basi' };
  await move(once);
  await move(once);
  await move({ movement_type: 'adjustment_in', quantity: '6' });
  expect(await level()).toBe('15.5');
  expect((await count('15')).body).toEqual({ delta: '-0.5', unsynced_tills: [] });
  // Somebody has looked, and it was right.
  expect((await move({ movement_type: 'count_correction', quantity: '0' })).body).toMatchObject({
    delta: '0',
  });
  expect(await level()).toBe('15');
});

// Something untouched is taken to start from nothing, so a first delivery of 6 makes 6. Once some
// have gone without a known start, there must have been more, and 6 coming in doesn't tell how
// many.
test.each([
  ['what is thrown away of something that nobody has counted', [['waste', '-2']], 'unknown'],
  ['what comes first', [['adjustment_in', '6']], '6'],
  [
    'what comes after some have gone',
    [
      ['waste', '-2'],
      ['adjustment_in', '6'],
    ],
    'unknown',
  ],
])('%s leaves the stock at %s', async (_what, moves, expected) => {
  // One after the other, because the order is what these cases differ in.
  for (const [movement_type, quantity] of moves) await move({ movement_type, quantity });
  expect(await level()).toBe(expected);
});

test.each([
  ['on an earlier day, and others come now', 30, 'unknown'],
  ['today, and the delivery is written down in the evening', 0, '4'],
])('more than had come was sold %s', async (_when, hours, expected) => {
  const { shelf, sell } = someGoods(shop, null);
  size = shelf.item_variant_id;
  const ago = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString();
  // Booked directly, since the delivery has to lie an hour before the sale.
  bookMove(shop.db, { ...shelf, kind: 'received', quantity: 24, at: ago(hours + 1) });
  // With 24 in and 60 out the level can't be right, so it turns unknown.
  sell(60, ago(hours));
  expect(await level()).toBe('unknown');
  await receive({ quantity: 40 });
  // On the same day the delivery is taken to have been there already: 24 - 60 + 40 = 4. Sales of
  // an earlier day can't have come from it.
  expect(await level()).toBe(expected);
  await count('40');
  sell(50);
  // After a real count the level is known and may go below zero: 40 - 50 = -10.
  expect(await level()).toBe('-10');
});

// The last two numbers say how many were sold and how many days ago. The first and third case
// differ only in the days: the next day's delivery makes 10 - 2 = 8, and a week later the level
// stays unknown. In the second, 12 were sold of the 10 that really came.
test.each([
  ['a wrong date, and it comes again the next day', '8', { had: 0, sold: 2, days: 1 }],
  ['been typed twice, and more was sold than had come', 'unknown', { had: 10, sold: 12, days: 1 }],
  ['been of something else, and others come a week later', 'unknown', { had: 0, sold: 2, days: 7 }],
])(
  'a delivery is set to nothing that had %s: the stock is %s',
  async (_why, expected, { had, sold, days }) => {
    const { shelf, sell } = someGoods(shop, null);
    size = shelf.item_variant_id;
    const at = new Date(Date.now() - days * 24 * 3_600_000).toISOString();
    if (had > 0) bookMove(shop.db, { ...shelf, kind: 'received', quantity: had, at });
    bookMove(shop.db, { ...shelf, kind: 'received', quantity: 10, at });
    sell(sold, at);
    // Both deliveries have the same time, so the turn tells which was booked last.
    const [wrong] = shop.db.list(stockMoves, { ...shelf, kind: 'received' }, { order: '-turn' });
    changeMove(shop.db, wrong!.id, { quantity: 0 });
    await receive({ quantity: 10 });
    expect(await level()).toBe(expected);
  },
);

// What comes in has to be positive and what goes out negative. The last case has the right sign,
// but 25 digits are too many.
test.each([
  ['adjustment_in', '-5'],
  ['adjustment_out', '5'],
  ['waste', '5'],
  ['adjustment_in', `1${'0'.repeat(24)}`],
])('nobody can enter "%s" with %s', async (movement_type, quantity) => {
  expect((await move({ movement_type, quantity })).body.error).toBe('stock_quantity_invalid');
  // A refused movement leaves nothing behind, not even a level.
  expect(await level()).toBe('unknown');
});

test('a cashier needs a manager, whose PIN does for everything that is entered together', async () => {
  const [cashier, manager] = [await shop.staff('cashier'), await shop.staff('manager')];
  const counted = { movement_type: 'count_correction', count_to: '4' };
  expect((await move(counted, cashier)).body.error).toBe('manager_override_required');
  expect((await receive({ quantity: 1 }, cashier)).body.error).toBe('manager_override_required');
  const asked = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { token } = (
    await cashier.post('/v1/auth/manager-override', { ...asked, capability: 'inventory.adjust' })
  ).body;
  const headers = { 'X-Manager-Override': `Bearer ${token}` };
  // The same approval is sent three times for three variants, and each time it has to be accepted.
  for (const item_variant_id of [size, aSize(), aSize()]) {
    expect((await move({ ...counted, item_variant_id }, cashier, headers)).status).toBe(200);
  }
  expect(await level()).toBe('4');
});

test('goods come in packs, and what they cost goes with each that is sold', async () => {
  // Two packs of 12 at 216,000 a pack are 24 pieces for 432,000.
  await receive({ quantity: 2, alt_unit_factor: 12, unit_cost_minor: 216_000 });
  await receive({ quantity: 12, unit_cost_minor: 0 });
  expect(await level()).toBe('36');
  // The 12 free ones bring the average down: 432,000 / 36 = 12,000 rupiah, kept in millionths.
  expect(shop.db.first(stockLevels, { item_variant_id: size })?.avg_micros).toBe(12_000_000_000);
  await move({ movement_type: 'waste', quantity: '-1' });
  expect(shop.db.first(stockMoves, { kind: 'waste' })).toMatchObject({
    unit_cost_micros: 12_000_000_000,
    cost_source: 'wac',
  });
});

test('what was counted before the first delivery costs what it did then, also where its count is told later', async () => {
  const { id, shelf, receive, sell } = someGoods(shop, null, { unit_cost_minor: 10_000 });
  sell(5, new Date(Date.now() - 1_800_000).toISOString());
  await receive({ quantity: 5, line_total_minor: 100_000 });
  await receive({ quantity: 5, line_total_minor: 30_000 });
  // Told last but dated an hour back, before the sale and both deliveries, so everything after it
  // has to be worked out again.
  await move({ item_variant_id: id, movement_type: 'count_correction', count_to: '10', ago_ms: 3_600_000 });
  sell(2);
  // Of the 10 counted at 10,000, 5 are left after the sale, worth 50,000. The deliveries add
  // 100,000 and 30,000, which makes 180,000 for 15, or 12,000 each. Selling 2 leaves 13 at that
  // cost.
  expect(levelOf(shop.db, shelf)).toMatchObject({ quantity: '13', worth: 13 * 12_000 });
  expect(shop.db.list(stockValues, shelf)).toEqual([]);
});
