import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const lines = [aLine({ quantity: 1, unit_price_minor: 45_000 })];

test.each([
  ['isn’t missing from the sticker’s list', true, 28_000, 45_000],
  ['is the sticker’s as long as nobody says otherwise', false, 73_000, undefined],
])('money that a cashier saw come by a code %s', async (_, hasCome, sticker, byCode) => {
  const shop = await server.business();
  const methods = ['qris_dynamic', 'qris_static'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods: methods as never });
  const till = await openTill(shop);
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const { body: code } = await till.post('/v1/payments/midtrans/qris/charge', { order_id, amount: 45_000 });
  const seen = { method: 'qris_static', amount: 45_000, code_id: code.payment_id };
  await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose(lines, { payment: seen }));
  await till.post('/v1/sales', aSale(shop.outlet.id, { payment: { method: 'qris_static', amount: 28_000 } }));
  if (hasCome) {
    server.gateway.decide(code.charge_id, 'settled');
    const status = () => till.get(`/v1/payments/midtrans/qris/${code.payment_id}/status`);
    await vi.waitFor(async () => expect((await status()).body.aggregator_status).toBe('settled'));
  }
  expect(shop.db.list(payments, { method: 'qris_static' })).toHaveLength(2);

  // A till of an earlier version compares with all that was ticked as sticker money.
  const [noncash_counts, noncash_seen] = [{ qris_static: sticker }, { qris_static: 73_000 }];
  const close = { client_event_id: randomUUID(), counted_cash: 100_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, { ...close, noncash_counts, noncash_seen });
  const { body } = await shop.owner.get(`/v1/shifts/${till.shiftId}/z-report`);
  expect(body.noncash_reconciliation).toEqual([
    { method: 'qris_static', recorded_minor: sticker, counted_minor: sticker, auto: false },
    ...(byCode ? [{ method: 'qris_dynamic', recorded_minor: byCode, counted_minor: null, auto: true }] : []),
  ]);
});
