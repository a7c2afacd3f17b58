/*
 * Follows deposits through the server's HTTP routes: onto a bill, back to the guest, kept by the
 * house, or waiting for a decision. Each test starts with a new business, an open till and a
 * rental unit that is booked for an hour later with 50,000 in cash, so drawer sums include that
 * money unless the test gives it back. The helpers read the shared till and booking when they are
 * called, which lets a test assign another booking and go on with the same helpers. Time is a fake
 * clock that stands still until a test moves it. Results are read from the routes for bills,
 * shifts and reports, and at times straight from the rows.
 */
import { randomUUID } from 'node:crypto';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { rentalOutlets } from '../rental/configRows.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { reservations } from './rows.ts';

/**
 * One server runs for the whole file. What must not leak from one test to the next, the shop,
 * till, unit and booking, is made anew before each.
 */
let server: TestServer;
let shop: TestBusiness;
let till: Client & { shiftId: string };
let unit: string;
let booking: Reservation;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Just Date is faked. Real timers go on running, so requests to the server can finish while the
  // date stays at 12:00 UTC.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T12:00:00Z') });
  shop = await server.business();
  till = await openTill(shop);
  unit = shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code: 'M1', cleaning_status: 'clean' }).id;
  rentOut(shop.db, shop.outlet.id, [unit]);
  // Booked for 13:00 to 15:00 on the unit. Tests that book the same unit again have to keep clear
  // of these hours or end this booking first.
  booking = (await book({ payment: { method: 'cash', amount: 50_000 } })).body;
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * In seconds, as the device times are sent, unlike the milliseconds of Date.now.
 */
const now = () => Math.floor(Date.now() / 1000);
/**
 * Moves the fake clock on from where it stands, so several calls in one test add up.
 */
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
/**
 * What a test passes comes last and wins over the defaults. Passing hold_minutes as undefined
 * takes the 120 minutes away, which is how plain tables are booked here.
 */
const book = (more: object) =>
  till.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    contact_name: 'Ratna',
    party_size: 2,
    reserved_for: new Date(Date.now() + 60 * 60_000).toISOString(),
    table_id: unit,
    hold_minutes: 120,
    ...more,
  });
/**
 * Acts on whatever booking holds at that moment, so a test that makes a second booking must assign
 * it first. A new event id per call keeps two like requests from counting as one.
 */
const at = (action: string, body: object = {}, by: Client = till) =>
  by.post(`/v1/reservations/${booking.id}/${action}`, { client_event_id: randomUUID(), ...body });
/**
 * Starts the rental session and gives the id of its bill, which the tests need for closing or
 * voiding it.
 */
const arrive = async () => {
  const times = { session_id: randomUUID(), started_at_device: now(), device_sent_at: now() };
  return (await at('arrive', { ...times, mode: 'open', start_at: 'now' })).body.session.order_id as string;
};
/**
 * The sums per payment method in the shift of the till. A test that swaps the till for another
 * client must carry shiftId over.
 */
const drawer = async () =>
  (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body.payment_breakdown as Record<string, number>;
const openBills = async () =>
  (await till.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`)).body.orders as {
    id: string;
    paid_to_date_minor: number;
  }[];

/**
 * The window is the UTC day of 15 July, so bills settled after a test has moved on to another day
 * don't show here.
 */
const settled = async () => {
  const today = 'status=closed&window=settled&from=2026-07-15T00:00:00.000Z&to=2026-07-16T00:00:00.000Z';
  const { body } = await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}&${today}`);
  return body.orders.map(({ grand_total }: { grand_total: number }) => grand_total) as number[];
};

