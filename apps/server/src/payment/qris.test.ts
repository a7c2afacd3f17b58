import { randomUUID } from 'node:crypto';
import type { Tender } from '@meradin/wire/bills/bills';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { orders, type PaymentRow, payments } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { paymentMethods } from './paymentMethods.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
  shop.db.insert(paymentMethods, {
    id: shop.outlet.id,
    methods: ['qris_dynamic', 'qris_static'].map((method) => ({
      method,
      enabled: true,
      display_order: 1,
    })) as never,
  });
  till = await openTill(shop);
});
afterAll(() => server.close());

const lines = [aLine({ quantity: 1, unit_price_minor: 45_000 })];
const path = '/v1/payments/midtrans/qris';

async function billWithCode(amount = 45_000) {
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const { body: charge } = await till.post(`${path}/charge`, { order_id, amount });
  const status = async () => (await till.get(`${path}/${charge.payment_id}/status`)).body.aggregator_status;
  return { order_id, charge, status };
}
const payBy = (method: string, amount = 45_000) => aClose(lines, { payment: { method, amount } });

test('a guest pays the code on the phone, and the bill takes this money once', async () => {
  const { order_id, charge, status } = await billWithCode();
  expect(await till.post(`/v1/orders/${order_id}/close-and-pay`, payBy('qris_dynamic'))).toMatchObject({
    status: 422,
    body: { error: 'qris_not_settled', settled_minor: 0 },
  });
  const page = await fetch(charge.qr_string);
  expect(await page.text()).toContain('45.000');
  await fetch(charge.qr_string, { method: 'POST' });
  await vi.waitFor(async () => expect(await status()).toBe('settled'));

  expect((await till.get(`/v1/orders/${order_id}/live-charge`)).body).toMatchObject({
    payment_id: charge.payment_id,
    status: 'settled',
    amount: 45_000,
  });
  expect((await till.post(`${path}/${charge.payment_id}/cancel`)).body.error).toBe('payment_already_settled');
  expect((await till.post(`/v1/orders/${order_id}/close-and-pay`, payBy('qris_dynamic'))).status).toBe(200);
  expect((await till.get(`/v1/orders/${order_id}/live-charge`)).body.error).toBe('no_live_charge');
});

test('a code that a guest has paid is taken, though the outlet takes no codes any more', async () => {
  const { order_id, charge, status } = await billWithCode();
  await fetch(charge.qr_string, { method: 'POST' });
  await vi.waitFor(async () => expect(await status()).toBe('settled'));
  const { methods } = shop.db.get(paymentMethods, shop.outlet.id);
  shop.db.update(paymentMethods, shop.outlet.id, { methods: [] });
  const paid = await till.post(`/v1/orders/${order_id}/close-and-pay`, payBy('qris_dynamic'));
  shop.db.update(paymentMethods, shop.outlet.id, { methods });
  expect(paid.status).toBe(200);
});

test('a guest whose part others had paid pays it by code, also once the rest of the table has gone', async () => {
  const both = [...lines, aLine({ open_name: 'Soto', unit_price_minor: 30_000 })];
  const { order_id, line_ids } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: both })))
    .body;
  const { updated_at: bill_updated_at } = shop.db.get(orders, order_id);
  const split = {
    client_event_id: randomUUID(),
    parent_id: order_id,
    bill_updated_at,
    lines: [{ order_item_id: line_ids[0], units: 1 }],
  };
  const part = randomUUID();
  await till.post(`/v1/orders/${part}/close-and-pay`, aClose(lines, { split }));
  await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose([both[1]!]));
  const wrong = { client_event_id: randomUUID(), reason: 'Salah bon', opens_again: true };
  expect((await shop.owner.post(`/v1/orders/${part}/void`, wrong)).status).toBe(200);
  const { id } = shop.db.first(orders, { client_event_id: `again:${part}` })!;
  const { body: charge } = await till.post(`${path}/charge`, { order_id: id, amount: 45_000 });
  await fetch(charge.qr_string, { method: 'POST' });
  await vi.waitFor(async () =>
    expect((await till.get(`/v1/orders/${id}`)).body.qris_arrived_minor).toBe(45_000),
  );
  expect((await till.post(`/v1/orders/${id}/close-and-pay`, payBy('qris_dynamic'))).body).toMatchObject({
    status: 'closed',
  });
});

