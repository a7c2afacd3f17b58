/*
 * Runs kitchen tickets through a real test server: orders go in over HTTP, then tablets and tills
 * claim, extend, release, confirm or dismiss the print jobs that come of them. Each test starts
 * with a new business whose kitchen has a display and prints on its own device; tests about
 * printing tills change those settings first. Nobody waits for time to go by: `pass` moves the
 * jobs into the past instead. Many steps depend on the one before, because a claim leases a job
 * and also makes its device known as a printer.
 */
import { randomUUID } from 'node:crypto';
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { devices } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { kitchenPrints } from './printJobs.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let tablet: ReturnType<typeof aTablet>;
beforeEach(async () => {
  shop = await server.business();
  shop.db.update(outlets, shop.outlet.id, { uses_kds: true, kitchen_print_mode: 'kitchen_device' });
  // Comes after `shop` is set, because `aTablet` pairs its device with whatever shop is current.
  tablet = aTablet();
});

const aTablet = () => {
  const device = shop.device('kds');
  shop.db.update(devices, device.deviceId, { print_capable: true });
  const post = (what: string, body: object) => device.post(`/v1/kitchen/print/${what}`, body);
  return {
    post,
    get: device.get,
    // `stations` is left out altogether when not given: the route takes a missing list for a
    // device that prints for all, which then leaves alone the stations that others print for.
    claim: async (stations?: string[]): Promise<KitchenPrintJob[]> =>
      (await post('claim', { limit: 10, ...(stations && { stations }) })).body.jobs,
  };
};
/**
 * `about` is spread last, so a test can replace anything, even the two lines. Unless it does, Teh
 * is for the Bar and Soto for the Grill, which gives one ticket that two printers can share.
 */
const send = (about: object = {}) => {
  const lines = [
    aLine({ open_name: 'Teh', kitchen_station: 'Bar' }),
    aLine({ open_name: 'Soto', kitchen_station: 'Grill' }),
  ];
  const order = { ...anOrder(shop.outlet.id, { lines }), kitchen_print_client_mode: 'kitchen_device' };
  return shop.owner.post('/v1/orders', { ...order, ...about });
};
const ownerOf = async (about?: object) => (await send(about)).body.kitchen_print_owner;
const names = (jobs: KitchenPrintJob[]) => jobs.flatMap(({ lines }) => lines.map(({ name }) => name));
/** As if everything so far had happened that much earlier. */
const pass = (seconds: number) => {
  const before = (time: string | null) => time && new Date(Date.parse(time) - seconds * 1000).toISOString();
  // Moves the age and the lease of the jobs, but not `print_claimed_at` of the devices. A printer
  // therefore stays as present as it was, unless a test changes that field itself.
  for (const { id, created_at, leased_until } of shop.db.list(kitchenPrints)) {
    const change = { created_at: before(created_at)!, leased_until: before(leased_until) };
    shop.db.update(kitchenPrints, id, change);
  }
};
const till = () => shop.device('cashier').deviceId;
const overdue = async (): Promise<KitchenPrintJob[]> =>
  (await shop.owner.get(`/v1/kitchen/print/overdue?outlet_id=${shop.outlet.id}`)).body.jobs;

test('the till prints whatever the kitchen’s device can’t have', async () => {
  // No device has claimed anything yet, so the till keeps the ticket. The empty claim on the next
  // line still matters: it makes the tablet known as a printer, and the same order then goes to
  // the kitchen.
  expect(await ownerOf({ kitchen_till_prints: true })).toBe('cashier');
  expect(await tablet.claim()).toEqual([]);
  expect(await ownerOf({ kitchen_till_prints: true })).toBe('kitchen');
  expect(await ownerOf({ kitchen_printed: true })).toBe('cashier');
  // It hasn't heard yet that the kitchen prints.
  expect(await ownerOf({ kitchen_print_client_mode: 'cashier' })).toBe('cashier');
  expect(await ownerOf({ kitchen_print_client_mode: 'cashier', kitchen_needs_printer: true })).toBe(
    'kitchen',
  );
  // These two are the orders that were answered with 'kitchen'; the three that fell to the cashier
  // left nothing to claim.
  expect(await tablet.claim()).toHaveLength(2);
});

