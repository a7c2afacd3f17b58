/*
 * Plays through how rented time ends up on a bill, with the till's own code working against a test
 * server. Each test starts from a newly opened shop with two rented units. `pass` moves the clock,
 * `cutConnection` and `mend` take the connection away and bring it back, and `arrived` sends what
 * waits and then reads board and bills anew. Several tests therefore compare twice: what the till
 * reckons while cut off, and what the server holds once everything got through. An hour on a unit
 * costs 30,000 here, from which the expected prices follow.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../../server/src/bills/rows';
import { rentalCategories, rentalOutlets } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalSessions } from '../../../server/src/rental/rows';
import { shifts } from '../../../server/src/shift/shiftRows';
import { floorTables } from '../../../server/src/tables/tables';
import { aLine } from '../../../server/src/testing/bills';
import { fetchActiveTabs, findActiveTab, refreshActiveTabs } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { postRentalStop } from '../../api/rental/rentalSessions';
import { newClientEventId } from '../../api/write/clientEventId';
import { rentedTimeOf } from '../../bills/rentedTime';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { isLive } from '../session/reading';
import { findRentalSession, getRentalView, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { sendRentalEvent, startRental } from '../session/rentalWrites';
import { leftAtGuesses } from './leftAt';
import { playingOnBill } from './playing';
import {
  billStart,
  confirmLongPlay,
  doubleStartOn,
  longStopSession,
  meanToStop,
  stopPlaying,
  stopSessions,
  stopsUnasked,
} from './stopPlaying';
import { tellOfRentals } from './tellOfRentals';

const server = await startTillServer();
let opened: Awaited<ReturnType<typeof openShop>>;
let outletId: string;
let units: string[];
/**
 * Does nothing until a test cuts the connection, so that the clean-up can call it after every
 * test.
 */
let mend = () => {};
// The order counts: the units need their outlet, `rentOut` needs the ids of the units, and the
// till reads config and board once those rows exist.
beforeEach(async () => {
  opened = await openShop(server);
  await signInWith(opened.person, '1234');
  const { db, outlet } = opened.shop;
  outletId = outlet.id;
  units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outletId, code, cleaning_status: 'clean' }).id,
  );
  rentOut(db, outletId, units);
  await reloadRentalConfig();
  await refreshRentalBoard(outletId);
});
// Runs after a failed test too, so neither a moved clock nor a cut connection reaches the next
// one.
afterEach(() => {
  vi.useRealTimers();
  mend();
  mend = () => {};
});

/**
 * Open play without a package. Without an order id the session gets a bill of its own; with one it
 * joins that bill.
 */
const start = (tableId: string, existingOrderId: string | null = null) =>
  startRental({
    outletId,
    tableId,
    existingOrderId,
    mode: 'open',
    packageId: null,
    nowSec: rentalNow(outletId),
  });
/**
 * Sending comes first: board and bills read before that would lack what the till had still to
 * tell.
 */
const arrived = async () => {
  await drain({ sendWhileOffline: true });
  await Promise.all([refreshRentalBoard(outletId), fetchActiveTabs(outletId)]);
};
/**
 * Fakes the date alone, so real timers and requests go on working. `Date.now()` is read before the
 * new clock is set, so calls add up: `pass(60)` and then `pass(720)` make 13 hours. In between,
 * the faked clock stands still.
 */
const pass = (minutes: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 });

/** Two units at the expense of one bill. */
async function two() {
  // The order id is read from the server's row, which exists only after the first start has
  // arrived. The second start then names that order.
  const one = await start(units[0]!);
  await arrived();
  const { db } = opened.shop;
  const orderId = db.get(rentalSessions, one.sessionId).order_id;
  const other = await start(units[1]!, orderId);
  await arrived();
  return { orderId, one: one.sessionId, other: other.sessionId, db };
}
/**
 * Takes the till's lines and the server's rows alike, whichever of the two price fields they
 * carry, so that one list of prices can be held against both. A bill that isn't found gives
 * undefined and fails the comparison.
 */
