/*
 * Runs a test server through the hours around closing time and checks what becomes of play that
 * nobody stopped. The clock is faked: every test begins at 23:00 on 15 July, in a fresh business
 * with two units, and jumps ahead to moments of 16 July. Sessions are started and billed through
 * the HTTP API, while settings are written straight into the store. Most amounts follow from one
 * rate, 30,000 an hour and 10% tax, so that 23:00 to 02:00 comes to 99,000.
 */
import { randomUUID } from 'node:crypto';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import type { RentalBoard } from '@meradin/wire/rental/rentalSessions';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, aSale, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { linkSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { rentalCategories, rentalOutlets } from './configRows.ts';
import { rentOut } from './hall.fixture.ts';

let server: TestServer;
let shop: TestBusiness;
let cashier: Client;
let manager: Client;
let units: string[];
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

/** The hall is open from ten until two and ends what is played by itself. It is eleven at night. */
beforeEach(async () => {
  // Only Date is faked. Real timers go on working, so requests to the test server can still finish
  // while the clock stands still.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T23:00:00+07:00') });
  shop = await server.business();
  const { db, outlet } = shop;
  cashier = await openTill(shop);
  manager = await shop.staff('manager');
  units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  const { category } = rentOut(db, outlet.id, units);
  // With this mode closing time itself ends the play. The two tests about the shift set it to
  // 'ask', because they need a unit that plays on.
  db.update(rentalCategories, category.id, { cutoff_mode: 'auto_stop' });
  // Minutes are counted from midnight: 600 is 10:00 and 120 is 02:00. The end is smaller than the
  // start, so the hall closes on the following day.
  db.update(rentalOutlets, outlet.id, {
    hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({
      weekday,
      open_min: 600,
      close_min: 120,
      closed: false,
    })),
  });
});
afterEach(() => {
  vi.useRealTimers();
});

const now = () => Math.floor(Date.now() / 1000);
/**
 * Sets a time on 16 July only. Since the tests begin on the evening before, until('00:30') is an
 * hour and a half later, not earlier.
 */
const until = (time: string) => vi.setSystemTime(new Date(`2026-07-16T${time}:00+07:00`));
const written = () => ({ client_event_id: randomUUID(), device_sent_at: now() });

/**
 * Starts an open-ended game on the first unit with a new bill. Fields in `more` replace the
 * defaults, and the returned `post` speaks as the manager unless it is given another client.
 */
async function play(more: object = {}, by = cashier) {
  const id = randomUUID();
  const answer = await by.post('/v1/rental/sessions', {
    ...written(),
    session_id: id,
    table_id: units[0],
    mode: 'open',
    started_at_device: now(),
    terms: {},
    bill: { new: { client_event_id: randomUUID() } },
    ...more,
  });
  const post = (what: string, fields: object = {}, client = manager) =>
    client.post(`/v1/rental/sessions/${id}/${what}`, { client_event_id: randomUUID(), ...fields });
  return { id, answer, orderId: answer.body.order_id as string, post };
}

/**
 * Adds the fixed tax to each line's total. Tea has none and stays at 5,000, while three hours of
 * play show as 90,000 + 9,000 = 99,000.
 */
const linesOf = async (orderId: string) =>
  ((await cashier.get(`/v1/orders/${orderId}`)).body as ActiveOrder).lines.map(
    ({ name, line_total, tax_amount_fixed = 0 }) => [name, line_total + tax_amount_fixed],
  );
