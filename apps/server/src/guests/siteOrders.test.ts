/*
 * Plays guests who order on an outlet's page and the staff who answer them, over HTTP against one
 * test server, and looks into the store where no answer shows enough. The server, the outlet, its
 * till and the latte are made once and shared. Before each test only the counted attempts and the
 * open requests are cleared, while bills, accepted requests and added dishes pile up. A test that
 * changes settings or opening hours therefore has to put them back itself, and the first one
 * counts on no site bill existing yet.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { changeItem } from '../catalog/itemRows.ts';
import { attempts } from '../core/attempts.ts';
import { bookCount, levelOf } from '../stock/ledger.ts';
import { aClose, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { siteRequests } from './siteRows.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let path: string;
let latte: { id: string; sizes: string[] };
/**
 * Counts up so that each order gets a number of its own, 081230000000 first, then 081230000001.
 * Orders from one number would soon be held back, as a test below shows.
 */
let phones = 0;

const event = () => ({ client_event_id: crypto.randomUUID() });
const newPhone = () => `0812${String(30_000_000 + phones++)}`;
/**
 * Reads latte when called, so it works only once beforeAll has run. Two lattes at 28,000 make the
 * 56,000 that tests expect.
 */
const pick = (more: object = {}) => ({
  item_id: latte.id,
  size_id: latte.sizes[0],
  option_ids: [],
  quantity: 2,
  ...more,
});
const anOrder = (more: object = {}) => ({
  ...event(),
  lines: [pick()],
  name: 'Sari',
  phone: newPhone(),
  ...more,
});
/**
 * Each call is a new guest: a fresh client_event_id and a fresh phone, unless the caller passes
 * its own. All of them come from the same address, though.
 */
const send = (more: object = {}) => server.nobody.post(path, anOrder(more));
const list = async () => (await till.get(`/v1/site-requests?outlet_id=${shop.outlet.id}`)).body;

/** Its id, as the tills know it. */
async function sentOrder(more: object = {}): Promise<string> {
  // The order is kept in a variable because its client_event_id is what finds the stored request
  // afterwards.
  const order = anOrder(more);
  expect((await server.nobody.post(path, order)).body).toMatchObject({ state: 'open' });
  return shop.db.first(siteRequests, { client_event_id: order.client_event_id })!.id;
}
/**
 * Without a tap, or with undefined, each call draws a new one and so counts as a different press.
 * Pass the same tap twice to test a repeat.
 */
const accept = (id: string, tap = crypto.randomUUID(), by = till) =>
  by.post(`/v1/site-requests/${id}/accept-order`, { accept_tap: tap });
const setUp = (change: object) =>
  shop.owner.patch(`/v1/site-order-settings?outlet_id=${shop.outlet.id}`, change);

async function addDish(name: string, more: object = {}) {
  const dish = { name_localized: { 'id-ID': name }, kind: 'menu_item', unit_price_minor: 28_000, ...more };
  const { item } = (await shop.owner.post('/v1/items', dish)).body;
  return { id: item.id, sizes: item.variants.map(({ id }: { id: string }) => id) };
}

beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business({ outlet: { pay_mode: 'pay_first', phone: '021 555 1234' } });
  till = await openTill(shop);
  latte = await addDish('Latte');
  path = `/pesan/${shop.outlet.id}`;
});
beforeEach(() => {
  // The server counts attempts across tests. Without this, the many orders sent by one test would
  // bring a 429 to the next.
  for (const { id } of server.store.server.list(attempts)) server.store.server.remove(attempts, id);
  // Open requests count towards the limits per phone and per address, and would also show up in
  // the lists that tests compare.
  for (const { id } of shop.db.list(siteRequests, { status: 'open' })) shop.db.remove(siteRequests, id);
});
// Runs after a failed test too, so a faked date can't leak into the next one.
afterEach(() => vi.useRealTimers());
afterAll(() => server.close());

