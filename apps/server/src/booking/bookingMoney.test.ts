/*
 * Follows the money of a booking through a running test server: deposits, bills, credit, refunds
 * and what a till sends later from its queue. Every test gets a salon of its own at a fixed
 * moment, acts through the API as the shop's staff do, and then compares the booking, the day's
 * sales, the drawer and the list of matters that need attention. pay and sessionsFor build the
 * bills, and comeBackAt moves the clock on. A haircut is priced at 65000 in most of the tests,
 * which the sums below start from.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { aClose, aLine, aSale } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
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
  // This is 09:00 by the outlet's clock, seven hours ahead of UTC. Only Date is faked: with timers
  // frozen as well, requests to the server could hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-08T02:00:00Z') });
  // Half of a deposit is lost on a late cancellation. Tests that change the rules later rely on
  // bookings having been made under this one.
  salon = await openSalon(server, { late_cancel_action: 'forfeit_percent', late_cancel_pct: 50 });
});
afterEach(() => {
  vi.useRealTimers();
});

const cash = (amount: number) => ({ payment: { method: 'cash', amount } });

/** Days later somebody signs in anew at the same till. */
async function comeBackAt(clock: string) {
  vi.setSystemTime(salon.at(clock));
  // The new session is written into the same client object, so that a till which a test took out
  // of the salon earlier goes on working.
  Object.assign(salon.till, await salon.shop.staff('cashier'));
}

/** What a day has sold. */
async function soldOn(day: string): Promise<number[]> {
  const { shop, till } = salon;
  // The span is a day in UTC, which at the outlet runs from 07:00 until just before 07:00 the next
  // morning. The visits in these tests fall well inside it.
  const span = `from=${day}T00:00:00.000Z&to=${day}T23:59:59.000Z`;
  const { body } = await till.get(
    `/v1/orders/recent?outlet_id=${shop.outlet.id}&status=closed&window=settled&${span}`,
  );
  return body.orders
    .filter(({ kind }: { kind?: string }) => kind !== 'rental_dp')
    .map(({ grand_total }: { grand_total: number }) => grand_total);
}

const pay = (
  booking: { id: string; lines: { id: string }[] },
  price: number,
  due: number,
  more: object = {},
  by: Client = salon.till,
) => {
  // Sells a haircut at a given price and pays the given sum in cash. With lines left empty the
  // bill still names the booking, but its line points to none of those booked, as when somebody
  // types the sale in anew.
  const { shop, cut } = salon;
  const line = aLine({
    item_id: cut,
    is_open_item: undefined,
    open_name: undefined,
    unit_price_minor: price,
    booking_line_id: booking.lines[0]?.id,
    local_id: 'set',
  });
  // A part that costs nothing hangs on the haircut through its local id, so each of these payments
  // also shows that such parts don't disturb the link to the booking.
  const part = aLine({ open_name: 'Sabun', unit_price_minor: 0, parent_local_id: 'set' });
  const sale = aSale(shop.outlet.id, {
    vertical: 'service',
    lines: [line, part],
    booking_id: booking.id,
    ...cash(due),
  });
  // What a test passes in more replaces fields of the sale, for instance to mark it as queued.
  return by.post('/v1/sales', { ...sale, ...more });
};

test('what was paid ahead is no sale until the visit, and then only the rest is due', async () => {
  const { book, act, drawer } = salon;
  const { body } = await book('2026-07-11 10:00', cash(13_000));
  expect(body).toMatchObject({ dp_paid: 13_000, status: 'booked' });
  expect(await drawer()).toBe(13_000);
  expect(await soldOn('2026-07-08')).toEqual([]);

  // Nobody has arrived yet, so a bill for this booking is refused, even one that isn't tied to a
  // booked line.
  expect((await pay({ ...body, lines: [] }, 13_000, 0)).body.error).toBe('booking_status_invalid');

  await comeBackAt('2026-07-11 10:00');
  await act(body.id, 'arrive');
  // Of 65000 there are 13000 paid, so 52000 is due. Paying the full price on top of the deposit is
  // refused, not taken as a tip or as change.
  expect((await pay(body, 65_000, 65_000)).status).toBe(422);
  expect((await pay(body, 65_000, 52_000)).status).toBe(200);
  // The sale counts in full on the day of the visit, while the drawer got it in two parts, 13000
  // and then 52000.
  expect(await soldOn('2026-07-11')).toEqual([65_000]);
  expect(await drawer()).toBe(65_000);
  const after = (await salon.till.get(`/v1/bookings/${body.id}`)).body;
  expect(after.booking).toMatchObject({ status: 'done', order_id: expect.any(String) });
});

