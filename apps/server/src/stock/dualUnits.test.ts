/*
 * Checks goods that are kept by weight and by piece at once, through the server's routes and on
 * the ledger directly. Each test opens a business of its own on one shared server, and most begin
 * with chickens(), which turns ordinary goods into weighed ones and returns the calls that act on
 * them. The figures follow from the average weight of a piece, so the steps within a test build on
 * each other and can't be reordered. The last test compares the ledger with a small model over
 * random sequences.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { changeItem } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';
import { bookCount, bookMove, levelOf, stockMoves } from './ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());

// What comes later counts as later, also within a millisecond.
beforeEach(() => {
  // Only Date is faked: it stands still during a test, while real timers go on running so that
  // requests can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
});
afterEach(() => {
  vi.useRealTimers();
});

/** Chickens that are sold by the kilogram. */
function chickens(shop: TestBusiness, kilograms: number | null) {
  // The goods start out with a weight but no pieces. Those appear only after start() or a
  // dual_unit set on the item.
  const goods = someGoods(shop, kilograms);
  changeItem(shop.db, goods.item.id, { kind: 'weight', weight_unit_label: 'kg' });
  const outlet_id = shop.outlet.id;
  const { id: item_variant_id } = goods;
  const path = `/v1/items/${goods.item.id}`;
  const start = (found: object) =>
    shop.owner.post(`${path}/dual-unit`, {
      client_event_id: randomUUID(),
      label: 'ekor',
      outlets: [{ outlet_id, item_variant_id, ...found }],
    });
  const set = (dual_unit: object | null) => shop.owner.patch(path, { dual_unit });
  const move = (body: object) =>
    shop.owner.post('/v1/inventory/movements', {
      client_event_id: randomUUID(),
      outlet_id,
      item_variant_id,
      movement_type: 'count_correction',
      ...body,
    });
  // Asks the route and not the table, so the tests also see which fields are left out when pieces
  // aren't kept.
  const level = async () => {
    const { levels } = (await shop.owner.get(`/v1/inventory/levels?outlet_id=${outlet_id}`)).body;
    return levels.find((one: { item_variant_id: string }) => one.item_variant_id === item_variant_id);
  };
  return { ...goods, start, set, move, level };
}

test('chickens are counted in pieces beside their weight, and each change moves both', async () => {
  const shop = await server.business();
  const { start, set, move, level, sell } = chickens(shop, 4.2);
  expect(await level()).not.toHaveProperty('pieces');

  expect((await start({ pieces: '3' })).status).toBe(204);
  const settings = { label: 'ekor', low_stock_unit: 'piece', reorder_threshold_pieces: 1 };
  await set(settings);
  expect(await level()).toMatchObject({
    piece_unit_label: 'ekor',
    base_unit_label: 'kg',
    quantity: '4.2',
    pieces: '3',
    avg_qty_per_piece: '1.4',
    reorder_threshold_pieces: 1,
  });

  // Nobody says how many pieces that was: 1.3 kg at 1.4 kg each is about 0.93, so one leaves.
  sell(1.3);
  expect(await level()).toMatchObject({ quantity: '2.9', pieces: '2' });
  // Somebody looks: there are two, and the weight is what the books say.
  await move({ count_to_pieces: '2', keep_weight: true });
  // The weight was kept, so the average moves instead: 2.9 / 2 = 1.45. The waste of one piece
  // below then takes exactly that much.
  expect(await level()).toMatchObject({ quantity: '2.9', pieces: '2', avg_qty_per_piece: '1.45' });
  await move({ movement_type: 'waste', pieces: '1' });
  expect(await level()).toMatchObject({ quantity: '1.45', pieces: '1' });
  await move({ count_to_pieces: '0' });
  expect(await level()).toMatchObject({ quantity: '0', pieces: '0' });

  // Nobody can know what the next one weighs, until somebody says so.
  expect(await move({ count_to_pieces: '2' })).toMatchObject({
    status: 422,
    body: { error: 'dual_unit_weight_required' },
  });
  // With nothing left there is no average to go by, and this figure stands in for it: 2 pieces at
  // 1.2 kg are 2.4 kg.
  await set({ ...settings, nominal_qty_per_piece: '1.2' });
  await move({ count_to_pieces: '2' });
  expect(await level()).toMatchObject({ quantity: '2.4', pieces: '2' });

  await set(null);
  expect(await level()).not.toHaveProperty('pieces');
  // Switching it on again doesn't bring the old 2 pieces back. The weight was never touched, so
  // 2.4 kg now stand beside 0 pieces.
  await set(settings);
  expect(await level()).toMatchObject({ quantity: '2.4', pieces: '0' });
});

