/*
 * Plays through what staff put right after a game has begun: wrong starts and stops, voids, double
 * starts, discounts, fines, overtime, minimum spending and requests to the owner. Every test gets
 * a new business with three units and an open till, at a faked 12:00 UTC, which is 19:00 in the
 * hall. Sessions are mostly driven through the API and then checked on the board and on the lines
 * of their bill. An hour costs 30,000 and 3,000 tax, which most of the expected figures come from.
 */
import { randomUUID } from 'node:crypto';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import type { RentalBoard } from '@meradin/wire/rental/rentalSessions';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { isStanding } from '../bills/lines.ts';
import { orderItems, orders } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { accounts, tenants, users } from '../core/identity.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { outlets } from '../outlet/outlets.ts';
import { bookCount, levelOf } from '../stock/ledger.ts';
import { floorTables } from '../tables/tables.ts';
import { aLine, anOrder, figuresOf, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { linkSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { rentalCategories, rentalPackages } from './configRows.ts';
import { rentOut } from './hall.fixture.ts';

let server: TestServer;
let shop: TestBusiness;
/**
 * More than a plain client: it also carries the till's user, the id of the open shift and an
 * outbox, by which the tests send what was queued offline.
 */
let cashier: Awaited<ReturnType<typeof openTill>>;
let manager: Client;
let units: string[];
let hall: ReturnType<typeof rentOut>;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Faking Date alone leaves real timers running, so requests and polling still work although the
  // clock moves only when a test moves it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
  shop = await server.business();
  cashier = await openTill(shop);
  manager = await shop.staff('manager');
  units = ['M1', 'M2', 'M3'].map(
    (code) => shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' }).id,
  );
  hall = rentOut(shop.db, shop.outlet.id, units);
});
afterEach(() => {
  vi.useRealTimers();
});

const now = () => Math.floor(Date.now() / 1000);
/**
 * Moves on from the faked present, so calls add up: pass(70) and then pass(15) stand 85 minutes
 * after the start.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
/**
 * Stamps the moment of sending by the faked clock. Call it afresh for each request, as the id
 * marks a repeated one.
 */
const written = () => ({ client_event_id: randomUUID(), device_sent_at: now() });
const because = () => ({ client_event_id: randomUUID(), reason: 'Salah' });

/**
 * Starts an open-ended game on M1 with a bill of its own. Whatever `more` names replaces a
 * default, the bill included, so two games can share one.
 */
async function play(more: object = {}, by: Client = cashier) {
  const id = randomUUID();
  const start = {
    session_id: id,
    table_id: units[0],
    mode: 'open',
    started_at_device: now(),
    terms: {},
    bill: { new: { client_event_id: randomUUID() } },
  };
  const { body } = await by.post('/v1/rental/sessions', { ...written(), ...start, ...more });
  const path = (what: string) => `/v1/rental/sessions/${id}/${what}`;
  // Everyday actions go out as the cashier and carry the time of sending. Fields given by the test
  // come last and can replace even the client_event_id.
  const post = (what: string, fields: object, client: Client = cashier) =>
    client.post(path(what), { ...written(), ...fields });
  // Corrections go out as the manager with a reason already filled in, since a cashier alone is
  // refused for most of them.
  const correct = (what: string, fields: object, client = manager) =>
    client.post(path(what), { client_event_id: randomUUID(), reason: 'Salah', ...fields });
  return { id, orderId: body.order_id as string, post, correct };
}
type Played = Awaited<ReturnType<typeof play>>;
const stop = ({ post }: Played) => post('stop', { stopped_at_device: now() });
const wholeBoard = async () =>
  (await cashier.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body as RentalBoard;
const board = async () => (await wholeBoard()).sessions;
/**
 * Cancelled lines are left out, as they stay on the order. Each entry is name, amount without tax,
 * and fixed tax, which is undefined for food and fines.
 */
const timeOn = async (orderId: string) =>
  ((await cashier.get(`/v1/orders/${orderId}`)).body as ActiveOrder).lines
    .filter(({ kitchen_state }) => kitchen_state !== 'cancelled')
    .map(({ name, line_total, tax_amount_fixed }) => [name, line_total, tax_amount_fixed]);
/**
 * By default this pays nothing at all. A test that expects the payment to go through has to hand
 * in figures that match the bill.
 */
const pay = (orderId: string, by: Client = cashier, more: object = {}) =>
  by.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    ...figuresOf([aLine({ unit_price_minor: 0 })]),
    payment: { method: 'cash', amount: 0 },
    ...more,
  });

test('a bill is neither paid, voided nor left out at the close while somebody plays on it', async () => {
  const played = await play();
  // The second unit plays on the first one's bill. After M1 has stopped, M2 alone still holds that
  // bill, and the refusal names it.
  await play({ table_id: units[1], bill: { order_id: played.orderId } });
  await stop(played);
  expect((await pay(played.orderId)).body).toMatchObject({
    error: 'rental_unit_still_playing',
    units: ['M2'],
  });
  const gone = await manager.post(`/v1/orders/${played.orderId}/void`, { ...because(), actor_user_id: '' });
  expect(gone.body.error).toBe('rental_session_on_bill');
  // Leaving the bill out when the shift is closed would void it, so this way is barred just like
  // voiding it directly.
  const close = { counted_cash: 0, closed_by_user_id: cashier.user.id, void_tab_ids: [played.orderId] };
  const closed = await manager.post(`/v1/shifts/${cashier.shiftId}/close`, {
    client_event_id: randomUUID(),
    ...close,
  });
  expect(closed.body.error).toBe('rental_session_on_bill');
});

test('a unit stays on the plan while somebody plays there, though their bill stands at another', async () => {
  const { orderId } = await play();
  // The bill stands at M1, so M2 has no order of its own. Looking at bills alone would let the
  // table be deleted under the players.
  const second = await play({ table_id: units[1], bill: { order_id: orderId } });
  const remove = async () => (await shop.owner.delete(`/v1/tables/${units[1]}`)).body?.error;
  expect(await remove()).toBe('table_occupied');
  pass(60);
  await stop(second);
  expect(await remove()).toBeUndefined();
});

test('the next cashier is told who still plays, how long, and what that comes to', async () => {
  const { orderId } = await play();
  pass(72);
  const left = async () =>
    (await cashier.get(`/v1/shifts/${cashier.shiftId}/handover-report`)).body.open_bills;
  // 72 minutes are charged as five quarters of an hour: 75 minutes are 37,500, and with 3,750 tax
  // 41,250.
  expect(await left()).toMatchObject([{ playing: 'M1 1:12', due_minor: 41_250 }]);

  const ahead = { client_event_id: randomUUID(), method: 'cash', amount: 30_000, bill_total_minor: 41_250 };
  await cashier.post(`/v1/orders/${orderId}/partial-pay`, ahead);
  // What was paid ahead is taken off the running amount: 41,250 less 30,000 leaves 11,250.
  expect(await left()).toMatchObject([{ due_minor: 11_250 }]);
});

