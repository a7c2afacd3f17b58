/*
 * Drives the class routes through a test server as a shop would: plan a timetable, take places,
 * mark them, bill them, call classes off, and read back what the answers show. The server is
 * started once, while each test gets a business of its own and a clock set to an hour before the
 * class that aClass plans. Posts through outbox stand for tills that were without a connection,
 * which the server treats more leniently than direct requests. Timed work is set off by moving the
 * clock and then calling server.timer.run.
 */
import { randomUUID } from 'node:crypto';
import type {
  KelasAttentionRow,
  KelasEnrolment,
  KelasSession,
  NewKelasEnrolment,
  NewKelasTemplate,
} from '@meradin/wire/classes/classes';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { addItem, itemVariants } from '../catalog/itemRows.ts';
import { tenants } from '../core/identity.ts';
import { courseEnrolments } from '../courses/rows.ts';
import { customers } from '../customers/rows.ts';
import { aCustomer, aPlan } from '../membership/gym.fixture.ts';
import { memberships } from '../membership/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { newContents } from '../packs/lots.ts';
import { addLot, paketLots } from '../packs/rows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { classSessions } from './rows.ts';

let server: TestServer;
let gym: TestBusiness;
let yoga: string;
// The inbox lives as long as the server, so tests that look at messages use phone numbers of their
// own.
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
// The clock is set before the business is made, as dates are reckoned from it. Only Date is faked:
// real timers go on, so requests and vi.waitFor still work.
beforeEach(async () => {
  // A Wednesday, 06.00 in Jakarta.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T23:00:00Z') });
  // 420 minutes ahead of UTC, so 23.00 UTC on the 5th is 06.00 on the 6th here.
  gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  const item = addItem(gym.db, {
    name_localized: { 'id-ID': 'Yoga' },
    kind: 'service',
    is_sellable: true,
    unit_price_minor: 75_000,
  });
  yoga = item.id;
  gym.db.insert(itemVariants, { item_id: yoga, unit_price_minor: 75_000 });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Weekday 3 is Wednesday and minute 420 is 07.00, an hour after the clock of beforeEach. With a
 * limit of 120 minutes, whoever cancels at once cancels late; tests that need it to be in time set
 * 30 or 0.
 */
const aClass = (change: Partial<NewKelasTemplate> = {}): NewKelasTemplate => ({
  outlet_id: gym.outlet.id,
  name: 'Yoga Pagi',
  class_item_id: yoga,
  instructor_staff_id: null,
  weekdays: [3],
  start_min: 420,
  duration_min: 60,
  capacity: 2,
  room_label: 'Studio 1',
  promotes: true,
  late_cancel_min: 120,
  no_show_paket: 'use',
  late_cancel_paket: 'keep',
  trial_allowed: true,
  ...change,
});
/**
 * Covers a single day unless a second date is given.
 */
async function classes(from = '2027-01-06', to = from): Promise<KelasSession[]> {
  const query = `outlet_id=${gym.outlet.id}&from=${from}&to=${to}`;
  return (await gym.owner.get(`/v1/class-sessions?${query}`)).body.sessions;
}
/**
 * Expects a class on 6 January, so a change has to leave a valid plan with Wednesday among its
 * days.
 */
async function planned(change?: Partial<NewKelasTemplate>): Promise<KelasSession> {
  await gym.owner.post('/v1/class-templates', aClass(change));
  return (await classes())[0]!;
}
/**
 * The id is made by the sender, so a test can mark, cancel, move or send the same place again
 * under it.
 */
const place = (customer_id: string | null, more: Partial<NewKelasEnrolment> = {}): NewKelasEnrolment => ({
  id: randomUUID(),
  customer_id,
  access: 'drop_in',
  at: new Date().toISOString(),
  client_event_id: randomUUID(),
  ...more,
});
const enrol = (session: KelasSession, body: NewKelasEnrolment) =>
  gym.owner.post(`/v1/class-sessions/${session.id}/enrolments`, body);
const mark = (session: KelasSession, enrolment_id: string, as: string, more = {}) =>
  gym.owner.post(`/v1/class-sessions/${session.id}/attendance`, {
    enrolment_id,
    mark: as,
    at: new Date().toISOString(),
    client_event_id: randomUUID(),
    ...more,
  });
/**
 * An active package of four yoga sessions without an end date and without a bill behind it.
 */
const aLot = (customer_id: string) =>
  addLot(gym.db, {
    customer_id,
    outlet_id: gym.outlet.id,
    order_id: null,
    order_item_id: null,
    package_item_id: yoga,
    package_name: '4 Yoga',
    kind: 'purchase',
    status: 'active',
    rules: {},
    sold_at: new Date().toISOString(),
    addons_charged: true,
    expires_at: null,
    contents: newContents([{ item_id: yoga, sessions: 4 }] as Parameters<typeof newContents>[0], 200_000),
  } as Parameters<typeof addLot>[1]);
/** What a bill sells to whoever pays for one time. */
const aVisit = (class_session_id: string, class_enrolment_id: string) =>
  aLine({
    item_id: yoga,
    is_open_item: false,
    unit_price_minor: 75_000,
    class_session_id,
    class_enrolment_id,
  });
/**
 * Keeps only kind and names, so that rows compare as pairs. A matter that names nobody has an
 * empty list.
 */
const attention = async () =>
  (await gym.owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body.items.map(
    ({ kind, names }: KelasAttentionRow) => [kind, names],
  );
/**
 * Follows the order of the server's answer, so a test that doesn't care about order has to sort.
 */
const states = async () => (await classes())[0]!.enrolments.map(({ name, status }) => [name, status]);

test('a class can be booked four weeks ahead, by the clock of its outlet', async () => {
  expect(await planned()).toMatchObject({
    date: '2027-01-06',
    starts_at: '2027-01-06T00:00:00.000Z',
    ends_at: '2027-01-06T01:00:00.000Z',
    price_minor: 75_000,
  });
  // Asks until the end of the year, so it is the plan that ends the list: four weeks after 6
  // January is 3 February, which still counts, making five Wednesdays.
  const all = await classes('2027-01-06', '2027-12-31');
  expect(all.map(({ date }) => date)).toEqual([
    ...['2027-01-06', '2027-01-13', '2027-01-20', '2027-01-27', '2027-02-03'],
  ]);
});

test('classes that somebody comes to stay within reach while the timetable is off', async () => {
  const left = async () => (await gym.owner.get('/v1/outlets')).body.outlets[0].left_open;
  const session = await planned();
  // Classes are planned already, but without anybody in them they hold nothing open.
  expect(await left()).toEqual({});
  await enrol(session, place(aCustomer(gym.db)));
  expect(await left()).toEqual({ jadwal_kelas: 1 });
});

test('a full class takes people on its waiting list, and the first of them when somebody cancels', async () => {
  // The class is 60 minutes away, so with a limit of 30 Ani cancels in time and frees the place.
  const session = await planned({ late_cancel_min: 30 });
  const [ani, budi, citra, dewi] = ['Ani', 'Budi', 'Citra', 'Dewi'].map((name) => aCustomer(gym.db, name));
  const first = place(ani!);
  await enrol(session, first);
  await enrol(session, place(budi!));
  // Citra didn't ask for the waiting list and still lands on it, as both places are taken.
  await enrol(session, place(citra!));
  // A second later, so that Citra is clearly ahead of Dewi in the queue.
  vi.setSystemTime(Date.now() + 1000);
  await enrol(session, place(dewi!, { waitlist: true }));
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${first.id}/cancel`, {
    client_event_id: randomUUID(),
    at: new Date().toISOString(),
  });
  expect(await states()).toEqual([
    ...[
      ['Ani', 'cancelled'],
      ['Budi', 'booked'],
      ['Citra', 'booked'],
      ['Dewi', 'waitlist'],
    ],
  ]);
});

test('a place uses one session of its package, however often it is marked', async () => {
  const session = await planned();
  const eko = aCustomer(gym.db, 'Eko');
  const lot = aLot(eko);
  const left = () => gym.db.get(paketLots, lot.id).contents[0]!.sessions_left;
  const body = place(eko, { access: 'paket', lot_id: lot.id });
  await enrol(session, body);
  const seen: number[] = [];
  // Booking alone leaves 4. The first tick takes one, the second takes nothing more, and going
  // back to booked returns it. A no-show keeps the session used because the plan says 'use', so 3
  // stays 3 until the last step gives 4 again.
  for (const as of ['attended', 'attended', 'booked', 'attended', 'no_show', 'booked']) {
    await mark(session, body.id, as);
    seen.push(left());
  }
  expect(seen).toEqual([3, 3, 4, 3, 3, 4]);
});

// The second value is what the place is paid by once the outbox has delivered it. In the first and
// last case Eko has a running membership that can step in for what was named wrongly.
test.each([
  ['a package of somebody else', 'member'],
  ['a membership that has ended', 'drop_in'],
  ['a membership without classes', 'drop_in'],
  ['a membership that a till has just sold', 'member'],
])('%s pays for no place at once, and out of a queue for: %s', async (named, paidBy) => {
  const session = await planned();
  const eko = aCustomer(gym.db, 'Eko');
  // The wording of each case decides how it is set up, here and below, so a renamed case may test
  // something else.
  const isOver = named.endsWith('ended');
  const { id: item_id } = aPlan(gym.db, { class_access: named.endsWith('classes') ? 'none' : 'all' });
  const dates = isOver ? ['2026-01-01', '2026-01-31'] : ['2027-01-01', '2027-01-31'];
  const opening = {
    outlet_id: gym.outlet.id,
    customer_id: eko,
    item_id,
    starts_on: dates[0],
    ends_on: dates[1],
  };
  await gym.owner.post('/v1/memberships/opening', { ...opening, client_event_id: randomUUID() });
  const [membership] = gym.db.list(memberships, { customer_id: eko });
  // For a membership just sold, the till sends an id the server hasn't heard of, while the stored
  // one has another.
  const by = named.includes('package')
    ? { access: 'paket' as const, lot_id: aLot(aCustomer(gym.db, 'Ani')).id }
    : { access: 'member' as const, membership_id: named.endsWith('sold') ? randomUUID() : membership!.id };
  const body = place(eko, by);
  // At the counter somebody can still choose another way to pay, so the direct request is refused.
  // The same body from the outbox is accepted with a way that holds.
  expect((await enrol(session, body)).body.error).toBe('class_access_invalid');
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/enrolments`, body);
  const membership_id = paidBy === 'member' ? membership!.id : null;
  expect((await classes())[0]!.enrolments).toMatchObject([{ access: paidBy, membership_id, lot_id: null }]);
});

test('a class is tried once, and the counter knows it before it promises', async () => {
  const session = await planned();
  // The class a week later comes from the same plan, so a trial in the first uses up the one for
  // the second.
  const [, next] = await classes('2027-01-06', '2027-01-13');
  const eko = aCustomer(gym.db, 'Eko');
  const mayTry = async () =>
    (await gym.owner.get(`/v1/class-sessions/${next!.id}/trial?customer_id=${eko}`)).body.may_try;
  expect(await mayTry()).toBe(true);
  await enrol(session, place(eko, { access: 'trial' }));
  expect(await mayTry()).toBe(false);
});

test('a class that is held after all has the guests of before, and whoever takes its course by now', async () => {
  const session = await planned({ trial_allowed: true });
  const [ani, budi, cici, dodi] = ['Ani', 'Budi', 'Cici', 'Dodi'].map((name) => aCustomer(gym.db, name));
  const own = place(ani!);
  // With two places, Ani and Budi fill the class and Cici waits.
  for (const each of [own, place(budi!), place(cici!, { waitlist: true })]) await enrol(session, each);
  gym.db.update(classSessions, session.id, { promotes: false });
  // Promotion is off for this session, so Cici goes on waiting after Ani leaves. With an hour to
  // go and a limit of 120 minutes, Ani's cancellation is a late one.
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${own.id}/cancel`, {
    client_event_id: randomUUID(),
    at: new Date().toISOString(),
  });
  await enrol(session, place(dodi!));
  const before = await states();
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // Ani has had a place to try it, and takes the whole course now.
  gym.db.insert(courseEnrolments, {
    outlet_id: gym.outlet.id,
    course_item_id: yoga,
    template_id: null,
    participant_customer_id: ani,
    payer_customer_id: ani,
    first_month: '2027-01',
    stop_month: null,
    skipped_months: [],
  } as never);
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-on`);
  // Ani is in the list twice: once with the old place, back in its former state, and once with the
  // seat from the course. Both sides are sorted because the order isn't at issue.
  expect((await states()).sort()).toEqual([...before, ['Ani', 'booked']].sort());
});

test('a class that was called off stays so, whatever a till that was away has marked or promised', async () => {
  const session = await planned({ capacity: 0 });
  const [ani, budi, citra] = ['Ani', 'Budi', 'Citra'].map((name) => aCustomer(gym.db, name));
  const lot = aLot(ani!);
  const [here, coming] = [place(ani!, { access: 'paket', lot_id: lot.id }), place(budi!)];
  await enrol(session, here);
  await enrol(session, coming);
  // Uses one session of the package, which calling off has to give back.
  await mark(session, here.id, 'attended');
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  const late = { at: new Date().toISOString(), mark: 'attended' };
  // Neither the place that was attended nor the one that was only booked may come back to life
  // through a late tick.
  for (const enrolment_id of [here.id, coming.id]) {
    await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/attendance`, {
      enrolment_id,
      client_event_id: randomUUID(),
      ...late,
    });
  }
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/enrolments`, place(citra!));
  // Citra was promised a place while the class was already off, so it is stored as ended by the
  // shop from the start.
  expect(await states()).toEqual(['Ani', 'Budi', 'Citra'].map((name) => [name, 'cancelled_by_shop']));
  // Back at 4: the tick before the call-off was undone, and the late one took nothing.
  expect(gym.db.get(paketLots, lot.id).contents[0]!.sessions_left).toBe(4);
  expect(await attention()).toContainEqual(['class_signup_cancelled_session', ['Ani', 'Budi', 'Citra']]);
});

test('who got the last place from a till without a connection keeps it, and somebody has to know', async () => {
  const session = await planned({ capacity: 1 });
  const [ani, budi, citra] = ['Ani', 'Budi', 'Citra'].map((name) => aCustomer(gym.db, name));
  await enrol(session, place(budi!));
  // The class is full by now, yet a place promised offline is booked all the same.
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/enrolments`, place(ani!));
  await gym.owner.outbox.post(
    `/v1/class-sessions/${session.id}/enrolments`,
    place(citra!, { waitlist: true }),
  );
  expect(await states()).toEqual([
    ['Budi', 'booked'],
    ['Ani', 'booked'],
    ['Citra', 'waitlist'],
  ]);
  // Two are booked for one place, and only Ani, who came on top, is named. The exact match also
  // shows that no free place is offered to Citra. The plan has no instructor, hence the second
  // row.
  expect(await attention()).toEqual([
    ['class_over_capacity', ['Ani']],
    ['class_no_instructor', []],
  ]);
});

test('fewer places than people need a yes', async () => {
  const session = await planned({ capacity: 3 });
  for (const name of ['Ani', 'Budi']) await enrol(session, place(aCustomer(gym.db, name)));
  // Both attempts expect version 1, so the second succeeds only because the refused one changed
  // nothing.
  const change = (more: object) =>
    gym.owner.patch(`/v1/class-sessions/${session.id}`, { capacity: 1, expected_version: 1, ...more });
  // Two are booked and one place would be left, so one is over.
  expect((await change({})).body).toMatchObject({ error: 'class_capacity_confirm', booked: 2, over: 1 });
  expect((await change({ confirm_over: true })).body.session.capacity).toBe(1);
});

test('what is still to be paid, paid back or written down stays until somebody has seen to it', async () => {
  const session = await planned({ capacity: 0 });
  const till = await openTill(gym);
  const [ani, budi] = ['Ani', 'Budi'].map((name) => place(aCustomer(gym.db, name)));
  await enrol(session, ani!);
  await enrol(session, budi!);
  // Only Budi's place is on the bill, so Ani's stays unpaid.
  const lines = [aVisit(session.id, budi!.id)];
  const { body: paid } = await till.post('/v1/sales', aSale(gym.outlet.id, { vertical: 'service', lines }));
  // An hour after the end, when attendance is due and a drop-in can be owed.
  vi.setSystemTime(new Date('2027-01-06T02:00:00Z'));
  expect(await attention()).toContainEqual(['class_attendance_missing', ['Ani', 'Budi']]);
  await mark(session, ani!.id, 'attended');
  // Ani's tick settles the missing attendance for the class and brings up the unpaid visit
  // instead.
  expect(await attention()).toContainEqual(['class_dropin_unpaid', ['Ani']]);
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // Calling off ends both places. Ani never paid, so only Budi's money is left to give back, and
  // it stands first in the list.
  const [refund] = (await gym.owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body.items;
  expect(refund).toMatchObject({
    kind: 'class_dropin_refund',
    names: ['Budi'],
    order: { id: paid.order_id },
  });
  // A matter is ticked off by its kind, reference and count, taken here from the row itself.
  const { kind, ref_id, count } = refund;
  await gym.owner.post('/v1/classes/attention/reviewed', {
    client_event_id: randomUUID(),
    outlet_id: gym.outlet.id,
    kind,
    ref_id,
    count,
  });
  expect(await attention()).not.toContainEqual(['class_dropin_refund', ['Budi']]);
});

test('somebody who had booked and comes as a walk-in keeps that place', async () => {
  const session = await planned();
  const ani = aCustomer(gym.db, 'Ani');
  await enrol(session, place(ani));
  // The walk-in arrives with an id of its own, but the booking Ani already has is the one that
  // gets the tick.
  const walk_in = place(ani);
  await mark(session, walk_in.id, 'attended', { walk_in });
  expect(await states()).toEqual([['Ani', 'attended']]);
});

test('a place moves to another day of the class, where there is room, and frees the one it had', async () => {
  const session = await planned({ capacity: 1, late_cancel_min: 30 });
  const [, next, later] = await classes('2027-01-06', '2027-01-20');
  const [ani, budi, citra] = ['Ani', 'Budi', 'Citra'].map((name) => place(aCustomer(gym.db, name)));
  await enrol(session, ani!);
  // The only place is Ani's, so Budi waits until the move frees it.
  await enrol(session, budi!);
  // Fills the class two weeks on, so that a move there has to fail.
  await enrol(later!, citra!);
  const move = (to: KelasSession) =>
    gym.owner.post(`/v1/class-sessions/${to.id}/enrolments/${ani!.id}/move`, {
      client_event_id: randomUUID(),
    });
  // The refused move leaves Ani where she was, or the next one couldn't start from the same place.
  expect((await move(later!)).body.error).toBe('class_full');
  expect((await move(next!)).status).toBeLessThan(300);
  expect(await states()).toEqual([['Budi', 'booked']]);
  // Brought again by a till that has heard of nothing.
  const again = { ...ani!, client_event_id: randomUUID() };
  await gym.owner.outbox.post(`/v1/class-sessions/${session.id}/enrolments`, again);
  // The id already belongs to a place in another class. Sent directly this is refused, while the
  // outbox request above is taken and changes nothing.
  expect((await enrol(later!, { ...ani!, client_event_id: randomUUID() })).body.error).toBe('class_changed');
  expect(await states()).toEqual([['Budi', 'booked']]);
  // The place keeps its id through the move.
  expect((await classes('2027-01-13'))[0]!.enrolments).toMatchObject([{ id: ani!.id, status: 'booked' }]);
});

test('whoever has no tick was absent, unless nobody marked the class', async () => {
  const session = await planned();
  const [ani, budi] = ['Ani', 'Budi'].map((name) => place(aCustomer(gym.db, name)));
  await enrol(session, ani!);
  await enrol(session, budi!);
  vi.setSystemTime(new Date('2027-01-06T02:00:00Z'));
  // An hour after the end nobody has a tick, so the class counts as unmarked and nobody is made
  // absent.
  server.timer.run();
  expect(await states()).toEqual([
    ['Ani', 'booked'],
    ['Budi', 'booked'],
  ]);
  await mark(session, ani!.id, 'attended');
  // Moves the clock on from where it stands, so the minutes of successive calls add up. The result
  // is Budi's state, second in the list.
  const after = async (minutes: number) => {
    vi.setSystemTime(Date.now() + minutes * 60_000);
    server.timer.run();
    return (await states())[1];
  };
  // Whoever ticks the first still looks who else was there.
  expect(await after(10)).toEqual(['Budi', 'booked']);
  // 35 minutes after Ani's tick, 10 and then 25, the wait is over.
  expect(await after(25)).toEqual(['Budi', 'no_show']);
});

test('a class that ends for good goes from the days where nobody has a place', async () => {
  const session = await planned();
  // Kept from before the archiving, as a till with an older list would have it.
  const [, next] = await classes('2027-01-06', '2027-01-13');
  await enrol(session, place(aCustomer(gym.db)));
  await gym.owner.post(`/v1/class-templates/${session.template_id}/archive`);
  server.timer.run();
  // Somebody still sees one of them in an older list.
  expect((await gym.owner.post(`/v1/class-sessions/${next!.id}/call-off`)).status).toBe(409);
  // Only the day with a guest is left, although the plan reached weeks ahead.
  expect((await classes('2027-01-06', '2027-12-31')).map(({ date }) => date)).toEqual(['2027-01-06']);
  // A till that was away has promised somebody a place in one of the others.
  const late = place(aCustomer(gym.db, 'Ani'));
  // The class is gone from the timetable, but the promise to Ani isn't dropped: it turns up among
  // the things to settle.
  await gym.owner.outbox.post(`/v1/class-sessions/${next!.id}/enrolments`, late);
  expect(await attention()).toContainEqual(['class_signup_cancelled_session', ['Ani']]);
});

test('a class that was called off stays so when its plan changes', async () => {
  const { template_id, ...session } = await planned();
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // A change carries the whole plan except the outlet, which stays that of the stored plan.
  const { outlet_id: _outlet, ...plan } = aClass({ room_label: 'Studio 2' });
  await gym.owner.patch(`/v1/class-templates/${template_id}`, { ...plan, expected_version: 1 });
  // The class called off keeps its old room along with its state, while the one a week later
  // follows the plan.
  expect((await classes('2027-01-06', '2027-01-13')).map((one) => [one.status, one.room_label])).toEqual([
    ['cancelled', 'Studio 1'],
    ['scheduled', 'Studio 2'],
  ]);
});

test('whoever stands in for one day still does when the plan changes', async () => {
  const { template_id, ...session } = await planned();
  const sari = { outlet_id: gym.outlet.id, name: 'Sari', serves: true } as const;
  const { id: instructor_staff_id } = gym.db.insert(serviceStaff, sari as never);
  const change = { instructor_staff_id, expected_version: session.version };
  expect((await gym.owner.patch(`/v1/class-sessions/${session.id}`, change)).status).toBe(200);
  const { outlet_id: _outlet, ...plan } = aClass({ capacity: 9 });
  await gym.owner.patch(`/v1/class-templates/${template_id}`, { ...plan, expected_version: 1 });
  const days = await classes('2027-01-06', '2027-01-13');
  expect(days.map((one) => [one.instructor_staff_id, one.capacity])).toEqual([
    [instructor_staff_id, 9],
    [null, 9],
  ]);
});

test('a teacher who has left is missed once for all classes of their plan, and a stand-in for that day', async () => {
  const [dian, sari] = ['Dian', 'Sari'].map((name) => {
    const person = { outlet_id: gym.outlet.id, name, serves: true, color: '1' } as const;
    const about = { regular_days_off: [], days: [], client_updated_at: new Date().toISOString() };
    return gym.db.insert(serviceStaff, { ...person, ...about }).id;
  });
  // On seven days a week, so that a departure touches many classes and would show as many rows if
  // each were listed.
  const session = await planned({ instructor_staff_id: dian!, weekdays: [1, 2, 3, 4, 5, 6, 7] });
  const standIn = { instructor_staff_id: sari, expected_version: session.version };
  await gym.owner.patch(`/v1/class-sessions/${session.id}`, standIn);
  const missed = async () =>
    (await gym.owner.get(`/v1/classes/attention?outlet_id=${gym.outlet.id}`)).body.items.map(
      ({ ref_id }: KelasAttentionRow) => ref_id,
    );
  expect(await missed()).toEqual([]);
  await gym.owner.post(`/v1/service-staff/${sari}/archive`);
  // Dian still teaches the plan, so only the day that Sari had taken over is without anybody.
  expect(await missed()).toEqual([session.id]);
  await gym.owner.post(`/v1/service-staff/${dian}/archive`);
  expect(await missed()).toEqual([session.template_id]);
});

test('a class and its plan take the same change again after a lost answer', async () => {
  const { id, template_id, version } = await planned();
  const { outlet_id: _outlet, ...plan } = aClass({ capacity: 9 });
  const changes = [
    [`/v1/class-sessions/${id}`, { capacity: 7, expected_version: version, client_event_id: randomUUID() }],
    [`/v1/class-templates/${template_id}`, { ...plan, expected_version: 1, client_event_id: randomUUID() }],
  ] as const;
  // Each change goes out twice with the same client_event_id and the version of before. The second
  // time that version is out of date, and the answer still has to be the first one again.
  for (const [path, change] of changes) {
    const first = await gym.owner.patch(path, change);
    expect(first.status).toBe(200);
    expect(await gym.owner.patch(path, change)).toMatchObject({ status: 200, body: first.body });
  }
});

test('a bill pays for a place once, also when it arrives before the place does', async () => {
  const session = await planned();
  const till = await openTill(gym);
  const body = place(aCustomer(gym.db));
  const visit = aVisit(session.id, body.id);
  const sale = (line = visit) => aSale(gym.outlet.id, { vertical: 'service', lines: [line] });
  // A line that isn't for the visit but names its place, which the server hasn't heard of yet.
  // Directly it is refused, while from the outbox the sale has already happened.
  const coffee = sale({ ...aLine({ unit_price_minor: 1_000 }), class_enrolment_id: body.id });
  expect((await till.post('/v1/sales', coffee)).body.error).toBe('class_changed');
  await till.outbox.post('/v1/sales', { ...coffee, queued: true });
  const { body: paid } = await till.post('/v1/sales', sale());
  await enrol(session, body);
  // The place arrives after both bills and belongs to the one that sold the visit, not to the
  // coffee.
  expect((await classes())[0]!.enrolments[0]!.order_id).toBe(paid.order_id);
  // A new bill for the same place, not a repeat of the first, so it is refused.
  expect(await till.post('/v1/sales', sale())).toMatchObject({
    status: 422,
    body: { error: 'class_place_paid' },
  });
  const [line] = gym.db.list(orderItems, { order_id: paid.order_id });
  await gym.owner.post(`/v1/orders/${paid.order_id}/refund`, {
    client_event_id: randomUUID(),
    reason: 'Kelas batal',
    lines: [{ order_item_id: line!.id, quantity: '1' }],
  });
  // With its line refunded the place counts as unpaid again.
  expect((await classes())[0]!.enrolments[0]!.order_id).toBeNull();
});

test('who has a place hears that the class is called off, and who waits that one is free', async () => {
  const session = await planned({ capacity: 1, late_cancel_min: 0 });
  const [ani, budi] = [aCustomer(gym.db, 'Ani', '+6281200011'), aCustomer(gym.db, 'Budi', '+6281200012')];
  const first = place(ani);
  await enrol(session, first);
  await enrol(session, place(budi));
  // A limit of 0 minutes makes this a cancellation in time, so Budi moves up and Ani is out before
  // the class is called off.
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${first.id}/cancel`, {
    client_event_id: randomUUID(),
    at: new Date().toISOString(),
  });
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // Cuts each message down to the phrase that shows its kind. One that fits neither would leave
  // undefined in the list, so an empty list means no message came.
  const told = (to: string) =>
    server.inbox.list(to).map(({ text }) => / batal|ada tempat/.exec(text)?.[0].trim());
  expect([told('+6281200011'), told('+6281200012').sort()]).toEqual([[], ['ada tempat', 'batal']]);
});