test('what guests paid ahead comes off their bill, also when they left the unit and came again', async () => {
  expect(booking).toMatchObject({ dp_paid: 50_000, duration_minutes: 120 });
  // Until they come, no bill waits to be paid.
  expect(await openBills()).toEqual([]);
  pass(60);
  await arrive();
  expect(await openBills()).toMatchObject([{ paid_to_date_minor: 50_000 }]);
  expect(await settled()).toEqual([]);
  pass(1);
  // Leaving the unit takes the bill out of the open ones and settles it at the 50,000 of the
  // deposit. The second arrival below must then bring that money onto a new bill.
  expect((await at('unseat')).status).toBeLessThan(300);
  expect(await openBills()).toEqual([]);
  expect(await settled()).toEqual([50_000]);
  const orderId = await arrive();
  pass(120);
  const [session] = (await till.get(`/v1/rental/board?outlet_id=${shop.outlet.id}`)).body.sessions;
  const stop = { client_event_id: randomUUID(), session_id: session.id, device_sent_at: now() };
  // The bill is 60,000 and 6,000 tax. The deposit covers 50,000 of the 66,000, so 16,000 in cash
  // is enough to close it.
  const closed = await till.post(`/v1/orders/${orderId}/close-and-pay`, {
    client_event_id: randomUUID(),
    subtotal: 60_000,
    tax_total: 6_000,
    grand_total: 66_000,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    payment: { method: 'cash', amount: 16_000 },
    rental_stops: [{ ...stop, stopped_at_device: now() }],
  });
  expect(closed.body).toMatchObject({ status: 'closed', grand_total: 66_000 });
  // The 50,000 paid ahead and the 16,000 paid now, each counted once.
  expect(await drawer()).toEqual({ cash: 66_000 });
});

test('guests who cancel get their money back, or leave it to the house', async () => {
  const manager = await shop.staff('manager');
  const cancel = (deposit: string, by?: Client) => at('status', { status: 'cancelled', deposit }, by);
  // Even a manager has to say what happens to the deposit. Once that is said, giving cash back
  // still takes more than the cashier's own rights, as the next line shows.
  expect((await at('status', { status: 'cancelled' }, manager)).body.error).toBe('deposit_undecided');
  expect((await cancel('return')).body.error).toBe('manager_override_required');
  expect((await cancel('return', manager)).body).toMatchObject({
    status: 'cancelled',
    dp_paid: 0,
    cash_hand_over_minor: 50_000,
  });
  expect(await drawer()).toEqual({ cash: 0 });

  // Paid by QRIS this time. The house keeps all 55,000, and the sale splits it into 50,000 and
  // 5,000 tax, so the tax comes out of the deposit and not on top of it.
  booking = (await book({ payment: { method: 'qris', amount: 55_000 } })).body;
  const { dp_order_id } = booking;
  await cancel('keep', manager);
  expect(shop.db.get(orders, dp_order_id!)).toMatchObject({
    status: 'closed',
    subtotal: 50_000,
    tax_total: 5_000,
    grand_total: 55_000,
  });
});

test('every till hears that a deposit has gone into the drawer, and out of it', async () => {
  const manager = await shop.staff('manager');
  const heard: unknown[] = [];
  // Events without a kind are noted as false, which does no harm, as the test just looks for
  // drawer_changed.
  const end = server.events.subscribe(({ event }) => heard.push('kind' in event && event.kind));
  await at('status', { status: 'cancelled', deposit: 'return' }, manager);
  expect(heard).toContain('drawer_changed');
  // Emptied so that the second check can't be met by the event of the refund.
  heard.length = 0;
  await book({ payment: { method: 'cash', amount: 20_000 } });
  expect(heard).toContain('drawer_changed');
  end();
});