test('chickens come in by the piece or the invoice’s total, and somebody says whether old ones are left', async () => {
  const shop = await server.business();
  // A second outlet for the transfer, copied from the first with another id and name.
  const { id: other } = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  const { start, level, receive, shelf, id, left } = chickens(shop, 0.4);
  await start({ pieces: '0' });
  const came = { quantity: 6, pieces: '4', line_total_minor: 300_000 };
  // Somebody else has thrown the rest away by the time that this arrives.
  await receive({ ...came, settle: { seen_quantity: '0.5', old_pieces: '0' } });
  // The settlement was made for 0.5 kg, but the books hold 0.4, so it isn't applied: 0.4 + 6 =
  // 6.4, where writing off the old rest would have left 6.
  expect(await level()).toMatchObject({ quantity: '6.4', pieces: '4' });
  // The cost goes by weight, not by piece: 300_000 / 6 kg = 50_000 a kilogram, in micros.
  expect(shop.db.first(stockMoves, { ...shelf, kind: 'received' })?.unit_cost_micros).toBe(50_000 * 1e6);

  const lines = [{ item_variant_id: id, quantity: '3', pieces: '2' }];
  const about = {
    client_event_id: randomUUID(),
    source_outlet_id: shelf.outlet_id,
    destination_outlet_id: other,
  };
  await shop.owner.post('/v1/stock-transfers', { ...about, lines });
  expect(await level()).toMatchObject({ quantity: '3.4', pieces: '2' });
  // The pieces travel with the weight: what left the first shelf, 3 kg and 2 pieces, stands on the
  // other.
  expect([left(other), levelOf(shop.db, { ...shelf, outlet_id: other })?.pieces]).toEqual(['3', 2]);
});

// Here the weight seen is the weight in the books, so the answer counts. No old pieces means that
// the 0.4 kg are gone and 6 remain; one old piece keeps them, and makes 4 + 1 = 5.
test.each([
  ['0', { quantity: '6', pieces: '4' }],
  ['1', { quantity: '6.4', pieces: '5' }],
])('of weight without pieces, %s were left', async (old_pieces, now) => {
  const shop = await server.business();
  const { start, level, receive } = chickens(shop, 0.4);
  await start({ pieces: '0' });
  await receive({ quantity: 6, pieces: '4', settle: { seen_quantity: '0.4', old_pieces } });
  expect(await level()).toMatchObject(now);
});

test('a sale takes the pieces that the till has counted, and a void brings them back', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'owner');
  const { start, level, item, id: item_variant_id, shelf } = chickens(shop, 8);
  await start({ pieces: '5' });
  const chicken = { item_id: item.id, item_variant_id, is_open_item: false, unit_price_minor: 0 };
  // Goes through the outbox as a queued sale and hands back the order's id, which the void needs.
  const sell = async (line: object) => {
    const lines = [aLine({ ...chicken, ...line })];
    const { status, body } = await till.outbox.post('/v1/sales', {
      ...aSale(shelf.outlet_id, { lines }),
      queued: true,
    });
    expect(status).toBe(200);
    return body.order_id as string;
  };
  const two = await sell({ quantity: 2, pieces: 2 });
  expect(await level()).toMatchObject({ quantity: '6', pieces: '3' });
  // Nobody has counted those, and such a number nobody can have.
  await sell({ quantity: 2, pieces: -4 });
  // The -4 is passed over and the average decides: 6 kg / 3 pieces is 2 kg each, so 2 kg take one
  // piece.
  expect(await level()).toMatchObject({ quantity: '4', pieces: '2' });
  const why = { actor_user_id: till.user.id, reason: 'x', client_event_id: randomUUID() };
  await till.post(`/v1/orders/${two}/void`, why);
  // The void returns the 2 pieces that this sale had counted. Reckoned from the present average, 4
  // kg / 2 pieces, it would have been only one.
  expect(await level()).toMatchObject({ quantity: '6', pieces: '4' });

  const lines = [aLine({ ...chicken, quantity: 1.5, pieces: 1 })];
  await till.outbox.post('/v1/orders', anOrder(shelf.outlet_id, { lines }));
  // An open order holds its goods without taking them, so the pieces stay at 4.
  expect(await level()).toMatchObject({ pieces: '4', held_in_open_bills: { qty: '1.5', pieces: '1' } });
});

