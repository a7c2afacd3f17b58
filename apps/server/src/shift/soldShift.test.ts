import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const start = Date.now();
const minute = (passed: number) => new Date(start + passed * 60_000).toISOString();
const at = (passed: number) => vi.setSystemTime(minute(passed));
const lines = [aLine({ unit_price_minor: 27_000 })];

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: start });
  shop = await server.business();
  till = await openTill(shop, 'cashier', 100_000);
});
afterEach(() => vi.useRealTimers());

const event = () => ({ client_event_id: randomUUID(), client_created_at: new Date().toISOString() });
const openBill = async (): Promise<string> =>
  (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body.order_id;
const payAhead = (bill: string, amount: number) =>
  till.post(`/v1/orders/${bill}/partial-pay`, { ...event(), method: 'cash', amount });
const closeBill = (bill: string, rest: number) => {
  const payment = { method: 'cash', amount: rest };
  return till.post(`/v1/orders/${bill}/close-and-pay`, aClose(lines, { ...event(), payment }));
};
const closeShift = async (carried: string[], counted_cash: number, counted?: number) => {
  const by = counted === undefined ? till : till.outbox;
  const { body } = await by.post(`/v1/shifts/${till.shiftId}/close`, {
    ...event(),
    ...(counted !== undefined && { client_closed_at: minute(counted) }),
    counted_cash,
    carry_tab_ids: carried,
    closed_by_user_id: till.user.id,
  });
  return body;
};
const openNext = async (opening_float: number) => {
  const about = { outlet_id: shop.outlet.id, device_id: till.deviceId, cashier_user_id: till.user.id };
  return (await till.post('/v1/shifts', { ...event(), ...about, opening_float })).body.id;
};
const sold = async (shift: string, report: 'x' | 'z') => {
  const { body } = await shop.owner.get(`/v1/shifts/${shift}/${report}-report`);
  return [body.tx_count, body.net_sales, body.payment_breakdown.cash ?? 0];
};

test('a bill that was paid ahead is sold by the shift that closes it, without any cash', async () => {
  const bill = await openBill();
  await payAhead(bill, 27_000);
  at(10);
  await closeShift([bill], 127_000);
  const next = await openNext(127_000);
  at(20);
  expect((await closeBill(bill, 0)).status).toBe(200);
  expect(await sold(till.shiftId, 'z')).toEqual([0, 0, 27_000]);
  expect(await sold(next, 'x')).toEqual([1, 27_000, 0]);
  // Whoever may join it hears the same.
  const { body } = await till.get(`/v1/shifts/running?outlet_id=${shop.outlet.id}`);
  expect(body.shift).toMatchObject({ tx_count: 1, sales_total: 27_000 });
});

test('a bill that has grown since a till was paid without a connection is sold once the rest is paid', async () => {
  const bill = await openBill();
  await till.post(`/v1/orders/${bill}/lines`, { ...event(), lines });
  const payment = { method: 'cash', amount: 27_000 };
  const paid = aClose(lines, { ...event(), payment, queued: true });
  const { body } = await till.outbox.post(`/v1/orders/${bill}/close-and-pay`, paid);
  expect(body.status).toBe('partial_paid');
  expect(await sold(till.shiftId, 'x')).toEqual([0, 0, 27_000]);
  const besides = async (shift: string) =>
    (await shop.owner.get(`/v1/shifts/${shift}/x-report`)).body.beside_sales;
  expect(await besides(till.shiftId)).toEqual({ ahead: 27_000, used: 0, debts: 0 });

  at(10);
  await closeShift([bill], 127_000);
  const next = await openNext(127_000);
  const all = [...lines, ...lines];
  const rest = aClose(all, { ...event(), payment });
  expect((await till.post(`/v1/orders/${bill}/close-and-pay`, rest)).body.status).toBe('closed');
  expect(await sold(next, 'x')).toEqual([1, 54_000, 27_000]);
  expect(await besides(next)).toEqual({ ahead: 0, used: 27_000, debts: 0 });
});

test('a bill that was closed after the count is sold once, in the next shift', async () => {
  const bill = await openBill();
  await payAhead(bill, 10_000);
  at(10);
  await closeBill(bill, 17_000);
  at(20);
  expect(await closeShift([bill], 110_000, 5)).toMatchObject({ expected_cash: 110_000 });
  const next = await openNext(127_000);
  expect(await sold(till.shiftId, 'z')).toEqual([0, 0, 10_000]);
  expect(await sold(next, 'x')).toEqual([1, 27_000, 17_000]);
});
