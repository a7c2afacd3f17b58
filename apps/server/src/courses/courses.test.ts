/*
 * Takes children through course enrolments, monthly fees, reminders and lessons by way of the
 * server's own routes. Each test gets a new business, till, course and payer, while the server and
 * its inbox are shared. `enrol` gives the id that `fee` puts into a bill line, `sell` posts the
 * bill, and `paidMonths` reads from the till's sync which months it has paid. The clock stands
 * still at 12 January 2027 until a test moves it, and some states are set straight in the
 * database.
 */
import { randomUUID } from 'node:crypto';
import type { KelasSession } from '@meradin/wire/classes/classes';
import type { CourseList, NewCourseEnrolment } from '@meradin/wire/courses/courses';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { aCustomer, aPlan } from '../membership/gym.fixture.ts';
import { changeMemberSettings } from '../membership/memberSettings.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { courseEnrolments } from './rows.ts';

let server: TestServer;
let studio: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
let painting: ReturnType<typeof aPlan>;
let mother: string;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Only `Date` is replaced, so the timers that requests depend on keep running. It comes before
  // the business is made, so that everything in it is dated by the same clock.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-12T03:00:00Z') });
  studio = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  till = await openTill(studio);
  // With these terms January falls due on the 10th, so by the 12th it is late and costs 25,000
  // more. Whoever joins on the 12th is still before the cut-off on the 15th and owes January.
  const monthly = {
    billing: 'monthly_due',
    due_day: 10,
    late_fee_minor: 25_000,
    first_month_cutoff_day: 15,
    makeup_days: 14,
  } as const;
  painting = aPlan(studio.db, monthly, 400_000);
  mother = aCustomer(studio.db, 'Ibu Rina', '+628120000117');
});
afterEach(() => {
  vi.useRealTimers();
});

async function enrol(participant_name: string, more: Partial<NewCourseEnrolment> = {}): Promise<string> {
  // `more` comes first, so it can add a group but can't replace the outlet, the course or the
  // payer. The answer isn't checked here, and a refused enrolment shows only in what a test reads
  // afterwards.
  const body = {
    ...more,
    id: randomUUID(),
    outlet_id: studio.outlet.id,
    course_item_id: painting.id,
    customer_id: mother,
  };
  await till.post('/v1/kursus/enrolments', { ...body, participant_name, start_month: '2027-01' });
  return body.id;
}
const listed = async () =>
  (await till.get(`/v1/kursus/sync?outlet_id=${studio.outlet.id}`)).body as CourseList;
/**
 * One row for each enrolment: the name, then a month for each payment. A child without payments is
 * just `['Alya']`, and a month that was paid twice stands there twice.
 */
const paidMonths = async () =>
  (await listed()).enrolments.map(({ participant_name, payments }) => [
    participant_name,
    ...payments.map(({ month }) => month),
  ]);
const fee = (enrolment_id: string, billing_month = '2027-01') =>
  painting.line({ unit_price_minor: 400_000, kursus: { line: 'spp', enrolment_id, billing_month } });
/**
 * With an `Idempotency-Key` the sale counts as one from a till's queue, and is booked even where
 * the same sale would be refused on the spot.
 */
const sell = (lines: ReturnType<typeof fee>[], queued?: Record<string, string>) =>
  till.post(
    '/v1/sales',
    aSale(studio.outlet.id, { vertical: 'service', lines, customer_id: mother }),
    queued,
  );

test('one bill pays for two children, and taken back it leaves their months open', async () => {
  const [alya, bima] = [await enrol('Alya'), await enrol('Bima')];
  const { body } = await sell([fee(alya), fee(bima)]);
  expect(await paidMonths()).toEqual([
    ['Alya', '2027-01'],
    ['Bima', '2027-01'],
  ]);
  await studio.owner.post(`/v1/orders/${body.order_id}/void`, {
    reason: 'Salah',
    client_event_id: randomUUID(),
    device_id: till.deviceId,
  });
  expect(await paidMonths()).toEqual([['Alya'], ['Bima']]);
});

