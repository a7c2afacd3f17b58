/*
 * Runs `sendVisit` against a real till server and reads from its database what was booked.
 * `openVisit` sets up a counter with one visit: a sale and a preorder with a deposit. Its `start`
 * plays a start of the till program and `booked` lists the orders on the server. Slow answers, a
 * lost connection and a power cut are made by replacing `fetch` or the store of the device.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { afterEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { titipanStates } from '../../../server/src/titipan/rows';
import { emptyCart } from '../../cart/cart';
import { aCartLine } from '../../order/cartLine.fixture';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';
import type { Visit } from './visitOf';

/**
 * Kept so that the stubs below can still reach the server, and so that it can be put back after
 * each test.
 */
const send = globalThis.fetch;
const server = await startTillServer();
afterEach(() => {
  vi.stubGlobal('fetch', send);
});

/** Water for 12.000 goes home, and half of 130.000 is paid for two shirts. */
async function openVisit() {
  const shop = await openCounter(server, { vertical: 'retail', modules: ['pre_order'] });
  // Counted from today, so that the day of pickup stays in the future whenever the tests run. The
  // slice leaves only the date, in UTC.
  const mark = { readyDate: new Date(Date.now() + 7 * 86_400_000).toISOString().slice(0, 10) };
  const water = aCartLine({ name: 'Air', price: 4_000, qty: 3 });
  const shirts = aCartLine({
    name: 'Kaos M',
    price: 65_000,
    qty: 2,
    preorderMark: { ...mark, payTiming: 'deposit' },
  });
  const part = (line: typeof water) => {
    const { cart, totals } = shop.paid([line], { orderType: 'retail' });
    return { cart, totals, bill: totals.total };
  };
  const ahead = { ...part(shirts), lineId: shirts.id, title: 'Kaos M ×2', mark: shirts.preorderMark! };
  // Holds only the sale and the ordered part, which is why it needs the cast. Code that reads more
  // of a visit, such as its figures, would find nothing here.
  const visit = { sale: part(water), ahead: [ahead] } as unknown as Visit;
  const person = { name: 'Galih', phone: '0857 5550 0191', deposit: null };
  const cart = { ...emptyCart, order: [water, shirts], orderType: 'retail' as const, ahead: person };

  // Can be called again with a store made from the same disk, which stands for the next start
  // after a power cut.
  const start = async (power?: Parameters<typeof shop.startSelling>[0]) => {
    const till = await shop.startSelling(power);
    const { visitWriteOf } = await import('./visitWrite');
    const sending = await import('./sendVisit');
    const stopped = await import('../../api/preorder/stoppedVisits');
    // The plan splits what is paid now into 12.000 for the water and 65.000 for the shirts.
    // Together they are the 77.000 of `IN_CASH`, so other tenders have to add up to that as well.
    const write = (tenders: readonly Tender[] = [IN_CASH]) =>
      visitWriteOf({
        cart,
        visit,
        outlet: shop.outlet,
        settings: null,
        terms: undefined,
        plan: { sale: 12_000, parts: [65_000], rounded: [0] },
        tenders,
      });
    return { ...till, ...sending, ...stopped, write };
  };
  // Sorted by sequence, so the list shows the order in which the server took them, and a double
  // booking would show as an extra row.
  const booked = () =>
    shop.db.list(orders, {}, { order: 'sequence' }).map(({ id, status, titipan }) => ({
      status,
      titipan,
      nota: shop.db.find(titipanStates, id)?.nota_number,
      paid: shop.db.list(payments, { order_id: id }).map(({ amount }) => amount),
    }));
  return { ...shop, cart, start, booked };
}

const IN_CASH = { method: 'cash', amount: 77_000, tendered_amount: 100_000, change_amount: 23_000 };
const WATER = { status: 'closed', titipan: undefined, nota: undefined, paid: [12_000] };
const SHIRTS = { status: 'partial_paid', titipan: 'preorder', nota: 'PRE-A-0001', paid: [65_000] };

test('books the sale, the order and its deposit once, and empties the cart', async () => {
  const shop = await openVisit();
  const till = await shop.start();
  // Without a saved cart, finding none at the end would prove nothing.
  till.saveLiveCart(shop.outletId, shop.cart);
  const write = await till.write();
  const sent = await till.sendVisit(write);
  expect(sent).toMatchObject({ isQueued: false, ahead: [{ paid: 65_000, row: { balance_minor: 65_000 } }] });
  // The same write carries the same ids, so the second round must add neither an order nor a
  // payment.
  await till.sendVisit(write);
  // Nobody hears of their own order as of a new one.
  const { isMadeHere } = await import('../../api/outbox/ids/serverIds');
  expect(isMadeHere(sent.ahead[0]!.row!.order_id)).toBe(true);
  expect(shop.booked()).toEqual([WATER, SHIRTS]);
  expect([till.loadLiveCart(shop.outletId), till.writeRecords()]).toEqual([null, []]);
});