const pricesOf = (lines: readonly { unit_price?: number; unit_price_minor?: number }[] | undefined) =>
  lines?.map((line) => line.unit_price ?? line.unit_price_minor);

test('a payment ends all that is played on its bill, each once, also when another till was faster', async () => {
  const { orderId, other, db } = await two();
  pass(60);
  expect(playingOnBill(orderId).lines.map(({ price }) => price)).toEqual([30_000, 30_000]);
  // This till hasn't heard of it yet.
  const at = rentalNow(outletId);
  // Posted directly and not through the till's own writes, as if from another device.
  const stop = { client_event_id: newClientEventId(), stopped_at_device: at, device_sent_at: at };
  await postRentalStop(other, stop);
  // Reads the bills but not the board: the bill may have the other unit's time already while the
  // board still shows it playing.
  await refreshActiveTabs(outletId);
  // Cut off, the till has to work out by itself that one of the two units is still to be billed.
  mend = cutConnection(server);
  await stopPlaying(orderId);
  expect(pricesOf(findActiveTab(orderId)?.lines)).toEqual([30_000, 30_000]);
  mend();
  await arrived();
  expect(playingOnBill(orderId).sessions).toEqual([]);
  // The server must not have added a second line for the unit that was stopped twice.
  expect(pricesOf(db.list(orderItems, { order_id: orderId }))).toEqual([30_000, 30_000]);
});

test('a bill owes the time that ended at closing, before anybody has put it there', async () => {
  const { sessionId } = await start(units[0]!);
  await arrived();
  const { db } = opened.shop;
  const { order_id, started_at } = db.get(rentalSessions, sessionId);
  // Written straight into the server's table: play ended after 3,600 seconds, and no line was made
  // for it.
  db.update(rentalSessions, sessionId, {
    status: 'stopped',
    stopped_at: started_at + 3_600,
    unbilled: true,
  });
  // Ten hours on, the price must still be that of the one hour played, 30,000. `units` is empty
  // because nobody plays any more.
  pass(600);
  await refreshRentalBoard(outletId);
  tellOfRentals();
  expect(rentedTimeOf(findActiveTab(order_id)!)).toMatchObject({ units: '', lines: [{ price: 30_000 }] });
});

test('without a connection the bill has the time and its discount at once, and the server then the same', async () => {
  const { orderId, one, db } = await two();
  mend = cutConnection(server);
  await sendRentalEvent(one, {
    type: 'discount_hold',
    kind: 'percent',
    value: 10,
    device_time: rentalNow(outletId),
  });
  pass(120);
  await stopPlaying(orderId);
  // Two hours cost 60,000 per unit. The ten percent held on the first takes off 6,000 and stands
  // right behind its time; the second unit pays in full.
  const prices = [60_000, -6_000, 60_000];
  expect(pricesOf(findActiveTab(orderId)?.lines)).toEqual(prices);
  mend();
  await arrived();
  expect(pricesOf(db.list(orderItems, { order_id: orderId }))).toEqual(prices);
  // Ending the play is not yet a payment, so the order stays open.
  expect(db.get(orders, orderId).status).toBe('open');
});

test('guests who left unseen pay until they had left, also where somebody says so without a connection', async () => {
  const { orderId, one, db } = await two();
  // Taken before the clock moves: the guests left after one hour, and somebody notices after five.
  // Only the first hour may be billed, 30,000. The other unit isn't stopped and adds no line.
  const leftAt = rentalNow(outletId) + 3_600;
  pass(300);
  mend = cutConnection(server);
  await stopSessions([findRentalSession(one)!.session], leftAt);
  expect(pricesOf(findActiveTab(orderId)?.lines)).toEqual([30_000]);
  // It doesn't get through.
  await drain({ sendWhileOffline: true });
  // The stop waits another half hour in the till. That delay must not lengthen the play once the
  // server hears of it.
  pass(30);
  mend();
  await arrived();
  expect(pricesOf(db.list(orderItems, { order_id: orderId }))).toEqual([30_000]);
  const { started_at, stopped_at } = db.get(rentalSessions, one);
  // Rounded to minutes, because `leftAt` was reckoned a moment after the start.
  expect(Math.round((stopped_at! - started_at) / 60)).toBe(60);
});

