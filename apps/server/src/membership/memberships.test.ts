/*
 * Runs sales, check-ins, freezes and reminders of members against a started test server, and reads
 * back what the tills, managers and owners would see. One server lasts for the whole run, while
 * each test gets a new business and an open till, which the helpers below share. The clock stands
 * still until a test moves it, so dates can be compared exactly. Most tests sell a plan first and
 * then read the list of memberships, or the matters that wait for somebody's decision.
 */
import { randomUUID } from 'node:crypto';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { AuditEvent } from '@meradin/wire/reports/auditLog';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import { outlets } from '../outlet/outlets.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketLots } from '../packs/rows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { aCustomer, aPlan } from './gym.fixture.ts';
import { changeMemberSettings } from './memberSettings.ts';
import { memberships } from './rows.ts';

let server: TestServer;
let gym: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // Only Date is faked, so the real timers that requests may wait on still run. Midnight in
  // Greenwich is seven in the morning at the outlet, whose utc_offset_min is 420.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-06T00:00:00Z') });
  // A new business for each test also starts the member numbers afresh, so the first one that the
  // server gives is M-0010001 each time.
  gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  till = await openTill(gym);
});
afterEach(() => {
  vi.useRealTimers();
});

/** By the outlet's clock. Nobody is signed in for days. */
async function onDay(day: string, time = '09:00') {
  // The +07:00 has to agree with the utc_offset_min of the gym, or tests close to midnight would
  // land on another day.
  vi.setSystemTime(new Date(`${day}T${time}:00+07:00`));
  const { deviceId, shiftId } = till;
  // A new cashier signs in at the new time, but the device and the open shift stay those of the
  // first till. The variable is replaced, so sell, listed and checkIn go on as the new cashier. A
  // manager who signed in earlier is not renewed by this.
  till = Object.assign(await gym.staff('cashier'), { deviceId, shiftId });
}
/**
 * Without the second argument the sale is sent live; with the header from fromQueue it counts as
 * one that waited at the till.
 */
const sell = (sale: Partial<NewSale>, queued?: Record<string, string>) =>
  till.post('/v1/sales', aSale(gym.outlet.id, { vertical: 'service', ...sale }), queued);
/**
 * The seq of one answer can be passed to the next call, which then gives only the rows that
 * changed after it. Zero is sent as well; only undefined leaves it out.
 */
const listed = async (since?: number) => {
  const query = `outlet_id=${gym.outlet.id}${since === undefined ? '' : `&since=${since}`}`;
  return (await till.get(`/v1/memberships?${query}`)).body as { rows: MembershipRow[]; seq: number };
};
/**
 * Each call makes a new key, so two sends are two requests and not one repeated.
 */
const fromQueue = () => ({ 'Idempotency-Key': randomUUID() });

// Two days after the end, the new month joins on to the old one and starts on 6 February. Eight
// days after it, the gap is left as it is and the month starts on the day of the sale.
test.each([
  ['2027-02-07', '2027-02-06', '2027-03-05'],
  ['2027-02-13', '2027-02-13', '2027-03-12'],
])('a month that ended on 5 February and is renewed on %s runs from %s to %s', async (day, from, to) => {
  const { line } = aPlan(gym.db);
  const customer_id = aCustomer(gym.db);
  await sell({ lines: [line()], customer_id });
  await onDay(day);
  await sell({ lines: [line()], customer_id });
  const { rows } = await listed();
  expect(rows.map(({ starts_on, ends_on }) => [starts_on, ends_on])).toEqual([
    ['2027-01-06', '2027-02-05'],
    [from, to],
  ]);
  // A set of one shows that the renewal kept the number. M is the usual prefix, 001 the first
  // block and 0001 the first number in it.
  expect(new Set(rows.map(({ member_no }) => member_no))).toEqual(new Set(['M-0010001']));
});

test('members and those who take a course count as open, until their time is over', async () => {
  const { line } = aPlan(gym.db);
  const customer_id = aCustomer(gym.db);
  await sell({ lines: [line()], customer_id });
  await sell({ lines: [line()], customer_id });
  const left = async () => (await till.get('/v1/outlets')).body.outlets[0].left_open;
  // Two sales make two periods, 6 January to 5 February and 6 February to 5 March, yet they count
  // as one.
  expect(await left()).toEqual({ member_bulanan: 1 });
  // This is the day after the second period ends, so nothing is left to count.
  await onDay('2027-03-06');
  expect(await left()).toEqual({});
});

