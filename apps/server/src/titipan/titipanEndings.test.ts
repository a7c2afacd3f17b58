/*
 * Takes laundry orders to their end against a test server and checks where the money goes:
 * cancelled, closed as unclaimed, collected with a surplus, refunded or voided. beforeEach opens a
 * new laundry for each test, while the server with its timer, inbox and payment gateway is shared
 * by them all. A test takes goods in, often through paidAhead, ends the order through the routes
 * that a till calls, and then compares shift figures, reports and stored rows. The sums start from
 * 300,000 in the drawer and a bill of 72,800, so an expected amount can be worked out from the
 * payments made before it.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { customers } from '../customers/rows.ts';
import { paymentMethods } from '../payment/paymentMethods.ts';
import { qrisCharges } from '../payment/qrisCharges.ts';
import { salesByMethod } from '../reports/salesFigures.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { viewOf } from '../transactions/recentOrders.ts';
import { cash, event, openLaundry } from './laundry.fixture.ts';
import { titipanStates } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

let laundry: Awaited<ReturnType<typeof openLaundry>>;
beforeEach(async () => {
  laundry = await openLaundry(server);
  const path = `/v1/outlets/${laundry.outlet.id}/titipan-settings`;
  // These settings carry the numbers used below: a fee of 5,000 is the most a cancellation may
  // keep, and 30 days is the wait before an order may be closed as unclaimed.
  const fee = { cancel_fee_kind: 'fixed', cancel_fee_value: 5_000 };
  await laundry.owner.patch(path, { ...fee, unclaimed_action: 'manager_close', final_notice_days: 30 });
});

/**
 * An amount of 0 skips the deposit altogether, which gives an order that nothing was paid for.
 */
async function paidAhead(amount = 50_000) {
  const { order_id } = await laundry.takeIn();
  if (amount > 0) await laundry.deposit(order_id, amount);
  return order_id;
}
/**
 * Asks for a new approval on each call and sends it as headers, which laundry.act does not do for
 * a cancellation. The body is spread after event(), so a test can override the event's own fields.
 */
const agreed = async (id: string, action: string, body: object) =>
  laundry.till.post(`/v1/titipan/${id}/${action}`, { ...event(), ...body }, await laundry.agreed());
const cancel = (id: string, body: object) =>
  agreed(id, 'cancel', { reason: 'Permintaan pelanggan', ...body });

// With 50,000 paid and a fee of 5,000, 45,000 goes back. In cash the drawer ends at 300,000 +
// 50,000 - 45,000 = 305,000. By transfer the notes stay where they are, so it still holds 350,000.
test.each([
  { method: 'cash', left: 305_000 },
  { method: 'manual_transfer', left: 350_000 },
])('a cancelled order keeps its fee as a sale, and the rest goes back: $method', async ({ method, left }) => {
  const { board, shift, act } = laundry;
  const id = await paidAhead();
  const wish = { fee_minor: 5_000, hand_back: { method } };
  // Goes through act, without an approval, to show that a cancellation needs one. The two refusals
  // leave the order as it was, so the third call can still cancel it.
  expect((await act(id, 'cancel', { reason: 'x', ...wish })).body.error).toBe('manager_override_required');
  expect((await cancel(id, { ...wish, fee_minor: 6_000 })).body.error).toBe('cancel_fee_too_high');
  expect((await cancel(id, wish)).body).toEqual({ hand_back: { amount: 45_000 } });
  expect(await board()).toEqual([]);
  expect(await shift()).toMatchObject({ gross_sales: 5_000, expected_cash: left });
  const today = businessToday(Date.now(), outletClock(laundry.outlet));
  const report = await laundry.owner.get(`/v1/reports/sales?from=${today}&to=${today}`);
  // However the rest went back, what stayed had come in cash.
  expect(report.body.by_payment_method).toMatchObject([
    { method: 'cash', gross_minor: 5_000, refunded_minor: 0 },
  ]);
});

