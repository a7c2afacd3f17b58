/*
 * Plays games through the HTTP routes of a test server and checks what the rental reports make of
 * them. `openHall` sets up a shop with two units and a stopped clock, `play` runs one game on the
 * first unit, and `pass` moves the clock between steps. Where no route is used for a state, such
 * as a split bill or an old prepaid lot, the rows are written straight to the database. The last
 * two tests call the arithmetic for hours of the day without a server.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../bills/rows.ts';
import { customers } from '../../customers/rows.ts';
import { rentalOutlets, rentalUnits } from '../../rental/configRows.ts';
import { rentOut } from '../../rental/hall.fixture.ts';
import { prepaidLots } from '../../rental/prepaid/rows.ts';
import { rentalSessions } from '../../rental/rows.ts';
import { floorTables } from '../../tables/tables.ts';
import { figuresOf, openTill } from '../../testing/bills.ts';
import { startTestServer } from '../../testing/startTestServer.ts';
import { openByHour, secondsByHour } from './hoursOfDay.ts';

/**
 * Shared by the tests of this file; `openHall` asks it for a new business each time, so the exact
 * rows expected below aren't mixed with those of another test.
 */
const server = await startTestServer();
afterAll(() => server.close());
// `openHall` replaces the clock, and the next test must not inherit it.
afterEach(() => {
  vi.useRealTimers();
});

/**
 * In seconds, like `now` and the columns that hold moments as numbers.
 */
const HOUR = 3_600;
const now = () => Math.floor(Date.now() / 1000);
/**
 * Nothing waits: the clock jumps, so steps between two calls happen at the same moment. That is
 * why a pause can last exactly 30 minutes below, or none at all.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
/**
 * A function, so that each call has an id of its own and the time as it is by then.
 */
const written = () => ({ client_event_id: randomUUID(), device_sent_at: now() });

/**
 * Start every server test here and before any use of `now`, or times are taken from the real clock
 * and miss the days asked for.
 */
async function openHall() {
  // Only `Date` is faked; with timers faked too, requests that wait for one would hang. Noon in
  // UTC is 19.00 at the outlet, which leaves five hours until its midnight.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
  const shop = await server.business();
  const cashier = await openTill(shop);
  // Made as plain tables first; `rentOut` then makes units of them.
  const units = ['M1', 'M2'].map(
    (code) => shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' }).id,
  );
  const hall = rentOut(shop.db, shop.outlet.id, units);
  const owner = await shop.staff('owner');
  // The day defaults to that of the faked clock. Reports go through the owner, while the cashier
  // plays and takes payment.
  const read = async (what: string, day = '2026-07-15') =>
    (await owner.get(`/v1/rental/reports/${what}?from=${day}&to=${day}`)).body;
  // Leaves the game stopped but its bill unpaid, so a test can look at the reports before and
  // after payment. `more` comes last in the body and may replace the mode. The game always starts
  // on M1.
  const play = async (minutes: number, more: object = {}) => {
    const id = randomUUID();
    const { body } = await cashier.post('/v1/rental/sessions', {
      ...written(),
      session_id: id,
      table_id: units[0],
      mode: 'open',
      started_at_device: now(),
      terms: {},
      bill: { new: { client_event_id: randomUUID() } },
      ...more,
    });
    pass(minutes);
    await cashier.post(`/v1/rental/sessions/${id}/stop`, { ...written(), stopped_at_device: now() });
    return { id, orderId: body.order_id as string };
  };
  return { shop, cashier, units, hall, owner, read, play };
}