test('who gets one of three months back has paid the first two', async () => {
  const alya = await enrol('Alya');
  // One line of three fees that names January pays for January, February and March.
  const { body } = await sell([
    { ...fee(alya), quantity: 3, line_subtotal: 1_200_000, line_total: 1_200_000 },
  ]);
  const [line] = studio.db.list(orderItems, { order_id: body.order_id });
  // Makes a new event id each time, so the second call is another refund and no repetition of the
  // first.
  const refund = () =>
    studio.owner.post(`/v1/orders/${body.order_id}/refund`, {
      reason: 'Pindah',
      client_event_id: randomUUID(),
      lines: [{ order_item_id: line!.id, quantity: '1' }],
    });
  // A third of 1,200,000. The months are given up from the end, so March is open again first and
  // February after the second refund.
  expect((await refund()).body.amount).toBe(400_000);
  expect(await paidMonths()).toEqual([['Alya', '2027-01', '2027-02']]);
  await refund();
  expect(await paidMonths()).toEqual([['Alya', '2027-01']]);
});

test('only the fee itself pays for a month, and nothing else that names it', async () => {
  const alya = await enrol('Alya');
  // An open item that carries the fee's `kursus` mark, to show that the mark alone doesn't pay for
  // a month.
  const coffee = { ...fee(alya), item_id: '', is_open_item: true, unit_price_minor: 1_000 };
  const cheap = { ...coffee, line_subtotal: 1_000, line_total: 1_000 };
  expect((await sell([cheap])).body.error).toBe('not_a_course');
  // From a queue the sale can't be refused any more, but January has to stay open all the same.
  await sell([cheap], { 'Idempotency-Key': randomUUID() });
  expect(await paidMonths()).toEqual([['Alya']]);
});

test('a month is paid once; two tills without a connection take it twice, and the office sees it', async () => {
  const alya = await enrol('Alya');
  await sell([fee(alya)]);
  expect(await sell([fee(alya)])).toMatchObject({ status: 422, body: { error: 'spp_month_paid' } });
  await sell([fee(alya)], { 'Idempotency-Key': randomUUID() });
  expect(await paidMonths()).toEqual([['Alya', '2027-01', '2027-01']]);
  // The second payment is the one that came too much, and its bill is what the office deals with
  // from here on.
  const { order_id, order_opened_at } = (await listed()).enrolments[0]!.payments[1]!;
  // With `to_month` the payment counts for that month instead. Without it the payment stays where
  // it is and is marked as settled.
  const settle = (month: string, to_month?: string) =>
    studio.owner.post('/v1/kursus/billing/move', {
      enrolment_id: alya,
      order_id,
      month,
      client_event_id: randomUUID(),
      ...(to_month && { to_month }),
    });
  // It counts for the next month, or somebody knows of it.
  await settle('2027-01', '2027-02');
  expect(await paidMonths()).toEqual([['Alya', '2027-01', '2027-02']]);
  // January still has its first payment, so the second can't be moved back onto it.
  expect((await settle('2027-02', '2027-01')).body.error).toBe('spp_month_paid');
  await settle('2027-02');
  expect((await listed()).enrolments[0]!.payments.map(({ is_settled }) => !!is_settled)).toEqual([
    false,
    true,
  ]);
  // Or the office finds the later bill, and takes it back.
  expect(order_opened_at).toBeTruthy();
  // Taking the bill back removes its payment altogether, although it was settled before.
  await studio.owner.post(`/v1/orders/${order_id}/void`, {
    reason: 'Dua kali',
    client_event_id: randomUUID(),
    device_id: till.deviceId,
  });
  expect(await paidMonths()).toEqual([['Alya', '2027-01']]);
});