// Compensation of 20,000 is more than the fee of 5,000, so no fee can be kept and only 0 is
// accepted. The whole deposit of 50,000 then goes back, and with nothing kept the order becomes
// voided instead of a sale.
test('what the shop has made good counts against the fee; nothing paid and no fee is no sale', async () => {
  const { shift, db } = laundry;
  const id = await paidAhead();
  await agreed(id, 'issues', { kind: 'rusak', note: '', compensation_minor: 20_000 });
  expect((await cancel(id, { fee_minor: 5_000, hand_back: { method: 'cash' } })).body.error).toBe(
    'cancel_fee_too_high',
  );
  await cancel(id, { fee_minor: 0, hand_back: { method: 'cash' } });
  expect(await shift()).toMatchObject({ gross_sales: 0, expected_cash: 300_000 });
  expect(db.get(orders, id).status).toBe('voided');

  const unpaid = await paidAhead(0);
  // Without a deposit the fee has to be paid on the spot. A first request without a payment is
  // refused and answers how much is due, and the second brings exactly that amount.
  expect((await cancel(unpaid, { fee_minor: 5_000 })).body).toMatchObject({ due_minor: 5_000 });
  await cancel(unpaid, { fee_minor: 5_000, payment: { method: 'cash', amount: 5_000 } });
  expect(await shift()).toMatchObject({ gross_sales: 5_000, expected_cash: 305_000 });
});

// These three methods are refused for a deposit, since handing the rest back in cash would turn
// credit or points into money.
test.each(['tab', 'stored_value', 'loyalty_points'])(
  'a deposit in %s would come back as notes',
  async (method) => {
    const { till, takeIn, db } = laundry;
    // The customer has 900 points and is linked to the order, so the refusal does not come from a
    // missing customer.
    const customer_id = db.insert(customers, {
      name: 'Rina',
      tier: 'reguler',
      loyalty_points: 900,
      notes: '',
    }).id;
    const { order_id } = await takeIn({}, { customer_id });
    const ahead = { ...event(), method, amount: 50_000 };
    expect((await till.post(`/v1/orders/${order_id}/partial-pay`, ahead)).body.error).toBe(
      'payment_method_off',
    );
  },
);

test('who fetches nothing is reminded once by day, and hears when the shop waits no longer', async () => {
  const to = '+628120009901';
  const { order_id } = await laundry.takeIn({ customer_phone: to });
  // Both times are set to the same moment, so the days in the reminders and in the final notice
  // count from one point.
  const ready = '2026-03-01T05:00:00.000Z';
  const as = { status: 'ready', status_changed_at: ready, ready_at: ready } as const;
  laundry.db.update(titipanStates, order_id, as);
  // The runs go forward in time, and each entry is the number of messages so far. On 3 March at
  // 20:00 UTC only 63 hours have passed since the goods were ready, so nothing is sent. At 72
  // hours the first message goes out, and the later runs don't repeat it. Exactly 30 days after
  // the start, on the 31st at 05:00, the final notice makes it two, and an hour later it is still
  // two.
  const heard = ['03T05', '03T20', '04T05', '04T08', '05T05', '31T05', '31T06'].map((time) => {
    server.timer.run(`2026-03-${time}:00:00.000Z`);
    return server.inbox.list(to).length;
  });
  expect(heard).toEqual([0, 0, 1, 1, 1, 2, 2]);
  // The inbox lists the newest message first, so the final notice comes before the reminder.
  const [last, first] = server.inbox.list(to);
  expect(first!.text).toContain('nota A-0142 di Kedai Uji (Tebet) sudah siap 3 hari');
  expect(last!.text).toContain('pemberitahuan terakhir');
});

test('a last notice that didn’t arrive counts for nothing', async () => {
  const { order_id } = await laundry.takeIn({ customer_phone: '+628120009902' });
  const ready = '2026-03-01T05:00:00.000Z';
  const as = { status: 'ready', status_changed_at: ready, ready_at: ready } as const;
  laundry.db.update(titipanStates, order_id, as);
  const noticed = () => laundry.db.get(titipanStates, order_id).final_notice_sent_at;
  // Only the next send fails. The failure arrives as a rejected promise, after timer.run has
  // already returned.
  vi.spyOn(server.inbox, 'send').mockRejectedValueOnce(new Error('not on WhatsApp'));
  server.timer.run('2026-03-31T05:00:00.000Z');
  // The time of the notice is written before the outcome of the send is known, so it is there at
  // first and is cleared once the failure comes in. That is why the second check has to wait. A
  // time left standing would claim that the customer had been told.
  expect(noticed()).toBeTruthy();
  await vi.waitFor(() => expect(noticed()).toBeFalsy());
});

// One bag fetched is enough to block a cancellation, even with a fee of 0 and a valid approval.
test('nobody cancels what is partly fetched', async () => {
  const id = await paidAhead();
  await laundry.act(id, 'pickup', { bags: 1 });
  expect((await cancel(id, { fee_minor: 0 })).body.error).toBe('titipan_partly_fetched');
});

