import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { afterEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../server/src/bills/rows';
import { floorTables } from '../../server/src/tables/tables';
import { aCartLine } from '../order/cartLine.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { startTillServer } from '../testing/startTillServer';
import { openCounter } from './counter.fixture';

const send = globalThis.fetch;
const server = await startTillServer();
afterEach(() => {
  vi.stubGlobal('fetch', send);
});

const food = aCartLine({ name: 'Nasi Goreng', price: 60_000 });
const tea = aCartLine({ name: 'Teh', price: 25_000 });

test('opens a bill, adds a round and closes it; each round is printed once', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const opened = await till.openBill(shop.paid([food]));
  expect(opened).toMatchObject({ order_number: '0001', isQueued: false });
  await till.addRound(opened.order_id, shop.paid([tea]));
  expect(till.slips).toEqual(['0001: 1', '0001: 1']);

  // The list knows them before the server is asked for it, and not twice afterwards.
  const names = () =>
    till.getCachedActiveTabs(shop.outletId)?.map((tab) => tab.lines.map(({ name }) => name));
  expect(names()).toEqual([['Nasi Goreng', 'Teh']]);
  await till.fetchActiveTabs(shop.outletId);
  expect(names()).toEqual([['Nasi Goreng', 'Teh']]);

  const bill = { orderId: opened.order_id, baseline: 2 };
  expect(await till.submitSale(shop.paid([food, tea], bill))).toMatchObject({ orderNumber: '0001' });
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [85_000] }]);
  expect(names()).toEqual([]);
});

test('books a round whose answer is late before the payment that follows it at once', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { order_id: orderId } = await till.openBill(shop.paid([food]));
  server.fail(/\/lines$/, { delay: 1_500 }, { times: 1 });
  const round = till.addRound(orderId, shop.paid([tea]));
  await till.submitSale(shop.paid([food, tea], { orderId, baseline: 2 }));

  expect(await round).toMatchObject({ isQueued: true });
  await till.drain({ sendWhileOffline: true });
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [85_000] }]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('goes through an evening without a connection and a restart', async () => {
  const shop = await openCounter(server);
  const power = createPowerCutStore();
  const first = await shop.startSelling(power);
  first.setForcedOffline(true);
  const { order_id: orderId } = await first.openBill(shop.paid([food]));
  await first.addRound(orderId, shop.paid([tea]));
  expect(first.slips).toHaveLength(2);

  const till = await shop.startSelling(createPowerCutStore(power.disk));
  till.setForcedOffline(true);
  const [tab] = till.getCachedActiveTabs(shop.outletId) ?? [];
  expect(tab).toMatchObject({ id: orderId, lines: [{ name: 'Nasi Goreng' }, { name: 'Teh' }] });
  const paid = await till.submitSale(shop.paid([food, tea], { orderId, baseline: 2 }));
  expect(till.getCachedActiveTabs(shop.outletId) ?? []).toEqual([]);

  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [85_000] }]);
  expect(shop.db.list(orders)[0]?.local_receipt_number).toBe(
    'localReceiptNumber' in paid && paid.localReceiptNumber,
  );
  await till.fetchActiveTabs(shop.outletId);
  expect(till.getCachedActiveTabs(shop.outletId)).toEqual([]);
});

test('takes one payment for a bill when the answer is lost and the button is pressed again', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { order_id: orderId } = await till.openBill(shop.paid([food]));
  server.fail(/close-and-pay$/, { dropAnswer: true }, { times: 1 });
  const sale = shop.paid([food], { orderId, baseline: 1 });
  expect((await till.submitSale(sale)).kind).toBe('queued');
  await till.submitSale(sale);
  await till.drain({ sendWhileOffline: true });
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [60_000] }]);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test('neither cooks nor charges for a bill that another till has closed', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const other = await shop.startSelling();
  const { order_id: orderId } = await till.openBill(shop.paid([food]));
  await other.submitSale(shop.paid([food], { orderId, baseline: 1 }));

  const printed = till.slips.length;
  await expect(till.addRound(orderId, shop.paid([tea]))).rejects.toMatchObject({ status: 409 });
  await expect(till.submitSale(shop.paid([food], { orderId, baseline: 1 }))).rejects.toMatchObject({
    body: { error: 'order_already_closed' },
  });
  expect(till.slips).toHaveLength(printed);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [60_000] }]);
});

test('sends each line to the kitchen once, between whichever writes the power fails', async () => {
  for (let writes = 0; writes < 8; writes++) {
    const shop = await openCounter(server);
    const power = createPowerCutStore();
    const till = await shop.startSelling(power);
    const round = shop.paid([food]);
    till.saveLiveCart(shop.outletId, round.cart);
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      if (!(await power.store.commitsSaved())) return new Promise(() => {});
      return send(...request).then(() => new Promise(() => {}));
    });
    power.cutAfter(writes);
    let isOver = false;
    const end = () => {
      isOver = true;
    };
    till
      .openBill(round)
      // What the till does once the kitchen has the lines.
      .then(() => till.settleLiveCart(shop.outletId, [food.id]))
      .then(end, end);
    await vi.waitUntil(async () => isOver || !(await power.store.commitsSaved()), { interval: 5 });
    void till.beginSwitchHold(null);
    await new Promise((resolve) => setTimeout(resolve, 10));

    vi.stubGlobal('fetch', send);
    const next = await shop.startSelling(createPowerCutStore(power.disk));
    await next.takeUpWrites();
    const left = next.loadLiveCart(shop.outletId)?.order ?? [];
    await next.drain({ sendWhileOffline: true });
    expect([writes, shop.db.list(orderItems).length + left.length]).toEqual([writes, 1]);
  }
});

