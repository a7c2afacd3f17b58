import { bookedStartIds } from '@meradin/domain/rental/session/bookedIds';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { reservations } from '../../../server/src/booking/rows';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { rentalCategories, rentalOutlets, rentalPackages } from '../../../server/src/rental/configRows';
import { memberWithHours, rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalSessions } from '../../../server/src/rental/rows';
import { shifts } from '../../../server/src/shift/shiftRows';
import { floorTables } from '../../../server/src/tables/tables';
import { aLine, anOrder, figuresOf, openTill } from '../../../server/src/testing/bills';
import { payTab } from '../../api/bills/payTab.fixture';
import { appendOrderLines } from '../../api/bills/tabs';
import { fetchActiveTabs, getCachedActiveTabs } from '../../api/bills/tabsCache';
import { queueSentLineCancel } from '../../api/bills/tabsCancel';
import { tabsWithWrites } from '../../api/bills/tabsView';
import { peekCachedReservations, refreshReservationsCache } from '../../api/booking/reservations';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { armBootGetReuse } from '../../api/http/readSharing';
import { setForcedOffline } from '../../api/online/onlineStatus';
import { drain } from '../../api/outbox/drain';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { newClientEventId } from '../../api/write/clientEventId';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { unitAlarms } from '../alarm/unitAlarms';
import { peekKnownHours, readHours } from '../prepaid/knownHours';
import { lotForPrice } from '../prepaid/kuotaOffers';
import { sessionGuest } from './guest';
import { applyQueuedTickets } from './openTable';
import { getRentalView, refreshRentalBoard, rentalNow } from './rentalStore';
import { revertStop, undoQueuedStart, unseatBooking } from './rentalUndo';
import { sellRentalTicket, sendRentalEvent, startRental, stopRental } from './rentalWrites';
import { timeTotal } from './timeLines';

const server = await startTillServer();
let opened: Awaited<ReturnType<typeof openShop>>;
let hall: ReturnType<typeof rentOut>;
let outletId: string;
let units: string[];
let mend = () => {};
beforeEach(async () => {
  opened = await openShop(server);
  await signInWith(opened.person, '1234');
  const { db, outlet } = opened.shop;
  outletId = outlet.id;
  units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outletId, code, cleaning_status: 'clean' }).id,
  );
  hall = rentOut(db, outletId, units);
  await reloadRentalConfig();
  await refreshRentalBoard(outletId);
});
afterEach(() => {
  vi.useRealTimers();
  mend();
  mend = () => {};
});

const start = (more: Partial<Parameters<typeof startRental>[0]> = {}) =>
  startRental({
    outletId,
    tableId: units[0]!,
    mode: 'open',
    packageId: null,
    nowSec: rentalNow(outletId),
    ...more,
  });
function openShift() {
  const { db, outlet } = opened.shop;
  db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: getPairedDeviceId()!,
    cashier_user_id: opened.person.id,
    opened_at: new Date().toISOString(),
    opening_float: 0,
    cash_count_skipped: false,
    is_end_of_day: false,
  });
}
const onUnit = (unit = units[0]!) => getRentalView(outletId).byTable.get(unit) ?? [];
const arrived = async () => {
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outletId);
};

test('an evening without a connection shows at once, and the server then has the same', async () => {
  mend = cutConnection(server);
  const { sessionId } = await start({
    guestName: 'Budi',
    alarmMinutes: 60,
  });
  expect(onUnit()).toMatchObject([{ id: sessionId, status: 'running', localOnly: true, guest_name: 'Budi' }]);
  // The first try to send it is over before the hours pass: else it would arrive as a start of this moment.
  await drain();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 124 * 60_000 });
  await sendRentalEvent(sessionId, {
    type: 'move',
    target_table_id: units[1],
    device_time: rentalNow(outletId),
  });
  expect([onUnit(), onUnit(units[1])]).toMatchObject([[], [{ id: sessionId }]]);
  const { deviceResult } = await stopRental(sessionId, rentalNow(outletId));
  expect(deviceResult.timeTotal).toBe(66_000);
  await expect(stopRental(sessionId, rentalNow(outletId))).rejects.toThrow('rental_session_state_changed');
  // The bill has it, and asks for it once.
  expect(onUnit(units[1])).toMatchObject([{ status: 'stopped', time_line_ids: { length: 1 } }]);

  mend();
  await arrived();
  expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
  const [line] = opened.shop.db.list(orderItems, { rental_session_id: sessionId });
  expect(line).toMatchObject({ unit_price_minor: 60_000, tax_amount_fixed: 6_000 });
  expect(onUnit(units[1])).toMatchObject([
    { status: 'stopped', time_line_ids: [line!.id], guest_name: 'Budi' },
  ]);
});

