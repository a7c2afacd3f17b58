/*
 * Runs a test server and checks that one sum of money comes out the same wherever it is reported:
 * in the drawer, the shift reports, the sales report, the dashboard and the shift history. A new
 * business and till are made for each test on a frozen clock, and the tests move that clock to the
 * next day to see on which day a payment, refund or void is counted. Requests write through the
 * till or the owner, then the reports are read back and compared with sums worked out by hand. The
 * shared `till` stands for the shift that is open now, so it is replaced after each change of day.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { tenants } from '../core/identity.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const DAY_MS = 86_400_000;
/**
 * 05:00 UTC is midday at UTC+7, far from either end of the business day, so a few minutes added in
 * a test don't change the date. Starting two days back keeps the second day in the past by the
 * real clock, too.
 */
const noon = new Date(Date.now() - 2 * DAY_MS).setUTCHours(5, 0, 0, 0);
const today = businessToday(noon, outletClock({}));
const tomorrow = addDays(today, 1);

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  // Only `Date` is faked. Timers keep running, so requests to the server can still finish while
  // the date stands still.
  vi.useFakeTimers({ toFake: ['Date'], now: noon });
  shop = await server.business();
  till = await openTill(shop);
});
afterEach(() => vi.useRealTimers());

const event = () => ({ client_event_id: randomUUID() });
const paidBy = (method: string, amount = 28_000) => ({ payment: { method, amount } });
const reportOf = async (from: string, to = from) =>
  (await shop.owner.get(`/v1/reports/sales?from=${from}&to=${to}`)).body;
const moneyOf = async (from: string, to = from) => (await reportOf(from, to)).summary;
const reverse = (id: string, how: 'void' | 'refund', more: object = {}) =>
  shop.owner.post(`/v1/orders/${id}/${how}`, { ...event(), reason: 'Salah', ...more });
/**
 * Closes the shift that `till` holds at this moment and returns its final report, so call it
 * before `till` is replaced.
 */
const closeShift = async (counted_cash: number) => {
  const body = { ...event(), counted_cash, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, body);
  return (await shop.owner.get(`/v1/shifts/${till.shiftId}/z-report`)).body;
};

test('the drawer, the sales report, the dashboard and the history know one sum of money', async () => {
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  const ahead = { ...event(), outlet_id: shop.outlet.id, ...paidBy('cash', 100_000) };
  await till.post(`/v1/customers/${id}/stored-value/topup`, ahead);
  // Neither this sale nor the one on the tab brings in money: the first uses up part of the
  // 100.000 paid ahead, the second leaves a debt. Both still count as sales.
  await till.post('/v1/sales', aSale(shop.outlet.id, { customer_id: id, ...paidBy('stored_value') }));
  const owed = { customer_id: id, ...paidBy('tab'), bon: { customer_id: id } };
  await till.post('/v1/sales', aSale(shop.outlet.id, owed));
  await till.post('/v1/sales', aSale(shop.outlet.id));

  // Received is 100.000 paid ahead and 28.000 for the one cash sale. Gross sales are three times
  // 28.000, however each was paid.
  const money = { received_minor: 128_000, gross_sales_minor: 84_000 };
  expect(await moneyOf(today)).toMatchObject({ ...money, paid_ahead_minor: 100_000, debts_paid_minor: 0 });
  // The two times are the top-up and the cash sale. The exact comparison also proves that stored
  // value and the tab don't appear as ways in which money came.
  expect((await reportOf(today)).money_by_method).toEqual([
    { method: 'cash', times: 2, amount_minor: 128_000 },
  ]);
  const dashboard = await shop.owner.get(`/v1/dashboard/figures?from=${today}&to=${today}`);
  expect(dashboard.body.summary).toMatchObject(money);
  expect(await closeShift(128_000)).toMatchObject({ variance: 0 });
  const history = await shop.owner.get(`/v1/reports/shifts?from=${today}&to=${today}`);
  expect(history.body.rows).toMatchObject([{ received_minor: 128_000, total_sales_minor: 84_000 }]);

  vi.setSystemTime(noon + DAY_MS);
  till = await openTill(shop);
  // The sale on the tab left the only debt, so the first row is the one to settle.
  const [debt] = shop.db.list(debts);
  const settled = { ...event(), outlet_id: shop.outlet.id, ...paidBy('qris') };
  await till.post(`/v1/debts/${debt!.id}/payments`, settled);
  const given = { ...event(), outlet_id: shop.outlet.id, amount_minor: 30_000, reason: 'Pindah kota' };
  await shop.owner.post(`/v1/customers/${id}/stored-value/cash-out`, given);
  // 28.000 came by QRIS for the old debt and 30.000 of stored value went back in cash, which makes
  // -2.000 on a day without any sale.
  expect(await moneyOf(tomorrow)).toMatchObject({
    received_minor: -2_000,
    gross_sales_minor: 0,
    paid_ahead_minor: -30_000,
    debts_paid_minor: 28_000,
  });
  // Each fits a bank's list, or a drawer.
  const table = await shop.owner.get(
    `/v1/reports/sales?from=${tomorrow}&to=${tomorrow}&format=csv&projection=by_payment_method`,
  );
  // Nothing was sold by either method, so the four figures before the last are 0 and only the
  // money itself is told.
  expect(table.body).toMatch(/QRIS,0,0,0,0,28000\r?\nTunai,0,0,0,0,-30000/);
});

