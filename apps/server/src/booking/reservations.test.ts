/*
 * Drives the reservation, waitlist, order and table routes through a real test server, and reads
 * rows straight from the database where an answer wouldn't show them. Most of it follows guests
 * from a promised table to a seat, then to a bill, until paying or leaving ends their stay. The
 * helpers share the current shop, till and table six, which are made anew before each test, so a
 * helper may be called only from within a test. Hours are counted from the real clock at the
 * moment a helper runs.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { orders, payments } from '../bills/rows.ts';
import type { TimedCall } from '../core/timer.ts';
import { floorTables } from '../tables/tables.ts';
import { aLine, anOrder, figuresOf, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { endForgottenSeats } from './endForgottenSeats.ts';
import { reservations, waitlistEntries } from './rows.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Client;
let six: string;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// A new business for each test keeps tables, bills and guests of one test out of the next. The
// order counts: the till and the table both need the shop that was just made.
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
  six = aTable('6');
});

/**
 * Puts the table into the store directly and returns its id. It belongs to the outlet of the
 * current shop, so ids from an earlier test are of no use here.
 */
const aTable = (code: string) =>
  shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' }).id;
/**
 * Minutes from now as an ISO string in UTC; a negative number gives a past hour, so -90 is an hour
 * and a half ago.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
/**
 * Books table six an hour from now unless told otherwise: what is passed in comes last and wins
 * over the defaults. Each call has its own event id, so two calls are two bookings and not one
 * sent twice. The blanks around the name are there to show that the route trims it.
 */
const reserve = (more: object = {}) =>
  till.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    contact_name: ' Bu Rina ',
    party_size: 4,
    reserved_for: inMinutes(60),
    table_id: six,
    ...more,
  });
/**
 * Seats a reservation, at table six by default. That default is read when the helper is called, so
 * it is the table of the running test.
 */
const seat = (id: string, table = six) =>
  till.post(`/v1/reservations/${id}/status`, {
    client_event_id: randomUUID(),
    status: 'seated',
    seated_table_id: table,
  });

test('a table is promised once for the same hours, and the second till reads whose it is', async () => {
  expect((await reserve()).body).toMatchObject({ contact_name: 'Bu Rina', status: 'booked' });
  // The first party comes in 60 minutes and this one in 120, so their stays overlap at table six
  // and the refusal names the holder.
  const second = await reserve({ contact_name: 'Pak Joko', reserved_for: inMinutes(120) });
  expect(second).toMatchObject({
    status: 422,
    body: { error: 'table_reserved', holder: { contact_name: 'Bu Rina' } },
  });
  // Saying outright that the table is shared lets the same hour through that was refused just
  // before.
  const insisted = await reserve({ reserved_for: inMinutes(120), shares_table: true });
  expect(insisted.body).toMatchObject({ status: 'booked', table_id: six });
  const path = `/v1/reservations/${insisted.body.id}`;
  // A new party size moves neither table nor hours, so the clash isn't looked for again and the
  // change passes without repeating that the table is shared.
  expect((await till.patch(path, { party_size: 3 })).body).toMatchObject({ table_id: six, party_size: 3 });
  // After 250 minutes both earlier parties have left: the later of them came at 120, so its stay
  // may last 130 minutes at most for this to pass.
  expect((await reserve({ reserved_for: inMinutes(250) })).status).toBe(200);
  expect((await reserve({ reserved_for: inMinutes(-90), table_id: null })).body.error).toBe(
    'reservation_time_passed',
  );
  // With 120 minutes from 23:00 the stay would end in the year 10000. The answer must still be the
  // plain refusal of a date more than five years ahead.
  const far = { reserved_for: '9999-12-31T23:00:00.000Z', table_id: null, hold_minutes: 120 };
  expect((await reserve(far)).body.error).toBe('booking_too_far');
  // An empty party gets 400 and not 422.
  expect((await reserve({ party_size: 0, table_id: null })).status).toBe(400);
});

