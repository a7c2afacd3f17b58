/*
 * Runs requests for tables and rented units against a real test server: a guest without a login
 * asks, a till answers, and the guest looks again. Every test starts with a new business and a
 * signed-in till, which the helpers below read from shared variables. The cases cover changed and
 * cancelled reservations, evenings that run past midnight, units that are promised or being played
 * on, and opening hours. Clock times are meant at UTC+7, while stored times are in UTC.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { tenants } from '../core/identity.ts';
import { rentalFeatures, rentalOutlets } from '../rental/configRows.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { siteRequests } from './siteRows.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let path: string;
/**
 * Counts on through all tests and is never reset, so each ask comes from another number unless it
 * names its own.
 */
let phones = 0;

const event = () => ({ client_event_id: crypto.randomUUID() });
const newPhone = () => `0812${String(40_000_000 + phones++)}`;
/**
 * The 420 minutes shift the date to UTC+7. At 20:00 UTC on the 1st it is already 03:00 on the 2nd
 * there, so day(0) gives the 2nd.
 */
const day = (ahead: number) =>
  new Date(Date.now() + (ahead * 1440 + 420) * 60_000).toISOString().slice(0, 10);
/**
 * A table for six at seven tomorrow evening, unless more says otherwise. A test that has to ask
 * again about the same request passes its own client_event_id.
 */
const ask = (more: object = {}) =>
  server.nobody.post(`${path}/reserve`, {
    ...event(),
    name: 'Bu Lestari',
    phone: newPhone(),
    day: day(1),
    clock: '19:00',
    party_size: 6,
    ...more,
  });
const requests = async () => (await till.get(`/v1/site-requests?outlet_id=${shop.outlet.id}`)).body.requests;
const addTable = async (code: string) =>
  (await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code })).body.id as string;
/**
 * Writes the reservation at the till. The site_request_id is what links it to the guests' request
 * and answers them.
 */
const reserve = (request: { id: string; wanted_at: string }, more: object = {}) =>
  till.post('/v1/reservations', {
    ...event(),
    outlet_id: shop.outlet.id,
    contact_name: 'Bu Lestari',
    party_size: 6,
    reserved_for: request.wanted_at,
    site_request_id: request.id,
    ...more,
  });

beforeAll(async () => {
  server = await startTestServer();
});
beforeEach(async () => {
  shop = await server.business({});
  till = await openTill(shop);
  path = `/pesan/${shop.outlet.id}`;
});
afterAll(() => server.close());

test('a reservation written at the till answers the guests who asked for a table', async () => {
  // Without a single table there is nothing to reserve, so the page makes no such offer.
  expect((await server.nobody.get(path)).body).not.toContain('"reserve":{');
  await addTable('1');
  expect((await server.nobody.get(path)).body).toContain('"reserve":{');
  // Too far ahead, in the past, at a closed hour, and between the clock times that can be chosen:
  // all four get the same answer.
  for (const more of [{ day: day(30) }, { day: day(-1) }, { clock: '03:00' }, { clock: '19:10' }]) {
    expect((await ask(more)).body.trouble).toMatch(/Jam itu/);
  }
  const sent = event();
  expect((await ask(sent)).body).toMatchObject({ state: 'open' });

  const [request] = await requests();
  // 19:00 at UTC+7 is 12:00 UTC on the same day.
  expect(request).toMatchObject({
    kind: 'table_reservation',
    party_size: 6,
    wanted_at: `${day(1)}T12:00:00.000Z`,
  });
  // The cashier has called them: an hour later, and one more comes.
  const later = { reserved_for: `${day(1)}T13:00:00.000Z`, party_size: 7 };
  const { body: reservation } = await reserve(request, later);
  // The first reservation took the request, so a second one for it is refused.
  expect((await reserve(request, later)).body.error).toBe('site_request_taken');
  const placed = async () => (await server.nobody.post(`${path}/placed`, sent)).body;
  // 13:00 UTC is 20.00 for the guests. The time and the party come from the reservation, not from
  // the request.
  expect(await placed()).toMatchObject({
    state: 'accepted',
    about: expect.stringMatching(/20\.00, 7 orang/),
  });
  await till.post(`/v1/reservations/${reservation.id}/status`, { ...event(), status: 'cancelled' });
  expect(await placed()).toMatchObject({ state: 'declined', title: 'Sudah dibatalkan' });
});