test('what is kept after weeks is sold today, in the shift that runs, and the day it was paid stays as it was', async () => {
  let manager = await shop.staff('manager');
  const salesOf = async (day: string) =>
    (await manager.get(`/v1/reports/sales?outlet_id=${shop.outlet.id}&from=${day}&to=${day}`)).body;
  const counted = { counted_cash: 50_000, closed_by_user_id: manager.user.id };
  await manager.post(`/v1/shifts/${till.shiftId}/close`, { client_event_id: randomUUID(), ...counted });
  // Taken after the shift is closed and before the deposit is decided, to be compared with the
  // same day's report at the end.
  const oldDay = await salesOf('2026-07-15');
  // Forty days on from 15 July is 24 August, the day on which the sale is expected below.
  pass(40 * 24 * 60);

  // Nobody has opened yet: the money waits for whoever does.
  manager = await shop.staff('manager');
  const kept = await at('status', { status: 'no_show', deposit: 'keep' }, manager);
  expect(kept.body).toMatchObject({ status: 'no_show', dp_paid: 0 });
  // The decision is made, but with no shift open the deposit's order keeps its kind. It becomes a
  // sale when the next till opens.
  expect(shop.db.get(orders, booking.dp_order_id!).kind).toBe('rental_dp');
  pass(60);
  till = await openTill(shop, 'cashier', 50_000);
  const report = (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
  // The sale of 50,000 counts in the new shift, yet no payment does: the breakdown is empty and
  // the expected cash is no more than the 50,000 handed to openTill.
  expect(report).toMatchObject({ net_sales: 50_000, tx_count: 1, expected_cash: 50_000 });
  expect(report.payment_breakdown).toEqual({});
  expect(await salesOf('2026-07-15')).toEqual(oldDay);
  // Sold on this day but received on an earlier one: gross sales go up by 50,000 and money
  // received stays at zero.
  expect((await salesOf('2026-08-24')).summary).toMatchObject({
    gross_sales_minor: 50_000,
    received_minor: 0,
  });
});

// The visit is exactly one hour ahead. Free up to 1 hour gives all 50,000 back; with 3 hours it is
// too late for that, and half goes back, 25,000, or nothing at 0 percent. What doesn't go back
// becomes a sale.
test.each([
  { hours: 1, refund: 50_000, sales: [] },
  { hours: 3, refund: 25_000, sales: [25_000] },
  { hours: 3, percent: 0, refund: 0, sales: [50_000] },
])('an hour ahead, free up to $hours h: $refund go back by the terms', async (terms) => {
  const { hours, percent = 50, refund, sales } = terms;
  const cancel = (refund_minor: number, by?: Client) =>
    at('status', { status: 'cancelled', deposit: 'terms', refund_minor }, by);
  // The outlet has set no terms yet, so asking for them settles nothing.
  expect((await cancel(refund)).body.error).toBe('deposit_undecided');
  // Set at 12:00, the minute in which the deposit was paid, so these are the terms that count for
  // it.
  shop.db.update(rentalOutlets, shop.outlet.id, {
    settings: { cancel_full_hours: hours, cancel_partial_pct: percent },
  });
  // Whatever the owner settles later is for those who pay later.
  pass(1);
  // Dated a minute after the payment. If these counted, just 10 percent would go back, 5,000, and
  // all three rows would fail.
  shop.db.update(rentalOutlets, shop.outlet.id, {
    settings: { cancel_full_hours: 48, cancel_partial_pct: 10 },
  });
  // Back to 12:00, when the visit is a full hour away. At 12:01 it would be 59 minutes, and the
  // first row would no longer get everything back.
  vi.setSystemTime(Date.now() - 60_000);
  // The till sends the refund that it has shown to the guest. One rupiah off is refused, and the
  // answer names the right sum, so that the till can show it anew.
  expect((await cancel(refund + 1)).body).toMatchObject({
    error: 'deposit_terms_changed',
    refund_minor: refund,
  });
  // Only money that leaves the drawer needs somebody who may.
  const alone = await cancel(refund);
  // The cashier is stopped just where cash goes out. In the row with no refund this call already
  // cancels the booking, so the manager's turn is skipped.
  expect(alone.status).toBe(refund > 0 ? 403 : 200);
  if (refund > 0) {
    const answer = await cancel(refund, await shop.staff('manager'));
    expect(answer.body.cash_hand_over_minor).toBe(refund);
  }
  expect(shop.db.get(reservations, booking.id)).toMatchObject({ status: 'cancelled', dp_paid: 0 });
  expect(await drawer()).toEqual({ cash: 50_000 - refund });
  expect(await settled()).toEqual(sales);
});

test('guests who don’t come are waited for as long as the outlet wants, and lose their deposit by its terms', async () => {
  // The visit is due at 13:00 and the grace ends at 13:15. After 70 minutes it is 13:10, too
  // early; ten minutes more make it 13:20, and the deposit is lost.
  const settings = { no_show_grace_min: 15, no_show_forfeit: true };
  shop.db.update(rentalOutlets, shop.outlet.id, { settings });
  const missed = () => at('status', { status: 'no_show', deposit: 'terms', refund_minor: 0 });
  pass(70);
  expect((await missed()).body.error).toBe('booking_no_show_too_early');
  pass(10);
  expect((await missed()).body).toMatchObject({ status: 'no_show', dp_paid: 0 });
  expect(await drawer()).toEqual({ cash: 50_000 });
});

test('money that has gone back with a bill doesn’t go back once more', async () => {
  const manager = await shop.staff('manager');
  const bill = await arrive();
  const voided = { client_event_id: randomUUID(), reason: 'Salah', actor_user_id: manager.user.id };
  // Voiding the bill gives back the 50,000 that had come onto it. Taking the guests off the unit
  // and cancelling with a refund must then find nothing left to return.
  expect((await manager.outbox.post(`/v1/orders/${bill}/void`, voided)).status).toBe(200);
  await at('unseat');
  expect((await at('status', { status: 'cancelled', deposit: 'return' }, manager)).body.dp_paid).toBe(0);
  // A second refund would show here as 50,000 below zero.
  expect(await drawer()).toEqual({ cash: 0 });
});

test('what guests add to a booking stays with it, though an earlier part is on a bill', async () => {
  // The first 50,000 goes onto the bill of the unit. After the return to booked, the new 20,000 is
  // a deposit of its own, and dp_paid shows that sum and not 70,000.
  await arrive();
  await at('status', { status: 'booked' });
  const more = { client_event_id: randomUUID(), payment: { method: 'cash', amount: 20_000 } };
  const { body } = await till.patch(`/v1/reservations/${booking.id}`, more);
  expect(body.dp_paid).toBe(20_000);
  // The order that took the new money is itself closed, so it doesn't stand among the bills that
  // wait for payment.
  expect(shop.db.get(orders, body.dp_order_id).status).toBe('closed');
});

test.each(['before', 'after'])(
  'guests of a plain table have what they paid ahead on the bill that was begun %s they sat down',
  async (when) => {
    const table_id = shop.db.insert(floorTables, {
      outlet_id: shop.outlet.id,
      code: '7',
      cleaning_status: 'clean',
    }).id;
    const payment = { method: 'cash', amount: 20_000 };
    // Without hold_minutes the table has no fixed length, and duration_minutes comes back as null.
    const { body } = await book({ table_id, hold_minutes: undefined, payment });
    expect(body).toMatchObject({ dp_paid: 20_000, duration_minutes: null });
    booking = body;
    const order = async () =>
      (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, lines: [aLine()] }))).body.order_id;
    // An empty string stands for "no bill yet", so the assignment after seating orders just in the
    // second case. Both ways must end with the deposit on that one bill.
    let order_id = when === 'before' ? await order() : '';
    pass(1);
    await at('status', { status: 'seated', seated_table_id: table_id });
    order_id ||= await order();
    expect(await openBills()).toMatchObject([{ id: order_id, paid_to_date_minor: 20_000 }]);
    pass(1);
    // They were seated by mistake: the money waits for them again.
    await at('status', { status: 'booked' });
    expect(await openBills()).toMatchObject([{ paid_to_date_minor: 0 }]);
    await at('status', { status: 'seated', seated_table_id: table_id });
    // The line comes to 28,000. With 20,000 back on the bill, 8,000 is all that is left to pay.
    const rest = aClose([aLine()], { payment: { method: 'cash', amount: 8_000 } });
    expect((await till.post(`/v1/orders/${order_id}/close-and-pay`, rest)).status).toBe(200);
    // With that of the unit.
    expect(await drawer()).toEqual({ cash: 50_000 + 28_000 });
    // Paying the bill ends the visit; no request here sets the status.
    expect(shop.db.get(reservations, body.id).status).toBe('completed');
  },
);