test('out of a queue the dates and number on the receipt hold; live the server says them', async () => {
  const { line } = aPlan(gym.db);
  // The claim starts a day before the sale reaches the server, so its dates can't be mistaken for
  // those that the server works out itself.
  const claim = { starts_on: '2027-01-05', ends_on: '2027-02-04', renewal: false };
  const lines = [line({ member_no: 'M-0070001', member_claim: claim })];
  const ani = aCustomer(gym.db, 'Ani');
  // Sent live, the same claim has no say: this customer gets the server's number and today's date.
  await sell({ lines, customer_id: aCustomer(gym.db) });
  await sell({ lines, customer_id: ani }, fromQueue());
  // Another till, which knew nothing of it, has sold the same days.
  await sell({ lines, customer_id: ani }, fromQueue());
  // The first claim of Ani holds as it was printed. The second can't have the same days, so it
  // follows the first, which ends on 4 February, and starts on the 5th.
  const { rows } = await listed();
  expect(rows.map(({ member_no, starts_on }) => [member_no, starts_on])).toEqual([
    ['M-0010001', '2027-01-06'],
    ['M-0070001', '2027-01-05'],
    ['M-0070001', '2027-02-05'],
  ]);
  // Only the sale that was moved needs attention, because the receipt says 5 January and the
  // membership starts on 5 February.
  const matters = await till.get(`/v1/memberships/attention?outlet_id=${gym.outlet.id}`);
  expect(matters.body.items).toMatchObject([
    {
      kind: 'member_till_dates_differ',
      customer_name: 'Ani',
      said_from: '2027-01-05',
      starts_on: '2027-02-05',
    },
  ]);
  // Somebody who works only in Depok may not settle a matter of this gym, even with the right kind
  // and ref_id.
  const depok = gym.db.insert(outlets, { name: 'Depok', vertical: 'service' }).id;
  const elsewhere = await gym.staff('cashier', { outlet_ids: [depok] });
  const { kind, ref_id } = matters.body.items[0];
  const review = () => elsewhere.post('/v1/memberships/attention/reviewed', { kind, ref_id });
  expect((await review()).body.error).toBe('outlet_not_accessible');
});

test('a membership is for whom the till named, and never for the payer in their place', async () => {
  const { line } = aPlan(gym.db);
  const mother = aCustomer(gym.db, 'Ibu');
  const child = aCustomer(gym.db, 'Anak');
  // The second line says that the till knew of no beneficiary. The mother pays for both, but must
  // not become the owner of either.
  const lines = [line({ beneficiary_customer_id: child }), line({ beneficiary_missing: true })];
  await sell({ lines, customer_id: mother }, fromQueue());
  const [own, nobodys] = (await listed()).rows;
  expect([own!.customer_name, nobodys!.customer_id]).toEqual(['Anak', null]);

  // Once the child is named as owner, the membership takes the number that the child has from the
  // other line, and the matter is settled.
  const given = await till.post(`/v1/memberships/${nobodys!.id}/owner`, {
    client_event_id: randomUUID(),
    customer_id: child,
  });
  expect(given.body.membership).toMatchObject({ customer_name: 'Anak', member_no: own!.member_no });
  const { body } = await till.get(`/v1/memberships/attention?outlet_id=${gym.outlet.id}`);
  expect(body.items).toEqual([]);
});

test('money that goes back ends the periods that it paid for', async () => {
  const { line } = aPlan(gym.db);
  const manager = await gym.staff('manager');
  // A quantity of two is one membership of two months, from 6 January to 5 March, and not two
  // memberships.
  const sold = await sell({ lines: [line({ quantity: 2 })], customer_id: aCustomer(gym.db) });
  const [item] = gym.db.list(orderItems, { order_id: sold.body.order_id });
  // Each call has its own client_event_id, so the second gives back the second month instead of
  // repeating the first refund.
  const refund = () =>
    manager.post(`/v1/orders/${sold.body.order_id}/refund`, {
      client_event_id: randomUUID(),
      reason: 'Pindah kota',
      lines: [{ order_item_id: item!.id, quantity: '1' }],
    });
  await refund();
  // With one of two months paid back, the end moves from 5 March to 5 February. Only when nothing
  // paid is left does the membership count as cancelled.
  expect((await listed()).rows).toMatchObject([{ ends_on: '2027-02-05', cancelled: false }]);
  await refund();
  expect((await listed()).rows).toMatchObject([{ cancelled: true }]);
});

