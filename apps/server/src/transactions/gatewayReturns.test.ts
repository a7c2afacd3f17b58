/*
 * Plays returns by the payment gateway through the real routes: bills are paid by code, the
 * gateway gives money back, and the list of unrecorded returns is read before and after a refund
 * or a void. The tests share one server, but each makes a business of its own, so their lists
 * don't mix. What the gateway decides arrives some time later, which is why the helpers poll for
 * it instead of expecting it at once.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

/** A bill that guests have paid by code, one after the other. */
async function billPaidByCode(...amounts: number[]) {
  const shop = await server.business();
  // The outlet's row of payment methods goes by the outlet's own id, and payment by code has to be
  // enabled in it.
  shop.db.insert(paymentMethods, {
    id: shop.outlet.id,
    methods: [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never,
  });
  const till = await openTill(shop);
  const lines = amounts.map((unit_price_minor) => aLine({ unit_price_minor }));
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }))).body;
  const path = '/v1/payments/midtrans/qris';
  const charges: string[] = [];
  // The payments run strictly one after the other: charge, settle, wait, then pay. With 20,000 and
  // 30,000 the first is a partial payment, and the second closes the bill.
  for (const [at, amount] of amounts.entries()) {
    const { body: charge } = await till.post(`${path}/charge`, { order_id, amount });
    charges.push(charge.charge_id);
    server.gateway.decide(charge.charge_id, 'settled');
    await vi.waitFor(async () =>
      expect((await till.get(`${path}/${charge.payment_id}/status`)).body.aggregator_status).toBe('settled'),
    );
    const payment = { method: 'qris_dynamic', amount };
    const isLast = at === amounts.length - 1;
    const { status } = await (isLast
      ? till.post(`/v1/orders/${order_id}/close-and-pay`, aClose(lines, { payment }))
      : till.post(`/v1/orders/${order_id}/partial-pay`, { client_event_id: randomUUID(), ...payment }));
    expect(status).toBe(200);
  }
  const open = async () =>
    (await till.get(`/v1/payments/returns-unrecorded?outlet_id=${shop.outlet.id}`)).body.rows;
  // Takes positions in the list of amounts, not amounts: giveBack(1) returns the second payment.
  // It waits for exactly as many rows as it was given positions, so nothing else may be on the
  // list by then.
  const giveBack = async (...which: number[]) => {
    for (const at of which) server.gateway.decide(charges[at]!, 'refunded');
    await vi.waitFor(async () => expect(await open()).toHaveLength(which.length));
  };
  // Hands back the whole answer without checking it, so that a test can also expect a refusal.
  const refund = (amount: number) =>
    shop.owner.post(`/v1/orders/${order_id}/refund`, {
      client_event_id: randomUUID(),
      reason: 'Batal',
      amount,
    });
  return { shop, order_id, open, giveBack, refund };
}

test('what the gateway has given back is recorded once, and nobody hands it over again', async () => {
  const { shop, order_id, open, giveBack, refund } = await billPaidByCode(28_000);
  expect(await open()).toEqual([]);
  await giveBack(0);
  expect(await open()).toMatchObject([{ order_id, amount: 28_000 }]);
  expect((await refund(28_000)).body).toMatchObject({
    tenders: [{ kind: 'aggregator_returned', amount_minor: 28_000 }],
    aggregator_returned_minor: 28_000,
    cash_hand_over_minor: 0,
  });
  expect(await open()).toEqual([]);
  // All 28,000 have gone back, so a second refund is refused. The payments below show a single
  // reversal, and they add up to zero.
  expect((await refund(28_000)).status).toBe(422);
  expect(shop.db.list(payments).map(({ amount }) => amount)).toEqual([28_000, -28_000]);
});

test('of two payments that the gateway has given back, neither goes back by hand', async () => {
  const { open, giveBack, refund } = await billPaidByCode(20_000, 30_000);
  await giveBack(0, 1);
  const { tenders } = (await refund(50_000)).body;
  // One refund of 50,000 is split along the two payments, each with its own amount, and nothing is
  // left for cash.
  expect(tenders.map(({ kind, amount_minor }: Record<string, unknown>) => [kind, amount_minor])).toEqual([
    ['aggregator_returned', 20_000],
    ['aggregator_returned', 30_000],
  ]);
  expect(await open()).toEqual([]);
});

test('a payment that was refunded before the gateway gave it back is no news', async () => {
  const { shop, open, giveBack, refund } = await billPaidByCode(20_000, 30_000);
  // These 20,000 leave 30,000 of the bill still to refund, so a return by the gateway after that
  // still gets a row.
  expect((await refund(20_000)).body.tenders).toMatchObject([{ kind: 'rail', amount_minor: 20_000 }]);
  await giveBack(1);
  expect(await open()).toMatchObject([{ amount: 30_000 }]);
  // A void takes the return off the list just as a refund does.
  await shop.owner.post(`/v1/orders/${(await open())[0].order_id}/void`, {
    client_event_id: randomUUID(),
    reason: 'Batal',
  });
  expect(await open()).toEqual([]);
});