test('guests who come after all get their table back, unless others have it by now', async () => {
  const { id } = (await reserve()).body;
  const turn = async (status: string) =>
    (await till.post(`/v1/reservations/${id}/status`, { client_event_id: randomUUID(), status })).body;
  // They are seated at another table than the one promised. Turned back to booked, they lose the
  // seat and its time, while the promise of table six stands.
  await seat(id, aTable('2'));
  expect(await turn('booked')).toMatchObject({ table_id: six, seated_table_id: null, seated_at: null });
  await turn('cancelled');
  // The cancelled booking no longer holds table six, so Joni gets it for the same hour. When the
  // first party is booked again it comes back without a table, and the answer names who has it
  // now.
  await reserve({ contact_name: 'Joni' });
  expect(await turn('booked')).toMatchObject({
    status: 'booked',
    table_id: null,
    table_holder: { contact_name: 'Joni' },
  });
});

test('guests who came keep their place until they have paid, also when others sat there before', async () => {
  const { id } = (await reserve({ reserved_for: inMinutes(5) })).body;
  const open = async (customer_name: string) =>
    (
      await till.post(
        '/v1/orders',
        anOrder(shop.outlet.id, { table_id: six, customer_name, lines: [aLine()] }),
      )
    ).body.order_id;
  // Both bills are opened at table six before the guests are seated. Only one of them bears the
  // name of the reservation, and that is what tells them apart later.
  const [theirs, others] = [await open('Bu Rina'), await open('Tono')];
  await seat(id);
  // A queue tells who came, and nothing about money.
  const later = { client_event_id: randomUUID(), status: 'completed', queued: true };
  // The cast reaches the client that sends as a queue does. Through it the status "completed" is
  // refused, even though the change is marked as queued.
  const outbox = (till as Awaited<ReturnType<typeof openTill>>).outbox;
  expect((await outbox.post(`/v1/reservations/${id}/status`, later)).status).toBe(422);
  // The same again, since the answer got lost.
  expect((await seat(id)).status).toBe(200);
  const pay = (order: string) =>
    till.post(`/v1/orders/${order}/close-and-pay`, {
      client_event_id: randomUUID(),
      ...figuresOf([aLine()]),
      payment: { method: 'cash', amount: 28_000 },
    });
  // Reads the row afresh at each call, since the requests in between change it.
  const row = () => shop.db.get(reservations, id);
  // Tono's bill at the same table is paid and the guests stay seated, because their own is still
  // open.
  expect((await pay(others)).status).toBe(200);
  expect(row().status).toBe('seated');
  const two = aTable('2');
  // The bill moves to another table and takes the seat of its guests along, so that paying it
  // there still ends their stay.
  await till.patch(`/v1/orders/${theirs}/table`, { client_event_id: randomUUID(), table_id: two });
  expect(row().seated_table_id).toBe(two);
  await pay(theirs);
  expect(row().status).toBe('completed');
});

test('lists whoever is still expected, sits, or never came and has paid ahead, and nobody who has long gone', async () => {
  // Inserts the row past the route, which would refuse an hour that is over by more than 30
  // minutes. The name holds status and age, so the expected list can be read at a glance.
  const past = (minutes: number, status: 'booked' | 'seated', dp_paid = 0) =>
    shop.db.insert(reservations, {
      dp_paid,
      outlet_id: shop.outlet.id,
      party_size: 2,
      contact_name: `${status} ${minutes}`,
      status,
      reserved_for: inMinutes(-minutes),
    });
  past(1200, 'booked', 50_000);
  past(600, 'seated');
  past(600, 'booked');
  past(90, 'booked');
  // Asks from now on. The booking of 1200 minutes ago stays for the 50,000 paid ahead, the seated
  // one because they still sit there, and the one of 90 minutes ago because its hours aren't over.
  // The unpaid booking of 600 minutes ago drops out. The list runs from the earliest hour to the
  // latest.
  const { body } = await till.get(`/v1/reservations?outlet_id=${shop.outlet.id}&from=${inMinutes(0)}`);
  expect(body.reservations.map((row: { contact_name: string }) => row.contact_name)).toEqual([
    'booked 1200',
    'seated 600',
    'booked 90',
  ]);
});

