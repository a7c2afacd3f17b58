/*
 * Follows preorders through the HTTP routes: marking goods as come, keeping stock for them, visits
 * and deposit terms, collection with money missing, and corrected deliveries. Each test gets a
 * newly opened shop and compares the board row with the stock levels or the answer of the route.
 * Requests through till.outbox stand for what a till recorded without a connection; they are
 * mostly accepted and adjusted where the same request at the counter would be refused.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { type TitipanStateRow, titipanStates } from '../titipan/rows.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';
import { cash, DAY_MS, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: Awaited<ReturnType<typeof openShop>>;
// Opened anew each time, since the tests change stock, settings and orders and count on the
// starting amounts.
beforeEach(async () => {
  shop = await openShop(server);
});

test('only what has come is kept for the customer, and the till can sell the rest', async () => {
  const { order, act, level, row } = shop;
  // The cursor is taken before the order is placed, so the later partial read must report the
  // level because of the order alone.
  const { cursor } = await level();
  const { order_id: id, preorder, goods_qty } = await order();
  expect([goods_qty, preorder]).toMatchObject([
    '3',
    { column: 'waiting', stock_ready: false, stock_free: '2', needs_action: [] },
  ]);
  // Three are wanted, yet nothing is held: demand by itself takes nothing from what the till can
  // sell.
  const changed = await level(`&changed_since=${encodeURIComponent(cursor)}`);
  expect(changed).toMatchObject({
    is_partial: true,
    levels: [{ quantity: '2', held_in_open_bills: null, preorder_demand: { qty: '3' } }],
  });

  // One of three keeps the order at "received", and goods_ready_at stays null until all have come.
  // The counted quantity stays 2; only the held part rises to 1.
  await act(id, 'lines-ready', { goods_ready_qty: 1 });
  expect(await row(id)).toMatchObject({ status: 'received', goods_ready_qty: '1', goods_ready_at: null });
  expect((await level()).levels).toMatchObject([
    { quantity: '2', held_in_open_bills: { qty: '1' }, reserved_for_preorders: { qty: '1' } },
  ]);

  // Accepted although the books count 2, because the mark is limited by the order and not by
  // stock. The quantity may be sent as text or as a number.
  await act(id, 'lines-ready', { goods_ready_qty: '3' });
  expect(await row(id)).toMatchObject({ status: 'ready', preorder: { column: 'ready' } });
  // Releasing sets the mark to 0 whatever quantity is sent, and the order falls back from "ready".
  await act(id, 'lines-ready', { goods_ready_qty: 0, release: true });
  expect(await row(id)).toMatchObject({ status: 'received', goods_ready_at: null });
  expect((await level()).levels).toMatchObject([{ held_in_open_bills: null }]);
});

test('goods on the shelf are free for one order, and not for the next once they are kept', async () => {
  const { order, act, row, umbrellas } = shop;
  const two = { lines: [umbrellas(2)] };
  // Both orders want the same two umbrellas, and neither holds them yet, so each sees them as
  // free.
  const [{ order_id: first }, { order_id: second }] = [await order({}, two), await order({}, two)];
  const stock = async (id: string) => (await row(id)).preorder!.stock_ready;
  expect([await stock(first), await stock(second)]).toEqual([true, true]);
  // The first order still counts its own kept goods as ready, while for the second none are left.
  await act(first, 'lines-ready', { goods_ready_qty: 2 });
  expect([await stock(first), await stock(second)]).toEqual([true, false]);
});

test('of goods that nobody counts, only people know whether they have come', async () => {
  const { order, db, row, umbrellas } = shop;
  const { order_id: counted } = await order();
  // The cake has no stock count, so its row must say so instead of claiming that none are there.
  const cake = addItem(db, {
    name_localized: { 'id-ID': 'Kue ulang tahun' },
    kind: 'good',
    is_sellable: true,
    unit_price_minor: 250_000,
  });
  const { id: item_variant_id } = db.insert(itemVariants, { item_id: cake.id, unit_price_minor: 250_000 });
  const lines = [{ ...umbrellas(1), item_id: cake.id, item_variant_id }];
  const { order_id: baked } = await order({}, { lines });
  // The field is absent for counted goods, hence undefined and not false.
  const isUncounted = async (id: string) => (await row(id)).preorder!.stock_uncounted;
  expect([await isUncounted(counted), await isUncounted(baked)]).toEqual([undefined, true]);
});

test('a mark without a connection takes back no later one, and never more than was ordered', async () => {
  const { order, act, row, till } = shop;
  const { order_id: id } = await order();
  // A time this many milliseconds from now, negative for the past.
  const at = (ms: number) => new Date(Date.now() + ms).toISOString();
  await act(id, 'lines-ready', { goods_ready_qty: 3 });
  const queued = (qty: number, client_created_at: string) =>
    act(id, 'lines-ready', { goods_ready_qty: qty, queued: true, client_created_at }, till.outbox);
  // Made a minute before the mark of 3 that is already stored, so it is ignored and the 3 stays.
  expect((await queued(2, at(-60_000))).body).toMatchObject({ ignored: 'newer_mark', goods_ready_qty: '3' });
  // Cut down to the 3 that were ordered; at the counter, 4 is already refused in the next test.
  expect((await queued(999, at(0))).body).toMatchObject({ goods_ready_qty: '3' });
  await act(id, 'collect', cash(135_000));
  // The goods have left, so the late mark is answered as "closed" and not as an error, and changes
  // nothing.
  expect((await queued(1, at(0))).body).toMatchObject({ ignored: 'closed', status: 'collected' });
  expect(await row(id)).toMatchObject({ goods_ready_qty: '3', preorder: { needs_action: [] } });
});

test('more than was ordered is refused, and so are goods that were only left here', async () => {
  const { order, act, row, till, aPreorder } = shop;
  const { order_id: id } = await order();
  // Kept for comparison: a refusal must leave the whole row as it was.
  const before = await row(id);
  const refused = await act(id, 'lines-ready', { goods_ready_qty: 4 });
  expect([refused.status, refused.body.error]).toEqual([422, 'preorder_ready_too_many']);
  expect(await row(id)).toEqual(before);

  // A day to fetch the goods that lies 366 days ahead is too far off to be accepted.
  const far = aPreorder({ ready_at: new Date(Date.now() + 366 * DAY_MS).toISOString() });
  expect((await till.post('/v1/orders', far)).body).toMatchObject({ error: 'titipan_edit_invalid' });
  // A drop-off reaches the same route, but has no quantity that could come, so it is turned away.
  const left = aPreorder({ kind: 'dropoff' });
  const bag = (await till.outbox.post('/v1/orders', { ...left, queued: true })).body.order_id;
  expect((await act(bag, 'lines-ready', { goods_ready_qty: 1 })).body.error).toBe('titipan_not_open');
});

test('preorders know their visit, and the terms of the day on which they were taken', async () => {
  const { order, row, db, outlet, act, deposit } = shop;
  // In force only while the first order is taken. The settings are emptied before the second, so
  // the 14 days on the first row must come from the order itself.
  db.update(titipanSettings, outlet.id, { settings: { dp_forfeit_enabled: true, dp_forfeit_days: 14 } });
  const visit_id = randomUUID();
  const { order_id: first } = await order({ dp_agreed_minor: 67_500 }, { visit_id });
  db.update(titipanSettings, outlet.id, { settings: {} });
  const { order_id: second } = await order({}, { visit_id });
  await deposit(first, 67_500);
  // All three have come, which starts the time for fetching; on the same day the forfeit can't be
  // due yet.
  await act(first, 'lines-ready', { goods_ready_qty: 3 });
  const shown = await row(first);
  expect(shown).toMatchObject({
    dp_forfeit_days: 14,
    dp_forfeit_cap_minor: 67_500,
    preorder: {
      visit_position: 1,
      visit_size: 2,
      forfeit_due: false,
      // Midnight in Jakarta.
      forfeit_deadline: expect.stringMatching(/T17:00:00/),
    },
  });
  expect(await row(second)).toMatchObject({
    dp_forfeit_days: null,
    preorder: { visit_position: 2, visit_size: 2 },
  });
});

test('goods that left without their money need somebody’s eye', async () => {
  const { order, act, row, till } = shop;
  const { order_id: id } = await order();
  // The goods were already handed over when this arrives, so it is accepted with the whole 135,000
  // unpaid.
  await act(id, 'collect', { ...cash(0), queued: true }, till.outbox);
  expect(await row(id)).toMatchObject({
    status: 'collected',
    preorder: { column: 'action', needs_action: ['bill_unbalanced'] },
  });
  // However many others were fetched since.
  const [{ id: _, ...other }] = shop.db.list(titipanStates, { id }) as [TitipanStateRow];
  // Fifty newer collected rows, none of them left short, try to push the unpaid one off the board.
  for (let n = 0; n < 50; n += 1) {
    const at = new Date(Date.now() + 60_000 + n).toISOString();
    shop.db.insert(titipanStates, { ...other, status_changed_at: at, left_short: undefined });
  }
  expect(await row(id)).toMatchObject({ preorder: { column: 'action' } });
  // Its customer pays a part at the counter, and never more than is missing.
  const pay = (amount: number) =>
    till.post(`/v1/orders/${id}/partial-pay`, { client_event_id: randomUUID(), method: 'cash', amount });
  // One over the missing amount is refused, and the answer names what is due.
  expect((await pay(135_001)).body).toMatchObject({ due_minor: 135_000 });
  expect((await pay(35_000)).status).toBe(200);
  // 135,000 less 35,000 leaves 100,000, so the order still needs attention.
  expect(await row(id)).toMatchObject({ balance_minor: 100_000, preorder: { column: 'action' } });
  // Another till had taken the rest, and more, and sends it now.
  const late = { client_event_id: randomUUID(), method: 'cash', amount: 105_000 };
  // From the outbox, 105,000 is taken although 100,000 was due. The bill is settled and the 5,000
  // too much is recorded.
  await till.outbox.post(`/v1/orders/${id}/partial-pay`, late);
  expect(await row(id)).toMatchObject({ overpaid_kept_minor: 5_000, preorder: { needs_action: [] } });
  // A refund is no money that is missing.
  const back = { reason: 'x', reason_code: 'quality', amount: 45_000, client_event_id: randomUUID() };
  expect((await shop.owner.post(`/v1/orders/${id}/refund`, back)).status).toBe(200);
  expect(await row(id)).toMatchObject({ paid_minor: 135_000, preorder: { needs_action: [] } });
});

test('whoever was promised what has never come waits for it again, the last one first', async () => {
  const { order, act, row, umbrellas, owner, outlet } = shop;
  const goods = umbrellas(1).item_variant_id!;
  const of = (quantity: number) => order({}, { lines: [umbrellas(quantity)] });
  // Placed in this order on purpose, since the latest promise is the first to give way.
  const [here, first, last] = [await of(2), await of(5), await of(40)];
  const ready = (id: string, count: number) => act(id, 'lines-ready', { goods_ready_qty: count });
  // These two come from the shelf before the delivery, which adds 100 more for the other orders.
  await ready(here.order_id, 2);
  const came = { outlet_id: outlet.id, lines: [{ item_variant_id: goods, quantity: 100 }] };
  await owner.post('/v1/inventory/receive', { client_event_id: randomUUID(), ...came });
  await ready(first.order_id, 5);
  await ready(last.order_id, 40);

  const path = `/v1/inventory/deliveries`;
  const [delivery] = (await owner.get(`${path}?outlet_id=${outlet.id}`)).body.deliveries;
  const correct = async (quantity: string) => {
    const lines = [{ id: delivery.lines[0].id, quantity }];
    const sent = { client_event_id: randomUUID(), lines };
    return (await owner.post(`${path}/${delivery.id}/correct`, sent)).body.wait_again;
  };
  // 2 on the shelf and 45 delivered make 47, just what the three orders keep (2 + 5 + 40).
  expect(await correct('45')).toBeUndefined();
  // Now 12 are there. After 2 and 5 for the earlier orders, 5 remain for the last, which goes back
  // to waiting.
  expect(await correct('10')).toEqual([`${last.nota_number.slice(4)} Budi`]);
  expect(await row(last.order_id)).toMatchObject({ status: 'received', goods_ready_qty: '5' });
  // Only the 2 from the shelf are left, so both later orders lose their 5 and the first one keeps
  // its goods.
  expect(await correct('0')).toHaveLength(2);
  for (const [{ order_id }, count] of [
    [here, '2'],
    [first, '0'],
    [last, '0'],
  ] as const)
    expect(await row(order_id)).toMatchObject({ goods_ready_qty: count });

  // Whoever stands before the shelf knows better than the books.
  await correct('10');
  // Marked by hand beyond what the books hold, and the next correction must not undo it.
  await ready(last.order_id, 40);
  expect(await correct('5')).toBeUndefined();
  expect(await row(last.order_id)).toMatchObject({ status: 'ready' });
});