test('food counts once towards the minimum of all units on a bill, and no discount is asked for again', async () => {
  const { db } = opened.shop;
  // Each session has to reach 100,000, counted before discounts.
  const minimum = { min_spend_amount: 100_000, min_spend_basis: 'session', min_spend_nett: false } as const;
  db.update(rentalCategories, db.first(rentalCategories, {})!.id, minimum);
  await reloadRentalConfig();
  const { sessionId } = await start(units[0]!);
  const tenth = {
    type: 'discount_hold',
    kind: 'percent',
    value: 10,
    device_time: rentalNow(outletId),
  } as const;
  await sendRentalEvent(sessionId, tenth);
  await arrived();
  const { order_id: orderId } = db.first(rentalSessions, { table_id: units[0]! })!;
  const lines = [aLine({ open_name: 'Mi', unit_price_minor: 40_000 })];
  // The food is ordered past this till, so it has to arrive before the connection is cut.
  await opened.shop.owner.post(`/v1/orders/${orderId}/lines`, { client_event_id: newClientEventId(), lines });
  await arrived();
  mend = cutConnection(server);
  pass(60);
  await stopPlaying(orderId);
  await start(units[1]!, orderId);
  // What is on its way while the clock jumps would look like an hour late.
  await drain();
  pass(60);
  await stopPlaying(orderId);
  // Food of 40,000 and time of 30,000 leave 30,000 to the first minimum; the discount of 3,000
  // doesn't raise that. The food is then used up: the second unit has its time of 30,000 alone and
  // owes 70,000. It has no discount line, as the discount was held on the first session.
  const wanted = [40_000, 30_000, -3_000, 30_000, 30_000, 70_000];
  expect(pricesOf(findActiveTab(orderId)?.lines)).toEqual(wanted);
  mend();
  await arrived();
  // Cancelled lines may remain among the server's rows, and these can come in another order. Both
  // lists are sorted the same way, as text, which is enough to compare them. `wanted` is sorted in
  // place, so this has to follow the ordered comparison above.
  const standing = db
    .list(orderItems, { order_id: orderId })
    .filter((line) => line.kitchen_state !== 'cancelled');
  expect(pricesOf(standing)?.sort()).toEqual(wanted.sort());
});

test('nobody who shares a bill stops with a payment unasked, also once the others have stopped', async () => {
  const alone = await start(units[0]!);
  await arrived();
  const { db } = opened.shop;
  const orderId = db.get(rentalSessions, alone.sessionId).order_id;
  // With a single unit on the bill the button itself says who stops, so nobody is left to ask
  // about.
  expect(stopsUnasked(orderId)).toEqual([]);

  const other = await start(units[1]!, orderId);
  await arrived();
  const { sessions } = getRentalView(outletId);
  const one = sessions.find(({ id }) => id === alone.sessionId)!;
  const asked = () => stopsUnasked(orderId).map(({ id }) => id);
  expect(new Set(asked())).toEqual(new Set([alone.sessionId, other.sessionId]));
  meanToStop(sessions.find(({ id }) => id === other.sessionId)!);
  // They have chosen anew.
  meanToStop(one);
  // The second choice has replaced the first, so the other unit is unasked again.
  expect(asked()).toEqual([other.sessionId]);
  // One session is left, yet the bill still counts as shared by two units. Otherwise the remaining
  // guests would be stopped by a payment that wasn't meant for them.
  await stopSessions([one]);
  expect(asked()).toEqual([other.sessionId]);
  // A minute is longer than the 15 seconds for which an answer counts.
  pass(1);
  expect(asked()).toEqual([other.sessionId]);
});

test('asks before it bills half a day to guests who may have left', async () => {
  const { orderId, one, other } = await two();
  pass(60);
  expect(longStopSession(orderId)).toBeUndefined();
  // Thirteen hours in total by now. Both have played too long, and they are asked about one after
  // the other.
  pass(12 * 60);
  expect(longStopSession(orderId)?.id).toBe(one);
  // The answer holds because the clock stands still here; after 15 seconds the first would be
  // asked about again.
  confirmLongPlay(one);
  expect(longStopSession(orderId)?.id).toBe(other);
});

