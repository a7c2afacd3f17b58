/*
 * Runs a test server and checks through its HTTP API who pays for a customer's place in a class: a
 * package, a membership, money from the counter, or nobody yet. Before each test a fresh business
 * gets a till, a customer, a package and a class held daily, and the clock stands one hour before
 * the first class. The helpers read that shared state when they are called, so a test picks the
 * class by reassigning `session` and the day by moving the clock. Most scenarios turn on the order
 * of booking, buying and attending, so their steps can't be swapped freely. The last tests cover
 * the timetable, the waiting list and late attendance.
 */
import { randomUUID } from 'node:crypto';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { aCustomer, aPlan } from '../membership/gym.fixture.ts';
import { memberships } from '../membership/rows.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketLots } from '../packs/rows.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { classSessions } from './rows.ts';

let server: TestServer;
let gym: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let rina: string;
let pack: ReturnType<typeof aPackage>;
let session: KelasSession;
// One server serves the whole file; what keeps the tests apart is the new business that each of
// them gets.
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // 06.00 in Jakarta.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T23:00:00Z') });
  // 420 minutes are seven hours, so 23:00 UTC on 5 January is already 06:00 on the 6th for this
  // outlet, and that is the day its first class falls on.
  gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  till = await openTill(gym);
  rina = aCustomer(gym.db);
  pack = aPackage(gym.db);
  // The class starts at minute 420, 07:00 local or 00:00 UTC, and ends at 01:00 UTC. With 120
  // minutes for late cancelling, the limit for today's class was 22:00 UTC, an hour before the
  // clock's start; tomorrow's is still ahead. Capacity 0 sets no limit on places.
  await gym.owner.post('/v1/class-templates', {
    outlet_id: gym.outlet.id,
    name: 'Senam',
    class_item_id: pack.training,
    instructor_staff_id: null,
    weekdays: [1, 2, 3, 4, 5, 6, 7],
    start_min: 420,
    duration_min: 60,
    capacity: 0,
    room_label: '',
    promotes: true,
    late_cancel_min: 120,
    no_show_paket: 'use',
    late_cancel_paket: 'keep',
    trial_allowed: false,
  });
  // Today's class. Tests that go on to another day assign this again, and `come`, `aDay` and
  // `owes` then follow it.
  session = (await classes())[0]!;
});
afterEach(() => {
  // Without this the faked date would stay in force for the next test.
  vi.useRealTimers();
});

/**
 * Reads the sessions afresh on each call, so assertions see what the server answers now and not an
 * earlier copy.
 */
async function classes(): Promise<KelasSession[]> {
  const query = `outlet_id=${gym.outlet.id}&from=2027-01-06&to=2027-01-12`;
  return (await gym.owner.get(`/v1/class-sessions?${query}`)).body.sessions;
}
/**
 * Lists the payers of all places in the week, in the order of the classes, so one array shows
 * which class was covered.
 */
const paidBy = async () =>
  (await classes()).flatMap(({ enrolments }) => enrolments.map(({ access }) => access));
/**
 * Asks for `drop_in` each time, whatever the customer owns. Another access in a later answer is
 * therefore the server's own decision. The id is made here, and it is what `come` and the cancel
 * and move calls need.
 */
const book = async ({ id }: KelasSession) => {
  const about = { client_event_id: randomUUID(), at: new Date().toISOString() };
  const body = { ...about, id: randomUUID(), customer_id: rina, access: 'drop_in' };
  await gym.owner.post(`/v1/class-sessions/${id}/enrolments`, body);
  return body.id;
};
/**
 * Marks attendance in the class that `session` holds at that moment. For a place on another day,
 * `session` has to be reassigned first, or the path names the wrong class.
 */
const come = (enrolment_id: string) =>
  gym.owner.post(`/v1/class-sessions/${session.id}/attendance`, {
    enrolment_id,
    mark: 'attended',
    at: new Date().toISOString(),
    client_event_id: randomUUID(),
  });