test('guests who have paid owe nothing, and others play on, before the server and its board can say so', async () => {
  openShift();
  mend = cutConnection(server);
  const { sessionId, localOrderId } = await start();
  const other = await start({ tableId: units[1]! });
  await stopRental(sessionId, rentalNow(outletId));
  await payTab(localOrderId, {
    ...figuresOf([aLine({ unit_price_minor: 30_000 })], { tax_total: 3_000 }),
    payment: { method: 'cash', amount: 33_000 },
  });
  const seen = () => [onUnit(), onUnit(units[1])];
  const expected = [
    [{ status: 'stopped', order_status: 'closed' }],
    [{ id: other.sessionId, status: 'running' }],
  ];
  expect(seen()).toMatchObject(expected);
  mend();
  mend = server.fail('/v1/rental/board', { status: 503 });
  await arrived();
  expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
  expect(seen()).toMatchObject(expected);
  mend();
  await refreshRentalBoard(outletId);
  expect(seen()).toMatchObject([[], [{ id: other.sessionId }]]);
});

test('a unit that was paid with a connection is free at once, not when the next board comes', async () => {
  openShift();
  const { sessionId, localOrderId } = await start();
  await stopRental(sessionId, rentalNow(outletId));
  await arrived();
  mend = server.fail('/v1/rental/board', { status: 503 });
  await payTab(localOrderId, {
    ...figuresOf([aLine({ unit_price_minor: 30_000 })], { tax_total: 3_000 }),
    payment: { method: 'cash', amount: 33_000 },
  });
  expect(onUnit()).toMatchObject([{ status: 'stopped', order_status: 'closed' }]);
  mend();
  await refreshRentalBoard(outletId);
  expect(onUnit()).toEqual([]);
});

test('a start that is taken back leaves nothing, before and after it was sent', async () => {
  mend = cutConnection(server);
  const early = await start({ dp: { amount: 50_000, method: 'cash' } });
  expect(await undoQueuedStart(early.sessionId)).toBe('cancelled');
  expect(getLists().queue).toEqual([]);
  mend();

  const started = await start();
  const { sessionId } = started;
  await arrived();
  await fetchActiveTabs(outletId);
  expect(getCachedActiveTabs(outletId)).toHaveLength(1);
  expect(await undoQueuedStart(sessionId, started)).toBe('sent');
  // Nor does an empty bill stand there as if guests were waiting.
  expect(getCachedActiveTabs(outletId)).toEqual([]);
  expect(onUnit()).toEqual([]);
  await arrived();
  expect(onUnit()).toEqual([]);
  const { db } = opened.shop;
  expect(db.get(orders, db.get(rentalSessions, sessionId).order_id).status).toBe('voided');
  expect(db.list(payments)).toEqual([]);
});

test('what guests have ordered before their start was taken back is still for them to pay', async () => {
  mend = cutConnection(server);
  const started = await start();
  const { sessionId, localOrderId } = started;
  await appendOrderLines(localOrderId, [aLine()], { outletId });
  expect(await undoQueuedStart(sessionId, started)).toBe('sent');
  expect(getCachedActiveTabs(outletId)).toHaveLength(1);
  expect(onUnit()).toEqual([]);
  mend();
  await arrived();
  expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
  const { db } = opened.shop;
  const bill = db.get(orders, db.get(rentalSessions, sessionId).order_id);
  expect([bill.status, db.list(orderItems, { order_id: bill.id }).length]).toEqual(['open', 1]);
});

