/*
 * Checks that rental sessions reach the server rightly when the till sends them late, twice or
 * after someone else has acted on them. Each test gets a new shop with a furnished place whose
 * table is rented out, and the builders below make entry fields on one shared timeline that lies
 * in the past. Entries are queued with `write` and sent by the till's `drain`. The tests then look
 * at the till's lists and notices, and at the sessions, players, bills and cash on the server.
 */
import { randomUUID } from 'node:crypto';
import type { NewRentalEvent } from '@meradin/wire/rental/rentalSessions';
import { beforeEach, expect, test } from 'vitest';
import { orderItems, orders } from '../../../../server/src/bills/rows';
import { reservations } from '../../../../server/src/booking/rows';
import { rentalPackages, rentalUnits } from '../../../../server/src/rental/configRows';
import { rentOut } from '../../../../server/src/rental/hall.fixture';
import { rentalEvents, rentalPlayers, rentalSessions } from '../../../../server/src/rental/rows';
import { shiftSums } from '../../../../server/src/shift/shiftFigures';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { anEventBody, aStartBody } from '../bodies.fixture';
import type { EntryFields, OutboxEntryKind } from '../queue/entry';
import { openShop, type Shop } from '../shop.fixture';
import { furnish, type Place, sendTwice } from './place.fixture';

const server = await startTillServer();
let shop: Shop;
let place: Place;
let ticket: { id: string };
beforeEach(async () => {
  shop = await openShop(server);
  place = await furnish(shop);
  ({ ticket } = rentOut(place.db, place.outletId, [place.tableId]));
});

const now = Math.floor(Date.now() / 1000);
/**
 * The sessions begin an hour before the tests run. The other device times count from here: a pause
 * at +60, a ticket at +120, a stop at +1_800 seconds.
 */
const second = now - 3_600;

/**
 * Returns the event id, since the players of a start are named after it until the server has given
 * them ids.
 */
async function write<K extends OutboxEntryKind>(kind: K, fields: EntryFields[K]): Promise<string> {
  const clientEventId = randomUUID();
  const enqueuedAt = new Date().toISOString();
  await place.till.enqueue({ kind, clientEventId, enqueuedAt, ...fields } as never);
  return clientEventId;
}

type Start = EntryFields['rentalStart'];
type MoreOfStart = Partial<Omit<Start, 'body'>> & { body?: Partial<Start['body']> };
/**
 * `body` comes after `...more` and merges `more.body` into the full one. The other way round, a
 * test that sets just the mode would lose the times and the device.
 */
const aStart = (more: MoreOfStart = {}): Start => ({
  sessionId: randomUUID(),
  tableId: place.tableId,
  localOrderId: `tab-local-${randomUUID()}`,
  billMode: 'new',
  billClientEventId: randomUUID(),
  ...more,
  body: aStartBody({
    started_at_device: second,
    device_sent_at: now,
    device_id: place.deviceId,
    ...more.body,
  }),
});
const anEvent = (sessionId: string, type: NewRentalEvent['type'], more: object = {}) => {
  const at = { device_time: second + 60, device_sent_at: now };
  return { sessionId, body: anEventBody(type, { ...at, client_event_id: randomUUID(), ...more }) };
};
/**
 * Half an hour after the start by the device's clock. The device is left out unless a test wants
 * to see it named.
 */
const aStop = (sessionId: string, device_id?: string) => ({
  sessionId,
  body: {
    client_event_id: randomUUID(),
    device_id,
    stopped_at_device: second + 1_800,
    device_sent_at: now,
  },
});
/** Half an hour, for what the till has worked out. */
const paidTime = ({ sessionId, localOrderId }: Start): EntryFields['closeAndPay'] => {
  // The stop travels inside the payment as one of its `rental_stops`, so no `rentalStop` has to be
  // queued. It is also one of the places where the start looks to learn that its guests have
  // played.
  const { client_event_id, ...stop } = aStop(sessionId).body;
  const rental_stops = [{ client_event_id, session_id: sessionId, ...stop }];
  // 30_000 for the time and 3_000 tax.
  const due = { lines_gross_minor: 33_000, grand_total: 33_000 };
  const { body } = shop.aClose(localOrderId, 0);
  return {
    localOrderId,
    body: { ...body, ...due, payment: { method: 'cash', amount: 33_000 }, rental_stops },
  };
};
/**
 * `id` may be the server's id of a player or a local name such as `local:<event>:0`.
 */