test('waiting guests stand in the order in which they came, and only those who wait are called', async () => {
  const wait = (contact_name: string) =>
    till.post('/v1/waitlist', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      contact_name,
      party_size: 2,
    });
  const { id } = (await wait('Ani')).body;
  await wait('Budi');
  const names = async () =>
    (await till.get(`/v1/waitlist?outlet_id=${shop.outlet.id}`)).body.waitlist.map(
      (row: { contact_name: string }) => row.contact_name,
    );
  expect(await names()).toEqual(['Ani', 'Budi']);
  await till.patch(`/v1/waitlist/${id}/status`, { status: 'seated', seated_table_id: six });
  expect(await names()).toEqual(['Budi']);
  const call = { client_event_id: randomUUID(), called_at: inMinutes(0) };
  // Ani sits already, so a call for her is a conflict and not a silent success.
  expect((await till.post(`/v1/waitlist/${id}/call`, call)).status).toBe(409);
  const [budi] = shop.db.list(waitlistEntries, { contact_name: 'Budi' });
  const yesterday = new Date(Date.now() - 86_400_000).toISOString();
  // The entry is made a day old in the store while its status stays as it was, so it is age alone
  // that takes Budi off the list.
  shop.db.update(waitlistEntries, budi!.id, { created_at: yesterday });
  expect(await names()).toEqual([]);
});