/** Two hours with fries, as a till sells them. */
async function withFries() {
  const { db } = opened.shop;
  const name_localized = { 'id-ID': 'Kentang goreng' };
  const { id: item_id } = addItem(db, {
    kind: 'good',
    is_sellable: true,
    unit_price_minor: 20_000,
    name_localized,
  });
  const { id: variant } = db.insert(itemVariants, { item_id, unit_price_minor: 20_000 });
  db.update(rentalPackages, hall.twoHours.id, { items: [{ item_variant_id: variant, qty: 2 }] });
  await reloadRentalConfig();
  const price = { unitPrice: 20_000, taxCode: 'PB1', taxBp: 1_000, taxInclusive: false, itemId: item_id };
  return { mode: 'package', packageId: hall.twoHours.id, variantPrices: { [variant]: price } } as const;
}
const onBills = () =>
  getCachedActiveTabs(outletId)?.map(({ lines }) =>
    lines
      .filter(({ kitchen_state }) => kitchen_state !== 'cancelled')
      .map(({ local_id, line_total }) => [local_id, line_total]),
  );

test('the food of a package stands on its bill without a connection as it does on the server', async () => {
  const fries = await withFries();
  await fetchActiveTabs(outletId);
  mend = cutConnection(server);
  await start(fries);
  const told = onBills();
  expect(told).toMatchObject([{ length: 2 }]);
  mend();
  await arrived();
  expect(onBills()).toEqual(told);
  await fetchActiveTabs(outletId);
  expect(onBills()).toEqual(told);
});

test('a portion that is cancelled without a connection is the one that the server takes off', async () => {
  const fries = await withFries();
  await fetchActiveTabs(outletId);
  mend = cutConnection(server);
  const { localOrderId: orderId } = await start(fries);
  const { local_id = '' } = getCachedActiveTabs(outletId)![0]!.lines[0]!;
  const about = { clientEventId: newClientEventId(), lineName: 'Kentang goreng', slip: {} };
  await queueSentLineCancel({ ...about, orderId, line: { local_id } });
  const told = onBills();
  expect(told).toMatchObject([{ length: 1 }]);
  mend();
  await arrived();
  await fetchActiveTabs(outletId);
  expect(onBills()).toEqual(told);
});

test.each([false, true])(
  'nobody pays for the food of a start that was a mistake, booked: %s',
  async (isBooked) => {
    const fries = await withFries();
    const { db } = opened.shop;
    const reserved_for = new Date().toISOString();
    const about = { contact_name: 'Budi', party_size: 2, status: 'booked' as const };
    const booked = { outlet_id: outletId, table_id: units[0]!, reserved_for, ...about };
    const reservationId = db.insert(reservations, booked).id;
    await fetchActiveTabs(outletId);
    mend = cutConnection(server);
    const started = await start({
      ...fries,
      ...(isBooked && { arrival: { reservationId, startAt: 'now' }, ids: bookedStartIds(reservationId) }),
    });
    const { sessionId, localOrderId } = started;
    const tea = aLine({ local_id: 'tea' });
    await appendOrderLines(localOrderId, [tea], { outletId });
    const theirs = { outletId, tableId: units[0]!, reservationId, sessionId };
    expect(await (isBooked ? unseatBooking(theirs) : undoQueuedStart(sessionId, started))).toBe('sent');
    expect(onBills()).toEqual([[['tea', tea.line_total]]]);
    mend();
    await arrived();
    await fetchActiveTabs(outletId);
    expect(onBills()).toEqual([[['tea', tea.line_total]]]);
  },
);

test('says that a down payment must go back once it has arrived, and keeps its bill for that', async () => {
  openShift();
  const { db } = opened.shop;
  const started = await start({ dp: { amount: 50_000, method: 'cash' } });
  await arrived();
  expect(await undoQueuedStart(started.sessionId, started)).toBe('paid');
  await arrived();
  expect(onUnit()).toEqual([]);
  expect(db.get(orders, db.get(rentalSessions, started.sessionId).order_id).status).toBe('partial_paid');
  expect(db.list(payments)).toMatchObject([{ amount: 50_000, method: 'cash' }]);
});

test('hours that a member has played off without a connection aren’t there for the next game', async () => {
  const member = await memberWithHours(opened.shop, hall.kelas.id);
  await readHours(member);
  const kuota = peekKnownHours(member)!.map(lotForPrice);

  mend = cutConnection(server);
  const { sessionId } = await start({ memberCustomerId: member, kuota });
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 120 * 60_000 });
  await stopRental(sessionId, rentalNow(outletId));
  expect(peekKnownHours(member)).toMatchObject([{ minutes_left: 180 }]);
  // The connection is back, but the server reads out the hours before it hears of the stop.
  const hearAgain = server.fail(/./, { status: 503 }, { method: 'POST' });
  mend();
  await readHours(member);
  expect(peekKnownHours(member)).toMatchObject([{ minutes_left: 180 }]);
  mend = cutConnection(server);
  hearAgain();
  // They play on after all.
  await revertStop(sessionId);
  expect(peekKnownHours(member)).toMatchObject([{ minutes_left: 300 }]);
});