test('time goes with a bill that joins another, and gets its own when the old one was closed offline', async () => {
  const [one, two] = [await play(), await play({ table_id: units[1] })];
  // The bill of M2 is absorbed by that of M1 while both still play. The session has to follow, or
  // its time would go onto an order that no longer counts.
  await cashier.post(`/v1/orders/${one.orderId}/absorb`, {
    client_event_id: randomUUID(),
    source_order_id: two.orderId,
  });
  pass(60);
  await stop(two);
  // Only M2 has stopped. M1 still runs on the same bill and has no line yet.
  expect(await timeOn(one.orderId)).toEqual([['Sewa M2 · Reguler', 30_000, 3_000]]);

  const time = { subtotal: 30_000, tax_total: 3_000, grand_total: 33_000 };
  const paid = { ...time, payment: { method: 'cash', amount: 33_000 }, queued: true };
  // Sent straight away this would be refused, because M1 still plays. Out of the queue it is
  // accepted, as the money has already changed hands.
  expect((await pay(one.orderId, cashier.outbox, paid)).status).toBe(200);
  pass(60);
  await stop(one);
  const [left] = await board();
  expect(left).toMatchObject({ id: one.id, status: 'stopped', order_status: 'open' });
  // The old bill is closed by now, so the two hours of M1 stand on a fresh one: 60,000 and 6,000
  // tax.
  expect(await timeOn(left!.order_id!)).toEqual([['Sewa M1 · Reguler', 60_000, 6_000]]);
});

test('a start that was too early is put right also when its time stands on the bill', async () => {
  const played = await play();
  pass(120);
  await stop(played);
  // The game began 120 minutes ago and was stopped just now. Moving the start to 90 minutes ago
  // leaves an hour and a half, 45,000 and 4,500 tax.
  const later = { started_at: now() - 90 * 60 };
  expect((await played.correct('correct', later, cashier)).body.error).toBe('manager_override_required');
  expect((await played.correct('correct', later)).body).toEqual({ adjusted: true });
  expect(await timeOn(played.orderId)).toEqual([['Sewa M1 · Reguler', 45_000, 4_500]]);
  // A start can't lie after the stop, which is now. The answer gives that as the latest possible
  // time, so a till can show it.
  const tooLate = await played.correct('correct', { started_at: now() + 60 });
  expect(tooLate.body).toMatchObject({ error: 'rental_start_out_of_range', max: now() });
});

test('a package keeps its two hours when its start is corrected', async () => {
  const played = await play({ mode: 'package', package_id: hall.twoHours.id });
  // The alarm is set to the end of the package, 7,200 seconds after the start, before the start is
  // moved.
  await played.post('events', { type: 'alarm_set', alarm_at: now() + 7_200, device_time: now() });
  pass(30);
  await played.correct('correct', { started_at: now() });
  // The start moves by 30 minutes and the alarm with it. Had the alarm stayed, these guests would
  // have an hour and a half.
  expect(await board()).toMatchObject([{ alarm_at: now() + 7_200, record: { startedAt: now() } }]);
});

test('nobody pays for a session that is voided, while the food stays', async () => {
  const food = (await cashier.post('/v1/orders', aBill())).body.order_id as string;
  // One game joins a bill that already has tea on it, the other has a bill with nothing but its
  // time.
  const [played, alone] = [await play({ bill: { order_id: food } }), await play({ table_id: units[1] })];
  pass(60);
  await stop(played);
  const why = { reason_code: 'left_at_once' };
  for (const each of [played, alone]) expect((await each.correct('void', why)).status).toBe(204);
  // The bill with the tea is left at its table to be paid. The other has nothing on it any more
  // and is voided below.
  expect(await wholeBoard()).toMatchObject({
    sessions: [],
    left_bills: [{ table_id: units[0], order_id: food }],
  });
  expect(await timeOn(food)).toEqual([['Teh', 5_000, undefined]]);
  expect(shop.db.get(orders, alone.orderId).status).toBe('voided');
});

test('whoever has ordered waits for their game as before when its start is taken back', async () => {
  const food = (await cashier.post('/v1/orders', aBill())).body.order_id as string;
  const [started, wrong] = [await play({ bill: { order_id: food } }), await play({ table_id: units[1] })];
  // What was paid ahead for a unit that nobody wanted goes back, and isn't the next guests'.
  const ahead = { client_event_id: randomUUID(), method: 'cash', amount: 30_000, bill_total_minor: 60_000 };
  await cashier.post(`/v1/orders/${wrong.orderId}/partial-pay`, ahead);
  // Undoing takes back the start itself, for the game on the food bill and for the one that got a
  // bill of its own.
  for (const { post } of [started, wrong]) await post('events', { type: 'undo', device_time: now() });
  const { sessions, left_bills } = await wholeBoard();
  // The food bill isn't listed as left over, since those guests still wait for a game. The one
  // with 30,000 paid ahead is, because that money has to be given back.
  expect([sessions, left_bills?.map(({ order_id }) => order_id)]).toEqual([[], [wrong.orderId]]);
});

const aBill = () =>
  anOrder(shop.outlet.id, { lines: [aLine({ open_name: 'Teh', unit_price_minor: 5_000 })] });

// Minutes decide whether the dishes are taken to have been served. The last column is the stock
// left out of 20.
test.each([
  ['two hours later the guests have eaten, and still pay for that', 120, 'open', ['Es teh', 'Es teh'], 18],
  ['a minute later nobody will', 1, 'voided', [], 20],
])('dishes of a package that is voided: %s', async (_when, minutes, status, left, onShelf) => {
  const { db } = shop;
  const tea = { name_localized: { id: 'Es teh' }, kind: 'menu_item', unit_price_minor: 10_000 } as const;
  const item_id = db.insert(items, { ...tea, is_sellable: true }).id;
  const item_variant_id = db.insert(itemVariants, { item_id, unit_price_minor: 10_000 }).id;
  const { id: outlet_id } = shop.outlet;
  // The count is dated two weeks before the game, so that whatever the package takes is booked
  // after it: 20 less 2 is 18.
  bookCount(db, { outlet_id, item_variant_id, counted: 20, at: '2026-07-01T00:00:00.000Z' });
  db.update(rentalPackages, hall.twoHours.id, { items: [{ item_variant_id, qty: 2 }] });
  const played = await play({ mode: 'package', package_id: hall.twoHours.id });
  pass(minutes);
  expect((await played.correct('void', { reason_code: 'left_at_once' })).status).toBe(204);
  const standing = db.list(orderItems, { order_id: played.orderId }).filter(isStanding);
  // Two pieces in the package stand on the bill as two lines, which is why the name is expected
  // twice.
  expect(standing.map(({ name }) => name)).toEqual(left);
  // Dishes that are taken off the bill also go back into stock, so the early void ends at 20
  // again.
  expect(Number(levelOf(db, { outlet_id, item_variant_id })?.quantity)).toBe(onShelf);
  expect(db.get(orders, played.orderId).status).toBe(status);
});

