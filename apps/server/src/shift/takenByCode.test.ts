/*
 * Checks what a shift's close reports and books when a cashier ticked money as sticker money that
 * in fact came by a code. The gateway settles the code before the close, after it or not at all,
 * and the count varies. Each case opens a café of its own on the shared server, then compares the
 * Z report, the balance of account 53001, or both.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const lines = [aLine({ quantity: 1, unit_price_minor: 45_000 })];
const event = () => ({ client_event_id: randomUUID() });

/** A sale of 28.000 by the sticker, and a bill whose code of 45.000 nobody could ask about. */
async function openCafe() {
  const shop = await server.business();
  const methods = ['qris_dynamic', 'qris_static'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods: methods as never });
  const till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id, { payment: { method: 'qris_static', amount: 28_000 } }));
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  // The charge stays undecided until hearOfIt is called. The code_id in seen ties the payment
  // ticked as qris_static to it.
  const { body: code } = await till.post('/v1/payments/midtrans/qris/charge', { order_id, amount: 45_000 });
  return {
    shop,
    till,
    order_id,
    seen: { method: 'qris_static', amount: 45_000, code_id: code.payment_id },
    hearOfIt: async () => {
      server.gateway.decide(code.charge_id, 'settled');
      const status = () => till.get(`/v1/payments/midtrans/qris/${code.payment_id}/status`);
      // Waits until the till itself is told of the settlement, so that the next step can't run
      // ahead of it.
      await vi.waitFor(async () => expect((await status()).body.aggregator_status).toBe('settled'));
    },
    /** A till that couldn't ask compares with all that was ticked as sticker money. */
    close: (found: number) =>
      till.post(`/v1/shifts/${till.shiftId}/close`, {
        ...event(),
        counted_cash: 0,
        closed_by_user_id: till.user.id,
        carries_others: true,
        noncash_counts: { qris_static: found },
        noncash_seen: { qris_static: 73_000 },
      }),
    /** By the books. */
    missing: async () => {
      // The date is that of a clock seven hours ahead of UTC: at 18:00 UTC it is already the next
      // day.
      const today = new Date(Date.now() + 7 * 3_600_000).toISOString().slice(0, 10);
      const { body } = await shop.owner.get(`/v1/accounting/trial-balance?as_of=${today}`);
      const account = body.accounts.find(({ code }: { code: string }) => code === '53001');
      // Missing money is positive and a surplus negative, so an expected 0 rules out both. An
      // account that isn't listed has nothing booked.
      return account ? account.debit - account.credit : 0;
    },
  };
}

// After the name come when the settlement is told, the sum found, what the report says is missing
// and what the books say. With 20.000 found and told before, 28.000 is expected and 8.000 missing.
// Told after, the report has 73.000 - 20.000 = 53.000, while the books come down to 8.000 once the
// 45.000 is explained.
test.each([
  ['isn’t in the sticker’s list, though somebody had agreed to it', 'before', 73_000, 0, 0],
  ['isn’t in the sticker’s list, where somebody looked', 'before', 28_000, 0, 0],
  ['explains no more than itself', 'before', 20_000, 8_000, 8_000],
  ['is missing as long as nobody says that it came', 'never', 28_000, 45_000, 45_000],
  ['isn’t missing in the books once that is told', 'after', 28_000, 45_000, 0],
  ['explains no more than itself after the close, either', 'after', 20_000, 53_000, 8_000],
  ['isn’t too much after the close, where somebody had agreed to it', 'after', 73_000, 0, 0],
] as const)('money that a cashier saw come by a code %s', async (_, told, found, reported, booked) => {
  const { shop, till, order_id, seen, hearOfIt, close, missing } = await openCafe();
  await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose(lines, { payment: seen }));
  // Both the sale of 28.000 and the bill of 45.000 stand under the sticker at first, which makes
  // the 73.000 that the till saw.
  expect(shop.db.list(payments, { method: 'qris_static' })).toHaveLength(2);
  if (told === 'before') await hearOfIt();
  await close(found);
  if (told === 'after') await hearOfIt();

  const { body } = await shop.owner.get(`/v1/shifts/${till.shiftId}/z-report`);
  // Told in time, the 45.000 moves to qris_dynamic. Told after the close, the report keeps its
  // 73.000 and only the books change.
  const recorded = told === 'before' ? 28_000 : 73_000;
  // The counted sum isn't always what the cashier entered: 73.000 found and told before is shown
  // as 28.000, without the code's money.
  expect(body.noncash_reconciliation).toEqual([
    {
      method: 'qris_static',
      recorded_minor: recorded,
      counted_minor: recorded - reported,
      auto: false,
    },
    ...(told === 'before'
      ? [{ method: 'qris_dynamic', recorded_minor: 45_000, counted_minor: null, auto: true }]
      : []),
  ]);
  expect(await missing()).toBe(booked);
});

test.each(['before', 'after'])(
  'a deposit by a code that is taken back after the count leaves nothing too much: told %s the close',
  async (told) => {
    const { shop, till, order_id, seen, hearOfIt, close, missing } = await openCafe();
    // Paid as a deposit, with the order still open, so that it can be taken back later.
    await till.post(`/v1/orders/${order_id}/partial-pay`, { ...event(), ...seen });
    if (told === 'before') await hearOfIt();
    await close(28_000);
    if (told === 'after') await hearOfIt();
    const [deposit] = shop.db.list(payments, { order_id });
    expect(deposit!.charges).toHaveLength(1);
    const path = `/v1/orders/${order_id}/payments/${deposit!.id}/take-back`;
    expect((await shop.owner.post(path, event())).status).toBeLessThan(300);
    // The settlement has already explained the 45.000, so taking the deposit back mustn't move the
    // balance a second time.
    expect(await missing()).toBe(0);
  },
);
