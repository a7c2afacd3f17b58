/*
 * Runs a till's outbox against a test server and checks how sales, bills, rounds and closes end
 * when the server refuses them, loses an answer or already holds another state. A test queues
 * entries, drains them and then looks at the till's queue and quarantine, at the rows in the
 * server's database, or at what a listener was told. Refusals come from a stubbed fetch, from
 * server.fail, or from rows changed behind the till's back. The helpers read the shared shop and
 * till, which are opened anew before each test, so a test that needs another till has to assign it
 * to that variable.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../../server/src/bills/rows';
import { devices } from '../../../../server/src/core/identity';
import { qrisCharges } from '../../../../server/src/payment/qrisCharges';
import { startTillServer } from '../../../testing/startTillServer';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { openShop, type Shop, type Till } from '../shop.fixture';
import { furnish } from './place.fixture';
import { aBooking } from './promiseRows.fixture';

/**
 * Taken before a test stubs fetch: the spy passes its requests on to it, and the cleanup puts it
 * back.
 */
const send = globalThis.fetch;
const server = await startTillServer();
let shop: Shop;
let till: Till;
beforeEach(async () => {
  shop = await openShop(server);
  till = await shop.startTill();
});
// The faked clock and the stubbed fetch are global, so without this they would leak into the next
// test.
afterEach(() => {
  vi.useRealTimers();
  vi.stubGlobal('fetch', send);
});

/**
 * Queues the entries in the given order and drains once. Called with nothing, it only tries again
 * what an earlier call left in the queue.
 */
async function drain(...entries: OutboxEntry[]) {
  for (const entry of entries) await till.enqueue(entry);
  await till.drain();
  return till.loadLists();
}
const orderOf = ({ clientEventId }: OutboxEntry) =>
  shop.db.first(orders, { client_event_id: clientEventId })!;

// The server is at 15, so the first sale is refused and sent again as 16, and the other two follow
// as 17 and 18. That makes four requests for three sales, and the cursor ends at 18.
test('sales with numbers that the server has had get new ones, and so does the next sale of the till', async () => {
  shop.db.update(devices, shop.deviceId, { last_processed_seq: 15 });
  const requests = vi.fn(send);
  vi.stubGlobal('fetch', requests);
  const sales = [shop.aSale(), shop.aSale(), shop.aSale()];
  await drain(...sales);
  expect(sales.map((sale) => orderOf(sale).device_seq)).toEqual([16, 17, 18]);
  expect(await till.getCursor()).toBe(18);
  // Only the first one had to be refused.
  const sent = requests.mock.calls.filter(([url]) => String(url).endsWith('/v1/sales'));
  expect(sent).toHaveLength(4);
});

// None of these answers gives a number to continue from: 15 belongs to another device, and -1 and
// 2.5 can't be a last number. The sale stays queued at first, and goes to quarantine only in a
// drain 25 seconds later.
test.each([
  ['another device', { device_id: 'other', last_processed_seq: 15 }],
  ['a number below zero', { device_id: 'own', last_processed_seq: -1 }],
  ['no whole number', { device_id: 'own', last_processed_seq: 2.5 }],
])('a conflict that names %s is looked at again for 25 seconds', async (_what, body) => {
  // Only Date is faked. Real timers go on running, so a drain that waits for one doesn't hang.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The table is built before a shop is open, so 'own' is exchanged for the real device id here.
  const device_id = body.device_id === 'own' ? shop.deviceId : body.device_id;
  const headers = { 'X-Request-ID': '1' };
  vi.stubGlobal('fetch', async () => Response.json({ ...body, device_id }, { status: 409, headers }));
  till.setPairedDeviceId(null);
  const sale = shop.aSale();
  expect(await drain(sale)).toMatchObject({ queue: [sale], quarantine: [] });
  vi.setSystemTime(Date.now() + 25_000);
  expect(await drain()).toMatchObject({ queue: [], quarantine: [sale] });
});