test('who couldn’t be told that the class is called off, or that a place is theirs, is named to the shop', async () => {
  const session = await planned({ capacity: 1, late_cancel_min: 0 });
  // Budi has no phone number, so no message can reach him.
  const [ani, budi] = [aCustomer(gym.db, 'Ani', '+6281200013'), aCustomer(gym.db, 'Budi')];
  const first = place(ani);
  await enrol(session, first);
  await enrol(session, place(budi));
  await gym.owner.post(`/v1/class-sessions/${session.id}/enrolments/${first.id}/cancel`, {
    client_event_id: randomUUID(),
    at: new Date().toISOString(),
  });
  const untold = async () =>
    (await attention()).filter(([kind]: unknown[]) => String(kind).endsWith('_untold'));
  expect(await untold()).toEqual([['class_promoted_untold', ['Budi']]]);
  // Goes over the limit on purpose, so that Ani has a place again when the class is called off.
  // Having a number, she is told and isn't named.
  await enrol(session, place(ani, { over_capacity: true }));
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // The row about the promotion is gone, as a cancelled class brings up only the cancellation.
  expect(await untold()).toEqual([['class_cancelled_untold', ['Budi']]]);
  // From the very minute the class starts, nobody has to be called any more.
  vi.setSystemTime(new Date(session.starts_at));
  expect(await untold()).toEqual([]);
});