test('an order from home becomes one bill and one ticket, whichever tills accept it', async () => {
  // The name holds outer blanks, a line break and U+202E, which turns the direction of writing.
  // All must be gone in what the till reads.
  const order = anOrder({ name: '  Sari\n\u202eBudi ', phone: '0812-3456 7890' });
  await server.nobody.post(path, order);
  // The same client_event_id again, as from a page that got no answer. The list below must still
  // hold one request.
  await server.nobody.post(path, order);
  const { requests } = await list();
  expect(requests).toMatchObject([
    {
      contact_name: 'Sari Budi',
      contact_phone: '+6281234567890',
      quote_total_minor: 56_000,
      lines: [{ name: 'Latte', quantity: 2, line_total_quoted: 56_000 }],
      prior_orders: 0,
    },
  ]);

  const [{ id }] = requests;
  const [tap, other] = [crypto.randomUUID(), await shop.staff('waiter')];
  // The first and the third share a tap, the second has its own. So one wins, the other till gets
  // 409, and the repeat gets 200 with the winner's order.
  const answers = await Promise.all([
    accept(id, tap),
    accept(id, undefined, other as never),
    accept(id, tap),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([200, 409, 200]);
  expect(answers[1]!.body.error).toBe('site_request_taken');
  expect(answers[0]!.body).toMatchObject({ idempotent: false, total_minor: 56_000 });
  // Compares the whole body: apart from the two flags, a repeat must not differ from the first
  // answer, not even in the order number.
  expect(answers[2]!.body).toEqual({ ...answers[0]!.body, idempotent: true, same_tap: true });

  // Matching an array also checks its length, so this proves that three presses made one bill. It
  // holds only while no earlier test has accepted an order.
  const bills = shop.db.list(orders, { source: 'site' });
  expect(bills).toMatchObject([{ fulfillment_type: 'takeaway', customer_name: 'Sari Budi', status: 'open' }]);
  const take = () => till.post('/v1/guest-rounds/tickets', { ...event(), outlet_id: shop.outlet.id });
  expect((await take()).body.tickets).toMatchObject([
    { table_code: '', customer_name: 'Sari Budi', dishes: 2 },
  ]);
  // Taking tickets hands them out once; the second call finds nothing left to print.
  expect((await take()).body.tickets).toEqual([]);

  const { order_number, order_id } = answers[0]!.body;
  const placed = await server.nobody.post(`${path}/placed`, { client_event_id: order.client_event_id });
  expect(placed.body).toMatchObject({ state: 'accepted', about: expect.stringContaining(order_number) });
  expect((await list()).accepted_food).toMatchObject([{ id, order_id, order_number }]);
  const line = { item_id: latte.id, quantity: 2, unit_price_minor: 28_000 };
  const paid = aClose([{ ...line, line_subtotal: 56_000, line_total: 56_000 }]);
  expect((await till.post(`/v1/orders/${order_id}/close-and-pay`, paid)).status).toBe(200);
  // Accepted food stays on the tills' list until its bill is paid.
  expect((await list()).accepted_food).toEqual([]);
});

test('a guest reads which dishes still stand, and that nobody makes any of them', async () => {
  const { id, sizes } = await addDish('Donat Gula');
  const order = anOrder({ lines: [pick({ item_id: id, size_id: sizes[0], quantity: 1 }), pick()] });
  await server.nobody.post(path, order);
  const [request] = (await list()).requests;
  const { order_id } = (await accept(request.id)).body;
  const read = async () =>
    (await server.nobody.post(`${path}/placed`, { client_event_id: order.client_event_id })).body;
  const cancel = async (name: string) => {
    // Found by name within this order, since other tests have ordered lattes too.
    const line = shop.db.first(orderItems, { order_id, name })!;
    const gone = { ...event(), state: 'cancelled', reason: 'Habis' };
    expect((await till.patch(`/v1/order-items/${line.id}/kitchen-state`, gone)).status).toBe(200);
  };
  const { about } = await read();
  expect(about).toContain('\n1 × Donat Gula\n2 × Latte\n');
  await cancel('Latte');
  const left = await read();
  expect(left).toMatchObject({ state: 'accepted', about: about.replace('2 × Latte\n', '') });
  // Which the page would take for no news.
  expect(about.startsWith(left.about)).toBe(false);
  await cancel('Donat Gula');
  // With the last dish cancelled, the guest reads declined, although a till had accepted the
  // request.
  expect(await read()).toEqual({ state: 'declined', title: 'Sudah dibatalkan', about: '' });
});

test('prices are those of food to take away, and a total that has changed is asked about', async () => {
  const { id, sizes } = await addDish('Mocha');
  const cheaper = {
    channel: 'takeaway',
    is_active: true,
    mode: 'fixed',
    price_minor: 20_000,
    variant_id: sizes[0],
  };
  // Only the takeaway price drops, from 28,000 to 20,000, so a basket at 28,000 would mean that
  // the wrong channel was asked.
  await shop.owner.post(`/v1/items/${id}/channel-prices`, cheaper);
  const lines = [pick({ item_id: id, size_id: sizes[0], quantity: 1 })];
  const { body } = await server.nobody.post(`${path}/basket`, { lines });
  expect(body.total).toBe('Rp 20.000');
  // Here total is what the guest saw. If it differs from the worked out one, the order is held
  // back and the new total named; sent again with that, it goes through.
  expect((await send({ lines, total: 'Rp 1' })).body.trouble).toContain('Rp 20.000');
  expect((await send({ lines, total: body.total })).body.state).toBe('open');
});

// The blank name includes a zero width space, which looks empty but isn't. The two hours lie a day
// back and a week ahead, and both get the same answer.
test.each([
  ['without a name', { name: ' \u200b ' }, /nama/],
  ['with a number that nobody has', { phone: '12345' }, /nomor/i],
  ['for yesterday', { wanted_at: new Date(Date.now() - 86_400_000).toISOString() }, /Jam itu/],
  ['for next week', { wanted_at: new Date(Date.now() + 7 * 86_400_000).toISOString() }, /Jam itu/],
])('nothing is ordered %s', async (_, more, trouble) => {
  expect((await send(more)).body.trouble).toMatch(trouble);
  expect((await list()).requests).toEqual([]);
});

test('whoever orders again and again waits for an answer first', async () => {
  const phone = newPhone();
  const states = [];
  // The second spelling has +62 in place of the leading 0. If the two counted as different phones,
  // the third order would be only the second of its spelling and would pass.
  for (const typed of [phone, phone.replace(/^0/, '+62 '), phone])
    states.push((await send({ phone: typed })).body);
  expect(states.map(({ state }) => state)).toEqual(['open', 'open', undefined]);
  // Three orders were sent above, so these make 20 and the next one is the 21st. Refused orders
  // count as well, since most of these already exceed what one address may have waiting.
  for (let i = 0; i < 17; i++) await send();
  expect((await send()).status).toBe(429);
  // The limit belongs to one outlet's page: the same sender still gets through at another.
  const other = await server.business();
  expect((await server.nobody.post(`/pesan/${other.outlet.id}`, anOrder())).status).toBe(200);
});

test('a family orders behind one address, which never fills the page for everybody', async () => {
  for (let i = 0; i < 5; i++) expect((await send()).body).toMatchObject({ state: 'open' });
  expect((await send()).body.trouble).toMatch(/dari koneksi ini/);
  // Five are waiting. Four are moved to another address, which leaves one for this sender and
  // makes room for the next order.
  const [answered, ...waiting] = shop.db.list(siteRequests, { status: 'open' });
  expect(JSON.stringify(await list())).not.toContain(answered!.address_hash);
  // What others have sent is not theirs.
  for (const { id } of waiting) shop.db.update(siteRequests, id, { address_hash: 'of somebody else' });
  expect((await send()).body).toMatchObject({ state: 'open' });
});

test('a break and closing time end it for guests, who still see the menu', async () => {
  const read = async () => (await server.nobody.get(path)).body as string;
  await setUp({ paused: true });
  expect((await send()).body.trouble).toMatch(/belum menerima/);
  expect(await read()).toMatch(/<p role="status".*Latte/s);
  await setUp({ paused: false });
  // Adds 420 minutes to UTC for the wall clock in Jakarta, then cuts HH:MM out of the ISO text. At
  // 05:00 UTC, clock(10) gives 12:10.
  const clock = (minutes: number) =>
    new Date(Date.now() + (420 + minutes) * 60_000).toISOString().slice(11, 16);
  // It would be ready after everybody has gone.
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: clock(-120), closes_at: clock(10) });
  expect((await send()).body.trouble).toMatch(/belum menerima/);
  // The outlet is shared, so the narrow hours must not stay for the tests that follow.
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '', closes_at: '' });
  expect(await read()).not.toContain('<p role="status"');
});

