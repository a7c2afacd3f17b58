/*
 * Checks how long somebody who serves is taken, seen from three sides: whether they can be booked,
 * whom the service queue calls busy, and what the bookings list as served. Each test opens a salon
 * of its own on one shared server, with the clock standing at nine in the morning there, 02:00
 * UTC. A successful canBook makes a real booking, so the order of the checks matters: a time that
 * is expected to be free is taken afterwards. The cut lasts 45 minutes and the smoothing 120,
 * unless a test changes that.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { openSalon, type Salon } from '../booking/salon.fixture.ts';
import { slotOptions, slots } from '../catalog/bundleRows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aClose, aLine, anOrder, aSale } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let salon: Salon;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Only Date is replaced, so the timers that requests may wait for go on running. It comes before
  // openSalon, so that the salon is set up at the faked time.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-08T02:00:00Z') });
  salon = await openSalon(server);
});
afterEach(() => void vi.useRealTimers());

const cash = (amount: number) => ({ payment: { method: 'cash', amount } });
/**
 * A cut by Andi at 65,000. `more` goes last, so a test can change the item or, with `staff:
 * undefined`, leave open who does it.
 */
const workOf = (more: object = {}) =>
  aLine({
    item_id: salon.cut,
    is_open_item: undefined,
    open_name: undefined,
    unit_price_minor: 65_000,
    staff: [{ staff_id: salon.andi, name: 'Andi', kind: 'utama' }],
    ...more,
  });
/** Whether Andi can be booked, and with whom his schedule says that he is busy. */
const canBook = async (clock: string) => (await salon.book(clock)).status === 200;

test('who pays on arrival has their hour all the same, who pays afterwards frees it', async () => {
  const { book, act, till, shop, at } = salon;
  // `late` is how many minutes after the booked time they arrive, `after` how many pass from then
  // until they pay. The clock is set before each step, because the server is to see those moments.
  const pay = async (clock: string, after: number, late = 0) => {
    const { body } = await book(clock);
    vi.setSystemTime(Date.parse(at(clock)) + late * 60_000);
    await act(body.id, 'arrive');
    vi.setSystemTime(Date.parse(at(clock)) + (late + after) * 60_000);
    const line = workOf({ booking_line_id: body.lines[0].id });
    const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [line], booking_id: body.id });
    expect((await till.post('/v1/sales', { ...sale, ...cash(65_000) })).status).toBe(200);
  };
  // Paid after one minute, so the work is still to come and a quarter of an hour later Andi is
  // taken.
  await pay('2026-07-08 10:00', 1);
  expect(await canBook('2026-07-08 10:15')).toBe(false);
  // Paid after 20 minutes, which counts as the end of the work: the rest of the 45 is free at
  // once.
  await pay('2026-07-08 12:00', 20);
  expect(await canBook('2026-07-08 12:20')).toBe(true);
  // They come at 16:20 and pay at 16:23. Coming late doesn't turn a payment on arrival into one
  // after the work.
  await pay('2026-07-08 16:00', 3, 20);
  expect(await canBook('2026-07-08 16:30')).toBe(false);

  // Nobody has said that they came until they paid in the end.
  const { body } = await book('2026-07-08 14:00');
  // Arrival and payment fall on the same minute, 40 after the booked time. Were this taken for
  // somebody who pays on arrival and is served from 14:40 on, 14:45 would be refused.
  vi.setSystemTime(at('2026-07-08 14:40'));
  await act(body.id, 'arrive');
  const line = workOf({ booking_line_id: body.lines[0].id });
  const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [line], booking_id: body.id });
  expect((await till.post('/v1/sales', { ...sale, ...cash(65_000) })).status).toBe(200);
  expect(await canBook('2026-07-08 14:45')).toBe(true);
});