const aTicket = (sessionId: string, id: string, localOrderId: string): EntryFields['rentalTicket'] => ({
  sessionId,
  player: { id },
  localOrderId,
  packageId: ticket.id,
  soldAtDevice: second + 120,
  deviceId: place.deviceId,
});

/** A session that runs on the server. */
async function running(more: MoreOfStart = {}): Promise<string> {
  const start = aStart(more);
  await write('rentalStart', start);
  await place.till.drain();
  // Checked here, so that a start that failed shows at once and not as a puzzling result in the
  // test that builds on it.
  expect(place.till.loadLists()).toEqual({ queue: [], quarantine: [] });
  return start.sessionId;
}
const sessionOf = (id: string) => place.db.get(rentalSessions, id);

const aReservation = (more: object = {}) =>
  place.db.insert(reservations, {
    outlet_id: place.outletId,
    table_id: place.tableId,
    reserved_for: new Date(second * 1000).toISOString(),
    contact_name: 'Ani',
    party_size: 2,
    status: 'booked',
    ...more,
  }).id;

// A row holds the kind, a function that makes the entry's fields and a count of what the write
// leaves on the server. They are functions because the table is built on loading, when `place` and
// `ticket` aren't set yet. Fields that need a session start one first, so the lost answer strikes
// the write under test and not its start.
test.each<[OutboxEntryKind, () => Promise<object>, () => unknown]>([
  ['rentalStart', async () => aStart(), () => place.db.list(rentalSessions).length],
  [
    'rentalEvent',
    async () => anEvent(await running(), 'pause'),
    () => place.db.list(rentalEvents, { type: 'paused' }).length,
  ],
  [
    'rentalStop',
    async () => aStop(await running()),
    () => place.db.list(rentalSessions, { status: 'stopped' }).length,
  ],
  [
    'rentalTicket',
    async () => {
      // An open table has a player from its start, whose id and bill the ticket must name.
      const id = await running({ body: { mode: 'open_table' } });
      const player = place.db.first(rentalPlayers, { session_id: id })!;
      return aTicket(id, player.id, player.order_id);
    },
    () => place.db.first(rentalPlayers, {})!.tickets.length,
  ],
  [
    'rentalOvertime',
    async () => {
      const id = await running({ body: { mode: 'open_table' } });
      const player = place.db.first(rentalPlayers, { session_id: id })!;
      const charged = { minutes: 15, net: 5_000, tax: 500 };
      const [playerId, localOrderId] = [player.id, player.order_id];
      // 900 seconds after the start fit the 15 minutes that are charged.
      return { sessionId: id, playerId, localOrderId, billedAt: second + 900, charged, line: null };
    },
    () => place.db.list(orderItems, { name: 'Waktu lewat' }).length,
  ],
  [
    'rentalOpenTableClose',
    async () => aStop(await running({ body: { mode: 'open_table' } })),
    () => place.db.list(rentalSessions, { status: 'stopped' }).length,
  ],
  [
    'bookingArrive',
    async () => ({
      ...aStart(),
      reservationId: aReservation(),
      startAt: 'now',
      body: { client_event_id: randomUUID(), mode: 'open', started_at_device: second },
    }),
    () => place.db.list(reservations, { status: 'seated' }).length,
  ],
  [
    'bookingUnseat',
    async () => ({
      reservationId: aReservation({ status: 'seated', arrived_session_id: await running() }),
    }),
    () => place.db.list(reservations, { arrived_session_id: null }).length,
  ],
])('%s: a lost answer does no harm', async (kind, fields, count) => {
  await sendTwice(server, place, kind, await fields());
  // Sent twice, but counted once: two would mean a second session, ticket or charge, and none that
  // the write was lost.
  expect(count()).toBe(1);
});