test('goods that left without all of their money are owed for, until the rest comes on another day', async () => {
  const titipan = {
    kind: 'preorder' as const,
    device_id: till.deviceId,
    nota_letter: 'A',
    nota_seq: 1,
    bags: 1,
    customer_name: 'Bu Rina',
    ready_at: new Date(noon).toISOString(),
    pay_timing: 'pickup' as const,
  };
  const lines = [aLine({ unit_price_minor: 28_000 })];
  const { body } = await till.outbox.post('/v1/orders', anOrder(shop.outlet.id, { lines, titipan }));
  // Only 10.000 of the 28.000 are brought when the goods are fetched, so the sale counts in full
  // today and 18.000 stay unpaid.
  const gone = { ...event(), queued: true, ...paidBy('cash', 10_000) };
  await till.outbox.post(`/v1/titipan/${body.order_id}/collect`, gone);
  const first = {
    gross_sales_minor: 28_000,
    received_minor: 10_000,
    unpaid_minor: 18_000,
    debts_paid_minor: 0,
  };
  expect(await moneyOf(today)).toMatchObject(first);
  await closeShift(10_000);

  vi.setSystemTime(noon + DAY_MS);
  till = await openTill(shop);
  await till.post(`/v1/orders/${body.order_id}/partial-pay`, { ...event(), method: 'cash', amount: 18_000 });
  // The rest belongs to the day on which it came. The first day must read as it did before, or a
  // report already printed would no longer hold.
  expect(await moneyOf(today)).toMatchObject(first);
  const rest = { received_minor: 18_000, paid_ahead_minor: 0, debts_paid_minor: 18_000, unpaid_minor: 0 };
  expect(await moneyOf(tomorrow)).toMatchObject({ gross_sales_minor: 0, ...rest });
  // Seen over both days, the sale and its rest fall within one span: the 18.000 cancel out and are
  // neither unpaid nor an old debt that was paid.
  expect(await moneyOf(today, tomorrow)).toMatchObject({
    received_minor: 28_000,
    unpaid_minor: 0,
    debts_paid_minor: 0,
  });
});

/** 30.200 are paid ahead, then a dish is cancelled: 15.500 stay, 14.500 go back, and 200 for which there are no coins. */
async function aBillWithRoundedChange(): Promise<string> {
  // To the nearest 500, the 14.700 of the cancelled dish become 14.500 in cash. The strategy has
  // to be set before the bill is closed.
  shop.db.update(outlets, shop.outlet.id, { rounding_strategy: 'nearest_500' });
  const [stays, goes] = [aLine({ unit_price_minor: 15_500 }), aLine({ unit_price_minor: 14_700 })];
  const { body } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [stays, goes] }));
  const id: string = body.order_id;
  const part = { ...event(), method: 'cash', amount: 30_200, bill_total_minor: 30_200 };
  await till.post(`/v1/orders/${id}/partial-pay`, part);
  const cancelled = { ...event(), state: 'cancelled', reason: 'Habis' };
  await shop.owner.patch(`/v1/order-items/${body.line_ids[1]}/kitchen-state`, cancelled);
  vi.setSystemTime(noon + 60_000);
  // The deposit already covers the 15.500 that stay, so closing takes 0 and only hands cash back.
  const close = aClose([stays], { ...paidBy('cash', 0), dp_change_method: 'cash', queued: true });
  await till.outbox.post(`/v1/orders/${id}/close-and-pay`, { ...close, hand_back_cash_minor: 14_500 });
  return id;
}