// The answer names 15 whatever is sent. The till tries again with 16, is refused once more and
// sets the sale aside with that number, after two requests in all.
test('a server that refuses also the number after its last one gets no third try', async () => {
  const refusal = { device_id: shop.deviceId, last_processed_seq: 15 };
  const requests = vi.fn(async () =>
    Response.json(refusal, { status: 409, headers: { 'X-Request-ID': '1' } }),
  );
  vi.stubGlobal('fetch', requests);
  expect((await drain(shop.aSale())).quarantine).toMatchObject([{ body: { device_seq: 16 } }]);
  expect(requests).toHaveBeenCalledTimes(2);
});

test('a bill that the server knows already is found by the event that made it', async () => {
  const bill = shop.aBill();
  const headers = { 'Content-Type': 'application/json' };
  // Posts the bill past the outbox, so the server has it while the till still has to send it.
  await till.apiFetch('/v1/orders', { method: 'POST', headers, body: JSON.stringify(bill.body) });
  // Two conflicts, one for the attempt in each drain. The lookup of active orders loses its answer
  // only once, so the first drain leaves bill and round queued, and the second finds the bill and
  // can add the round.
  server.fail('/v1/orders', { status: 409 }, { times: 2 });
  server.fail('/v1/orders/active', { dropAnswer: true }, { times: 1 });
  const round = shop.aRound(bill.localOrderId, 1);
  expect((await drain(bill, round)).queue).toHaveLength(2);
  expect(await drain()).toEqual({ queue: [], quarantine: [] });
  expect(shop.linesOf(orderOf(bill).id)).toEqual(['round 0', 'round 1']);
});

test('cash for a bill that another till has closed is booked, and somebody hears that it goes back', async () => {
  const bills = [shop.aBill(), shop.aBill(), shop.aBill(), shop.aBill()];
  await drain(...bills);
  for (const bill of bills) {
    // The closing event is a foreign one, so the server can't take the till's own close for a
    // repeat of it.
    shop.db.update(orders, orderOf(bill).id, { status: 'closed', closed_by_event_id: 'another till' });
  }
  // Four closes of bills that are already closed, which differ in their payment alone. Only the
  // cash of the first, 10,000, is booked and reported as going back; the other three leave the
  // queue without a payment row or a message.
  const [paid, free, byCode, owed] = bills.map(({ localOrderId }) => shop.aClose(localOrderId, 1));
  free!.body.payment = { method: 'cash', amount: 0 };
  // That money came to the server, and the other till has closed the bill with it.
  byCode!.body.payment = { method: 'qris_dynamic', amount: 10_000 };
  // Nobody has written that debt down.
  owed!.body.payment = { method: 'tab', amount: 10_000 };
  const heard: unknown[] = [];
  const { subscribe } = await import('../queue/lists');
  // An event needn't carry the list, hence the empty default. The subscription has to stand before
  // the drain, which is when the news comes.
  const stop = subscribe(({ overpaid = [] }) => heard.push(...overpaid));
  expect(await drain(paid!, free!, byCode!, owed!)).toEqual({ queue: [], quarantine: [] });
  stop();
  expect(heard).toEqual([{ orderNumber: orderOf(bills[0]!).order_number, amount: 10_000 }]);
  expect(shop.db.list(payments)).toMatchObject([{ amount: 10_000, order_id: orderOf(bills[0]!).id }]);
});

test('who has asked for too little, since another till gave a deposit back or changed the price, hears what is missing', async () => {
  const place = await furnish(shop);
  // The drain helper uses the shared variable, so it has to point to the till that furnish
  // started.
  ({ till } = place);
  const visit = aBooking(place);
  await drain({ kind: 'serviceBookingCreate', ...shop.written(), body: visit });
  const payment = { method: 'cash', amount: 6_000 };
  const sale = shop.aSale({ booking_id: visit.id, payment });
  // Both are asked for 6,000 where the server wants 10,000, so 4,000 is missing twice: once under
  // the order number of the sale, once under the nota number of the goods.
  const goods = { orderId: place.dropOffId, notaNumber: 'A-0001', amountMinor: 6_000, body: { payment } };
  const heard: unknown[] = [];
  const { subscribe } = await import('../queue/lists');
  const stop = subscribe(({ stillDue = [], goodsDue = [] }) => heard.push(...stillDue, ...goodsDue));
  expect(await drain(sale, { kind: 'titipanCollect', ...shop.written(), ...goods })).toEqual({
    queue: [],
    quarantine: [],
  });
  stop();
  expect(heard).toEqual([
    { orderNumber: orderOf(sale).order_number, amount: 4_000 },
    { orderNumber: 'A-0001', amount: 4_000 },
  ]);
  expect(orderOf(sale).status).toBe('partial_paid');
  const { bookedAs } = await import('../ids/memos');
  // The mark comes from ackPayment, which sets isPart when the answer has a due_minor other than
  // zero.
  expect(bookedAs(sale.clientEventId)).toMatchObject({ isPart: true });
});