test('a late fee that was paid twice goes back once its month counts for one that is not late', async () => {
  const alya = await enrol('Alya');
  const late = aLine({
    open_name: 'Denda',
    unit_price_minor: 25_000,
    kursus: { line: 'late_fee', enrolment_id: alya, billing_month: '2027-01' },
  });
  // Goes through the queue, because from the second call on January is paid already and would be
  // refused. The newest payment stands last, so its bill is the one returned.
  const twice = async () => {
    await sell([fee(alya), late], { 'Idempotency-Key': randomUUID() });
    return (await listed()).enrolments[0]!.payments.at(-1)!.order_id;
  };
  const over = async () =>
    (await listed()).enrolments[0]!.payments.map((paid) => paid.late_fee_over_minor ?? 0);
  const settle = (order_id: string, month: string, also: object) =>
    studio.owner.post('/v1/kursus/billing/move', {
      enrolment_id: alya,
      order_id,
      month,
      client_event_id: randomUUID(),
      ...also,
    });
  // This first payment rightly pays January with its late fee. The two after it are the surplus.
  await twice();
  const [second, third] = [await twice(), await twice()];
  await settle(second, '2027-01', { to_month: '2027-02' });
  await settle(third, '2027-01', { to_month: '2027-03' });
  // On 12 January neither February nor March is late, so the 25,000 in each moved bill is too
  // much. The first bill owed its late fee and shows 0.
  expect(await over()).toEqual([0, 25_000, 25_000]);
  // Given back from its bill, or by hand.
  const { id } = studio.db
    .list(orderItems, { order_id: second })
    .find(({ kursus }) => kursus?.line === 'late_fee')!;
  const refunded = await studio.owner.post(`/v1/orders/${second}/refund`, {
    reason: 'Dua kali',
    client_event_id: randomUUID(),
    lines: [{ order_item_id: id, quantity: '1' }],
  });
  expect(refunded.body.amount).toBe(25_000);
  // Notes the late fee as given back without touching the payment, which goes on counting for
  // March. The month named is the one it was moved to.
  await settle(third, '2027-03', { only_late_fee: true });
  expect(await over()).toEqual([0, 0, 0]);
  expect(await paidMonths()).toEqual([['Alya', '2027-01', '2027-02', '2027-03']]);
});

test('a fee that was paid without a name is given to a child, and its month is not asked for again', async () => {
  const alya = await enrol('Alya');
  // The line carries no `kursus`, so the sale pays for no child and waits under `unnamed` with the
  // name of the payer.
  await sell([painting.line({ unit_price_minor: 400_000 })]);
  const [fee, ...others] = (await listed()).unnamed;
  expect([fee, others]).toMatchObject([{ customer_name: 'Ibu Rina', amount_minor: 400_000 }, []]);
  const name = () =>
    studio.owner.post('/v1/kursus/billing/link', {
      order_item_id: fee!.order_item_id,
      course_enrolment_id: alya,
      month: '2027-01',
      client_event_id: randomUUID(),
    });
  expect((await name()).status).toBeLessThan(300);
  expect([await paidMonths(), (await listed()).unnamed]).toEqual([[['Alya', '2027-01']], []]);
  // A new event id makes this a second attempt and not a repetition, and by then January is paid.
  expect((await name()).body.error).toBe('spp_month_paid');
});

test('a fee that was paid at the other place is given to a child from there', async () => {
  const alya = await enrol('Alya');
  const depok = studio.db.insert(outlets, { name: 'Depok', vertical: 'service', utc_offset_min: 420 }).id;
  const { body: sale } = await sell([painting.line({ unit_price_minor: 400_000 })]);
  // The till sells at the first outlet, so the bill is moved to Depok in the database. The child
  // stays enrolled at the first one.
  studio.db.update(orders, sale.order_id, { outlet_id: depok });
  const [line] = studio.db.list(orderItems, { order_id: sale.order_id });
  // Works at Depok only, which is where the bill is but not where the child is enrolled.
  const there = await studio.staff('manager', { outlet_ids: [depok] });
  const about = { order_item_id: line!.id, enrolment: alya, month: '2027-01', client_event_id: randomUUID() };
  expect((await there.post('/v1/kursus/billing/link', about)).status).toBeLessThan(300);
  expect(await paidMonths()).toEqual([['Alya', '2027-01']]);
});

test('who joins after the cut-off begins to pay with the next month', async () => {
  // One day after the cut-off on the 15th, so January is no longer asked for.
  vi.setSystemTime(new Date('2027-01-16T03:00:00Z'));
  // A new cashier signs in under the moved date and takes over the device and the shift. The
  // helpers read `till` when they are called, so they use the new one from here on.
  till = Object.assign(await studio.staff('cashier'), { deviceId: till.deviceId, shiftId: till.shiftId });
  await enrol('Alya');
  expect((await listed()).enrolments[0]?.first_month).toBe('2027-02');
});

