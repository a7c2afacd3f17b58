import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { serviceBookings } from '../../../server/src/booking/rows';
import { items } from '../../../server/src/catalog/itemRows';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { answerTo } from '../../api/write/answerTo.fixture';
import { aCartLine } from '../../order/cartLine.fixture';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();
const TOMORROW = new Date(Date.now() + 86_400_000).toISOString();

async function openSalon() {
  const shop = await openCounter(server, { vertical: 'service', modules: ['booking'] });
  const { db, outletId } = shop;
  const updated = new Date().toISOString();
  const item_id = db.insert(items, {
    kind: 'service',
    is_sellable: true,
    updated_at: updated,
    name_localized: { 'id-ID': 'Smoothing' },
    unit_price_minor: 350_000,
    duration_minutes: 120,
  }).id;
  const staff_id = db.insert(serviceStaff, {
    outlet_id: outletId,
    name: 'Andi',
    color: '1',
    serves: true,
    regular_days_off: [],
    days: [],
    client_updated_at: updated,
  }).id;
  const line = () => ({ id: randomUUID(), item_id, staff_id, guest_no: 1, starts_at: TOMORROW });
  const visit = (contact_name = 'Rina') => ({
    id: randomUUID(),
    client_event_id: randomUUID(),
    outlet_id: outletId,
    contact_name,
    authored_offline: false,
    lines: [{ ...line(), duration_min: 120 }],
    payment: { method: 'cash' as const, amount: 70_000 },
  });
  return {
    ...shop,
    visit,
    async open(power?: Parameters<typeof shop.startSelling>[0]) {
      const till = await shop.startSelling(power);
      return { ...till, ...(await import('../../api/booking/bookingWrites')) };
    },
    /** What the server knows: whose it is, what was paid ahead, and whether it clashes. */
    visits: () =>
      db
        .list(serviceBookings, {})
        .map(({ contact_name, dp_paid, conflicted }) => [contact_name, dp_paid, conflicted]),
    taken: () => db.list(payments, {}).map(({ amount }) => amount),
  };
}

test.each([
  ['in time', {}, 'answered'],
  ['never', { dropAnswer: true as const }, 'queued'],
  ['from a failing server', { status: 503 }, 'queued'],
])('an appointment and its deposit are booked once when the answer comes %s', async (_, fault, kind) => {
  const salon = await openSalon();
  const till = await salon.open();
  if (kind === 'queued') server.fail('/v1/bookings', fault as { status: number }, { times: 1 });
  expect((await till.saveServiceBooking(salon.visit())).kind).toBe(kind);
  await till.drain({ sendWhileOffline: true });
  expect([salon.visits(), salon.taken()]).toEqual([[['Rina', 70_000, false]], [70_000]]);
  expect([till.writeRecords(), till.getLists().queue]).toEqual([[], []]);
});

test('a till that loses its power right after the tap still brings the appointment and the money', async () => {
  const salon = await openSalon();
  const power = createPowerCutStore();
  const till = await salon.open(power);
  server.fail('/v1/bookings', { dropAnswer: true }, { times: 1 });
  void till.saveServiceBooking(salon.visit()).catch(() => undefined);
  await expect.poll(() => till.writeRecords().length).toBe(1);

  const next = await salon.open(createPowerCutStore(power.disk));
  await next.takeUpWrites();
  await next.drain({ sendWhileOffline: true });
  expect([salon.visits(), salon.taken()]).toEqual([[['Rina', 70_000, false]], [70_000]]);
});