test('guests who play on after the stop find their clock running', async () => {
  const { sessionId } = await start();
  await arrived();
  await stopRental(sessionId, rentalNow(outletId));
  await arrived();
  expect(onUnit()).toMatchObject([{ status: 'stopped' }]);
  const takeBack = await revertStop(sessionId, { fromNow: true });
  expect(onUnit()).toMatchObject([{ status: 'running', time_line_ids: [] }]);
  await takeBack!();
  expect(onUnit()).toMatchObject([{ status: 'stopped', time_line_ids: { length: 1 } }]);
});

test('guests who go on from now don’t pay for their break, though nobody had a connection', async () => {
  const { sessionId } = await start();
  await arrived();
  mend = cutConnection(server);
  const pass = async (minutes: number) => {
    // What is just being tried would take these minutes on its way to the server.
    await drain();
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 });
  };
  await pass(60);
  await stopRental(sessionId, rentalNow(outletId));
  await pass(40);
  await revertStop(sessionId, { fromNow: true });
  const turns = () => {
    const { startedAt, events } = onUnit()[0]!.record;
    return events.map(({ type, at }) => [type, Math.round((at - startedAt) / 60)]);
  };
  const expected = [
    ['paused', 60],
    ['resumed', 100],
  ];
  expect(turns()).toEqual(expected);
  await pass(10);
  mend();
  await arrived();
  expect(turns()).toEqual(expected);
});

test.each([
  ['pauses again after it', 'pause', 35, [0, 30, 35]],
  ['goes on as it ends', 'resume', 31, [0, 30]],
  ['had gone on before', 'resume', 5, [0, 5]],
] as const)(
  'a pause that ends by itself leaves a sum that till and server agree on for whoever %s',
  async (_who, type, minute, turns) => {
    const { sessionId } = await start();
    const begun = rentalNow(outletId);
    const at = async (minutes: number) => {
      // What is just being tried would take these minutes on its way to the server.
      await drain();
      vi.useFakeTimers({ toFake: ['Date'], now: (begun + minutes * 60) * 1000 });
      return { device_time: rentalNow(outletId) };
    };
    await sendRentalEvent(sessionId, { type: 'pause', auto_resume_min: 30, ...(await at(0)) });
    await arrived();
    mend = cutConnection(server);
    await sendRentalEvent(sessionId, { type, ...(await at(minute)) });
    await at(90);
    const seen = () => {
      const [session] = onUnit();
      const { events } = session!.record;
      const sum = timeTotal(session!, begun + 90 * 60);
      return [sum, events.map((event) => Math.round((event.at - begun) / 60))];
    };
    const told = seen();
    expect(told[1]).toEqual(turns);
    mend();
    // The server reads out its board before it hears of that.
    mend = server.fail(/./, { status: 503 }, { method: 'POST' });
    await refreshRentalBoard(outletId);
    expect(seen()).toEqual(told);
    mend();
    await arrived();
    expect(seen()).toEqual(told);
  },
);

test('closing time ends what is played on this till too, whether or not somebody looks', async () => {
  const { db } = opened.shop;
  db.update(rentalCategories, hall.category.id, { cutoff_mode: 'auto_stop' });
  const hours = [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, open_min: 600, close_min: 120 }));
  db.update(rentalOutlets, outletId, { hours: hours.map((day) => ({ ...day, closed: false })) });
  await reloadRentalConfig();
  await start();
  await arrived();
  expect(onUnit()).toMatchObject([{ status: 'running' }]);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 });
  expect(onUnit()).toMatchObject([{ status: 'stopped', unbilled: true }]);
});