test.each(['id', 'en', 'zh'])('the menu has whole sentences and prices in the language %s', async (lang) => {
  await addDish('Ikan Bakar', { price_is_minimum: true });
  const { body } = await server.nobody.get(`${path}?lang=${lang}`);
  // Keeps only what comes before the first script. Below, the styles are cut off too, so that just
  // the visible page is searched for placeholders nobody filled in.
  const [shown] = (body as string).split('<script');
  expect(shown).toMatch(/<small>[^<{]+<\/small> 28\.000/);
  expect(shown!.split('</style>')[1]).not.toMatch(/\{\w+\}/);
});

test('the hour at which somebody comes decides what they can have', async () => {
  // Half past ten on a Wednesday in Jakarta.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T03:30:00Z') });
  const served = async (name: string, starts_at: string, ends_at: string) => {
    const { id, sizes } = await addDish(name);
    // Written straight to the store. Day 3 is Wednesday, the weekday of the faked date.
    changeItem(shop.db, id, { availability_windows: [{ day_of_week: 3, starts_at, ends_at }] });
    return pick({ item_id: id, size_id: sizes[0] });
  };
  const breakfast = await served('Bubur Ayam', '06:00', '11:00');
  const lunch = await served('Soto Betawi', '11:00', '15:00');
  expect((await server.nobody.get(path)).body).toMatch(/Soto Betawi.*Mulai 11\.00/s);
  const timesOf = async (...lines: object[]) => (await server.nobody.post(`${path}/basket`, { lines })).body;
  // Breakfast ends at 11:00, so 10.50 is the last time offered, while lunch starts at 11.00. The
  // two have no time in common, hence the trouble when both are in one basket.
  expect((await timesOf(breakfast)).times.at(-1).label).toContain('10.50');
  expect((await timesOf(lunch)).times[0].label).toBe('11.00');
  expect((await timesOf(breakfast, lunch)).trouble).toMatch(/jam yang sama/);
  // Noon in Jakarta, when breakfast is over and lunch is served.
  const wanted_at = '2026-07-15T05:00:00.000Z';
  expect((await send({ lines: [breakfast], wanted_at })).body.trouble).toMatch(/berubah/);
  const id = await sentOrder({ lines: [lunch], wanted_at });
  // It is still 10:30, before lunch begins. Accepting works because the dishes are looked up for
  // the hour at which the guest comes, not for the hour of the press.
  expect((await accept(id)).status).toBe(200);
});

test('who reads the menu before anybody has opened hears when to come back, and of each dish only its own hours', async () => {
  // 10:05 in Jakarta, five minutes after opening, so only the pause stands in the way and the page
  // asks guests to try again shortly.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T03:05:00Z') });
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '10:00', closes_at: '22:00' });
  const { id } = await addDish('Soto Betawi');
  const lunch = { day_of_week: 3, starts_at: '11:00', ends_at: '15:00' };
  changeItem(shop.db, id, { availability_windows: [lunch] });
  await setUp({ paused: true });
  const read = async () => (await server.nobody.get(path)).body as string;
  const early = await read();
  expect([...new Set(early.match(/Mulai [\d.]+/g))]).toEqual(['Mulai 11.00']);
  expect(early).toMatch(/role="status">.*coba beberapa saat lagi/);
  // Midnight in Jakarta, ten hours before opening. Now the opening hours are named, although the
  // pause is still on.
  vi.setSystemTime(new Date('2026-07-14T17:00:00Z'));
  expect(await read()).toMatch(/role="status">.*Jam buka 10\.00–22\.00.*Soto Betawi/s);
  await setUp({ paused: false });
  await shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { opens_at: '', closes_at: '' });
});