test('frozen days come back at the end, and those that nobody took go', async () => {
  const { line } = aPlan(gym.db, { freeze_allowed: true, freeze_min_days: 3, freeze_max_days: 14 });
  await sell({ lines: [line()], customer_id: aCustomer(gym.db) });
  const [{ id } = { id: '' }] = (await listed()).rows;
  const manager = await gym.staff('manager');
  const freeze = (from: string, until: string) =>
    manager.post(`/v1/memberships/${id}/freeze`, { client_event_id: randomUUID(), from, until });
  // Both ends of a freeze count: the 10th to the 11th is two days, less than the three that the
  // plan asks for.
  expect((await freeze('2027-01-10', '2027-01-11')).body).toMatchObject({ error: 'freeze_length', min: 3 });
  // The 10th to the 19th is ten days, so the end moves from 5 to 15 February. The next freeze is
  // refused because it shares the 19th with this one.
  expect((await freeze('2027-01-10', '2027-01-19')).body.membership.ends_on).toBe('2027-02-15');
  expect((await freeze('2027-01-19', '2027-01-22')).body.error).toBe('freeze_overlaps');
  await onDay('2027-01-14');
  // Eight days have passed, so a manager signs in anew, just as onDay does for the cashier.
  const later = await gym.staff('manager');
  const back = () =>
    later.post(`/v1/memberships/${id}/unfreeze`, { client_event_id: randomUUID(), from: '2027-01-14' });
  // Coming back on the 14th leaves the 10th to the 13th frozen. Four days are added to 5 February,
  // which gives the 9th.
  const ended = { ends_on: '2027-02-09', freezes: [{ from: '2027-01-10', until: '2027-01-13' }] };
  expect((await back()).body.membership).toMatchObject(ended);
  // Sent again with a new client_event_id, so it is a second request in its own right. It must not
  // shorten the freeze or move the end once more.
  expect((await back()).body.membership).toMatchObject(ended);
});

/**
 * Sends one check-in as if from the queue, at the time of the faked clock. What is in more comes
 * last and so replaces the usual fields, such as the id that a test needs later for an undo.
 */
const checkIn = (customer_id: string, more: object = {}) =>
  till.post(
    '/v1/member-checkins',
    {
      checkins: [
        {
          id: randomUUID(),
          outlet_id: gym.outlet.id,
          device_id: till.deviceId,
          customer_id,
          at: new Date().toISOString(),
          kind: 'member',
          decision: 'in',
          shown_judged: 'ok',
          authored_offline: false,
          ...more,
        },
      ],
    },
    fromQueue(),
  );

test('visits count from the first morning of each cycle, once for whoever passes twice', async () => {
  // Before seven in the morning it is still yesterday in Greenwich.
  await onDay('2027-01-06', '06:05');
  const { line } = aPlan(gym.db, { visits_per_cycle: 8 });
  const customer_id = aCustomer(gym.db);
  await sell({ lines: [line({ quantity: 2 })], customer_id });
  // The seq from before the check-in serves to show that a visit alone makes the row come up as
  // changed.
  const { seq } = await listed();
  await checkIn(customer_id);
  await onDay('2027-01-06', '06:15');
  // Ten minutes after the first, which is within the usual duplicate_window_min of 60. The count
  // below stays at one.
  await checkIn(customer_id, { shown_judged: 'duplicate' });
  expect((await listed(seq)).rows).toMatchObject([{ visits_used: 1, customer_name: 'Rina Sari' }]);
  // Asked with the newest seq, the list is empty, so a till that is up to date gets nothing twice.
  expect((await listed((await listed()).seq)).rows).toEqual([]);
  // The two months are one membership with two cycles. The second starts on 6 February, where the
  // count begins again, so this visit makes one and not two.
  await onDay('2027-02-06', '06:05');
  await checkIn(customer_id);
  expect((await listed()).rows).toMatchObject([{ visits_used: 1, cycle_start: '2027-02-06' }]);
});