test('of two who want the same hour one is refused, but what was promised without a connection stands', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  await till.saveServiceBooking(salon.visit());
  await expect(till.saveServiceBooking(salon.visit('Sari'))).rejects.toThrow('booking_slot_taken');
  expect([till.writeRecords(), salon.taken()]).toEqual([[], [70_000]]);

  const promised = salon.visit('Wati');
  await till.enqueue({
    kind: 'serviceBookingCreate',
    ...salon.written(),
    clientEventId: promised.client_event_id,
    body: promised,
  });
  await till.drain({ sendWhileOffline: true });
  expect(salon.visits()).toEqual([
    ['Rina', 70_000, false],
    ['Wati', 70_000, true],
  ]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('an appointment that waited for the server stays on the schedule when it is sent, before anything is read', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { peekBookings, refreshBookings } = await import('../../api/booking/bookings');
  const today = TOMORROW.slice(0, 10);
  await refreshBookings(salon.outletId, today, today);
  const visit = salon.visit();
  const stop = server.fail('/v1/bookings', { status: 500 });
  await till.saveServiceBooking(visit);
  await till.markServiceBooking(visit.id, randomUUID(), { to: 'arrived' });
  stop();
  await till.drain({ sendWhileOffline: true });
  expect(peekBookings(salon.outletId, today)?.bookings).toMatchObject([{ id: visit.id, status: 'arrived' }]);
});

test('an appointment that waits for the server costs what was told for it, options and all', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { peekBookings, refreshBookings } = await import('../../api/booking/bookings');
  const { applyBookingOverlay, pendingBookingWrites } = await import('../../api/booking/bookingOverlay');
  const { serviceFacts } = await import('../../catalog/serviceFacts');
  const today = TOMORROW.slice(0, 10);
  await refreshBookings(salon.outletId, today, today);
  const visit = salon.visit();
  const lines = visit.lines.map((line) => ({ ...line, price_told_minor: 380_000 }));
  server.fail('/v1/bookings', { status: 500 });
  await till.saveServiceBooking({ ...visit, lines });
  const day = peekBookings(salon.outletId, today)!;
  const [booking] = applyBookingOverlay(day, pendingBookingWrites(), serviceFacts).bookings;
  expect(booking?.lines).toMatchObject([{ price_snapshot_minor: 380_000 }]);
});

test('nothing about an appointment reaches the server before the appointment itself', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const visit = salon.visit();
  const stop = server.fail('/v1/bookings', { status: 500 });
  await till.saveServiceBooking(visit);
  const sent = await till.markServiceBooking(visit.id, randomUUID(), { to: 'arrived' });
  await till.drain({ sendWhileOffline: true });
  expect([sent.kind, till.getLists().quarantine]).toEqual(['queued', []]);
  const line = aCartLine({ price: 350_000, bookingLineId: visit.lines[0]!.id });
  const sale = salon.paid([line], { bookingId: visit.id, paidToDate: 70_000 });
  await till.submitSale({ ...sale, tenders: [{ method: 'cash', amount: 280_000 }] });
  stop();
  await till.drain({ sendWhileOffline: true });
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
  expect(salon.booked()).toContainEqual({ status: 'closed', paid: [70_000, 280_000] });
  expect(salon.db.get(serviceBookings, visit.id)).toMatchObject({ status: 'done' });
});

test('what was paid ahead comes off the bill of the visit, also after that had to wait', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const booked = salon.visit();
  await till.saveServiceBooking(booked);
  const line = aCartLine({ price: 350_000, bookingLineId: booked.lines[0]!.id });
  const { swapTo, restoreParked, loadParkedOrders, getCart } = till;
  swapTo(salon.outletId, { order: [line], bookingId: booked.id, paidToDate: 70_000 });
  swapTo(salon.outletId, {});
  restoreParked(salon.outletId, loadParkedOrders(salon.outletId)[0]!.id);
  const cart = getCart();
  expect(cart.paidToDate).toBe(70_000);

  const sale = salon.paid(cart.order, cart);
  await till.submitSale({ ...sale, tenders: [{ method: 'cash', amount: 280_000 }] });
  expect(salon.booked()).toContainEqual({ status: 'closed', paid: [70_000, 280_000] });
  expect(salon.db.get(serviceBookings, booked.id).status).toBe('done');
});

