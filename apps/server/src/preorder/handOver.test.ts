/*
 * Runs the hand-over of preorders over HTTP: rounding and loyalty points over several orders of
 * one moment, taxes that change after payment, and the shift in which the sale lands. One server
 * serves all tests, while `beforeEach` opens a new shop, so sums and shifts start afresh. Orders
 * that share a `moment_id` count as fetched together, and most sums here rest on that.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { tenants } from '../core/identity.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { cash, event, openShop } from './shop.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: Awaited<ReturnType<typeof openShop>>;
beforeEach(async () => {
  shop = await openShop(server);
  // The rounding tests need this step: it lets 30_070 become 30_100 in cash.
  shop.db.update(outlets, shop.outlet.id, { rounding_strategy: 'nearest_100' });
});

const priced = (unit_price_minor: number) => ({ lines: [aLine({ open_name: 'Stiker', unit_price_minor })] });
const shift = async () => (await shop.till.get(`/v1/shifts/${shop.till.shiftId}/x-report`)).body;

test('two orders that are fetched together are rounded once, and only in cash', async () => {
  const { order, act, outlet, till } = shop;
  const [{ order_id: first, balance_minor, nota_number }, { order_id: second }] = [
    await order({}, priced(10_050)),
    await order({}, priced(20_020)),
  ];
  // The balance is told unrounded, since it is not yet known whether cash will pay it.
  expect(balance_minor).toBe(10_050);
  // The same id in both calls is what makes them one payment.
  const moment = { moment_id: randomUUID() };
  expect((await act(first, 'collect', { ...cash(10_050), ...moment })).status).toBe(200);
  // Together the orders cost 30_070, which rounds up by 30 to 30_100. The first paid its exact
  // 10_050, so the last one carries the whole 30: 20_020 + 30 = 20_050.
  const last = { ...cash(20_050), ...moment, rounding_adjustment: 30 };
  expect((await act(second, 'collect', last)).status).toBe(200);
  // The drawer holds the 300_000 it opened with and 30_100 in cash, while the sales leave the
  // rounding out.
  expect(await shift()).toMatchObject({ expected_cash: 330_100, gross_sales: 30_070 });
  const { orders } = (await till.get(`/v1/orders/recent?outlet_id=${outlet.id}`)).body;
  expect(orders.at(-1)).toMatchObject({ id: first, preorder: { nota_number } });

  // A card pays the 10_050 to the rupiah, although the outlet rounds cash.
  const { order_id: byCard } = await order({}, priced(10_050));
  const card = { payment: { method: 'edc_card', amount: 10_050 } };
  expect((await act(byCard, 'collect', card)).status).toBe(200);
});

test('a member who fetches two orders in one go earns what one sale of their sum would', async () => {
  const { act, db, order, owner } = shop;
  // One point for each full 10_000. Two sales of 15_000 would earn 1 + 1, but their sum of 30_000
  // earns 3.
  await owner.put('/v1/loyalty-programs', { per_idr: 10_000, idr_per_point: 100, min_redemption_points: 0 });
  const { id: customer_id } = db.insert(customers, {
    name: 'Budi',
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  });
  const moment = { moment_id: randomUUID() };
  const together = [
    await order({}, { customer_id, ...priced(15_000) }),
    await order({}, { customer_id, ...priced(15_000) }),
  ];
  for (const { order_id } of together) await act(order_id, 'collect', { ...cash(15_000), ...moment });
  expect(db.get(customers, customer_id).loyalty_points).toBe(3);
  // After the refund 15_000 is left, which is worth 1 point, so 2 of the 3 are taken back.
  const back = { ...event(), reason: 'Salah', reason_code: 'other', amount: 15_000 };
  await owner.post(`/v1/orders/${together[0]!.order_id}/refund`, back);
  expect(db.get(customers, customer_id).loyalty_points).toBe(1);
});

test('nobody rounds more than the shop does, not even in several steps', async () => {
  const { order, act, row } = shop;
  const moment = { moment_id: randomUUID() };
  const [first, second] = [await order({}, priced(10_050)), await order({}, priced(10_050))];
  // 10_050 less 40 is 10_010, which is allowed once in this moment.
  const down = { ...cash(10_010), ...moment, rounding_adjustment: -40 };
  const refused = async (id: string, body: object) => (await act(id, 'collect', body)).body;
  // The payment and the adjustment add up, but 1_050 is far more than a step of 100. The answer
  // names the full sum as due.
  expect(await refused(first.order_id, { ...cash(9_000), rounding_adjustment: -1_050 })).toMatchObject({
    error: 'payment_sum_mismatch',
    due_minor: 10_050,
  });
  // The same 40 that cash may leave off is refused for a card.
  expect(
    await refused(first.order_id, {
      payment: { method: 'edc_card', amount: 10_010 },
      rounding_adjustment: -40,
    }),
  ).toMatchObject({ error: 'payment_sum_mismatch' });
  expect((await act(first.order_id, 'collect', down)).status).toBe(200);
  // The second order alone could take the 40 off too, but the moment already holds -40 and would
  // come to -80.
  expect(await refused(second.order_id, down)).toMatchObject({ error: 'payment_sum_mismatch' });
  // A refusal leaves the order open and without a payment.
  expect(await row(second.order_id)).toMatchObject({ status: 'received', paid_minor: 0 });
});

test.each([
  ['none before', '0'],
  ['one that the prices held before', '11'],
])('a tax on top of the prices, with %s, asks nothing of whoever has paid', async (_before, ppn_rate) => {
  // The rate in force at the time of ordering comes from the table, and the one in force at
  // hand-over is set after the deposit.
  const { order, act, deposit, row, db, outlet, level } = shop;
  db.update(outlets, outlet.id, { ppn_rate });
  const { order_id: id } = await order({ pay_timing: 'now' });
  await deposit(id, 135_000);
  // From here on tax and a service charge would come on top. The service charge alone would add
  // 6_750 to the 135_000 that was paid.
  db.update(outlets, outlet.id, { ppn_rate: '11', default_service_charge_pct: '5' });
  db.update(tenants, db.tenantId!, { item_tax_inclusive_default: false });
  expect((await act(id, 'collect', { ...cash(0), picked_up_by: ' Sari ' })).body).toMatchObject({
    already_collected: false,
  });
  expect(await row(id)).toMatchObject({ status: 'collected', balance_minor: 0, grand_total_minor: 135_000 });
  // The shop had 2 and hands over 3, so the stock goes below zero instead of blocking the
  // customer.
  expect((await level()).levels).toMatchObject([{ quantity: '-1' }]);
  // Collecting again is answered as already done, not as an error.
  expect((await act(id, 'collect', cash(0))).body).toMatchObject({ already_collected: true });
});

test('goods that were paid in full are sold in the shift in which they are fetched, and keep none open before', async () => {
  const { order, act, deposit, outlet, till } = shop;
  const { order_id: id } = await order({ pay_timing: 'now' });
  await deposit(id, 135_000);
  // The float of 300_000 and the deposit of 135_000 make 435_000, so no variance means that the
  // deposit was counted in this drawer.
  const close = { ...event(), counted_cash: 435_000, closed_by_user_id: till.user.id };
  expect((await till.post(`/v1/shifts/${till.shiftId}/close`, close)).body).toMatchObject({ variance: 0 });
  const next = { ...event(), outlet_id: outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  const { body: opened } = await till.post('/v1/shifts', { ...next, opening_float: 100_000 });
  expect((await act(id, 'collect', cash(0))).status).toBe(200);
  // The second shift gets the sale but no money: its drawer stays at the float of 100_000, and the
  // 135_000 shows as a deposit applied.
  expect((await till.get(`/v1/shifts/${opened.id}/x-report`)).body).toMatchObject({
    gross_sales: 135_000,
    payment_breakdown: {},
    expected_cash: 100_000,
    preorder_deposits: { received_minor: 0, applied_minor: 135_000 },
  });
});