test('a bar that closes at two takes guests after midnight, for the evening that they mean', async () => {
  await addTable('1');
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '18:00', closes_at: '02:00' });
  // Clock times run on past 24, so "24:30" is half past midnight but still belongs to the evening
  // before.
  expect((await server.nobody.get(path)).body).toContain(
    '"value":"24:30","label":"00.30, lewat tengah malam"',
  );
  // 25:30 is 01:30, only half an hour before closing, and is no longer offered.
  expect((await ask({ clock: '25:30' })).body.trouble).toMatch(/Jam itu/);
  expect((await ask({ clock: '24:30' })).body.state).toBe('open');
  // 24:30 is 1470 minutes after midnight. Less the 420 of the offset that leaves 1050, or 17:30
  // UTC on the chosen day.
  expect(await requests()).toMatchObject([{ wanted_at: `${day(1)}T17:30:00.000Z` }]);
});

test('after midnight, tonight is the evening before until it is over', async () => {
  await addTable('1');
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '18:00', closes_at: '02:00' });
  const tonight = { day: '2026-12-31', clock: '24:30' };
  // Only Date is faked, so the timers that the server and its requests run on go on as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-01T00:20:00+07:00') });
  const [first] = /"days":\[\{[^}]*/.exec((await server.nobody.get(path)).body)!;
  // At 00:20 on the 1st the first day on offer is still the 31st, and its first clock time left is
  // 24:30.
  expect(first).toContain('"value":"2026-12-31","label":"Kamis, 31 Desember","from":"24:30"');
  expect((await ask(tonight)).body.state).toBe('open');
  expect(shop.db.first(siteRequests, {})!.wanted_at).toBe('2026-12-31T17:30:00.000Z');
  vi.setSystemTime(new Date('2027-01-01T01:10:00+07:00'));
  // 25:00 was at 01:00, ten minutes ago.
  expect((await ask({ ...tonight, clock: '25:00' })).body.trouble).toMatch(/Jam itu/);
});

