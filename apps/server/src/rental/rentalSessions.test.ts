/*
 * Plays sessions in a rented hall through the HTTP API and checks bills, clocks, alarms and the
 * board that tills see. One server serves the file, while each test gets a new business, a till
 * and three units, at the same faked time. play starts a session and returns helpers bound to it,
 * and pass moves the clock between the steps. Requests from cashier come from a till that is
 * connected; those from cashier.outbox tell later what already happened, and the server accepts
 * some of them that it refuses online.
 */
import { randomUUID } from 'node:crypto';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import type { RentalBoard } from '@meradin/wire/rental/rentalSessions';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { outlets } from '../outlet/outlets.ts';
import { shifts } from '../shift/shiftRows.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, figuresOf, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { rentalCategories, rentalPackages } from './configRows.ts';
import { rentOut } from './hall.fixture.ts';
import { playsUntil } from './playsUntil.ts';
import { rentalEvents, rentalSessions } from './rows.ts';

let server: TestServer;
let shop: TestBusiness;
let cashier: Client;
let hall: ReturnType<typeof rentOut> & { tableIds: string[] };
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// The clock is set before the business and its till are made, so that they don't date from another
// time than the test. Only Date is faked: real timers keep the requests going.
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
  shop = await server.business();
  cashier = await openTill(shop);
  hall = openHall(shop);
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Writes three units straight into the database of the given business, so a test can open a hall
 * for another one, too. tableIds[0] is M1, the unit that play takes when none is given.
 */
function openHall({ db, outlet }: TestBusiness) {
  const tableIds = ['M1', 'M2', 'M3'].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  return { tableIds, ...rentOut(db, outlet.id, tableIds) };
}

const now = () => Math.floor(Date.now() / 1000);
/**
 * The clock jumps, so three hours of play cost the test no time.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
/**
 * A new id on each call makes each request an event of its own. device_sent_at is the server's own
 * now, as from a till whose clock is right; tests of wrong clocks replace it.
 */