test('players of an open table get their tickets, each on a bill of their own', async () => {
  mend = cutConnection(server);
  const { sessionId } = await start({
    mode: 'open_table',
    packageId: hall.ticket.id,
    players: [{ label: 'Dewi', memberCustomerId: null }],
  });
  await sellRentalTicket({ sessionId, player: { new: { label: 'Tono' } }, packageId: hall.ticket.id });
  const counts = () => onUnit()[0]?.players.map(({ label, ticket_count }) => [label, ticket_count]);
  const expected = [
    ['Pemain 1', 1],
    ['Dewi', 1],
    ['Tono', 1],
  ];
  expect(counts()).toEqual(expected);
  const known = { id: onUnit()[0]!.players[1]!.id };
  mend();
  await arrived();
  expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
  expect(counts()).toEqual(expected);
  const [table] = onUnit();
  expect(new Set(table?.players.map(({ order_id }) => order_id)).size).toBe(3);
  // The board has the ticket before the queue has let go of it.
  const { clientEventId } = table!.record.events.find(({ type }) => type === 'ticket_sold')!;
  const player = { id: table!.players.at(-1)!.id };
  const entry = { kind: 'rentalTicket', sessionId, clientEventId, player } as OutboxEntry;
  expect(applyQueuedTickets(table!, [entry]).players.map((each) => each.ticket_count)).toEqual([1, 1, 1]);
  // Whoever was pressed before the server had named them is still the same player.
  const another = { ...entry, clientEventId: newClientEventId(), player: known } as OutboxEntry;
  expect(applyQueuedTickets(table!, [another]).players.map((each) => each.ticket_count)).toEqual([1, 2, 1]);
  await sellRentalTicket({ sessionId, player: known, packageId: hall.ticket.id });
  await arrived();
  expected[1]![1] = 2;
  expect(counts()).toEqual(expected);
});

test('a pause moves the end of tickets without a connection, too, and nobody’s time is up meanwhile', async () => {
  mend = cutConnection(server);
  const begun = rentalNow(outletId);
  const { sessionId } = await start({ mode: 'open_table', packageId: hall.ticket.id });
  const after = (minutes: number) => {
    vi.useFakeTimers({ toFake: ['Date'], now: (begun + minutes * 60) * 1000 });
    return rentalNow(outletId);
  };
  const clock = async (type: 'pause' | 'resume', minutes: number) => {
    // What is just being tried would take these minutes on its way to the server.
    await drain();
    return sendRentalEvent(sessionId, { type, device_time: after(minutes) });
  };
  const end = () => onUnit()[0]?.players.map((player) => Math.round((player.ticket_end_at! - begun) / 60));
  await clock('pause', 10);
  expect(unitAlarms(getRentalView(outletId).sessions, after(90), null)).toEqual([]);
  await clock('resume', 100);
  expect(end()).toEqual([150]);
  mend();
  await arrived();
  expect(end()).toEqual([150]);
});

test('guests who had booked may pay by ticket, too', async () => {
  const { id: reservationId } = opened.shop.db.insert(reservations, {
    outlet_id: outletId,
    table_id: units[0]!,
    reserved_for: new Date().toISOString(),
    contact_name: 'Budi',
    party_size: 2,
    status: 'booked',
  });
  mend = cutConnection(server);
  await start({
    mode: 'open_table',
    packageId: hall.ticket.id,
    players: [{ label: 'Dewi', memberCustomerId: null }],
    arrival: { reservationId, startAt: 'now' },
    ids: bookedStartIds(reservationId, 0),
  });
  const playing = () => onUnit()[0]?.players.map(({ label, ticket_count }) => [label, ticket_count]);
  const expected = [
    ['Pemain 1', 1],
    ['Dewi', 1],
  ];
  expect(playing()).toEqual(expected);
  await sellRentalTicket({
    sessionId: onUnit()[0]!.id,
    player: { id: onUnit()[0]!.players[1]!.id },
    packageId: hall.ticket.id,
  });
  mend();
  await arrived();
  expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
  expected[1]![1] = 2;
  expect(playing()).toEqual(expected);
});