test.each(['down', 'lost'])('who didn’t hear that their class is called off is named: %s', async (how) => {
  const session = await planned({ late_cancel_min: 0 });
  await enrol(session, place(aCustomer(gym.db, 'Tono', '+6281200014')));
  // Two ways to fail: when it is down nothing is sent at all, and when a message is lost one
  // attempt is made and rejected.
  server.inbox.whatsApp = how === 'down' ? 'down' : 'send';
  const send = vi.spyOn(server.inbox, 'send').mockRejectedValue(new Error('not on WhatsApp'));
  await gym.owner.post(`/v1/class-sessions/${session.id}/call-off`);
  // The route may answer before the sending has failed, so the row is waited for. The number is
  // shown as it is dialled at home, with 0 in place of +62.
  await vi.waitFor(async () =>
    expect(await attention()).toContainEqual(['class_cancelled_untold', ['Tono (081200014)']]),
  );
  expect(send).toHaveBeenCalledTimes(how === 'down' ? 0 : 1);
  // The server is shared, so the next test has to find it sending again.
  server.inbox.whatsApp = 'send';
});

test('whoever has booked is reminded once, in the language of the outlet, and nobody at night', async () => {
  gym.db.update(outlets, gym.outlet.id, { message_locale: 'en', modules: ['jadwal_kelas'] });
  // Weekday 4 is Thursday 7 January. planned wouldn't do here, as it looks for a class on the 6th.
  await gym.owner.post('/v1/class-templates', aClass({ weekdays: [4] }));
  const [session] = await classes('2027-01-07');
  await enrol(session!, place(aCustomer(gym.db, 'Ani', '+6281200021')));
  const texts = () => server.inbox.list('+6281200021').map(({ text }) => text);
  // Three hours before 07.00 people sleep: it goes out the evening before.
  const at = (time: string) => {
    vi.setSystemTime(new Date(time));
    server.timer.run();
  };
  // 19.50 in Jakarta, still too early for the evening round.
  at('2027-01-06T12:50:00Z');
  expect(texts()).toEqual([]);
  // Switching the timetable off doesn't cost a guest the reminder for a class already booked.
  gym.db.update(outlets, gym.outlet.id, { modules: [] });
  at('2027-01-06T13:05:00Z');
  // 06.30 the next morning, within three hours of the class. The reminder went out at 20.05 the
  // evening before, so no second one may follow.
  at('2027-01-06T23:30:00Z');
  expect(texts()).toEqual([
    expect.stringMatching(/^Hello Ani, see you soon: Yoga Pagi \(Thursday, January 7 at 07:00\) at /),
  ]);
});