test('a count of chickens takes what somebody found out, and the rest from what one weighs', async () => {
  const shop = await server.business();
  const { start, level, id, sell } = chickens(shop, 4.2);
  await start({ pieces: '3' });
  const { id: countId } = (
    await shop.owner.post('/v1/stock-counts', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      scope: 'all',
    })
  ).body;
  // Sends one entry that sets the count. Whatever the caller leaves out stays unknown, with the
  // quantity as null.
  const found = async (entry: object) => {
    const about = { id: randomUUID(), item_variant_id: id, kind: 'set', quantity: null, ago_ms: 0 };
    const entries = [{ ...about, ...entry }];
    const path = `/v1/stock-counts/${countId}/entries`;
    return (await shop.owner.post(path, { client_id: 'phone', entries })).body;
  };
  const booked = { expected: '4.2', expected_pieces: '3' };
  expect((await found({ pieces: '3' })).figures).toMatchObject([{ ...booked, counted: '4.2', pieces: '3' }]);
  // One weighs 4.2 / 3 = 1.4 kg, so 2 pieces are put at 2.8 kg, and the answer marks the weight as
  // estimated.
  expect((await found({ pieces: '2' })).figures).toMatchObject([
    { ...booked, counted: '2.8', pieces: '2', estimated: 'weight' },
  ]);
  expect((await found({ pieces: '2', keep_weight: true })).figures).toMatchObject([{ counted: '4.2' }]);
  // The other way round: 2.9 / 1.4 is about 2.07, hence 2 pieces.
  expect((await found({ quantity: '2.9' })).figures).toMatchObject([{ pieces: '2', estimated: 'pieces' }]);
  // An entry with neither figure takes the item out of the count again.
  expect((await found({})).cleared).toEqual([id]);
  const { entries } = await found({ pieces: '2', quantity: '2.9' });
  // Sold after the counting but before the finish, so it must come off what was counted: 2.9 -
  // 1.45 = 1.45 kg, and 2 - 1 = 1 piece.
  sell(1.45);
  const finish = { client_event_id: randomUUID(), entries };
  expect((await shop.owner.post(`/v1/stock-counts/${countId}/finish`, finish)).body).toMatchObject({
    counted: 1,
    differences: 1,
    skipped: 0,
  });
  expect(await level()).toMatchObject({ quantity: '1.45', pieces: '1' });
});

test('only what has a weight is counted in both', async () => {
  const shop = await server.business();
  const { item } = someGoods(shop, 3);
  // No outlets are named, so the refusal can come only from the item itself.
  const body = { client_event_id: randomUUID(), label: 'ekor', outlets: [] };
  expect(await shop.owner.post(`/v1/items/${item.id}/dual-unit`, body)).toMatchObject({
    status: 422,
    body: { error: 'dual_unit_needs_weight' },
  });
});

test('pieces are the last count less what has left since, in whatever order it gets here', async () => {
  const shop = await server.business();
  // With so few days to draw from, steps often share a time, which puts the rule for ties to the
  // test as well.
  const time = fc.integer({ min: 1, max: 20 });
  const pieces = fc.integer({ min: 1, max: 9 });
  const step = fc.record({ isCount: fc.boolean(), time, pieces });
  const steps = fc.array(step, { minLength: 2, maxLength: 10 });
  for (const order of fc.sample(steps, 60)) {
    // Fresh goods for each sequence, so that no moves are left over from the one before.
    const { shelf, item } = chickens(shop, 0);
    changeItem(shop.db, item.id, { dual_unit: { label: 'ekor' } });
    for (const { isCount, time, pieces } of order) {
      const at = new Date(Date.UTC(2026, 1, time)).toISOString();
      if (isCount) bookCount(shop.db, { ...shelf, at, counted: pieces * 2, pieces });
      else bookMove(shop.db, { ...shelf, at, kind: 'sold', quantity: -pieces * 1.5, pieces: -pieces });
    }
    // Of what happened at the same time, the later one is what got here later.
    const happened = order.toSorted((a, b) => a.time - b.time);
    // Without a count this is -1: the slice then takes every sale and the start is 0, so the
    // pieces go below zero. With a sale of 1 on day 2, a count of 5 on day 3 and a sale of 2 on
    // day 4, only the last sale matters: 5 - 2 = 3.
    const last = happened.findLastIndex(({ isCount }) => isCount);
    const sold = happened.slice(last + 1);
    const left = sold.reduce((sum, { pieces }) => sum - pieces, happened[last]?.pieces ?? 0);
    expect(levelOf(shop.db, shelf)?.pieces).toBe(left);
    // The moves have to add up to the level too. In that example the count must stand for 6,
    // however late the sale of day 2 gets here: -1 + 6 - 2 = 3.
    const moved = shop.db.list(stockMoves, shelf).reduce((sum, move) => sum + (move.pieces ?? 0), 0);
    expect(moved).toBe(left);
  }
});