test('part of it in cash and the rest by card pay the goods and the deposit together', async () => {
  const shop = await openVisit();
  const till = await shop.start();
  const cash = { method: 'cash', amount: 50_000, tendered_amount: 50_000, change_amount: 0 };
  const sent = await till.sendVisit(await till.write([cash, { method: 'edc_card', amount: 27_000 }]));
  expect(sent).toMatchObject({ ahead: [{ paid: 65_000, row: { balance_minor: 65_000 } }] });
  const taken = shop.db.list(payments).map(({ method, amount }) => [method, amount]);
  // The card pays first: 12.000 of its 27.000 cover the water, and the other 15.000 go to the
  // deposit. With the 50.000 in cash that makes 65.000.
  expect(taken).toEqual([
    ['edc_card', 12_000],
    ['edc_card', 15_000],
    ['cash', 50_000],
  ]);
});

test('a power cut after the sale, without a connection, loses nothing and keeps the number', async () => {
  const shop = await openVisit();
  const power = createPowerCutStore();
  const till = await shop.start(power);
  till.saveLiveCart(shop.outletId, shop.cart);
  const write = await till.write();
  // The server opens the order, and the power goes before the till hears of it.
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    // The request goes through first, so the server has the order although the till sees only a
    // failed connection. From `cutAfter(0)` on, the device can't write either, so the till can't
    // put the order in its queue.
    const answer = await send(...request);
    if (!String(request[0]).endsWith('/v1/orders')) return answer;
    power.cutAfter(0);
    throw new TypeError('Failed to fetch');
  });
  await expect(till.sendVisit(write)).rejects.toThrow('the power is off');
  // The order is open under its number, but its deposit never went out.
  expect(shop.booked()).toMatchObject([WATER, { nota: 'PRE-A-0001', paid: [] }]);
  vi.stubGlobal('fetch', send);

  const next = await shop.start(createPowerCutStore(power.disk));
  // The cart was settled as soon as the sale was booked, before the order was sent, so the paid
  // water doesn't come back.
  expect(next.loadLiveCart(shop.outletId)).toBeNull();
  // Sends the opening again with the ids from the disk. The server answers with the order it
  // already has, so the number stays PRE-A-0001 and only the deposit is added.
  await next.takeUpWrites();
  // At once, and not with the next beat of the queue: the other tills wait for it.
  await vi.waitFor(() => expect(shop.booked()).toEqual([WATER, SHIRTS]));
});

test.each([
  ['deposit', '/partial-pay'],
  ['order without a deposit', '/v1/orders'],
])('who reads that an order waits also hears when its slow %s has arrived', async (_, path) => {
  const shop = await openVisit();
  const till = await shop.start();
  const { whenSent } = await import('../../payment/whenSent');
  const write = await till.write();
  const isPaidLater = path === '/v1/orders';
  // Without deposits, the opening itself is the last write of the visit, so `lastId` names it.
  const visit = isPaidLater
    ? { ...write, ahead: write.ahead.map(({ deposits: _, ...rest }) => rest) }
    : write;
  // Only the first matching answer is slow. It is held for 2.000 ms, longer than the 1.500 ms that
  // `sendVisit` waits, so the till treats the write as queued although the server has already
  // booked it.
  let isSlow = true;
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const answer = await send(...request);
    if (isSlow && String(request[0]).endsWith(path)) {
      isSlow = false;
      await new Promise((done) => setTimeout(done, 2_000));
    }
    return answer;
  });
  const { isQueued, lastId } = await till.sendVisit(visit);
  expect(isQueued).toBe(true);
  await new Promise<unknown>((arrived) => whenSent(lastId, arrived));
  expect(shop.booked()).toEqual([WATER, isPaidLater ? { ...SHIRTS, status: 'open', paid: [] } : SHIRTS]);
});

test('what is refused can be ordered again, and nothing else of the visit is sold twice', async () => {
  const shop = await openVisit();
  const till = await shop.start();
  const write = await till.write();
  // Without the module the server refuses the preorder, while the sale still goes through.
  shop.db.update(outlets, shop.outletId, { modules: [] });
  const sent = await till.sendVisit(write);
  expect(sent.ahead[0]).toMatchObject({ paid: 0, refused: { status: 422 } });
  expect(shop.booked()).toEqual([WATER]);
  expect(till.stoppedCountOf(shop.tenantId)).toBe(1);

  shop.db.update(outlets, shop.outletId, { modules: ['pre_order'] });
  // A new write has new ids and takes the next number. The water in it is a second sale, and the
  // shirts get PRE-A-0002, since PRE-A-0001 belongs to the refused write.
  const next = await till.write();
  await till.sendVisit(next);
  expect(shop.booked().map(({ nota }) => nota)).toEqual([undefined, undefined, 'PRE-A-0002']);
  const [left] = write.ahead;
  // Sends the refused opening as it was, so it keeps its own number. No deposit is passed along,
  // hence no payment.
  await till.order({ open: left!.open, title: '', readyDate: '' }, false, false);
  expect(shop.booked().at(-1)).toMatchObject({ nota: 'PRE-A-0001', paid: [] });
});
