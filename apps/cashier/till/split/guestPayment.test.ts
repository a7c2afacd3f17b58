/*
 * Takes a guest's part off an open bill at a till and checks that it is taken once, whatever goes
 * wrong on the way: a lost answer, another till that was paid for everything, or a power cut. Each
 * test opens its own shop, and aGuest prepares the bill and the sale that takes one coffee from
 * it. The test submits that sale and compares what the till shows with what the server has booked.
 * The server and the global fetch are shared, so the fetch that one test replaces is put back
 * after each.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { aClose, aLine } from '../../../server/src/testing/bills';
import { aCartLine } from '../../order/cartLine.fixture';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

/**
 * Kept from before the replacement: the power cut test still sends through it, and restores it
 * halfway for the till that starts next.
 */
const send = globalThis.fetch;
const server = await startTillServer();
afterEach(() => {
  vi.stubGlobal('fetch', send);
});

const coffee = aCartLine({ name: 'Kopi', price: 20_000, qty: 3 });
const childId = 'c0000000-0000-4000-8000-000000000001';

type Shop = Awaited<ReturnType<typeof openCounter>>;
type Till = Awaited<ReturnType<Shop['startSelling']>>;

/** Three coffees on a bill, and the payment of a guest who had one of them. */
async function aGuest(shop: Shop, till: Till) {
  const { order_id: parent_id, line_ids } = await till.openBill(shop.paid([coffee]));
  // The split names the bill's own line and takes 1 of its 3 units, so 60_000 falls to 40_000, and
  // the guest's sale comes to 20_000.
  const split = {
    parent_id,
    client_event_id: 'split-1',
    lines: [{ order_item_id: line_ids![0]!, units: 1 }],
  };
  const own = { ...coffee, id: 'own', qty: 1 };
  const sale = { ...shop.paid([own], { orderId: childId, baseline: 1 }), terms: { split } };
  const left = () => till.findActiveTab(parent_id)?.lines.map(({ quantity }) => quantity);
  return { parent_id, sale, left };
}

test('a guest’s part leaves the bill at once, and once, while the answer is late', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { parent_id, sale, left } = await aGuest(shop, till);
  // Only the first close-and-pay gets no answer, so the till can't tell whether it was booked and
  // has to keep the sale.
  server.fail(/close-and-pay$/, { dropAnswer: true }, { times: 1 });
  expect((await till.submitSale(sale)).kind).toBe('queued');
  expect(left()).toEqual(['2']);
  // The same sale with the same childId and client_event_id: were it taken as a new one, '1' would
  // be left.
  await till.submitSale(sale);
  await till.fetchActiveTabs(shop.outletId);
  expect(left()).toEqual(['2']);

  // The rest waits behind it.
  await till.submitSale(shop.paid([{ ...coffee, qty: 2 }], { orderId: parent_id, baseline: 1 }));
  await till.drain({ sendWhileOffline: true });
  expect(shop.booked()).toEqual([
    { status: 'closed', paid: [40_000] },
    { status: 'closed', paid: [20_000] },
  ]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('the receipt of a guest whose part another till was paid for as well is that of the whole bill', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { parent_id, sale } = await aGuest(shop, till);
  // Offline, the guest's sale stays on this till while the cashier below is paid for all three
  // coffees.
  till.setForcedOffline(true);
  await till.submitSale(sale);
  const { queueReceiptLink, newReceiptToken } = await import('../../api/payment/receiptLinks');
  const token = newReceiptToken();
  await queueReceiptLink(token, childId);

  const lines = [aLine({ quantity: 3, unit_price_minor: 20_000 })];
  const cashier = await shop.staff('cashier');
  const { order_number } = shop.db.get(orders, parent_id);
  const paid = await cashier.post(`/v1/orders/${parent_id}/close-and-pay`, aClose(lines));
  expect(paid.status).toBe(200);
  till.setForcedOffline(false);
  await till.drain();
  const page = await server.nobody.get(`/r/${token}`);
  expect([page.status, page.body]).toEqual([200, expect.stringContaining(order_number)]);
});

test('a guest’s payment is taken once, between whichever writes the power fails', async () => {
  for (let writes = 1; writes < 7; writes++) {
    const shop = await openCounter(server);
    const power = createPowerCutStore();
    const till = await shop.startSelling(power);
    const { parent_id, sale } = await aGuest(shop, till);
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      // Without power no request leaves the till. With power it reaches the server, but the answer
      // never comes back, so the till can't learn what was booked.
      if (!(await power.store.commitsSaved())) return new Promise(() => {});
      return send(...request).then(() => new Promise(() => {}));
    });
    power.cutAfter(writes);
    let isTaken = false;
    let isOver = false;
    const end = (taken: boolean) => {
      isTaken = taken;
      isOver = true;
    };
    till.submitSale(sale).then(
      () => end(true),
      () => end(false),
    );
    // With its answers held back submitSale may never settle, so the wait also ends when the store
    // has stopped saving.
    await vi.waitUntil(async () => isOver || !(await power.store.commitsSaved()), { interval: 5 });
    void till.beginSwitchHold(null);

    vi.stubGlobal('fetch', send);
    // Starts from the same disk, so it knows just what was written before the cut.
    const next = await shop.startSelling(createPowerCutStore(power.disk));
    await next.takeUpWrites();
    await next.drain({ sendWhileOffline: true });
    const [bill, own] = shop.booked();
    const [line] = (await next.fetchActiveTab(parent_id))?.lines ?? [];
    const isPaid = own !== undefined;
    // Until the till has written it down nothing was taken, and the coffee is still to pay.
    expect([writes, bill, own, line?.quantity]).toEqual([
      writes,
      { status: 'open', paid: [] },
      isPaid ? { status: 'closed', paid: [20_000] } : undefined,
      isPaid ? '2' : '3',
    ]);
    // Only one direction is required: a sale reported as taken must be booked, but one may be
    // booked without the till having reported it.
    expect(isPaid || !isTaken).toBe(true);
  }
});