test('whose visits are used up begins the month that is paid already, and loses none after it', async () => {
  const { line } = aPlan(gym.db, { visits_per_cycle: 1 });
  const customer_id = aCustomer(gym.db);
  // Three sales follow one another: from 6 January, from 6 February and from 6 March.
  for (const _month of [1, 2, 3]) await sell({ lines: [line()], customer_id });
  const [, next] = (await listed()).rows;
  await checkIn(customer_id);
  await onDay('2027-01-16');
  // The second month now starts on 16 January instead of 6 February. The third moves up behind it,
  // to 16 February, and keeps its full length.
  await till.post(`/v1/memberships/${next!.id}/begin`, { client_event_id: randomUUID() });
  const days = (await listed()).rows.map(({ starts_on, ends_on }) => `${starts_on} ${ends_on}`).sort();
  expect(days).toEqual(['2027-01-06 2027-02-05', '2027-01-16 2027-02-15', '2027-02-16 2027-03-15']);
});

test('what begins at the door of another outlet begins on the day of that one', async () => {
  const { line } = aPlan(gym.db, { visits_per_cycle: 1 });
  const customer_id = aCustomer(gym.db);
  for (const _month of [1, 2]) await sell({ lines: [line()], customer_id });
  const [, next] = (await listed()).rows;
  // The row is changed directly, as though the month had been sold in Jayapura, two hours ahead of
  // this gym.
  gym.db.update(memberships, next!.id, {
    outlet_id: gym.db.insert(outlets, { name: 'Jayapura', vertical: 'service', utc_offset_min: 540 }).id,
  });
  // Where it was sold, it is tomorrow already.
  await onDay('2027-01-16', '22:30');
  const here = { client_event_id: randomUUID(), outlet_id: gym.outlet.id };
  const { body } = await till.post(`/v1/memberships/${next!.id}/begin`, here);
  expect(body.membership).toMatchObject({ starts_on: '2027-01-16', ends_on: '2027-02-15' });
});

test('whoever was let in by mistake gets their visit back', async () => {
  const { line } = aPlan(gym.db, { visits_per_cycle: 8 });
  const customer_id = aCustomer(gym.db);
  await sell({ lines: [line()], customer_id });
  const id = randomUUID();
  await checkIn(customer_id, { id });
  const used = async () => (await listed()).rows[0]!.visits_used;
  expect(await used()).toBe(1);
  // The undo goes by the id of the check-in, which is why the test chose that id itself.
  await till.post(`/v1/member-checkins/${id}/undo`);
  expect(await used()).toBe(0);
});

test('nobody has to decide about what was taken back', async () => {
  const matters = async () =>
    (await till.get(`/v1/memberships/attention?outlet_id=${gym.outlet.id}`)).body.items.length;
  const { line } = aPlan(gym.db);
  // Two matters come up: a sale without a customer leaves a membership without an owner, and
  // somebody came in who has no membership.
  const { body: sale } = await sell({ lines: [line()] });
  const id = randomUUID();
  await checkIn(aCustomer(gym.db), { id });
  expect(await matters()).toBe(2);
  // The undo settles the check-in and the void settles the membership, so neither stays behind for
  // a decision.
  await till.post(`/v1/member-checkins/${id}/undo`);
  const manager = await gym.staff('manager');
  await manager.post(`/v1/orders/${sale.order_id}/void`, { client_event_id: randomUUID(), reason: 'Salah' });
  expect(await matters()).toBe(0);
});

test('each check-in counts for the membership by which somebody came', async () => {
  const customer_id = aCustomer(gym.db);
  // The customer holds both plans at once and the check-in names neither. One visit must be
  // counted once, here for the first, and not for each membership that is running.
  const [gymPlan, yoga] = [aPlan(gym.db), aPlan(gym.db, { visits_per_cycle: 4 })];
  await sell({ lines: [gymPlan.line(), yoga.line()], customer_id });
  await checkIn(customer_id);
  expect((await listed()).rows.map(({ visits_used }) => visits_used)).toEqual([1, 0]);
});