test('an offer for whoever pays by QRIS holds, though the deposit came in cash', async () => {
  const names = { internal_name: 'QRIS', name_localized: { 'id-ID': 'QRIS' } };
  // Ten percent off, on condition that the bill is paid by QRIS. The deposit came in cash, so this
  // shows which payment the condition looks at.
  const about = { kind: 'percent_off', value: { percent: 10 }, conditions: { payment_method: ['qris'] } };
  const { id: promotion_id } = (await shop.owner.post('/v1/promotions', { ...names, ...about })).body;
  const place = { outlet_id: shop.outlet.id, code: '7', cleaning_status: 'clean' } as const;
  const table_id = shop.db.insert(floorTables, place).id;
  const ahead = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id, hold_minutes: undefined, payment: ahead })).body;
  pass(1);
  await at('status', { status: 'seated', seated_table_id: table_id });
  const lines = [aLine({ unit_price_minor: 100_000 })];
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, lines }))).body;
  const promo = {
    engine: '1',
    mode: 'unchecked' as const,
    promotions: [{ promotion_id, amount_minor: 10_000, amount_gross_minor: 10_000 }],
    lines: [],
    coupon_codes: [],
  };
  // The goods are 100,000 and the offer takes off 10,000. The 20,000 deposit and 70,000 now make
  // up the 90,000. The two tries differ in nothing but the method of this last payment.
  const pay = (method: string) => {
    const payment = { method, amount: 70_000 };
    const off = { discount_total: 10_000, promo_discount_amount: 10_000, promo, payment };
    return till.post(`/v1/orders/${order_id}/close-and-pay`, aClose(lines, off));
  };
  expect((await pay('cash')).body.error).toBe('promo_changed');
  expect((await pay('qris')).body).toMatchObject({ status: 'closed', grand_total: 90_000 });
});

