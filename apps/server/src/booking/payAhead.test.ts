import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type PaymentRow, payments } from '../bills/rows.ts';
import { tenants } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { startMidtrans } from '../testing/midtrans.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { openSalon, type Salon } from './salon.fixture.ts';

let server: TestServer;
let salon: Salon;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-08T02:00:00Z') });
  salon = await openSalon(server);
  salon.shop.db.insert(paymentMethods, {
    id: salon.shop.outlet.id,
    methods: [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never,
  });
});
afterEach(() => {
  vi.useRealTimers();
});

const byCode = { dp_amount: 13_000, dp_by_code: true };
const read = async (id: string) => (await salon.till.get(`/v1/bookings/${id}`)).body.booking;
const codeFor = async (id: string, amount = 13_000) =>
  (await salon.till.post(`/v1/bookings/${id}/qris`, { amount })).body;
async function payByCode({ charge_id, payment_id }: Awaited<ReturnType<typeof codeFor>>) {
  server.gateway.decide(charge_id, 'settled');
  const status = async () => (await salon.till.get(`/v1/payments/midtrans/qris/${payment_id}/status`)).body;
  await vi.waitFor(async () => expect(await status()).toEqual({ aggregator_status: 'settled' }));
}

test('a code holds the hour until it is paid, whoever still waits for the money', async () => {
  const { book, shop, till } = salon;
  const { body } = await book('2026-07-08 10:00', byCode);
  expect(body).toMatchObject({ status: 'pending_dp', hold_expires_at: '2026-07-08T02:30:00.000Z' });
  expect((await book('2026-07-08 10:00')).body.error).toBe('booking_slot_taken');
  expect((await till.post(`/v1/bookings/${body.id}/qris`, { amount: 65_001 })).status).toBe(422);

  const code = await codeFor(body.id);
  // Another till shows the same one: two could both be paid.
  expect((await codeFor(body.id)).payment_id).toBe(code.payment_id);
  await fetch(code.qr_string, { method: 'POST' });
  await vi.waitFor(async () =>
    expect(await read(body.id)).toMatchObject({ status: 'booked', dp_paid: 13_000 }),
  );
  // Asked again, nothing is added.
  await till.get(`/v1/payments/midtrans/qris/${code.payment_id}/status`);
  expect(await read(body.id)).toMatchObject({ dp_paid: 13_000, dp_method: 'qris_dynamic' });
  const { payment_breakdown } = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  expect(payment_breakdown).toEqual({ qris_dynamic: 13_000 });
  expect((await till.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`)).body.orders).toEqual([]);
});

test.each(['before', 'after'])(
  'what was ticked for a code is paid ahead once, also where the code’s money comes %s it',
  async (when) => {
    const { book, act, till } = salon;
    const { id } = (await book('2026-07-08 10:00', byCode)).body;
    const code = await codeFor(id);
    if (when === 'before') await payByCode(code);
    const payment = { method: 'qris_static', amount: 13_000, code_id: code.payment_id };
    expect((await act(id, 'pay', { payment, queued: true }, till.outbox)).status).toBe(200);
    if (when === 'after') await payByCode(code);
    expect(await read(id)).toMatchObject({ status: 'booked', dp_paid: 13_000 });
  },
);

test('a deposit by code that pays for two visits is corrected for one of them alone', async () => {
  const { book, act, shop, smoothing, till } = salon;
  const long = { item_id: smoothing, duration_min: 120 };
  const { id } = (await book('2026-07-08 18:00', { dp_amount: 250_000, dp_by_code: true }, long)).body;
  const code = await codeFor(id, 250_000);
  const payment = { method: 'qris_static', amount: 250_000, code_id: code.payment_id };
  expect((await act(id, 'pay', { payment, queued: true }, till.outbox)).status).toBe(200);
  await payByCode(code);
  await act(id, 'cancel', { choice: 'credit' });
  const next = (await book('2026-07-08 10:00', { credit_from_booking_id: id })).body;
  expect(next.dp_paid).toBe(65_000);

  const [half] = shop.db.list(payments, { amount: 65_000 }) as [PaymentRow];
  const correction = { client_event_id: randomUUID(), to_method: 'cash', reason: 'Salah pilih' };
  const path = `/v1/orders/${half.order_id}/payments/${half.id}/method`;
  expect((await shop.owner.post(path, correction)).status).toBe(200);
  const { rows } = (await till.get(`/v1/payments/qris-to-return?outlet_id=${shop.outlet.id}`)).body;
  expect(rows).toMatchObject([{ amount: 65_000 }]);
});

test('money that comes after the hour went to somebody else waits for a decision', async () => {
  const { book, at, shop, till } = salon;
  const { body: late } = await book('2026-07-08 10:00', byCode);
  const code = await codeFor(late.id);
  vi.setSystemTime(at('2026-07-08 09:31'));
  expect((await book('2026-07-08 10:00', { contact_name: 'Joko' })).status).toBe(200);
  expect((await codeFor(late.id)).error).toBe('booking_hold_expired');
  // The notice got lost: whoever looks at the booking hears of it.
  server.gateway.mood.isDown = true;
  server.gateway.decide(code.charge_id, 'settled');
  server.gateway.mood.isDown = false;
  expect(await read(late.id)).toMatchObject({ status: 'cancelled', dp_paid: 13_000 });
  const { rows } = (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body;
  expect(rows).toMatchObject([{ kind: 'dp_after_cancel', contact_name: 'Rina', amount: 13_000 }]);
});

test('whoever pays in cash, or calls off, can’t pay the code any more', async () => {
  const { book, act, till } = salon;
  const statusOf = async (id: string) =>
    (await till.get(`/v1/payments/midtrans/qris/${id}/status`)).body.aggregator_status;
  for (const [clock, end] of [
    ['10:00', (id: string) => act(id, 'pay', { payment: { method: 'cash', amount: 13_000 } })],
    ['12:00', (id: string) => act(id, 'cancel')],
  ] as const) {
    const { body } = await book(`2026-07-08 ${clock}`, byCode);
    const { payment_id } = await codeFor(body.id);
    expect((await end(body.id)).status).toBe(200);
    expect(await statusOf(payment_id)).toBe('cancelled');
  }
});

test('who pays all of it ahead owes nothing at the visit: taxes and service charge count, too', async () => {
  const { book, act, shop } = salon;
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false });
  shop.db.update(outlets, shop.outlet.id, { ppn_rate: '11', default_service_charge_pct: '5' });
  const { body } = await book('2026-07-08 10:00');
  const pay = (amount: number) => act(body.id, 'pay', { payment: { method: 'cash', amount } });
  // 65.000, 3.250 for the service, and 11 % of both.
  expect((await pay(75_759)).body.error).toBe('booking_dp_paid_in_full');
  expect((await pay(75_758)).body.booking).toMatchObject({ dp_paid: 75_758 });
});

test('a code whose time is over here makes room for another, also while Midtrans still takes it', async () => {
  const midtrans = await startMidtrans();
  const connections = { midtransKey: midtrans.key };
  const own = await startTestServer({ connections, midtransAt: midtrans.url });
  onTestFinished(() => own.close().then(midtrans.close));
  const { shop, till, book } = await openSalon(own);
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never;
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  shop.db.update(tenants, shop.tenantId, { is_sample: false });
  const { id } = (await book('2026-07-08 10:00', byCode)).body;
  const code = async () => (await till.post(`/v1/bookings/${id}/qris`, { amount: 13_000 })).body.payment_id;
  const first = await code();
  expect(await code()).toBe(first);
  vi.setSystemTime(Date.now() + 16 * 60_000);
  expect(await code()).not.toBe(first);
  await vi.waitFor(() =>
    expect(midtrans.codes.map((each) => each.transaction_status)).toEqual(['cancel', 'pending']),
  );
});

test.each(['tab', 'loyalty_points', 'stored_value'])('no visit is paid ahead by %s', async (method) => {
  const { body } = await salon.book('2026-07-08 10:00');
  const paid = await salon.act(body.id, 'pay', { payment: { method, amount: 13_000 } });
  expect(paid.body.error).toBe('payment_method_off');
});
