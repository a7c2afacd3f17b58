/*
 * Checks the dashboard's figures and its attention list through the API, each test with a business
 * of its own on one shared server. Sales, shifts and stock counts are made by request where
 * possible. Where time must have passed, the rows are changed in the database afterwards, since
 * the API stamps the present moment. The attention list is read repeatedly within a test, to show
 * that an entry appears or goes away with a single change.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { KitchenState } from '@meradin/wire/bills/bills';
import { afterAll, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { someGoods } from '../stock/goods.fixture.ts';
import { stockMoves } from '../stock/ledger.ts';
import { aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a day stands beside the same day last week, whose later hours tell what is still to come', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  // Without a guest count the field is left out of the request altogether, which the summary below
  // has to cope with.
  const sell = async (guest_count?: number) => {
    const sale = aSale(shop.outlet.id, guest_count ? { guest_count } : {});
    return (await till.post('/v1/sales', sale)).body.order_id;
  };
  await sell(3);
  await sell();
  const clock = outletClock(shop.outlet);
  const today = businessToday(Date.now(), clock);
  // The business day of six days ago begins where that of seven days ago ends, so a minute earlier
  // is the last minute of the same weekday last week.
  const lastMinute = new Date(businessDayStart(addDays(today, -6), clock).getTime() - 60_000);
  shop.db.update(orders, await sell(), { closed_at: lastMinute.toISOString() });

  const ask = (who = shop.owner) => who.get(`/v1/dashboard/figures?from=${today}&to=${today}`);
  const { body } = await ask();
  // The third sale was moved a week back, so two remain. The guests are 3 from the first sale and
  // 1 for the sale that named none.
  expect(body.summary).toMatchObject({ transactions_count: 2, guest_count: 4 });
  // The comparison covers the whole earlier day: its one sale fell in the last minute and still
  // shows up, however early in the day the test runs.
  expect(body.previous_period).toMatchObject({
    from: addDays(today, -7),
    by_hour: [{ gross: 28_000, tx_count: 1 }],
  });
  expect(body.top_items).toMatchObject([{ name_id: 'Latte', qty_sold: 2 }]);
  // The same request from the till's user is refused, so the figures need more than a valid login.
  expect((await ask(till)).status).toBe(403);
});

test('what came back whole is no best seller of the day', async () => {
  const shop = await server.business();
  const till = await openTill(shop);
  const lines = [aLine({ quantity: 3, open_name: 'Roti' }), aLine({ quantity: 2 })];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  // Three of three Roti come back and one of two Latte. The name finds the order line that each
  // refund has to point at.
  for (const [name, quantity] of [
    ['Roti', '3'],
    ['Latte', '1'],
  ] as const) {
    const [line] = shop.db.list(orderItems, { order_id, name });
    const back = {
      client_event_id: randomUUID(),
      reason: 'Salah',
      lines: [{ order_item_id: line!.id, quantity }],
    };
    expect((await shop.owner.post(`/v1/orders/${order_id}/refund`, back)).status).toBe(200);
  }
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const { body } = await shop.owner.get(`/v1/dashboard/figures?from=${today}&to=${today}`);
  // Roti is gone from the list. Latte keeps the 2 that were sold, with the returned one told
  // beside it instead of being taken off.
  expect(body.top_items).toMatchObject([{ name_id: 'Latte', qty_sold: 2, refunded_qty: 1 }]);
});

test('the dashboard tells a whole year, a report a quarter', async () => {
  const shop = await server.business();
  const ask = async (path: string) => (await shop.owner.get(path)).status;
  // 2028 is a leap year, so this range has 366 days and must pass; beginning one day earlier makes
  // 367 and is refused.
  const year = 'from=2028-01-01&to=2028-12-31';
  for (const part of ['figures', 'staff', 'promotions']) {
    // The part stands in both arrays so that a failure names the endpoint it came from.
    expect([part, await ask(`/v1/dashboard/${part}?${year}`)]).toEqual([part, 200]);
    expect([part, await ask(`/v1/dashboard/${part}?from=2027-12-31&to=2028-12-31`)]).toEqual([part, 422]);
  }
  expect(await ask(`/v1/reports/sales?${year}`)).toBe(422);
});

test('what things cost stays with those who may see the sales', async () => {
  const shop = await server.business();
  const manager = await shop.staff('manager');
  const day = businessToday(Date.now(), outletClock(shop.outlet));
  const till = await openTill(shop);
  const syrup = { 'id-ID': 'Sirup' };
  const about = { name_localized: syrup, kind: 'good', unit_price_minor: 28_000, unit_cost_minor: 10_000 };
  const { item } = (await shop.owner.post('/v1/items', about)).body;
  // aLine describes an open item by default. The fields set to undefined, here and for open_name
  // below, clear that, so the line refers to the real item and its cost.
  const goods = { item_id: item.id, item_variant_id: item.sole_variant_id, is_open_item: undefined };
  const lines = [aLine({ ...goods, open_name: undefined })];
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines }));
  const ask = async () => (await manager.get(`/v1/dashboard/figures?from=${day}&to=${day}`)).body;
  // Sold for 28,000 at a cost of 10,000, the item leaves 18,000.
  expect(await ask()).toMatchObject({
    cost_coverage: { costed_revenue_minor: 28_000 },
    costs: { gross_profit_minor: 18_000 },
  });
  // Takes the one capability away from the manager role, while the manager's session goes on as
  // before.
  const change = { role: 'manager', capability: 'report.sales.view', mode: 'deny' };
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  const without = await ask();
  expect(without.summary.transactions_count).toBe(1);
  // Comparing the set of values covers each field of costs without naming it, so a cost field
  // added later that still leaks a number would fail here.
  expect(new Set(Object.values(without.costs))).toEqual(new Set([0]));
  expect(without).not.toHaveProperty('cost_coverage');
});

test('tells what is short, what was left open and where cash was missing', async () => {
  const shop = await server.business();
  const attention = async () => (await shop.owner.get('/v1/dashboard/attention')).body;
  const about = { name_localized: { 'id-ID': 'Donat' }, kind: 'menu_item', unit_price_minor: 8_000 };
  // Without count_to the item is created but never counted, which must not be mistaken for a stock
  // of 0.
  const add = async (count_to?: string, more: object = {}) => {
    const { item } = (await shop.owner.post('/v1/items', { ...about, is_inventory_tracked: true, ...more }))
      .body;
    const stock = { outlet_id: shop.outlet.id, item_variant_id: item.sole_variant_id, count_to };
    const count = { client_event_id: randomUUID(), movement_type: 'count_correction', ...stock };
    if (count_to) await shop.owner.post('/v1/inventory/movements', count);
  };
  await add('0');
  await add('12');
  await add();
  await add('0', { is_inventory_tracked: false });
  // Two pieces is the limit, at 1.4 kg a piece: 2.8 kg makes 2 pieces and is low, 4.2 kg makes 3
  // and is not.
  const inPieces = { low_stock_unit: 'piece', reorder_threshold_pieces: 2, nominal_qty_per_piece: '1.4' };
  const chicken = { kind: 'weight', weight_unit_label: 'kg', dual_unit: { label: 'ekor', ...inPieces } };
  await add('2.8', chicken);
  await add('4.2', chicken);
  const till = await openTill(shop, 'cashier', 200_000);
  await till.post('/v1/orders', anOrder(shop.outlet.id));
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id))).body;
  // The second order is marked as a preorder, so only the first is expected among the open bills.
  shop.db.update(orders, order_id, { titipan: 'preorder' });
  // Of six items two are told: the one counted at 0 is out and the chicken at its limit is low.
  // The one with 12, the one never counted and the one whose stock is not tracked stay away.
  expect(await attention()).toMatchObject({
    open_bills: [expect.any(String)],
    stock: {
      negative: 0,
      out: 1,
      low: 1,
      rows: [
        { item_name: 'Donat', stock: 0 },
        { stock: 2, unit: 'ekor' },
      ],
    },
    forgotten_shifts: [],
    last_closes: [],
    open_drawers: [{ outlet_name: 'Tebet', expected_minor: 200_000 }],
  });

  // Moving the opening back by 24 hours is enough to make the open shift a forgotten one.
  const opened_at = new Date(Date.now() - 86_400_000).toISOString();
  shop.db.update(shifts, till.shiftId, { opened_at });
  expect((await attention()).forgotten_shifts).toMatchObject([{ outlet_name: 'Tebet', opened_at }]);

  const closed = { closed_at: new Date().toISOString(), expected_cash: 200_000, counted_cash: 185_000 };
  // Closing takes the shift out of both the forgotten ones and the open drawers. The 185,000
  // counted against 200,000 expected gives a variance of -15,000.
  shop.db.update(shifts, till.shiftId, closed);
  expect(await attention()).toMatchObject({
    forgotten_shifts: [],
    last_closes: [{ expected_minor: 200_000, counted_minor: 185_000, variance_minor: -15_000 }],
    open_drawers: [],
  });
});

test('a pay-out that never was explains what the count had found', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'manager', 200_000);
  const event = () => ({ client_event_id: randomUUID() });
  // With 15,000 paid out of 200,000 the drawer should hold 185,000. Counting 200,000 therefore
  // shows 15,000 too much.
  const paid = { type: 'pay_out', amount: 15_000, reason: 'Es', actor_user_id: till.user.id };
  const { body } = await till.post(`/v1/shifts/${till.shiftId}/till-movements`, { ...event(), ...paid });
  const count = { counted_cash: 200_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, { ...event(), ...count });
  const variance = async () =>
    (await shop.owner.get('/v1/dashboard/attention')).body.last_closes[0].variance_minor;
  expect(await variance()).toBe(15_000);
  const purpose = { kind: 'not_happened' };
  const items = [{ till_movement_id: body.id, expected_seq: 0 }];
  // Once the pay-out is declared never to have happened, 200,000 is expected again and the
  // variance becomes 0. It must follow the correction, although the shift is already closed.
  await shop.owner.post('/v1/pengeluaran/classify', { ...event(), purpose, reason: 'Salah', items });
  expect(await variance()).toBe(0);
});

test('a count that turned out to be wrong is shown as its closing had it', async () => {
  const shop = await server.business();
  const till = await openTill(shop, 'owner', 200_000);
  const event = () => ({ client_event_id: randomUUID() });
  // Ten times the expected 200,000, as if a digit too many had been typed.
  const count = { counted_cash: 2_000_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, { ...event(), ...count });
  const about = { outlet_id: shop.outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  const next = { ...event(), ...about, opening_float: 200_000, rest: 'miscounted' };
  // The next shift opens with the true amount and calls the earlier count wrong. Its status is
  // checked because a refused opening would leave the last close untouched and let the check below
  // pass for nothing.
  expect((await till.post('/v1/shifts', next)).status).toBe(200);
  expect((await shop.owner.get('/v1/dashboard/attention')).body.last_closes).toMatchObject([
    { expected_minor: 200_000, counted_minor: 2_000_000, variance_minor: 1_800_000 },
  ]);
});

test('a round is late after a quarter of an hour, where the kitchen has a display that says when it is done', async () => {
  // Soon after midnight, what was sent half an hour ago belongs to another day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setUTCHours(5, 0, 0, 0) });
  const shop = await server.business();
  const till = await openTill(shop);
  const rounds = async () => (await shop.owner.get('/v1/dashboard/attention')).body.late_rounds;
  // Sets the sending time and kitchen state on the order's line and returns what the attention
  // list should say of that round.
  const send = async (minutesAgo: number, kitchen_state: KitchenState = 'pending') => {
    const sent = (await till.post('/v1/orders', anOrder(shop.outlet.id))).body;
    const batch_sent_at = new Date(Date.now() - minutesAgo * 60_000).toISOString();
    const [line] = shop.db.list(orderItems, { order_id: sent.order_id });
    shop.db.update(orderItems, line!.id, { batch_sent_at, kitchen_state });
    return { order_number: sent.order_number, sent_at: batch_sent_at };
  };
  // Both are past fifteen minutes, one pending and one being prepared. They are expected in this
  // order, the longest waiting first.
  const late = [await send(24), await send(16, 'preparing')];
  // One minute short of the limit, so not late yet; the served one after it is done, however long
  // ago it was sent.
  await send(14);
  await send(30, 'served');
  // Nobody cooks for so long.
  await send(100);
  // The same rounds count for nothing while the outlet has no kitchen display, as nobody could
  // have marked them done. Switching uses_kds on is all that changes before the next check.
  expect(await rounds()).toEqual([]);
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
  expect(await rounds()).toMatchObject(late);

  const [first, second] = shop.db.list(orderItems);
  // The time is counted from when the line was sent, not from now, so it gives exactly the minutes
  // asked for.
  const doneAfter = (line: typeof first, minutes: number) => {
    const ready_at = new Date(Date.parse(line!.batch_sent_at) + minutes * 60_000).toISOString();
    shop.db.update(orderItems, line!.id, { kitchen_state: 'ready', ready_at });
  };
  doneAfter(first, 6);
  doneAfter(second, 10);
  // The mean of 6 and 10 minutes is 8, told in seconds. The five orders still count as running,
  // since a ready dish does not close its bill.
  expect((await shop.owner.get('/v1/dashboard/attention')).body.running).toMatchObject({
    by_channel: [{ fulfillment_type: 'dine_in', count: 5 }],
    ready_seconds: 8 * 60,
  });
});

test('what runs low tells for how long it lasts at the pace of the last days', async () => {
  const shop = await server.business();
  const about = { name_localized: { 'id-ID': 'Susu' }, kind: 'good', unit_price_minor: 8_000 };
  const { item } = (await shop.owner.post('/v1/items', { ...about, is_inventory_tracked: true })).body;
  await shop.owner.patch(`/v1/items/${item.id}`, { reorder_threshold: 10 });
  const stock = { outlet_id: shop.outlet.id, item_variant_id: item.sole_variant_id };
  // A count of 9 lies under the threshold of 10, which puts the item on the list.
  await shop.owner.post('/v1/inventory/movements', {
    client_event_id: randomUUID(),
    movement_type: 'count_correction',
    count_to: '9',
    ...stock,
  });
  const row = async () => (await shop.owner.get('/v1/dashboard/attention')).body.stock.rows[0];
  // Nothing has been sold yet, so there is no pace to reckon with and the field is left out.
  expect(await row()).not.toHaveProperty('days_left');
  const [opening] = shop.db.list(stockMoves, { outlet_id: shop.outlet.id });
  const at = new Date(Date.now() - 4 * 86_400_000).toISOString();
  // Copies the row of the count so that the item and outlet match, and turns it into a sale of 12
  // four days ago. As it lies before the count, the stock of 9 still stands.
  shop.db.insert(stockMoves, {
    ...opening!,
    id: randomUUID(),
    kind: 'sold',
    quantity: -12,
    counted: null,
    at,
  });
  // Twelve in four days is 3 a day, so 9 last about 3 days. The comparison is loose because the
  // clock moves on between the insert and the request.
  expect((await row()).days_left).toBeCloseTo(3, 1);
});

test('chips that are sold by weight from now on are neither short by their pieces nor last as long as these', async () => {
  const shop = await server.business();
  const chips = someGoods(shop, 28);
  const path = `/v1/items/${chips.item.id}`;
  await shop.owner.patch(path, { reorder_threshold: 10 });
  // A sale in pieces from the days before the change, which would set a pace if it were still
  // counted.
  chips.sell(12, new Date(Date.now() - 4 * 86_400_000).toISOString());
  const stock_recount = [{ ...chips.shelf, quantity: '7' }];
  // Changing the kind comes with a recount, so the 7 left are kilograms and not what remained of
  // the pieces.
  await shop.owner.patch(path, { kind: 'weight', weight_unit_label: 'kg', stock_recount });
  const short = async () => (await shop.owner.get('/v1/dashboard/attention')).body.stock.rows;
  // The threshold of 10 was set in pieces. Were it still applied, 7 kg would already be on the
  // list.
  expect([chips.left(), await short()]).toEqual(['7', []]);
  await shop.owner.patch(path, { reorder_threshold: 8 });
  // With a threshold of 8 set after the change, 7 kg is short. No days_left may appear, because 12
  // pieces sold say nothing about how fast kilograms go.
  expect(await short()).toEqual([expect.not.objectContaining({ days_left: expect.anything() })]);
});