test('whose reminder couldn’t go out yet still gets it', async () => {
  gym.db.update(outlets, gym.outlet.id, { modules: ['jadwal_kelas'] });
  // Minute 900 is 15.00 in Jakarta, so the reminder is due at 12.00, and the clock below stands at
  // 12.10.
  const session = await planned({ start_min: 900 });
  const ani = aCustomer(gym.db, 'Ani');
  await enrol(session, place(ani));
  vi.setSystemTime(new Date('2027-01-06T05:10:00Z'));
  // Without a number nothing can go out, and this run mustn't count the reminder as sent.
  server.timer.run();
  gym.db.update(customers, ani, { phone: '+6281200022' });
  server.timer.run();
  expect(server.inbox.list('+6281200022')).toHaveLength(1);
});

test('what is changed after its shift was counted stands in the next one', async () => {
  const session = await planned();
  const till = await openTill(gym);
  const [ani, budi] = ['Ani', 'Budi'].map((name) => place(aCustomer(gym.db, name)));
  await enrol(session, ani!);
  await enrol(session, budi!);
  const later = (hours: number) => vi.setSystemTime(Date.now() + hours * 3_600_000);
  // Two hours on it is 08.00, when the class ends, and the first till's shift is still open.
  later(2);
  await mark(session, ani!.id, 'attended');
  await mark(session, budi!.id, 'no_show');
  const summary = async (id: string) => (await gym.owner.get(`/v1/shifts/${id}/x-report`)).body.kelas_summary;
  expect(await summary(till.shiftId)).toMatchObject({ attended: 1, no_show: 1 });
  const closed = await gym.owner.post(`/v1/shifts/${till.shiftId}/close`, {
    counted_cash: 0,
    closed_by_user_id: gym.owner.user.id,
    client_event_id: randomUUID(),
  });
  expect(closed.status).toBe(200);
  later(1);
  const next = await openTill(gym);
  // The class belongs to the shift that was closed, so its report stays as counted and the change
  // falls into the next.
  await mark(session, budi!.id, 'attended');
  later(1);
  // Budi turns from absent to attended, so one goes up and the other down. No package is involved,
  // and the class itself isn't counted again.
  expect(await summary(next.shiftId)).toMatchObject({
    sessions: 0,
    attended: 0,
    correction: { attended: 1, no_show: -1, paket_uses: 0 },
  });
});