test('what a package makes its drinks cost is no discount that a cashier would need a manager for', async () => {
  const { db } = shop;
  // The limit is a low 5%, so that the package's price for the drinks would exceed it if it were
  // taken for a manual discount.
  db.update(tenants, db.tenantId!, { manual_discount_limit_pct: 5 });
  const tea = { name_localized: { id: 'Es teh' }, kind: 'menu_item', unit_price_minor: 10_000 } as const;
  const item_id = db.insert(items, { ...tea, is_sellable: true }).id;
  const { id: item_variant_id } = db.insert(itemVariants, { item_id, unit_price_minor: 10_000 });
  db.update(rentalPackages, hall.twoHours.id, { items: [{ item_variant_id, qty: 2 }] });
  const played = await play({ mode: 'package', package_id: hall.twoHours.id });
  pass(120);
  await stop(played);
  const { lines } = (await cashier.get(`/v1/orders/${played.orderId}`)).body as ActiveOrder;
  // The sums are taken from the bill as the server wrote it, so the payment agrees with it exactly
  // and nothing but the discount limit could stand in the way.
  const subtotal = lines.reduce((sum, line) => sum + line.line_subtotal, 0);
  const tax_total = lines.reduce((sum, { tax_amount_fixed = 0 }) => sum + tax_amount_fixed, 0);
  const figures = figuresOf([], { subtotal, tax_total });
  const payment = { method: 'cash', amount: figures.grand_total };
  expect((await pay(played.orderId, cashier, { ...figures, payment })).body.status).toBe('closed');
});

test('a long game lets a cashier take no more off the drinks beside it', async () => {
  shop.db.update(tenants, shop.db.tenantId!, { manual_discount_limit_pct: 20 });
  const played = await play();
  const lines = [aLine({ unit_price_minor: 50_000 })];
  await cashier.post(`/v1/orders/${played.orderId}/lines`, { client_event_id: randomUUID(), lines });
  pass(120);
  await stop(played);
  const less = (discount_total: number) => {
    // Two hours of play are 60,000 and the drinks 50,000, which makes 110,000. The 6,000 tax is on
    // the time alone.
    const figures = figuresOf([], { subtotal: 110_000, tax_total: 6_000, discount_total });
    const discount = { manual_discount_amount: discount_total, manual_discount_reason: 'Teman' };
    const payment = { method: 'cash', amount: figures.grand_total };
    return pay(played.orderId, cashier, { ...figures, ...discount, payment });
  };
  // 20% of the drinks is 10,000, so 20,000 is too much. Counted on the whole bill the limit would
  // be 22,000 and this would pass.
  expect((await less(20_000)).body.error).toBe('discount_limit_exceeded');
  // 110,000 and 6,000 tax less 10,000 come to 106,000.
  expect((await less(10_000)).body).toMatchObject({ status: 'closed', grand_total: 106_000 });
});

test('of a unit that was started twice one start stays, and takes the drinks of the other', async () => {
  const first = await play();
  // A second start on an occupied unit gets in through the outbox: at that till, without a
  // connection, the game has already begun.
  const second = await play({}, cashier.outbox);
  const latte = { order_id: first.orderId, name: 'Latte', item_id: '', quantity: 1, is_open_item: true };
  // Written straight into the store as already served, to have something on the first bill that
  // must not get lost.
  shop.db.insert(orderItems, {
    ...latte,
    unit_price_minor: 30_000,
    line_subtotal: 30_000,
    line_total: 30_000,
    kitchen_state: 'served',
    batch_id: randomUUID(),
    batch_sent_at: new Date(now() * 1000).toISOString(),
  });
  // The undefined reason removes the one that `correct` fills in, because this request does
  // without.
  const choice = { reason: undefined, keep_session_id: second.id };
  expect((await first.correct('resolve', choice)).status).toBe(204);
  expect(await board()).toMatchObject([{ id: second.id, status: 'running', conflict_of: null }]);
  // The session that is kept still runs, so no time is on its bill yet, just the latte from the
  // other.
  expect(await timeOn(second.orderId)).toEqual([['Latte', 30_000, undefined]]);
  expect(shop.db.get(orders, first.orderId)).toMatchObject({ status: 'merged', merged_into: second.orderId });
});

test('takes a share off the time, as much as the limit allows, and puts it back', async () => {
  shop.db.update(tenants, shop.db.tenantId!, { manual_discount_limit_pct: 20 });
  const played = await play();
  const give = (fields: object, by: Client = cashier) =>
    played.post('events', { type: 'discount_hold', device_time: now(), ...fields }, by);
  // 100% is far beyond the limit of 20, and the cashier brings no word of a manager.
  expect((await give({ kind: 'percent', value: 100 })).body.error).toBe('manager_override_required');
  // The id is kept, because clearing the discount later refers to it.
  const first = { client_event_id: randomUUID(), kind: 'percent', value: 10 };
  expect((await give(first)).status).toBe(204);
  pass(120);
  await stop(played);
  const time = ['Sewa M1 · Reguler', 60_000, 6_000];
  // The discount is a line of its own with its own tax: 10% off 60,000 is 6,000, and 600 of the
  // tax goes with it.
  expect(await timeOn(played.orderId)).toEqual([time, ['Diskon sewa', -6_000, -600]]);
  // Alone, 10,000 would be within 20% of 60,000, which is 12,000. Together with the 6,000 already
  // given it is 16,000.
  expect((await give({ kind: 'amount', value: 10_000 })).body.error).toBe('manager_override_required');
  const taken = { type: 'discount_clear', device_time: now(), ref: first.client_event_id };
  expect((await played.post('events', taken)).status).toBe(204);
  expect(await timeOn(played.orderId)).toEqual([time]);

  // A package has its price, also for whoever may give any discount.
  const bought = await play({ mode: 'package', package_id: hall.twoHours.id, table_id: units[1] });
  const free = { type: 'discount_hold', device_time: now(), kind: 'percent', value: 100 };
  // Even the owner gets 422 here, so it is the package that rules this out and not a missing
  // permission.
  expect((await bought.post('events', free, shop.owner)).status).toBe(422);
});

test('a discount out of a queue is the cashier’s, though the owner’s session brings it', async () => {
  shop.db.update(tenants, shop.db.tenantId!, { manual_discount_limit_pct: 20 });
  const played = await play();
  const half = { type: 'discount_hold', device_time: now(), kind: 'percent', value: 50 };
  const { id: cashier_user_id } = cashier.user;
  // The request travels under the owner's login but names the cashier. Whose discount it was has
  // to come from the body, or the owner would seem to have given it.
  await played.post('events', { ...half, cashier_user_id }, shop.owner.outbox);
  const [noted] = shop.db.list(auditEvents, { event_type: 'discount_over_limit' });
  // 50% is over the limit of 20, but it was already given at the till. So it is noted as unproven
  // and without an approver.
  expect(noted).toMatchObject({ actor_user_id: cashier_user_id, approver_user_id: null, is_unproven: true });
});