test.each([
  ['a bill of its own', false],
  ['the bill of what they had ordered before', true],
])(
  'guests who had booked and paid ahead owe the rest on %s, also without a connection',
  async (_, hasOrdered) => {
    const till = await openTill(opened.shop);
    const { id: reservationId } = (
      await till.post('/v1/reservations', {
        client_event_id: newClientEventId(),
        outlet_id: outletId,
        table_id: units[0],
        reserved_for: new Date().toISOString(),
        contact_name: 'Budi',
        party_size: 2,
        payment: { method: 'cash', amount: 20_000 },
      })
    ).body;
    if (hasOrdered) await till.post('/v1/orders', anOrder(outletId, { table_id: units[0] }));
    await refreshReservationsCache(outletId);
    const [bill] = await fetchActiveTabs(outletId);
    mend = cutConnection(server);
    await start({
      existingOrderId: bill?.id ?? null,
      arrival: { reservationId, startAt: 'now' },
      ids: bookedStartIds(reservationId, 0),
    });
    const paid = () => getCachedActiveTabs(outletId)?.map((tab) => tab.paid_to_date_minor);
    expect(paid()).toEqual([20_000]);
    // Nor is it offered for their bill once more.
    expect(peekCachedReservations(outletId)?.map(({ dp_waits }) => dp_waits)).toEqual([undefined]);
    mend();
    // The list can have it while the start still waits for its answer.
    const { queue } = getLists();
    await arrived();
    const listed = await fetchActiveTabs(outletId);
    expect(
      tabsWithWrites(
        listed,
        queue.map((entry) => ({ entry })),
        outletId,
      ),
    ).toEqual(listed);
    expect(paid()).toEqual([20_000]);
  },
);

test('guests who had booked play on the server too, and again when they come back', async () => {
  const { db } = opened.shop;
  const { id: reservationId } = db.insert(reservations, {
    outlet_id: outletId,
    table_id: units[0]!,
    reserved_for: new Date().toISOString(),
    contact_name: 'Budi',
    party_size: 2,
    status: 'booked',
  });
  // As in the first seconds after a sign-in.
  armBootGetReuse(10_000);
  await refreshRentalBoard(outletId);
  const come = async (arrivals: number) => {
    const ids = bookedStartIds(reservationId, arrivals);
    await start({ arrival: { reservationId, startAt: 'now' }, ids });
    await arrived();
    expect(getLists()).toMatchObject({ queue: [], quarantine: [] });
    expect(db.get(rentalSessions, ids.sessionId).status).toBe('running');
    expect(onUnit()).toMatchObject([{ id: ids.sessionId, order_number: expect.any(String) }]);
    return ids.sessionId;
  };
  const booking = { outletId, tableId: units[0]!, reservationId };
  const sessionId = await come(0);
  expect(await unseatBooking({ ...booking, sessionId })).toBe('sent');
  // The unit is free at once, and the server hears of it without being asked to.
  expect(onUnit()).toEqual([]);
  await vi.waitFor(() => expect(db.get(rentalSessions, sessionId).status).toBe('voided'));
  await arrived();
  expect(onUnit()).toEqual([]);
  await come(1);
});

test('a member who had booked is named without a connection, and keeps the hours for which they were asked for money', async () => {
  const { db } = opened.shop;
  const customer_id = await memberWithHours(opened.shop, hall.kelas.id);
  const { id: reservationId } = db.insert(reservations, {
    outlet_id: outletId,
    table_id: units[0]!,
    customer_id,
    reserved_for: new Date().toISOString(),
    contact_name: 'Ratna',
    party_size: 2,
    status: 'booked',
  });
  // Nothing gets through, also where the till asks meanwhile whether the server is back.
  const answer = server.fail(/./, { status: 503 });
  setForcedOffline(true);
  mend = () => {
    answer();
    setForcedOffline(false);
  };
  const { sessionId } = await start({
    arrival: { reservationId, startAt: 'now' },
    memberCustomerId: customer_id,
    guestName: 'Ratna',
  });
  expect(sessionGuest(onUnit()[0]!)?.name).toBe('Ratna');
  await stopRental(sessionId, rentalNow(outletId));
  // What was on its way with the start can't know of the stop.
  await drain();
  mend();
  await arrived();
  expect(db.get(rentalSessions, sessionId)).toMatchObject({ status: 'stopped', kuota_lot_ids: [] });
});

test('a start of guests who had booked leaves no alarm behind when it is taken back before it was sent', async () => {
  const { id: reservationId } = opened.shop.db.insert(reservations, {
    outlet_id: outletId,
    table_id: units[0]!,
    reserved_for: new Date().toISOString(),
    contact_name: 'Budi',
    party_size: 2,
    status: 'booked',
  });
  mend = cutConnection(server);
  const { sessionId } = await start({
    arrival: { reservationId, startAt: 'now' },
    ids: bookedStartIds(reservationId, 0),
    alarmMinutes: 60,
  });
  expect(await unseatBooking({ outletId, tableId: units[0]!, reservationId, sessionId })).toBe('cancelled');
  expect(getLists().queue).toEqual([]);
  expect(onUnit()).toEqual([]);
});