test('prints the slip of a new bill once, with the number that comes a little late', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  server.fail('/v1/orders', { delay: 800 }, { times: 1 });
  expect(await till.openBill(shop.paid([food]))).toMatchObject({ isQueued: true });
  await vi.waitFor(() => expect(till.slips).toEqual(['0001: 1']));
  await till.drain({ sendWhileOffline: true });
  expect(till.slips).toHaveLength(1);
  expect(shop.db.list(orderItems)).toHaveLength(1);
});

test('finds a new bill again that the server lists before it answers', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  server.fail('/v1/orders', { delay: 1_500 }, { times: 1 });
  const { order_id: localId } = await till.openBill(shop.paid([food]));
  await till.fetchActiveTabs(shop.outletId);
  const [bill] = shop.db.list(orders);
  expect(await till.fetchActiveTab(localId)).toMatchObject({ id: bill!.id });
  await till.submitSale(shop.paid([food], { orderId: localId, baseline: 1 }));
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [60_000] }]);
});

test('counts a part payment once, whether the server lists it already or not', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { order_id: orderId } = await till.openBill(shop.paid([food]));
  const paidAhead = () => till.findActiveTab(orderId)?.paid_to_date_minor;
  server.fail(/partial-pay$/, { delay: 1_500 }, { times: 1 });
  const taken = await till.submitTabPayment({
    orderId,
    tender: { method: 'cash', amount: 25_000 },
    bill: { bill_total_minor: 60_000, bill_breakdown: {} },
    clientEventId: 'part-1',
  });
  expect([taken, paidAhead()]).toEqual(['queued', 25_000]);
  await till.fetchActiveTabs(shop.outletId);
  expect(paidAhead()).toBe(25_000);
  await till.drain({ sendWhileOffline: true });
  expect([paidAhead(), (await till.fetchActiveTab(orderId))?.paid_to_date_minor]).toEqual([25_000, 25_000]);
});

test('shows changes of a bill at once and sends them when it can', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const table = shop.db.insert(floorTables, {
    outlet_id: shop.outletId,
    code: '5',
    cleaning_status: 'clean',
  });
  const { order_id: orderId } = await till.openBill(shop.paid([food]));
  const tab = () => till.getCachedActiveTabs(shop.outletId)?.find(({ id }) => id === orderId);

  await till.saveTabGuestCount(orderId, 2);
  till.setForcedOffline(true);
  await till.moveOrderTable(orderId, table.id, '5');
  await till.saveTabGuestCount(orderId, 4);
  const delivery = { delivery_address: 'Jl. Melati 4', delivery_fee_minor: 8_000 };
  await till.attachTabCustomer(orderId, null, 'Ibu Ani', { delivery });
  const changes = { table_code: '5', guest_count: 4, customer_name: 'Ibu Ani', ...delivery };
  expect(tab()).toMatchObject(changes);

  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  await till.fetchActiveTabs(shop.outletId);
  expect(tab()).toMatchObject(changes);
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
});

test.each([
  { who: 'their bill needs only the rest', customerName: 'Ratna', known: 50_000, took: 10_000 },
  { who: 'the bill of others has nothing off', customerName: 'Andi', known: 0, took: 60_000 },
])('without a connection, guests have paid ahead for their table: $who', async (row) => {
  const shop = await openCounter(server);
  const { id: table_id } = shop.db.insert(floorTables, {
    outlet_id: shop.outletId,
    code: '7',
    cleaning_status: 'clean',
  });
  const host = await shop.staff('manager');
  const { id } = (
    await host.post('/v1/reservations', {
      client_event_id: randomUUID(),
      outlet_id: shop.outletId,
      table_id,
      contact_name: 'Ratna',
      party_size: 2,
      reserved_for: new Date().toISOString(),
      payment: { method: 'cash', amount: 50_000 },
    })
  ).body;
  const till = await shop.startSelling();
  const reservations = await import('../api/booking/reservations');
  const { seatReservation } = await import('../api/booking/seatReservation');
  await reservations.refreshReservationsCache(shop.outletId);
  till.setForcedOffline(true);
  await seatReservation(id, table_id);
  const isWaiting = () => reservations.peekCachedReservations(shop.outletId)?.[0]?.dp_waits ?? false;
  expect(isWaiting()).toBe(true);

  const at = { table: { id: table_id, code: '7' }, customerName: row.customerName };
  const { order_id: orderId } = await till.openBill(shop.paid([food], at));
  const [tab] = till.getCachedActiveTabs(shop.outletId) ?? [];
  expect(tab?.paid_to_date_minor).toBe(row.known);
  // Nobody is asked what becomes of money that is on a bill.
  expect(isWaiting()).toBe(row.known === 0);

  const paid = shop.paid([food], { ...at, orderId, baseline: 1, paidToDate: row.known });
  await till.submitSale({ ...paid, tenders: [{ method: 'cash', amount: row.took }] });
  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  const bill = shop.db.list(orders).find(({ kind }) => kind !== 'rental_dp');
  const came = shop.db.list(payments, { order_id: bill!.id }).map(({ amount }) => amount);
  expect([bill?.status, addAmounts(came)]).toEqual(['closed', 60_000]);
  await reservations.refreshReservationsCache(shop.outletId);
  expect(isWaiting()).toBe(row.known === 0);
});