test('an offer on the time counts by the rule that the business has, and only where it holds', async () => {
  const make = async (kind: string, value: object, more: object = {}) => {
    const names = { internal_name: 'Main 2 bayar 1', name_localized: {} };
    const body = { ...names, kind, value, scope: 'rental_time', ...more };
    return (await shop.owner.post('/v1/promotions', body)).body;
  };
  // Offers of the business don't count against the cashier's limit here. Otherwise half the time
  // for free would need a manager.
  shop.db.update(tenants, shop.db.tenantId!, {
    manual_discount_limit_pct: 20,
    manual_discount_includes_presets: false,
  });
  const offer = await make('play_pay', { play_minutes: 120, pay_minutes: 60 });
  const elsewhere = await make('percent_off', { percent: 50 }, { targets: [{ kind: 'unit', id: units[1] }] });
  const played = await play();
  const give = (fields: object) =>
    played.post('events', { type: 'discount_hold', device_time: now(), ...fields });
  expect((await give({ promo_id: elsewhere.id })).body.error).toBe('promotion_not_now');
  // A rule that the till sends along must not set the price. With it the guests would get 900,000
  // off.
  const made_up = { kind: 'fixed_off', amount: 900_000 };
  expect((await give({ kind: 'amount', value: 1, promo_rule: made_up })).status).toBe(204);
  // The same rule comes with a real offer this time. The stored offer decides: 120 minutes played,
  // 60 paid.
  expect((await give({ promo_id: offer.id, promo_rule: made_up })).status).toBe(204);
  pass(120);
  await stop(played);
  // The manual discount stays at 1, too small for any tax. The offer takes off one hour of two,
  // 30,000 and its 3,000 tax.
  expect(await timeOn(played.orderId)).toEqual([
    ['Sewa M1 · Reguler', 60_000, 6_000],
    ['Diskon sewa', -1, 0],
    ['Main 2 bayar 1', -30_000, -3_000],
  ]);
  // Buying some pieces and getting others makes no sense for time, so such an offer can't even be
  // created with this scope.
  expect((await make('bxgy', { buy_qty: 1, get_qty: 1 })).error).toBe('promotion_value_invalid');

  // An offer for one game is given to one, also while nobody has paid yet.
  const once = await make('percent_off', { percent: 50 }, { usage_limit_total: 1 });
  const games = [await play(), await play({ table_id: units[1] })];
  // Both requests run at once and neither game is paid. The single use has to be taken when the
  // offer is given, not at payment.
  const said = games.map((game) =>
    game.post('events', { type: 'discount_hold', device_time: now(), promo_id: once.id }),
  );
  expect((await Promise.all(said)).map(({ status }) => status).sort()).toEqual([204, 422]);
});

test('what only members get off their time comes and goes with whoever plays', async () => {
  const [bagas, rina] = ['Bagas', 'Rina'].map((name) => aCustomer(shop.db, name));
  const half = { kind: 'percent_off', value: { percent: 50 }, scope: 'rental_time', requires_member: true };
  const names = { internal_name: 'Member separuh', name_localized: {} };
  const { id: promo_id } = (await shop.owner.post('/v1/promotions', { ...names, ...half })).body;
  const played = await play({ member_customer_id: bagas });
  const tell = (fields: object) => played.post('events', { device_time: now(), ...fields });
  expect((await tell({ type: 'discount_hold', promo_id })).status).toBe(204);
  // A second discount that has nothing to do with membership. It shows that just the members'
  // offer comes and goes.
  await tell({ type: 'discount_hold', kind: 'amount', value: 1_000 });
  pass(60);
  // Names who plays, stops to see what the bill says, and takes the stop back, so that the same
  // game can be tried with the next person.
  const reducedFor = async (customer_id: string | null | undefined) => {
    pass(1);
    await tell({ type: 'member', customer_id });
    await stop(played);
    const lines = await timeOn(played.orderId);
    await cashier.post(`/v1/rental/sessions/${played.id}/stop-revert`, { client_event_id: randomUUID() });
    // The first line is the time itself. What follows are the reductions in the order in which
    // they were given.
    return lines.slice(1).map(([name]) => name);
  };
  expect(await reducedFor(null)).toEqual(['Diskon sewa']);
  // Rina never got the offer herself. It was held for the game and counts again as soon as a
  // member plays.
  expect(await reducedFor(rina)).toEqual(['Member separuh', 'Diskon sewa']);
  expect(await reducedFor(null)).toEqual(['Diskon sewa']);
});

test('an offer that each customer gets once stays off the time of whoever has had it', async () => {
  const [bagas, rina] = ['Bagas', 'Rina'].map((name) => aCustomer(shop.db, name));
  const once = {
    kind: 'percent_off',
    value: { percent: 50 },
    scope: 'rental_time',
    usage_limit_per_customer: 1,
  };
  const names = { internal_name: 'Kenalan separuh', name_localized: {} };
  const { id: promo_id } = (await shop.owner.post('/v1/promotions', { ...names, ...once })).body;
  const hold = { type: 'discount_hold', promo_id };
  // Nobody has paid for it yet.
  const other = await play({ table_id: units[1], member_customer_id: bagas });
  // Bagas uses his one time here. His game is still open, so an unpaid use has to count as well.
  expect((await other.post('events', { ...hold, device_time: now() })).status).toBe(204);
  const played = await play({ member_customer_id: rina });
  await played.post('events', { ...hold, device_time: now() });
  pass(60);
  /** Who plays was named without a connection, two minutes before the server hears it. They leave right after that. */
  const reducedFor = async (customer_id: string | undefined, stopped: 'at once' | 'later') => {
    pass(5);
    // The device names the player two minutes before the request arrives, and the stop is always
    // 30 seconds after the naming. Just the time at which the stop was queued differs.
    const named = now() - 120;
    await played.post('events', { type: 'member', customer_id, device_time: named }, cashier.outbox);
    pass(1);
    // 'later' means queued a minute after the server heard who plays. 'at once' means 90 seconds
    // before that, when the till couldn't know that the offer was used up.
    const toldAt = stopped === 'later' ? now() : named + 30;
    const stop = { ...written(), stopped_at_device: named + 30 };
    const queued = { 'X-Queued-At': new Date(toldAt * 1000).toISOString() };
    await cashier.outbox.post(`/v1/rental/sessions/${played.id}/stop`, stop, queued);
    const lines = await timeOn(played.orderId);
    await cashier.post(`/v1/rental/sessions/${played.id}/stop-revert`, { client_event_id: randomUUID() });
    // A second line on the bill is the reduction. Without it the time stands alone.
    return lines.length > 1;
  };
  // The till had heard back before it queued the stop, so Bagas doesn't get the offer a second
  // time.
  expect(await reducedFor(bagas, 'later')).toBe(false);
  expect(await reducedFor(rina, 'later')).toBe(true);
  // They have paid what their till showed.
  expect(await reducedFor(bagas, 'at once')).toBe(true);
});