test('each till hears what has come by code for a bill that has grown, and no payment leaves it aside', async () => {
  const { order_id, charge, status } = await billWithCode();
  const heard = vi.fn();
  const stop = server.events.subscribe(({ event }) => heard('topic' in event && event.order_id));
  await fetch(charge.qr_string, { method: 'POST' });
  await vi.waitFor(async () => expect(await status()).toBe('settled'));
  stop();
  expect(heard).toHaveBeenCalledWith(order_id);

  const tea = aLine({ unit_price_minor: 15_000 });
  await till.post(`/v1/orders/${order_id}/lines`, { client_event_id: randomUUID(), lines: [tea] });
  expect((await till.get(`/v1/orders/${order_id}`)).body.qris_arrived_minor).toBe(45_000);
  const close = `/v1/orders/${order_id}/close-and-pay`;
  const pay = (payments: Tender[]) =>
    till.post(close, aClose([...lines, tea], { payment: { method: 'cash', amount: 60_000 }, payments }));
  expect((await pay([{ method: 'cash', amount: 60_000 }])).body).toMatchObject({
    error: 'qris_money_waits',
    settled_minor: 45_000,
  });
  const paid = await pay([
    { method: 'qris_dynamic', amount: 45_000 },
    { method: 'cash', amount: 15_000 },
  ]);
  expect(paid).toMatchObject({ status: 200, body: { grand_total: 60_000 } });
  expect(paid.body.qris_to_return_minor).toBeUndefined();
});

test('a bill has one code at a time, and no other payment beside it', async () => {
  const { order_id, charge } = await billWithCode();
  expect(await till.post(`${path}/charge`, { order_id, amount: 45_000 })).toMatchObject({
    status: 409,
    body: { error: 'aggregator_charge_exists', payment_id: charge.payment_id },
  });
  const close = `/v1/orders/${order_id}/close-and-pay`;
  expect((await till.post(close, payBy('cash'))).body.error).toBe('qris_charge_pending');
  expect((await till.post(`${path}/${charge.payment_id}/cancel`)).status).toBe(204);
  expect((await till.post(close, payBy('cash'))).status).toBe(200);
});

test.each(['before', 'after'])(
  'money for a bill that was paid in cash is kept for the guest, who paid by code %s the till told of it',
  async (when) => {
    const { order_id, charge, status } = await billWithCode();
    const payByCode = async () => {
      server.gateway.decide(charge.charge_id, 'settled');
      await vi.waitFor(async () => expect(await status()).toBe('settled'));
    };
    if (when === 'before') await payByCode();
    const cash = { ...payBy('cash'), queued: true };
    const booked = await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, cash);
    expect(booked.status).toBe(200);
    expect(booked.body.qris_to_return_minor).toBe(when === 'before' ? 45_000 : undefined);
    if (when === 'after') await payByCode();
    await vi.waitFor(() => {
      const [event] = shop.db.list(auditEvents, { event_type: 'qris_money_to_return', order_id });
      expect(event?.details).toMatchObject({ amount: 45_000 });
    });
    const { orders } = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body;
    const order = orders.find(({ id }: { id: string }) => id === order_id);
    expect(order).toMatchObject({ money_to_return_minor: 45_000, payments: [{ method: 'cash' }] });
    const toReturn = async () =>
      (await till.get(`/v1/payments/qris-to-return?outlet_id=${shop.outlet.id}`)).body.rows.filter(
        (row: { order_id: string }) => row.order_id === order_id,
      );
    expect(await toReturn()).toMatchObject([{ order_number: order.order_number, amount: 45_000 }]);
    const owed = async () => {
      const { liabilities } = (await shop.owner.get('/v1/accounting/balance-sheet?as_of=2099-01-01')).body;
      return liabilities.find(({ code }: { code: string }) => code === '22004')?.amount;
    };
    expect(await owed()).toBe(45_000);
    if (when === 'before') {
      server.gateway.decide(charge.charge_id, 'refunded');
    } else {
      // The provider never tells: somebody gave it back by hand.
      const [row] = await toReturn();
      const path = `/v1/payments/qris-to-return/${order_id}/done`;
      expect((await till.post(path, { charged_at: row.charged_at })).status).toBe(403);
      const manager = await shop.staff('manager');
      await manager.post(path, { charged_at: '2020-01-01T00:00:00.000Z' });
      expect(await toReturn()).toEqual([row]);
      await manager.post(path, { charged_at: row.charged_at });
      expect(shop.db.list(auditEvents, { event_type: 'qris_payment_refunded', order_id })).toMatchObject([
        { actor_user_id: manager.user.id, details: { amount: 45_000 } },
      ]);
    }
    await vi.waitFor(async () => expect(await toReturn()).toEqual([]));
    expect(await owed()).toBeUndefined();
  },
);

