/*
 * Checks through the server's routes how bookings of rented units and the sessions played there
 * bear on each other: alarms before the next guests, hours granted or refused, voided starts,
 * packages and platform deposits. One server lasts for the whole file, while each test gets the
 * clock at 12:00 and a business, till, unit and hall of its own, kept in shared variables that the
 * helpers read. Tests move the faked Date forward and then look at answers, the board or stored
 * rows. Minutes given to the helpers count from the clock at that moment, so the same number means
 * a later hour once time has moved.
 */
import { randomUUID } from 'node:crypto';
import { alarmAndChosenEnd } from '@meradin/domain/rental/session/chosenEnd';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import type { TimedCall } from '../core/timer.ts';
import { rentalOutlets, rentalPackages, rentalUnits } from '../rental/configRows.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { rentalSessions } from '../rental/rows.ts';
import { floorTables } from '../tables/tables.ts';
import { openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { endForgottenSeats } from './endForgottenSeats.ts';
import { reservations } from './rows.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Client & { shiftId: string };
let unit: string;
let hall: ReturnType<typeof rentOut>;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// The clock is set before the business is made, so that whatever is stamped meanwhile has the
// faked time. A new business also keeps the bookings of one test from blocking the hours of the
// next.
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
  shop = await server.business();
  till = await openTill(shop);
  unit = shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code: 'M1', cleaning_status: 'clean' }).id;
  hall = rentOut(shop.db, shop.outlet.id, [unit]);
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Whole seconds, as the session requests and the board have them. Bookings take ISO strings
 * instead, which inMinutes makes.
 */
const now = () => Math.floor(Date.now() / 1000);
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const set = (settings: object) =>
  shop.db.update(rentalOutlets, shop.outlet.id, { settings: { pajak_hiburan_collect: true, ...settings } });
/**
 * Without hold_minutes or a package in more, unitHold gives no length and no end. Since more is
 * spread last, it can also name another table.
 */
const book = (minutes: number, more: object = {}) =>
  till.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    contact_name: 'Ratna',
    party_size: 2,
    reserved_for: inMinutes(minutes),
    table_id: unit,
    ...more,
  });
const cancel = (id: string) =>
  till.post(`/v1/reservations/${id}/status`, { client_event_id: randomUUID(), status: 'cancelled' });
const start = (more: object = {}) =>
  till.post('/v1/rental/sessions', {
    client_event_id: randomUUID(),
    session_id: randomUUID(),
    table_id: unit,
    mode: 'open',
    terms: {},
    started_at_device: now(),
    device_sent_at: now(),
    bill: { new: { client_event_id: randomUUID() } },
    ...more,
  });
const tell = (session: string, event: object, by: Client = till) =>
  by.post(`/v1/rental/sessions/${session}/events`, {
    client_event_id: randomUUID(),
    device_time: now(),
    device_sent_at: now(),
    ...event,
  });