test('who is served already and turns out to be expected pays the rest of what was promised', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { joinVisit } = await import('./openVisitBill');
  const booked = salon.visit();
  await till.saveServiceBooking(booked);
  const [{ item_id, staff_id, id }] = booked.lines as [(typeof booked.lines)[number]];
  // The list has become dearer since.
  salon.db.update(items, item_id, { unit_price_minor: 400_000, updated_at: new Date().toISOString() });
  await refreshCatalog();
  const here = await answerTo(till.markServiceBooking(booked.id, randomUUID(), { to: 'arrived' }));
  const smoothing = aCartLine({ itemId: item_id, price: 400_000, basePrice: 400_000, cls: 'service' });
  till.swapCart({ order: [aCartLine({ price: 20_000 }), smoothing] });
  const cart = joinVisit(till.getCart(), here);
  expect(cart).toMatchObject({
    bookingId: booked.id,
    paidToDate: 70_000,
    order: [{ price: 20_000 }, { price: 350_000, bookingLineId: id, people: [{ staffId: staff_id }] }],
  });
  await till.submitSale({
    ...salon.paid(cart.order, cart),
    tenders: [{ method: 'cash', amount: 300_000 }],
  });
  expect(salon.booked()).toContainEqual({ status: 'closed', paid: [70_000, 300_000] });
});

test('who buys something else, and is expected, is asked for what was booked as well', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { joinVisit } = await import('./openVisitBill');
  await refreshCatalog();
  const sent = await till.saveServiceBooking(salon.visit());
  if (sent.kind !== 'answered') throw new Error(sent.kind);
  const booking = { ...sent.answer, status: 'arrived' as const };
  const [{ item_id, id }] = booking.lines as [(typeof booking.lines)[number]];
  const join = (...order: ReturnType<typeof aCartLine>[]) => {
    const cart = joinVisit({ ...till.getCart(), order }, booking);
    return [cart.order.map(({ price, bookingLineId }) => [price, bookingLineId]), cart.paidToDate];
  };
  const pomade = aCartLine({ price: 85_000 });
  const booked = [350_000, id];
  expect(join()).toEqual([[booked], 70_000]);
  expect(join(pomade)).toEqual([[[85_000, undefined], booked], 70_000]);
  // What is in a set was sold with it.
  const part = aCartLine({ itemId: item_id, price: 0, parentLocalId: 'set' });
  expect(join(aCartLine({ localId: 'set', price: 400_000 }), part)).toEqual([
    [[400_000, undefined], [0, undefined], booked],
    70_000,
  ]);
  // Another size of it takes its place, at the price of that size.
  const long = aCartLine({ itemId: item_id, itemVariantId: 'long', price: 450_000, cls: 'service' });
  expect(join(pomade, long)).toEqual([
    [
      [85_000, undefined],
      [450_000, id],
    ],
    70_000,
  ]);
});

test('work that costs “from” a price costs what somebody has typed, and else what was promised', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { joinVisit } = await import('./openVisitBill');
  const sent = await till.saveServiceBooking(salon.visit());
  if (sent.kind !== 'answered') throw new Error(sent.kind);
  const [{ item_id, id }] = sent.answer.lines as [(typeof sent.answer.lines)[number]];
  // The list has become dearer since.
  const updated_at = new Date().toISOString();
  salon.db.update(items, item_id, { unit_price_minor: 400_000, price_is_minimum: true, updated_at });
  await refreshCatalog();
  const joined = (price: number, more = {}) => {
    const work = aCartLine({ itemId: item_id, price, minPrice: 400_000, cls: 'service', ...more });
    return joinVisit({ ...till.getCart(), order: [work] }, sent.answer).order;
  };
  const minPriceApproval = { approverId: 'maya' };
  expect(joined(400_000)).toMatchObject([{ price: 350_000, minPrice: 350_000, bookingLineId: id }]);
  expect(joined(500_000)).toMatchObject([{ price: 500_000, bookingLineId: id }]);
  expect(joined(300_000, { minPriceApproval })).toMatchObject([
    { price: 300_000, minPrice: 400_000, minPriceApproval, bookingLineId: id },
  ]);
});