test.each([
  ['the number on the receipt, which couldn’t wait', false, 'OFFLINE-0004'],
  ['the number that the kitchen’s tablet has printed by then', true, '0001'],
])('the kitchen calls %s', async (_, isPrinted, called) => {
  const client_event_id = randomUUID();
  await send({ client_event_id, fulfillment_type: 'takeaway' });
  // With this claim the job has a holder, so the number from the receipt comes too late and the
  // kitchen keeps 0001. Without it nothing is on paper yet, and OFFLINE-0004 is taken over.
  if (isPrinted) await tablet.claim();
  const about = { round: client_event_id, number: 'OFFLINE-0004' };
  const { body } = await shop.owner.post('/v1/kitchen/print/number-on-paper', about);
  expect(body).toEqual({ called });
  // Lets the tablet's lease run out in the second case; the ticket would otherwise still be held
  // and the claim below would come back empty.
  pass(60);
  expect((await tablet.claim())[0]!.order_number).toBe(called);
});

test('two devices, one of them for the bar, print each dish once', async () => {
  await send();
  const bar = aTablet();
  // Asks for 'bar' while the line says 'Bar': stations are compared by their key, not by their
  // spelling.
  const [job] = await bar.claim(['bar']);
  expect(names([job!])).toEqual(['Teh']);
  // The bar has leased the whole job, not just its own line, so the Soto has to wait until the bar
  // gives the job back.
  expect(await tablet.claim()).toEqual([]);
  // Naming the printed station marks the Teh as done and frees the rest. As the job isn't in
  // `maybe_printed`, the tablet then gets the Soto without a warning that it may be on paper.
  await bar.post('release', { job_ids: [job!.id], printed_stations: { [job!.id]: ['Bar'] } });
  expect(await bar.claim(['bar'])).toEqual([]);
  const rest = await tablet.claim();
  expect([names(rest), rest[0]!.maybe_printed]).toEqual([['Soto'], false]);
  await tablet.post('confirm', { job_ids: [job!.id] });
  // Long enough for any lease to end and for an open ticket to be overdue, so two empty lists mean
  // that the job has really ended.
  pass(60);
  expect([await tablet.claim(), await overdue()]).toEqual([[], []]);
});

test('a device that prints for all leaves the bar to the one that prints for it, while that is there', async () => {
  const bar = aTablet();
  const isAsked = async () => (await bar.get('/v1/devices/me')).body.is_printed_elsewhere;
  expect(await isAsked()).toBe(false);
  await tablet.claim();
  expect(await isAsked()).toBe(true);
  // Finds no ticket, but from here on the bar counts as printed for. That is why the tablet's next
  // claim holds the Soto alone.
  expect(await bar.claim(['Bar'])).toEqual([]);
  await send();
  const [rest] = await tablet.claim();
  expect(names([rest!])).toEqual(['Soto']);
  // The tablet confirms the job as a whole, yet the Teh stays open: a line whose station another
  // device prints for isn't counted as printed by this one.
  await tablet.post('confirm', { job_ids: [rest!.id] });
  expect(names(await bar.claim(['Bar']))).toEqual(['Teh']);
  pass(60);
  // With no claim on record the bar is no longer there, and the device that prints for all takes
  // its dishes as well. The minute before that ended the bar's own lease.
  for (const { id } of shop.db.list(devices)) shop.db.update(devices, id, { print_claimed_at: null });
  expect(names(await tablet.claim())).toEqual(['Teh']);
});