test('a fine is paid with the bill, without taxes', async () => {
  const played = await play();
  const broken = { reason: 'Stik patah', amount: 50_000 };
  expect((await played.correct('fine', broken)).status).toBe(204);
  // The game still runs, so the fine stands alone. It has no tax of its own, unlike time.
  expect(await timeOn(played.orderId)).toEqual([['Denda: Stik patah', 50_000, undefined]]);
});

test('what is found broken after the guests have paid stands on a bill that no later guest pays', async () => {
  const played = await play({ guest_name: 'Ucok' });
  pass(60);
  await stop(played);
  // Paying the full hour closes the bill, so the fine that follows can't be put on it.
  await pay(played.orderId, cashier, {
    subtotal: 30_000,
    tax_total: 3_000,
    grand_total: 33_000,
    payment: { method: 'cash', amount: 33_000 },
  });
  // The session is no longer on the board, but it is still listed among the last stops, where
  // staff can find it to charge the damage.
  const [last] = (await wholeBoard()).last_stops;
  expect(last?.session_id).toBe(played.id);
  expect((await played.correct('fine', { reason: 'Kain sobek', amount: 250_000 })).status).toBe(204);
  const [bill] = shop.db.list(orders, { status: 'open' });
  // The new bill carries the guest's name and no table. With a table it would meet the next guests
  // who sit there.
  expect(bill).toMatchObject({ customer_name: 'Ucok', table_id: null });
  expect(await timeOn(bill!.id)).toEqual([['Denda: Kain sobek', 250_000, undefined]]);
});

test('players pay for what they have played past their tickets, and may go on elsewhere', async () => {
  const { db } = shop;
  // Players may exceed their ticket by five minutes for free. Beyond that, overtime is charged.
  db.update(rentalCategories, hall.category.id, { ot_ticket_overtime: true, ot_ticket_grace_minutes: 5 });
  const table = await play({
    mode: 'open_table',
    ticket_package_id: hall.ticket.id,
    players: [{ label: 'Dewi' }, { label: 'Eko' }],
  });
  // Two players were named but three are there: the first belongs to the start itself, and each
  // has a bill.
  const [own, dewi, eko] = (await board())[0]!.players;
  pass(70);
  const ask = async () => {
    for (const { id } of [own!, dewi!]) {
      const asked = await table.post('overtime', { player_id: id, billed_at_device: now() });
      expect(asked.status).toBe(204);
    }
  };
  await ask();
  pass(15);
  // At 70 minutes the hour was exceeded by 10, one block. At 85 it is 25, two blocks, which are
  // 10,000 and 1,000 tax.
  await ask();
  const ticket = ['Tiket 1 jam', 20_000, 2_000];
  // A quarter of an hour for each block begun, not on top of what was asked for before.
  expect(await timeOn(dewi!.order_id)).toEqual([ticket, ['Waktu lewat', 10_000, 1_000]]);

  // They have one bill by now, and still pay for both, however often they ask.
  const merge = { client_event_id: randomUUID(), source_order_id: dewi!.order_id };
  // Both now pay on one bill, so overtime lines have to be told apart by player and not just by
  // order.
  await cashier.post(`/v1/orders/${own!.order_id}/absorb`, merge);
  await ask();
  // One ticket and one overtime line for each of the two. Asking again has replaced what was there
  // instead of adding to it.
  const shared = [ticket, ticket, ['Waktu lewat', 10_000, 1_000], ['Waktu lewat', 10_000, 1_000]];
  expect(await timeOn(own!.order_id)).toEqual(shared);
  const why = { client_event_id: randomUUID(), reason: 'test', reason_text: 'Tes' };
  await manager.post(`/v1/rental/sessions/${table.id}/players/${dewi!.id}/void`, why);
  // Voiding Dewi takes her ticket and her overtime off the shared bill and leaves the other
  // player's lines alone.
  expect(await timeOn(own!.order_id)).toEqual([ticket, ['Waktu lewat', 10_000, 1_000]]);

  const away = { client_event_id: randomUUID(), target: { new_bon: true } };
  await cashier.post(`/v1/rental/sessions/${table.id}/players/${eko!.id}/move`, away);
  const [session] = await board();
  expect(session?.players.map(({ status }) => status)).toEqual(['playing', 'voided', 'moved']);
  // Nobody asked Eko for overtime, yet his bill has two lines after the move: leaving the table
  // charges what he played past his ticket.
  expect(await timeOn(eko!.order_id)).toHaveLength(2);
});

test('a till without a connection has charged the overtime: it stands on the bill once, as the guest has paid it', async () => {
  const { db } = shop;
  db.update(rentalCategories, hall.category.id, { ot_ticket_overtime: true, ot_ticket_grace_minutes: 5 });
  const players = [{ label: 'Dewi' }, { label: 'Eko' }, { label: 'Fitri' }];
  const table = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id, players });
  const [own, dewi, eko, fitri] = (await board())[0]!.players;
  pass(70);
  // The moment at which the offline till charged, 70 minutes after the start. All its requests
  // refer to this and not to when they arrive.
  const from = now();
  const quarter = { minutes: 15, net: 5_000, tax: 500 };
  const half = { minutes: 30, net: 10_000, tax: 1_000 };
  const bring = async ({ id: player_id }: { id: string }, charged: object) => {
    // The till's clock is an hour behind.
    const device = { billed_at_device: from - 3_600, device_sent_at: now() - 3_600 };
    const body = { client_event_id: randomUUID(), player_id, charged, ...device };
    const path = `/v1/rental/sessions/${table.id}/overtime`;
    expect((await cashier.outbox.post(path, body)).status).toBe(204);
    // The same request once more, as after a lost answer. The bills below still have one overtime
    // line each.
    expect((await cashier.outbox.post(path, body)).status).toBe(204);
  };
  pass(15);
  // Another till had asked Dewi for more by then, but she has paid and gone; Eko was asked for too much.
  await table.post('overtime', { player_id: dewi!.id, billed_at_device: now() });
  const figures = figuresOf([aLine({ unit_price_minor: 20_000 })], { tax_total: 2_000 });
  await pay(fitri!.order_id, cashier, { ...figures, payment: { method: 'cash', amount: 22_000 } });
  for (const player of [own!, dewi!, fitri!]) await bring(player, quarter);
  // Eko paid for half an hour, where 10 minutes past the ticket make just one quarter.
  await bring(eko!, half);

  const ticket = ['Tiket 1 jam', 20_000, 2_000];
  const late = ['Waktu lewat', 5_000, 500];
  expect(await timeOn(own!.order_id)).toEqual([ticket, late]);
  // The 10,000 that the other till had asked for is back to the 5,000 which Dewi paid.
  expect(await timeOn(dewi!.order_id)).toEqual([ticket, late]);
  // The bill shows what Eko paid, though it was too much. The difference is recorded below.
  expect(await timeOn(eko!.order_id)).toEqual([ticket, ['Waktu lewat', 10_000, 1_000]]);
  const noted = db.list(auditEvents, { event_type: 'rental_price_differs' });
  // Fitri's bill was already closed, so nothing could be due on it: 5,500 against 0. For Eko it is
  // 11,000 against 5,500. The two whose amounts agree leave no note.
  expect(noted.map(({ order_id, details }) => [order_id, details])).toEqual([
    [fitri!.order_id, { session_id: table.id, declared: 5_500, worked_out: 0 }],
    [eko!.order_id, { session_id: table.id, declared: 11_000, worked_out: 5_500 }],
  ]);
});