test('a payer is reminded of all their children at once, and not twice a day', async () => {
  // Enrolled before the 10th and reminded on the 12th, so each child owes 400,000 and the late fee
  // of 25,000. For two that is the 850.000 in the message.
  vi.setSystemTime(new Date('2027-01-05T03:00:00Z'));
  // The line break and the address are there on purpose: the note has to arrive on one line, with
  // the address broken up by spaces so that it can't be followed.
  const spp_payment_note = 'BCA 123\nBuka http://jahat.test';
  changeMemberSettings(studio.db, studio.outlet.id, { expected_version: 0, spp_payment_note });
  await enrol('Alya');
  await enrol('Bima');
  vi.setSystemTime(new Date('2027-01-12T03:00:00Z'));
  const remind = () =>
    till.post('/v1/kursus/tagihan/remind', {
      outlet_id: studio.outlet.id,
      payer_ids: [mother],
      client_event_id: randomUUID(),
    });
  expect((await remind()).body).toEqual({ sent: [mother], without_phone: [] });
  const { text } = server.inbox.list('+628120000117')[0]!;
  expect(text).toContain('850.000');
  // It goes out in our name.
  expect(text).toMatch(/BCA 123 Buka http: jahat\. test$/);
  // The event id is new, so it is the second reminder on the same day that is refused and not a
  // repeated request.
  expect(await remind()).toMatchObject({ status: 429 });
});

/** Comes on one day of the week. */
async function aGroup(weekday: number, capacity = 8): Promise<string> {
  const course = { outlet_id: studio.outlet.id, class_item_id: painting.id, instructor_staff_id: null };
  // Days count from Monday as 1, so 6 is Saturday and 7 is Sunday. The lesson begins 600 minutes
  // after midnight, at 10:00, and ends at 11:30.
  const { body } = await studio.owner.post('/v1/class-templates', {
    ...course,
    name: 'Melukis',
    weekdays: [weekday],
    start_min: 600,
    duration_min: 90,
    capacity,
    room_label: '',
    promotes: false,
    late_cancel_min: 0,
    no_show_paket: 'keep',
    late_cancel_paket: 'keep',
    trial_allowed: false,
  });
  return body.id;
}
async function lessons(): Promise<KelasSession[]> {
  // Asks for the whole year but gets only the lessons that have been laid out so far. For a
  // Saturday group on 12 January these are four, up to 6 February.
  const query = `outlet_id=${studio.outlet.id}&from=2027-01-01&to=2027-12-31`;
  return (await till.get(`/v1/class-sessions?${query}`)).body.sessions;
}

test('a reminder names what the till will ask for, with the tax on top of the fee', async () => {
  studio.db.update(outlets, studio.outlet.id, { ppn_rate: '11' });
  // Puts the tax on top of the price. 11% of 400,000 makes 444,000, and the late fee is added
  // untaxed, which gives the 469.000 below.
  studio.db.update(items, painting.id, { apply_ppn: true, tax_inclusive_override: false });
  vi.setSystemTime(new Date('2027-01-05T03:00:00Z'));
  await enrol('Alya');
  vi.setSystemTime(new Date('2027-01-12T03:00:00Z'));
  const body = { outlet_id: studio.outlet.id, payer_ids: [mother], client_event_id: randomUUID() };
  await till.post('/v1/kursus/tagihan/remind', body);
  expect(server.inbox.list('+628120000117')[0]?.text).toContain('469.000');
});

test('whoever is late for so many days is reminded by itself, once for each fee', async () => {
  changeMemberSettings(studio.db, studio.outlet.id, { expected_version: 0, spp_overdue_days_after: 2 });
  vi.setSystemTime(new Date('2027-01-05T03:00:00Z'));
  await enrol('Alya');
  const told: number[] = [];
  // The outlet is seven hours ahead. 11 January at noon is one day late and too soon; 05:00 on the
  // 12th is late enough but brings nothing at that hour; noon on the 12th brings the message. The
  // 13th doesn't repeat it, and 12 February is about the next fee.
  for (const at of ['2027-01-11T05', '2027-01-11T22', '2027-01-12T05', '2027-01-13T05', '2027-02-12T05']) {
    vi.setSystemTime(new Date(`${at}:00:10Z`));
    const before = server.inbox.list('+628120000117').length;
    server.timer.run();
    told.push(server.inbox.list('+628120000117').length - before);
  }
  expect(told).toEqual([0, 0, 1, 0, 1]);
});