test('what a silent device had goes to another one, which knows that it may be on paper', async () => {
  await send();
  const [job] = await tablet.claim();
  const job_ids = [job!.id];
  pass(25);
  // The extension starts the half minute anew. At 50 seconds after the claim, just 25 have gone by
  // since then and the other tablet gets nothing; 10 more make 35, and the job is free.
  expect((await tablet.post('extend', { job_ids })).status).toBe(204);
  pass(25);
  const other = aTablet();
  expect(await other.claim()).toEqual([]);
  pass(10);
  expect(await other.claim()).toMatchObject([{ id: job!.id, maybe_printed: true }]);
  expect(await tablet.post('extend', { job_ids })).toMatchObject({
    status: 409,
    body: { error: 'not_claimer' },
  });
  // The tablet no longer holds the job, so its release must not end the lease of the other one. If
  // it did, the claim after it would find the ticket.
  await tablet.post('release', { job_ids });
  expect(await tablet.claim()).toEqual([]);
});

test('a ticket that may come out once there is paper isn’t sent there again, and after a till has tried, a person decides', async () => {
  await send();
  const [job] = await tablet.claim();
  const maybe_printed = [job!.id];
  // The job is given back as doubtful, which notes this tablet among those that doubt it. Its
  // later claims pass the job over, while tills still see it once it is overdue.
  await tablet.post('release', { job_ids: maybe_printed, maybe_printed });
  expect(await tablet.claim()).toEqual([]);
  pass(50);
  const [late] = await overdue();
  expect([late!.maybe_printed, late!.stale]).toEqual([true, undefined]);
  const device_id = till();
  await shop.owner.post('/v1/kitchen/print/fallback-claim', { job_id: job!.id, device_id });
  // The owner is no paired device, so this doubt is noted as that of a till. After it the ticket
  // is still listed, but as stale.
  await shop.owner.post('/v1/kitchen/print/release', { job_ids: maybe_printed, maybe_printed, device_id });
  expect(await overdue()).toMatchObject([{ stale: true }]);
});

test('a till stands in for late tickets, one till for each, and leaves out what was cancelled', async () => {
  const { body } = await send();
  const told: string[] = [];
  server.events.subscribe(({ event }) => void ('kind' in event && told.push(event.kind)));
  // The two steps stand on either side of the limit: a ticket of 40 seconds isn't overdue yet, one
  // of 50 is.
  pass(40);
  expect(await overdue()).toEqual([]);
  pass(10);
  server.timer.run();
  expect(told).toContain('kitchen_overdue');
  // Cancels the first line, the Teh. The job keeps both line ids, and what was cancelled is left
  // out when the ticket is put together.
  await shop.owner.patch(`/v1/order-items/${body.line_ids[0]}/kitchen-state`, {
    client_event_id: randomUUID(),
    state: 'cancelled',
    reason: 'Salah',
  });
  const [late] = await overdue();
  expect([names([late!]), late!.stale]).toEqual([['Soto'], undefined]);
  const claim = async () =>
    (await shop.owner.post('/v1/kitchen/print/fallback-claim', { job_id: late!.id, device_id: till() })).body
      .job;
  // The first till leases the job. The second gets null rather than an error, as a held job is
  // simply not handed out again.
  expect(await claim()).toMatchObject({ maybe_printed: false });
  expect(await claim()).toBeNull();
  // After a quarter of an hour the lease is long over and the ticket is stale: devices in the
  // kitchen no longer get it, and it stays in the list until somebody dismisses it.
  pass(900);
  expect(await overdue()).toMatchObject([{ stale: true, maybe_printed: true }]);
  expect(await tablet.claim()).toEqual([]);
  await shop.owner.post('/v1/kitchen/print/dismiss', { job_id: late!.id });
  expect(await overdue()).toEqual([]);
});

// Each row names the share that is paid. Two of five are whole units; a third of a pizza is no
// whole unit and one of three parts, at the price of that part.
test.each([
  ['two of five soups', 5, { units: 2 }, { quantity: 2 }],
  ['a third of a pizza', 1, { units: 0, cut_parts: 3, parts: 1 }, { unit_price_minor: 9_333 }],
])(
  'a guest has paid for %s before its ticket came out: all of it is cooked, once',
  async (_, quantity, part, own) => {
    const till = await openTill(shop);
    const { order_id, line_ids } = (await send({ lines: [aLine({ open_name: 'Soto', quantity })] })).body;
    const split = {
      parent_id: order_id,
      client_event_id: randomUUID(),
      lines: [{ order_item_id: line_ids[0], ...part }],
    };
    const paid = await till.post(`/v1/orders/${randomUUID()}/close-and-pay`, aClose([aLine(own)], { split }));
    expect(paid.body.status).toBe('closed');
    const [job] = await tablet.claim();
    // The list of lines has to match in length too, so one line with the full quantity also shows
    // that the paid share doesn't come out as a second dish. The ticket stays with the order that
    // was split.
    expect(job).toMatchObject({ order_id, lines: [{ name: 'Soto', quantity: `${quantity}` }] });
  },
);