test('a whole session that was played offline arrives on one bill', async () => {
  const { till, db } = place;
  const start = aStart();
  const { sessionId, localOrderId } = start;
  await write('rentalStart', start);
  // The pause, the stop and the note still name things by local ids when they are queued. They
  // arrive only if the start goes first and its answer replaces the bill's id in those behind it.
  await write('rentalEvent', { ...anEvent(sessionId, 'pause'), localOrderId });
  await write('rentalStop', { ...aStop(sessionId), localOrderId });
  await write('addOrderNote', { orderId: localOrderId, body: 'Meja 7', actorUserId: '' });
  const { acked, idRewrites } = await till.drain();
  const { order_id, status } = sessionOf(sessionId);
  // The 4 are the start, the pause, the stop and the note.
  expect([acked, status]).toEqual([4, 'stopped']);
  const { order_number } = db.get(orders, order_id);
  expect(idRewrites).toEqual([{ localOrderId, orderId: order_id, orderNumber: order_number }]);
});

test('tickets find the players whom the start has named, also after a restart', async () => {
  const { db, billId } = place;
  // Budi gets a bill of his own that exists at the till alone, while the session itself is put on
  // a bill that the server has.
  const players = [{ label: 'Budi', localOrderId: `tab-local-${randomUUID()}` }];
  const body = { mode: 'open_table' as const, players: [{ label: 'Budi' }] };
  const start = aStart({ billMode: 'existing', localOrderId: billId, players, body });
  const event = await write('rentalStart', start);
  await place.till.drain();
  // The ids were learned in the drain before. The new till has nothing but the stored state to
  // know them from.
  place.till = await shop.startTill(place.till.power);

  const { sessionId } = start;
  // The event alone names the session's own player, here 'Pemain 1'. With `:0` it is Budi, the
  // first one named in the start. Nobody has `:1`, so that ticket finds no id and is set apart.
  await write('rentalTicket', aTicket(sessionId, `local:${event}`, billId));
  await write('rentalTicket', aTicket(sessionId, `local:${event}:0`, players[0]!.localOrderId));
  await write('rentalTicket', aTicket(sessionId, `local:${event}:1`, billId));
  await place.till.drain();
  const sold = db.list(rentalPlayers).map(({ label, tickets }) => [label, tickets.length]);
  expect(sold).toEqual([
    ['Pemain 1', 1],
    ['Budi', 1],
  ]);
  expect(place.till.loadLists()).toMatchObject({
    queue: [],
    quarantine: [{ lastError: `player local:${event}:1 not synced` }],
  });
});

test('what comes too late for a session is dropped with a notice', async () => {
  const { till, deviceId } = place;
  const sessionId = await running({ body: { mode: 'open_table' } });
  // The undo is made 3_000 seconds after the start, when the time for it has passed.
  await write('rentalEvent', anEvent(sessionId, 'undo', { device_time: second + 3_000 }));
  const player = place.db.first(rentalPlayers, {})!;
  await write('rentalTicket', aTicket(sessionId, player.id, player.order_id));
  // The ticket before it is accepted and its bill is still open, so the close is refused as
  // unpaid. The first drain therefore gives two notices, for the undo and for the close.
  await write('rentalOpenTableClose', aStop(sessionId));
  const { rentalStateChanged: refused = [] } = await till.drain();
  // With the player's bill closed, the same kind of close goes through. The pause queued after it
  // then meets a stopped session, and the notice names the device that stopped it.
  place.db.update(orders, player.order_id, { status: 'closed' });
  await write('rentalOpenTableClose', aStop(sessionId, deviceId));
  await write('rentalEvent', anEvent(sessionId, 'pause'));
  const { rentalStateChanged: late = [] } = await till.drain();
  expect([...refused, ...late]).toEqual([
    { sessionId, byDeviceId: null, reason: 'undo_window_passed' },
    { sessionId, byDeviceId: null, reason: 'open_table_unpaid' },
    { sessionId, byDeviceId: deviceId },
  ]);

  // But a ticket was paid for and played, for what the player was told.
  place.db.update(rentalPackages, ticket.id, { price: 90_000, archived_at: new Date().toISOString() });
  // On the server the package now costs 90_000 and is archived, and the session has been stopped.
  // The ticket is still taken, at the 20_000 and 60 minutes it was sold for.
  const sold = { ...aTicket(sessionId, player.id, player.order_id), price: 20_000, durationMin: 60 };
  await write('rentalTicket', sold);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(place.db.get(rentalPlayers, player.id).tickets.at(-1)).toMatchObject({ price: 20_000 });
});