test('the fees of two children at two outlets are each asked for by their own', async () => {
  const elsewhere = studio.db.insert(outlets, { name: 'Bekasi', vertical: 'service', utc_offset_min: 420 });
  vi.setSystemTime(new Date('2027-01-05T03:00:00Z'));
  await enrol('Alya');
  const bima = await enrol('Bima');
  // Both children share a payer, so only the outlet of the enrolment can tell whose reminder each
  // of them belongs to.
  studio.db.update(courseEnrolments, bima, { outlet_id: elsewhere.id });
  for (const { id } of [studio.outlet, elsewhere])
    changeMemberSettings(studio.db, id, { expected_version: 0, spp_overdue_days_after: 2 });
  vi.setSystemTime(new Date('2027-01-12T05:00:10Z'));
  // The inbox is shared by the whole run and the payer's number is the same in each test, so the
  // messages from before are left out.
  const known = new Set(server.inbox.list('+628120000117'));
  // The second run must add nothing, since exactly two texts are expected. They are sorted because
  // their order doesn't matter.
  for (const _hour of [1, 2]) server.timer.run();
  const texts = server.inbox.list('+628120000117').flatMap((each) => (known.has(each) ? [] : each.text));
  expect(texts.map((text) => /Alya|Bima/.exec(text)?.[0]).sort()).toEqual(['Alya', 'Bima']);
});

test('a child has a place in each lesson, except in months off', async () => {
  // Alya is enrolled without naming a group, and still gets a place in each lesson of the group
  // that her course has.
  await aGroup(6);
  const alya = await enrol('Alya');
  const places = async () => {
    return (await lessons()).map(({ date, enrolments }) =>
      [date, ...enrolments.map(({ name }) => name)].join(' '),
    );
  };
  expect(await places()).toEqual([
    '2027-01-16 Alya',
    '2027-01-23 Alya',
    '2027-01-30 Alya',
    '2027-02-06 Alya',
  ]);
  await studio.owner.patch(`/v1/kursus/enrolments/${alya}`, { skipped_months: ['2027-02'] });
  // The lesson in the month off still takes place, only without her name behind the date.
  expect((await places()).at(-1)).toBe('2027-02-06');
});

test('a child who takes another course owes the months before for the first, and what is paid ahead counts', async () => {
  const alya = await enrol('Alya');
  await sell([fee(alya, '2027-03')]);
  // Set back in the database so that December is owed from before the change, while March has been
  // paid ahead.
  studio.db.update(courseEnrolments, alya, { first_month: '2026-12' });
  await aGroup(6);
  const piano = aPlan(studio.db, { billing: 'monthly_due', due_day: 10 }, 500_000);
  const change = (id: string, course_item_id: string) =>
    studio.owner.patch(`/v1/kursus/enrolments/${id}`, { course_item_id });
  expect((await change(alya, randomUUID())).body.error).toBe('not_a_course');
  const { body: place } = await change(alya, piano.id);
  // Asking for the same change again gives the place that was made the first time, and no further
  // one.
  expect((await change(alya, piano.id)).body.id).toBe(place.id);
  // Both fees name the old enrolment. December belongs to painting and stays there, while January
  // goes to piano, which begins with that month.
  await sell([fee(alya, '2026-12'), fee(alya, '2027-01')]);
  const inFull = async () =>
    (await listed()).enrolments.map(({ course_item_id, first_month, stop_month, payments }) => [
      ...[course_item_id === piano.id ? 'piano' : 'painting', first_month, stop_month],
      ...payments.map(({ month }) => month),
    ]);
  // `stop_month` is the first month that painting no longer asks for. March went over to piano
  // with the change, and stands before January because it was paid earlier.
  expect(await inFull()).toEqual([
    ['painting', '2026-12', '2027-01', '2026-12'],
    ['piano', '2027-01', null, '2027-03', '2027-01'],
  ]);
  const names = async () => (await lessons()).map(({ enrolments }) => enrolments.length);
  // The group belongs to painting, so its lessons are empty until the child changes back.
  expect(new Set(await names())).toEqual(new Set([0]));
  await change(place.id, painting.id);
  expect(new Set(await names())).toEqual(new Set([1]));
});