test('a bill in another name ends the visit, not the money: it stays in sight until somebody decides', async () => {
  const table_id = shop.db.insert(floorTables, {
    outlet_id: shop.outlet.id,
    code: '7',
    cleaning_status: 'clean',
  }).id;
  const order = async (customer_name: string) =>
    (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, customer_name }))).body.order_id;
  const waiting = async () => {
    const from = new Date().toISOString();
    const { body } = await till.get(`/v1/reservations?outlet_id=${shop.outlet.id}&from=${from}`);
    // The booking made before each test is left out, as its own deposit may be waiting too.
    return body.reservations.filter((row: Reservation) => row.dp_waits && row.id !== unitBooking);
  };
  const unitBooking = booking.id;
  const payment = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: table_id });
  // The bill is for Andi while the booking is for Ratna, so the deposit isn't used for it. Closing
  // it still ends the visit at that table.
  await till.post(`/v1/orders/${await order('Andi')}/close-and-pay`, aClose([aLine()]));
  // It is now 08:00 on the next day. The list is asked for from this moment on, and a visit of the
  // day before must still appear in it while its money waits.
  pass(20 * 60);
  // A new client has no shiftId of its own, so that of the first till is carried over for the
  // helpers.
  till = Object.assign(await shop.staff('manager'), { shiftId: till.shiftId });
  expect(await waiting()).toMatchObject([{ id: booking.id, status: 'completed', dp_paid: 20_000 }]);

  // They sat elsewhere for a while, and somebody knows their next bill.
  const theirs = await order('Budi');
  // Naming the bill by hand works though it has another guest's name. The deposit leaves the
  // waiting list, and a later wish to give it back is refused as already settled.
  expect((await at('deposit', { order_id: theirs })).body.dp_waits).toBeUndefined();
  expect(await openBills()).toMatchObject([{ id: theirs, paid_to_date_minor: 20_000 }]);
  expect((await at('deposit', { deposit: 'return' })).body.error).toBe('booking_dp_already_settled');
  expect(await waiting()).toEqual([]);

  booking = (await book({ table_id, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: table_id });
  // Completed without a bill: there was nothing to put the deposit on, so it waits again until it
  // is given back.
  await at('status', { status: 'completed' });
  expect(await waiting()).toHaveLength(1);
  expect((await at('deposit', { deposit: 'return' })).body.cash_hand_over_minor).toBe(20_000);
  expect(await waiting()).toEqual([]);
});

test('guests who take another table before they order bring their deposit, and those who eat there don’t get it', async () => {
  const [seven, eight, nine] = ['7', '8', '9'].map(
    (code) =>
      shop.db.insert(floorTables, { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' } as const).id,
  );
  const payment = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id: seven, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: seven });
  const order = (table_id: string, customer_name?: string) =>
    till.post('/v1/orders', anOrder(shop.outlet.id, { table_id, customer_name }));
  // Somebody else's order, without a name, is already open at table 8. The guests who move there
  // must not pay it with their deposit.
  await order(eight!);
  const move = (moved_from: string, seated_table_id: string) =>
    at('status', { status: 'seated', moved_from, seated_table_id });
  expect((await move(seven!, eight!)).body).toMatchObject({ seated_table_id: eight, dp_waits: true });
  // A till that still has them at their first table is told where they sit.
  expect((await move(seven!, nine!)).body).toMatchObject({ error: 'guests_seated' });
  // This bill has the name of the booking, which is how the deposit finds it when the guests move
  // to table 9.
  await order(nine!, 'Ratna');
  await move(eight!, nine!);
  // One bill has nothing on it and the other the full 20,000. Sorting makes the check independent
  // of the order in which the bills come.
  expect((await openBills()).map((bill) => bill.paid_to_date_minor).sort()).toEqual([0, 20_000]);
});