test('guests book what is rented by the hour, as long as some of it is free', async () => {
  const [one, two] = [await addTable('1'), await addTable('2')];
  const { kelas, category } = rentOut(shop.db, shop.outlet.id, [one, two]);
  const unit = { kelas_id: kelas.id, minutes: 120 };
  const wish = `${category.name} ${kelas.name}`;
  // With rental not yet enabled there is no offer of units at all, hence a 404 and not a trouble
  // text.
  expect((await ask({ unit })).status).toBe(404);
  shop.db.insert(rentalFeatures, { id: shop.db.first(tenants, {})!.id, enabled: true });
  const page = (await server.nobody.get(path)).body;
  expect(page).toContain(`"value":"${kelas.id}","label":"${wish}, mulai 33.000 per jam"`);
  // Both tables are rented units, so the page offers them by the hour and not as tables to
  // reserve.
  expect(page).not.toContain('"reserve":{');

  // Two hours from 23:00 run to 01:00 the next day, so the check has to work across midnight.
  const late = { unit, clock: '23:00' };
  const sent = event();
  expect((await ask({ ...late, ...sent })).body.about).toContain(`${wish}, 2 jam\n`);
  const [request] = await requests();
  expect(request).toMatchObject({
    kind: 'rental_booking',
    kelas_id: kelas.id,
    wish,
    duration_minutes: 120,
  });
  expect((await reserve(request, { table_id: one, hold_minutes: 120 })).status).toBe(200);
  expect((await server.nobody.post(`${path}/placed`, sent)).body.state).toBe('accepted');

  // The first unit is held by now, but the second is free at the same hour, so this request goes
  // through as well.
  await ask(late);
  const [next] = await requests();
  expect((await reserve(next, { table_id: two, hold_minutes: 120 })).status).toBe(200);
  // Both units are held from 23:00 to 01:00. Two hours from 22:00 would run into that, while two
  // from 21:00 end just as it starts.
  expect((await ask({ ...late, clock: '22:00' })).body.trouble).toMatch(/penuh/);
  expect((await ask({ ...late, clock: '21:00' })).body.state).toBe('open');
  // Both have to be cleaned before the next guests.
  shop.db.update(rentalOutlets, shop.outlet.id, { settings: { cleaning_buffer_min: 10 } });
  // With ten minutes of cleaning 21:00 takes the unit until 23:10, which is too late. From 20:30
  // it is done at 22:40.
  expect((await ask({ ...late, clock: '21:00' })).body.trouble).toMatch(/penuh/);
  expect((await ask({ ...late, clock: '20:30' })).body.state).toBe('open');
  // A unit under maintenance doesn't turn into a table that guests can reserve.
  shop.db.update(floorTables, one, { maintenance_at: new Date().toISOString() });
  expect((await server.nobody.get(path)).body).not.toContain('"reserve":{');

  // getUTCDay gives 0 for Sunday, where these weekdays run from 1 to 7.
  const closed = new Date(`${day(1)}T00:00:00Z`).getUTCDay() || 7;
  // Open from 10:00 to 02:00 the next morning, except on the weekday that tomorrow falls on.
  const hours = [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({
    weekday,
    open_min: 600,
    close_min: 120,
    closed: weekday === closed,
  }));
  shop.db.update(rentalOutlets, shop.outlet.id, { hours });
  expect((await ask({ unit })).body.trouble).toMatch(/Jam itu/);
  // The day after tomorrow is open, but not yet at 09:00. Two hours from 23:30 end at 01:30, still
  // before closing.
  expect((await ask({ unit, day: day(2), clock: '09:00' })).body.trouble).toMatch(/Jam itu/);
  expect((await ask({ unit, day: day(2), clock: '23:30' })).body.state).toBe('open');
});

test('an hour for which all units are paid already is full, unless who plays there hasn’t said for how long', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-01T19:00:00+07:00') });
  // Whoever signed in before is signed out by then.
  shop = await server.business({});
  till = await openTill(shop);
  path = `/pesan/${shop.outlet.id}`;
  const units = [await addTable('1'), await addTable('2')];
  const { kelas, twoHours } = rentOut(shop.db, shop.outlet.id, units);
  shop.db.insert(rentalFeatures, { id: shop.db.first(tenants, {})!.id, enabled: true });
  // Sessions take their device times in seconds, not milliseconds.
  const now = Date.now() / 1000;
  // Starts a session with a new bill on one unit. The returned id is needed to send events to it
  // later.
  const play = async (table_id: string, mode: object) => {
    const start = {
      ...event(),
      session_id: crypto.randomUUID(),
      table_id,
      terms: {},
      bill: { new: event() },
    };
    const times = { started_at_device: now, device_sent_at: now };
    expect((await till.post('/v1/rental/sessions', { ...start, ...times, ...mode })).status).toBe(200);
    return start.session_id;
  };
  const askAt = async (clock: string) =>
    (await ask({ day: '2027-01-01', clock, unit: { kelas_id: kelas.id, minutes: 60 } })).body;
  // The package keeps the first unit from 19:00 to 21:00. The open session on the second has no
  // end yet, so it doesn't stand in the way at 20:00.
  await play(units[0]!, { mode: 'package', package_id: twoHours.id });
  const open = await play(units[1]!, { mode: 'open' });
  expect((await askAt('20:00')).state).toBe('open');
  // An alarm 5400 seconds from now gives the open session an end at 20:30. So 20:00 is full, and
  // 20:30 is free again on that unit.
  await till.post(`/v1/rental/sessions/${open}/events`, {
    ...event(),
    type: 'alarm_set',
    alarm_at: now + 5_400,
    device_time: now,
    device_sent_at: now,
  });
  expect((await askAt('20:00')).trouble).toMatch(/penuh/);
  expect((await askAt('20:30')).state).toBe('open');
});
