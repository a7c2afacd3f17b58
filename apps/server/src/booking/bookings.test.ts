/*
 * Runs bookings through the routes of a test server, from the moment they are made until the
 * customer has come, moved or stayed away. Each test gets a salon of its own and a faked date.
 * Requests through till count as made now, those through till.outbox as queued without a
 * connection, and several tests compare how the two are treated. Some states are written straight
 * to shop.db instead of through a route.
 */
import { randomUUID } from 'node:crypto';
import type { AuditEvent } from '@meradin/wire/reports/auditLog';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { outletChannels } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { queueEntries } from '../service/queueRows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { bookingFigures } from './bookingFigures.ts';
import { serviceBookings } from './rows.ts';
import { openSalon, type Salon } from './salon.fixture.ts';

let server: TestServer;
let salon: Salon;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Only Date is faked, so the timers that server and requests rely on keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T02:00:00Z') });
  salon = await openSalon(server);
});
afterEach(() => {
  vi.useRealTimers();
});

const day = '2026-07-16';

test('who booked at a till without a connection pays the price that they were told', async () => {
  const { book, till, shop } = salon;
  const told = { price_told_minor: 60_000 };
  const [late, live] = [
    await book(`${day} 10:00`, {}, told, till.outbox),
    await book(`${day} 14:00`, {}, told),
  ];
  const priceOf = ({ body }: typeof late) => body.lines[0].price_snapshot_minor;
  expect(priceOf(late)).toBe(60_000);
  expect(priceOf(live)).not.toBe(60_000);
  // 65,000 on the menu less the 60,000 told leaves 5,000. A single entry also shows that the live
  // booking, which doesn't get the told price, noted nothing.
  const noted = { event_type: 'price_below_menu', is_unproven: true, details: { amount: 5_000 } };
  expect(shop.db.list(auditEvents)).toMatchObject([noted]);
});

test('nobody’s hour is promised twice, nor the minutes after it', async () => {
  const { book, andi, budi, at, cut, shop, till } = salon;
  // Both requests are under way together and either may win, hence the sorted statuses.
  const pressed = await Promise.all([book(`${day} 10:00`), book(`${day} 10:00`)]);
  expect(pressed.map(({ status }) => status).sort()).toEqual([200, 409]);
  // 45 minutes of work from 10:00 and 10 minutes after it keep Andi until 10:55.
  const taken = { error: 'booking_slot_taken', staff_id: andi, until: at(`${day} 10:55`) };
  expect(pressed.find(({ status }) => status === 409)?.body).toMatchObject(taken);
  // At 10:50 the work is over, but not the minutes after it.
  expect((await book(`${day} 10:50`)).body).toMatchObject(taken);
  // From 09:10, 55 minutes last until 10:05, five too long.
  expect((await book(`${day} 09:10`)).body.error).toBe('booking_slot_taken');
  // Bounds may touch: 09:05 plus 55 minutes ends at 10:00. All three requests start as the list is
  // built, which works because none is in another's way.
  for (const free of [
    book(`${day} 09:05`),
    book(`${day} 10:55`),
    book(`${day} 10:00`, {}, { staff_id: budi }),
  ]) {
    expect((await free).status).toBe(200);
  }
  // Two guests of one booking want Andi at 14:00, so the lines clash with each other, not with a
  // stored booking.
  const both = [1, 2].map((guest_no) => ({
    id: randomUUID(),
    item_id: cut,
    staff_id: andi,
    guest_no,
    starts_at: at(`${day} 14:00`),
    duration_min: 45,
  }));
  expect((await book(`${day} 14:00`, { lines: both })).body.error).toBe('booking_slot_taken');
  // Whoever helps is taken, too.
  await book(`${day} 16:00`, {}, { assistant_staff_id: budi });
  // The refusal names Budi, who was booked as an assistant only.
  expect((await book(`${day} 16:00`, {}, { staff_id: budi })).body.staff_id).toBe(budi);
  // Five bookings: the winner of the pressed pair, the three free ones and the one at 16:00.
  // Refused ones left nothing.
  expect((await till.get(`/v1/bookings?outlet=${shop.outlet.id}&from=${day}&to=${day}`)).body).toMatchObject({
    hours: { fallback: { open_min: 540, close_min: 1260 } },
    staff: [{ name: 'Andi', working: { [day]: true } }, { name: 'Budi' }],
    bookings: [
      { lines: [{ name: 'Potong + keramas', price_snapshot_minor: 65_000, staff_name: 'Andi' }] },
      {},
      {},
      {},
      {},
    ],
  });
});

