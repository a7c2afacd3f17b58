/*
 * Exercises prepaid customer balances over HTTP against a running test server: topping up,
 * spending, refunds, voids, corrections by a manager and payment by QR code. Each test builds its
 * own shop, till and member with aMember and works through the helpers it returns. Most checks
 * compare the pair from balance, the whole balance and the part paid for, with the drawer and
 * sales figures of the shift report. The server and its simulated gateway are shared, so a test
 * that changes the gateway's mood has to put it back.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test, vi } from 'vitest';
import { payments } from '../bills/rows.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { customers } from './rows.ts';
import { storedValueMoves } from './storedValueRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * Sets up a member with an empty balance and an open till, and returns helpers bound to both. The
 * amounts in the tests rest on these settings: at least 10,000 per top-up, at most 500,000 on the
 * balance, and 10 percent extra from 100,000 upwards.
 */
async function aMember() {
  const shop = await server.business();
  const till = await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  await shop.owner.put('/v1/stored-value/settings', {
    enabled: true,
    min_topup_minor: 10_000,
    max_balance_minor: 500_000,
    bonus_enabled: true,
    tiers: [{ from_minor: 100_000, percent: 10 }],
  });
  // Makes a new event id per call, so two calls are two top-ups. Pass the same id twice to act out
  // a request that is sent again.
  const topUp = (amount: number, method = 'cash', client_event_id = randomUUID()) =>
    till.post(`/v1/customers/${id}/stored-value/topup`, {
      client_event_id,
      outlet_id: shop.outlet.id,
      payment: { method, amount },
    });
  // Gives the whole balance first and the paid part second; the difference is bonus or other money
  // that nobody paid for.
  const balance = async () => {
    const { body } = await till.get(`/v1/customers/${id}/stored-value`);
    return [body.balance_minor, body.paid_balance];
  };
  // Sends the first payment in the single field as well as in the list. Without other lines the
  // sale comes to 28,000, so the payments passed in have to add up to that.
  const buy = (payments: object[], more: object = {}) =>
    till.post(
      '/v1/sales',
      aSale(shop.outlet.id, {
        customer_id: id,
        payment: payments[0] as never,
        payments: payments as never,
        ...more,
      }),
    );
  const report = async () => (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  // Acts as the owner, so that permissions don't get in the way of what a test is about.
  const takeBack = (order: string, what = 'void', more: object = {}) =>
    shop.owner.post(`/v1/orders/${order}/${what}`, {
      client_event_id: randomUUID(),
      reason: 'Salah',
      ...more,
    });
  return { id, shop, till, topUp, balance, buy, report, takeBack };
}

test('a top-up out of a queue has been paid: it counts with its bonus, whatever is allowed by now', async () => {
  const { id, shop, till, balance, report } = await aMember();
  const client_event_id = randomUUID();
  const body = {
    client_event_id,
    outlet_id: shop.outlet.id,
    payment: { method: 'cash', amount: 600_000 },
    client_created_at: new Date().toISOString(),
  };
  const path = `/v1/customers/${id}/stored-value/topup`;
  // 600,000 is over the maximum of 500,000, so the same body is refused when it is sent live.
  expect((await till.post(path, body)).status).toBe(422);
  const sent = await till.send('POST', path, body, { 'Idempotency-Key': client_event_id });
  // From the queue the limits are skipped but the tier still counts: 10 percent of 600,000 makes
  // 660,000, of which 600,000 is paid.
  expect([sent.status, await balance()]).toEqual([200, [660_000, 600_000]]);
  expect(await report()).toMatchObject({ expected_cash: 600_000 });
});

test('money paid ahead is in the drawer once, and a sale only when it is spent', async () => {
  const { topUp, balance, buy, report } = await aMember();
  const eventId = randomUUID();
  const first = await topUp(100_000, 'cash', eventId);
  expect(first.body).toMatchObject({ balance: 110_000, paid_balance: 100_000, bonus: 10_000 });
  // The repeated event id gets the first answer again, and the report below still counts 100,000
  // once.
  expect((await topUp(100_000, 'cash', eventId)).body).toEqual(first.body);
  expect(await report()).toMatchObject({
    expected_cash: 100_000,
    net_sales: 0,
    tx_count: 0,
    cash_not_sold: { saldo_topup: 100_000 },
  });

  expect((await buy([{ method: 'stored_value', amount: 28_000 }])).status).toBe(200);
  // Spending draws on paid money and bonus in proportion. Of 28,000, the paid share is 28,000 ×
  // 100,000 / 110,000, about 25,454.5; taking off 25,454 leaves 74,546 paid in a balance of
  // 82,000.
  expect(await balance()).toEqual([82_000, 74_546]);
  // Spending moves no cash: the drawer keeps its 100,000, and the 28,000 now shows up as sales.
  expect(await report()).toMatchObject({
    expected_cash: 100_000,
    net_sales: 28_000,
    saldo: { topups_by_method: { cash: 100_000 }, bonus_given: 10_000, spent: 28_000 },
  });
});

test('nobody spends more than there is, not even out of a queue', async () => {
  const { till, shop, topUp, balance, buy, report } = await aMember();
  // Below the tier of 100,000, so there is no bonus and the balance is exactly 20,000.
  await topUp(20_000);
  const whole = [{ method: 'stored_value', amount: 28_000 }];
  const tooMuch = await buy(whole);
  expect([tooMuch.status, tooMuch.body]).toMatchObject([
    409,
    { error: 'stored_value_insufficient', balance: 20_000 },
  ]);
  // This sale names no customer, so there is no balance to take the money from, and being queued
  // doesn't excuse that.
  const late = aSale(shop.outlet.id, { payment: whole[0]!, queued: true });
  expect((await till.outbox.post('/v1/sales', late)).body.error).toBe('stored_value_needs_member');
  expect((await report()).net_sales).toBe(0);

  // The balance covers 20,000 of the 28,000 and cash the rest, which empties it to the last unit.
  // The same split then fails, as nothing is left.
  const parts = [
    { method: 'stored_value', amount: 20_000 },
    { method: 'cash', amount: 8_000 },
  ];
  expect((await buy(parts)).status).toBe(200);
  expect(await balance()).toEqual([0, 0]);
  expect((await buy(parts)).body.error).toBe('stored_value_insufficient');
});

test('what goes back for a bill fills the balance again', async () => {
  const { topUp, balance, buy, takeBack } = await aMember();
  await topUp(100_000);
  const { body } = await buy([{ method: 'stored_value', amount: 28_000 }]);
  const refund = await takeBack(body.order_id, 'refund', { amount: 8_000, reason_code: 'other' });
  expect(refund.body).toMatchObject({ stored_value_returned_minor: 8_000 });
  // 110,000 less 28,000 is 82,000, and the 8,000 refunded makes 90,000.
  expect((await balance())[0]).toBe(90_000);
  await takeBack(body.order_id);
  // The void returns just the 20,000 that the refund had left. The paid part is back at exactly
  // 100,000 too, so the rounded shares of the separate moves must add up without a remainder.
  expect(await balance()).toEqual([110_000, 100_000]);
});

test('a receipt that is printed after a refund says what the member has since', async () => {
  const { shop, till, topUp, buy, takeBack } = await aMember();
  await shop.owner.put('/v1/loyalty-programs', {
    per_idr: 10_000,
    idr_per_point: 100,
    min_redemption_points: 10,
  });
  const first = (await topUp(100_000)).body;
  // At one point per 10,000 this bill earns 5 points, and paying it leaves 55,000 of the 110,000.
  const paid = { lines: [aLine({ unit_price_minor: 55_000 })], grand_total: 55_000 };
  const { body } = await buy([{ method: 'stored_value', amount: 55_000 }], paid);
  const receipt = async () => (await till.get(`/v1/orders/${body.order_id}/receipt`)).body;
  expect(await receipt()).toMatchObject({ stored_value: { balance: 55_000 }, points: { balance: 5 } });
  await takeBack(body.order_id, 'refund', { amount: 27_500, reason_code: 'other' });
  await topUp(20_000);
  // Half the bill is refunded, so 27,500 still counts and earns 2 points. The balance is 55,000
  // plus the 27,500 returned; the 20,000 topped up afterwards is not in it, so the receipt follows
  // the moves of its own bill.
  expect(await receipt()).toMatchObject({
    refunds: [{ amount: 27_500 }],
    stored_value: { balance: 82_500 },
    points: { earned: 2, balance: 2 },
  });
  // The paper of the money that was paid ahead stays what it was.
  expect((await till.get(`/v1/orders/${first.order_id}/receipt`)).body).toMatchObject({
    lines: [{ name: 'Isi saldo', line_total: 100_000 }],
    top_up: { before: 0, paid: 100_000, bonus: 10_000, after: 110_000 },
  });
});

test('a top-up can be taken back while it is there, whole', async () => {
  const { topUp, balance, buy, report, takeBack } = await aMember();
  const { body } = await topUp(100_000);
  // A refund is refused even for the full amount; a top-up goes back by a void.
  expect(
    (await takeBack(body.order_id, 'refund', { amount: 100_000, reason_code: 'other' })).body.error,
  ).toBe('stored_value_void_not_allowed');
  const sale = await buy([{ method: 'stored_value', amount: 28_000 }]);
  // While part of the top-up is spent, the void is refused and the answer says how much is
  // missing.
  expect((await takeBack(body.order_id)).body).toMatchObject({ reason: 'spent', spent: 28_000 });
  // Voiding the sale puts the 28,000 back, which makes the top-up whole again and lets the next
  // void pass.
  await takeBack(sale.body.order_id);
  expect((await takeBack(body.order_id)).status).toBe(200);
  expect(await balance()).toEqual([0, 0]);
  expect((await report()).expected_cash).toBe(0);
});

test('money that goes back is told in the shift whose drawer it leaves', async () => {
  const { shop, till, topUp, buy, takeBack } = await aMember();
  const { body: topped } = await topUp(100_000);
  const { body: sale } = await buy([{ method: 'stored_value', amount: 28_000 }]);
  // Closes the shift that took the cash, so that both voids below fall into the next one.
  const closed = await till.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: randomUUID(),
    counted_cash: 100_000,
    closed_by_user_id: till.user.id,
  });
  expect(closed.status).toBe(200);
  const next = await openTill(shop);
  // The sale has to go first: the top-up can't be voided while some of it is spent.
  await takeBack(sale.order_id);
  expect((await takeBack(topped.order_id)).status).toBe(200);
  // The new shift took no money in but hands 100,000 out, hence the negative cash and the bonus of
  // -10,000. The 28,000 returns to the balance and not from the drawer.
  expect((await next.get(`/v1/shifts/${next.shiftId}/x-report`)).body).toMatchObject({
    payment_breakdown: { cash: -100_000 },
    saldo: {
      topups_by_method: {},
      voided: 100_000,
      bonus_given: -10_000,
      spent: 0,
      refunded_to_saldo: 28_000,
    },
  });
});