test('whoever came in while their sale still waited at the till has used a visit of it, and nobody has to decide anything', async () => {
  const customer_id = aCustomer(gym.db);
  const { line } = aPlan(gym.db, { visits_per_cycle: 8 });
  await onDay('2027-01-06', '09:00');
  // The sale is made at 09:00 and the customer enters at 09:05, but the server gets the check-in
  // first and the sale only the day after.
  const client_created_at = new Date().toISOString();
  await onDay('2027-01-06', '09:05');
  await checkIn(customer_id);
  const matters = async () =>
    (await till.get(`/v1/memberships/attention?outlet_id=${gym.outlet.id}`)).body.items.length;
  // As long as the sale is unknown, the check-in belongs to no membership and waits for a
  // decision.
  expect(await matters()).toBe(1);
  await onDay('2027-01-07');
  // client_created_at makes the month start on the 6th, though it arrives on the 7th. The earlier
  // check-in then falls within it, is counted as a visit and needs no decision any more.
  await sell({ lines: [line()], customer_id, client_created_at }, fromQueue());
  expect((await listed()).rows).toMatchObject([{ starts_on: '2027-01-06', visits_used: 1 }]);
  expect(await matters()).toBe(0);
});

test('a PIN that only the till has seen lets somebody in, and says so', async () => {
  const { user: maya } = await gym.staff('manager', { display_name: 'Maya' });
  const customer_id = aCustomer(gym.db);
  // An override that names no approver is refused, even from a queue.
  expect((await checkIn(customer_id, { decision: 'in_override' })).body.error).toBe('checkin_needs_manager');
  // Only the id of the manager is sent, without anything that proves the PIN. The check-in is
  // taken, but the list of the day marks it as is_unproven.
  await checkIn(customer_id, { decision: 'in_override', approver_user_id: maya.id });
  const day = await till.get(`/v1/member-checkins?outlet_id=${gym.outlet.id}&date=2027-01-06`);
  expect(day.body.checkins).toMatchObject([
    { customer_name: 'Rina Sari', approver_name: 'Maya', is_unproven: true },
  ]);
});

test.each([
  ['refuse_offer_renewal', 1],
  ['allow_flag', 0],
] as const)(
  'where the rule is "%s", %i note tells of an expired member who was let in',
  async (rule, notes) => {
    // Nobody has changed the settings of this new outlet yet, so their version is still the usual
    // 0.
    changeMemberSettings(gym.db, gym.outlet.id, { expected_version: 0, door_expired: rule });
    const { line } = aPlan(gym.db);
    const customer_id = aCustomer(gym.db);
    await sell({ lines: [line()], customer_id });
    // The month ended on 5 February, sixty days before. A note comes up only where the rule
    // refuses expired members, since letting them in went against it.
    await onDay('2027-04-06');
    await checkIn(customer_id, { shown_judged: 'expired' });
    const { items } = (await till.get(`/v1/memberships/attention?outlet_id=${gym.outlet.id}`)).body;
    expect(items).toHaveLength(notes);
  },
);

test('who works at another outlet lets nobody in here, and from a queue the owner hears of it', async () => {
  const customer_id = aCustomer(gym.db);
  const depok = gym.db.insert(outlets, { name: 'Depok', vertical: 'service' }).id;
  const elsewhere = await gym.staff('cashier', { outlet_ids: [depok] });
  const checkin = {
    id: randomUUID(),
    outlet_id: gym.outlet.id,
    device_id: till.deviceId,
    customer_id,
    at: new Date().toISOString(),
    kind: 'member',
    decision: 'in',
    shown_judged: 'ok',
    authored_offline: false,
  };
  // The very same check-in is sent twice, and only the header differs. Live, the sender hears of
  // the refusal; from the queue, an audit event names the outlet and who sent it.
  const answer = await elsewhere.post('/v1/member-checkins', { checkins: [checkin] });
  expect(answer.body.error).toBe('outlet_not_accessible');
  await elsewhere.post('/v1/member-checkins', { checkins: [checkin] }, fromQueue());
  expect(gym.db.list(auditEvents, { event_type: 'sent_unproven' })).toMatchObject([
    { outlet_id: gym.outlet.id, sender_user_id: elsewhere.user.id },
  ]);
});