test.each([
  ['a masseur whose customer paid first', 'spa_pijat', false, []],
  ['a barber who was paid after the cut', 'barbershop', true, [45]],
])('of %s', async (_, business_type, isFree, served) => {
  const { till, shop } = salon;
  // Only the kind of business is changed, so whether payment comes before or after the work has to
  // follow from it.
  shop.db.update(outlets, shop.outlet.id, { business_type });
  const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [workOf()], ...cash(65_000) });
  expect((await till.post('/v1/sales', sale)).status).toBe(200);
  // The sale was made at nine. For the masseur the work starts then and covers 9:30, for the
  // barber it is over.
  expect(await canBook('2026-07-08 09:30')).toBe(isFree);
  const day = await till.get(`/v1/bookings?outlet=${shop.outlet.id}&from=2026-07-08&to=2026-07-08`);
  // The barber's 45 minutes are listed as done, while the masseur's work is still going on and
  // isn't in the list.
  expect(day.body.served.map(({ minutes }: { minutes: number }) => minutes)).toEqual(served);
});

test('a set that was paid first keeps whoever does it for as long as the services in it take', async () => {
  const { till, shop, cut, smoothing, andi } = salon;
  // Says outright that customers pay first, so the sale is the start of the work.
  shop.db.update(outlets, shop.outlet.id, { service_pay_timing: 'pay_first' });
  const about = { kind: 'bundle', revenue_class: 'service', is_sellable: true } as const;
  const { id: item_id } = shop.db.insert(items, {
    ...about,
    name_localized: { 'id-ID': 'Set Ganteng' },
    unit_price_minor: 400_000,
    updated_at: new Date().toISOString(),
  });
  // The parts cost nothing and name nobody: price and person are on the set, and the shared local
  // id ties them to it.
  const part = (item: string) =>
    workOf({ item_id: item, parent_local_id: 'set', staff: undefined, unit_price_minor: 0 });
  const set = workOf({ item_id, local_id: 'set', unit_price_minor: 400_000 });
  const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [set, part(cut), part(smoothing)] });
  expect((await till.post('/v1/sales', { ...sale, ...cash(400_000) })).status).toBe(200);
  const { busy } = (await till.get(`/v1/service-queue?outlet_id=${shop.outlet.id}`)).body;
  // 45 and 120 minutes from nine on end at 11:45, which is 04:45 UTC.
  expect(busy).toMatchObject([{ staff_id: andi, est_until: '2026-07-08T04:45:00.000Z' }]);
});

test('whoever was called to a set isn’t free before all of it is done, its services by their sizes', async () => {
  const { till, shop, cut, andi } = salon;
  const about = {
    is_sellable: true,
    updated_at: new Date().toISOString(),
    unit_price_minor: 400_000,
  } as const;
  const item = (name: string, kind: string) =>
    shop.db.insert(items, { ...about, name_localized: { 'id-ID': name }, kind, revenue_class: 'service' }).id;
  const [smoothing, set] = [item('Smoothing', 'service'), item('Set Lurus', 'bundle')];
  // Without minutes of its own, a size leaves it to the item, so the cut keeps its 45. The
  // smoothing has its 90 on the size alone.
  const sizeOf = (item_id: string, duration_minutes?: number) =>
    shop.db.insert(itemVariants, { item_id, unit_price_minor: 0, duration_minutes }).id;
  // Two slots with one option each and exactly one pick: whoever buys the set gets both services,
  // so the time can be told before anything is chosen.
  for (const item_variant_id of [sizeOf(smoothing, 90), sizeOf(cut)]) {
    const slot = { item_id: set, name: 'Isi', min_pick: 1, max_pick: 1, display_order: 0 };
    const { id: slot_id } = shop.db.insert(slots, slot);
    shop.db.insert(slotOptions, { slot_id, item_variant_id, upcharge_minor: 0, display_order: 0 });
  }
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const id = crypto.randomUUID();
  await till.post('/v1/service-queue', { id, ...event(), outlet_id: shop.outlet.id, wanted_item_ids: [set] });
  await till.post(`/v1/service-queue/${id}/call`, { ...event(), staff_id: andi });
  // 90 and 45 minutes from nine on.
  expect([await canBook('2026-07-08 11:00'), await canBook('2026-07-08 11:15')]).toEqual([false, true]);
});