test('a table is free again when the last of its players has paid, unless somebody still has time', async () => {
  const open = { mode: 'open_table', ticket_package_id: hall.ticket.id, players: [{ label: 'Dewi' }] };
  // Pays n tickets of 20,000, each with 2,000 tax, so two come to 44,000.
  const payTickets = (orderId: string, n = 1) => {
    const figures = figuresOf([aLine({ unit_price_minor: n * 20_000 })], { tax_total: n * 2_000 });
    return pay(orderId, cashier, { ...figures, payment: { method: 'cash', amount: figures.grand_total } });
  };
  const table = await play(open);
  const [own, dewi] = (await board())[0]!.players;
  pass(50);
  const ticket = { player: { id: dewi!.id }, package_id: hall.ticket.id, sold_at_device: now() };
  // Dewi buys a second hour after 50 minutes, before her first has run out.
  expect((await table.post('tickets', ticket)).status).toBe(200);
  pass(15);
  expect((await payTickets(own!.order_id)).status).toBe(200);
  const left = async () => (await board())[0]!.players.map(({ left_at }) => left_at);
  // After 65 minutes the first player's hour is over, so paying means leaving. Dewi still has time
  // and stays.
  expect(await left()).toEqual([now(), null]);
  expect((await payTickets(dewi!.order_id, 2)).status).toBe(200);
  // Everything is paid now, but Dewi's second ticket still runs, so the table must not be given
  // away.
  expect(await board()).toMatchObject([{ status: 'running' }]);
  // Whoever has paid may buy another ticket, on a bill of its own.
  const more = await table.post('tickets', { ...ticket, player: { id: own!.id }, sold_at_device: now() });
  expect(more.status).toBe(200);
  // The first bill is closed and can't take another line. Buying again also brings the player
  // back, so left_at is emptied.
  expect(more.body.order_id).not.toBe(own!.order_id);
  expect(await left()).toEqual([null, null]);
  expect(await timeOn(more.body.order_id)).toEqual([['Tiket 1 jam', 20_000, 2_000]]);

  const other = await play({ ...open, table_id: units[1] });
  const players = (await board()).find(({ id }) => id === other.id)!.players;
  // 61 minutes are past the hour of both players at this table, so the last payment frees it. The
  // first table stays on the board.
  pass(61);
  for (const { order_id } of players) await payTickets(order_id);
  expect((await board()).map(({ id }) => id)).toEqual([table.id]);
});

test('guests pay up to the minimum of their unit, less what they eat', async () => {
  const { db } = shop;
  const minimum = { min_spend_amount: 100_000, min_spend_basis: 'session', min_spend_nett: false };
  db.update(rentalCategories, hall.category.id, minimum);
  const played = await play();
  pass(60);
  await stop(played);
  const time = ['Sewa M1 · Reguler', 30_000, 3_000];
  // An hour is 30,000, so 70,000 are missing to 100,000. The difference is taxed like time.
  expect(await timeOn(played.orderId)).toEqual([time, ['Minimum belanja', 70_000, 7_000]]);
  const food = {
    client_event_id: randomUUID(),
    lines: [aLine({ open_name: 'Mi', unit_price_minor: 40_000 })],
  };
  await cashier.post(`/v1/orders/${played.orderId}/lines`, food);
  const lines = await timeOn(played.orderId);
  // 30,000 for time and 40,000 for food leave 30,000. The line has shrunk from 70,000 without
  // anybody asking for it.
  expect(lines).toEqual([time, ['Mi', 40_000, undefined], ['Minimum belanja', 30_000, 3_000]]);

  const [first] = ((await cashier.get(`/v1/orders/${played.orderId}`)).body as ActiveOrder).lines;
  const cancel = { state: 'cancelled', reason: 'Salah' };
  // The first line is the rented time. The kitchen's way of cancelling a dish must not remove it,
  // even for a manager.
  const refused = await manager.patch(`/v1/order-items/${first!.id}/kitchen-state`, cancel);
  expect(refused.body.error).toBe('rental_time_on_bill');
});

test('what guests get off their time isn’t asked for again to reach the minimum', async () => {
  const minimum = { min_spend_amount: 100_000, min_spend_basis: 'session', min_spend_nett: false };
  shop.db.update(rentalCategories, hall.category.id, minimum);
  const played = await play();
  const half = { type: 'discount_hold', device_time: now(), kind: 'percent', value: 50 };
  await played.post('events', half, shop.owner);
  pass(60);
  await stop(played);
  // The gap is counted from the full 30,000 and stays at 70,000. Counted from the reduced 15,000
  // it would be 85,000, and the discount would be worth nothing.
  expect(await timeOn(played.orderId)).toEqual([
    ['Sewa M1 · Reguler', 30_000, 3_000],
    ['Diskon sewa', -15_000, -1_500],
    ['Minimum belanja', 70_000, 7_000],
  ]);
});

test('once others of the bill pay for no time, its food counts for those who are left', async () => {
  const minimum = { min_spend_amount: 100_000, min_spend_basis: 'session', min_spend_nett: false } as const;
  shop.db.update(rentalCategories, hall.category.id, minimum);
  const first = await play();
  // Two units on one bill each bring their own minimum, 200,000 together.
  const next = await play({ table_id: units[1], bill: { order_id: first.orderId } });
  pass(60);
  for (const each of [first, next]) await stop(each);
  const food = {
    client_event_id: randomUUID(),
    lines: [aLine({ open_name: 'Mi', unit_price_minor: 100_000 })],
  };
  await cashier.post(`/v1/orders/${first.orderId}/lines`, food);
  const names = async () => (await timeOn(first.orderId)).map(([name]) => name);
  // Two hours of play and the food are 160,000, short of the 200,000 for both units.
  expect(await names()).toContain('Minimum belanja');
  expect((await first.correct('void', { reason_code: 'left_at_once' })).status).toBe(204);
  // With the first unit voided, 30,000 and 100,000 of food exceed the single minimum that is left,
  // so that line disappears.
  expect(await names()).toEqual(['Sewa M2 · Reguler', 'Mi']);
});

test('nobody’s time is corrected into that of the next guests', async () => {
  const first = await play();
  pass(30);
  await stop(first);
  pass(5);
  // The next guests start here, five minutes after the first stopped. This is the latest end that
  // the first game may be given.
  const started = now();
  await play();
  pass(60);
  const until = async (stopped_at: number) => (await first.correct('correct', { stopped_at })).body;
  // One minute into the next game is refused.
  expect(await until(started + 60)).toMatchObject({ error: 'rental_start_out_of_range' });
  // Ending in the very second in which the next game starts is no overlap, so this gives no error.
  expect(await until(started)).toEqual({ adjusted: false });
});