const written = () => ({ client_event_id: randomUUID(), device_sent_at: now() });
const board = async () =>
  (await cashier.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body as RentalBoard;
/**
 * Cancelled lines can still be in the order. They are left out, or time that was taken back would
 * seem to be on the bill.
 */
const linesOf = async (orderId: string) =>
  ((await cashier.get(`/v1/orders/${orderId}`)).body as ActiveOrder).lines.filter(
    ({ kitchen_state }) => kitchen_state !== 'cancelled',
  );

/**
 * more comes last in the body, so a test can replace any default, and by decides who sends it. A
 * refused start returns as well: the test then reads answer, and orderId can't be relied on.
 */
async function play(more: object = {}, by: Pick<typeof cashier, 'post'> = cashier) {
  const session_id = randomUUID();
  const answer = await by.post('/v1/rental/sessions', {
    ...written(),
    session_id,
    table_id: hall.tableIds[0],
    mode: 'open',
    started_at_device: now(),
    terms: {},
    bill: { new: { client_event_id: randomUUID() } },
    ...more,
  });
  const post = (path: string, body: object, client = cashier) =>
    client.post(`/v1/rental/sessions/${session_id}/${path}`, { ...written(), ...body });
  // Gives the error code, or undefined when the event was accepted. Nothing is thrown on a
  // refusal, so a call whose result is dropped doesn't show whether it worked.
  const tell = async (type: string, fields: object = {}, client = cashier) =>
    (await post('events', { type, device_time: now(), ...fields }, client)).body?.error;
  const stop = (fields: object = {}) => post('stop', { stopped_at_device: now(), ...fields });
  return { answer, session_id, orderId: answer.body.order_id as string, post, tell, stop };
}

// An hour costs 30_000. After 124 minutes the four beyond two hours fall under the grace: 60_000.
// After 126 a quarter of an hour is added: 60_000 + 7_500 = 67_500. The tax is 10 % of that,
// 6_750.
test.each([
  ['two hours and a grace', 124, 60_000, 6_000],
  ['a block begun', 126, 67_500, 6_750],
])('puts played time on the bill: %s', async (_what, minutes, net, tax) => {
  const { orderId, stop } = await play();
  pass(minutes);
  expect((await stop()).status).toBe(204);
  expect(await linesOf(orderId)).toMatchObject([
    {
      line_kind: 'time',
      name: 'Sewa M1 · Reguler',
      unit_price: net,
      tax_amount_fixed: tax,
      tax_rate_fixed: '0.1',
    },
  ]);
  const close = (time: number, taxes: number) =>
    cashier.post(`/v1/orders/${orderId}/close-and-pay`, {
      client_event_id: randomUUID(),
      subtotal: time,
      tax_total: taxes,
      discount_total: 0,
      service_charge_total: 0,
      tip_amount: 0,
      rounding_adjustment: 0,
      grand_total: time + taxes,
      payment: { method: 'cash', amount: time + taxes },
    });
  // The till's totals must agree with the bill that the server holds. A payment of nothing is
  // refused, and the bill stays open for the right one below.
  expect((await close(0, 0)).body.error).toBe('line_totals_mismatch');
  const told: unknown[] = [];
  const hush = server.events.subscribe(({ event }) => told.push('kind' in event && event.kind));
  expect(await close(net, tax)).toMatchObject({
    status: 200,
    body: { status: 'closed', grand_total: net + tax },
  });
  hush();
  expect(told).toContain('rental_board_changed');
  expect((await board()).sessions).toEqual([]);
});

test('a start counts for whoever made it, not for whoever brings it later', async () => {
  const { id: cashier_user_id } = shop.owner.user;
  // The owner is named as the one who started, while the cashier's outbox sends it. Both the
  // session and its bill must keep the owner.
  const { answer, orderId, session_id } = await play({ cashier_user_id }, cashier.outbox);
  expect(answer.status).toBe(200);
  expect(shop.db.get(rentalSessions, session_id).started_by).toBe(cashier_user_id);
  expect(shop.db.get(orders, orderId).opened_by_user_id).toBe(cashier_user_id);
});

test('a shift’s report says what was rented out', async () => {
  const paid = await play();
  // The start on the second unit is taken back and counts only as undone. The last start, on the
  // first unit again, is never stopped, so it is the one still running. Only the first hour is
  // paid: 30_000 and 3_000 of tax.
  await (await play({ table_id: hall.tableIds[1] })).tell('undo');
  pass(60);
  await paid.stop();
  await play();
  const figures = figuresOf([aLine({ unit_price_minor: 30_000 })], { tax_total: 3_000 });
  const payment = { method: 'cash', amount: 33_000 };
  await cashier.post(`/v1/orders/${paid.orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figures,
    payment,
  });
  const [shift] = shop.db.list(shifts);
  expect((await cashier.get(`/v1/shifts/${shift!.id}/x-report`)).body.rental_summary).toEqual({
    by_category: [{ category_id: hall.category.id, name: hall.category.name, amount: 30_000 }],
    pajak_hiburan: 3_000,
    undone: 1,
    running_at_close: 1,
  });
});

test('a payment brings its stop along, and what guests paid without a connection stands', async () => {
  const { session_id, orderId } = await play();
  pass(60);
  const stop = { ...written(), session_id, stopped_at_device: now() };
  // The stop travels inside the payment, so one request stops the session, prices it and closes
  // the bill. price is what the device had worked out, and is left out in the first attempt.
  const close = (time: number, price?: object) => ({
    client_event_id: randomUUID(),
    ...figuresOf([aLine({ unit_price_minor: time })], { tax_total: time / 10 }),
    payment: { method: 'cash', amount: time * 1.1 },
    rental_stops: [{ ...stop, device_result: price }],
  });
  const path = `/v1/orders/${orderId}/close-and-pay`;
  expect((await cashier.post(path, close(20_000))).body.error).toBe('line_totals_mismatch');
  // An hour costs 30_000, so 20_000 was refused, and the stop that came with it was dropped, too.
  // The session still runs, and the next attempt can bring the same stop with the same event id.
  expect((await board()).sessions).toMatchObject([{ status: 'running' }]);

  const { price } = priceOf(20_000);
  expect(await cashier.outbox.post(path, { ...close(20_000, price), queued: true })).toMatchObject({
    status: 200,
    body: { status: 'closed', grand_total: 22_000 },
  });
  // The till took 20_000 and 2_000 of tax, where the server gets 30_000 and 3_000. The paid sum
  // stands, and the audit keeps both figures.
  const [event] = shop.db.list(auditEvents, { order_id: orderId, event_type: 'rental_price_differs' });
  expect(event?.details).toMatchObject({ declared: 22_000, worked_out: 33_000 });
});

/** An hour at an older price. */
const priceOf = (amount: number) => {
  // The sums all derive from amount, so that they agree: 20_000 gives a tax of 2_000, and 22_000
  // in part as well as in timeTotal.
  const tax = amount / 10;
  const part = { bp: 1_000, amount, service: 0, tax, total: amount + tax };
  return {
    price: {
      activeSeconds: 3_600,
      packageMinutesCovered: 0,
      billedMinutes: 60,
      packagePart: null,
      serviceCharge: 0,
      taxes: [{ bp: 1_000, base: amount, amount: tax }],
      openByBp: [part],
      timeTotal: amount + tax,
    },
  };
};

test('a stop that is taken back takes its time off the bill, and the clock runs on', async () => {
  const { orderId, stop, session_id } = await play();
  pass(70);
  await stop();
  const reverted = await cashier.post(`/v1/rental/sessions/${session_id}/stop-revert`, {
    client_event_id: randomUUID(),
  });
  expect(reverted.status).toBe(204);
  expect(await linesOf(orderId)).toEqual([]);
  // 70 and 50 minutes make two hours, 60_000. Had the stop left a gap, or the clock begun anew,
  // the bill would be lower.
  pass(50);
  await stop();
  expect(await linesOf(orderId)).toMatchObject([{ unit_price: 60_000 }]);
});

test('guests who had dinner between two games pay for none of it, and a wrong tap is taken back', async () => {
  const { orderId, stop, session_id } = await play();
  // body can bring an event id of its own, which the restore below needs to name the revert.
  const post = (path: string, body: object) =>
    cashier.post(`/v1/rental/sessions/${session_id}/${path}`, { client_event_id: randomUUID(), ...body });
  pass(60);
  await stop();
  const billed = await linesOf(orderId);
  pass(90);
  const client_event_id = randomUUID();
  // from_now leaves the 90 minutes of dinner unpaid, while a plain revert, as in the test before,
  // counts on as if nobody had stopped. The id is kept because stop-restore says by it which
  // revert was the wrong tap.
  expect((await post('stop-revert', { client_event_id, from_now: true })).status).toBe(204);
  pass(1);
  expect((await post('stop-restore', { reverted_by: client_event_id })).status).toBe(204);
  // The restored line needn't be the same row or belong to the same batch, so these three fields
  // are left out. Everything else must be as it was billed.
  const { id: _, batch_id: _batch, batch_sent_at: _sent, ...line } = billed[0]!;
  expect(await linesOf(orderId)).toMatchObject([line]);

  await post('stop-revert', { from_now: true });
  pass(60);
  await stop();
  // Two hours were played, 2 × 30_000. The 91 minutes between the first stop and the second revert
  // cost nothing.
  expect(await linesOf(orderId)).toMatchObject([{ unit_price: 60_000 }]);
});

test('a till with a wrong clock neither charges more nor pauses before the start', async () => {
  // The till's clock is an hour ahead for the start and for the sending alike, so the difference
  // can be taken off: the session begins now, and not in an hour.
  const { session_id, tell, stop, orderId } = await play({
    started_at_device: now() + 3_600,
    device_sent_at: now() + 3_600,
  });
  pass(30);
  // The pause claims to be two hours old, but the session began only 30 minutes ago, so it is
  // moved to the start. Those 30 minutes then count as paused, and only the hour after the resume
  // is charged: 30_000.
  await tell('pause', { device_time: now() - 7_200, device_sent_at: now() }, cashier.outbox);
  const { sessions } = await board();
  expect(sessions.find(({ id }) => id === session_id)).toMatchObject({
    status: 'paused',
    record: { startedAt: now() - 1_800, events: [{ type: 'paused', at: now() - 1_800 }] },
  });
  await tell('resume');
  pass(60);
  await stop();
  expect(await linesOf(orderId)).toMatchObject([{ unit_price: 30_000 }]);
});

// Each row gives what another till told in the meantime, the minute at which the late resume is
// heard, and the expected turns in minutes after the first pause. That pause ends by itself at 30,
// while the guests say that they went on at 5. Only the first row, where no other till told
// anything, takes the 5.
test.each<[string, { type?: string; device_id?: null; device_time?: number }, number, (string | number)[]]>([
  ['from then', {}, 40, ['paused', 0, 'resumed', 5]],
  ['from its end if somebody has moved them since', { type: 'move' }, 40, ['paused', 0, 'resumed', 30]],
  ['nothing in a later pause', { type: 'pause' }, 40, ['paused', 0, 'resumed', 30, 'paused', 40]],
  [
    'nothing in a later pause that is over, too',
    { type: 'pause' },
    80,
    ['paused', 0, 'resumed', 30, 'paused', 40, 'resumed', 70],
  ],
  [
    'from its end if both tills had paused them',
    { type: 'pause', device_id: null, device_time: 3 },
    40,
    ['paused', 0, 'resumed', 30, 'paused', 30, 'resumed', 30],
  ],
])('guests who went on before their pause ended by itself pay %s', async (_since, other, heard, turns) => {
  const { session_id, tell } = await play();
  pass(60);
  const paused = now();
  await tell('pause', { auto_resume_min: 30 });
  pass(40);
  // A default stands in for undefined only, so the null of the last row stays null. Without a
  // minute of its own, the other till's event lies at 40.
  const { type, device_time = 40, device_id = shop.device().deviceId } = other;
  const fields = { device_id, target_table_id: hall.tableIds[1], auto_resume_min: 30 };
  if (type) await tell(type, { ...fields, device_time: paused + device_time * 60 }, cashier.outbox);
  // No time passes where the resume is heard at 40. With 80, the second pause, which began at 40,
  // has ended by itself at 70 before the resume arrives.
  pass(heard - 40);
  await tell('resume', { device_time: paused + 5 * 60 }, cashier.outbox);
  const { events } = (await board()).sessions.find(({ id }) => id === session_id)!.record;
  const clock = events.filter(({ type }) => type === 'paused' || type === 'resumed');
  expect(clock.flatMap(({ type, at }) => [type, (at - paused) / 60])).toEqual(turns);
});

test('two tills that answer the same alarm give half an hour, and not one each', async () => {
  const { tell } = await play({ alarm_at: now() + 3_600 });
  // moves_end names the end that an answer means to move. The first extension moves it, so the
  // second one adds nothing, though it gets no error. The third names the new end and counts.
  const moves_end = now() + 3_600;
  pass(61);
  expect(await tell('extend', { minutes: 30, moves_end })).toBeUndefined();
  expect(await tell('extend', { minutes: 30, moves_end })).toBeUndefined();
  const ringsAt = async () => (await board()).sessions[0]!.alarm_at! - now();
  // The alarm rang a minute ago, and the half hour counts from the answer. Counted from the alarm,
  // only 29 minutes would be left.
  expect(await ringsAt()).toBe(30 * 60);
  expect(await tell('extend', { minutes: 30, moves_end: now() + 30 * 60 })).toBeUndefined();
  expect(await ringsAt()).toBe(60 * 60);
});

// The last column counts minutes from the first alarm, at 60. Time sold for it at minute 50 gives
// 30. An extension at 61 ends at 91, hence 31. Asking first moves the end to 64, and half an hour
// more makes 94, hence 34.
test.each<[string, string[], number | null]>([
  ['somebody has only asked', ['ask'], 30],
  ['they were to play on', ['ack'], 30],
  ['somebody has given it, too', ['extend'], 31],
  ['somebody has asked and given it, too', ['ask', 'extend'], 34],
  ['they play without an end since', ['alarm_clear'], null],
])(
  'time that was sold before an alarm counts once, though it is told later: %s',
  async (_, answers, rings) => {
    const { session_id, tell } = await play({ alarm_at: now() + 3_600 });
    const ringsAt = now() + 3_600;
    pass(50);
    // Keeps its own device_time: it was sold at minute 50, but the server hears of it at 66, after
    // the answers of minute 61.
    const sold = { minutes: 30, moves_end: ringsAt, device_time: now() };
    pass(11);
    for (const type of answers) {
      const moves_end = answers.length > 1 ? now() + 180 : ringsAt;
      expect(await tell(type, type === 'extend' ? { minutes: 30, moves_end } : {})).toBeUndefined();
    }
    pass(5);
    expect(await tell('extend', sold, cashier.outbox)).toBeUndefined();
    const added = shop.db.list(rentalEvents, { session_id, type: 'extended' });
    // Whichever of the two is heard first, one extension of 30 minutes is recorded, so the same
    // half hour never counts twice.
    expect(added.map(({ payload }) => payload['minutes'])).toEqual([30]);
    // A null for no alarm passes through && unchanged, so the late sale must not bring an alarm
    // back.
    expect((await board()).sessions[0]!.alarm_at).toBe(rings && ringsAt + rings * 60);
  },
);

test('time that is added again after it was cut counts, though it ends where the first began', async () => {
  const { tell } = await play({ alarm_at: now() + 3_600 });
  const moves_end = now() + 3_600;
  await tell('extend', { minutes: 60, moves_end });
  // The cut puts the end back to where it was, so moves_end is the same before and after it. The
  // first half hour after the cut still counts, and only its repeat is dropped: the end is 30
  // minutes later, not 60.
  await tell('shorten', { minutes: 60 });
  await tell('extend', { minutes: 30, moves_end });
  await tell('extend', { minutes: 30, moves_end });
  expect((await board()).sessions[0]!.alarm_at).toBe(moves_end + 30 * 60);
});

test('a cut that is taken back leaves the alarm answered: another till’s answer to it adds nothing', async () => {
  const { session_id, tell } = await play({ alarm_at: now() + 3_600 });
  const moves_end = now() + 3_600;
  await tell('extend', { minutes: 60, moves_end });
  await tell('shorten', { minutes: 60 });
  // The cut is stored as an alarm_set that carries minutes, and this is how the test finds its id
  // among the session's events.
  const { client_event_id } = shop.db
    .list(rentalEvents, { session_id, type: 'alarm_set' })
    .find(({ payload }) => payload['minutes'])!;
  // With the cut taken back, the hour from the first extension stands again. The alarm at
  // moves_end has thus had its answer, and the 30 minutes that follow must not be added.
  await tell('alarm_set', { alarm_at: moves_end + 3_600, undo_of: client_event_id });
  await tell('extend', { minutes: 30, moves_end });
  expect((await board()).sessions[0]!.alarm_at).toBe(moves_end + 3_600);
});

test('an extension that is taken back leaves the alarm as it was', async () => {
  const { session_id, tell } = await play({ alarm_at: now() + 3_600 });
  const due = now() + 3_600;
  const alarm = async () => (await board()).sessions.find(({ id }) => id === session_id)?.alarm_at;
  pass(10);
  // The alarm has not rung yet, so the half hour is added to the alarm and not to the present
  // minute: due + 1_800.
  await tell('extend', { minutes: 30 });
  expect(await alarm()).toBe(due + 1_800);
  const manager = await shop.staff('manager');
  // A cashier may add this time but not take it back. The refused attempt must leave the extension
  // in place, so that the manager still has one to undo.
  expect(await tell('extend_undo')).toBe('manager_override_required');
  expect(await tell('extend_undo', {}, manager)).toBeUndefined();
  expect(await alarm()).toBe(due);
});

test('a package that was added by mistake goes again, and the first one ends when it did', async () => {
  shop.db.update(rentalCategories, hall.category.id, { package_extend_mode: 'choose' });
  const { session_id, tell, stop, orderId } = await play({ mode: 'package', package_id: hall.twoHours.id });
  const end = now() + 7_200;
  const alarm = async () => (await board()).sessions.find(({ id }) => id === session_id)?.alarm_at;
  pass(10);
  await tell('extend', { minutes: 120, extend_as: 'package' });
  expect(await alarm()).toBe(end + 7_200);
  await tell('pause');
  pass(5);
  await tell('resume');
  await tell('extend_undo', {}, await shop.staff('manager'));
  // The second package's 7_200 seconds go, but the five minutes of pause stay: end + 300. Putting
  // back the alarm from before the extension would lose them.
  expect(await alarm()).toBe(end + 300);
  pass(60);
  await stop();
  // 50_000 is the price of one package of two hours; the one that was undone leaves nothing on the
  // bill.
  expect(await linesOf(orderId)).toMatchObject([{ unit_price: 50_000 }]);
});

test('takes off time that was added, but none that a package covers', async () => {
  const { tell } = await play({ mode: 'package', package_id: hall.twoHours.id });
  // The package covers 120 minutes and the alarm is set to 150, so 30 were added. Taking off 40
  // would end at 110, inside the package, and is refused even to a manager. Taking off 20 ends at
  // 130.
  await tell('alarm_set', { alarm_at: now() + 9_000 });
  pass(1);
  const manager = await shop.staff('manager');
  expect(await tell('shorten', { minutes: 20 })).toBe('manager_override_required');
  expect(await tell('shorten', { minutes: 40 }, manager)).toBe('rental_shorten_past_floor');
  expect(await tell('shorten', { minutes: 20 }, manager)).toBeUndefined();
});

test('takes off added time: as played by the cashier, but what was sold ahead by a manager', async () => {
  const { tell } = await play();
  await tell('extend', { minutes: 60, extend_as: 'hourly' });
  expect(await tell('shorten', { minutes: 30 })).toBeUndefined();
  // From here on, added time is charged when it is added. The first session's hour was only to be
  // paid as played, so the cashier could cut it; this one is already sold.
  shop.db.update(rentalCategories, hall.category.id, { added_time_charge: 'upfront' });
  const ahead = await play({ table_id: hall.tableIds[1] });
  await ahead.tell('extend', { minutes: 90, extend_as: 'hourly' });
  expect(await ahead.tell('shorten', { minutes: 30 })).toBe('manager_override_required');
});

test('moves to a free unit only, and the bill comes along', async () => {
  const one = await play();
  await play({ table_id: hall.tableIds[1] });
  // The refused move must leave the session where it was, so that it can still go to the third
  // unit. The bill takes over the new table_id with it.
  expect(await one.tell('move', { target_table_id: hall.tableIds[1] })).toBe('rental_session_state_changed');
  expect(await one.tell('move', { target_table_id: hall.tableIds[2] })).toBeUndefined();
  expect(shop.db.get(orders, one.orderId).table_id).toBe(hall.tableIds[2]);
});

test('a start that is taken back leaves no bill that nobody can close', async () => {
  const { tell, orderId } = await play();
  pass(1);
  expect(await tell('undo')).toBeUndefined();
  // The start had opened this bill, and no session would be left to close it with, so it is
  // voided, too. Five minutes after a start it is too late for that.
  expect(shop.db.get(orders, orderId).status).toBe('voided');
  const late = await play();
  pass(5);
  expect(await late.tell('undo')).toBe('undo_window_passed');
});

test.each(['pause', 'undo'])('time that was played can’t be talked away: %s', async (type) => {
  const { tell, orderId } = await play();
  pass(180);
  // 10_740 seconds are 179 minutes, so after three hours the till claims a pause or an undo one
  // minute after the start. Online this needs a manager. From the outbox it is accepted, and the
  // 179 minutes go into the audit.
  const earlier = { device_time: now() - 10_740 };
  expect(await tell(type, earlier)).toBe('manager_override_required');
  expect(await tell(type, earlier, cashier.outbox)).toBeUndefined();
  expect(shop.db.list(auditEvents, { order_id: orderId })).toMatchObject([
    { event_type: 'rental_told_late', details: { minutes: 179 } },
  ]);
});

test('an event changes the price by what the server makes of it, not by what it says', async () => {
  const upfront = { added_time_charge: 'upfront' as const };
  shop.db.update(rentalCategories, hall.category.id, upfront);
  const { tell, stop, orderId, session_id } = await play();
  await tell('alarm_set', { alarm_at: now() + 3_600 });
  await tell('extend', { minutes: 60, extend_as: 'hourly' });
  const sold = shop.db.first(rentalEvents, { session_id, type: 'extended' })!.client_event_id;
  pass(5);
  // An ask that carries undo_of is treated as taking back a sale, so the cashier can't drop the
  // sold hour under another name.
  expect(await tell('ask', { undo_of: sold })).toBe('manager_override_required');
  expect(await tell('alarm_set', { alarm_at: 'soon' })).toBe('invalid_request');
  // Both events are accepted, but trims, snapshot and add must have no effect. An hour played and
  // an hour sold ahead make 60_000; had the trim counted, the sold hour would be gone.
  await tell('alarm_set', { alarm_at: now() + 60, trims: [{ of: sold, minutes: 60 }] });
  await tell('still_playing', { snapshot: { windows: [] }, add: 'package' });
  pass(55);
  await stop();
  expect(await linesOf(orderId)).toMatchObject([{ unit_price: 60_000 }]);
});

test('terms that no till can have agreed on are left aside, or one session would stop them all', async () => {
  const { answer } = await play();
  const { terms, snapshot } = answer.body.session.record;
  const [window] = snapshot.windows;
  // No price can be worked out from these: terms are missing, a price is a word, or the minimum is
  // absurdly long. The start is kept all the same, with the server's own terms, so an hour costs
  // the usual 30_000.
  for (const wrong of [
    { terms: {}, snapshot },
    { terms, snapshot: { ...snapshot, windows: [{ ...window, pricePerHour: 'free' }] } },
    { terms, snapshot: { ...snapshot, rules: { ...snapshot.rules, minimumMinutes: 1e15 } } },
  ]) {
    const { answer, stop, orderId } = await play({ ...wrong, table_id: hall.tableIds[1] }, cashier.outbox);
    expect(answer.body.session.record).toMatchObject({ terms, snapshot: { windows: snapshot.windows } });
    pass(60);
    await stop();
    expect(await linesOf(orderId)).toMatchObject([{ unit_price: 30_000 }]);
  }
});

/** Another till has started on the first unit, too, and says so later. */
const playOffline = () => play({}, cashier.outbox);

test('a price that only the till knows stands, and the owner sees that it is lower', async () => {
  const { answer } = await play();
  const { terms, snapshot } = answer.body.session.record;
  const start = (pricePerHour: number, unit: number) => {
    // All windows get the same price, so the time of day doesn't matter. An hour at 1_000 is 1_100
    // with tax, against 33_000 by the server's terms. That start is kept as well, and only the
    // cheap one is noted.
    const windows = snapshot.windows.map((window: object) => ({ ...window, pricePerHour }));
    const told = { terms, snapshot: { ...snapshot, windows }, table_id: hall.tableIds[unit] };
    return play(told, cashier.outbox);
  };
  const [usual, cheap] = [await start(30_000, 1), await start(1_000, 2)];
  expect(shop.db.list(auditEvents, { order_id: usual.orderId })).toEqual([]);
  expect(shop.db.list(auditEvents, { order_id: cheap.orderId })).toMatchObject([
    { event_type: 'rental_price_differs', details: { declared: 1_100, worked_out: 33_000 } },
  ]);
});

test('one of two starts goes on only where it paused, or nobody could ever work out its price', async () => {
  const first = await play();
  const second = await playOffline();
  pass(30);
  // This start hasn't paused, so it has nothing to resume, and a second pause in a row is refused,
  // too. Pauses and resumes must alternate, because the played time is worked out from these
  // turns.
  expect(await second.tell('resume')).toBe('rental_session_state_changed');
  expect([await second.tell('pause'), await second.tell('pause')]).toEqual([
    undefined,
    'rental_session_state_changed',
  ]);
  // Pausing doesn't hide the conflict: the board shows it until a stop names the start that is to
  // be billed.
  expect((await board()).sessions.map(({ status }) => status)).toContain('conflicted');
  expect((await first.stop({ billed_start_id: first.session_id })).status).toBe(204);
  expect((await board()).sessions).toMatchObject([{ id: first.session_id, status: 'stopped' }]);
});

test('a start without a connection finds the bill where it is by now, or gets one of its own', async () => {
  const bill = async () =>
    (await cashier.post('/v1/orders', anOrder(shop.outlet.id))).body.order_id as string;
  // The till names the bill that it knew when it started, whatever has become of that bill since.
  const startLate = async (order_id: string, unit: number) =>
    (await play({ bill: { order_id }, table_id: hall.tableIds[unit] }, cashier.outbox)).orderId;
  const [joined, paid, target] = [await bill(), await bill(), await bill()];
  await cashier.post(`/v1/orders/${target}/absorb`, {
    client_event_id: randomUUID(),
    source_order_id: joined,
  });
  expect((await cashier.post(`/v1/orders/${paid}/close-and-pay`, aClose([aLine()]))).status).toBe(200);
  // The joined bill lives on in target, so the session goes there. A paid bill takes no more time,
  // so the other start gets a new open bill at its own unit.
  expect(await startLate(joined, 0)).toBe(target);
  const own = await startLate(paid, 1);
  expect(shop.db.get(orders, own)).toMatchObject({ status: 'open', table_id: hall.tableIds[1] });
  expect((await board()).sessions.map(({ order_id }) => order_id).sort()).toEqual([target, own].sort());
});

test('two tills that started without a connection: both are kept until somebody decides', async () => {
  const first = await play();
  // Online the second start is refused, and the answer brings the session that already runs there.
  // The same start from the outbox has already happened, so it is kept and marked as a conflict
  // with the first.
  expect((await play()).answer).toMatchObject({ status: 409, body: { session: { id: first.session_id } } });
  const { answer, orderId } = await playOffline();
  expect(answer.body.session).toMatchObject({ status: 'conflicted', conflict_of: first.session_id });
  // While two starts compete, a stop has to say which one is billed. Choosing the first takes the
  // second off the board and voids the bill that it had opened.
  expect((await first.stop()).body.error).toBe('rental_billed_start_required');
  expect((await first.stop({ billed_start_id: first.session_id })).status).toBe(204);
  expect((await board()).sessions.map(({ id }) => id)).toEqual([first.session_id]);
  expect(shop.db.get(orders, orderId).status).toBe('voided');
});

// Both ends are functions that run inside the test, because cashier is set only in beforeEach. The
// stop from the outbox needs no billed_start_id, unlike the online one in the test before.
test.each([
  [
    'have paid elsewhere',
    (id: string) =>
      cashier.outbox.post(`/v1/rental/sessions/${id}/stop`, { ...written(), stopped_at_device: now() }),
  ],
  [
    'had never played',
    (id: string) =>
      cashier.post(`/v1/rental/sessions/${id}/events`, { ...written(), type: 'undo', device_time: now() }),
  ],
])('of two starts the other goes on when those of the first %s', async (_what, end) => {
  const first = await play();
  const second = await playOffline();
  expect((await end(first.session_id)).status).toBe(204);
  // With one of the two gone there is nothing left to decide: the other loses its conflict_of and
  // runs like any session.
  const { sessions } = await board();
  expect(sessions.find(({ id }) => id === second.session_id)).toMatchObject({
    status: 'running',
    conflict_of: null,
  });
});

test('sells tickets at an open table, each on its player’s own bill', async () => {
  const { answer, orderId, post, stop } = await play({
    mode: 'open_table',
    ticket_package_id: hall.ticket.id,
    players: [{ label: 'Dewi' }],
  });
  // The answer lists the players that were named, so Dewi comes first. The table's first player
  // was not named and is on the session's own bill, orderId.
  const [dewi] = answer.body.players;
  expect(await linesOf(orderId)).toMatchObject([
    { name: 'Tiket 1 jam', unit_price: 20_000, tax_amount_fixed: 2_000 },
  ]);
  await post('tickets', {
    player: { id: dewi.player_id },
    package_id: hall.ticket.id,
    sold_at_device: now(),
  });
  expect(await linesOf(dewi.order_id)).toHaveLength(2);
  // An open table ends through close-open-table and not through stop, and not while a ticket is
  // unpaid. Neither refusal changes the session: Dewi's second ticket follows her first, 3_600 +
  // 3_600 seconds.
  expect((await stop()).body.error).toBe('open_table_close_required');
  expect((await post('close-open-table', { stopped_at_device: now() })).body.error).toBe('open_table_unpaid');
  const [session] = (await board()).sessions;
  expect(session?.players).toMatchObject([
    { ticket_end_at: now() + 3_600 },
    { ticket_end_at: now() + 7_200 },
  ]);
});

test('a player who has paid orders on a new bill: their time stays, also once it is over, and costs nothing more', async () => {
  shop.db.update(rentalCategories, hall.category.id, { ot_ticket_overtime: true });
  // Written a minute before the table is opened but sent long after. Its client_created_at is what
  // keeps it from bringing another player to the table.
  const earlier = { ...anOrder(shop.outlet.id), client_created_at: new Date().toISOString() };
  pass(1);
  const ticket = { ticket_package_id: hall.ticket.id, players: [{ label: 'Dewi' }] };
  const { answer, orderId, post } = await play({ mode: 'open_table', ...ticket });
  const [{ player_id: id, order_id: paid }] = answer.body.players;
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${paid}/close-and-pay`, bill);
  const [before] = (await board()).sessions;
  pass(90);
  const order = { table_id: hall.tableIds[0] };
  // Dewi's bill is already paid, so an order in her name opens a new one. Her entry on the board
  // points to it from now on, with the same ticket_end_at.
  const tea = await cashier.post('/v1/orders', { ...anOrder(shop.outlet.id), ...order, player: 'Dewi' });
  // Guests before them had it, and a till without a connection says so now.
  await cashier.outbox.post('/v1/orders', { ...earlier, ...order });
  await post('overtime', { player_id: id, billed_at_device: now() });
  const [{ players }] = (await board()).sessions as [RentalBoard['sessions'][number]];
  const [, { ticket_end_at }] = before!.players as [unknown, { ticket_end_at: number }];
  expect(players).toMatchObject([
    { label: 'Pemain 1', order_id: orderId },
    { id, order_id: tea.body.order_id, ticket_end_at },
  ]);
  // Minute 90 is past her ticket's 60 and overtime is switched on, yet the new bill holds nothing
  // but the tea.
  expect(await linesOf(tea.body.order_id)).toHaveLength(1);
  // It was for another table.
  const wrong = { client_event_id: randomUUID(), reason: 'Salah' };
  const manager = await shop.staff('manager');
  expect((await manager.post(`/v1/orders/${tea.body.order_id}/void`, wrong)).status).toBe(200);
});

test('tickets that were sold by mistake go again, and only they; not once they were paid or played', async () => {
  const { answer, session_id, orderId, post } = await play({
    mode: 'open_table',
    ticket_package_id: hall.ticket.id,
    players: [{ label: 'Dewi' }],
  });
  const [dewi] = answer.body.players;
  const before = await board();
  // Gives the event id of the sale, since tickets/undo finds by it what that sale had added.
  const sell = async (player: object) => {
    const sold = { client_event_id: randomUUID(), package_id: hall.ticket.id, sold_at_device: now() };
    await post('tickets', { ...sold, player });
    return sold.client_event_id;
  };
  // Each call has an event id of its own, so the second undo is no repeat of the first request. It
  // succeeds all the same, though there is nothing left to take back.
  const undo = (...sold_by: string[]) =>
    cashier.post(`/v1/rental/sessions/${session_id}/tickets/undo`, {
      client_event_id: randomUUID(),
      sold_by,
    });
  const sold = [await sell({ id: dewi.player_id }), await sell({ new: { label: 'Eko' } })];
  expect([(await undo(...sold)).status, (await undo(...sold)).status]).toEqual([204, 204]);
  const after = (await board()).sessions.find(({ id }) => id === session_id)!;
  const [first, second, eko] = after.players;
  expect([first, second]).toEqual(before.sessions[0]!.players);
  // Eko came with that sale, so the player and the bill go with it, but both stay as voided rows.
  // Dewi is back to one ticket and its old end.
  expect([eko!.status, shop.db.get(orders, eko!.order_id).status]).toEqual(['voided', 'voided']);
  expect(await linesOf(dewi.order_id)).toHaveLength(1);

  const late = await sell({ id: dewi.player_id });
  pass(3);
  expect((await undo(late)).body.error).toBe('undo_window_passed');
  const paid = await sell({ id: dewi.player_id });
  // Dewi has three tickets by now, as the one that was too late to undo has stayed: 3 × 20_000,
  // and 6_000 of tax.
  const lines = (await linesOf(dewi.order_id)).map(() => aLine({ unit_price_minor: 20_000 }));
  await cashier.post(`/v1/orders/${dewi.order_id}/close-and-pay`, aClose(lines, { tax_total: 6_000 }));
  expect((await undo(paid)).status).toBe(409);
  expect(await linesOf(orderId)).toHaveLength(1);
});

test('a player who has paid moves to another table with the time that is left, and their bill stays as it was', async () => {
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id, players: [{ label: 'Dewi' }] };
  const { answer, session_id } = await play(table);
  // The other table has to be open before she can join it. Without names it has just its first
  // player.
  const other = await play({ ...table, table_id: hall.tableIds[1], players: [] });
  const [{ player_id, order_id }] = answer.body.players;
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${order_id}/close-and-pay`, bill);
  const manager = await shop.staff('manager');
  const paid = shop.db.get(orders, order_id);
  const path = `/v1/rental/sessions/${session_id}/players/${player_id}/move`;
  const move = { client_event_id: randomUUID(), target: { table_id: hall.tableIds[1] } };
  expect((await manager.post(path, move)).status).toBe(204);
  const there = (await board()).sessions.find(({ id }) => id === other.session_id);
  expect(there?.players.find(({ id }) => id === player_id)?.ticket_end_at).toBe(now() + 3_600);
  // Only the time moves. The paid bill is compared as a whole row, so even its table must be the
  // old one.
  expect(shop.db.get(orders, order_id)).toEqual(paid);
});

test('a table is closed by a till that couldn’t know of a tea, and the next guests don’t pay it', async () => {
  const { orderId, session_id } = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, bill);
  const [table_id] = hall.tableIds;
  const { body: tea } = await cashier.post('/v1/orders', { ...anOrder(shop.outlet.id), table_id });
  const close = { ...written(), stopped_at_device: now() };
  const path = `/v1/rental/sessions/${session_id}/close-open-table`;
  // The outbox till closed the table without having heard of the tea, so the close is accepted,
  // although the bill is open. No session shows that bill any more, and left_bills has to.
  expect((await cashier.outbox.post(path, close)).status).toBe(204);
  expect((await board()).left_bills).toMatchObject([{ table_id, order_id: tea.order_id }]);
});

test('nor do they pay what a player had ordered who was taken off the table', async () => {
  const { orderId, session_id, post } = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, bill);
  const [table_id] = hall.tableIds;
  const [player] = (await board()).sessions[0]!.players;
  const order = { ...anOrder(shop.outlet.id), table_id, player: player!.id };
  const { body: tea } = await cashier.post('/v1/orders', order);
  const why = { client_event_id: randomUUID(), reason: 'test', reason_text: 'Tes' };
  const path = `/v1/rental/sessions/${session_id}/players/${player!.id}/void`;
  // Taking the player off doesn't void the tea, but it no longer holds the table back: it closes
  // even online, and the bill turns up in left_bills.
  expect((await (await shop.staff('manager')).post(path, why)).status).toBe(204);
  expect((await post('close-open-table', { stopped_at_device: now() })).status).toBe(204);
  expect((await board()).left_bills).toMatchObject([{ table_id, order_id: tea.order_id }]);
});

// The numbers are the minute at which the table is closed and the minutes that count as played. A
// ticket from the start ends at 60, so closing at 720 gives 60, and closing at 40 gives 40.
// Without a ticket there is no such end, and the 720 count.
test.each<[string, object, number, number]>([
  ['the ticket of the last one ran out', {}, 720, 60],
  ['somebody says so while a ticket runs', {}, 40, 40],
  ['somebody says so where one has no ticket', { ticket_package_id: undefined }, 720, 720],
])('a table whose players had paid ahead was played at until %s', async (_when, more, closed, played) => {
  const begun = now();
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id, ...more };
  const { orderId, session_id, post } = await play(table);
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  // in finds the key even though its value is undefined, so the row without a ticket skips the
  // payment for one.
  if (!('ticket_package_id' in more)) await cashier.post(`/v1/orders/${orderId}/close-and-pay`, bill);
  pass(closed);
  expect((await post('close-open-table', { stopped_at_device: now() })).status).toBe(204);
  expect(shop.db.get(rentalSessions, session_id).stopped_at).toBe(begun + played * 60);
  // Only now can somebody clean it for the next guests.
  expect((await board()).last_stops).toMatchObject([{ session_id, at: now() }]);
  // Nor has the cashier forgotten the drawer yet.
  expect(playsUntil(shop.db, shop.outlet.id, new Date().toISOString())).toBe(now());
});

test('whoever has only had a tea owes it again when others had paid it by mistake', async () => {
  await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  // No player is named, so the tea brings a second guest to the table, the one at players[1].
  const { body: tea } = await cashier.post('/v1/orders', {
    ...anOrder(shop.outlet.id),
    table_id: hall.tableIds[0],
  });
  await cashier.post(`/v1/orders/${tea.order_id}/close-and-pay`, aClose([aLine()]));
  const guest = async () => (await board()).sessions[0]!.players[1]!;
  expect((await guest()).left_at).not.toBeNull();
  // With opens_again the payment is voided, but what was ordered is owed again. The board is read
  // anew after this, because the guest has to be back with an open bill.
  const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
  expect((await (await shop.staff('manager')).post(`/v1/orders/${tea.order_id}/void`, wrong)).status).toBe(
    200,
  );
  const { left_at, order_id } = await guest();
  expect([left_at, shop.db.get(orders, order_id).status]).toEqual([null, 'open']);
});

test('time past a ticket is owed with that ticket when others had paid it by mistake, not with the tea since', async () => {
  shop.db.update(rentalCategories, hall.category.id, { ot_ticket_overtime: true });
  const { orderId, post } = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  const { id } = (await board()).sessions[0]!.players[0]!;
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, bill);
  // The ticket is already paid, so the tea gets another bill for the same player. Once that
  // payment is voided there are two debts, and each has its own entry in players.
  const order = { ...anOrder(shop.outlet.id), table_id: hall.tableIds[0], player: id };
  const { body: tea } = await cashier.post('/v1/orders', order);
  const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
  await (await shop.staff('manager')).post(`/v1/orders/${orderId}/void`, wrong);
  pass(90);
  const { players } = (await board()).sessions[0]!;
  for (const player of players) await post('overtime', { player_id: player.id, billed_at_device: now() });
  // Overtime was posted for both entries, so the server has to tell them apart: Waktu lewat joins
  // the ticket, and the tea's bill stays as it was.
  const owed = players.map(async ({ order_id }) => (await linesOf(order_id)).map(({ name }) => name));
  expect(await Promise.all(owed)).toEqual([['Tiket 1 jam', 'Waktu lewat'], ['Latte']]);
  expect(players[1]?.order_id).toBe(tea.order_id);
});

test('a ticket that a friend had paid apart by mistake is its player’s again, and nobody joins the table', async () => {
  const { orderId, post } = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  await cashier.post(`/v1/orders/${orderId}/lines`, { client_event_id: randomUUID(), lines: [aLine()] });
  const lines = (await linesOf(orderId)).filter(({ name }) => name === 'Tiket 1 jam');
  const taken = lines.map(({ id }) => ({ order_item_id: id, units: 0 }));
  // The friend's payment takes just the ticket off orderId, onto a bill with an id of its own. The
  // Latte stays behind, unpaid.
  const split = { parent_id: orderId, client_event_id: randomUUID(), lines: taken };
  const part = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000, split });
  const { body: paid } = await cashier.post(`/v1/orders/${randomUUID()}/close-and-pay`, part);
  const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
  await (await shop.staff('manager')).post(`/v1/orders/${paid.order_id}/void`, wrong);
  expect((await linesOf(orderId)).map(({ name }) => name).sort()).toEqual(['Latte', 'Tiket 1 jam']);
  // The ticket went back to the bill that it was split from. A single entry in players shows that
  // the debt did not become a new guest, and the table can't be closed until it is paid.
  expect((await board()).sessions[0]!.players.map(({ order_id }) => order_id)).toEqual([orderId]);
  expect((await post('close-open-table', { stopped_at_device: now() })).body.error).toBe('open_table_unpaid');
});

test('players whose bill others had paid by mistake still owe their ticket when they play on', async () => {
  const { orderId, session_id } = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id });
  // A minute past the only ticket. With the payment that follows, nobody at the table has time
  // left or owes anything.
  pass(61);
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${orderId}/close-and-pay`, bill);
  const wrong = { client_event_id: randomUUID(), reason: 'Salah meja', opens_again: true };
  await (await shop.staff('manager')).post(`/v1/orders/${orderId}/void`, wrong);
  // Their table was closed with that payment, and shows that somebody still has to pay.
  expect((await board()).left_bills).toMatchObject([{ table_id: hall.tableIds[0] }]);
  const goOn = { client_event_id: randomUUID() };
  expect((await cashier.post(`/v1/rental/sessions/${session_id}/stop-revert`, goOn)).status).toBe(204);
  const [session] = (await board()).sessions;
  expect(session).toMatchObject({ id: session_id, status: 'running' });
  // Playing on doesn't wipe out the debt: the ticket is on the bill that the player points to now.
  expect(await linesOf(session!.players[0]!.order_id)).toMatchObject([{ name: 'Tiket 1 jam' }]);
});