test('money for hours that nobody played pays for a later visit, which keeps nobody from the unit afterwards', async () => {
  // Twenty hours on, the booked hours have passed without an arrival, and the deposit is still
  // unused.
  pass(20 * 60);
  till = Object.assign(await shop.staff('manager'), { shiftId: till.shiftId });
  // Two lines' worth comes to 56,000: the old deposit of 50,000 and the 6,000 in cash below.
  const lines = [aLine({ quantity: 2 })];
  const bill = anOrder(shop.outlet.id, { table_id: unit, customer_name: 'Ratna', lines });
  const { order_id } = (await till.post('/v1/orders', bill)).body;
  expect((await at('deposit', { order_id })).status).toBe(200);
  const rest = { method: 'cash', amount: 6_000 };
  const paid = await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose(lines, { payment: rest }));
  expect(paid.body).toMatchObject({ status: 'closed' });
  // The booking is ended by paying this bill, though its guests never arrived at the unit. Left as
  // booked, it could still stand in the way there.
  expect(shop.db.get(reservations, booking.id).status).toBe('completed');
});

test('who has paid all of the bill at a till without a connection has the deposit left, and somebody is told', async () => {
  const place = { outlet_id: shop.outlet.id, code: '7', cleaning_status: 'clean' } as const;
  const table_id = shop.db.insert(floorTables, place).id;
  const payment = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: table_id });
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id }))).body;
  expect(await openBills()).toMatchObject([{ paid_to_date_minor: 20_000 }]);
  // Sent through the outbox and marked as queued: the till closed the bill by itself and took the
  // whole 28,000, not knowing of the 20,000 that is on it.
  const paid = await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, {
    ...aClose([aLine()]),
    queued: true,
  });
  expect(paid.body).toMatchObject({ status: 'closed' });
  // The surplus isn't reported as overpaid. It goes back to the booking as a waiting deposit,
  // which is where the check below looks for it.
  expect(paid.body.overpaid_minor).toBeUndefined();
  const { body } = await till.get(`/v1/reservations?outlet_id=${shop.outlet.id}`);
  expect(body.reservations.find(({ id }: Reservation) => id === booking.id)).toMatchObject({
    status: 'completed',
    dp_waits: true,
  });
});

test('a bill that was paid with a deposit which has gone back meanwhile stays open with the rest due', async () => {
  const place = { outlet_id: shop.outlet.id, code: '7', cleaning_status: 'clean' } as const;
  const table_id = shop.db.insert(floorTables, place).id;
  const payment = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: table_id });
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id }))).body;

  // Going back to booked takes the 20,000 off the bill, and the cancellation then pays it out. The
  // till that closes the bill next knows of neither.
  await at('status', { status: 'booked' });
  await at('status', { status: 'cancelled', deposit: 'return' }, await shop.staff('manager'));
  const rest = aClose([aLine()], { payment: { method: 'cash', amount: 8_000 }, queued: true });
  const paid = await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, rest);
  // The payment was real, so it is kept: 8,000 of 28,000, with 20,000 due. Refusing it would lose
  // money that is already in the drawer.
  expect(paid.body).toMatchObject({ status: 'partial_paid', due_minor: 20_000 });
  expect(await openBills()).toMatchObject([{ id: order_id, paid_to_date_minor: 8_000 }]);

  const last = aClose([aLine()], { payment: { method: 'cash', amount: 20_000 } });
  expect((await till.post(`/v1/orders/${order_id}/close-and-pay`, last)).body.status).toBe('closed');
  // With that of the other guests.
  expect(await drawer()).toMatchObject({ cash: 50_000 + 28_000 });
});

test('what such a till has given back of a deposit that it knew is given back, also when nothing was due', async () => {
  const place = { outlet_id: shop.outlet.id, code: '7', cleaning_status: 'clean' } as const;
  const table_id = shop.db.insert(floorTables, place).id;
  const payment = { method: 'cash', amount: 20_000 };
  booking = (await book({ table_id, hold_minutes: undefined, payment })).body;
  await at('status', { status: 'seated', seated_table_id: table_id });
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id }))).body;
  // The discount takes off all 28,000, so the bill needs nothing from the deposit. The till has
  // therefore handed the full 20,000 back in cash and says so with the close.
  const free = aClose([aLine()], { discount_total: 28_000, manual_discount_reason: 'Tamu pemilik' });
  const back = { dp_change_method: 'cash', hand_back_cash_minor: 20_000, queued: true };
  await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, { ...free, ...back });
  // Of the other guests.
  expect(await drawer()).toMatchObject({ cash: 50_000 });
  const { body } = await till.get(`/v1/reservations?outlet_id=${shop.outlet.id}`);
  expect(body.reservations.find(({ id }: Reservation) => id === booking.id).dp_waits).toBeUndefined();
});