test('who helps with a treatment that was paid first is taken as long as whoever was called', async () => {
  const { till, shop, cut, smoothing, andi, budi, act, book } = salon;
  const people = [
    { staff_id: andi, name: 'Andi', kind: 'utama' },
    { staff_id: budi, name: 'Budi', kind: 'asisten' },
  ];
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const id = crypto.randomUUID();
  // The queue knows about a cut of 45 minutes. The bill below says smoothing, and its 120 minutes
  // are what counts.
  const joining = { id, ...event(), outlet_id: shop.outlet.id, wanted_item_ids: [cut] };
  expect((await till.post('/v1/service-queue', joining)).status).toBe(200);
  const called = await till.post(`/v1/service-queue/${id}/call`, { ...event(), staff_id: andi });
  expect(called.status).toBe(200);
  // They wanted a cut, and chose something longer in the chair.
  const line = workOf({ item_id: smoothing, unit_price_minor: 350_000, staff: people });
  const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [line], queue_entry_id: id });
  expect((await till.post('/v1/sales', { ...sale, ...cash(350_000) })).status).toBe(200);
  // Eleven o'clock at the salon, 120 minutes after nine.
  const until = '2026-07-08T04:00:00.000Z';
  const { entries } = (await till.get(`/v1/service-queue?outlet_id=${shop.outlet.id}`)).body;
  // Budi was never called. He is here through the bill alone, with the same end as Andi.
  expect(entries[0].served_by).toEqual([
    { staff_id: andi, until },
    { staff_id: budi, until },
  ]);
  const withBudi = (clock: string) => book(clock, {}, { staff_id: budi });
  // A booking at 10:45 would begin before the treatment ends, one at eleven begins just as it
  // does.
  expect([(await withBudi('2026-07-08 10:45')).status, (await withBudi('2026-07-08 11:00')).status]).toEqual([
    409, 200,
  ]);

  // The same by appointment: only the bill says who helps.
  vi.setSystemTime(salon.at('2026-07-08 15:00'));
  const { body } = await book('2026-07-08 15:00');
  await act(body.id, 'arrive');
  // The appointment was made with Andi. Budi's name comes in with this line, and from then on
  // 15:15 is refused for him.
  const booked = workOf({ booking_line_id: body.lines[0].id, staff: people });
  const visit = aSale(shop.outlet.id, { vertical: 'service', lines: [booked], booking_id: body.id });
  expect((await till.post('/v1/sales', { ...visit, ...cash(65_000) })).status).toBe(200);
  expect((await withBudi('2026-07-08 15:15')).status).toBe(409);
});

test.each([
  ['alone', 1],
  ['with a friend', 2],
])(
  'who serves a customer out of the queue is busy once, also where others had paid, and they pay %s',
  async (_, guests) => {
    const { till, shop, andi } = salon;
    // With payment first, the sale below already makes Andi busy, and paying a second time could
    // count him again.
    shop.db.update(outlets, shop.outlet.id, { service_pay_timing: 'pay_first' });
    const event = () => ({ client_event_id: crypto.randomUUID() });
    const id = crypto.randomUUID();
    await till.post('/v1/service-queue', { id, ...event(), outlet_id: shop.outlet.id });
    await till.post(`/v1/service-queue/${id}/call`, { ...event(), staff_id: andi });
    const sale = aSale(shop.outlet.id, { vertical: 'service', lines: [workOf()], queue_entry_id: id });
    const { order_id } = (await till.post('/v1/sales', { ...sale, ...cash(65_000) })).body;
    // `opens_again` has the voided sale come back as an open bill, which is the one that the next
    // line finds.
    const wrong = { ...event(), reason: 'Salah bon', opens_again: true };
    expect((await shop.owner.post(`/v1/orders/${order_id}/void`, wrong)).status).toBe(200);
    let bill = shop.db.first(orders, { status: 'open' })!.id;
    // The friend's bill takes over the reopened one. From here on the friend's order is what gets
    // paid, so the queue entry has to follow it there.
    if (guests > 1) {
      const lines = [workOf({ staff: undefined })];
      const { body } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines }));
      await till.post(`/v1/orders/${body.order_id}/absorb`, { ...event(), source_order_id: bill });
      bill = body.order_id;
    }
    // One line for each guest, both by Andi: two guests pay 130,000.
    const lines = Array.from({ length: guests }, () => workOf());
    const paid = await till.post(`/v1/orders/${bill}/close-and-pay`, aClose(lines, cash(guests * 65_000)));
    expect(paid.status).toBe(200);
    const { entries, busy } = (await till.get(`/v1/service-queue?outlet_id=${shop.outlet.id}`)).body;
    // Andi stands with the entry, which now points to the bill that was paid in the end. The empty
    // `busy` shows that he isn't named a second time.
    expect(entries).toMatchObject([{ order_id: bill, served_by: [{ staff_id: andi }] }]);
    expect(busy).toEqual([]);
  },
);