/**
 * Puts all lines on one bill for Rina and returns the answer's body, from which tests take
 * `order_id`.
 */
const buy = async (...lines: ReturnType<typeof pack.of>[]) =>
  (await till.post('/v1/sales', aSale(gym.outlet.id, { vertical: 'service', customer_id: rina, lines })))
    .body;
const pack10 = () => pack.thePackage();
/**
 * Looks at her first lot and its first content, so it fails if she has bought no package yet.
 */
const sessionsLeft = () => gym.db.first(paketLots, { customer_id: rina })!.contents[0]!.sessions_left;

test('what somebody has on the day of the class pays for it, whenever they took the place', async () => {
  const id = await book(session);
  expect(await paidBy()).toEqual(['drop_in']);
  // The plan has one visit per cycle. Today's class claims it, which is why tomorrow's place,
  // booked next, stays `drop_in`.
  const { order_id } = await buy(aPlan(gym.db, { class_access: 'all', visits_per_cycle: 1 }).line());
  expect(await paidBy()).toEqual(['member']);
  await book((await classes())[1]!);
  expect(await paidBy()).toEqual(['member', 'drop_in']);
  await come(id);
  expect(gym.db.first(memberships, { order_id })!.visits_used).toBe(1);
  expect(await paidBy()).toEqual(['member', 'drop_in']);
});

test('one class takes one session, whether the counter or the list uses it', async () => {
  await buy(pack.thePackage());
  const lot_id = gym.db.first(paketLots, { customer_id: rina })!.id;
  const id = await book(session);
  expect(await paidBy()).toEqual(['paket']);
  // The counter takes the session first and the attendance follows: 10 becomes 9, where two
  // separate uses would leave 8.
  await buy(pack.aUse({ lot_id }));
  await come(id);
  expect(sessionsLeft()).toBe(9);
  // The other way round.
  session = (await classes())[1]!;
  const next = await book(session);
  // 86,400,000 ms are one day, which makes the second class today's.
  vi.setSystemTime(Date.now() + 86_400_000);
  // A newly signed-in cashier takes over the device and shift ids of the open till, so the
  // following sales still carry them.
  till = Object.assign(await gym.staff('cashier'), { deviceId: till.deviceId, shiftId: till.shiftId });
  await come(next);
  await buy(pack.aUse({ lot_id }));
  expect(sessionsLeft()).toBe(8);
});

test('who pays for a class at the counter has paid for their place in it', async () => {
  // Attendance comes before the sale here, and the sale's line names no class. The order has to
  // find its way to the place by itself.
  await come(await book(session));
  const { order_id } = await buy(pack.of(pack.training, { unit_price_minor: 125_000 }));
  expect((await classes())[0]!.enrolments).toMatchObject([{ order_id }]);
});

const aVisit = () => pack.of(pack.training, { unit_price_minor: 125_000 });
/**
 * Sends money back in one of three ways: the whole order voided, its first line refunded, or a
 * bare amount of 125,000 that names no line. The last two share the refund path, and spreading
 * `false` adds nothing to the body.
 */
const giveBack = async (order_id: string, how: 'void' | 'refund' | 'amount') => {
  const { id: order_item_id } = gym.db.first(orderItems, { order_id })!;
  const manager = await gym.staff('manager');
  await manager.post(`/v1/orders/${order_id}/${how === 'void' ? 'void' : 'refund'}`, {
    client_event_id: randomUUID(),
    reason: 'Salah',
    ...(how === 'refund' && { lines: [{ order_item_id, quantity: '1' }] }),
    ...(how === 'amount' && { amount: 125_000 }),
  });
};