test('a game counts once its bill is paid: for its unit, for who started it, and for its tax', async () => {
  const { shop, cashier, units, hall, read, play } = await openHall();
  // Ten minutes past the 120 of the package, so the game must also count as overtime.
  const { orderId } = await play(130, { mode: 'package', package_id: hall.twoHours.id });
  // Stopped, but not paid: both units are listed without a game.
  expect((await read('units')).rows).toMatchObject([{ sessions: 0 }, { sessions: 0 }]);
  const lines = (await cashier.get(`/v1/orders/${orderId}`)).body.lines;
  // Taken from the bill itself, so the test holds whatever the package costs.
  const net = lines.reduce((sum: number, line: { line_total: number }) => sum + line.line_total, 0);
  // A tenth of the net, which the tax report has to give back unchanged.
  const tax = Math.round(net / 10);
  const figures = { ...figuresOf(lines), subtotal: net, tax_total: tax, grand_total: net + tax };
  const paid = await cashier.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figures,
    payment: { method: 'cash', amount: net + tax },
  });
  // The second argument shows the server's answer if this fails.
  expect(paid.status, JSON.stringify(paid.body)).toBe(200);

  const [first, second] = (await read('units')).rows;
  expect(first).toMatchObject({
    table_id: units[0],
    label: 'M1',
    kelas: 'Reguler',
    sessions: 1,
    minutes_played: 130,
    time_net_minor: net,
    other_net_minor: 0,
    overtime_sessions: 1,
  });
  // From 19.00 to 21.10 of a day that has come to its 21.10.
  expect(first.hours_bp.slice(18, 22)).toEqual([0, 10_000, 10_000, 10_000]);
  // The day is open without a break but has only come to 21.10, which makes 1,270 minutes: 130 of
  // them are 1,024 basis points. Over the whole 1,440 it would be 903.
  expect(first.utilization_bp).toBe(Math.round((10_000 * 130) / (21 * 60 + 10)));
  expect(second).toMatchObject({ label: 'M2', sessions: 0, utilization_bp: 0 });
  expect((await read('staff')).rows).toMatchObject([
    { user_id: cashier.user.id, sessions_started: 1, minutes: 130, overtime_sessions: 1 },
  ]);
  expect(await read('tax')).toMatchObject({
    rows: [
      { source: 'played', category: hall.category.name, play_minor: net, min_spend_minor: 0, tax_minor: tax },
    ],
    tax_minor: tax,
  });
  // The day before lists the units, but has no game.
  expect((await read('units', '2026-07-14')).rows).toMatchObject([{ sessions: 0 }, { sessions: 0 }]);

  // What they were stays in the reports when they are tables again.
  for (const id of units) shop.db.remove(rentalUnits, id);
  // M1 stays because of its game, unchanged in every field. M2 had none and vanishes with its
  // unit.
  expect((await read('units')).rows).toEqual([first]);
});

// Opening hours may change after a day was played, and that must not rewrite how full it was. With
// hours set earlier the day keeps its 1,440 minutes, so one game of an hour is 417 basis points.
// With no earlier hours the new ones count for it too: 60 of 180 minutes, or 3,333.
test.each([
  ['it never closed', '2026-07-01T00:00:00.000Z', 1_440],
  ['nobody had said when it was open', null, 180],
])('a hall that gets new hours was as full as before where %s', async (_, hours_set_at, openMinutes) => {
  const { shop, cashier, play } = await openHall();
  // The date on which the hours before the change were set, or null for never.
  shop.db.update(rentalOutlets, shop.outlet.id, { hours_set_at });
  const { orderId } = await play(60);
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figuresOf([], { subtotal: 30_000, tax_total: 3_000 }),
    payment: { method: 'cash', amount: 33_000 },
  });
  // The 15th has to be over, or its open time would be cut at the present moment.
  pass(24 * 60);
  // From 18.00 to 21.00 on each weekday, which is where the 180 minutes come from.
  const hours = [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
    return { weekday, open_min: 1_080, close_min: 1_260, closed: false };
  });
  shop.db.update(rentalOutlets, shop.outlet.id, { hours, hours_set_at: '2026-07-16T00:00:00.000Z' });
  const owner = await shop.staff('owner');
  const { body } = await owner.get('/v1/rental/reports/units?from=2026-07-15&to=2026-07-15');
  expect(body.rows[0].utilization_bp).toBe(Math.round((10_000 * 60) / openMinutes));
});