test('guests who left after half an hour owe no more since another till saw their clock run on', async () => {
  const sessionId = await running();
  // The other till stops the session after the full hour, the guests' own till after 1_800
  // seconds. The earlier stop arrives last and must still win.
  const later = { ...aStop(sessionId).body, stopped_at_device: now };
  await place.till.apiFetch(`/v1/rental/sessions/${sessionId}/stop`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(later),
  });
  // The limits here and below lie some way off the exact 3_600 and 1_800 seconds, so small shifts
  // in the server's reckoning of device time don't fail the test.
  expect(sessionOf(sessionId).stopped_at).toBeGreaterThan(second + 3_000);
  await write('rentalStop', aStop(sessionId));
  await place.till.drain();
  const { stopped_at, order_id } = sessionOf(sessionId);
  expect(stopped_at).toBeLessThan(second + 1_900);
  // Cancelled lines remain in the table, so they are left out. One standing line means the guests
  // aren't charged for both lengths of play.
  const standing = place.db
    .list(orderItems, { order_id })
    .filter((line) => line.kitchen_state !== 'cancelled');
  expect(standing).toHaveLength(1);
});

test.each(['no_show', 'cancelled'] as const)(
  'who has played has come, though they were %s',
  async (status) => {
    const { db, outletId: outlet_id, tableId: table_id } = place;
    const about = {
      contact_name: 'Ratna',
      party_size: 2,
      reserved_for: new Date(second * 1000).toISOString(),
    };
    const { id: reservationId } = db.insert(reservations, { outlet_id, table_id, ...about, status });
    // An arrival names the reservation instead of a table, and carries no terms, so both are taken
    // out of an ordinary start.
    const { tableId: _table, body, ...start } = aStart();
    const { terms: _terms, ...arrived } = body;
    await write('bookingArrive', { ...start, reservationId, startAt: 'now', body: arrived });
    await place.till.drain();
    expect(place.till.loadLists()).toEqual({ queue: [], quarantine: [] });
    // Neither status keeps the guests out: the reservation becomes seated and points to the
    // session they played.
    expect(db.get(reservations, reservationId)).toMatchObject({
      status: 'seated',
      arrived_session_id: start.sessionId,
    });
  },
);

test('a start on a unit where others have played and left by then is set apart, unless these guests have paid', async () => {
  const { till, deviceId, db } = place;
  const first = await running();
  // These guests began at the same second as those in the starts below, so the later starts claim
  // time on the unit that is already taken.
  await write('rentalStop', aStop(first, deviceId));
  await till.drain();
  const paid = aStart();
  await write('rentalStart', paid);
  // Queued before the drain on purpose. The start looks for this payment in the queue and tells
  // the server that its guests have played, which is what sets it apart from the late one below.
  await write('closeAndPay', paidTime(paid));
  await till.drain();
  const { order_id } = sessionOf(paid.sessionId);
  expect([till.loadLists().quarantine, db.get(orders, order_id).status]).toEqual([[], 'closed']);

  // No payment or stop follows this start, just a pause, and a pause doesn't count as having
  // played.
  const late = aStart();
  await write('rentalStart', late);
  await write('rentalEvent', anEvent(late.sessionId, 'pause'));
  // The same start once more, after the till has forgotten that it was sent.
  await write('rentalStart', aStart({ sessionId: first }));
  // Acked is the repeated first start, since the server already has that session. Set apart are
  // the late start and its pause, which can't stand without it.
  expect(await till.drain()).toMatchObject({ acked: 1, quarantined: 2 });
  expect(till.loadLists().quarantine.map(({ lastError }) => lastError)).toEqual([
    // On a slow machine those who have paid are the last who played.
    expect.stringContaining('rental_session_state_changed'),
    `rental start ${late.sessionId} not synced`,
  ]);
});