test('who has paid at the counter before they are put on the list has paid for one place in it', async () => {
  const { order_id } = await buy(aVisit());
  // Tomorrow's class is booked first on purpose: the money paid today must wait for today's class
  // and not settle on whichever place comes first.
  await book((await classes())[1]!);
  const id = await book(session);
  const paidFor = async () =>
    (await classes()).flatMap(({ enrolments }) =>
      enrolments.flatMap((place) => (place.order_id === order_id ? place.id : [])),
    );
  expect(await paidFor()).toEqual([id]);
  // Somebody had opened the wrong list.
  const about = { client_event_id: randomUUID(), at: new Date().toISOString() };
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${id}/cancel`, about);
  // Cancelling sets the payment free, so the new place in the same class picks up the same order.
  const again = await book(session);
  expect(await paidFor()).toEqual([again]);
  await giveBack(order_id, 'refund');
  expect(await paidFor()).toEqual([]);
});

test('who was put on the list of another day has paid once they are moved to the right one', async () => {
  const id = await book((await classes())[1]!);
  const { order_id } = await buy(aVisit());
  const about = { client_event_id: randomUUID() };
  // The path names the class that the place moves to, not the one it leaves: `id` was booked in
  // tomorrow's class, `session` is today's.
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${id}/move`, about);
  expect((await classes())[0]!.enrolments).toMatchObject([{ id, order_id }]);
});

