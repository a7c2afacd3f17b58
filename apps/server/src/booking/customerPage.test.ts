import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { type SiteRequestRow, siteRequests } from '../guests/siteRows.ts';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { serviceBookings } from './rows.ts';
import { openSalon, type Salon } from './salon.fixture.ts';

let server: TestServer;
let salon: Salon;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T02:00:00Z') });
  salon = await openSalon(server, { reminder_hours_before: 24, quiet_from: '20:00', quiet_until: '08:00' });
});
afterEach(() => {
  vi.useRealTimers();
});

const phone = { contact_phone_e164: '0812 0000 118' };
const day = '2026-07-17';

/** What a customer does on the page behind their link. */
async function pageOf(id: string) {
  const { body } = await salon.act(id, 'link', { rotate: false });
  const path = new URL(body.url).pathname;
  const send = async (fields?: Record<string, string>) => {
    const form = new FormData();
    for (const [name, value] of Object.entries(fields ?? {})) form.set(name, value);
    const answer = await fetch(server.url + path, fields && { method: 'POST', body: form });
    return answer.text();
  };
  return { path, send };
}
const bookingOf = (id: string) => salon.shop.db.get(serviceBookings, id);
const matters = async () =>
  (await salon.till.get(`/v1/bookings/attention?outlet=${salon.shop.outlet.id}`)).body.rows;

test('a customer confirms, moves and calls off their visit, and the shop can undo it', async () => {
  const { book, act, at, andi } = salon;
  const { id } = (await book(`${day} 10:00`, phone)).body;
  await book(`${day} 12:00`);
  const { send } = await pageOf(id);
  expect(await send()).toContain('Andi');
  await send({ act: 'confirm' });
  expect(bookingOf(id).confirmed_at).not.toBeNull();

  // Somebody else's hour isn't to be had, whatever the form says.
  await send({ act: 'move', at: at(`${day} 12:00`) });
  expect(bookingOf(id).starts_at).toBe(at(`${day} 10:00`));
  await send({ act: 'move', at: at(`${day} 14:00`) });
  expect(bookingOf(id)).toMatchObject({ starts_at: at(`${day} 14:00`), lines: [{ staff_id: andi }] });
  expect(await matters()).toMatchObject([{ kind: 'link_moved', previous_starts_at: at(`${day} 10:00`) }]);
  await act(id, 'undo-link-action');
  expect(bookingOf(id).starts_at).toBe(at(`${day} 10:00`));

  await send({ act: 'cancel' });
  expect(bookingOf(id).status).toBe('cancelled');
  vi.setSystemTime(Date.now() + 25 * 3_600_000);
  Object.assign(salon.till, await salon.shop.staff('cashier'));
  expect((await act(id, 'undo-link-action')).body.error).toBe('booking_link_undo_expired');
});

test('a second press changes nothing, and hears what the first has done', async () => {
  const { book, act, at } = salon;
  const { id } = (await book(`${day} 10:00`, phone)).body;
  const { send } = await pageOf(id);
  for (const [wish, told] of [
    [{ act: 'confirm' }, 'Terima kasih, kami tunggu.'],
    [{ act: 'move', at: at(`${day} 14:00`) }, 'Jamnya sudah dipindah.'],
  ] as const) {
    expect(await send(wish)).toContain(told);
    expect(await send(wish)).toContain(told);
  }
  // What the shop has undone isn't done again by a page that is loaded anew, but by whoever wants it once more.
  const wish = { act: 'move', at: at(`${day} 14:00`), form: 'first' };
  await act(id, 'undo-link-action');
  await send(wish);
  await act(id, 'undo-link-action');
  await send(wish);
  expect(bookingOf(id).starts_at).toBe(at(`${day} 10:00`));
  const [, form] = /name="form" value="([^"]+)"/.exec(await send())!;
  await send({ ...wish, form: form! });
  expect(bookingOf(id).starts_at).toBe(at(`${day} 14:00`));
});