test('a till hears at once that the guest of a queued payment has paid a code as well', async () => {
  const bill = shop.aBill();
  await drain(bill);
  const code = { charge_id: 'code', qr_string: '', amount: 10_000, status: 'settled' as const, booked: 0 };
  const now = new Date().toISOString();
  // The settled charge is written straight into the server's table and not through the till. The
  // close that follows pays the same bill, so the 10,000 of the code have to go back.
  shop.db.insert(qrisCharges, { ...code, order_id: orderOf(bill).id, expires_at: now });
  const heard = vi.fn();
  (await import('../../payment/qrisToReturn')).onQrisToReturn(heard);
  expect(await drain(shop.aClose(bill.localOrderId, 1))).toEqual({ queue: [], quarantine: [] });
  expect(heard).toHaveBeenCalledExactlyOnceWith({ orderNumber: orderOf(bill).order_number, amount: 10_000 });
});

test('parts of a split bill are set apart together and can be sent together again', async () => {
  const [parent, part] = [shop.aBill(), shop.aBill()];
  await drain(parent, part);
  const partId = orderOf(part).id;
  const closeOf = (bill: EntryOf<'openTab'>) => {
    const close = shop.aClose(bill.localOrderId, 1);
    const { id } = orderOf(parent);
    // Both closes name the same parent and the same split event, which makes them parts of one
    // split although they close different bills.
    const split = { parent_id: id, client_event_id: id, lines: [{ order_item_id: id, units: 0 }] };
    return { ...close, body: { ...close.body, split } };
  };
  const [first, second] = [closeOf(part), closeOf(parent)];
  // A merged bill can't be closed, so the first part is refused with order_not_open. The second is
  // parked with the event id of the first in its error, so that the split isn't paid by half.
  shop.db.update(orders, partId, { status: 'merged' });
  expect((await drain(first, second)).quarantine).toMatchObject([
    { lastError: expect.stringContaining('order_not_open') },
    { lastError: `split_payment_parked:${first.clientEventId}` },
  ]);

  shop.db.update(orders, partId, { status: 'open' });
  await till.requeueAllOwnQuarantine();
  expect(await drain()).toEqual({ queue: [], quarantine: [] });
  expect(shop.bills().map(({ status }) => status)).toEqual(['closed', 'closed']);
});

test('a round that the bill no longer takes is printed at the till, if the kitchen has not seen it', async () => {
  const printed = vi.fn(async () => null);
  const states = { owed: 'pending', seen: 'printed' } as const;
  // The print state is looked up by event id, which is why the two rounds below get the ids 'owed'
  // and 'seen'. Both end in quarantine, but only the pending one is printed.
  Object.assign(till.slots, {
    printOwedRound: printed,
    getPrintState: async (id: keyof typeof states) => ({ state: states[id] }),
  });
  const bill = shop.aBill();
  await drain(bill);
  shop.db.update(orders, orderOf(bill).id, { status: 'closed' });
  const [owed, seen] = ['owed', 'seen'].map((clientEventId, at) => ({
    ...shop.aRound(bill.localOrderId, at),
    clientEventId,
  }));
  const { quarantine } = await drain(owed!, seen!);
  expect(quarantine).toHaveLength(2);
  expect(printed.mock.calls).toMatchObject([
    ['owed', undefined, { orderId: orderOf(bill).id, fallbackLines: owed!.lines }, { offline: true }],
  ]);
});