// 460,000 is under the maximum by itself, but its bonus of 46,000 would bring the balance to
// 506,000. The last two amounts are within the limits, so that the method alone is the reason for
// the refusal.
test.each([
  [5_000, 'cash', 'stored_value_below_minimum'],
  [460_000, 'cash', 'stored_value_over_maximum'],
  [50_000, 'tab', 'payment_method_off'],
  [50_000, 'stored_value', 'payment_method_off'],
])('%i by %s cannot be paid ahead', async (amount, method, error) => {
  const { topUp, balance } = await aMember();
  expect((await topUp(amount, method)).body.error).toBe(error);
  expect(await balance()).toEqual([0, 0]);
});

test('a manager corrects a balance: what nobody paid for never becomes cash', async () => {
  const { id, shop, till, topUp, balance, report } = await aMember();
  const correct = (what: string, body: object, person = shop.owner) =>
    person.post(`/v1/customers/${id}/stored-value/${what}`, {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      reason: 'Salah catat',
      ...body,
    });
  await topUp(100_000);
  const out = { amount_minor: 50_000 };
  expect((await correct('cash-out', out, till as never)).status).toBe(403);
  // Half of the paid money goes out, and half of the bonus is lost with it: 110,000 less 50,000
  // and 5,000 leaves 55,000.
  expect((await correct('cash-out', out)).body).toMatchObject({ balance: 55_000, forfeited_bonus: 5_000 });
  expect(await report()).toMatchObject({
    expected_cash: 50_000,
    cash_terms: { saldoCashOut: -50_000 },
    saldo: { cashed_out: 50_000 },
  });

  expect((await correct('adjust', { direction: '+', amount_minor: 20_000 })).status).toBe(200);
  // The correction raises the whole balance to 75,000 but leaves the paid part at 50,000.
  expect(await balance()).toEqual([75_000, 50_000]);
  // One more than the paid part is refused, although the balance holds 75,000.
  expect((await correct('cash-out', { amount_minor: 50_001 })).body.error).toBe('stored_value_insufficient');
  await correct('adjust', { direction: '-', amount_minor: 30_000 });
  // A deduction uses up the unpaid 25,000 first and then 5,000 of the paid money, which leaves
  // 45,000 of each.
  expect(await balance()).toEqual([45_000, 45_000]);
});