test('a plan that makes no sense is refused with its fields, and nothing is written', async () => {
  const item = { name_localized: { 'id-ID': 'Bulanan' }, kind: 'member', unit_price_minor: 300_000 };
  const refused = (more: object) => gym.owner.post('/v1/items', { ...item, ...more });
  // Both zeros are wrong, and the answer must name both fields at once instead of stopping at the
  // first.
  const plan = { duration_unit: 'months', duration_value: 0, visits_per_cycle: 0 };
  expect((await refused({ member: plan })).body).toMatchObject({
    error: 'item_invalid',
    fields: ['member.duration_value', 'member.visits_per_cycle'],
  });
  // Without any plan a member item lacks its length, but a missing visits_per_cycle is no mistake.
  expect((await refused({})).body.fields).toEqual(['member.duration_value']);
  const rules = { use_scope: 'any_outlet', transfer: 'none', refund: 'none' };
  expect((await refused({ kind: 'paket', paket: { contents: [], rules } })).body.fields).toEqual([
    'paket.contents',
  ]);
  // After three refusals the catalog must still be empty.
  expect((await gym.owner.get('/v1/items')).body.items).toEqual([]);
});

test('a member hears once that the month ends, and not at night; who has renewed hears nothing', async () => {
  // Reminders for members are tried here with the module member_bulanan switched on for the
  // outlet.
  gym.db.update(outlets, gym.outlet.id, { modules: ['member_bulanan'] });
  const { line } = aPlan(gym.db);
  // The server and its inbox last for the whole run, so a test that counts messages needs phone
  // numbers that no other test uses.
  const [rina, budi] = [aCustomer(gym.db, 'Rina', '+6281200001'), aCustomer(gym.db, 'Budi', '+6281200002')];
  await sell({ lines: [line()], customer_id: rina });
  await sell({ lines: [line()], customer_id: budi });
  await sell({ lines: [line()], customer_id: budi });
  const heard = () => ['+6281200001', '+6281200002'].map((to) => server.inbox.list(to).length);
  const counts: number[][] = [];
  // The month ends on 5 February and reminder_days_before is 3, so the day is 2 February. The 1st
  // is too early, five in the morning is night, at nine the message goes out, and on the 3rd it is
  // not sent again.
  for (const time of ['2027-02-01T09:00', '2027-02-02T05:00', '2027-02-02T09:00', '2027-02-03T09:00']) {
    vi.setSystemTime(new Date(`${time}:00+07:00`));
    server.timer.run();
    counts.push(heard());
  }
  expect(counts).toEqual([
    [0, 0],
    [0, 0],
    [1, 0],
    [1, 0],
  ]);
});

test('who got more time for a package hears of its new end, too', async () => {
  const { db, outlet } = gym;
  db.update(outlets, outlet.id, { modules: ['paket_sesi'] });
  const customer_id = aCustomer(db, 'Rina', '+6281200003');
  await onDay('2027-01-07');
  await sell({ lines: [aPackage(db).thePackage()], customer_id });
  const { id: lot } = db.first(paketLots, { customer_id })!;
  // In Greenwich time this is the last millisecond of 9 January at the outlet.
  db.update(paketLots, lot, { expires_at: '2027-01-09T16:59:59.999Z' });
  const heard = () => {
    server.timer.run();
    return server.inbox.list('+6281200003').length;
  };
  // The timer runs at each call, so the second number shows that another run sends nothing more.
  expect([heard(), heard()]).toEqual([1, 1]);
  // The end moves to 12 January. The message sent before was about the old end and must not keep
  // the new one from being told, again just once.
  db.update(paketLots, lot, { expires_at: '2027-01-12T16:59:59.999Z' });
  expect([heard(), heard()]).toEqual([2, 2]);
});