test('customers read in their own language what they have booked', async () => {
  const name_localized = { 'id-ID': 'Potong + keramas', 'en-US': 'Cut and wash' };
  salon.shop.db.update(items, salon.cut, { name_localized });
  const { path } = await pageOf((await salon.book(`${day} 10:00`, phone)).body.id);
  const read = async (language: string) =>
    (await fetch(server.url + path, { headers: { 'Accept-Language': language } })).text();
  expect(await read('en-GB')).toContain('Cut and wash, Andi');
  expect(await read('id')).toContain('Potong + keramas, Andi');
});

test('a link that was replaced opens nothing, and tells nothing', async () => {
  const { id } = (await salon.book(`${day} 10:00`, phone)).body;
  const { send } = await pageOf(id);
  await salon.act(id, 'link', { rotate: true });
  expect(await send()).not.toContain('Rina');
  await send({ act: 'cancel' });
  expect(bookingOf(id).status).toBe('booked');
});

test('once the shop has moved a visit, what the customer had changed can’t be undone any more', async () => {
  const { book, act, at, budi } = salon;
  const { id } = (await book(`${day} 10:00`, phone)).body;
  const { send } = await pageOf(id);
  await send({ act: 'move', at: at(`${day} 14:00`) });
  expect(await matters()).toMatchObject([{ kind: 'link_moved' }]);
  const [line] = bookingOf(id).lines;
  await act(id, 'move', { lines: [{ id: line!.id, staff_id: budi, starts_at: at(`${day} 17:00`) }] });
  expect(await matters()).toEqual([]);
  // An older list still offers it.
  await act(id, 'undo-link-action');
  expect(bookingOf(id).starts_at).toBe(at(`${day} 17:00`));
});

test('whom no message reaches is named to the shop, until one does', async () => {
  const number = { contact_phone_e164: '0812 0000 177' };
  const { id } = (await salon.book(`${day} 10:00`, number)).body;
  const stands = async () => (await matters()).map(({ kind }: { kind: string }) => kind);
  server.inbox.whatsApp = 'down';
  server.timer.run();
  expect(await stands()).toEqual(['reminder_blocked']);
  expect(bookingOf(id).confirm_sent_at).toBeNull();
  server.inbox.whatsApp = 'send';
  const send = vi.spyOn(server.inbox, 'send').mockRejectedValue(new Error('not on WhatsApp'));
  server.timer.run();
  await vi.waitFor(() => expect(bookingOf(id).confirm_sent_at).toBeNull());
  expect(await stands()).toEqual(['reminder_blocked']);
  send.mockRestore();
  server.timer.run();
  expect(await stands()).toEqual(['reminder_blocked']);
  vi.setSystemTime(new Date('2026-07-15T04:00:00Z'));
  server.timer.run();
  expect(await stands()).toEqual([]);
  expect(server.inbox.list('+628120000177')[0]!.text).toContain('di Barber Uji (Tebet): ');
});

test('customers are told once what was agreed, and reminded by day', async () => {
  const { book, at, shop } = salon;
  await book(`${day} 06:30`, { contact_phone_e164: '0812 0000 119' });
  await book(`${day} 15:00`);
  const told = () => server.inbox.list('+628120000119').map(({ text }) => text.slice(0, 18));
  server.timer.run();
  server.timer.run();
  expect(told()).toEqual(['Halo Rina, booking']);
  server.timer.run(at('2026-07-16 06:30'));
  expect(told()).toHaveLength(1);
  // Whoever has booked still comes, though the shop takes no more bookings.
  shop.db.update(outlets, shop.outlet.id, { modules: [] });
  server.timer.run(at('2026-07-16 08:00'));
  server.timer.run(at('2026-07-16 09:00'));
  expect(told()).toEqual(['Halo Rina, kami tu', 'Halo Rina, booking']);
});