test('of two parties that have joined, the one that goes again takes what it has paid ahead, and no more', async () => {
  const parties = [];
  for (const [code, amount] of [
    ['7', 20_000],
    ['8', 30_000],
  ] as const) {
    const place = { outlet_id: shop.outlet.id, code, cleaning_status: 'clean' } as const;
    const table_id = shop.db.insert(floorTables, place).id;
    const paid = { table_id, hold_minutes: undefined, payment: { method: 'cash', amount } };
    booking = (await book(paid)).body;
    // The order is there before the guests are seated, so each deposit goes onto its own party's
    // bill.
    const bill = (await till.post('/v1/orders', anOrder(shop.outlet.id, { table_id }))).body.order_id;
    pass(1);
    await at('status', { status: 'seated', seated_table_id: table_id });
    parties.push({ booking, bill });
  }
  const [first, second] = parties as [(typeof parties)[0], (typeof parties)[0]];
  const absorb = { client_event_id: randomUUID(), source_order_id: first.bill };
  // The second bill takes in the first, and with it the first party's money: 20,000 and 30,000
  // make 50,000 on one bill.
  expect((await till.post(`/v1/orders/${second.bill}/absorb`, absorb)).status).toBe(204);
  expect(await openBills()).toMatchObject([{ paid_to_date_minor: 50_000 }]);
  pass(1);
  // The loop left booking at the second party, and at would act on that one.
  booking = first.booking;
  // The first party gets its own 20,000 back from a bill that was never its own, and the 30,000 of
  // those who stay isn't touched.
  expect((await at('status', { status: 'booked' })).body).toMatchObject({
    status: 'booked',
    dp_paid: 20_000,
  });
  expect(await openBills()).toMatchObject([{ paid_to_date_minor: 30_000 }]);
});

test('a deposit that was asked for and isn’t paid yet stays noted until it is', async () => {
  // At 17:00, clear of the booking that has the same unit from 13:00 to 15:00.
  const reserved_for = new Date(Date.now() + 300 * 60_000).toISOString();
  const { body } = await book({ reserved_for, dp_amount: 80_000 });
  expect([body.dp_amount, body.dp_paid ?? 0]).toEqual([80_000, 0]);
  const change = (more: object) =>
    till.patch(`/v1/reservations/${body.id}`, { client_event_id: randomUUID(), ...more });
  const paid = await change({ payment: { method: 'cash', amount: 30_000 } });
  expect(paid.body).toMatchObject({ dp_amount: 80_000, dp_paid: 30_000 });
  // Asking for nothing more doesn't undo what was paid: the amount goes down to the 30,000
  // received and not to zero.
  expect((await change({ dp_amount: 0, note: 'Dekat jendela' })).body.dp_amount).toBe(30_000);
});

// A wrong entry means that nobody came: the booking is open again with its deposit, and no bill is
// left. Guests who left at once did come, so the visit is over and their 50,000 stays on the open
// bill.
test.each([
  ['wrong_entry', 'booked', []],
  ['left_at_once', 'completed', [50_000]],
])('after a start that was taken back as “%s” the booking is %s', async (reason_code, status, onBill) => {
  pass(60);
  await arrive();
  pass(5);
  // The session id is read from the row, since arrive gives back just the bill.
  const { arrived_session_id } = shop.db.get(reservations, booking.id);
  const manager = await shop.staff('manager');
  const why = { client_event_id: randomUUID(), reason_code, reason: 'Salah' };
  await manager.post(`/v1/rental/sessions/${arrived_session_id}/void`, why);
  expect(shop.db.get(reservations, booking.id)).toMatchObject({ status, dp_paid: 50_000 });
  expect((await openBills()).map((bill) => bill.paid_to_date_minor)).toEqual(onBill);
});