test('what the change of a deposit was rounded by stays with its sale, and goes back with it', async () => {
  const id = await aBillWithRoundedChange();
  const { summary, by_payment_method } = await reportOf(today);
  // 30.200 came and 14.500 went back, which leaves 15.700: the 15.500 of the sale and 200 of
  // rounding.
  expect(summary).toMatchObject({
    received_minor: 15_700,
    rounding_total_minor: 200,
    net_sales_minor: 15_500,
  });
  expect(by_payment_method).toMatchObject([{ gross_minor: 15_700, refunded_minor: 0 }]);
  const { body: shift } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  // The shift counts the rounding within its net sales, unlike the summary above, which keeps the
  // 200 apart from its 15.500.
  expect(shift).toMatchObject({ net_sales: 15_700, rounding: 200, expected_cash: 15_700 });

  const { body } = await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`);
  expect(body.orders).toMatchObject([{ id, refund_cash_rounding_minor: 200 }]);
  vi.setSystemTime(noon + 120_000);
  // The whole sale goes back, and the 200 kept from the change go with it: 15.500 + 200 = 15.700.
  // Otherwise the drawer would keep 200 for a sale that no longer exists.
  expect((await reverse(id, 'refund', { amount: 15_500 })).body.cash_hand_over_minor).toBe(15_700);
  expect(await moneyOf(today)).toMatchObject({ received_minor: 0, net_sales_minor: 0 });
});

test('a sale that went back in two parts on two days leaves nothing in either report', async () => {
  shop.db.update(tenants, shop.tenantId, { cash_rounding_step: 1_000, cash_rounding_direction: 'down' });
  const lines = [aLine({ unit_price_minor: 43_500 }), aLine({ unit_price_minor: 15_500 })];
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, { lines }))).body;
  vi.setSystemTime(noon + 60_000);
  // Rounded down to a step of 1.000, 15.500 are handed over as 15.000, so 500 of the refund stay
  // in the drawer.
  const refund = await reverse(order_id, 'refund', { amount: 15_500 });
  expect(refund.body.cash_hand_over_minor).toBe(15_000);
  const first = await closeShift(44_000);
  // Of 59.000 the drawer keeps 44.000, while the goods that stayed are worth 43.500. The
  // difference is the 500 of rounding.
  expect(first).toMatchObject({ variance: 0, net_sales: 44_000, net_sales_pretax: 43_500 });

  vi.setSystemTime(noon + DAY_MS);
  till = await openTill(shop, 'cashier', 44_000);
  await reverse(order_id, 'void');
  const { body: second } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  // The void takes back only what the first day had left, rounding included, so the 44.000 that
  // the drawer opened with are gone.
  expect(second).toMatchObject({ net_sales: -44_000, net_sales_pretax: -43_500, expected_cash: 0 });
  const { by_day, summary } = await reportOf(today, tomorrow);
  expect(by_day.map(({ net }: { net: number }) => net)).toEqual([44_000, -44_000]);
  expect(summary).toMatchObject({ received_minor: 0, net_sales_minor: 0 });
  // On the second day nothing sold, let alone best.
  expect((await reportOf(tomorrow)).top_items).toEqual([]);
});

test('a shift has the taxes of its day, less those that went back', async () => {
  const taxes = { tax_total: 6_000, taxes_by_code: { PB1: 6_000 } };
  const lines = [
    aLine({ unit_price_minor: 60_000, line_tax_total: 6_000, line_taxes_by_code: { PB1: 6_000 } }),
  ];
  const sale = aSale(shop.outlet.id, { queued: true, lines, ...taxes });
  const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
  vi.setSystemTime(noon + 60_000);
  // 22.000 are a third of the 66.000 paid with tax, so 2.000 of the 6.000 in tax go back and 4.000
  // stay.
  await reverse(order_id, 'refund', { amount: 22_000 });
  await closeShift(44_000);
  vi.setSystemTime(noon + DAY_MS);
  till = await openTill(shop, 'cashier', 44_000);
  await reverse(order_id, 'void');
  await closeShift(0);

  const { rows } = (await shop.owner.get(`/v1/reports/shifts?from=${today}&to=${tomorrow}`)).body;
  // The later shift comes first. Its void takes back the 4.000 that remained, not the 6.000 first
  // charged.
  expect(rows.map(({ taxes_minor }: { taxes_minor: number }) => taxes_minor)).toEqual([-4_000, 4_000]);
  expect((await reportOf(today)).taxes.pb1_total_minor).toBe(4_000);
  expect((await reportOf(tomorrow)).taxes.pb1_total_minor).toBe(-4_000);
});