/** In so many minutes, with the pauses since it was set. */
const ringsIn = async () => {
  const [{ record }] = (await till.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body.sessions;
  const ringAt = alarmAndChosenEnd(record, now())?.ringAt;
  return ringAt ? (ringAt - now()) / 60 : null;
};
/**
 * Reads alarm_at as the board states it, while ringsIn works the time out from the session's
 * record. Both look at the first session on the board and fail if there is none.
 */
const alarm = async () => {
  const [session] = (await till.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body.sessions;
  return session.alarm_at === null ? null : (session.alarm_at - now()) / 60;
};

const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
/**
 * The rental unit takes the id of its table, and the kelas_id of the first unit. packageOn
 * compares that kelas_id to tell whether a package is sold at a unit.
 */
const secondUnit = () => {
  const table = { outlet_id: shop.outlet.id, code: 'M2', cleaning_status: 'clean' } as const;
  const { id } = shop.db.insert(floorTables, table);
  return shop.db.insert(rentalUnits, { id, kelas_id: hall.kelas.id }).id;
};
/** Guests who had booked begin to play. */
const arrive = async (id: string, more: object = {}) => {
  // The id is made here, so that it can be returned for later events without reading the answer.
  const session_id = randomUUID();
  const at = { started_at_device: now(), device_sent_at: now(), start_at: 'now', mode: 'open' };
  const ids = { client_event_id: randomUUID(), session_id };
  const { status } = await till.post(`/v1/reservations/${id}/arrive`, { ...ids, ...at, ...more });
  expect(status).toBe(200);
  return session_id;
};

test('who may keep a unit is for the business to say; a table anybody keeps who takes orders', async () => {
  const table = shop.db.insert(floorTables, {
    outlet_id: shop.outlet.id,
    code: '1',
    cleaning_status: 'clean',
  }).id;
  const { id } = (await book(60, { hold_minutes: 60 })).body;
  const change = { role: 'cashier', capability: 'rental.booking.manage', mode: 'approval' };
  // Comes after the first booking, which the till could still make without approval.
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  // The first booking lasts from 13:00 to 14:00 and this one would begin at 15:00, so a clash
  // can't be the reason for the refusal.
  expect((await book(180, { hold_minutes: 60 })).body.error).toBe('manager_override_required');
  expect((await cancel(id)).body.error).toBe('manager_override_required');
  expect((await book(180, { table_id: table })).status).toBe(200);
});

test('whoever plays without an end is told before the guests who have booked the unit', async () => {
  set({ cleaning_buffer_min: 10 });
  const { id: session } = (await start()).body.session;
  const first = (await book(90)).body;
  expect(first.alarm_set_session_id).toBe(session);
  // The booking is 90 minutes away and cleaning takes 10, which leaves 80.
  expect(await alarm()).toBe(80);
  // Later guests change nothing, and neither do those of another day.
  expect((await book(300)).body.alarm_set_session_id).toBeUndefined();
  expect(await alarm()).toBe(80);
  await cancel(first.id);
  // The booking at 300 minutes is now the next one, and 300 less 10 is 290.
  expect(await alarm()).toBe(290);

  // What the guests had agreed comes back when nobody comes before it.
  await tell(session, { type: 'alarm_set', alarm_at: now() + 60 * 60 });
  const early = (await book(30)).body;
  // 30 less 10 is 20, which comes before the 60 that the guests had set. Once that booking is
  // cancelled, their own 60 counts again.
  expect(await alarm()).toBe(20);
  await cancel(early.id);
  expect(await alarm()).toBe(60);
});

test('guests whom a till without a connection has started hear of a booking that it couldn’t know', async () => {
  await book(50);
  // The till reports a start 20 minutes ago, before the booking was made. The alarm still has to
  // fall on the booked time, 50 minutes from now and not from that start.
  await start({ started_at_device: now() - 20 * 60 });
  expect(await ringsIn()).toBe(50);
});

test('what guests have chosen, or a manager has allowed, stands beside a booking', async () => {
  const other = shop.db.insert(floorTables, {
    outlet_id: shop.outlet.id,
    code: 'M2',
    cleaning_status: 'clean',
  });
  shop.db.insert(rentalUnits, { id: other.id, kelas_id: hall.kelas.id });
  const { id: session } = (await start()).body.session;
  await tell(session, { type: 'alarm_set', alarm_at: now() + 60 * 60 });
  await book(90);
  await book(40, { table_id: other.id });
  // The guests' own 60 minutes end before the booking at 90, and the booking at 40 is for the
  // other unit. Only the move there brings the alarm down to 40, and the move back restores 60.
  expect(await alarm()).toBe(60);
  await tell(session, { type: 'move', target_table_id: other.id });
  expect(await alarm()).toBe(40);
  await tell(session, { type: 'move', target_table_id: unit });
  expect(await alarm()).toBe(60);
  later(10);
  // Of the 60 minutes 50 are left, and 60 more make 110. That is past the booking, now 80 minutes
  // away, so override_booking goes along and a manager sends it.
  const more = { type: 'extend', minutes: 60, override_booking: true };
  await tell(session, more, await shop.staff('manager'));
  expect(await alarm()).toBe(110);
  await tell(session, { type: 'pause' });
  later(5);
  await tell(session, { type: 'resume' });
  // The alarm moves on with the pause: without that, 105 minutes would be left after these five.
  expect(await ringsIn()).toBe(110);
  // Whoever books now was part of no agreement.
  const next = (await book(30, { hold_minutes: 15 })).body;
  expect(await ringsIn()).toBe(30);
  await cancel(next.id);
  expect(await ringsIn()).toBe(110);
});

test('guests who play on hear the end that they had chosen only if it is still to come', async () => {
  // The alarm was set for 60 minutes and the booking is at 50. An answer after 52 minutes leaves 8
  // until the chosen end; after 65 that end is over, and nothing rings any more.
  for (const [after, next] of [
    [52, 8],
    [65, null],
  ] as const) {
    const { id: session } = (await start()).body.session;
    await tell(session, { type: 'alarm_set', alarm_at: now() + 60 * 60 });
    const { id } = (await book(50, { hold_minutes: 60 })).body;
    vi.setSystemTime(Date.now() + after * 60_000);
    await tell(session, { type: 'ack' });
    expect(await ringsIn()).toBe(next);
    // The booking and the session both have to go, as the next round starts and books at the same
    // unit.
    await cancel(id);
    const stop = { client_event_id: randomUUID(), stopped_at_device: now(), device_sent_at: now() };
    await till.post(`/v1/rental/sessions/${session}/stop`, stop);
  }
});

test('guests who waited for the unit play from when it is free', async () => {
  const { id: session } = (await start()).body.session;
  const { id } = (await book(10, { hold_minutes: 60 })).body;
  vi.setSystemTime(Date.now() + 30 * 60_000);
  const stop = { client_event_id: randomUUID(), stopped_at_device: now(), device_sent_at: now() };
  await till.post(`/v1/rental/sessions/${session}/stop`, stop);
  // Their till has not heard of it yet, and goes by what was booked.
  const arrival = {
    client_event_id: randomUUID(),
    session_id: randomUUID(),
    mode: 'open',
    start_at: 'booked',
  };
  // Twenty minutes ago is 12:10, the booked hour, when the guests before them were still playing.
  // The session has to start at 12:30 instead, when those were stopped.
  const early = { started_at_device: now() - 20 * 60, device_sent_at: now() };
  expect((await till.post(`/v1/reservations/${id}/arrive`, { ...arrival, ...early })).status).toBe(200);
  const { sessions } = (await till.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body;
  expect(sessions.find((each: { id: string }) => each.id === arrival.session_id).record.startedAt).toBe(
    now(),
  );
});

test('a unit can be promised again once its guests play elsewhere or have gone, and comes back with a start that never was', async () => {
  const manager = await shop.staff('manager');
  const other = secondUnit();
  const hour = { hold_minutes: 60 };
  const budi = (await book(0, { hold_minutes: 120 })).body;
  const citra = (await book(60, { ...hour, table_id: other })).body;
  let session = await arrive(budi.id);

  later(15);
  // It is 12:15, and this would be 12:30 to 13:30, within the 12:00 to 14:00 of the guests who
  // play here. After their move the same request goes through.
  expect((await book(15, hour)).body.error).toBe('table_reserved');
  await tell(session, { type: 'move', target_table_id: other });
  const eka = (await book(15, hour)).body;
  expect(eka.table_id).toBe(unit);
  // 12:25 to 12:40 is over before the next booking there at 13:00, so it is the guests who have
  // just moved in that stand in the way.
  expect((await book(10, { hold_minutes: 15, table_id: other })).body.error).toBe('table_reserved');
  // Who had the other unit before them may also come a little later.
  const halfAnHourLater = new Date(Date.parse(citra.reserved_for) + 30 * 60_000).toISOString();
  const change = { reserved_for: halfAnHourLater };
  expect((await till.patch(`/v1/reservations/${citra.id}`, change)).status).toBe(200);

  // Reads session when it is called, so the second call voids the second arrival.
  const neverWas = async () => {
    const why = { client_event_id: randomUUID(), reason_code: 'wrong_entry', reason: 'Salah' };
    await manager.post(`/v1/rental/sessions/${session}/void`, why);
    return shop.db.get(reservations, budi.id);
  };
  // This booking has to go first: its 12:30 to 13:30 lies within the hours that the voided start
  // is to give back.
  await cancel(eka.id);
  expect(await neverWas()).toMatchObject({ status: 'booked', table_id: unit, ends_at: budi.ends_at });
  // 13:30 is still within the restored booking, which lasts until 14:00.
  expect((await book(75, { hold_minutes: 15 })).body.error).toBe('table_reserved');

  // Each pays for themselves, so no bill ends their time.
  session = await arrive(budi.id, { mode: 'open_table' });
  later(15);
  const end = { client_event_id: randomUUID(), stopped_at_device: now(), device_sent_at: now() };
  expect((await till.post(`/v1/rental/sessions/${session}/close-open-table`, end)).status).toBeLessThan(300);
  // 12:45 to 13:45 also lies within the booked hours, but the table has been closed, so the unit
  // is free again.
  expect((await book(15, hour)).status).toBe(200);
  // Others have it by now.
  expect(await neverWas()).toMatchObject({ status: 'booked', table_id: null });
});

test('a start that never was gives back no hours that others have by now', async () => {
  const manager = await shop.staff('manager');
  const budi = (await book(0, { hold_minutes: 120 })).body;
  const session = await arrive(budi.id);
  await tell(session, { type: 'move', target_table_id: secondUnit() });
  // 12:45 to 13:45 can be promised because the guests play at the other unit by now. It overlaps
  // their own 12:00 to 14:00, so after the void they are booked again but have no unit.
  await book(45, { hold_minutes: 60 });
  // They play at their own unit again, until the next guests come.
  await tell(session, { type: 'move', target_table_id: unit });
  const why = { client_event_id: randomUUID(), reason_code: 'wrong_entry', reason: 'Salah' };
  await manager.post(`/v1/rental/sessions/${session}/void`, why);
  expect(shop.db.get(reservations, budi.id)).toMatchObject({ status: 'booked', table_id: null });
});

test('guests who had booked two units on one bill, and play at one of them, keep that one until they stop', async () => {
  const manager = await shop.staff('manager');
  const hour = { hold_minutes: 60 };
  const other = secondUnit();
  const bookings = [(await book(0, hour)).body.id, (await book(0, { ...hour, table_id: other })).body.id];
  const first = await arrive(bookings[0]);
  const { order_id } = shop.db.get(rentalSessions, first);
  // The order_id of the first session puts the second one on the same bill, which ties the two
  // bookings together.
  const second = await arrive(bookings[1], { bill: { order_id } });
  const why = { client_event_id: randomUUID(), reason_code: 'wrong_entry', reason: 'Salah' };
  await manager.post(`/v1/rental/sessions/${second}/void`, why);
  // A voided start elsewhere gives the booking its unit back. Here the guests still play on the
  // shared bill, so the other unit is free from 12:05 while their own stays taken.
  expect((await book(5, { hold_minutes: 15, table_id: other })).status).toBe(200);
  expect((await book(5, { hold_minutes: 15 })).body.error).toBe('table_reserved');
  const stop = { client_event_id: randomUUID(), stopped_at_device: now(), device_sent_at: now() };
  await till.post(`/v1/rental/sessions/${first}/stop`, stop);
  expect(shop.db.list(reservations, { id: bookings }).map(({ status }) => status)).toEqual([
    'completed',
    'completed',
  ]);
});

test('a booking that a former version left behind with its game is over by the next day, and none of guests who play', async () => {
  const hour = { hold_minutes: 60 };
  const [left, plays] = [
    (await book(0, hour)).body.id,
    (await book(0, { ...hour, table_id: secondUnit() })).body.id,
  ];
  const game = await arrive(left);
  await arrive(plays);
  // Written straight into the rows, because a stop through the route would complete the booking
  // too, as in the test before. This way the booking stays seated although its session and bill
  // are over.
  shop.db.update(rentalSessions, game, { status: 'stopped', stopped_at: now() });
  shop.db.update(orders, shop.db.get(rentalSessions, game).order_id, { status: 'closed' });
  // Twenty hours on is 08:00 UTC of the next day. Only the time handed to the call is moved; the
  // faked clock stays at 12:00.
  const turn = { db: shop.db, now: inMinutes(20 * 60), publish: () => {} };
  endForgottenSeats.run(turn as unknown as TimedCall);
  expect([left, plays].map((id) => shop.db.get(reservations, id).status)).toEqual(['completed', 'seated']);
});

test('a package that was paid for rings at its own end', async () => {
  await start({ mode: 'package', package_id: hall.twoHours.id });
  // The booking falls within the two hours of the package. Play without an end would have its
  // alarm set for it, and the answer would name the session.
  expect((await book(60)).body.alarm_set_session_id).toBeUndefined();
});

test('a package keeps the unit for as long as it lasts, and for the cleaning after it', async () => {
  set({ cleaning_buffer_min: 15 });
  const { body } = await book(60, { rental_package_id: hall.twoHours.id });
  expect(body).toMatchObject({ duration_minutes: 120, rental_package_id: hall.twoHours.id });
  // The package runs from 60 to 180 minutes and cleaning lasts until 195. So 190 is refused, while
  // 195 is allowed, as a booking may begin at the very minute the block ends.
  expect((await book(190, { hold_minutes: 60 })).body.error).toBe('table_reserved');
  expect((await book(195, { hold_minutes: 60 })).status).toBeLessThan(300);
  // unitHold refuses a package that isn't sold at the unit when no hours come with it. 600 minutes
  // is far from the other bookings, so no clash comes into it.
  const ofPlayers = await book(600, { rental_package_id: hall.ticket.id });
  expect(ofPlayers.body).toMatchObject({ error: 'rental_config_invalid' });

  // By the hour after all.
  const changed = await till.patch(`/v1/reservations/${body.id}`, { hold_minutes: 60 });
  expect(changed.body).toMatchObject({ duration_minutes: 60, rental_package_id: null });
});

test('guests who choose a package later have it as it was then, not as on the day they called', async () => {
  const { id } = (await book(24 * 60, { hold_minutes: 60 })).body;
  // A minute passes before and after the update, so that each price begins at a time of its own
  // between two requests.
  const priceFrom = (price: number) => {
    vi.setSystemTime(Date.now() + 60_000);
    shop.db.update(rentalPackages, hall.twoHours.id, { price });
    vi.setSystemTime(Date.now() + 60_000);
  };
  priceFrom(90_000);
  const change = (body: object) => till.patch(`/v1/reservations/${id}`, body);
  expect((await change({ rental_package_id: hall.twoHours.id })).body.rental_package.price).toBe(90_000);
  priceFrom(120_000);
  // The package was chosen at 12:02 for 90,000 and costs 120,000 since 12:03. A change of the
  // party at 12:04 must not bring in the new price.
  expect((await change({ party_size: 3 })).body.rental_package.price).toBe(90_000);
});

test('money that guests paid on another platform counts only with their booking there', async () => {
  const payment = { method: 'ayo', amount: 50_000 };
  const elsewhere = { booking_platform: 'ayo', booking_platform_ref: 'AB12', hold_minutes: 60, payment };
  // refusePlatform looks at the setting before the payment, so this is the error even though the
  // payment fits the platform.
  expect((await book(60, elsewhere)).body.error).toBe('booking_platform_off');
  set({ booking_ayo: true });
  // Payment and platform must both be ayo or neither. This case has only the payment, the next one
  // only the platform.
  expect((await book(60, { hold_minutes: 60, payment })).body.error).toBe('payment_method_off');
  const cash = { ...payment, method: 'cash' };
  expect((await book(60, { ...elsewhere, payment: cash })).body.error).toBe('payment_method_off');
  const { body } = await book(60, elsewhere);
  expect(body).toMatchObject({ booking_platform_ref: 'AB12', dp_paid: 50_000, dp_method: 'ayo' });
  for (const [booking_platform_ref, shown] of [
    ['AB12', '(AYO #AB12)'],
    [null, '(AYO)'],
  ]) {
    await till.patch(`/v1/reservations/${body.id}`, { booking_platform_ref });
    const receipt = await till.get(`/v1/orders/${body.dp_order_id}/receipt`);
    expect(receipt.body.lines[0].name).toContain(shown);
  }
  const { payment_breakdown } = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  // toEqual allows no other method beside it, so the deposit must not show up as cash.
  expect(payment_breakdown).toEqual({ ayo: 50_000 });
  // It goes back the way it came, and nobody hands over cash for it.
  const manager = await shop.staff('manager');
  const end = { client_event_id: randomUUID(), status: 'cancelled', deposit: 'return' };
  const ended = await manager.post(`/v1/reservations/${body.id}/status`, end);
  expect(ended.body).toMatchObject({ status: 'cancelled', dp_paid: 0 });
  expect(ended.body.cash_hand_over_minor ?? 0).toBe(0);
});