test('an open month is paid as it fell due, though one payment covers more of them since', async () => {
  const alya = await enrol('Alya');
  vi.setSystemTime(new Date('2027-02-02T03:00:00Z'));
  till = Object.assign(await studio.staff('cashier'), { deviceId: till.deviceId, shiftId: till.shiftId });
  const { member } = studio.db.get(items, painting.id);
  // From now on one fee covers three months. It is changed on 2 February, when January has already
  // fallen due under the old terms.
  const quarterly = { member: { ...member, spp_months: 3 } };
  expect((await studio.ownerElsewhere().patch(`/v1/items/${painting.id}`, quarterly)).status).toBe(200);
  await sell([fee(alya)]);
  expect(await paidMonths()).toEqual([['Alya', '2027-01']]);
  await sell([fee(alya, '2027-02')]);
  // January took one month for its fee. February is under the new terms, so its single fee also
  // covers March and April.
  expect(await paidMonths()).toEqual([['Alya', '2027-01', '2027-02', '2027-03', '2027-04']]);
});

test('a late payment finds the course that a child took in that month, of several since', async () => {
  const alya = await enrol('Alya');
  const others = [1, 2].map(() => aPlan(studio.db, { billing: 'monthly_due' }, 500_000).id);
  let place = alya;
  for (const [at, course_item_id] of others.entries()) {
    // The changes come on 12 February and 12 March. Each one starts from the place that the one
    // before it gave back, so the three places form a chain.
    vi.setSystemTime(new Date(`2027-0${at + 2}-12T03:00:00Z`));
    const change = studio.ownerElsewhere().patch(`/v1/kursus/enrolments/${place}`, { course_item_id });
    place = (await change).body.id;
  }
  till = Object.assign(await studio.staff('cashier'), { deviceId: till.deviceId, shiftId: till.shiftId });
  // All three fees name the very first enrolment, as a till would that hasn't heard of the
  // changes. They are sent as queued sales.
  for (const month of ['2027-01', '2027-02', '2027-04'])
    await sell([fee(alya, month)], { 'Idempotency-Key': randomUUID() });
  // One row for each course, all with the same child: the second took February and the third
  // April.
  expect(await paidMonths()).toEqual([
    ['Alya', '2027-01'],
    ['Alya', '2027-02'],
    ['Alya', '2027-04'],
  ]);
});

test('a child who begins another course is the same person at each outlet, and begins none twice', async () => {
  const piano = aPlan(studio.db, { billing: 'monthly_due', due_day: 10 }, 500_000);
  const depok = studio.db.insert(outlets, { name: 'Depok', vertical: 'service', utc_offset_min: 420 }).id;
  const join = async (course_item_id: string, outlet_id = studio.outlet.id) => {
    const { status } = await studio.ownerElsewhere().post('/v1/kursus/enrolments', {
      id: randomUUID(),
      outlet_id,
      course_item_id,
      customer_id: mother,
      participant_name: 'Alya',
      start_month: '2027-01',
    });
    return status;
  };
  // Two courses side by side are allowed, and the same course a second time is not.
  expect([await join(painting.id), await join(piano.id), await join(piano.id)]).toEqual([200, 200, 409]);
  expect(await join(piano.id, depok)).toBe(200);
  const { enrolments, elsewhere = [] } = await listed();
  const people = [...enrolments, ...elsewhere].map(({ participant_customer_id: id }) => id);
  // Three enrolments but one person: the payer and the child's name were enough to find her again,
  // also at the other outlet.
  expect([people.length, new Set(people).size]).toEqual([3, 1]);
});