test('guests who pay apart each pay their own once, and the deposit is the first one’s', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { openVisitBill } = await import('./openVisitBill');
  const { readPaidBooking } = await import('../../api/booking/bookings');
  await refreshCatalog();
  const { payment, ...booked } = salon.visit();
  const [line] = booked.lines;
  const second = { ...line!, id: randomUUID(), guest_no: 2, staff_id: null };
  const sent = await till.saveServiceBooking({ ...booked, payment, lines: [line!, second] });
  const answer = sent.kind === 'answered' ? sent.answer : null;
  const pay = async (due: number) => {
    const cart = till.getCart();
    await till.submitSale({
      ...salon.paid(cart.order, cart),
      tenders: [{ method: 'cash', amount: due }],
    });
    till.swapCart({});
    return readPaidBooking(booked.id);
  };
  const onBill = () => [
    till.getCart().order.map(({ bookingLineId }) => bookingLineId),
    till.getCart().paidToDate,
  ];

  const here = await answerTo(till.markServiceBooking(answer!.id, randomUUID(), { to: 'arrived' }));
  openVisitBill(here);
  expect(onBill()).toEqual([[line!.id, second.id], 70_000]);
  openVisitBill(here, 2);
  expect(onBill()).toEqual([[second.id], 0]);
  const after = await pay(350_000);
  expect([after.status, after.paid_guests]).toEqual(['arrived', [2]]);

  openVisitBill(after);
  expect(onBill()).toEqual([[line!.id], 70_000]);
  expect((await pay(280_000)).status).toBe('done');
  expect(salon.taken().sort()).toEqual([280_000, 350_000, 70_000]);
});

test('whoever has paid at a till without a connection isn’t asked for the money again', async () => {
  const salon = await openSalon();
  const till = await salon.open();
  const { fetchBookingDays } = await import('../../api/booking/bookings');
  const { applyBookingOverlay, pendingBookingWrites } = await import('../../api/booking/bookingOverlay');
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { serviceFacts } = await import('../../catalog/serviceFacts');
  const itemId = salon.db.insert(items, {
    kind: 'good',
    is_sellable: true,
    updated_at: new Date().toISOString(),
    name_localized: { 'id-ID': 'Pomade' },
    unit_price_minor: 350_000,
  }).id;
  await refreshCatalog();
  const { payment, ...booked } = salon.visit();
  await till.saveServiceBooking(booked);
  await answerTo(till.markServiceBooking(booked.id, randomUUID(), { to: 'arrived' }));
  const [today, later] = [Date.now(), Date.now() + 172_800_000].map((ms) =>
    new Date(ms).toISOString().slice(0, 10),
  );
  const day = await fetchBookingDays(salon.outletId, today!, later!);
  const first = () => applyBookingOverlay(day, pendingBookingWrites(), serviceFacts).bookings[0];
  const shown = () => first()?.status;
  expect(shown()).toBe('arrived');

  // Whoever stands in for a colleague is on the bill, too.
  const { markServiceBooking } = await import('../../api/booking/bookingWrites');
  const line_id = booked.lines[0]!.id;
  server.fail(/\/status$/, { dropAnswer: true }, { times: 9 });
  await markServiceBooking(booked.id, randomUUID(), {
    to: 'arrived',
    reassign: [{ line_id, staff_id: null }],
  });
  expect(first()?.lines[0]).toMatchObject({ staff_id: null, staff_name: null });

  server.fail('/v1/sales', { dropAnswer: true }, { times: 9 });
  const pomade = aCartLine({ price: 350_000, itemId });
  const line = aCartLine({ price: 350_000, bookingLineId: booked.lines[0]!.id });
  const visit = { bookingId: booked.id };
  // Who only takes goods along still waits to be served.
  for (const [sold, status] of [[pomade, 'arrived'] as const, [line, 'done'] as const]) {
    expect((await till.submitSale(salon.paid([sold], visit))).kind).not.toBe('answered');
    expect(shown()).toBe(status);
  }
});