test('the food of players who take another table follows them, told by whichever till has a printer', async () => {
  const { db, outlet } = shop;
  db.update(outlets, outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
  const till = await openTill(shop);
  const [from, to] = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  rentOut(db, outlet.id, [from!, to!]);
  const event = () => ({ client_event_id: randomUUID() });
  const at = Math.floor(Date.now() / 1000);
  const times = { started_at_device: at, device_sent_at: at, terms: {}, bill: { new: event() } };
  const start = { ...event(), ...times, session_id: randomUUID(), table_id: from, mode: 'open' };
  const { order_id, session } = (await till.post('/v1/rental/sessions', start)).body;
  // In this mode the till prints the dishes itself and no ticket waits for them. The single job
  // found at the end is therefore the one about the move.
  const lines = { ...event(), lines: [aLine({ open_name: 'Mie' })], kitchen_print_client_mode: 'cashier' };
  await till.post(`/v1/orders/${order_id}/lines`, lines);
  const move = { ...event(), type: 'move', target_table_id: to, device_time: at, device_sent_at: at };
  expect((await till.post(`/v1/rental/sessions/${session.id}/events`, move)).status).toBe(204);
  // `prints=1` says that this till has a printer, so it also gets jobs meant for tills, such as
  // this one, and not just what a kitchen device has left lying.
  const query = `outlet_id=${outlet.id}&device_id=${till.deviceId}&prints=1`;
  const { jobs } = (await till.get(`/v1/kitchen/print/overdue?${query}`)).body;
  expect(jobs).toMatchObject([{ moved: { from: 'M1', to: 'M2' }, lines: [{ name: 'Mie' }] }]);
});

test('whoever connects the first printer isn’t asked for the tickets of all that the cooks were told before', async () => {
  shop.db.update(outlets, shop.outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
  const query = `outlet_id=${shop.outlet.id}&device_id=${till()}&prints=1`;
  const toPrint = async () => (await shop.owner.get(`/v1/kitchen/print/overdue?${query}`)).body.jobs.length;
  const byPhone = { kitchen_print_client_mode: 'cashier', kitchen_needs_printer: true };
  await send(byPhone);
  pass(1200);
  // This is the first time that a till says it prints, and the ticket is older than that. The
  // second one is just as old when asked for, but was sent when a printer was known, so it counts.
  expect(await toPrint()).toBe(0);
  await send(byPhone);
  pass(1200);
  expect(await toPrint()).toBe(1);
});

test('a phone that only shows its tickets takes none from a kitchen that reads paper', async () => {
  const { db, outlet, owner } = shop;
  db.update(outlets, outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
  const [paper, phone] = [till(), till()];
  const ask = async (device_id: string, prints: string) => {
    const query = `outlet_id=${outlet.id}&device_id=${device_id}${prints && `&prints=${prints}`}`;
    return names((await owner.get(`/v1/kitchen/print/overdue?${query}`)).body.jobs);
  };
  const stand = async () => {
    const { has_printing_till, has_paper_till } = (await owner.get('/v1/outlets')).body.outlets[0];
    return [has_printing_till, has_paper_till];
  };
  const order = (open_name: string) =>
    send({
      lines: [aLine({ open_name })],
      kitchen_print_client_mode: 'cashier',
      kitchen_needs_printer: true,
    });
  await ask(phone, 'on_screen');
  await order('Soto');
  // Its program was shut meanwhile.
  pass(300);
  expect([await ask(phone, 'on_screen'), await stand()]).toEqual([['Soto'], [true, false]]);

  // The answer isn't looked at: the call is there to make this till known as one with paper.
  // Asking leases nothing, so the Soto is still there for the later lists.
  await ask(paper, '1');
  // The kitchen's till is off over the weekend.
  db.update(devices, paper, { print_claimed_at: new Date(Date.now() - 60 * 3_600_000).toISOString() });
  await order('Teh');
  // A till with paper last heard of 60 hours ago still keeps the tickets from the phone, and they
  // wait for its return.
  expect([await ask(phone, 'on_screen'), await stand()]).toEqual([[], [true, true]]);
  expect(await ask(paper, '1')).toEqual(['Soto', 'Teh']);

  const told: string[] = [];
  server.events.subscribe(({ event }) => void ('kind' in event && told.push(event.kind)));
  // The same till now says that it shows tickets on its screen. With no paper left in the shop the
  // phone gets both tickets. The subscription starts just before, so `told` holds nothing but what
  // this call causes.
  await ask(paper, 'on_screen');
  expect(told).toEqual(['settings_changed']);
  expect([await ask(phone, 'on_screen'), await stand()]).toEqual([
    ['Soto', 'Teh'],
    [true, false],
  ]);
});

test('a till that hasn’t asked since the update keeps no tickets from a phone that only shows them', async () => {
  const { db, outlet, owner } = shop;
  db.update(outlets, outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
  const [before, phone] = [till(), till()];
  // Written straight to the row, so the till is known to have asked but not in which way it
  // prints. That alone must not keep the ticket from the phone.
  db.update(devices, before, { print_claimed_at: new Date().toISOString() });
  await send({ kitchen_print_client_mode: 'cashier', kitchen_needs_printer: true });
  const ask = async (device_id: string, prints: string) => {
    const query = `outlet_id=${outlet.id}&device_id=${device_id}&prints=${prints}`;
    return (await owner.get(`/v1/kitchen/print/overdue?${query}`)).body.jobs.length;
  };
  expect(await ask(phone, 'on_screen')).toBe(1);
  // Now it has said that it is paper.
  await ask(before, '1');
  expect(await ask(phone, 'on_screen')).toBe(0);
});

test('jars from the shelf don’t come out in the kitchen with the soup', async () => {
  shop.db.update(outlets, shop.outlet.id, { uses_kds: false, kitchen_print_mode: 'cashier' });
  const lines = [aLine({ open_name: 'Soto' }), aLine({ open_name: 'Madu', kitchen_station: '-' })];
  await send({ lines, kitchen_print_client_mode: 'cashier', kitchen_needs_printer: true });
  const query = `outlet_id=${shop.outlet.id}&device_id=${till()}&prints=1`;
  expect(names((await shop.owner.get(`/v1/kitchen/print/overdue?${query}`)).body.jobs)).toEqual(['Soto']);
});

test('a round that its till has printed after all is printed nowhere else', async () => {
  const client_event_id = randomUUID();
  expect(await ownerOf({ client_event_id })).toBe('kitchen');
  // The round goes by the event id of its order, which is how the till can name a job whose own id
  // it was never told.
  await shop.owner.post('/v1/kitchen/print/round-printed', {
    outlet_id: shop.outlet.id,
    round: client_event_id,
  });
  expect(await tablet.claim()).toEqual([]);
});

test('only a device that said so when it was paired gets tickets, and only of its own outlet', async () => {
  const plain = await shop.device('kds').post('/v1/kitchen/print/claim', { limit: 1 });
  expect(plain).toMatchObject({ status: 403, body: { error: 'kitchen_device_not_print_capable' } });
  await send();
  // A copy of the outlet under a new id. Moving the job there makes it foreign to the tablet,
  // though it belongs to the same business.
  const elsewhere = shop.db.insert(outlets, { ...shop.outlet, id: undefined, name: 'Blok M' } as never);
  const [job] = shop.db.list(kitchenPrints);
  shop.db.update(kitchenPrints, job!.id, { outlet_id: elsewhere.id });
  expect((await tablet.post('confirm', { job_ids: [job!.id] })).status).toBe(403);
});