test.each([
  ['before a till without a connection told of it', 'before', true],
  ['after it had', 'after', true],
  ['just before the connection came back', 'before', false],
])(
  'what a cashier ticked for a code that the till couldn’t hear of counts once: it came %s',
  async (_, when, isLate) => {
    const { order_id, charge, status } = await billWithCode();
    const payByCode = async () => {
      server.gateway.decide(charge.charge_id, 'settled');
      await vi.waitFor(async () => expect(await status()).toBe('settled'));
    };
    if (when === 'before') await payByCode();
    const payment = { method: 'qris_static', amount: 45_000, code_id: charge.payment_id };
    const close = { ...aClose(lines, { payment }), queued: isLate };
    const paid = await (isLate ? till.outbox : till).post(`/v1/orders/${order_id}/close-and-pay`, close);
    expect([paid.status, paid.body.qris_to_return_minor]).toEqual([200, undefined]);
    if (when === 'after') await payByCode();
    const toReturn = async () =>
      (await till.get(`/v1/payments/qris-to-return?outlet_id=${shop.outlet.id}`)).body.rows.filter(
        (row: { order_id: string }) => row.order_id === order_id,
      );
    expect(await toReturn()).toEqual([]);
    expect(shop.db.list(auditEvents, { event_type: 'qris_money_to_return', order_id })).toEqual([]);

    // They had paid in cash, and by the code as well.
    const [{ id }] = shop.db.list(payments, { order_id }) as [PaymentRow];
    const correction = { client_event_id: randomUUID(), to_method: 'cash', reason: 'Salah pilih' };
    expect((await shop.owner.post(`/v1/orders/${order_id}/payments/${id}/method`, correction)).status).toBe(
      200,
    );
    expect(await toReturn()).toMatchObject([{ amount: 45_000 }]);
  },
);

test('what a guest paid counts for the bill that absorbs theirs', async () => {
  const [paid, other] = [await billWithCode(), await billWithCode()];
  server.gateway.decide(paid.charge.charge_id, 'settled');
  await vi.waitFor(async () => expect(await paid.status()).toBe('settled'));
  await till.post(`/v1/orders/${other.order_id}/absorb`, {
    client_event_id: randomUUID(),
    source_order_id: paid.order_id,
  });
  expect((await till.get(`/v1/orders/${other.order_id}/live-charge`)).body).toMatchObject({
    payment_id: paid.charge.payment_id,
    status: 'settled',
  });
});

test('one code may pay for several bills: they are one as soon as the money has come, and not before', async () => {
  const open = async () => (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body.order_id;
  const [first, other] = [await open(), await open()];
  const asked = { order_id: first, amount: 90_000, other_order_ids: [other, first] };
  const { body: charge } = await till.post(`${path}/charge`, asked);
  expect((await till.get(`/v1/orders/${other}`)).body.lines).toHaveLength(1);
  await fetch(charge.qr_string, { method: 'POST' });
  // Nobody has the payment open any more.
  await vi.waitFor(async () => expect((await till.get(`/v1/orders/${first}`)).body.lines).toHaveLength(2));

  const absorb = { client_event_id: randomUUID(), source_order_id: other };
  expect((await till.post(`/v1/orders/${first}/absorb`, absorb)).status).toBe(204);
  const both = aClose([...lines, ...lines], { payment: { method: 'qris_dynamic', amount: 90_000 } });
  expect((await till.post(`/v1/orders/${first}/close-and-pay`, both)).body.status).toBe('closed');
});

test('without the gateway there is no new code, and a payment is found once it answers again', async () => {
  const { order_id, charge, status } = await billWithCode();
  server.gateway.mood = { delaySeconds: 0, isDown: true };
  server.gateway.decide(charge.charge_id, 'settled');
  expect((await till.get(`${path}/${charge.payment_id}/status`)).status).toBe(503);
  server.gateway.mood = { delaySeconds: 0, isDown: false };
  expect(await status()).toBe('settled');
  shop.db.update(paymentMethods, shop.outlet.id, { methods: [] });
  expect((await till.post(`${path}/charge`, { order_id, amount: 1 })).body.error).toBe('midtrans_disabled');
});