/**
 * Leaves a car at the shop, to be fetched a day later and paid for then. The line names nobody,
 * and the cut is made to last 60 minutes, so work from nine on ends at ten. Gives the id of the
 * order.
 */
const leaveCar = async (more: object = {}) => {
  const { till, shop } = salon;
  shop.db.update(outlets, shop.outlet.id, { modules: ['booking', 'titipan', 'antrian'] });
  shop.db.update(items, salon.cut, { duration_minutes: 60 });
  const titipan = {
    device_id: till.deviceId,
    nota_letter: 'A',
    nota_seq: 1,
    customer_name: 'Bu Rina',
    bags: 1,
    ready_at: new Date(Date.now() + 86_400_000).toISOString(),
    pay_timing: 'pickup' as const,
  };
  const left = anOrder(shop.outlet.id, {
    vertical: 'service',
    lines: [workOf({ staff: undefined })],
    titipan,
    ...more,
  });
  return (await till.post('/v1/orders', left)).body.order_id as string;
};

test('whoever was called to a car that stays here is busy and not paid, until it is ready', async () => {
  const { till, shop, andi, cut } = salon;
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const id = crypto.randomUUID();
  const joining = { id, ...event(), outlet_id: shop.outlet.id, wanted_item_ids: [cut] };
  await till.post('/v1/service-queue', joining);
  await till.post(`/v1/service-queue/${id}/call`, { ...event(), staff_id: andi });
  // The entry in the queue is handed to the order, so Andi's call goes on as work on the car.
  const order_id = await leaveCar({ queue_entry_id: id });
  const queue = async () => (await till.get(`/v1/service-queue?outlet_id=${shop.outlet.id}`)).body;
  const until = '2026-07-08T03:00:00.000Z';
  // The customer counts as served, yet nobody is listed as having served them. Andi is found under
  // `busy` instead, until ten o'clock.
  expect(await queue()).toMatchObject({
    entries: [{ status: 'served', served_by: [] }],
    busy: [{ staff_id: andi, est_until: until, device_id: null }],
  });
  expect(await canBook('2026-07-08 09:45')).toBe(false);
  // The clock hasn't moved since nine. It is the status that frees him, so the very time that was
  // refused before can be booked now.
  await till.post(`/v1/titipan/${order_id}/status`, { ...event(), to: 'ready' });
  expect(await queue()).toMatchObject({ entries: [{ served_by: [] }], busy: [] });
  expect(await canBook('2026-07-08 09:45')).toBe(true);
});

test('a mechanic who works on a car that was left isn’t free, until it is ready', async () => {
  const { till, shop, andi } = salon;
  const order_id = await leaveCar();
  // Nobody was called out of the queue here. The server learns who works on the car from the
  // people sent along with the change of status.
  const move = (to: string) =>
    till.post(`/v1/titipan/${order_id}/status`, {
      client_event_id: crypto.randomUUID(),
      to,
      people: [{ staff_id: andi, name: 'Andi', kind: 'utama' }],
    });
  await move('started');
  const { busy } = (await till.get(`/v1/service-queue?outlet_id=${shop.outlet.id}`)).body;
  // The 60 minutes run from the start of the work at nine.
  expect(busy).toMatchObject([{ staff_id: andi, est_until: '2026-07-08T03:00:00.000Z' }]);
  expect(await canBook('2026-07-08 09:45')).toBe(false);
  await move('ready');
  expect(await canBook('2026-07-08 09:45')).toBe(true);
});