// Of the 72,800 paid, 12,200 is compensation, so the sale is worth 60,600 and the 12,200 is kept
// for the customer. Once that is returned, the drawer holds 300,000 + 72,800 - 12,200 = 360,600.
test('money that the shop has kept goes back once, however often it is asked for', async () => {
  const { act, row, shift, till, agreed: word, db, outlet } = laundry;
  const id = await paidAhead(72_800);
  await agreed(id, 'issues', { kind: 'rusak', note: '', compensation_minor: 12_200 });
  await act(id, 'collect', { ...cash(0), hand_back: { method: 'kept' } });
  expect(await row(id)).toMatchObject({ overpaid_kept_minor: 12_200, overpaid_returned_at: null });
  // A refund covers the sale only. The 12,200 has a way back of its own, so asking for the full
  // 72,800 is refused with 60,600 as the amount that can be refunded.
  const refund = { ...event(), reason: 'Tidak bersih', reason_code: 'quality', amount: 72_800 };
  expect((await laundry.owner.post(`/v1/orders/${id}/refund`, refund)).body).toMatchObject({
    error: 'refund_amount_changed',
    amount_minor: 60_600,
  });
  // Built once and sent twice, so both requests carry the same event. The repeat is answered like
  // the first and pays nothing more, as when a till sends again after losing the reply.
  const wish = { ...event(), method: 'cash' };
  const ask = async () => till.post(`/v1/titipan/${id}/overpaid-return`, wish, await word());
  expect([(await ask()).status, (await ask()).status]).toEqual([204, 204]);
  expect(await shift()).toMatchObject({ gross_sales: 72_800, discounts: 12_200, expected_cash: 360_600 });
  const today = businessToday(Date.now(), outletClock(outlet));
  expect(salesByMethod(db, { outlets: [outlet], from: today, to: today })).toMatchObject([
    { method: 'cash', gross_minor: 60_600, refunded_minor: 0 },
  ]);
  // This request has a new event, so it is a second return and not a repeat, and it is refused
  // because nothing is owed any longer.
  expect((await agreed(id, 'overpaid-return', { method: 'cash' })).body.error).toBe(
    'overpaid_already_returned',
  );
});

// Of the 72,800 paid, a collected order hands back 12,200 and holds 60,600, while a cancelled one
// hands back 67,800 and holds the fee of 5,000. A refund may take exactly what is held, after
// which the drawer is at 300,000 again in both cases.
test.each([
  ['fetched', 60_600],
  ['cancelled', 5_000],
])('a sale that was %s gives back no more than what is still here of its money', async (end, held) => {
  const { owner, db } = laundry;
  // At one point per 100, the collected order earns 606 points. They are counted on 60,600, after
  // the compensation, and not on the 72,800 that was paid.
  await owner.put('/v1/loyalty-programs', { per_idr: 100 });
  const customer_id = db.insert(customers, {
    name: 'Rina',
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  }).id;
  const { order_id: id } = await laundry.takeIn({}, { customer_id });
  await laundry.deposit(id, 72_800);
  const hand_back = { method: 'cash' };
  if (end === 'fetched') {
    await agreed(id, 'issues', { kind: 'rusak', note: '', compensation_minor: 12_200 });
    await agreed(id, 'collect', { ...cash(0), hand_back });
    expect(db.get(customers, customer_id).loyalty_points).toBe(606);
  } else await cancel(id, { fee_minor: 5_000, hand_back });
  const refund = (amount: number) =>
    owner.post(`/v1/orders/${id}/refund`, { ...event(), reason: 'x', reason_code: 'quality', amount });
  // The refusal names the amount that is still held, and a second request with that amount goes
  // through.
  expect((await refund(72_800)).body).toMatchObject({ error: 'refund_amount_changed', amount_minor: held });
  expect((await refund(held)).body).toMatchObject({ cash_hand_over_minor: held });
  expect(await laundry.shift()).toMatchObject({ expected_cash: 300_000 });
});