test.each([0, 13_000])(
  'a visit with %d paid ahead is paid at one till only, but what a queue brings was paid',
  async (ahead) => {
    const { book, act, drawer, shop, till } = salon;
    const { body } = await book('2026-07-08 10:00', ahead ? cash(ahead) : {});
    // With nothing ahead this is 65000, with a deposit of 13000 it is 52000. The same sum is what
    // a second payment brings too much.
    const due = 65_000 - ahead;
    await act(body.id, 'arrive');
    expect((await pay(body, 65_000, due)).status).toBe(200);
    expect((await pay(body, 65_000, due)).body.error).toBe('booking_already_paid');
    expect(await drawer()).toBe(65_000);

    // The same bill that was just refused live is accepted from the queue, because that money is
    // already in somebody's drawer. It is booked as overpaid and waits for someone to return it.
    const second = await pay(body, 65_000, due, { queued: true }, till.outbox);
    expect(second.body).toMatchObject({ overpaid_minor: due });
    const matters = async () => (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows;
    const [twice] = await matters();
    expect(twice).toMatchObject({ kind: 'paid_twice', booking_id: body.id });

    const manager = await shop.staff('manager');
    const back = await manager.post(`/v1/orders/${twice.order_id}/return-overpaid`, {
      client_event_id: randomUUID(),
    });
    expect(back.body).toMatchObject({ cash_hand_over_minor: due });
    expect(await matters()).toEqual([]);
    expect(await soldOn('2026-07-08')).toEqual([65_000]);
    // The second payment came in and went out again, so the drawer and the day's sales look as
    // they did after the first.
    expect(await drawer()).toBe(65_000);
  },
);

test('of guests who pay apart the deposit is the first one’s, whoever pays first', async () => {
  const { book, act, cut, andi, budi, at, till } = salon;
  const line = (guest_no: number, staff_id: string) => ({
    id: randomUUID(),
    item_id: cut,
    staff_id,
    guest_no,
    starts_at: at('2026-07-08 10:00'),
    duration_min: 45,
  });
  // Guest 1 has Andi and guest 2 has Budi at the same hour, so their lines can be paid apart.
  const lines = [line(1, andi), line(2, budi)];
  const { body } = await book('2026-07-08 10:00', { ...cash(37_000), lines });
  await act(body.id, 'arrive', { guests: 'split' });
  const payFor = (index: number, due: number) => pay({ ...body, lines: [lines[index]!] }, 65_000, due);
  // 28000 is what remains of 65000 after the deposit of 37000. It is refused for guest 2 because
  // the deposit belongs to guest 1, though guest 2 is the first to pay.
  expect((await payFor(1, 28_000)).status).toBe(422);
  expect((await payFor(1, 65_000)).status).toBe(200);
  const shown = (await till.get(`/v1/bookings/${body.id}`)).body.booking;
  expect(shown).toMatchObject({ status: 'arrived', paid_guests: [2], dp_waits: true });
  // Taken back, that bill leaves the deposit where it is.
  const voided = { client_event_id: randomUUID(), reason: 'Salah' };
  const manager = await salon.shop.staff('manager');
  expect((await manager.post(`/v1/orders/${shown.order_id}/void`, voided)).status).toBe(200);
  // The deposit is still whole after the void, so guest 2 has to pay the full 65000 again, and
  // guest 1 can still settle with 28000.
  expect((await till.get(`/v1/bookings/${body.id}`)).body.booking.dp_paid).toBe(37_000);
  expect((await payFor(1, 65_000)).status).toBe(200);
  expect((await payFor(0, 28_000)).status).toBe(200);
});

test.each([
  ['refund', { reason: 'Kecewa', amount: 65_000 }],
  ['void', { reason: 'Kecewa' }],
])(
  'money that a guest has paid twice waits with their bill, though the other one’s is taken back by a %s',
  async (way, why) => {
    const { book, act, cut, andi, budi, at, till, shop } = salon;
    const line = (guest_no: number, staff_id: string) => ({
      id: randomUUID(),
      item_id: cut,
      staff_id,
      guest_no,
      starts_at: at('2026-07-08 10:00'),
      duration_min: 45,
    });
    const { body } = await book('2026-07-08 10:00', { lines: [line(1, andi), line(2, budi)] });
    await act(body.id, 'arrive', { guests: 'split' });
    const payFor = (index: number, more?: object, by?: Client) =>
      pay({ ...body, lines: [body.lines[index]] }, 65_000, 65_000, more, by);
    const first = (await payFor(0)).body.order_id;
    const second = (await payFor(1)).body.order_id;
    // Guest 1 pays a second time through the queue, so 65000 too much now waits on the first bill.
    // The second bill is then reversed, which must not clear that or move it to the wrong guest.
    await payFor(0, { queued: true }, till.outbox);

    const manager = await shop.staff('manager');
    const reverse = (id: string, how: string, more = {}) =>
      manager.post(`/v1/orders/${id}/${how}`, { client_event_id: randomUUID(), ...more });
    expect((await reverse(second, way, why)).status).toBe(200);
    const matters = async () => (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows;
    // Exactly one matter is left, and it names the bill of guest 1. It goes away only once the
    // surplus itself has been returned.
    expect(await matters()).toMatchObject([{ kind: 'paid_twice', order_id: first }]);
    expect((await reverse(first, 'return-overpaid')).status).toBe(200);
    expect(await matters()).toEqual([]);
  },
);

function sessionsFor(booking_id: string, kind = 'paket') {
  const { shop } = salon;
  // The item is put straight into the database, so that its kind can be chosen by the test.
  const item_id = shop.db.insert(items, {
    kind,
    is_sellable: true,
    updated_at: new Date().toISOString(),
    name_localized: { 'id-ID': 'Paket 3x' },
    unit_price_minor: 150_000,
  }).id;
  // The sale names the booking, but its line has no booking_line_id. Being on a bill of the visit
  // must not be enough to count as having been served.
  const line = aLine({ item_id, is_open_item: undefined, open_name: undefined, unit_price_minor: 150_000 });
  return { ...aSale(shop.outlet.id, { vertical: 'service', lines: [line], booking_id }), ...cash(150_000) };
}

test.each(['paket', 'good'])(
  'who only buys something of the kind “%s” still waits to be served',
  async (kind) => {
    const { book, act, till } = salon;
    const { body } = await book('2026-07-08 10:00');
    await act(body.id, 'arrive');
    const sold = await till.post('/v1/sales', sessionsFor(body.id, kind));
    // Status and error are compared together, so that a failing run shows the error code and not
    // just a number.
    expect([sold.status, sold.body.error]).toEqual([200, undefined]);
    expect((await till.get(`/v1/bookings/${body.id}`)).body.booking.status).toBe('arrived');
  },
);

test('nor is anybody served who buys goods that no list has', async () => {
  const { shop, book, act, till } = salon;
  const { body } = await book('2026-07-08 10:00');
  await act(body.id, 'arrive');
  // An open line has no catalog item to tell its kind by, so its revenue class is what marks it as
  // goods.
  const lines = [aLine({ open_name: 'Pomade', unit_price_minor: 50_000, open_revenue_class: 'goods' })];
  const sale = aSale(shop.outlet.id, { vertical: 'service', lines, booking_id: body.id });
  expect((await till.post('/v1/sales', { ...sale, ...cash(50_000) })).status).toBe(200);
  expect((await till.get(`/v1/bookings/${body.id}`)).body.booking.status).toBe('arrived');
});

test.each([
  ['2026-07-08 16:00', 0, '09:30', 'booked'],
  // Their deposit went onto that bill, and their hour is still theirs.
  ['2026-07-08 16:00', 10_000, '09:30', 'booked'],
  // They were served for the two hours that they had booked, with something else in the end.
  ['2026-07-08 16:00', 10_000, '11:10', 'done'],
  ['2026-07-08 09:30', 0, '09:00', 'done'],
  // They came a day early.
  ['2026-07-09 16:00', 0, '09:00', 'done'],
])(
  'who comes at 09:00 for a visit of %s with %d paid ahead, and pays for something else at %s, is %s',
  async (clock, ahead, paidAt, status) => {
    const { book, act, till, at, smoothing } = salon;
    // A two-hour treatment is booked while pay sells a haircut, which makes the bill one for
    // something else. The length matters too, as the time between arrival and payment is weighed
    // against it.
    const long = { item_id: smoothing, duration_min: 120 };
    const { body } = await book(clock, ahead ? cash(ahead) : {}, long);
    await act(body.id, 'arrive');
    // Arrival was at 09:00. Paying at 09:30 leaves 30 of 120 minutes used, so the visit at 16:00
    // stands; paying at 11:10 makes it 130 minutes, and the visit counts as done.
    vi.setSystemTime(at(`2026-07-08 ${paidAt}`));
    // A deposit is taken off this bill although it is for something else: with 10000 ahead only
    // 15000 is due of 25000.
    expect((await pay({ ...body, lines: [] }, 25_000, 25_000 - ahead)).status).toBe(200);
    const { booking } = (await till.get(`/v1/bookings/${body.id}`)).body;
    expect(booking.status).toBe(status);
    const other = await book(clock, { contact_name: 'Sari' });
    // A visit that stays booked must also go on holding its hour: its start hasn't moved, and
    // another customer who wants the same time is turned away with 409.
    if (status === 'booked') expect([booking.starts_at, other.status]).toEqual([at(clock), 409]);
  },
);

test('who comes long before their hour and has what they had booked isn’t expected again, though it was typed anew', async () => {
  const { book, act, till } = salon;
  const { body } = await book('2026-07-08 16:00');
  await act(body.id, 'arrive');
  // The line isn't tied to the booking and its price differs, but it sells the very item that was
  // booked. That ends the visit at once, seven hours early, where a different item in the test
  // before did not.
  expect((await pay({ ...body, lines: [] }, 90_000, 90_000)).status).toBe(200);
  expect((await till.get(`/v1/bookings/${body.id}`)).body.booking.status).toBe('done');
});

test('who buys sessions at a till that never heard of their deposit still has it', async () => {
  const { book, act, till } = salon;
  const { body } = await book('2026-07-08 10:00', cash(60_000));
  await act(body.id, 'arrive');
  // The till took the full 150000 for the sessions, with nothing taken off for a deposit. So the
  // 60000 has to stay with the booking, ready for the visit itself.
  const sold = await till.outbox.post('/v1/sales', { ...sessionsFor(body.id), queued: true });
  expect(sold.status).toBe(200);
  const { booking } = (await till.get(`/v1/bookings/${body.id}`)).body;
  expect(booking).toMatchObject({ status: 'arrived', dp_paid: 60_000 });
});

test('more paid ahead than the visit costs goes back out of the drawer', async () => {
  const { book, act, drawer, shop } = salon;
  const { body } = await book('2026-07-08 10:00', cash(60_000));
  await act(body.id, 'arrive');
  // A cashier needs a manager's approval to hand money back, so a token is fetched first and sent
  // along with the sale.
  const { token } = (
    await salon.till.post('/v1/auth/manager-override', {
      user_id: (await shop.staff('manager')).user.id,
      pin: '1234',
      outlet_id: shop.outlet.id,
    })
  ).body;
  // The visit costs 40000 and 60000 was paid, so 20000 goes back in cash. The sale itself takes in
  // nothing, and 40000 is left in the drawer.
  const back = { dp_change_method: 'cash', hand_back_cash_minor: 20_000 };
  const line = aLine({ unit_price_minor: 40_000 });
  const sale = { ...aSale(shop.outlet.id, { lines: [line], booking_id: body.id, ...cash(0) }), ...back };
  const paid = await salon.till.post('/v1/sales', sale, { 'X-Manager-Override': `Bearer ${token}` });
  expect(paid.status).toBe(200);
  expect(await drawer()).toBe(40_000);
});

test('who cancels late gets back what the rule said as they booked, with a manager’s word, and earlier days stay as they were', async () => {
  const { book, act, drawer, shop, till } = salon;
  const { body } = await book('2026-07-15 15:00', cash(65_000));
  const before = await soldOn('2026-07-08');
  // The clock moves on before the rules change, so the stricter rule is clearly later than the
  // booking and can't apply to it.
  vi.setSystemTime(salon.at('2026-07-10 10:00'));
  await salon.setRules({ late_cancel_action: 'forfeit' });
  await comeBackAt('2026-07-15 10:00');
  const { late_cancel_action } = (await till.get(`/v1/bookings/${body.id}`)).body.cancel_rule;
  expect(late_cancel_action).toBe('forfeit_percent');
  // The cashier alone may not do this, as money leaves the drawer.
  expect((await act(body.id, 'cancel')).body.error).toBe('manager_override_required');
  const manager = await shop.staff('manager');
  const asked = {
    user_id: manager.user.id,
    pin: '1234',
    outlet_id: shop.outlet.id,
    capability: 'booking.dp.manage',
  };
  const { token } = (await till.post('/v1/auth/manager-override', asked)).body;
  // Each press sends a new client_event_id, so the second isn't a mere repeat of the first
  // request. It has to find the booking cancelled already and hand out nothing more.
  const cancel = () =>
    till.post(
      `/v1/bookings/${body.id}/cancel`,
      { client_event_id: randomUUID() },
      { 'X-Manager-Override': `Bearer ${token}` },
    );
  // Half of 65000 goes back. The stricter rule that was set afterwards would have kept all of it.
  expect((await cancel()).body).toMatchObject({
    cash_hand_over_minor: 32_500,
    booking: { dp_outcome: 'split' },
  });
  // Another press changes nothing.
  expect((await cancel()).body).toMatchObject({ cash_hand_over_minor: 0, booking: { status: 'cancelled' } });
  expect(await drawer()).toBe(32_500);
  // What is kept becomes a sale on the day of the cancellation, not on the day when the deposit
  // was paid.
  expect(await soldOn('2026-07-15')).toEqual([32_500]);
  // Nobody has to say whose work that was.
  const recent = (await till.get(`/v1/orders/recent?outlet_id=${shop.outlet.id}`)).body.orders;
  expect(recent[0].lines).toMatchObject([{ name: 'DP hangus', staff_slot: 'none' }]);
  // It never was the bill of guests who are still there.
  expect(recent[0]).not.toHaveProperty('was_open');
  expect(await soldOn('2026-07-08')).toEqual(before);
});

test('whoever called off in time gets all of it back, though somebody decides about it late', async () => {
  const { book, act, shop } = salon;
  const { body } = await book('2026-07-15 15:00', cash(65_000));
  await comeBackAt('2026-07-13 10:00');
  // The customer calls off two days ahead, and what happens to the money is left open, so nothing
  // is handed over yet.
  expect((await act(body.id, 'cancel', { choice: 'ask' })).body.cash_hand_over_minor).toBe(0);
  await comeBackAt('2026-07-15 14:00');
  // The decision falls one hour before the visit, which would be late by itself. That all 65000
  // goes back shows that the moment of calling off is what counts.
  expect((await act(body.id, 'cancel', {}, await shop.staff('manager'))).body).toMatchObject({
    cash_hand_over_minor: 65_000,
    booking: { dp_outcome: 'refund' },
  });
});

test('whoever books at a till without a connection agrees to the rules that it knew', async () => {
  const { at, bodyFor, setRules, till } = salon;
  vi.setSystemTime(at('2026-07-08 12:00'));
  await setRules({ late_cancel_action: 'forfeit' });
  vi.setSystemTime(at('2026-07-08 13:00'));
  // The body is only built here and sent further down, after the rules have changed.
  const booked = bodyFor('2026-07-15 15:00', cash(65_000));
  // Written at 11:00, rules changed at 12:00, delivered at 13:00: the header carries the first of
  // these times, and the booking gets the rules that held then.
  const written = { 'X-Queued-At': new Date(at('2026-07-08 11:00')).toISOString() };
  const { body } = await till.outbox.post('/v1/bookings', booked, written);
  expect(body.cancel_rule).toMatchObject({ late_cancel_action: 'forfeit_percent' });
});

test('money of a visit that was called off pays for the next one, once', async () => {
  const { book, act, drawer, shop } = salon;
  const { body } = await book('2026-07-08 18:00', cash(20_000));
  // They have booked while credit was good for 90 days.
  vi.setSystemTime(salon.at('2026-07-08 10:00'));
  // If the new rule applied, the credit would end on 15 July. The date checked below, 6 October,
  // is 90 days after 8 July.
  await salon.setRules({ credit_valid_days: 7 });
  // Late, so only half would go back: whoever takes credit instead needs nobody's word.
  const cancelled = await act(body.id, 'cancel', { choice: 'credit' });
  expect(cancelled.body.booking).toMatchObject({ dp_outcome: 'credit' });
  const again = { credit_from_booking_id: body.id };
  const { owner, outlet } = shop;
  const credits = async () => (await owner.get(`/v1/bookings/attention?outlet=${outlet.id}`)).body.credits;
  expect(await credits()).toMatchObject([{ booking_id: body.id, amount: 20_000 }]);
  // Until the evening of that day, by the outlet's clock.
  expect(shop.db.get(serviceBookings, body.id).credit_expires_at).toBe('2026-10-06T16:59:59.999Z');
  const friend = { contact_name: 'Teman', contact_phone_e164: '+6281200000009', customer_id: null };
  // Credit belongs to the customer who paid it: a friend with another number can't book with it,
  // and the attempt doesn't use it up, since the next booking still gets all 20000.
  expect((await book('2026-07-10 10:00', { ...again, ...friend })).status).toBe(422);
  expect((await book('2026-07-10 10:00', again)).body).toMatchObject({ dp_paid: 20_000 });
  expect(await credits()).toEqual([]);
  expect((await book('2026-07-10 12:00', again)).body.error).toBe('booking_dp_already_settled');
  // Credit moves no cash, so after two bookings the drawer still holds the one payment of 20000.
  expect(await drawer()).toBe(20_000);
});

test('what a cheaper visit doesn’t need of such money stays with its customer, and nobody else’s namesake has it', async () => {
  const { book, act, drawer, shop, smoothing } = salon;
  const wati = { contact_name: 'Wati', contact_phone_e164: '+6281200000001' };
  const long = { item_id: smoothing, duration_min: 120 };
  const { body } = await book('2026-07-08 18:00', { ...wati, ...cash(250_000) }, long);
  await act(body.id, 'cancel', { choice: 'credit' });
  const again = { ...wati, credit_from_booking_id: body.id };
  const namesake = { ...again, contact_phone_e164: '+6281299999999' };
  // The name is the same and only the phone number differs, so it is the number that decides whose
  // credit it is.
  expect((await book('2026-07-08 10:00', namesake)).body.error).toBe('booking_credit_of_other');
  // Andi works for them already, whoever else was promised that time.
  await book('2026-07-08 09:00');
  const { body: next } = await book('2026-07-08 09:00', { ...again, is_here: true });
  // Only what the haircut costs is taken over, 65000 of the 250000. With is_here the booking
  // starts out as arrived and can be paid right away, with nothing left to add.
  expect(next).toMatchObject({ dp_paid: 65_000, status: 'arrived' });
  expect((await pay(next, 65_000, 0)).status).toBe(200);
  const { credits } = (await shop.owner.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body;
  // 250000 less 65000 leaves 185000, still listed under the booking that was first cancelled and
  // not under the new one.
  expect(credits).toMatchObject([{ booking_id: body.id, amount: 185_000 }]);
  expect(await drawer()).toBe(250_000);
  expect(await soldOn('2026-07-08')).toEqual([65_000]);
  // All of the rest can still go back.
  const back = await act(body.id, 'cancel', { choice: 'refund' }, shop.owner);
  // The same booking is cancelled once more, this time to turn what is left of its credit into
  // cash.
  expect(back.body.cash_hand_over_minor).toBe(185_000);
});

test('somebody hears of a deposit whose customer nobody has marked by the end of the day', async () => {
  const { book, shop } = salon;
  const { body } = await book('2026-07-08 10:00', cash(13_000));
  const matters = async () =>
    (await salon.till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body.rows;
  // In the evening of the same day the customer may still be marked, so nothing is reported. It
  // becomes a matter the next morning.
  await comeBackAt('2026-07-08 21:00');
  expect(await matters()).toEqual([]);
  await comeBackAt('2026-07-09 09:00');
  expect(await matters()).toMatchObject([{ kind: 'forgotten', booking_id: body.id, amount: 13_000 }]);
});

test('money that a queue brings for a visit that was called off waits for somebody’s decision', async () => {
  const { book, act, till, shop } = salon;
  const { body } = await book('2026-07-10 10:00');
  await act(body.id, 'cancel');
  // A live payment for a cancelled visit is refused, but the same one from a queue has been taken
  // already and can't be undone by refusing it.
  expect((await act(body.id, 'pay', cash(10_000))).status).toBe(422);
  expect((await act(body.id, 'pay', cash(10_000), till.outbox)).status).toBe(200);
  const { rows } = (await till.get(`/v1/bookings/attention?outlet=${shop.outlet.id}`)).body;
  expect(rows).toMatchObject([{ kind: 'dp_after_cancel', amount: 10_000, actions: ['restore', 'refund'] }]);
  // Restoring brings the visit back with the late payment as its deposit, so the money needs no
  // further decision.
  expect((await act(body.id, 'restore')).body.booking).toMatchObject({ status: 'booked', dp_paid: 10_000 });
});

test('a friend who didn’t come is taken off once the other has paid, and their person is free again', async () => {
  const { book, act, cut, andi, budi, at, till } = salon;
  const line = (guest_no: number, staff_id: string) => ({
    id: randomUUID(),
    item_id: cut,
    staff_id,
    guest_no,
    starts_at: at('2026-07-08 09:00'),
    duration_min: 45,
  });
  const { body } = await book('2026-07-08 09:00', { lines: [line(1, andi), line(2, budi)] });
  await act(body.id, 'arrive');
  expect((await pay({ ...body, lines: [body.lines[0]] }, 65_000, 65_000)).status).toBe(200);
  // One guest has paid and the other hasn't, so the visit isn't over and Budi stays taken at that
  // hour.
  expect((await book('2026-07-08 09:00', {}, { staff_id: budi })).status).toBe(409);
  await act(body.id, 'status', { to: 'done' });
  const { booking, events } = (await till.get(`/v1/bookings/${body.id}`)).body;
  // Ending the visit by hand leaves an event saying that the others were absent. That frees Budi,
  // as the last booking shows: the same request got 409 before.
  expect([booking.status, events.at(-1).type]).toEqual(['done', 'booking.others_absent']);
  expect((await book('2026-07-08 09:00', {}, { staff_id: budi })).status).toBe(200);
});

test.each([0, 13_000])(
  'a visit with %d paid ahead whose bill others had paid ends once its own customer pays',
  async (ahead) => {
    const { book, act, drawer, shop, till } = salon;
    const { body } = await book('2026-07-08 10:00', ahead ? cash(ahead) : {});
    await act(body.id, 'arrive');
    const due = 65_000 - ahead;
    const { order_id } = (await pay(body, 65_000, due)).body;
    // With opens_again the void undoes the payment but leaves a bill to be paid anew.
    const wrong = { client_event_id: randomUUID(), reason: 'Salah bon', opens_again: true };
    const back = await shop.owner.post(`/v1/orders/${order_id}/void`, wrong);
    // Only the cash of this bill is handed back. A deposit stays where it is, so for 13000 ahead
    // this is 52000 and not 65000.
    expect(back.body).toEqual({ cash_hand_over_minor: due });
    const visit = async () => (await till.get(`/v1/bookings/${body.id}`)).body.booking;
    expect(await visit()).toMatchObject({ status: 'arrived' });

    // The bill that opened again is found by its status: with a deposit on it, it counts as partly
    // paid, without one it is simply open.
    const { id } = shop.db.list(orders, { status: ahead ? 'partial_paid' : 'open' })[0]!;
    const close = aClose([aLine({ unit_price_minor: 65_000 })], cash(due));
    expect((await till.post(`/v1/orders/${id}/close-and-pay`, close)).status).toBe(200);
    expect(await visit()).toMatchObject({ status: 'done', order_id: id });
    // What was handed back came in a second time, so with or without a deposit the drawer ends at
    // the price of one visit.
    expect(await drawer()).toBe(65_000);
  },
);