test('who has paid at the counter and stands in the class owes nothing for it', async () => {
  await buy(aVisit());
  const about = { at: new Date().toISOString(), client_event_id: randomUUID() };
  // A walk-in is enrolled and marked in one request, so `enrolment_id` has to equal the id of the
  // enrolment sent along.
  const walk_in = { ...about, id: randomUUID(), customer_id: rina, access: 'drop_in' };
  const body = { ...about, enrolment_id: walk_in.id, mark: 'attended', walk_in };
  await gym.owner.post(`/v1/class-sessions/${session.id}/attendance`, body);
  vi.setSystemTime(Date.parse(session.ends_at) + 60_000);
  const { items } = (await gym.owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body;
  // The class was set up without an instructor, so that one item is expected. The exact match
  // proves that no unpaid place is listed beside it.
  expect(items).toEqual([expect.objectContaining({ kind: 'class_no_instructor' })]);
});

test.each(['void', 'refund', 'amount'] as const)(
  'money that went back pays for no place: %s',
  async (how) => {
    // The money goes back before the place exists, so booking must not find the order any more.
    await giveBack((await buy(aVisit())).order_id, how);
    await book(session);
    expect((await classes())[0]!.enrolments).toMatchObject([{ access: 'drop_in', order_id: null }]);
  },
);

test('a session that was used at the counter isn’t used again for who is put on the list', async () => {
  await buy(pack.thePackage());
  const lot = gym.db.first(paketLots, { customer_id: rina })!;
  // The session is used before there is any place, so the attendance has to recognise it: 10
  // becomes 9 and not 8.
  await buy(pack.aUse({ lot_id: lot.id }));
  await come(await book(session));
  expect(sessionsLeft()).toBe(9);
});

test('who has paid for a class is offered no trial, and whoever tries it keeps what they pay afterwards', async () => {
  gym.db.update(classSessions, session.id, { trial_allowed: true });
  const mayTry = async () =>
    (await gym.owner.get(`/v1/class-sessions/${session.id}/trial?customer_id=${rina}`)).body.may_try;
  // `at` is fixed before the sale and sent after it through the outbox. The trial therefore counts
  // as taken a minute before she paid, and the payment isn't drawn to it.
  const tried = { id: randomUUID(), customer_id: rina, access: 'trial', at: new Date().toISOString() };
  expect(await mayTry()).toBe(true);
  vi.setSystemTime(Date.now() + 60_000);
  await buy(aVisit());
  expect(await mayTry()).toBe(false);
  // From a till that was away.
  const body = { ...tried, client_event_id: randomUUID() };
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/enrolments`, body);
  expect((await classes())[0]!.enrolments).toMatchObject([{ access: 'trial', order_id: null }]);
});

// The rows hold functions because vitest reads the table before `beforeEach` has set `gym` and
// `pack`. The last value is the count while nothing is used: 10 sessions left, or 0 visits used.
test.each([
  ['a session', () => pack.thePackage(), () => sessionsLeft(), 10],
  [
    'a visit',
    () => aPlan(gym.db, { class_access: 'all', visits_per_cycle: 8 }).line(),
    () => gym.db.first(memberships, { customer_id: rina })!.visits_used,
    0,
  ],
])('who pays for a class they were at keeps %s for another day', async (_what, ahead, count, untouched) => {
  await buy(ahead());
  const class_enrolment_id = await book(session);
  await come(class_enrolment_id);
  // Makes sure that attending did use something; otherwise the final check would pass without
  // anything having been given back.
  expect(count()).not.toBe(untouched);
  const visit = pack.of(pack.training, { unit_price_minor: 125_000 });
  // This line names the class and the place, so the money goes to that very place and what was
  // used for it returns.
  await buy({ ...visit, class_session_id: session.id, class_enrolment_id });
  expect(count()).toBe(untouched);
  expect(await paidBy()).toEqual(['drop_in']);
});

/**
 * Money for one particular place. It reads `session` when called, so the place passed in has to
 * belong to that class.
 */
const aDay = (class_enrolment_id: string) => ({
  ...pack.of(pack.training, { unit_price_minor: 125_000 }),
  class_session_id: session.id,
  class_enrolment_id,
});
const aMonth = () => aPlan(gym.db, { class_access: 'all', visits_per_cycle: 8 }).line();

test.each([
  ['paket', pack10],
  ['member', aMonth],
])('money that was paid at the counter leaves a place to what goes before it: %s', async (access, ahead) => {
  // The visit is paid without naming a place. Since a package or month bought afterwards goes
  // before it, the place keeps `order_id` null.
  await buy(aVisit());
  await buy(ahead());
  await book(session);
  expect((await classes())[0]!.enrolments).toMatchObject([{ access, order_id: null }]);
});

const visitsUsed = () => gym.db.first(memberships, { customer_id: rina })!.visits_used;
const oneMore = () => pack.aUse({ lot_id: gym.db.first(paketLots, { customer_id: rina })!.id });

/** Rina was at today's class, and hasn't paid. */
const comeUnpaid = async () => {
  await come(await book(session));
  // A minute passes so that whatever is bought next is later than the attendance.
  vi.setSystemTime(Date.now() + 60_000);
};
/**
 * Moves the clock to one minute after the class and leaves it there, so anything to be read at the
 * earlier time must be evaluated before this. In the arrays below it therefore stands last.
 */
const owes = async () => {
  vi.setSystemTime(Date.parse(session.ends_at) + 60_000);
  const owner = await gym.staff('owner');
  const { items } = (await owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body;
  return items.some(({ kind }: { kind: string }) => kind === 'class_dropin_unpaid');
};

test.each(['void', 'refund'] as const)(
  'who pays their month after the class has paid for the class, until the month goes back: %s',
  async (how) => {
    await comeUnpaid();
    const told: string[] = [];
    // Collects the kinds of events sent during the purchase alone: buying a month must also
    // announce that the class has changed.
    const end = server.events.subscribe(({ event }) => 'kind' in event && told.push(event.kind));
    const { order_id } = await buy(aMonth());
    end();
    expect(told).toContain('kelas_changed');
    expect([await paidBy(), visitsUsed(), await owes()]).toEqual([['member'], 1, false]);
    await giveBack(order_id, how);
    // Once the month is gone, the attended place falls back to `drop_in` and is owed again.
    expect([await paidBy(), await owes()]).toEqual([['drop_in'], true]);
  },
);

// Contrast to the test above: a month that opens classes pays for one already attended, while a
// package, or a month without class access, does not.
test.each([
  ['a package keeps its sessions', () => pack10()],
  ['a month that opens no class', () => aPlan(gym.db, { class_access: 'none' }).line()],
])('a class that somebody was at stays owed beside what they buy afterwards: %s', async (_what, ahead) => {
  await comeUnpaid();
  await buy(ahead());
  expect(await owes()).toBe(true);
});

test('a class before the first day of a month, and one that was let go, take none of its visits', async () => {
  await comeUnpaid();
  vi.setSystemTime(Date.now() + 86_400_000);
  till = Object.assign(await gym.staff('cashier'), { deviceId: till.deviceId, shiftId: till.shiftId });
  // The owner signs in again as well after the day's jump, since the calls below go through
  // `gym.owner`.
  gym.owner = await gym.staff('owner');
  session = (await classes())[1]!;
  const let_go = await book(session);
  await come(let_go);
  const about = { outlet_id: gym.outlet.id, kind: 'class_dropin_unpaid', ref_id: let_go, count: 1 };
  // Lets the second class go unpaid. Of the two attended classes, one lies before the month and
  // one is settled this way, so the month starts with 0 visits used.
  await gym.owner.post('/v1/classes/attention/reviewed', { ...about, client_event_id: randomUUID() });
  await buy(aMonth());
  expect([await paidBy(), visitsUsed()]).toEqual([['drop_in', 'drop_in'], 0]);
});

test('a free class takes no money that was typed in at the counter, and no visit of a month', async () => {
  gym.db.update(classSessions, session.id, { class_item_id: '' });
  await buy(aLine());
  await comeUnpaid();
  expect((await classes())[0]!.enrolments).toMatchObject([{ order_id: null }]);
  // The place was attended and is `drop_in`, just as in the tests where a month does pay, yet here
  // the count has to stay at 0.
  await buy(aMonth());
  expect([await paidBy(), visitsUsed()]).toEqual([['drop_in'], 0]);
});

test('who pays for the class and their month on one bill keeps the visit', async () => {
  await comeUnpaid();
  // Both lines could pay for the attended class. The single visit takes it, so the month on the
  // same bill keeps its count at 0.
  await buy(aMonth(), aVisit());
  expect([await paidBy(), visitsUsed(), await owes()]).toEqual([['drop_in'], 0, false]);
});

test('who pays for a class, then for their month, and gets the money for the class back owes nothing', async () => {
  await comeUnpaid();
  const { order_id } = await buy(aVisit());
  await buy(aMonth());
  // While the visit's money stood, the month had nothing to pay. Voiding it hands the class to the
  // month, which then counts 1.
  await giveBack(order_id, 'void');
  expect([await paidBy(), visitsUsed(), await owes()]).toEqual([['member'], 1, false]);
});

test('a month that was brought along, or gets more days, pays for the classes on them', async () => {
  await comeUnpaid();
  const { id: item_id } = aPlan(gym.db, { class_access: 'all' });
  const opening = { outlet_id: gym.outlet.id, customer_id: rina, item_id, client_event_id: randomUUID() };
  // The month ends on 5 January, one day short of the class on the 6th. Moving `ends_on` by that
  // day covers it, and removing the membership uncovers it again.
  const dates = { starts_on: '2026-12-06', ends_on: '2027-01-05' };
  const { membership } = (await gym.owner.post('/v1/memberships/opening', { ...opening, ...dates })).body;
  expect(await paidBy()).toEqual(['drop_in']);
  const write = (what: string, more: object) =>
    gym.owner.post(`/v1/memberships/${membership.id}/${what}`, { client_event_id: randomUUID(), ...more });
  await write('change', { ends_on: '2027-01-06', reason: 'Libur' });
  expect(await paidBy()).toEqual(['member']);
  await write('remove', {});
  expect(await paidBy()).toEqual(['drop_in']);
});

test.each([
  ['a session more, called off', pack10, oneMore, () => 10 - sessionsLeft(), 'void'],
  ['money beside the package, called off', pack10, aDay, () => 10 - sessionsLeft(), 'void'],
  ['money beside the package, given back', pack10, aDay, () => 10 - sessionsLeft(), 'refund'],
  ['money beside the membership, called off', aMonth, aDay, visitsUsed, 'void'],
] as const)(
  'a payment by mistake leaves the class paid as it was: %s',
  async (_what, ahead, by, used, how) => {
    await buy(ahead());
    // Two rounds on two days: first she attends and the mistaken payment follows, then the payment
    // comes before the attendance. Both must end the same way.
    for (const isLate of [false, true]) {
      session = (await classes())[isLate ? 1 : 0]!;
      const place = await book(session);
      vi.setSystemTime(session.starts_at);
      till = Object.assign(await gym.staff('manager'), { deviceId: till.deviceId, shiftId: till.shiftId });
      if (!isLate) await come(place);
      // `oneMore` ignores the place, while `aDay` puts it on the line.
      const { order_id } = await buy(by(place));
      if (isLate) await come(place);
      const line = gym.db.first(orderItems, { order_id })!;
      await till.post(`/v1/orders/${order_id}/${how}`, {
        client_event_id: randomUUID(),
        reason: 'Salah',
        ...(how === 'refund' && { lines: [{ order_item_id: line.id, quantity: '1' }] }),
      });
      vi.setSystemTime(Date.parse(session.ends_at) + 60_000);
      // Each attended class costs exactly one session or visit in the end, so the count is 1 after
      // the first round and 2 after the second.
      expect(used()).toBe(isLate ? 2 : 1);
      const { items } = (await gym.owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body;
      expect(items.filter(({ kind }: { kind: string }) => kind.includes('dropin'))).toEqual([]);
    }
  },
);

test('who was there came, though the server had taken them for absent before their till could say so', async () => {
  const [here, late] = [await book(session), await book((await classes())[1]!)];
  // Five minutes after the start at 00:00 UTC. The late message carries this time, although it
  // arrives after the server's own decision.
  const at = '2027-01-06T00:05:00.000Z';
  const other = aCustomer(gym.db, 'Ani');
  const ani = { id: randomUUID(), customer_id: other, access: 'drop_in', at, client_event_id: randomUUID() };
  vi.setSystemTime(new Date(at));
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments`, ani);
  await come(ani.id);
  vi.setSystemTime(new Date('2027-01-06T02:00:00Z'));
  // At 02:00 UTC today's class has been over for an hour, so the timer marks the unmarked guest
  // absent. Tomorrow's place must stay booked.
  server.timer.run();
  const stateOf = async (id: string) =>
    (await classes()).flatMap(({ enrolments }) => enrolments).find((place) => place.id === id)!.status;
  expect([await stateOf(here), await stateOf(late)]).toEqual(['no_show', 'booked']);
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/attendance`, {
    enrolment_id: here,
    mark: 'attended',
    at,
    client_event_id: randomUUID(),
  });
  expect(await stateOf(here)).toBe('attended');
});

test('a class that was called off by mistake is held after all, with everybody who had a place', async () => {
  await book(session);
  const write = (what: string) => gym.owner.post(`/v1/class-sessions/${session.id}/${what}`);
  await write('call-off');
  expect((await write('call-on')).body.session).toMatchObject({
    status: 'scheduled',
    enrolments: [{ status: 'booked' }],
  });
});

test('another hour moves the classes of all weeks, but for those in which somebody has a place', async () => {
  const [first] = await classes();
  // Four weeks instead of one, so that the change is seen beyond the current week.
  const query = `outlet_id=${gym.outlet.id}&from=2027-01-06&to=2027-02-03`;
  const all = async () =>
    (await gym.owner.get(`/v1/class-sessions?${query}`)).body.sessions as KelasSession[];
  const days = (await all()).length;
  await book((await all()).at(-1)!);
  const [plan] = (await gym.owner.get(`/v1/class-templates?outlet_id=${gym.outlet.id}`)).body.templates;
  // Takes out the fields that don't go back in the body; `version` returns as `expected_version`.
  const { id, outlet_id: _outlet, archived_at: _end, version, ...own } = plan;
  await gym.owner.patch(`/v1/class-templates/${id}`, { ...own, start_min: 480, expected_version: version });
  const after = await all();
  expect(after).toHaveLength(days);
  const hours = after.map(({ starts_at }) => starts_at.slice(11, 16));
  // Minute 480 is 08:00 local, 01:00 UTC. The first class moves there, while the last one, where
  // Rina has a place, keeps 00:00.
  expect([hours[0], hours.at(-1)]).toEqual(['01:00', first!.starts_at.slice(11, 16)]);
});

test('who waits for a place gets it by itself only while they could still say no', async () => {
  const next = (await classes())[1]!;
  const [ani, budi] = [aCustomer(gym.db, 'Ani'), aCustomer(gym.db, 'Budi')];
  const stateAfter = async ({ id, version }: KelasSession) => {
    // With room for one, Ani gets the place and Budi has to wait until she cancels.
    await gym.owner.patch(`/v1/class-sessions/${id}`, { capacity: 1, expected_version: version });
    const at = new Date().toISOString();
    const place = (customer_id: string) => ({ id: randomUUID(), customer_id, access: 'drop_in', at });
    const [first, waiting] = [place(ani), place(budi)];
    for (const body of [first, waiting]) {
      const about = { ...body, client_event_id: randomUUID() };
      await gym.owner.post(`/v1/class-sessions/${id}/enrolments`, about);
    }
    const cancel = `/v1/class-sessions/${id}/enrolments/${first.id}/cancel`;
    await gym.owner.post(cancel, { client_event_id: randomUUID(), at });
    const all = (await classes()).flatMap(({ enrolments }) => enrolments);
    return all.find((each) => each.id === waiting.id)!.status;
  };
  // At 23:00 UTC today's limit of 22:00 has passed, so Budi keeps waiting. Tomorrow's limit is 23
  // hours away, so there he moves up.
  expect([await stateAfter(session), await stateAfter(next)]).toEqual(['waitlist', 'booked']);
});

test('a class that its only guest has cancelled follows the new hour', async () => {
  const last = (await classes()).at(-1)!;
  const id = await book(last);
  const cancel = `/v1/class-sessions/${last.id}/enrolments/${id}/cancel`;
  await gym.owner.post(cancel, { client_event_id: randomUUID(), at: new Date().toISOString() });
  const [plan] = (await gym.owner.get(`/v1/class-templates?outlet_id=${gym.outlet.id}`)).body.templates;
  const { id: planId, outlet_id: _outlet, archived_at: _end, version, ...own } = plan;
  await gym.owner.patch(`/v1/class-templates/${planId}`, {
    ...own,
    start_min: 480,
    expected_version: version,
  });
  // A cancelled place doesn't hold the class at its old hour, unlike the booked one in the test
  // about all weeks.
  expect((await classes()).at(-1)!.starts_at.slice(11, 16)).toBe('01:00');
});

test('a class is held on one day alone, and money for it is asked for after a month, too', async () => {
  await come(await book(session));
  const [plan] = (await gym.owner.get(`/v1/class-templates?outlet_id=${gym.outlet.id}`)).body.templates;
  const { id: _id, archived_at: _end, version: _version, ...own } = plan;
  // 9 January 2027 is a Saturday, day 6, so the weekday agrees with `only_on`; the week's list
  // must show the workshop once.
  const workshop = { ...own, name: 'Workshop', only_on: '2027-01-09', weekdays: [6] };
  await gym.owner.post('/v1/class-templates', workshop);
  const days = (await classes()).flatMap(({ name, date }) => (name === 'Workshop' ? date : []));
  expect(days).toEqual(['2027-01-09']);
  // Two months on, the attended class of 6 January still has to be listed with its price.
  vi.setSystemTime(new Date('2027-03-06T02:00:00Z'));
  const owner = await gym.staff('owner');
  const { items } = (await owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body;
  const unpaid = items.filter(({ kind }: { kind: string }) => kind === 'class_dropin_unpaid');
  expect(unpaid).toMatchObject([{ date: '2027-01-06', amount_minor: 125_000 }]);
});