// The fee of 5,000 is paid in cash at the cancellation. The 9,000 that arrives afterwards is in
// the drawer, giving 314,000, but counts beside the sales as money owed back, so gross sales stay
// at 5,000.
test('what a till took before it heard of the end is booked and owed back, and is no part of the sale', async () => {
  const { till, row, shift } = laundry;
  const { order_id: id } = await laundry.takeIn();
  expect((await cancel(id, { fee_minor: 5_000, ...cash(5_000) })).status).toBe(200);
  const late = { ...event(), method: 'cash', amount: 9_000 };
  // The same payment is sent twice. Without the header it is a new payment on an ended order and
  // is refused. With an Idempotency-Key equal to its own event id it is booked, because the notes
  // were already taken.
  const pay = (headers?: Record<string, string>) => till.post(`/v1/orders/${id}/partial-pay`, late, headers);
  expect((await pay()).body.error).toBe('order_not_open');
  expect((await pay({ 'Idempotency-Key': late.client_event_id })).status).toBe(200);
  expect(await row(id)).toMatchObject({ status: 'cancelled', paid_minor: 5_000, overpaid_kept_minor: 9_000 });
  expect(await shift()).toMatchObject({
    gross_sales: 5_000,
    expected_cash: 314_000,
    beside_sales: { ahead: 9_000 },
  });
  const more = { ...event(), method: 'cash', amount: 3_000 };
  await till.outbox.post(`/v1/orders/${id}/partial-pay`, more);
  const giveBack = (amount_minor: number) => agreed(id, 'overpaid-return', { method: 'cash', amount_minor });
  // The late 3,000 raised the debt from 9,000 to 12,000. Whoever still has 9,000 on screen is
  // refused, so that they don't hand over too little and settle the debt with it.
  expect((await giveBack(9_000)).body.error).toBe('titipan_changed');
  expect((await giveBack(12_000)).status).toBe(204);
  expect(await shift()).toMatchObject({ gross_sales: 5_000, expected_cash: 305_000 });
  expect(await laundry.board()).toEqual([]);
});

// Covers both endings of a cancellation: with no fee the order is voided, and with a fee it is a
// closed sale. Late money has to find its way back from either.
test.each([
  ['was never sold', 0],
  ['kept a fee', 5_000],
])('what comes late for an order that %s goes back each time', async (_, fee) => {
  const { order_id: id } = await laundry.takeIn();
  await cancel(id, { fee_minor: fee, ...(fee > 0 && cash(fee)) });
  // A return must not shut the door for good. The second late payment comes after the first was
  // given back, and it has to open a new debt that can be returned in turn.
  for (const amount of [9_000, 4_000]) {
    const late = { ...event(), method: 'cash', amount };
    expect((await laundry.till.outbox.post(`/v1/orders/${id}/partial-pay`, late)).status).toBe(200);
    const back = { method: 'cash', amount_minor: amount };
    expect((await agreed(id, 'overpaid-return', back)).status).toBe(204);
  }
  expect(await laundry.shift()).toMatchObject({ gross_sales: fee, expected_cash: 300_000 + fee });
  const today = businessToday(Date.now(), outletClock(laundry.outlet));
  const { received_minor, paid_ahead_minor } = (
    await laundry.owner.get(`/v1/reports/sales?from=${today}&to=${today}`)
  ).body.summary;
  // The late sums came and went, so the report shows the fee alone as received and nothing as
  // still paid ahead.
  expect([received_minor, paid_ahead_minor]).toEqual([fee, 0]);
});

test('what nobody fetches for a month may be closed: what was paid is the sale', async () => {
  const { act, db, shift } = laundry;
  const id = await paidAhead();
  await act(id, 'status', { to: 'ready' });
  // Goods that became ready just now are refused, although the approval itself is valid.
  expect((await agreed(id, 'close-unclaimed', {})).status).toBe(422);
  // They were told of a month, whatever is said to others since.
  await laundry.owner.patch(`/v1/outlets/${laundry.outlet.id}/titipan-settings`, { final_notice_days: 7 });
  // Three weeks is longer than the new limit of 7 days but shorter than the 30 that applied when
  // the goods became ready. The refusal shows that the earlier limit still holds for this order.
  const threeWeeksAgo = new Date(Date.now() - 21 * 86_400_000).toISOString();
  db.update(titipanStates, id, { status_changed_at: threeWeeksAgo, ready_at: threeWeeksAgo });
  expect((await agreed(id, 'close-unclaimed', {})).status).toBe(422);
  db.update(titipanStates, id, { ready_at: new Date(Date.now() + 86_400_000).toISOString() });
  // The status is now 31 days old while ready_at lies a day ahead, so an old status alone is not
  // enough. Once ready_at is moved back as well, the order can be closed.
  const longAgo = new Date(Date.now() - 31 * 86_400_000).toISOString();
  db.update(titipanStates, id, { status_changed_at: longAgo });
  // Its owner was told to come tomorrow.
  expect((await agreed(id, 'close-unclaimed', {})).status).toBe(422);
  db.update(titipanStates, id, { ready_at: longAgo });
  expect((await agreed(id, 'close-unclaimed', {})).status).toBeLessThan(300);
  // The sale is the 50,000 that was paid, not the full bill of 72,800, and the money stays in the
  // drawer.
  expect(await shift()).toMatchObject({ gross_sales: 50_000, expected_cash: 350_000 });
});