test('a pause of a busy evening is over the next day, and one without an end stays', async () => {
  // Finds out by really sending an order, so each call that gets through leaves an open request
  // behind.
  const isPaused = async () => (await send()).body.trouble !== undefined;
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString();
  await setUp({ paused: true, only_today: true });
  expect([await isPaused(), (await list()).is_paused_today]).toEqual([true, true]);
  // Runs the timed work as if a day had passed. It ends the pause set with only_today, but not the
  // one set without it further down.
  server.timer.run(tomorrow);
  expect([await isPaused(), (await list()).is_paused_today]).toEqual([false, false]);
  await setUp({ paused: true });
  server.timer.run(tomorrow);
  expect([await isPaused(), (await list()).is_paused_today]).toEqual([true, false]);
  await setUp({ paused: false });
});

test('an order that nobody answers lapses, and can’t be accepted any more', async () => {
  const order = anOrder();
  await server.nobody.post(path, order);
  const { id } = shop.db.first(siteRequests, { client_event_id: order.client_event_id })!;
  // Moves the end into the past instead of waiting for it.
  shop.db.update(siteRequests, id, { expires_at: new Date(Date.now() - 1000).toISOString() });
  const isExpired = async () => {
    expect((await accept(id)).body.error).toBe('site_request_expired');
    expect((await server.nobody.post(path, order)).body.state).toBe('expired');
  };
  // No timer has been run yet in this test: the time alone must be enough to refuse the till and
  // to tell the guest.
  await isExpired();
  // Tills still show it for a while, so that somebody can apologise.
  server.timer.run();
  expect((await list()).requests).toMatchObject([{ id }]);
  // Twenty minutes later the request is marked as expired and leaves the list. Both sides must
  // still get the same answers as before.
  server.timer.run(new Date(Date.now() + 20 * 60_000).toISOString());
  expect(shop.db.get(siteRequests, id).status).toBe('expired');
  expect((await list()).requests).toEqual([]);
  await isExpired();
  const declined = await till.post('/v1/site-requests/decline', { ids: [id], reason: 'Penuh' });
  expect(declined.body.requests).toEqual([]);
});