test.each([
  [
    'of the member',
    (member: string, phone: string) => salon.till.patch(`/v1/customers/${member}`, { phone }),
  ],
  [
    'of the visit',
    (_member: string, contact_phone_e164: string, id: string) =>
      salon.act(id, 'edit', { contact_phone_e164 }),
  ],
])(
  'once a wrong number %s is put right, they are told, and the stranger has no say in it',
  async (whose, correct) => {
    const [wrong, right] = [1, 2].map((last) => `+62812${whose.length}00000${last}`) as [string, string];
    const { body: member } = await salon.till.post('/v1/customers', { name: 'Rina', phone: wrong });
    const booked = { customer_id: member.id, contact_phone_e164: wrong };
    const { id } = (await salon.book(`${day} 10:00`, booked)).body;
    server.timer.run();
    const stranger = await pageOf(id);
    expect((await correct(member.id, right, id)).status).toBe(200);
    server.timer.run();
    server.timer.run();
    expect([wrong, right].map((number) => server.inbox.list(number).length)).toEqual([1, 1]);
    await stranger.send({ act: 'cancel' });
    expect(bookingOf(id).status).toBe('booked');
    await (await pageOf(id)).send({ act: 'cancel' });
    expect(bookingOf(id).status).toBe('cancelled');
  },
);

test('nobody is asked to a door that is closed since: the shop hears who was promised an hour behind it', async () => {
  const { book, at, shop } = salon;
  const close = async (closed: boolean, close_min = 21 * 60) => {
    // The 17th is a Friday.
    const days = [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
      const hours = { open_min: 9 * 60, close_min: weekday === 5 ? close_min : 21 * 60 };
      return { weekday, ...hours, closed: closed && weekday === 5 };
    });
    const path = `/v1/outlets/${shop.outlet.id}/booking-hours`;
    vi.setSystemTime(Date.now() + 60_000);
    expect((await shop.owner.put(path, { days })).status).toBe(200);
  };
  const stands = async () =>
    (await matters()).map(({ contact_name }: { contact_name: string }) => contact_name);
  const number = { contact_phone_e164: '0812 0000 188' };
  await book(`${day} 12:00`, { ...number, contact_name: 'Bu Wati' });
  // Somebody comes in early for him, as was agreed.
  await book(`${day} 06:30`, { contact_name: 'Pak Subuh' });
  expect(await stands()).toEqual([]);
  await close(true);
  expect(await matters()).toMatchObject([
    { kind: 'shop_closed', contact_name: 'Bu Wati', actions: ['move'] },
  ]);
  server.timer.run(at('2026-07-16 13:00'));
  expect(server.inbox.list('+628120000188')).toEqual([]);
  await close(false, 12 * 60);
  expect(await stands()).toEqual(['Bu Wati']);
  await close(false);
  expect(await stands()).toEqual([]);
  server.timer.run(at('2026-07-16 13:00'));
  expect(server.inbox.list('+628120000188')).toHaveLength(1);
});