// Two bills for one game, closed on different days, would make it count twice if each day looked
// only at its own bills.
test('a game that friends pay apart, before and after midnight, counts once', async () => {
  const { shop, cashier, play } = await openHall();
  const { id, orderId } = await play(60);
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figuresOf([]),
    subtotal: 30_000,
    tax_total: 3_000,
    grand_total: 33_000,
    payment: { method: 'cash', amount: 33_000 },
  });
  // Splits the bill by hand: a copy without the old id becomes a second order, closed at 10.00 of
  // the 16th at the outlet.
  const { id: _bill, ...bill } = shop.db.get(orders, orderId);
  const rest = shop.db.insert(orders, { ...bill, closed_at: '2026-07-16T03:00:00.000Z' });
  // The copy needs the line of the game as well, since a bill is tied to its session through its
  // lines.
  const { id: _line, ...time } = shop.db.first(orderItems, { order_id: orderId })!;
  shop.db.insert(orderItems, { ...time, order_id: rest.id });
  // The bill paid first is now the part split off, and the session belongs to the later one. So
  // the earlier payment can only be found through `split_from`.
  shop.db.update(orders, orderId, { split_from: rest.id });
  shop.db.update(rentalSessions, id, { order_id: rest.id });
  // After both payments, so that neither lies in the future.
  vi.setSystemTime(new Date('2026-07-16T05:00:00Z'));
  const owner = await shop.staff('owner');
  const played = async (day: string) =>
    (await owner.get(`/v1/rental/reports/units?from=${day}&to=${day}`)).body.rows[0].sessions;
  // The game stays with the day of its first payment.
  expect([await played('2026-07-15'), await played('2026-07-16')]).toEqual([1, 0]);
});

test('a game that moved counts for each unit as long as it was played there', async () => {
  const { cashier, units, read, play } = await openHall();
  // Started and stopped at once, just to get the game and its bill; the next call sets it running
  // again.
  const { id, orderId } = await play(0);
  await cashier.post(`/v1/rental/sessions/${id}/stop-revert`, { client_event_id: randomUUID() });
  // One hour on M1 before the move, then three on M2.
  pass(60);
  const moved = { type: 'move', device_time: now(), target_table_id: units[1] };
  expect((await cashier.post(`/v1/rental/sessions/${id}/events`, { ...written(), ...moved })).status).toBe(
    204,
  );
  pass(180);
  await cashier.post(`/v1/rental/sessions/${id}/stop`, { ...written(), stopped_at_device: now() });
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figuresOf([], { subtotal: 120_000, tax_total: 12_000 }),
    payment: { method: 'cash', amount: 132_000 },
  });
  // The 120,000 for four hours are shared by time: 30,000 for one and 90,000 for three. The order
  // of the units is compared too.
  expect((await read('units')).rows).toMatchObject([
    { label: 'M2', minutes_played: 180, time_net_minor: 90_000 },
    { label: 'M1', minutes_played: 60, time_net_minor: 30_000 },
  ]);
});