test('a declined guest reads why', async () => {
  const order = anOrder();
  await server.nobody.post(path, order);
  const [{ id }] = (await list()).requests;
  await till.post('/v1/site-requests/decline', { ids: [id], reason: ' Dapur penuh ' });
  // A declined request is no longer open, so accepting it meets the same refusal as one that
  // another till took.
  expect((await accept(id)).body.error).toBe('site_request_taken');
  const { body } = await server.nobody.post(`${path}/placed`, { client_event_id: order.client_event_id });
  expect(body).toMatchObject({ state: 'declined', about: 'Dapur penuh' });
});

test('ready reasons come in the language in which the outlet writes, and changed ones stay', async () => {
  const reasons = async () => (await list()).decline_reasons;
  const writeIn = (message_locale: string) =>
    shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { message_locale });
  await writeIn('en');
  // As a till has stored them that paused the orders for a while.
  await setUp({ decline_reasons: ['Dapur sedang penuh', 'Bahannya habis', 'Sudah mau tutup'] });
  expect(await reasons()).toContain('The kitchen is too busy');
  await writeIn('id');
  expect(await reasons()).toContain('Dapur sedang penuh');
  // One reason fewer than the ready list makes it the outlet's own, which is no longer translated.
  const own = ['Dapur sedang penuh', 'Bahannya habis'];
  await setUp({ decline_reasons: own });
  await writeIn('en');
  expect(await reasons()).toEqual(own);
  // Later tests read Indonesian texts.
  await writeIn('id');
});

test('what has sold out meanwhile is named, and nothing is cooked', async () => {
  const { id, sizes } = await addDish('Donat Gula');
  const request = await sentOrder({ lines: [pick(), pick({ item_id: id, size_id: sizes[0] })] });
  await shop.owner.post(`/v1/items/${id}/temp-out`, event());
  const answer = await accept(request);
  // Names only the doughnut. The latte of the same order is still there and must not be listed.
  expect(answer).toMatchObject({ status: 422, body: { items: ['Donat Gula'] } });
  // Still open, so a till can decline it or try again.
  expect(shop.db.find(siteRequests, request)).toHaveProperty('status', 'open');
});