test('what was brought along for the wrong person can be removed, what was sold here can’t', async () => {
  const { id: item_id, line } = aPlan(gym.db);
  const [customer_id, manager] = [aCustomer(gym.db, 'Alya'), await gym.staff('manager')];
  const about = { outlet_id: gym.outlet.id, customer_id, item_id, client_event_id: randomUUID() };
  // An opening takes over a membership from before, without a sale. That is why it may be removed
  // later, while one with money behind it may not.
  const { body } = await manager.post('/v1/memberships/opening', {
    ...about,
    starts_on: '2027-01-06',
    ends_on: '2027-02-05',
  });
  const remove = (id: string) =>
    manager.post(`/v1/memberships/${id}/remove`, { client_event_id: randomUUID() });
  expect((await remove(body.membership.id)).body.membership.cancelled).toBe(true);
  await sell({ lines: [line()], customer_id: aCustomer(gym.db, 'Rina') });
  const { rows } = await listed();
  // Found by its kind, because the list may hold the removed one as well.
  const sold = rows.find(({ kind }) => kind === 'purchase')!;
  expect((await remove(sold.id)).body.error).toBe('membership_sold');
});

test('whatever a cashier does to the days of a member with a manager’s PIN, an owner reads with both days and the reason', async () => {
  const { id: item_id } = aPlan(gym.db, { freeze_allowed: true, freeze_needs_pin: true });
  const customer_id = aCustomer(gym.db, 'Adi Nugroho');
  const maya = await gym.staff('manager', { display_name: 'Maya' });
  // In this mode the cashier may do it only with the approval of somebody who has the right.
  const rule = { role: 'cashier', mode: 'approval' };
  const rights = ['member.period.adjust', 'member.opening.create'];
  await gym.owner.patch('/v1/role-permissions', {
    changes: rights.map((capability) => ({ ...rule, capability })),
  });
  // Gets a new token with the manager's PIN for one capability, then acts as the cashier with that
  // token in the header. The answer is given as the message of the check, so a failure shows its
  // reason.
  const send = async (path: string, capability: string, about: object) => {
    const ask = { capability, outlet_id: gym.outlet.id, user_id: maya.user.id, pin: '1234' };
    const { token } = (await till.post('/v1/auth/manager-override', ask)).body;
    const body = { client_event_id: randomUUID(), ...about };
    const { status, body: answer } = await till.post(`/v1/memberships/${path}`, body, {
      'X-Manager-Override': `Bearer ${token}`,
    });
    expect(status, JSON.stringify(answer)).toBe(200);
    return answer.membership;
  };
  const days = { starts_on: '2027-01-01', ends_on: '2027-01-30' };
  const brought = { outlet_id: gym.outlet.id, customer_id, item_id, ...days };
  const { id } = await send('opening', 'member.opening.create', brought);
  const reason = 'Teman saya';
  await send(`${id}/change`, 'member.period.adjust', { ends_on: '2027-03-31', reason });
  // Seven days, the 6th to the 12th, move the end from 31 March to 7 April. Coming back on the
  // 6th, the first of them, leaves no frozen day, and the end is 31 March again.
  const away = { from: '2027-01-06', until: '2027-01-12' };
  await send(`${id}/freeze`, 'member.period.adjust', away);
  await send(`${id}/unfreeze`, 'member.period.adjust', { from: '2027-01-06' });
  await send(`${id}/remove`, 'member.opening.create', {});

  const { events } = (await gym.owner.get('/v1/audit-events?from=2027-01-06&to=2027-01-06')).body;
  const told = events
    .filter(({ event_type }: AuditEvent) => event_type.startsWith('membership_'))
    .map(({ event_type, payload, manager_override_name }: AuditEvent) => {
      const { member, ends_before, ends_after, reason } = payload;
      return [event_type, manager_override_name, member, ends_before, ends_after, reason];
    });
  const who = ['Maya', 'Adi Nugroho'];
  // The clock stands still, so all five events bear the same time and their order proves nothing;
  // a set leaves it out. An opening has no end before it, and a removal none after it.
  expect(new Set(told)).toEqual(
    new Set([
      ['membership_taken_over', ...who, undefined, '2027-01-30', undefined],
      ['membership_changed', ...who, '2027-01-30', '2027-03-31', reason],
      ['membership_frozen', ...who, '2027-03-31', '2027-04-07', undefined],
      ['membership_unfrozen', ...who, '2027-04-07', '2027-03-31', undefined],
      ['membership_removed', ...who, '2027-03-31', undefined, undefined],
    ]),
  );
});