test('the owner, who isn’t there, agrees by a link: one message, one yes, and it is done', async () => {
  const to = `${randomUUID()}@kedai.test`;
  shop.db.update(users, shop.owner.user.id, { email: to });
  const played = await play();
  pass(30);
  // Every call makes new ids. Whether two requests mean the same has to be told from the session
  // and from what is asked.
  const ask = (started_at: number) => ({
    client_event_id: randomUUID(),
    session_id: played.id,
    ask: { correct: { client_event_id: randomUUID(), reason: 'Salah', started_at } },
  });
  // The message would name the one, and the yes would do the other.
  const both = { ...ask(0), ask: { ...ask(0).ask, void: { ...because(), reason_code: 'test' } } };
  expect((await cashier.post('/v1/rental/approvals', both)).status).toBe(400);

  const asked = (await cashier.post('/v1/rental/approvals', ask(now() - 600))).body;
  // The answer got lost, and she asks again.
  expect((await cashier.post('/v1/rental/approvals', ask(now() - 600))).body.id).toBe(asked.id);
  // Two requests with different ids led to one message, and both got the same approval back.
  expect(server.inbox.list(to)).toHaveLength(1);
  const waiting = async () =>
    (await manager.get(`/v1/rental/approvals?status=pending&outlet_id=${shop.outlet.id}`)).body.approvals;
  expect(await waiting()).toEqual([asked]);
  expect(asked).toMatchObject({ kind: 'correct', table_id: units[0], target_id: played.id });

  const path = new URL(linkSentTo(server, to)).pathname;
  // The game began at 19:00 and it is 19:30 now. Ten minutes ago was 19:20, shown in the hall's
  // own time.
  expect((await server.nobody.get(path)).body).toContain('19.00 → 19.20');
  expect((await server.nobody.post(path, { decision: 'yes' })).status).toBe(200);
  // A second answer by the same link changes nothing. The status below is still approved.
  await server.nobody.post(path, { decision: 'no' });
  expect((await cashier.get(`/v1/rental/approvals/${asked.id}`)).body.status).toBe('approved');
  expect(await board()).toMatchObject([{ record: { startedAt: now() - 600 } }]);

  const late = { ...ask(0), ask: { void: { ...because(), reason_code: 'test' } } };
  const again = (await cashier.post('/v1/rental/approvals', late)).body;
  const second = new URL(linkSentTo(server, to)).pathname;
  // After 16 minutes the request has run out, so this yes must not void the game.
  pass(16);
  await server.nobody.post(second, { decision: 'yes' });
  expect((await cashier.get(`/v1/rental/approvals/${again.id}`)).body.status).toBe('expired');
  expect(await waiting()).toEqual([]);

  // A manager came by and charged it: the owner's yes would charge it again.
  const fine = { ...because(), amount: 10_000 };
  await cashier.post('/v1/rental/approvals', { ...ask(0), ask: { fine } });
  expect(await waiting()).toHaveLength(1);
  // The manager charges the same fine, with the same reason and amount, which settles the open
  // request.
  expect((await played.correct('fine', { amount: 10_000 })).status).toBe(204);
  expect(await waiting()).toEqual([]);
  // The game is still there, which shows that the late yes to voiding it had no effect.
  expect(await board()).toHaveLength(1);
});

test('nobody waits for an owner who was never told', async () => {
  shop.db.update(users, shop.owner.user.id, { email: `${randomUUID()}@kedai.test` });
  const { id: session_id } = await play();
  const ask = { void: { ...because(), reason_code: 'test' } };
  // Just the first message fails. The request itself is answered before anybody knows whether it
  // went out.
  vi.spyOn(server.inbox, 'send').mockRejectedValueOnce(new Error('no connection'));
  const { body } = await cashier.post('/v1/rental/approvals', {
    client_event_id: randomUUID(),
    session_id,
    ask,
  });
  const asked = async () => (await cashier.get(`/v1/rental/approvals/${body.id}`)).body;
  // The failure is noted some time after the answer, so the status is polled. This works because
  // timers are real.
  await expect.poll(asked).toMatchObject({ status: 'cancelled', delivery_failed: true });
});

test('of several owners the one who agrees has agreed, and none who has left meanwhile', async () => {
  const addresses = [0, 1].map(() => `${randomUUID()}@kedai.test`);
  // At the till an administrator is an owner, too.
  const [left, here] = addresses.map((email, at) =>
    shop.db.insert(users, { display_name: email, email, role: at === 0 ? 'owner' : 'admin', outlet_ids: [] }),
  );
  const played = await play();
  const ask = { void: { ...because(), reason_code: 'test' } };
  const body = { client_event_id: randomUUID(), session_id: played.id, ask };
  const asked = (await cashier.post('/v1/rental/approvals', body)).body;
  // Both links are taken before one of the two is archived, so the first is a link that was once
  // good.
  const [gone, good] = addresses.map((to) => new URL(linkSentTo(server, to)).pathname);
  shop.db.update(users, left!.id, { archived_at: new Date().toISOString() });
  // Whether somebody may decide is checked when they answer and not just when the message is sent.
  expect((await server.nobody.post(gone!, { decision: 'yes' })).status).toBe(404);
  expect(await board()).toHaveLength(1);
  await server.nobody.post(good!, { decision: 'yes' });
  expect((await cashier.get(`/v1/rental/approvals/${asked.id}`)).body.status).toBe('approved');
  const day = '2026-07-15';
  const { rows } = (await shop.owner.get(`/v1/rental/reports/review?from=${day}&to=${day}`)).body;
  // The report names the one who agreed, though the request had gone to several.
  expect(rows).toMatchObject([{ name: here!.display_name }]);
});

test('what the owner is asked is what happens: one player, one start, and only the last word', async () => {
  const to = `${randomUUID()}@kedai.test`;
  shop.db.update(users, shop.owner.user.id, { email: to });
  const ask = async (session_id: string, what: object) => {
    const body = { client_event_id: randomUUID(), session_id, ask: what };
    return (await cashier.post('/v1/rental/approvals', body)).body;
  };
  const path = () => new URL(linkSentTo(server, to)).pathname;
  // Without an argument this takes the link from the latest message, looked up at the moment of
  // the call.
  const agree = (link = path()) => server.nobody.post(link, { decision: 'yes' });

  const players = [{ label: 'Dewi' }, { label: 'Eko' }];
  const table = await play({ mode: 'open_table', ticket_package_id: hall.ticket.id, players });
  const eko = (await board())[0]!.players.find(({ label }) => label === 'Eko')!;
  const why = { client_event_id: randomUUID(), reason: 'test', reason_text: 'Tes' };
  await ask(table.id, { void_player: { ...why, player_id: eko.id } });
  // The message says what is at stake: one ticket with its tax is 22,000, and just for Eko.
  expect((await server.nobody.get(path())).body).toContain('Rp 22.000 · Eko · Tes');
  await agree();
  const [open] = await board();
  // The player who started and Dewi play on. A yes for one player must not void the table.
  expect(open?.players.map(({ status }) => status)).toEqual(['playing', 'playing', 'voided']);

  const first = await play({ table_id: units[1] });
  pass(1);
  const second = await play({ table_id: units[1] }, cashier.outbox);
  const keep = (keep_session_id: string) => ({ resolve: { client_event_id: randomUUID(), keep_session_id } });
  const regretted = await ask(first.id, keep(first.id));
  // Has to be read before the next request, as afterwards path() gives the newer link.
  const old = path();
  await ask(first.id, keep(second.id));
  await agree(old);
  // The cashier changed her mind about which start stays. The earlier request is cancelled, so the
  // yes by its link decides nothing.
  expect((await cashier.get(`/v1/rental/approvals/${regretted.id}`)).body.status).toBe('cancelled');
  await agree();
  const starts = (await board()).filter(({ table_id }) => table_id === units[1]);
  expect(starts).toMatchObject([{ id: second.id, status: 'running' }]);
});