test('what nobody has fetched was cooked all the same: its eggs are gone', async () => {
  const good = { name_localized: { 'id-ID': 'Telur' }, kind: 'good', is_inventory_tracked: true };
  const { item: eggs } = (await shop.owner.post('/v1/items', { ...good, unit_price_minor: 0 })).body;
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: eggs.variants[0].id };
  // The count lies a minute back, before anything is cooked.
  bookCount(shop.db, { ...shelf, counted: 10, at: new Date(Date.now() - 60_000).toISOString() });
  const rice = await addDish('Nasi Goreng');
  const recipe = { component_item_variant_id: shelf.item_variant_id, quantity: '2' };
  expect((await shop.owner.post(`/v1/items/${rice.id}/recipe`, recipe)).status).toBeLessThan(300);
  const id = await sentOrder({ lines: [pick({ item_id: rice.id, size_id: rice.sizes[0], quantity: 1 })] });
  await accept(id);
  shop.db.update(siteRequests, id, { wanted_at: new Date(Date.now() - 1000).toISOString() });
  expect((await shop.owner.post(`/v1/site-requests/${id}/no-show`, event())).status).toBe(204);
  // Ten eggs less the two of the recipe. Ten would mean that the no-show had put them back.
  expect(levelOf(shop.db, shelf)?.quantity).toBe('8');
});

test('whoever leaves three orders behind is blocked, until they are forgiven', async () => {
  const phone = newPhone();
  const manager = await shop.staff('manager');
  const leave = async () => {
    const id = await sentOrder({ phone });
    await accept(id);
    // Before the hour at which the guest is due, not even a manager can report a no-show.
    const early = await manager.post(`/v1/site-requests/${id}/no-show`, event());
    expect(early.body.error).toBe('site_order_not_due');
    // Makes the order overdue, so that the till's refusal below is about who asks and no longer
    // about the time.
    shop.db.update(siteRequests, id, { wanted_at: new Date(Date.now() - 1000).toISOString() });
    expect((await till.post(`/v1/site-requests/${id}/no-show`, event())).body.error).toBe(
      'manager_override_required',
    );
    expect((await manager.post(`/v1/site-requests/${id}/no-show`, event())).status).toBe(204);
    expect(shop.db.get(orders, shop.db.get(siteRequests, id).order_id!).status).toBe('voided');
  };
  for (let i = 0; i < 3; i++) await leave();
  // Same phone, but nothing of it is waiting any more, so it is the three no-shows that stop this
  // order.
  expect((await send({ phone })).body.trouble).toMatch(/tidak bisa memesan/);
  const [{ phone: blocked }] = (await shop.owner.get('/v1/site-order-settings')).body.blocked;
  await shop.owner.post('/v1/site-order-settings/unblock', { phone: blocked });
  const id = await sentOrder({ phone });
  const [{ prior_orders, prior_no_shows }] = (await list()).requests;
  // Unblocking lets the guest order again but wipes nothing: tills still see three orders and
  // three no-shows.
  expect({ id, prior_orders, prior_no_shows }).toEqual({ id, prior_orders: 3, prior_no_shows: 3 });
});

test('a cook reads no names and numbers of guests', async () => {
  // One accepted and one open, so that both lists have something to hide. The till's own list at
  // the end proves that the open one exists.
  await accept(await sentOrder());
  await sentOrder();
  const cook = await shop.staff('kitchen');
  const { body } = await cook.get(`/v1/site-requests?outlet_id=${shop.outlet.id}`);
  expect([...body.requests, ...body.accepted_food]).toEqual([]);
  expect((await list()).requests).toHaveLength(1);
});

test('a till of another outlet answers nothing here', async () => {
  // Staff of the same business, but assigned to an outlet other than this one. Accepting and
  // declining must both end in 403.
  const far = await shop.staff('cashier', { outlet_ids: [crypto.randomUUID()] });
  const id = await sentOrder();
  const answers = [
    await accept(id, undefined, far as never),
    await far.post('/v1/site-requests/decline', { ids: [id], reason: 'x' }),
  ];
  expect(answers.map(({ status }) => status)).toEqual([403, 403]);
});