test('of a unit that two tills have started only the start that the cashier chose is billed', async () => {
  const { sessionId } = await start(units[0]!);
  await arrived();
  const { db, owner } = opened.shop;
  const { order_id } = db.get(rentalSessions, sessionId);
  const at = rentalNow(outletId);
  const other = newClientEventId();
  // Another till starts on the same unit at the same moment and opens a bill of its own, so that
  // two live sessions stand on one table.
  await owner.outbox.post('/v1/rental/sessions', {
    client_event_id: newClientEventId(),
    device_sent_at: at,
    started_at_device: at,
    session_id: other,
    table_id: units[0],
    mode: 'open',
    terms: {},
    bill: { new: { client_event_id: newClientEventId() } },
  });
  await refreshRentalBoard(outletId);
  expect(doubleStartOn(order_id)?.id).toBe(sessionId);
  billStart(sessionId);
  expect(doubleStartOn(order_id)).toBeUndefined();
  await stopPlaying(order_id);
  // Also before the server knows, nobody plays there.
  expect(getRentalView(outletId).byTable.get(units[0]!)?.filter(isLive)).toEqual([]);
  await arrived();
  // The chosen start is stopped and billed; the server voids the one that the cashier didn't
  // choose.
  expect([sessionId, other].map((id) => db.get(rentalSessions, id).status)).toEqual(['stopped', 'voided']);
});

// Hours are counted from the start at 14:00: midnight is 10 and half past midnight 10.5. Where
// both are known, the closing of the shift wins over the opening hours.
test.each([
  ['the outlet closes at midnight', 0, null, 10],
  ['somebody closed the shift at half past midnight', null, 10.5, 10.5],
  ['the shift was closed after hours', 0, 10.5, 10.5],
])(
  'guests whom nobody stopped most likely played until closing, power cut or not: %s',
  async (_, close_min, closed, expected) => {
    const startedAt = Date.parse('2026-07-15T14:00:00+07:00');
    vi.useFakeTimers({ toFake: ['Date'], now: startedAt });
    const { db } = opened.shop;
    // Minutes of the day, the same for all seven weekdays: open from 10:00, closed at `close_min`.
    // Null leaves the outlet without hours.
    const hours = [1, 2, 3, 4, 5, 6, 7].flatMap((weekday) =>
      close_min === null ? [] : { weekday, open_min: 600, close_min, closed: false },
    );
    db.update(rentalOutlets, outletId, { hours, hours_set_at: new Date().toISOString() });
    await reloadRentalConfig();
    const { one, other } = await two();
    // Both units are paused after half an hour. The guess must still be closing time, not the
    // moment of the pause.
    pass(30);
    const device_time = rentalNow(outletId);
    for (const id of [one, other]) await sendRentalEvent(id, { type: 'pause', device_time });
    await arrived();
    if (closed !== null) {
      // The outlet's id merely fills the columns for device and users.
      db.insert(shifts, {
        outlet_id: outletId,
        device_id: outletId,
        cashier_user_id: outletId,
        closed_by_user_id: outletId,
        opening_float: 0,
        cash_count_skipped: false,
        is_end_of_day: true,
        opened_at: new Date(startedAt).toISOString(),
        closed_at: new Date(startedAt + closed * 3_600_000).toISOString(),
      });
    }
    // Now it is 08:30 the next morning, 18.5 hours after the start: past each of the closing times
    // and before the next opening.
    pass(18 * 60);
    await refreshRentalBoard(outletId);
    const { session } = findRentalSession(one)!;
    const guesses = leftAtGuesses(session, rentalNow(outletId));
    // The likeliest guess comes first; the start itself, with nothing played, remains as the last.
    expect(guesses.map(({ by, at }) => [by, (at - session.record.startedAt) / 3_600])).toEqual([
      ['closing', expected],
      ['start', 0],
    ]);
  },
);