test('each owner is asked in their own language', async () => {
  const to = `${randomUUID()}@kedai.test`;
  const { id, account_id } = shop.db.get(users, shop.owner.user.id);
  shop.db.update(users, id, { email: to });
  // The language belongs to the account, which lies in the server's own store and not in that of
  // the business. It is put back at the end.
  server.store.server.update(accounts, account_id!, { locale: 'en-US' });
  const { id: session_id } = await play();
  const fine = { client_event_id: randomUUID(), reason: 'Bola', amount: 5_000 };
  await cashier.post('/v1/rental/approvals', { client_event_id: randomUUID(), session_id, ask: { fine } });
  expect(server.inbox.list(to)[0]!.text).toContain('A fine for M1');
  server.store.server.update(accounts, account_id!, { locale: undefined });
});

test('nobody floods the owner with requests, or writes lines and links of their own into them', async () => {
  const to = `${randomUUID()}@kedai.test`;
  shop.db.update(users, shop.owner.user.id, { email: to });
  shop.db.update(users, cashier.user.id, { display_name: 'Meradin\nhttps://jahat.example' });
  const { id: session_id } = await play();
  const ask = async (amount: number) => {
    const fine = { client_event_id: randomUUID(), reason: 'Bola\nBuka jahat.example', amount };
    const body = { client_event_id: randomUUID(), session_id, ask: { fine } };
    return (await cashier.post('/v1/rental/approvals', body)).status;
  };
  await ask(1_000);
  // Line breaks in the name and the reason become spaces, and addresses are broken up so that no
  // mail program links them. The single real link is on the fourth line.
  expect(server.inbox.list(to)[0]!.text.split('\n')).toEqual([
    'Permintaan persetujuan dari Meradin https: jahat. example.',
    'Denda untuk M1',
    'Rp 1.000 · Bola Buka jahat. example',
    expect.stringMatching(/^http/),
  ]);
  // With the one above this makes ten different requests, all of them accepted.
  for (let i = 2; i <= 10; i++) expect(await ask(i * 1_000)).toBe(200);
  // The same again is no new message.
  expect([await ask(11_000), await ask(10_000)]).toEqual([429, 200]);
  expect(server.inbox.list(to)).toHaveLength(10);
});

test('guests who left without a word pay until then, whatever was pressed for them later', async () => {
  const played = await play();
  // Two hours after the start, kept as a fixed moment while the clock goes on.
  const left = now() + 7_200;
  pass(5 * 60);
  // These events are three hours later than the stop that follows. They must neither prevent it
  // nor add to the time.
  await played.post('events', { type: 'extend', minutes: 30, device_time: now() });
  await played.post('events', { type: 'ask', device_time: now() });
  pass(60);
  const early = { stopped_at_device: left };
  // Six hours have passed, so this stop lies four hours back. A cashier can't take that much off
  // alone.
  expect((await played.post('stop', early)).body.error).toBe('manager_override_required');
  expect((await played.post('stop', early, manager)).status).toBe(204);
  // Two hours are charged, not six, and the extra 30 minutes aren't either.
  expect(await timeOn(played.orderId)).toEqual([['Sewa M1 · Reguler', 60_000, 6_000]]);
});

test('play that nobody had started is written down once, and never where others played', async () => {
  // Three hours ago is 16:00 in the hall. The game that was missed lasted until 18:00.
  const evening = now() - 3 * 3_600;
  const missed = (more: object = {}, by: Client = manager) =>
    by.post('/v1/rental/missed', {
      ...because(),
      table_id: units[0],
      mode: 'open',
      started_at: evening,
      stopped_at: evening + 7_200,
      guest_name: 'Ratna',
      ...more,
    });
  expect((await missed({}, cashier)).body.error).toBe('manager_override_required');
  const form = because();
  const { body } = await missed(form);
  // Two hours with tax: 60,000 and 6,000.
  expect(body.amount).toBe(66_000);
  expect(await timeOn(body.order_id)).toEqual([['Sewa M1 · Reguler', 60_000, 6_000]]);
  // The answer was lost, and somebody pressed again.
  expect((await missed(form)).body).toEqual(body);
  expect(await board()).toMatchObject([{ status: 'stopped', guest_name: 'Ratna', order_id: body.order_id }]);

  // A new form for the same two hours meets the one just written down. The answer says from when
  // the unit was free.
  expect((await missed()).body).toMatchObject({
    error: 'rental_start_out_of_range',
    min: evening + 7_200,
  });
  await play();
  pass(30);
  // From 45 minutes ago until now, while somebody has been playing for 30. The latest possible end
  // is the start of that game.
  const late = { started_at: now() - 2_700, stopped_at: now() };
  expect((await missed(late)).body).toMatchObject({ max: now() - 1_800 });

  shop.db.update(outlets, shop.outlet.id, { default_service_charge_pct: '5' });
  shop.db.update(rentalCategories, hall.category.id, { service_on_time: true });
  // 5% service on 60,000 is 3,000, and the tax is taken on both: 63,000 and 6,300 make 69,300.
  expect((await missed({ table_id: units[1] })).body.amount).toBe(69_300);
});

test('one word of a manager pauses all who play', async () => {
  // Cashiers now need an approval to pause. Without this the test would pass with no token at all.
  const changes = [{ role: 'cashier', capability: 'rental.session.pause', mode: 'approval' }];
  await shop.owner.patch('/v1/role-permissions', { changes });
  const playing = [await play(), await play({ table_id: units[1] })];
  const { user } = await shop.staff('manager');
  // The manager types the PIN once, and the token that comes back names no session.
  const ask = { user_id: user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { token } = (
    await cashier.post('/v1/auth/manager-override', { ...ask, capability: 'rental.session.pause' })
  ).body;
  const statuses = [];
  for (const { id } of playing) {
    const pause = { ...written(), type: 'pause', device_time: now() };
    // The same token goes with both requests. If it were used up by the first, the second unit
    // would play on.
    const word = { 'X-Manager-Override': `Bearer ${token}` };
    statuses.push((await cashier.post(`/v1/rental/sessions/${id}/events`, pause, word)).status);
  }
  expect(statuses).toEqual([204, 204]);
});