test('guests who have waited sit there until they have paid or gone, also at another table', async () => {
  const guests = { outlet_id: shop.outlet.id, contact_name: 'Yoga', party_size: 2 };
  const { id } = (await till.post('/v1/waitlist', { client_event_id: randomUUID(), ...guests })).body;
  // Lists the tables of this outlet's waitlist entries, with those included who have been seated.
  // An empty list means that their stay is over.
  const at = async () => {
    const { body } = await till.get(`/v1/waitlist?with_seated=true&outlet_id=${shop.outlet.id}`);
    return body.waitlist.map((row: { seated_table_id: string }) => row.seated_table_id);
  };
  await till.patch(`/v1/waitlist/${id}/status`, { status: 'seated', seated_table_id: six });
  // Another till still shows them waiting.
  await till.delete(`/v1/waitlist/${id}`);
  expect(await at()).toEqual([six]);
  // They would rather sit elsewhere, before they order.
  const eight = aTable('8');
  // The move names the table which the till believes they sit at. It is carried out because that
  // is still true.
  const go = { status: 'seated', seated_table_id: eight, moved_from: six };
  await till.patch(`/v1/waitlist/${id}/status`, go);
  expect(await at()).toEqual([eight]);
  // Another till sends them away from where they aren't any more.
  const late = await till.patch(`/v1/waitlist/${id}/status`, { ...go, seated_table_id: six });
  // The request still says they move from table six, but they are at eight by now: it is refused
  // and the seat stays as it was.
  expect([late.status, await at()]).toEqual([409, [eight]]);
  const bill = anOrder(shop.outlet.id, { table_id: eight, lines: [aLine()] });
  const order = (await till.post('/v1/orders', bill)).body.order_id;
  const seven = aTable('7');
  // They have a bill now, and moving the bill moves them too. Paying it then takes them off the
  // list.
  await till.patch(`/v1/orders/${order}/table`, { client_event_id: randomUUID(), table_id: seven });
  expect(await at()).toEqual([seven]);
  await till.post(`/v1/orders/${order}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figuresOf([aLine()]),
    payment: { method: 'cash', amount: 28_000 },
  });
  expect(await at()).toEqual([]);
});

test('who sat down yesterday and never had a bill has left, and so has who waited', async () => {
  // Two parties are seated at different tables. Only the second gets a bill, which is what decides
  // between them below.
  const [{ id }, { id: theirs }] = [
    (await reserve()).body,
    (await reserve({ table_id: aTable('7'), contact_name: 'Joni' })).body,
  ];
  await seat(id);
  await seat(theirs, shop.db.get(reservations, theirs).table_id!);
  const table_id = shop.db.get(reservations, theirs).table_id!;
  await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, lines: [aLine()] }));
  const guests = { outlet_id: shop.outlet.id, contact_name: 'Dodi', party_size: 2 };
  const waits = (await till.post('/v1/waitlist', { client_event_id: randomUUID(), ...guests })).body.id;
  // Runs the job with a clock set some hours ahead instead of making the rows older. Nothing is
  // published, and the cast stands for the parts of a timed call that aren't given.
  const turn = (hours: number) =>
    endForgottenSeats.run({
      db: shop.db,
      now: inMinutes(hours * 60),
      publish: () => {},
    } as unknown as TimedCall);
  const left = () => [id, theirs].map((each) => shop.db.get(reservations, each).status);
  const isWaiting = () => shop.db.get(waitlistEntries, waits).status === 'waiting';
  turn(3);
  expect([...left(), isWaiting()]).toEqual(['seated', 'seated', true]);
  // After 3 hours nothing had changed. After 20 the party without a bill counts as gone and the
  // waiting entry no longer waits, but the open bill keeps the other party seated.
  turn(20);
  expect([...left(), isWaiting()]).toEqual(['completed', 'seated', false]);
});

test('guests whom two tills seat at once sit where the first one said', async () => {
  const [one, three] = [aTable('L101'), aTable('L103')];
  const guests = { outlet_id: shop.outlet.id, contact_name: 'Dodi', party_size: 2 };
  const waiting = await till.post('/v1/waitlist', { client_event_id: randomUUID(), ...guests });
  const sit = (seated_table_id: string) =>
    till.patch(`/v1/waitlist/${waiting.body.id}/status`, { status: 'seated', seated_table_id });
  const reserved = (await reserve({ contact_name: 'Dodi', table_id: null })).body.id;
  const told = { status: 409, body: { error: 'guests_seated', details: { name: 'Dodi', code: 'L101' } } };
  // The same three steps run for a waitlist entry and for a reservation. Naming the first table
  // twice is fine, as a repeated request changes nothing; naming another is refused with the name
  // and the code of the table where they sit.
  for (const to of [sit, (table: string) => seat(reserved, table)]) {
    expect((await to(one)).status).toBe(200);
    expect((await to(one)).status).toBe(200);
    expect(await to(three)).toMatchObject(told);
  }
  const path = `/v1/waitlist/${waiting.body.id}/status`;
  // A till that wants to strike them off the waitlist is told where they sit. Setting them back to
  // waiting is allowed, and clears the seat.
  expect(await till.patch(path, { status: 'cancelled' })).toMatchObject(told);
  expect((await till.patch(path, { status: 'waiting' })).body.seated_table_id).toBeNull();
});

test('guests who sit there and have not ordered stay when others join their table and pay', async () => {
  const { id } = (await reserve({ reserved_for: inMinutes(5) })).body;
  await seat(id);
  const bill = anOrder(shop.outlet.id, { table_id: aTable('Bar'), lines: [aLine()] });
  const { order_id } = (await till.post('/v1/orders', bill)).body;
  // A bill without a name from the bar joins the table where the guests already sit. Paying it
  // mustn't end their stay, since it was begun elsewhere.
  await till.patch(`/v1/orders/${order_id}/table`, { client_event_id: randomUUID(), table_id: six });
  const pay = (order: string) =>
    till.post(`/v1/orders/${order}/close-and-pay`, {
      client_event_id: randomUUID(),
      ...figuresOf([aLine()]),
      payment: { method: 'cash', amount: 28_000 },
    });
  expect((await pay(order_id)).status).toBe(200);
  expect(shop.db.get(reservations, id).status).toBe('seated');
  // It was somebody else who paid that bill by mistake.
  const mistake = { client_event_id: randomUUID(), reason: 'x', opens_again: true };
  expect((await shop.owner.post(`/v1/orders/${order_id}/void`, mistake)).status).toBe(200);
  // Voiding the bill opened one again, which is found here by its status. Paying that one doesn't
  // end the stay of the guests either.
  expect((await pay(shop.db.first(orders, { status: 'open' })!.id)).status).toBe(200);
  expect(shop.db.get(reservations, id).status).toBe('seated');
  // This bill is begun at table six after they sat down, so it counts as theirs, and paying it
  // completes the reservation.
  const own = await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id: six, lines: [aLine()] }));
  await pay(own.body.order_id);
  expect(shop.db.get(reservations, id).status).toBe('completed');
});

test('a party that no table has room for keeps several, until the last of them has paid', async () => {
  const [first, second, third] = [aTable('L1'), aTable('L2'), aTable('L3')];
  const party = { table_id: first, more_table_ids: [second, third], party_size: 20 };
  const { id } = (await reserve({ ...party, reserved_for: inMinutes(5) })).body;
  const others = { contact_name: 'Joni', reserved_for: inMinutes(30) };
  // Each table of the party is held as firmly as its first: another booking clashes by asking for
  // one as its main table, and likewise by asking for one as a further table.
  expect((await reserve({ ...others, table_id: third })).body.error).toBe('table_reserved');
  expect((await reserve({ ...others, table_id: aTable('L4'), more_table_ids: [second] })).body.error).toBe(
    'table_reserved',
  );
  await seat(id, second);
  const eat = async (table_id: string) =>
    (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, lines: [aLine()] }))).body.order_id;
  const [one, two] = [await eat(first), await eat(third)];
  const statusAfter = async (order: string) => {
    await till.post(`/v1/orders/${order}/close-and-pay`, {
      client_event_id: randomUUID(),
      ...figuresOf([aLine()]),
      payment: { method: 'cash', amount: 28_000 },
    });
    return shop.db.get(reservations, id).status;
  };
  // The entries are worked out from left to right, so the bill at the third table is paid first
  // and the party stays. The second payment leaves no open bill and completes it.
  expect([await statusAfter(two), await statusAfter(one)]).toEqual(['seated', 'completed']);
});

// Each row gives the end of the title, the name on the bill when it is opened, a name given to it
// after the party is seated, and whether the deposit belongs on that bill.
test.each([
  ['who still sit at one of its tables', '', '', false],
  ['for whom a colleague has begun to order at one of its tables', 'Bu Rina', '', true],
  ['whose bill gets their name only later', '', 'Bu Rina', true],
  ['whose bill gets the name of others', '', 'Budi', false],
])('what a large party has paid ahead, and the guests %s', async (_, customer_name, later, isTheirs) => {
  const [own, other] = [aTable('L1'), aTable('L2')];
  const eat = async (table_id: string, more = {}): Promise<string> => {
    const order = anOrder(shop.outlet.id, { table_id, lines: [aLine()], ...more });
    return (await till.post('/v1/orders', order)).body.order_id;
  };
  // This bill is open at the party's second table before the reservation is even made, so by its
  // table alone it could belong to earlier guests.
  const before = await eat(other, { customer_name });
  const party = { table_id: own, more_table_ids: [other], party_size: 20, reserved_for: inMinutes(5) };
  const { body } = await reserve({ ...party, payment: { method: 'cash', amount: 500_000 } });
  expect((await seat(body.id, own)).status).toBe(200);
  const named = { customer_id: null, customer_name: later };
  if (later) expect((await till.patch(`/v1/orders/${before}/customer`, named)).status).toBeLessThan(300);
  const next = await eat(own);
  const paidOn = (order_id: string) => shop.db.list(payments, { order_id }).map(({ amount }) => amount);
  // The 500,000 must land on exactly one bill. If the older bill has come to bear the name "Bu
  // Rina" it is there and the next bill has no payment; otherwise the next bill, begun at the
  // party's own table, has it.
  expect([paidOn(before), paidOn(next)]).toEqual(isTheirs ? [[500_000], []] : [[], [500_000]]);
});

test('guests who paid at once have left when their table waits to be wiped, and who has a bill has not', async () => {
  const { id } = (await reserve({ reserved_for: inMinutes(5) })).body;
  // Sets the cleaning marks one after the other, then reads what has become of the first
  // reservation. The marks are awaited singly because their order matters.
  const statusAfter = async (...marks: string[]) => {
    for (const status of marks) await till.patch(`/v1/tables/${six}/cleaning`, { status });
    return shop.db.get(reservations, id).status;
  };
  // The table was dirty before they came. Wiping it once they are seated is no sign that they have
  // left.
  await statusAfter('dirty');
  await seat(id);
  expect(await statusAfter('clean')).toBe('seated');
  const order = anOrder(shop.outlet.id, { table_id: six, lines: [aLine()] });
  const { order_id } = (await till.post('/v1/orders', order)).body;
  expect(await statusAfter('dirty', 'clean')).toBe('seated');
  // The bill is closed in the store and not by paying, so that it isn't the payment that ends the
  // stay. What completes it is the table turning dirty and clean again with no open bill left.
  shop.db.update(orders, order_id, { status: 'closed' });
  expect(await statusAfter('dirty', 'clean')).toBe('completed');

  const payment = { method: 'cash', amount: 100_000 };
  const ratna = (await reserve({ reserved_for: inMinutes(5), payment })).body;
  await seat(ratna.id);
  // This party has paid 100,000 ahead and has no bill yet. The same marks leave it seated with its
  // deposit, where a party without one would be taken for gone.
  for (const status of ['dirty', 'clean']) await till.patch(`/v1/tables/${six}/cleaning`, { status });
  expect(shop.db.get(reservations, ratna.id)).toMatchObject({ status: 'seated', dp_paid: 100_000 });
});