test('a shop that had never set hours for bookings hears who was promised one, too', async () => {
  const { shop, till, book } = await openSalon(server);
  await book(`${day} 12:00`, { contact_name: 'Bu Wati' });
  vi.setSystemTime(Date.now() + 60_000);
  const days = [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({
    weekday,
    open_min: 9 * 60,
    close_min: 21 * 60,
    closed: weekday === 5,
  }));
  await shop.owner.put(`/v1/outlets/${shop.outlet.id}/booking-hours`, { days });
  const { body } = await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`);
  expect(body.rows).toMatchObject([{ kind: 'shop_closed', contact_name: 'Bu Wati' }]);
});

test.each([
  ['booked at night for the next one', '2026-07-15 22:00', '2026-07-16 22:30', null, '2026-07-16 08:00'],
  [
    'moved to the next morning',
    '2026-07-15 12:00',
    '2026-07-20 10:00',
    '2026-07-16 10:00',
    '2026-07-15 12:01',
  ],
])('customers whose visit was %s hear of it once', async (why, made, hour, moved, told) => {
  const { book, act, at, shop, till } = salon;
  vi.setSystemTime(at(made));
  Object.assign(till, await shop.staff('cashier'));
  const number = `0813 0000 ${why.length}`;
  const { id, lines } = (await book(hour, { contact_phone_e164: number })).body;
  if (moved) {
    shop.db.update(serviceBookings, id, { confirm_sent_at: at(made) });
    await act(id, 'move', {
      lines: [{ id: lines[0].id, staff_id: lines[0].staff_id, starts_at: at(moved) }],
    });
  }
  for (const minute of [0, 1, 2])
    server.timer.run(new Date(Date.parse(at(told)) + minute * 60_000).toISOString());
  expect(server.inbox.list(`+62${number.slice(1).replaceAll(' ', '')}`).length).toBe(1);
});

test.each([
  ['late in the evening', '2026-07-18 23:30', '2026-07-18', ['20:59', '21:00', '21:05', '21:30']],
  ['right after the night', '2026-07-18 07:30', '2026-07-17', ['20:59', '21:00', '21:30']],
  ['after hours in which the server was off', '2026-07-18 15:00', '2026-07-18', ['13:01', '13:02']],
])('a visit %s is reminded of once, before anybody sleeps', async (why, hour, date, runs) => {
  const { book, at, shop } = salon;
  const rules = `/v1/outlets/${shop.outlet.id}/booking-settings`;
  const { version } = (await shop.owner.get(rules)).body;
  const hours = { reminder_hours_before: 24, reminder2_hours_before: 2, quiet_from: '21:00' };
  await shop.owner.patch(rules, { ...hours, expected_version: version });
  const number = `0814 0000 ${why.length}`;
  const { id } = (await book(hour, { contact_phone_e164: number })).body;
  const reminded = !why.includes('server') && { reminder_sent_at: at('2026-07-17 07:30') };
  shop.db.update(serviceBookings, id, { confirm_sent_at: at('2026-07-15 10:00'), ...reminded });
  for (const clock of runs) server.timer.run(at(`${date} ${clock}`));
  expect(server.inbox.list(`+62${number.slice(1).replaceAll(' ', '')}`).length).toBe(1);
});

test('who didn’t come is asked after once nobody takes it back any more, by a shop that takes bookings', async () => {
  const { book, act, at, shop, till } = salon;
  const rules = `/v1/outlets/${shop.outlet.id}/booking-settings`;
  const { version } = (await shop.owner.get(rules)).body;
  const silent = { confirm_whatsapp: false, reminder_hours_before: 0 };
  await shop.owner.patch(rules, { no_show_whatsapp: true, ...silent, expected_version: version });
  const { id } = (await book('2026-07-15 10:00', { contact_phone_e164: '0812 0000 123' })).body;
  vi.setSystemTime(at('2026-07-15 10:20'));
  Object.assign(till, await shop.staff('cashier'));
  await act(id, 'status', { to: 'no_show' });
  const told = () => server.inbox.list('+628120000123').length;
  server.timer.run(at('2026-07-15 10:21'));
  expect(told()).toBe(0);
  const { modules } = shop.outlet;
  shop.db.update(outlets, shop.outlet.id, { modules: [] });
  server.timer.run(at('2026-07-15 10:26'));
  expect(told()).toBe(0);
  shop.db.update(outlets, shop.outlet.id, { modules });
  server.timer.run(at('2026-07-15 10:26'));
  expect(told()).toBe(1);
});

test('whose number is given again and again gets ten messages a day, and others still get theirs', async () => {
  for (let date = 17; date < 29; date += 1)
    await salon.book(`2026-07-${date} 10:00`, { contact_phone_e164: '0812 0000 120' });
  server.timer.run();
  await salon.book('2026-07-29 10:00', { contact_phone_e164: '0812 0000 121' });
  server.timer.run();
  const told = ['+628120000120', '+628120000121'].map((to) => server.inbox.list(to).length);
  expect(told).toEqual([10, 1]);
});

test('customers ask for an hour on the page of the outlet, and the appointment that is written down answers them', async () => {
  const path = `/pesan/${salon.shop.outlet.id}`;
  const ask = (more: object = {}) => {
    const wish = { name: 'Rina', phone: '0812 0000 118', day, clock: '10:00', party_size: 1 };
    const body = { client_event_id: crypto.randomUUID(), ...wish, item_id: salon.cut, ...more };
    return server.nobody.post(`${path}/reserve`, body);
  };
  const sold = { is_sellable: true, updated_at: salon.at(`${day} 08:00`), unit_price_minor: 250_000 };
  const named = (name: string) => ({ ...sold, name_localized: { 'id-ID': name } });
  const colour = { ...named('Cat rambut'), kind: 'service' as const, price_is_minimum: true };
  const { id: long } = salon.shop.db.insert(items, { ...colour, duration_minutes: 180 });
  salon.shop.db.insert(items, { ...named('Paket kosong'), kind: 'bundle', revenue_class: 'service' });
  const page = (await server.nobody.get(path)).body;
  expect(page).toContain('Potong + keramas, 65.000');
  expect(page).toContain('Cat rambut, mulai 250.000');
  expect(page).not.toContain('Paket kosong');
  // Three hours, of which the last one would come after closing.
  const tooLong = { clock: '19:00', item_id: long };
  for (const wrong of [
    { clock: '22:00' },
    tooLong,
    { item_id: crypto.randomUUID() },
    { day: '2026-07-14' },
  ]) {
    expect((await ask(wrong)).body.trouble).toMatch(/Jam itu/);
  }
  const sent = { client_event_id: crypto.randomUUID() };
  expect((await ask(sent)).body.state).toBe('open');

  const { requests } = (await salon.till.get(`/v1/site-requests?outlet_id=${salon.shop.outlet.id}`)).body;
  expect(requests).toMatchObject([{ kind: 'service_booking', wanted_at: salon.at(`${day} 10:00`) }]);
  await salon.book(`${day} 11:00`, { site_request_id: requests[0].id });
  expect((await server.nobody.post(`${path}/placed`, sent)).body).toMatchObject({
    state: 'accepted',
    about: expect.stringMatching(/Potong \+ keramas, Andi\n.*11\.00/),
  });
  // As soon and as far ahead as the salon wants it, or not at all.
  const { db, outlet, owner } = salon.shop;
  const rules = `/v1/outlets/${outlet.id}/booking-settings`;
  const { version } = (await owner.get(rules)).body;
  await owner.patch(rules, { lead_min: 1440, horizon_days: 3, expected_version: version });
  for (const wrong of [{ day: '2026-07-15', clock: '20:00' }, { day: '2026-07-20' }])
    expect((await ask(wrong)).body.trouble).toMatch(/Jam itu/);
  expect((await ask({ day: '2026-07-18', phone: '0812 0000 119' })).body.state).toBe('open');
  await owner.patch(`/v1/site-order-settings?outlet_id=${outlet.id}`, { paused: true });
  expect((await ask()).body.trouble).toMatch(/telepon/);
  expect(db.list(siteRequests, { status: 'open' })).toHaveLength(1);
  // It takes no orders to be fetched.
  const order = { ...sent, client_event_id: crypto.randomUUID(), name: 'Rina', phone: '0812 0000 118' };
  expect((await server.nobody.post(path, { ...order, lines: [] })).body.state).toBeUndefined();
});

test('whoever asked for a visit reads what is still to be paid ahead, and that they have called it off themselves', async () => {
  const path = `/pesan/${salon.shop.outlet.id}`;
  const sent = { client_event_id: crypto.randomUUID() };
  const wish = { name: 'Rina', phone: '0812 0000 118', day, clock: '10:00', party_size: 1 };
  await server.nobody.post(`${path}/reserve`, { ...sent, ...wish, item_id: salon.cut });
  const [request] = salon.shop.db.list(siteRequests);
  const asked = { contact_phone_e164: '0812 0000 125', dp_amount: 24_000, site_request_id: request!.id };
  const { id } = (await salon.book(`${day} 10:00`, asked)).body;
  server.timer.run();
  const [told] = server.inbox.list('+628120000125');
  const placed = async () => (await server.nobody.post(`${path}/placed`, sent)).body;
  const { send } = await pageOf(id);
  const unpaid = /DP Rp\s?24\.000 belum dibayar/;
  expect(told?.text.split('\n').at(-1)).toMatch(unpaid);
  expect((await placed()).about).toMatch(unpaid);
  expect(await send()).toMatch(unpaid);
  expect(await send({ act: 'cancel' })).not.toMatch(unpaid);
  expect(await placed()).toMatchObject({ state: 'declined', title: 'Sudah dibatalkan' });
});

test('who asks for a visit hears what the bill will say, and the request keeps the same price', async () => {
  const { shop, till, cut, smoothing } = salon;
  await shop.owner.patch('/v1/tenant', { item_tax_inclusive_default: false });
  shop.db.update(outlets, shop.outlet.id, { ppn_rate: '11', default_service_charge_pct: '5' });
  const size = { item_id: smoothing, name_localized: {}, updated_at: salon.at(`${day} 08:00`) };
  for (const unit_price_minor of [500_000, 200_000])
    shop.db.insert(itemVariants, { ...size, unit_price_minor });

  const path = `/pesan/${shop.outlet.id}`;
  const page = (await server.nobody.get(path)).body;
  expect(page).toContain('Potong + keramas, 75.758');
  expect(page).toContain('Smoothing, mulai 233.100');
  for (const item_id of [cut, smoothing]) {
    const wish = { name: 'Rina', phone: '0812 0000 117', day, clock: '10:00', party_size: 1, item_id };
    await server.nobody.post(`${path}/reserve`, { client_event_id: crypto.randomUUID(), ...wish });
  }
  const { requests } = (await till.get(`/v1/site-requests?outlet_id=${shop.outlet.id}`)).body;
  const quoted = requests.flatMap(({ lines }: SiteRequestRow) => lines.map((line) => line.line_total_quoted));
  expect(new Set(quoted)).toEqual(new Set([75_758, 233_100]));
});

test('nobody undoes what a customer changed once they are here, and money that has gone back is paid anew', async () => {
  const { book, act, at, shop, drawer } = salon;
  const moved = (await book(`${day} 10:00`, phone)).body.id;
  await (await pageOf(moved)).send({ act: 'move', at: at(`${day} 14:00`) });
  await act(moved, 'arrive');
  expect(await matters()).toEqual([]);
  expect((await act(moved, 'undo-link-action')).status).toBe(422);
  expect(bookingOf(moved).status).toBe('arrived');

  const deposit = { payment: { method: 'cash', amount: 30_000 } };
  const giveBack = async (id: string) => act(id, 'cancel', { choice: 'refund' }, await shop.staff('manager'));
  const { id } = (await book(`${day} 18:00`, phone)).body;
  await act(id, 'pay', deposit);
  await (await pageOf(id)).send({ act: 'cancel' });
  await giveBack(id);
  await act(id, 'undo-link-action');
  expect(bookingOf(id)).toMatchObject({ status: 'booked', dp_order_id: null });
  await act(id, 'pay', deposit);
  expect((await giveBack(id)).body.cash_hand_over_minor).toBe(30_000);
  expect(await drawer()).toBe(0);
});

test('whoever answers on a page that still shows the old hour is told of the new one, and asked again', async () => {
  const { book, act, at, andi } = salon;
  const { id } = (await book(`${day} 10:00`, phone)).body;
  const { send } = await pageOf(id);
  const shown = /name="shown" value="([^"]+)"/.exec(await send())![1]!;
  const line = { id: bookingOf(id).lines[0]!.id, starts_at: at(`${day} 11:45`), staff_id: andi };
  expect((await act(id, 'move', { lines: [line] })).status).toBe(200);
  for (const wish of ['confirm', 'cancel']) {
    expect(await send({ act: wish, shown })).toContain('Jam kunjungan ini sudah berubah');
    expect(bookingOf(id)).toMatchObject({ status: 'booked', confirmed_at: null });
  }
  await send({ act: 'confirm', shown: bookingOf(id).starts_at });
  expect(bookingOf(id).confirmed_at).not.toBeNull();
});