test('a manager’s PIN covers the sum that was shown, and no other', async () => {
  const { id, shop, till, topUp, balance } = await aMember();
  await topUp(25_000);
  const manager = await shop.staff('manager');
  const capability = 'customer.stored_value.adjust';
  // Names no sum; the token gets tied to one when it is first used.
  const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234', capability };
  const { token } = (await till.post('/v1/auth/manager-override', ask)).body;
  const adjust = (direction: string, amount_minor: number, client_event_id = randomUUID()) =>
    till.post(
      `/v1/customers/${id}/stored-value/adjust`,
      { client_event_id, outlet_id: shop.outlet.id, reason: 'Salah catat', direction, amount_minor },
      { 'X-Manager-Override': `Bearer ${token}` },
    );
  const first = randomUUID();
  expect((await adjust('-', 8_000, first)).status).toBe(200);
  // The same token with another event and another sum is turned down.
  expect((await adjust('+', 100_000)).body.error).toBe('manager_override_invalid');
  // Sending the first correction again succeeds without taking 8,000 twice, or the balance would
  // be 9,000.
  expect((await adjust('-', 8_000, first)).status).toBe(200);
  expect(await balance()).toEqual([17_000, 17_000]);
});

test('a code fills the balance once it is paid, though no till waits for it, and the shift counts it once', async () => {
  const { id, shop, till, balance, report } = await aMember();
  const path = `/v1/customers/${id}/stored-value`;
  const outlet_id = shop.outlet.id;
  expect((await till.post(`${path}/qris`, { outlet_id, amount: 100_000 })).body.error).toBe(
    'midtrans_disabled',
  );
  // The outlet has to offer the method before a code can be made; the request above was refused
  // without this row.
  shop.db.insert(paymentMethods, {
    id: outlet_id,
    methods: [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never,
  });
  const { body: code } = await till.post(`${path}/qris`, { outlet_id, amount: 100_000 });
  // Claims the code under a new event id at every call, so the charge id is what has to prevent a
  // second booking.
  const take = () =>
    till.post(`${path}/topup`, {
      client_event_id: randomUUID(),
      outlet_id,
      charge_id: code.payment_id,
      payment: { method: 'qris_dynamic', amount: 100_000 },
    });
  expect((await take()).body.error).toBe('qris_not_settled');

  await fetch(code.qr_string, { method: 'POST' });
  // Waits for the move without any request from the till, which shows that the payment alone fills
  // the balance.
  await vi.waitFor(() => expect(shop.db.list(storedValueMoves)).toHaveLength(1));
  const { body } = await take();
  // The till gets the top-up that is already booked; a second one would have made 220,000.
  expect(body).toMatchObject({ balance: 110_000, bonus: 10_000 });
  expect(await balance()).toEqual([110_000, 100_000]);
  expect(await report()).toMatchObject({
    expected_cash: 0,
    payment_breakdown: { qris_dynamic: 100_000 },
    saldo: { topups_by_method: { qris_dynamic: 100_000 } },
  });
  // Voiding needs more than the right to top up: the till gets 403 and the owner succeeds.
  const takeOut = { outlet_id, tx_id: body.tx_id, reason: 'Salah jumlah', client_event_id: randomUUID() };
  expect((await till.post(`${path}/void`, takeOut)).status).toBe(403);
  expect((await shop.owner.post(`${path}/void`, takeOut)).body).toMatchObject({ balance: 0 });
  // In notes: nobody waits at the counter for a transfer.
  expect(await report()).toMatchObject({
    expected_cash: -100_000,
    payment_breakdown: { qris_dynamic: 100_000 },
  });

  const { body: second } = await till.post(`${path}/qris`, { outlet_id, amount: 20_000 });
  // With the gateway down, its decision doesn't get through by itself. Once it is up again,
  // reading the balance asks about the pending code and books the 20,000.
  server.gateway.mood.isDown = true;
  server.gateway.decide(second.charge_id, 'settled');
  server.gateway.mood.isDown = false;
  expect(await balance()).toEqual([20_000, 20_000]);
});

test('what the gateway has given back of a top-up isn’t handed over as well', async () => {
  const { id, shop, till, balance, report, takeBack } = await aMember();
  const outlet_id = shop.outlet.id;
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never;
  shop.db.insert(paymentMethods, { id: outlet_id, methods });
  const code = await till.post(`/v1/customers/${id}/stored-value/qris`, { outlet_id, amount: 50_000 });
  const { charge_id } = code.body;
  server.gateway.decide(charge_id, 'settled');
  // Each try reads the balance over HTTP, and that read may itself book the settled code.
  await vi.waitFor(async () => expect(await balance()).toEqual([50_000, 50_000]));
  // The code's answer came before there was an order, so the payment is looked up by its amount,
  // which is unique in this shop.
  const paid = () => shop.db.first(payments, { amount: 50_000 })!;
  server.gateway.decide(charge_id, 'refunded');
  // The void has to wait until the returned sum is on the payment, because the cash to hand over
  // depends on it.
  await vi.waitFor(() => expect(paid()).toMatchObject({ gateway_returned: 50_000 }));
  // The gateway has returned all 50,000, so no cash is due, yet the void still empties the
  // balance.
  expect((await takeBack(paid().order_id)).body).toEqual({ cash_hand_over_minor: 0 });
  expect(await balance()).toEqual([0, 0]);
  expect(await report()).toMatchObject({ expected_cash: 0 });
});