const board = async () =>
  ((await cashier.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body as RentalBoard).sessions;
const tea = aLine({ open_name: 'Teh', unit_price_minor: 5_000 });

test('time that ended at closing is billed once, though nobody looked, and the drinks beside it', async () => {
  const played = await play();
  await cashier.post(`/v1/orders/${played.orderId}/lines`, { client_event_id: randomUUID(), lines: [tea] });
  until('10:30');
  // Both requests are under way at once. One may write the time onto the bill and the other has to
  // get 409, or the guests would owe 198,000.
  const pressed = await Promise.all([played.post('bill'), played.post('bill')]);
  expect(pressed.map(({ status }) => status).sort()).toEqual([200, 409]);
  expect(await linesOf(played.orderId)).toEqual([
    ['Teh', 5_000],
    ['Sewa M1 · Reguler', 99_000],
  ]);
});

test('the customer display says whose time is up, where that is wished', async () => {
  // The alarm is due at 23:01, so at 00:30 it has long passed though the hall is still open. The
  // display stays silent until cfd_alarm is set.
  const played = await play({ alarm_at: now() + 60 });
  const display = shop.device('cfd');
  const over = async () => (await display.get('/v1/cfd/screen')).body.over;
  until('00:30');
  expect(played.answer.status).toBe(200);
  expect(await over()).toBeUndefined();
  shop.db.update(rentalOutlets, shop.outlet.id, { settings: { cfd_alarm: true } });
  expect(await over()).toEqual(['M1']);
});

test('a shift’s report says that nobody plays any more, and whose time somebody has to look at', async () => {
  await play();
  const [shift] = shop.db.list(shifts);
  const report = async () => (await cashier.get(`/v1/shifts/${shift!.id}/x-report`)).body.rental_summary;
  expect(await report()).toMatchObject({ running_at_close: 1 });
  // Ten minutes after closing the session no longer counts as running, but as one to look at,
  // since no person stopped it.
  until('02:10');
  expect(await report()).toMatchObject({ running_at_close: 0, flagged_sessions: 1 });
});

test('drinks are paid alone where the time goes onto a bill of its own', async () => {
  const { orderId, post } = await play();
  await cashier.post(`/v1/orders/${orderId}/lines`, { client_event_id: randomUUID(), lines: [tea] });
  until('10:30');
  // The payment covers the tea alone. It goes through because closing time has ended the play, and
  // the session is left stopped and unbilled.
  expect((await cashier.post(`/v1/orders/${orderId}/close-and-pay`, aClose([tea]))).status).toBe(200);
  expect(await board()).toMatchObject([{ status: 'stopped', unbilled: true }]);
  const { body } = await post('bill');
  // The bill with the tea is closed by now, so billing puts the time on another order, whose id
  // comes with the answer.
  expect(await linesOf(body.order_id)).toEqual([['Sewa M1 · Reguler', 99_000]]);
});

test('the next guests start anew, and those of last night still owe theirs', async () => {
  const last = await play();
  until('10:30');
  const next = await play();
  // The new session must not be marked as a conflict with last night's on the same unit, as that
  // one ended at 02:00.
  expect(next.answer.body.session).toMatchObject({ status: 'running', conflict_of: null });
  until('11:30');
  const stop = { stopped_at_device: now(), device_sent_at: now() };
  expect((await next.post('stop', stop, cashier)).status).toBe(204);
  expect((await last.post('bill')).status).toBe(200);
  // From 10:30 to 11:30 is one hour, 33,000. Last night's three hours stay on their own bill and
  // neither amount leaks into the other.
  expect(await linesOf(next.orderId)).toEqual([['Sewa M1 · Reguler', 33_000]]);
  expect(await linesOf(last.orderId)).toEqual([['Sewa M1 · Reguler', 99_000]]);
});

test('others may move to a unit whose guests went home at closing', async () => {
  await play();
  until('10:30');
  const moving = await play({ table_id: units[1] });
  // The target is the unit where the first guests began. Nobody has stopped or billed them, and
  // still the unit counts as free at 10:30.
  const move = { ...written(), type: 'move', target_table_id: units[0], device_time: now() };
  expect((await moving.post('events', move)).status).toBe(204);
});

test('the end that closing time has set can be corrected before it is billed', async () => {
  const played = await play();
  until('10:30');
  // Ten hours before 10:30 is 00:30. That leaves an hour and a half of play: 45,000 and 4,500 tax,
  // 49,500 together.
  const left = { stopped_at: now() - 10 * 3_600, reason: 'Pulang 00.30' };
  expect((await played.post('correct', left)).body).toEqual({ adjusted: true });
  await played.post('bill');
  expect(await linesOf(played.orderId)).toEqual([['Sewa M1 · Reguler', 49_500]]);
});

test('the owner agrees by a link to bill what ended at closing', async () => {
  const to = `${randomUUID()}@hall.test`;
  shop.db.update(users, shop.owner.user.id, { email: to });
  const played = await play();
  until('10:30');
  // Made once and shared by both requests, so the repeated one asks for the same billing although
  // its outer client_event_id is new.
  const unbilled = { client_event_id: randomUUID() };
  const ask = async () => {
    const body = { client_event_id: randomUUID(), session_id: played.id, ask: { unbilled } };
    return (await cashier.post('/v1/rental/approvals', body)).body;
  };
  const asked = await ask();
  await server.nobody.post(new URL(linkSentTo(server, to)).pathname, { decision: 'yes' });
  expect((await cashier.get(`/v1/rental/approvals/${asked.id}`)).body.status).toBe('approved');
  // Her answer was lost, and the owner was quicker than her second press.
  expect(await ask()).toMatchObject({ id: asked.id, status: 'approved' });
  expect(await linesOf(played.orderId)).toEqual([['Sewa M1 · Reguler', 99_000]]);
});

test('a unit that still owes last night’s time can’t leave the board', async () => {
  await play();
  until('10:30');
  // A unit without a kelas_id is no longer rented. Last night's time is unbilled, so the change is
  // refused, and so is switching the whole feature off.
  const away = { op: 'unit.put', data: { table_id: units[0], kelas_id: null, image_key: '' } };
  const saved = await shop.owner.post('/v1/rental/config/batch', {
    client_event_id: randomUUID(),
    ops: [away],
  });
  expect(saved.body.error).toBe('rental_unit_still_playing');
  const off = await shop.owner.patch('/v1/tenant/rental-feature', { rental_feature_enabled: false });
  expect(off.body.error).toBe('rental_unit_still_playing');
});

test('guests who paid without a connection before closing have paid, however late the till says so', async () => {
  const { id, orderId } = await play();
  until('00:00');
  // The stop is noted at midnight, one hour after the start, so 33,000 is due. Until 02:00 it
  // would have been 99,000.
  const stop = { ...written(), session_id: id, stopped_at_device: now() };
  const time = aLine({ unit_price_minor: 30_000 });
  const paid = aClose([time], { tax_total: 3_000, grand_total: 33_000 });
  until('10:30');
  // This arrives at 10:30 out of the till's queue. device_sent_at is set anew on sending, so that
  // the ten and a half hours in the queue don't look like a wrong clock.
  const closed = await cashier.outbox.post(`/v1/orders/${orderId}/close-and-pay`, {
    ...paid,
    payment: { method: 'cash', amount: 33_000 },
    queued: true,
    rental_stops: [{ ...stop, device_sent_at: now() }],
  });
  expect(closed.body).toMatchObject({ status: 'closed', grand_total: 33_000 });
  expect(await board()).toEqual([]);
  expect(shop.db.get(orders, orderId).status).toBe('closed');
});

test('a shift ends by itself only when nobody plays on, so that the last guests can pay', async () => {
  const { db, outlet } = shop;
  // The outlet itself needs opening hours and an offset of 420 minutes (UTC+7) here. The rental
  // hours set before each test belong to another table.
  db.update(outlets, outlet.id, { opens_at: '10:00', closes_at: '02:00', utc_offset_min: 420 });
  const isOpen = () => db.list(shifts, { outlet_id: outlet.id, closed_at: null }).length === 1;
  // Moves the clock and then runs the server's timer by hand, because nothing else would make it
  // look at the shift.
  const at = (time: string) => {
    until(time);
    server.timer.run(new Date().toISOString());
  };
  // With 'ask' the play goes on past 02:00, which is what keeps the shift open at 03:52.
  for (const { id } of db.list(rentalCategories)) db.update(rentalCategories, id, { cutoff_mode: 'ask' });
  const played = await play();
  await cashier.post('/v1/sales', aSale(outlet.id));
  at('03:52');
  expect(isOpen()).toBe(true);
  const stop = { stopped_at_device: now(), device_sent_at: now() };
  expect((await played.post('stop', stop, cashier)).status).toBe(204);
  // The stop was at 03:52. After 28 minutes the shift is still open, and after 31 it has closed,
  // which leaves the guests time to pay.
  at('04:20');
  expect(isOpen()).toBe(true);
  at('04:23');
  expect(isOpen()).toBe(false);
});

test('a unit that nobody stopped holds the shift only until the board doubts it', async () => {
  const { db, outlet } = shop;
  db.update(outlets, outlet.id, { opens_at: '10:00', closes_at: '02:00', utc_offset_min: 420 });
  for (const { id } of db.list(rentalCategories)) db.update(rentalCategories, id, { cutoff_mode: 'ask' });
  await play();
  until('11:40');
  server.timer.run(new Date().toISOString());
  const [shift] = db.list(shifts, { outlet_id: outlet.id });
  // The timer ran at 11:40, yet the shift is closed as of 11:30. The recorded end follows from the
  // session and not from when the timer came round.
  expect(shift!.closed_at).toBe(new Date('2026-07-16T11:30:00+07:00').toISOString());
});