/** At the other till, while the late one plays on by itself. */
const atOther: Record<string, (send: Send, session: string) => Promise<unknown>> = {
  'nothing happens': async () => {},
  'their clock was stopped later': (send, id) => send(`rental/sessions/${id}/stop`, stopAt(now)),
  'they have paid there, too': async (send, id) => {
    // Stopped and paid by card before this till's own payment arrives. The money taken here is no
    // reason to turn away the cash that the guests also paid at the late till.
    await send(`rental/sessions/${id}/stop`, stopAt(now));
    const { order_id } = sessionOf(id);
    const due = { subtotal: 30_000, tax_total: 3_000, grand_total: 33_000 };
    const payment = { method: 'edc_card', amount: 33_000 };
    await send(`orders/${order_id}/close-and-pay`, { ...shop.aClose(order_id, 0).body, ...due, payment });
  },
  'their play was given up': (send, id) =>
    send(`rental/sessions/${id}/void`, { reason_code: 'wrong_entry', reason: 'Salah meja' }),
  'play and bill were given up': async (send, id) => {
    const { order_id } = sessionOf(id);
    await send(`rental/sessions/${id}/void`, { reason_code: 'wrong_entry', reason: 'Salah meja' });
    // The bill is given up separately if giving up the play has left it open. Otherwise there is
    // nothing more to void.
    if (place.db.get(orders, order_id).status === 'open')
      await send(`orders/${order_id}/void`, { reason: 'Pergi' });
  },
  'they joined another bill': (send, id) =>
    send(`orders/${place.billId}/absorb`, { source_order_id: sessionOf(id).order_id }),
  'nobody can play there any more': async () => {
    // Takes away the units and changes the prices, so the server could no longer work out this
    // play from its present settings.
    for (const { id } of place.db.list(rentalUnits)) place.db.remove(rentalUnits, id);
    for (const { id } of place.db.list(rentalPackages))
      place.db.update(rentalPackages, id, { price: 99_000 });
  },
};
type Send = (path: string, body: object) => Promise<void>;
/**
 * Stops by the clock of the other till: with `now` that is a full hour of play, against the half
 * hour that the late till has charged.
 */
const stopAt = (second: number) => ({ stopped_at_device: second, device_sent_at: now });

test.each(Object.keys(atOther))(
  'played and paid without a connection, while %s: the money is booked',
  async (what) => {
    const { till, db } = place;
    const start = aStart();
    await write('rentalStart', start);
    await till.drain();
    // Goes to the server past the till under test, which therefore learns nothing of it and keeps
    // to its own view of the session.
    const owner = await shop.staff('owner');
    await atOther[what]!(async (path, body) => {
      // The body is spread last, so one that brings its own event id keeps it.
      const answer = await owner.post(`/v1/${path}`, { client_event_id: randomUUID(), ...body });
      expect(answer.status, `${path} ${JSON.stringify(answer.body)}`).toBeLessThan(300);
    }, start.sessionId);
    const shift = () => shiftSums(db, db.first(shifts, { closed_at: null })!).expected_cash;
    // Taken after the other till has acted, so that the difference at the end shows just what this
    // drain adds.
    const before = shift();
    // The pause may come too late for the session by now. It must not hold up the payment behind
    // it.
    await write('rentalEvent', anEvent(start.sessionId, 'pause'));
    await write('closeAndPay', paidTime(start));
    await till.drain();
    expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
    // Exactly one payment of 33_000 in cash: the money is neither lost nor booked twice, whatever
    // happened at the other till.
    expect(shift() - before).toBe(33_000);
  },
);

test('who has played and paid is booked while the next guests play on their unit, who play on', async () => {
  const { till, db } = place;
  // These guests begin 2_400 seconds after the shared start, 600 after the late ones have left.
  // Their plays don't overlap, but they reach the server in the wrong order.
  const next = aStart({ body: { started_at_device: second + 2_400 } });
  await write('rentalStart', next);
  await till.drain();
  const late = aStart();
  await write('rentalStart', late);
  // With the payment in the queue, the late start is sent as one whose guests have played, so it
  // is taken although the unit is in use.
  await write('closeAndPay', paidTime(late));
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(db.get(orders, sessionOf(late.sessionId).order_id).status).toBe('closed');
  // The late session is stopped by its own payment, and the stop doesn't touch the one that runs
  // on the same unit.
  expect([late, next].map(({ sessionId }) => sessionOf(sessionId).status)).toEqual(['stopped', 'running']);
});