test('an order that goes to another table is asked for there, and whoever has paid for their time plays on', async () => {
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id, players: [{ label: 'Dewi' }] };
  const { answer } = await play(table);
  const [dewi] = answer.body.players;
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${dewi.order_id}/close-and-pay`, bill);
  const [table_id, elsewhere] = hall.tableIds;
  const order = async (more: object) => {
    const about = { ...anOrder(shop.outlet.id), table_id, ...more };
    return (await cashier.post('/v1/orders', about)).body.order_id as string;
  };
  // One tea is for Dewi, whose ticket is paid, and the other for nobody by name. Both get open
  // bills at this table, and the checks below rely on their order.
  const teas = [await order({ player: 'Dewi', customer_name: 'Dewi' }), await order({})];
  const bring = async (to: unknown) => {
    for (const id of teas)
      await cashier.patch(`/v1/orders/${id}/table`, { client_event_id: randomUUID(), table_id: to });
  };
  // The open bills of those who play, in the order of the players. The unpaid ticket of the first
  // player comes first. Dewi is listed only while her tea is here, because her ticket's bill is
  // closed.
  const bills = async () =>
    (await board()).sessions[0]!.players.filter(
      ({ status, order_id }) => status === 'playing' && shop.db.get(orders, order_id).status === 'open',
    ).map(({ order_id }) => order_id);
  const [first, ...asked] = await bills();
  expect(asked).toEqual(teas);
  await bring(elsewhere);
  expect(await bills()).toEqual([first]);
  // Without the tea Dewi's entry points to her paid bill again. She stays at the table, since her
  // ticket is still running.
  const there = (await board()).sessions[0]!.players.find(({ id }) => id === dewi.player_id)!;
  expect([there.status, there.order_id, there.ticket_end_at! > now()]).toEqual([
    'playing',
    dewi.order_id,
    true,
  ]);
  // It was for those who play after all.
  await bring(table_id);
  expect(await bills()).toEqual([first, ...teas]);
  const manager = await shop.staff('manager');
  const wrong = () => ({ client_event_id: randomUUID(), reason: 'Salah' });
  // Voiding the teas works like taking them to another table: Dewi falls back to her paid bill,
  // and the guest who had nothing but a tea no longer plays.
  for (const id of teas) await manager.post(`/v1/orders/${id}/void`, wrong());
  const playing = (await board()).sessions[0]!.players.filter(({ status }) => status === 'playing');
  expect(playing.map(({ order_id }) => order_id)).toEqual([first, dewi.order_id]);
});

test('a player who has paid can be taken off the table, and what was paid stays until somebody gives it back', async () => {
  const { answer, session_id } = await play({
    mode: 'open_table',
    ticket_package_id: hall.ticket.id,
    players: [{ label: 'Dewi' }],
  });
  const [{ player_id, order_id }] = answer.body.players;
  const bill = aClose([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await cashier.post(`/v1/orders/${order_id}/close-and-pay`, bill);
  const manager = await shop.staff('manager');
  const why = { client_event_id: randomUUID(), reason: 'wrong_entry', reason_text: 'Salah' };
  const path = `/v1/rental/sessions/${session_id}/players/${player_id}/void`;
  // Taking a player off and giving the money back are two steps. Here only the first is done, so
  // the bill must stay closed.
  expect((await manager.post(path, why)).status).toBe(204);
  expect((await board()).sessions[0]?.players.map(({ status }) => status)).toEqual(['playing', 'voided']);
  expect(shop.db.get(orders, order_id).status).toBe('closed');
});

test('a player who moves takes the own time along, not that of those who share the bill', async () => {
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id, players: [{ label: 'Dewi' }] };
  const { answer, orderId, session_id } = await play(table);
  const [dewi] = answer.body.players;
  // After the merge both tickets are on one bill, and the Latte joins them. The move then has to
  // pick out the one ticket that is Dewi's.
  const merge = { client_event_id: randomUUID(), source_order_id: dewi.order_id };
  await cashier.post(`/v1/orders/${orderId}/absorb`, merge);
  await cashier.post(`/v1/orders/${orderId}/lines`, { client_event_id: randomUUID(), lines: [aLine()] });

  const target = { table_id: hall.tableIds[1] };
  const path = `/v1/rental/sessions/${session_id}/players/${dewi.player_id}/move`;
  expect((await cashier.post(path, { client_event_id: randomUUID(), target })).status).toBe(204);
  const [session] = (await board()).sessions;
  const moved = session!.players.find(({ id }) => id === dewi.player_id)!;
  // She gets a new bill at the new unit, under her name and with her ticket alone. The first
  // player's ticket and the Latte stay where they were.
  expect(moved.order_id).not.toBe(orderId);
  expect(await linesOf(moved.order_id)).toMatchObject([{ name: 'Tiket 1 jam' }]);
  expect(shop.db.get(orders, moved.order_id)).toMatchObject({ ...target, customer_name: 'Dewi' });
  expect(await linesOf(orderId)).toMatchObject([{ name: 'Tiket 1 jam' }, { name: 'Latte' }]);
});

test('players of two tables are told apart when they meet, and so are those who come after them', async () => {
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id };
  const called = (...labels: string[]) => labels.map((label) => ({ label }));
  // The first player, Pemain 1, comes on top of those who are named. This table thus begins with
  // four players, and the other one with two.
  const left = await play({ ...table, players: called('Pemain 2', 'Pemain 3', 'Dewi') });
  const [table_id, elsewhere] = hall.tableIds;
  const other = await play({ ...table, table_id: elsewhere, players: called('Pemain 2') });
  const [second, , dewi] = left.answer.body.players;
  for (const { player_id } of [second, dewi]) {
    const move = { client_event_id: randomUUID(), target: { table_id: elsewhere } };
    await cashier.post(`/v1/rental/sessions/${left.session_id}/players/${player_id}/move`, move);
  }
  await cashier.post('/v1/orders', { ...anOrder(shop.outlet.id), table_id });
  await cashier.post('/v1/orders', { ...anOrder(shop.outlet.id), table_id });
  const { sessions } = await board();
  const namesAt = (id: string) =>
    sessions.find((session) => session.id === id)!.players.map(({ label }) => label);
  // There was a Pemain 2 at that table, so the one who arrives gets the old unit behind the name,
  // M1, while Dewi keeps hers as it is. Sorting makes the check independent of the order of the
  // players.
  expect(namesAt(other.session_id).sort()).toEqual(['Dewi', 'Pemain 1', 'Pemain 2', 'Pemain 2 (M1)']);
  // Two orders bring two new guests. They become 4 and 5, although 2 is free again, so the name of
  // somebody who moved away isn't given to a stranger.
  expect(namesAt(left.session_id)).toEqual(['Pemain 1', 'Pemain 3', 'Pemain 4', 'Pemain 5']);
  expect(shop.db.get(orders, second.order_id).customer_name).toBe('Pemain 2 (M1)');
});

test('a player at another table can still be let go with the ticket that they brought, and buys none after that', async () => {
  const table = { mode: 'open_table', ticket_package_id: hall.ticket.id };
  const first = await play({ ...table, players: [{ label: 'Dewi' }] });
  const [dewi] = first.answer.body.players;
  const next = await play({ ...table, table_id: hall.tableIds[1] });
  const manager = await shop.staff('manager');
  const away = { client_event_id: randomUUID(), target: { table_id: hall.tableIds[1] } };
  const at = `players/${dewi.player_id}`;
  await manager.post(`/v1/rental/sessions/${first.session_id}/${at}/move`, away);

  const why = { client_event_id: randomUUID(), reason: 'left_at_once', reason_text: 'Pulang' };
  // The ticket was sold in the first session, but the player belongs to the next one now. That one
  // has to be able to void the bill which came along.
  expect((await manager.post(`/v1/rental/sessions/${next.session_id}/${at}/void`, why)).status).toBe(204);
  expect(shop.db.get(orders, dewi.order_id).status).toBe('voided');
  const ticket = { package_id: hall.ticket.id, sold_at_device: now(), player: { id: dewi.player_id } };
  // A player who was taken off is no longer found there, so the sale fails with 404 and opens no
  // new bill.
  expect((await next.post('tickets', ticket)).status).toBe(404);
});

test('nobody plays on the bill of another outlet, nor ends what is played there', async () => {
  const elsewhere = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const theirs = (await shop.owner.post('/v1/orders', anOrder(elsewhere))).body.order_id;
  expect((await play({ bill: { order_id: theirs } })).answer.body.error).toBe('outlet_not_accessible');

  const { session_id } = await play();
  const neighbour = await shop.staff('cashier', { outlet_ids: [elsewhere] });
  const stop = { ...written(), session_id, stopped_at_device: now() };
  // The neighbour pays a bill of their own outlet, but the stop inside is for a session at this
  // one. That alone must refuse the whole payment.
  const payment = aClose([aLine()], { rental_stops: [stop] });
  const paid = await neighbour.post(`/v1/orders/${theirs}/close-and-pay`, payment);
  expect(paid.body.error).toBe('outlet_not_accessible');
});

test('refuses who may not run sessions, and units of another business', async () => {
  expect((await play({}, await shop.staff('kitchen'))).answer.body.error).toBe('capability_denied');
  const other = await server.business();
  // The unit is real, but it belongs to the other business, so for this cashier it doesn't exist:
  // 404.
  const { tableIds } = openHall(other);
  expect((await play({ table_id: tableIds[0] })).answer.status).toBe(404);
});

test('guests who had booked may come early, leave their unit, and come again', async () => {
  const [table_id] = hall.tableIds;
  const { body: booking } = await cashier.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    contact_name: 'Ratna',
    party_size: 2,
    reserved_for: new Date(Date.now() + 20 * 60_000).toISOString(),
    table_id,
  });
  const at = `/v1/reservations/${booking.id}`;
  // The times and the session id are made on each call, so the same booking can arrive twice with
  // two sessions.
  const arrive = () => {
    const times = { ...written(), started_at_device: now(), session_id: randomUUID() };
    return cashier.post(`${at}/arrive`, { ...times, mode: 'open', start_at: 'now' });
  };
  const leave = () => cashier.post(`${at}/unseat`, { client_event_id: randomUUID() });
  await cashier.post(`${at}/status`, { client_event_id: randomUUID(), status: 'seated' });
  expect((await board()).bookings).toMatchObject([{ seated: true, name: 'Ratna' }]);

  pass(20);
  expect((await arrive()).status).toBe(200);
  expect(await board()).toMatchObject({ bookings: [], sessions: [{ guest_name: 'Ratna' }] });
  expect((await leave()).status).toBeLessThan(300);
  // Leaving at once takes the session off the board and brings the booking back, no longer seated
  // but with one arrival counted. After 30 minutes of play this way back is closed.
  expect(await board()).toMatchObject({ bookings: [{ seated: false, arrivals: 1 }], sessions: [] });
  expect((await arrive()).status).toBe(200);
  pass(30);
  expect((await leave()).body).toMatchObject({ error: 'undo_window_passed' });
});

test.each([
  ['just came in', false],
  ['had booked', true],
])(
  'a till with a printer hears of the fries of guests who %s and were started at a phone',
  async (_, isBooked) => {
    const { db, outlet } = shop;
    const [table_id] = hall.tableIds;
    const package_id = hall.twoHours.id;
    const about = { kind: 'good', is_sellable: true, unit_price_minor: 20_000 } as const;
    const { id: item_id } = addItem(db, { ...about, name_localized: { 'id-ID': 'Kentang goreng' } });
    const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 20_000 });
    db.update(rentalPackages, package_id, { items: [{ item_variant_id, qty: 1 }] });
    db.update(outlets, outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
    // The same fields go into both ways of starting, the arrival and the walk-in, and both must
    // lead to the same print job for the cashier's device. The fries come with the package, so
    // nobody orders them apart.
    const byPhone = { mode: 'package', package_id, kitchen_needs_printer: true };
    if (isBooked) {
      const guests = { contact_name: 'Ratna', party_size: 2, table_id, rental_package_id: package_id };
      const reserved_for = new Date().toISOString();
      const wish = { ...guests, client_event_id: randomUUID(), outlet_id: outlet.id, reserved_for };
      const { body: booking } = await cashier.post('/v1/reservations', wish);
      const times = { ...written(), started_at_device: now(), session_id: randomUUID(), start_at: 'now' };
      await cashier.post(`/v1/reservations/${booking.id}/arrive`, { ...times, ...byPhone });
    } else {
      await play(byPhone);
    }
    const query = `outlet_id=${outlet.id}&device_id=${shop.device('cashier').deviceId}&prints=1`;
    const { jobs } = (await cashier.get(`/v1/kitchen/print/overdue?${query}`)).body;
    expect(jobs).toMatchObject([{ lines: [{ name: 'Kentang goreng' }] }]);
  },
);

test('a unit is cleaned after its guests where the rules say so, unless they play on or the next begin', async () => {
  const { db } = shop;
  db.update(rentalCategories, hall.category.id, { dirty_after_stop: 'always' });
  // Gives the places of the dirty units in tableIds. flatMap drops the empty array of a clean one,
  // so [0, 1] stands for M1 and M2.
  const dirty = () =>
    hall.tableIds.flatMap((id, at) => (db.get(floorTables, id).cleaning_status === 'dirty' ? at : []));
  const { session_id, tell, stop } = await play();
  pass(30);
  await tell('move', { target_table_id: hall.tableIds[1] });
  // The move leaves the first unit dirty, and the stop the second. Taking the stop back clears
  // only the second, where they play on; the first stays dirty until somebody starts there.
  expect(dirty()).toEqual([0]);
  await stop();
  expect(dirty()).toEqual([0, 1]);
  await cashier.post(`/v1/rental/sessions/${session_id}/stop-revert`, { client_event_id: randomUUID() });
  expect(dirty()).toEqual([0]);
  await play();
  expect(dirty()).toEqual([]);
});

test('nobody pays for tickets of a table that was started by mistake', async () => {
  const player = { label: 'Pemain 2' };
  const table = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id, players: [player] });
  // The first player has a bill without being named, so there are two. The undo has to void both,
  // not just the session's own.
  expect(shop.db.list(orders, { status: 'open' })).toHaveLength(2);
  expect(await table.tell('undo')).toBeUndefined();
  expect(shop.db.list(orders, { status: 'open' })).toEqual([]);
});

test('a unit is left by guests who move on as by those who stop there', async () => {
  const { tell, stop } = await play();
  const [from, to] = hall.tableIds;
  pass(20);
  await tell('move', { target_table_id: to });
  const left = async () => (await board()).last_stops.map(({ table_id, at }) => [table_id, at]);
  expect(await left()).toEqual([[from, now()]]);
  const movedAt = now();
  pass(20);
  await stop();
  // The latest comes first. M1 keeps the time at which the guests moved away, and not that of
  // their stop 20 minutes later.
  expect(await left()).toEqual([
    [to, now()],
    [from, movedAt],
  ]);
});