test.each([
  ['capacity', { capacity: 501 }],
  ['duration_min', { duration_min: 0 }],
  ['weekdays', { weekdays: [] }],
  ['name', { name: ' ' }],
  ['class_item_id', { class_item_id: randomUUID() }],
])('a class with a wrong %s is refused by that name', async (field, change) => {
  // The status may differ with where the fault is found, so it only has to be an error. The list
  // has to name that field and no other.
  const { status, body } = await gym.owner.post('/v1/class-templates', aClass(change));
  expect([status >= 400, body.fields]).toEqual([true, [field]]);
  // Nothing was planned either, not even for a part of the days.
  expect(await classes('2027-01-01', '2027-12-31')).toEqual([]);
});

test('a place costs what it did when it was taken, and a class that was held what it did then', async () => {
  const [today, next] = [await planned(), (await classes('2027-01-13'))[0]!];
  for (const session of [today, next]) {
    // Both places are taken while the item costs 75,000.
    await enrol(session, place(aCustomer(gym.db, 'Dewi')));
  }
  vi.setSystemTime(new Date('2027-01-07T03:00:00Z'));
  await gym.owner.patch(`/v1/items/${yoga}`, { unit_price_minor: 90_000 });
  vi.setSystemTime(new Date('2027-01-08T03:00:00Z'));
  await enrol(next, place(aCustomer(gym.db, 'Lina')));
  const prices = async (day: string) => {
    const [{ price_minor, enrolments }] = (await classes(day)) as [KelasSession];
    return [price_minor, ...enrolments.map((each) => each.price_minor)];
  };
  // The class of the 6th was over before the price rose, so it keeps 75,000 as well as its place.
  expect(await prices('2027-01-06')).toEqual([75_000, 75_000]);
  // The class to come costs 90,000 by now. Dewi booked earlier and keeps 75,000, while Lina pays
  // the new price.
  expect(await prices('2027-01-13')).toEqual([90_000, 75_000, 90_000]);

  // Nobody has to agree to what was promised.
  gym.db.update(tenants, gym.tenantId, { manual_discount_limit_pct: 10 });
  const till = await openTill(gym);
  const [dewi, lina] = (await classes('2027-01-13'))[0]!.enrolments;
  const pay = async (place: KelasEnrolment) =>
    (await till.post('/v1/sales', aSale(gym.outlet.id, { lines: [aVisit(next.id, place.id)] }))).body.error;
  // aVisit charges 75,000 in both cases. That is Dewi's own price, but for Lina it is 15,000 below
  // 90,000, nearly 17 percent and over the limit of 10.
  expect([await pay(dewi!), await pay(lina!)]).toEqual([undefined, 'discount_limit_exceeded']);
});