test('an hour that two tills promised without a connection is booked twice, until one of them moves', async () => {
  const { book, act, till, budi, at, shop } = salon;
  const [first, second] = [
    (await book(`${day} 10:00`, {}, {}, till.outbox)).body,
    (await book(`${day} 10:00`, { contact_name: 'Sari' }, {}, till.outbox)).body,
  ];
  // Neither is refused, and the one heard second carries the mark.
  expect([first.conflicted, second.conflicted]).toEqual([false, true]);
  expect((await book(`${day} 10:30`)).status).toBe(409);
  const attention = () => till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`);
  expect((await attention()).body.rows).toMatchObject([
    { kind: 'conflicted', contact_name: 'Sari', conflict_with: [{ contact_name: 'Rina' }] },
  ]);
  // The unmarked booking moves, to Budi at the same hour, and that has to clear the mark on the
  // other one.
  const line = { id: first.lines[0].id, starts_at: at(`${day} 10:00`), staff_id: budi };
  expect((await act(first.id, 'move', { lines: [line] })).body.booking.lines).toMatchObject([
    { staff_name: 'Budi' },
  ]);
  expect((await attention()).body.rows).toEqual([]);
});

/**
 * Pairs an unchanged booking with a change to its line; rows of the table that don't use it change
 * the booking itself.
 */
const line = (more: object) => [{}, more] as const;
// The service costs 65,000, so 65,001 is one too many. 0812 can't be made into a full number,
// which contactOf refuses for a live call.
test.each([
  ['a blank name', [{ contact_name: '  ' }], { error: 'booking_invalid', fields: ['contact_name'] }],
  [
    'half a number',
    [{ contact_phone_e164: '0812' }],
    { error: 'booking_invalid', fields: ['contact_phone'] },
  ],
  ['no minutes', line({ duration_min: 0 }), { error: 'invalid_request' }],
  ['a service that nobody here offers', line({ item_id: randomUUID() }), { fields: ['lines[0].item_id'] }],
  ['somebody who isn’t here', line({ staff_id: randomUUID() }), { fields: ['lines[0].staff_id'] }],
  ['last year', line({ starts_at: '2025-07-16T03:00:00Z' }), { fields: ['starts_at'] }],
  ['an option that it doesn’t have', line({ modifier_ids: ['x'] }), { fields: ['lines[0].modifier_ids'] }],
  [
    'more money than it costs',
    [{ payment: { method: 'cash', amount: 65_001 } }],
    { error: 'booking_dp_paid_in_full' },
  ],
])('refuses %s, and writes nothing', async (_, [more, change = {}], expected) => {
  const answer = await salon.book(`${day} 10:00`, more, change);
  expect(answer.status).toBeGreaterThanOrEqual(400);
  expect(answer.body).toMatchObject(expected);
  // The route inserts a booking before it takes the payment, so in the last case the insert must
  // not outlast the refusal.
  expect(salon.shop.db.list(serviceBookings)).toEqual([]);
  expect(await salon.drawer()).toBe(0);
});

test('what the outlet no longer sells is booked there no more, though a promise made without a connection stands', async () => {
  const { shop, cut, book, till } = salon;
  shop.db.insert(outletChannels, {
    item_id: cut,
    outlet_id: shop.outlet.id,
    channel: 'dine_in',
    is_active: false,
  });
  expect((await book(`${day} 10:00`)).body).toMatchObject({ fields: ['lines[0].item_id'] });
  expect((await book(`${day} 10:00`, {}, {}, till.outbox)).body).toMatchObject({ status: 'booked' });
});

test('who is off that day serves only whoever asked for them', async () => {
  const { shop, andi, book } = salon;
  shop.db.update(serviceStaff, andi, { days: [{ business_date: day, status: 'off' }] });
  expect((await book(`${day} 10:00`)).body).toMatchObject({ error: 'staff_not_working', staff_id: andi });
  // The booking is taken despite the day off, and its line keeps a mark of it.
  const asked = await book(`${day} 10:00`, {}, { requested_staff: true });
  expect(asked.body.lines).toMatchObject([{ staff_off: true }]);
});

test('who has asked for somebody and confirmed waits for a word, too, when that person is off after all', async () => {
  const { shop, andi, budi, book, till } = salon;
  const matters = async () =>
    (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows.map(
      ({ booking_id }: { booking_id: string }) => booking_id,
    );
  const off = { days: [{ business_date: day, status: 'off' as const }] };
  // Budi is off before anybody books him, so the booking is made with that known and asks for no
  // attention.
  shop.db.update(serviceStaff, budi, off);
  await book(`${day} 10:00`, {}, { requested_staff: true, staff_id: budi });
  expect(await matters()).toEqual([]);

  // Andi still works when this one is made and confirmed. His day off comes after that, which is
  // what puts it on the list.
  const { id } = (await book(`${day} 10:00`, {}, { requested_staff: true })).body;
  shop.db.update(serviceBookings, id, { confirmed_at: new Date().toISOString() });
  shop.db.update(serviceStaff, andi, off);
  expect(await matters()).toEqual([id]);
});

test('who doesn’t come gives the hour back, and whoever has come stays so until they are done', async () => {
  const { book, act, till, at, shop } = salon;
  const { id } = (await book(`${day} 10:00`)).body;
  const mark = (to: string, more = {}) => act(id, 'status', { to, ...more });
  // Nobody is given up before they could have come; a tap from before that waited in a queue neither.
  expect((await mark('no_show')).body).toMatchObject({ error: 'booking_no_show_too_early' });
  vi.setSystemTime(at(`${day} 10:20`));
  // Object.assign changes the till in place, so whatever holds this object goes on as the new
  // cashier.
  Object.assign(till, await shop.staff('cashier'));
  // The time given is 10:05, five minutes after the hour. It is what counts, although the clock
  // says 10:20.
  const early = { to: 'no_show', arrived_at: at(`${day} 10:05`) };
  expect((await act(id, 'status', early, till.outbox)).status).toBe(422);

  const { arrived_at } = (await mark('arrived')).body;
  expect(arrived_at).toBe(at(`${day} 10:20`));
  // The first answer got lost.
  expect(await mark('arrived')).toMatchObject({ status: 200, body: { arrived_at } });
  expect((await mark('done')).body).toMatchObject({ status: 'done', arrived_at });

  const other = (await book(`${day} 10:55`)).body;
  // 15 minutes after 10:55 they may be given up, and the hour is free for a booking at 11:00.
  vi.setSystemTime(at(`${day} 11:10`));
  expect((await act(other.id, 'status', { to: 'no_show' })).status).toBe(200);
  expect((await book(`${day} 11:00`)).status).toBe(200);
  // Going back to booked needs the hour, which the 11:00 booking now has. Somebody who stands in
  // the shop is let in regardless.
  expect((await act(other.id, 'status', { to: 'booked' })).body.error).toBe('booking_slot_taken');
  expect((await act(other.id, 'status', { to: 'arrived' })).body.status).toBe('arrived');
});

// The times are when they came, when the till said otherwise and when the server heard of it; the
// entries expected come last. The work of 10:00 ends at 10:45, so 10:46 leaves one over 65,000. In
// the third row 10:20 counts, not 11:30. In the last, 45 minutes from 10:50 would run into the
// booking at 11:00.
test.each([
  ['at once', '10:00', '10:20', '10:20', []],
  ['once the work should be done', '10:00', '10:46', '10:46', [[65_000, 'Rina: Rp 65.000']]],
  ['at once, of which the server hears later', '10:00', '10:20', '11:30', []],
  ['at once, when their hour was over and their barber had others', '10:50', '10:51', '10:51', []],
])('that somebody isn’t here after all, said %s', async (_, came, said, heard, told) => {
  const { book, act, till, at, shop } = salon;
  const { id } = (await book(`${day} 10:00`)).body;
  await book(`${day} 11:00`);
  vi.setSystemTime(at(`${day} ${came}`));
  Object.assign(till, await shop.staff('cashier'));
  await act(id, 'arrive');
  vi.setSystemTime(at(`${day} ${heard}`));
  const body = { client_event_id: randomUUID(), to: 'booked' };
  // The queue says when the tap was made; without a delay, the request goes out live.
  const by = { 'X-Queued-At': at(`${day} ${said}`) };
  const answer = await (said === heard
    ? till.post(`/v1/bookings/${id}/status`, body)
    : till.outbox.post(`/v1/bookings/${id}/status`, body, by));
  expect(answer.body.status).toBe('booked');
  const { events } = (await shop.owner.get(`/v1/audit-events?from=${day}&to=${day}&scope=sensitive`)).body;
  const unpaid = events.map(({ amount_minor, payload }: AuditEvent) => [amount_minor, payload.reason]);
  expect(unpaid).toEqual(told);
});

test('who comes early is served at once, unless their barber is taken, and then waits for their hour', async () => {
  const { book, act, till, at, shop, andi } = salon;
  const startOf = async (id: string) => (await till.get(`/v1/bookings/${id}`)).body.booking.starts_at;
  const first = (await book(`${day} 12:00`)).body.id;
  vi.setSystemTime(at(`${day} 10:00`));
  Object.assign(till, await shop.staff('cashier'));
  // Two hours early, with Andi free: the start moves from 12:00 to 10:00, and 10:15 is taken from
  // then on.
  await act(first, 'arrive');
  expect(await startOf(first)).toBe(at(`${day} 10:00`));
  expect((await book(`${day} 10:15`)).body).toMatchObject({ error: 'booking_slot_taken', staff_id: andi });

  // It was somebody else.
  await act(first, 'status', { to: 'booked' });
  expect(await startOf(first)).toBe(at(`${day} 12:00`));
  // With 10:15 taken, 55 minutes from 10:00 no longer fit, and the start stays at 12:00.
  await book(`${day} 10:15`);
  await act(first, 'arrive');
  expect(await startOf(first)).toBe(at(`${day} 12:00`));
});

test('the second till reads who welcomed the customer, and a queue is believed', async () => {
  const { book, act, till, shop } = salon;
  const { id } = (await book(`${day} 10:00`)).body;
  const [mine, theirs] = [shop.device().deviceId, shop.device().deviceId];
  expect((await act(id, 'arrive', { device_id: mine })).body.booking.status).toBe('arrived');
  // The same device may repeat itself; another one is told who was first, unless it speaks from
  // its queue.
  expect((await act(id, 'arrive', { device_id: mine })).status).toBe(200);
  expect(await act(id, 'arrive', { device_id: theirs })).toMatchObject({
    status: 409,
    body: { error: 'booking_already_arrived', device_name: till.user.display_name },
  });
  expect((await act(id, 'arrive', { device_id: theirs }, till.outbox)).status).toBe(200);
});

test('an outlet that takes no appointments promises none', async () => {
  const cafe = await server.business();
  const cashier = await cafe.staff('cashier');
  // The lines still name the salon's service and staff. That doesn't matter, because the module is
  // checked before them.
  const body = { ...salon.bodyFor(`${day} 10:00`), outlet_id: cafe.outlet.id };
  expect((await cashier.post('/v1/bookings', body)).body.error).toBe('module_off');
});

test('whoever switches bookings off hears who still comes, and every till keeps them within reach', async () => {
  const { shop, book, act } = salon;
  const path = `/v1/outlets/${shop.outlet.id}/modules/booking`;
  await book(`${day} 10:00`, { payment: { method: 'cash', amount: 25_000 } });
  const other = (await book(`${day} 12:00`)).body;
  expect((await shop.owner.get(`${path}/open`)).body).toMatchObject({ count: 2, held_minor: 25_000 });
  // Switching off succeeds with bookings open, and cancelling one still works afterwards.
  expect((await shop.owner.put(path, { enabled: false })).body.left_open).toEqual({ booking: 2 });
  await act(other.id, 'cancel');
  const left = async () => (await shop.owner.get('/v1/outlets')).body.outlets[0].left_open;
  expect(await left()).toEqual({ booking: 1 });
  // The money of whoever didn't come waits for a decision.
  vi.setSystemTime(new Date('2026-07-17T02:00:00Z'));
  expect((await shop.owner.get(`${path}/open`)).body.count).toBe(1);
});

test('the day shows who serves a walk-in, and its figures who was busy for how long', async () => {
  const { shop, till, andi, budi, book, act, at } = salon;
  const device_id = shop.device().deviceId;
  const since = at(`${day} 09:00`);
  const busy = [{ staff_id: budi, since, est_until: null }];
  await till.put('/v1/service-queue/busy', { outlet_id: shop.outlet.id, device_id, busy });
  const path = `/v1/bookings?outlet=${shop.outlet.id}&from=${day}&to=${day}`;
  expect((await till.get(path)).body.busy).toMatchObject([{ staff_id: budi, since, device_id }]);

  await book(`${day} 10:00`);
  await act((await book(`${day} 12:00`)).body.id, 'cancel');
  // 720 minutes are 09:00 to 21:00. The one visit fills 45, without the 10 minutes after it; the
  // cancelled booking and Budi's walk-in add nothing.
  const figures = bookingFigures(shop.db, shop.outlet, day, day);
  expect(figures).toMatchObject({
    visits: { booked: 1, cancelled: 1 },
    people: [
      { staff_id: andi, visits: 1, available_min: 720, filled_min: 45 },
      { staff_id: budi, visits: 0, available_min: 720, filled_min: 0 },
    ],
  });
});

test('who was called out of the queue is served now: tills see it, and their hour is nobody else’s', async () => {
  const { shop, till, andi, cut, book, at } = salon;
  const today = '2026-07-15';
  // 45 minutes from the call at 08:50 end at 09:35.
  const [since, until] = [at(`${today} 08:50`), at(`${today} 09:35`)];
  shop.db.insert(queueEntries, {
    outlet_id: shop.outlet.id,
    business_date: today,
    queue_no: 1,
    customer_name: 'Pak Hadi',
    customer_id: null,
    wanted_staff_id: null,
    wanted_item_ids: [cut],
    joined_at: since,
    flags: [],
    status: 'called',
    called_at: since,
    called_staff_id: andi,
    called_device_id: null,
    order_id: null,
    ended_at: null,
    end_reason: null,
  });
  const { busy } = (await till.get(`/v1/bookings?outlet=${shop.outlet.id}&from=${today}&to=${today}`)).body;
  expect(busy).toMatchObject([{ staff_id: andi, since, est_until: until }]);
  expect((await book(`${today} 09:15`)).body).toMatchObject({ error: 'booking_slot_taken', until });
  const path = `/v1/outlets/${shop.outlet.id}/booking-settings`;
  // No settings are stored yet, hence version 0. With the calendar no longer blocked, the same
  // 09:15 is free.
  const change = { walkin_blocks_calendar: false, expected_version: 0 };
  expect((await shop.owner.patch(path, change)).status).toBe(200);
  expect((await book(`${today} 09:15`)).status).toBe(200);
});

test('whoever came late and is served for less time sits there from then on', async () => {
  const { book, act, at } = salon;
  // 60 minutes from 11:00 and 10 after them end at 12:10, just where the next booking begins.
  const hana = (await book('2026-07-15 11:00', {}, { duration_min: 60 })).body;
  await book('2026-07-15 12:10');
  vi.setSystemTime(new Date(at('2026-07-15 11:20')));
  const [line] = (await act(hana.id, 'arrive')).body.booking.lines;
  // From 11:20 the 60 minutes would last until 12:20, past 12:10, so the plan stands.
  expect(line.starts_at).toBe(at('2026-07-15 11:00'));
  // 40 minutes from 11:20 end at 12:00, and the 10 after them at 12:10: now it fits.
  const edited = await act(hana.id, 'edit', { lines: [{ id: line.id, duration_min: 40 }] });
  expect(edited.body.booking).toMatchObject({
    starts_at: at('2026-07-15 11:20'),
    ends_at: at('2026-07-15 12:00'),
  });
  expect((await book('2026-07-15 11:45')).status).toBe(409);
  // The planned start was kept aside and comes back; the arrival at 11:20 no longer counts.
  const again = await act(hana.id, 'status', { to: 'booked' });
  expect(again.body.starts_at).toBe(at('2026-07-15 11:00'));
});