// Each sum should be exactly one lot of 600 minutes. A lot that slipped into a sum where it
// doesn't belong would make it 1,200.
test('hours bought ahead are sold, run out or given back on their day, and what is left can be played', async () => {
  const { shop, hall, read } = await openHall();
  const { id: customer_id } = shop.db.insert(customers, {
    name: 'Ani',
    tier: '',
    loyalty_points: 0,
    notes: '',
  });
  // By default a lot is two days old, never expires and wasn't reversed, so it would only be
  // outstanding. Each call below changes one date.
  const lot = (more: object) =>
    shop.db.insert(prepaidLots, {
      customer_id,
      outlet_id: shop.outlet.id,
      order_id: null,
      product_id: randomUUID(),
      product_name: '10 jam',
      kelas_id: hall.kelas.id,
      minutes_total: 600,
      value_minor: 200_000,
      window_days: null,
      window_start_min: 0,
      window_end_min: 0,
      crossing: '',
      reversed_at: null,
      expires_at: null,
      created_at: now() - 48 * HOUR,
      ...more,
    });
  // Counts twice, as sold today and as still open.
  lot({ created_at: now() });
  // Ran out at 18.00 of the same day; sold earlier, so it must not be in `sold`.
  lot({ expires_at: now() - HOUR });
  // The one date here that is text and not seconds.
  lot({ reversed_at: new Date().toISOString() });
  const whole = { minutes: 600, value_minor: 200_000 };
  // Nothing was played from any lot, so what expired or went back is the whole of it. The list
  // holds only the open one.
  expect(await read('kuota')).toMatchObject({
    sold: whole,
    expired: whole,
    refunded: whole,
    outstanding: whole,
    used: { minutes: 0 },
    lots: [{ customer_name: 'Ani', minutes_left: 600 }],
  });
});

// Follows one booking from its deposit to the guest who didn't come, then voids a game, and checks
// after each step which report tells of it.
test('an owner sees who booked a unit and stayed away, and whose games nobody paid for', async () => {
  const { shop, cashier, units, owner, read, play } = await openHall();
  const event = () => ({ client_event_id: randomUUID() });
  // For 19.30 of the same day, with a deposit that shows as paid while the booking stands.
  const booked = await cashier.post('/v1/reservations', {
    ...event(),
    outlet_id: shop.outlet.id,
    table_id: units[1],
    hold_minutes: 60,
    party_size: 2,
    contact_name: 'Ratna',
    reserved_for: new Date(Date.now() + 30 * 60_000).toISOString(),
    payment: { method: 'cash', amount: 50_000 },
  });
  // Kept to be put back, since the loop removes it.
  const known = shop.db.get(rentalUnits, units[1]!);
  // The first round changes nothing, the second makes M2 a table again. The booking has to be
  // listed both times.
  for (const change of [() => undefined, () => shop.db.remove(rentalUnits, known.id)]) {
    change();
    expect((await read('booking')).rows).toMatchObject([
      { contact_name: 'Ratna', unit: 'M2', status: 'booked', paid_minor: 50_000 },
    ]);
  }
  shop.db.insert(rentalUnits, known);
  // The hour on M1 also takes the clock past 19.30, so the guest is late by then.
  const { id } = await play(60);
  // Keeping the deposit moves it: the booking no longer shows it as paid, and `kept_minor` does.
  const stayedAway = { ...event(), status: 'no_show', deposit: 'keep' };
  await owner.post(`/v1/reservations/${booked.body.id}/status`, stayedAway);
  expect(await read('booking')).toMatchObject({
    rows: [{ status: 'no_show', paid_minor: 0 }],
    kept_minor: 50_000,
  });
  // The booking belongs to the day it was for, so the day before is empty.
  expect((await read('booking', '2026-07-14')).rows).toEqual([]);
  // Just the kept deposit: the game on M1 isn't paid and brings no tax yet.
  expect((await read('tax')).rows).toMatchObject([{ source: 'kept' }]);

  // Starting and stopping a game is no change to be looked into.
  expect((await read('review')).rows).toEqual([]);
  const voided = await owner.post(`/v1/rental/sessions/${id}/void`, {
    ...event(),
    reason_code: 'broken',
    reason: 'Lampu mati',
  });
  expect(voided.status, JSON.stringify(voided.body)).toBe(204);
  expect((await read('review')).rows).toMatchObject([
    { change: 'voided', unit: 'M1', name: owner.user.display_name, reason: 'Lampu mati' },
  ]);
  // A workbook is a ZIP archive, and those begin with the letters PK.
  const all = await owner.get('/v1/rental/reports/all?from=2026-07-15&to=2026-07-15');
  expect([all.status, String(all.body).slice(0, 2)]).toEqual([200, 'PK']);
});