test('a child who takes the other course already, or ended this one, is moved into no second place', async () => {
  const alya = await enrol('Alya');
  const child = studio.db.get(courseEnrolments, alya).participant_customer_id;
  const piano = aPlan(studio.db, { billing: 'monthly_due', due_day: 10 }, 500_000);
  const known = randomUUID();
  // Enrols the child by her own customer id and without a name, so that the second place surely
  // belongs to the same person.
  await till.post('/v1/kursus/enrolments', {
    id: known,
    outlet_id: studio.outlet.id,
    course_item_id: piano.id,
    customer_id: child,
    start_month: '2027-01',
  });
  const change = (id: string, more: object) => studio.owner.patch(`/v1/kursus/enrolments/${id}`, more);
  // It makes no difference whether the place she would leave runs on or has an end ahead of it:
  // piano is taken already.
  for (const stop_month of [null, '2027-05']) {
    await change(alya, { stop_month });
    expect((await change(alya, { course_item_id: piano.id })).body.error).toBe('course_taken_already');
  }
  // An end in November 2026 is over by January, so this place can't be moved any more.
  await change(known, { stop_month: '2026-11' });
  const { body: again } = await change(known, {
    course_item_id: aPlan(studio.db, { billing: 'monthly_due' }, 1).id,
  });
  // A new place begins with the current month and has no end of its own, while the ended one keeps
  // its November.
  expect(again).toMatchObject({ first_month: '2027-01', stop_month: null });
  expect(studio.db.get(courseEnrolments, known).stop_month).toBe('2026-11');
});

test('a month that was settled during a pause is asked for again once the pause is lifted', async () => {
  const alya = await enrol('Alya');
  await sell([fee(alya)]);
  const pause = (is_off: boolean) =>
    studio.owner.patch(`/v1/kursus/enrolments/${alya}`, { month_off: { month: '2027-01', is_off } });
  await pause(true);
  const { order_id } = (await listed()).enrolments[0]!.payments[0]!;
  // Without `to_month` the payment is only marked as settled, so it no longer pays for January
  // once the pause is over.
  const settled = { enrolment_id: alya, order_id, month: '2027-01', client_event_id: randomUUID() };
  await studio.owner.post('/v1/kursus/billing/move', settled);
  await pause(false);
  expect((await sell([fee(alya)])).status).toBe(200);
  // The payment just made does count, so January is closed again.
  expect((await sell([fee(alya)])).body.error).toBe('spp_month_paid');
});

// `stop_month` is the first month without lessons. With an end in February, coming back on 7 April
// leaves February and March as months off. Coming back on 20 February leaves none, as that month
// is paid for, and on 20 January the end hasn't come yet.
test.each([
  [
    'months later pays from then on, and what was owed before',
    '2027-04-07',
    '2027-02',
    ['2027-02', '2027-03'],
  ],
  ['in the month of the end pays for it', '2027-02-20', '2027-02', []],
  ['before the end pays on', '2027-01-20', '2027-02', []],
])('a child who goes on %s', async (_, day, stop_month, off) => {
  const alya = await enrol('Alya');
  const change = (body: object) => studio.ownerElsewhere().patch(`/v1/kursus/enrolments/${alya}`, body);
  await change({ stop_month });
  vi.setSystemTime(new Date(`${day}T03:00:00Z`));
  expect((await change({ stop_month: null })).body).toMatchObject({ stop_month: null, skipped_months: off });
  // Its answer was lost.
  expect((await change({ stop_month: null })).body.skipped_months).toEqual(off);
});

test('two tills give a child different months off', async () => {
  const id = await enrol('Dinda');
  const owner = studio.owner;
  // Sends the one month that changes instead of the whole list, so that one till doesn't wipe out
  // what another has entered.
  const change = (month: string, is_off = true) =>
    owner.patch(`/v1/kursus/enrolments/${id}`, { month_off: { month, is_off } });
  // February comes twice and is taken both times, but stands in the list once, as the next line
  // shows.
  for (const month of ['2027-02', '2027-04', '2027-02']) expect((await change(month)).status).toBe(200);
  expect((await change('2027-04', false)).body.skipped_months).toEqual(['2027-02']);
});