// Voiding gives back whatever part of the payments the shop still has: 5,000 after a cancellation
// with a fee, 60,600 when the surplus was handed over at collection, and the full 72,800 when it
// was kept. Together that brings the drawer back to 300,000.
test('a sale that is taken back returns what is still here of its money, and nothing twice', async () => {
  const { shift, till, agreed: word, board } = laundry;
  const takeBack = async (id: string) =>
    (await till.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Salah nota' }, await word())).status;
  const fetched = async (method: 'cash' | 'kept') => {
    const id = await paidAhead(72_800);
    await agreed(id, 'issues', { kind: 'rusak', note: '', compensation_minor: 12_200 });
    await agreed(id, 'collect', { ...cash(0), hand_back: { method } });
    return id;
  };
  const withFee = await paidAhead();
  await cancel(withFee, { fee_minor: 5_000, hand_back: { method: 'cash' } });
  const kept = await fetched('kept');
  for (const id of [withFee, await fetched('cash'), kept]) expect(await takeBack(id)).toBe(200);
  expect(await shift()).toMatchObject({ expected_cash: 300_000 });
  // The void already paid out the kept 12,200 with the rest, so it can't be asked for separately
  // afterwards.
  expect((await agreed(kept, 'overpaid-return', { method: 'cash' })).body.error).toBe(
    'overpaid_already_returned',
  );

  // An order whose goods are still in the shop can't be voided this way. It stays on the board
  // with its deposit untouched.
  const stillHere = await paidAhead();
  expect(await takeBack(stillHere)).toBe(422);
  expect((await board()).find(({ order_id }) => order_id === stillHere)).toMatchObject({
    paid_minor: 50_000,
  });
});

// The kept 12,200 stands beside the sales, so net sales are 60,600. The void comes in a later
// shift, where the two sums part: the sale drops by 60,600 while 72,800 leaves the drawer.
test('money that was kept for a customer is no sale, nor a loss when it goes back with one', async () => {
  const { shop, till, db, outlet, agreed: word } = { shop: laundry, ...laundry };
  const id = await paidAhead(72_800);
  await agreed(id, 'issues', { kind: 'rusak', note: '', compensation_minor: 12_200 });
  await agreed(id, 'collect', { ...cash(0), hand_back: { method: 'kept' } });
  const methods = () => {
    const today = businessToday(Date.now(), outletClock(outlet));
    return salesByMethod(db, { outlets: [outlet], from: today, to: today });
  };
  expect(methods()).toMatchObject([{ method: 'cash', gross_minor: 60_600, refunded_minor: 0 }]);
  expect(await shop.shift()).toMatchObject({ net_sales: 60_600, beside_sales: { ahead: 12_200 } });

  // The counted cash is 300,000 + 72,800, as the surplus is still in the drawer. Closing here
  // keeps the first shift's own sale out of the figures of the next one.
  const counted = { counted_cash: 372_800, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, { ...event(), ...counted });
  const next = await openTill(shop);
  await next.post(`/v1/orders/${id}/void`, { ...event(), reason: 'Salah nota' }, await word());
  const { body } = await next.get(`/v1/shifts/${next.shiftId}/x-report`);
  expect(body).toMatchObject({
    net_sales: -60_600,
    void_amount: 60_600,
    payment_breakdown: { cash: -72_800 },
  });
});

// The voided order keeps its full price of 72,800, although its lines were taken off, and its
// payment shows as refunded even though the money went back by transfer.
test('what was paid ahead for a cancelled order reads as given back', async () => {
  const id = await paidAhead();
  await cancel(id, { fee_minor: 0, hand_back: { method: 'manual_transfer' } });
  const [order] = viewOf(laundry.db, [laundry.db.get(orders, id)]);
  expect(order).toMatchObject({
    status: 'voided',
    subtotal: 72_800,
    grand_total: 72_800,
    payments: [{ amount: 50_000, refunded: 50_000 }],
  });
});

// The server books the 72,800 by itself once the code is settled. The other till knows nothing of
// that and later sends the same payment from its queue, which must not count as new money.
// Cancelling hands the 72,800 back in cash, so the drawer falls to 227,200, while collecting
// leaves it at 300,000.
test.each(['collect', 'cancel'])(
  'a code that was paid isn’t paid twice because another till was first to %s',
  async (end) => {
    const { db, outlet, till, takeIn } = laundry;
    const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never;
    db.insert(paymentMethods, { id: outlet.id, methods });
    const { order_id } = await takeIn();
    const code = { ...event(), order_id, amount: 72_800 };
    const { charge_id } = (await till.post('/v1/payments/midtrans/qris/charge', code)).body;
    server.gateway.decide(charge_id, 'settled');
    // Booking happens after decide has returned, so the test waits for it. Ending the order
    // earlier would test a code that is still open.
    await vi.waitFor(() => expect(db.first(qrisCharges, { charge_id })?.booked).toBe(72_800));
    const payment = { method: 'qris_dynamic', amount: 72_800 };
    if (end === 'collect') {
      await laundry.act(order_id, 'collect', cash(0));
      const late = await laundry.act(order_id, 'collect', { payment, queued: true }, till.outbox);
      expect(late.body).toMatchObject({ already_collected: false });
    } else {
      await cancel(order_id, { fee_minor: 0, hand_back: { method: 'cash' } });
      const late = { ...event(), ...payment };
      expect((await till.outbox.post(`/v1/orders/${order_id}/partial-pay`, late)).status).toBe(200);
    }
    const moved = end === 'collect' ? 300_000 : 227_200;
    expect(await laundry.shift()).toMatchObject({ expected_cash: moved });
  },
);

// The till reports the payment under another method, but code_id names the payment that the server
// has booked. It counts once, leaving 72,800 - 50,000 = 22,800 to pay; counted twice, it would
// exceed the bill.
test('what was ticked for a code that the server has booked by itself is that money', async () => {
  const { db, outlet, till, takeIn, row } = laundry;
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never;
  db.insert(paymentMethods, { id: outlet.id, methods });
  const { order_id } = await takeIn();
  const code = { ...event(), order_id, amount: 50_000 };
  const { charge_id, payment_id } = (await till.post('/v1/payments/midtrans/qris/charge', code)).body;
  server.gateway.decide(charge_id, 'settled');
  await vi.waitFor(() => expect(db.first(qrisCharges, { charge_id })?.booked).toBe(50_000));
  const ticked = { ...event(), method: 'qris_static', amount: 50_000, code_id: payment_id };
  expect((await till.outbox.post(`/v1/orders/${order_id}/partial-pay`, ticked)).status).toBe(200);
  expect(await row(order_id)).toMatchObject({ paid_minor: 50_000, balance_minor: 22_800 });
});

// The code asks for the 67,800 left after a deposit of 5,000. It is settled only after the
// cancellation has kept that deposit as the fee, so the order stays a sale of 5,000 and the 67,800
// is listed as money to return.
test('a code that is paid after its goods were given up leaves its money with the customer', async () => {
  const { db, outlet, till, takeIn, deposit } = laundry;
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }] as never;
  db.insert(paymentMethods, { id: outlet.id, methods });
  const { order_id } = await takeIn();
  await deposit(order_id, 5_000);
  const code = { ...event(), order_id, amount: 67_800 };
  const { charge_id } = (await till.post('/v1/payments/midtrans/qris/charge', code)).body;
  const close = { ...event(), counted_cash: 305_000, closed_by_user_id: till.user.id };
  await till.post(`/v1/shifts/${till.shiftId}/close`, close);
  // No shift is open at this point. The cancellation still works because the fee equals the
  // deposit, so no cash is taken and none goes back.
  await cancel(order_id, { fee_minor: 5_000 });
  server.gateway.decide(charge_id, 'settled');
  await vi.waitFor(() => expect(db.first(qrisCharges, { charge_id })?.status).toBe('settled'));
  await openTill(laundry);
  expect(db.get(orders, order_id)).toMatchObject({ status: 'closed', grand_total: 5_000 });
  const { body } = await till.get(`/v1/payments/qris-to-return?outlet_id=${outlet.id}`);
  expect(body.rows).toMatchObject([{ order_id, amount: 67_800 }]);
});