test('whoever stops the clock of a game is named with the minutes that nobody pays', async () => {
  const { shop, cashier, units, read } = await openHall();
  // Someone other than the cashier who starts the games, so the report can't pass by naming
  // whoever started them.
  const joko = await shop.staff('cashier', { display_name: 'Joko' });
  const start = { mode: 'open', started_at_device: now(), terms: {} };
  const ids = [randomUUID(), randomUUID()];
  // The position in the list chooses the unit: the first game is on M1, the second on M2.
  for (const [at, session_id] of ids.entries()) {
    const bill = { new: { client_event_id: randomUUID() } };
    await cashier.post('/v1/rental/sessions', {
      ...written(),
      ...start,
      session_id,
      table_id: units[at],
      bill,
    });
  }
  // Sends an event as Joko, at the present moment of the faked clock.
  const tell = (id: string, type: string, more: object = {}) =>
    joko.post(`/v1/rental/sessions/${id}/events`, { ...written(), type, device_time: now(), ...more });
  pass(60);
  // In a power cut one press pauses all.
  for (const id of ids) await tell(id, 'pause', { reason: 'Listrik', auto_resume_min: null });
  // Both pauses still run and have no length yet, so they aren't listed.
  expect((await read('review')).rows).toEqual([]);
  pass(30);
  for (const id of ids) await tell(id, 'resume');
  // A slip.
  await tell(ids[0]!, 'pause');
  // No time has passed since the pause, which makes 0 minutes and no row.
  await tell(ids[0]!, 'resume');
  const pause = { name: 'Joko', reason: 'Listrik', paused_minutes: 30 };
  // One row for each game, and none for the slip.
  expect((await read('review')).rows).toMatchObject([pause, pause]);

  // The guests play on while their time is stopped.
  await cashier.post(`/v1/rental/sessions/${ids[0]}/stop`, { ...written(), stopped_at_device: now() });
  // The gap between the stop and its revert is what has to turn up as a pause.
  pass(20);
  // With `from_now` the clock goes on from this moment, and the 20 minutes aren't added to the
  // game.
  const on = { client_event_id: randomUUID(), from_now: true };
  expect((await joko.post(`/v1/rental/sessions/${ids[0]}/stop-revert`, on)).status).toBe(204);
  // The newest change comes first, so this is the gap and not the power cut.
  expect((await read('review')).rows[0]).toMatchObject({ unit: 'M1', name: 'Joko', paused_minutes: 20 });
});

// Hours past 24 belong to the next day but fall into the same 24 slots: half an hour in the 23rd,
// a full one after midnight, and a quarter in the hour after that.
test('a game past midnight is parted among the hours of both days', () => {
  const seconds = secondsByHour(23.5 * HOUR, 25.25 * HOUR);
  expect([seconds[23], seconds[0], seconds[1], seconds[2]]).toEqual([1_800, HOUR, 900, 0]);
});

test('a hall can be rented while it is open, after midnight too, and not before that time has come', () => {
  // A closing time before the opening time means the next day, so this Wednesday runs from 22.00
  // to 01.00.
  const hours = [{ weekday: 3, open_min: 22 * 60, close_min: 60, closed: false }];
  // Wall time written as if it were UTC, which is how `openByHour` counts.
  const wall = Date.parse('2026-07-15T23:30:00Z') / 1000;
  // The 14th is a Tuesday without hours of its own. As other hours are given, it counts as closed.
  const open = (now: number) => openByHour(hours, { from: '2026-07-14', to: '2026-07-15' }, now);
  // Asked a day later, nothing is cut: one hour each at 0, 22 and 23.
  expect(open(wall + 24 * HOUR).map((seconds) => seconds / HOUR)).toEqual([
    ...[1, ...Array.from({ length: 21 }, () => 0), 1, 1],
  ]);
  // At 23.30 only half of that hour could have been rented.
  expect(open(wall)[23]).toBe(HOUR / 2);
});