test('a full group takes one more child only when somebody says so', async () => {
  const saturday = await aGroup(6, 1);
  const sunday = await aGroup(7, 1);
  await enrol('Alya', { template_id: saturday });
  const more = (body: Partial<NewCourseEnrolment>) =>
    till.post('/v1/kursus/enrolments', {
      id: randomUUID(),
      outlet_id: studio.outlet.id,
      course_item_id: painting.id,
      customer_id: mother,
      participant_name: 'Bima',
      start_month: '2027-01',
      ...body,
    });
  // The answer says how many places are taken and how many there are, 1 of 1.
  expect(await more({ template_id: saturday })).toMatchObject({
    status: 409,
    body: { error: 'kursus_slot_full', live: 1, capacity: 1 },
  });
  // The refusal left nothing behind: Alya's is still the only enrolment.
  expect((await listed()).enrolments).toHaveLength(1);
  expect((await more({ template_id: saturday, confirm_over: true })).status).toBe(200);
  // Sunday has room, so it needs no `confirm_over`, although Bima already has a place in another
  // group of the same course.
  expect((await more({ template_id: sunday })).status).toBe(200);
});

test('another lesson makes up for one that a child was excused from, once and in time', async () => {
  // Only the id of the Saturday group is needed. The Sunday group has to exist so that there are
  // lessons to make up in.
  const [saturday] = [await aGroup(6), await aGroup(7)];
  await enrol('Alya', { template_id: saturday });
  const on = async (date: string) => (await lessons()).find((lesson) => lesson.date === date)!;
  const missed = await on('2027-01-16');
  const [alya] = missed.enrolments;
  const at = () => ({ at: new Date().toISOString(), client_event_id: randomUUID() });
  const makeUp = async (date: string) => {
    // `makeup_of` names her place in the missed lesson, which ties the two together for the checks
    // below.
    const place = { id: randomUUID(), customer_id: alya!.customer_id, access: 'kursus', makeup_of: alya!.id };
    const { id } = await on(date);
    const { status, body } = await till.post(`/v1/class-sessions/${id}/enrolments`, { ...place, ...at() });
    // A refusal gives its reason and a success its status, so one helper serves both kinds of
    // expectation.
    return body?.reason ?? status;
  };
  const say = (mark: string) =>
    till.post(`/v1/class-sessions/${missed.id}/attendance`, {
      enrolment_id: alya!.id,
      mark,
      ...at(),
    });
  expect(await makeUp('2027-01-17')).toBe('not_excused');
  await say('excused');
  // The missed lesson was on the 16th and the course allows 14 days, so the 30th would be the last
  // day and the 31st is too late.
  expect(await makeUp('2027-01-31')).toBe('window');
  expect(await makeUp('2027-01-17')).toBeLessThan(300);
  // The 24th would be in time, but the missed lesson is already made up for on the 17th.
  expect(await makeUp('2027-01-24')).toBe('repeat');
  expect((await on('2027-01-17')).enrolments).toMatchObject([{ name: 'Alya', makeup_of: alya!.id }]);
  // She can come after all: her place on Sunday is free again.
  await say('booked');
  // The place isn't deleted but stays in the lesson as cancelled.
  expect((await on('2027-01-17')).enrolments).toMatchObject([{ status: 'cancelled' }]);
});

test('courses with a licence bear no PPN, whichever outlet said so', async () => {
  const { owner, outlet, db } = studio;
  // A copy of the first outlet with an id of its own, to see whether the answer given at one
  // reaches the other.
  const other = db.insert(outlets, { ...db.get(outlets, outlet.id), id: randomUUID() });
  db.update(items, painting.id, { apply_ppn: true });
  const path = `/v1/outlets/${outlet.id}/member-settings`;
  // Nothing has been saved yet, so the version is 0. Saving another setting must not answer the
  // question of the licence, which stays null.
  await owner.patch(path, { expiring_days: 5, expected_version: 0 });
  const { kursus_pemda_licensed, version } = (await owner.get(path)).body;
  expect(kursus_pemda_licensed).toBeNull();
  await owner.patch(path, { kursus_pemda_licensed: true, expected_version: version });
  // The answer takes the tax off the course itself, which the outlets share, and doesn't only note
  // it in the settings.
  expect(db.get(items, painting.id).apply_ppn).toBe(false);
  expect((await owner.get(`/v1/outlets/${other.id}/member-settings`)).body.kursus_pemda_licensed).toBe(true);
});
