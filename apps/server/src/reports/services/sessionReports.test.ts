/*
 * Checks the package, member and class reports and the shift's x-report by selling through the
 * server's routes and reading the sums back. The server is shared, but each test gets a new
 * business with an open till, an owner and a customer, kept in the variables below. Only Date is
 * faked and `later` moves it forward, so whether a call stands before or after `later` decides the
 * day its money lands on.
 */
import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { NewSale } from '@meradin/wire/bills/sales';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../../bills/rows.ts';
import { addItem, itemVariants } from '../../catalog/itemRows.ts';
import { aCustomer, aPlan } from '../../membership/gym.fixture.ts';
import { aLine, aSale, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../../testing/startTestServer.ts';

let server: TestServer;
let gym: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
/**
 * Replaced by a new owner after each jump of a day or more; `report` and `shift` read the variable
 * when called, so they follow.
 */
let owner: Awaited<ReturnType<TestBusiness['staff']>>;
let rina: string;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  // A Wednesday, 06.00 in Jakarta, which is still Tuesday in UTC.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T23:00:00Z') });
  // 420 minutes ahead of UTC turns 23:00Z on the 5th into 06:00 on the 6th, the day `report` asks
  // for by default.
  gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  till = await openTill(gym);
  owner = await gym.staff('owner');
  rina = aCustomer(gym.db);
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Writes the item and a variant at the same price straight to the database. Taxes and service
 * charge are off, so expected sums are plain prices. `more` is spread last and wins, and `as
 * never` silences the type checker about wrong fields.
 */
function anItem(name: string, unit_price_minor: number, more: { kind: string; paket?: object }): string {
  const untaxed = { apply_ppn: false, apply_pb1: false, apply_service_charge: false, is_sellable: true };
  const item = { name_localized: { 'id-ID': name }, unit_price_minor, ...untaxed, ...more };
  const { id } = addItem(gym.db, item as never);
  gym.db.insert(itemVariants, { item_id: id, unit_price_minor });
  return id;
}
const of = (item_id: string, unit_price_minor: number, more: Partial<BillLine> = {}) =>
  aLine({ item_id, is_open_item: false, open_name: undefined, unit_price_minor, ...more });
const sale = (lines: BillLine[], more: Partial<NewSale> = {}) =>
  aSale(gym.outlet.id, { vertical: 'service', customer_id: rina, lines, ...more });
/**
 * A refused sale fails here, with the answer in the message, and not later as a wrong sum.
 */
async function sell(lines: BillLine[], more: Partial<NewSale> = {}) {
  const { status, body } = await till.post('/v1/sales', sale(lines, more));
  expect(status, JSON.stringify(body)).toBeLessThan(300);
  return body.order_id as string;
}
const report = async (name: string, from = '2027-01-06', to = from) =>
  (await owner.get(`/v1/reports/${name}?from=${from}&to=${to}`)).body;
const shift = async () => (await owner.get(`/v1/shifts/${till.shiftId}/x-report`)).body;
const later = (hours: number) => vi.setSystemTime(Date.now() + hours * 3_600_000);

/**
 * Ten sessions worth 1,250,000 one by one are sold for 1,000,000, so each use earns 100,000. A
 * refund keeps 1,000 basis points, 10%, of what remains. `use` builds a line at price 0, as the
 * package has paid for it, and `by` says which package it draws on: `package_line_ref` for one
 * bought in the same sale, `lot_id` for one already owned.
 */
function tenSessions() {
  const training = anItem('PT', 125_000, { kind: 'service' });
  const contents = [{ item_id: training, sessions: 10, normal_price_minor: 125_000 }];
  const rules = {
    use_scope: 'any_outlet',
    transfer: 'none',
    refund: 'remaining_minus_fee',
    refund_fee_bp: 1_000,
  };
  const ten = anItem('10 PT', 1_000_000, { kind: 'paket', paket: { contents, valid_months: 1, rules } });
  const use = (by: object) =>
    of(training, 0, {
      paket_use: {
        content_item_id: training,
        client_event_id: randomUUID(),
        used_at: new Date().toISOString(),
        ...by,
      },
    });
  return { use, line: of(ten, 1_000_000, { local_id: 'ten' }) };
}
const lotOfRina = async () => (await till.get(`/v1/customers/${rina}/packages`)).body.lots[0].lot_id;

test('a package earns what is used of it, and the fee when the rest is given back', async () => {
  const { line, use } = tenSessions();
  // There is no lot to name before this sale is stored, so the first use points at the package
  // line's `local_id`, 'ten'.
  await sell([line, use({ package_line_ref: 'ten' })]);
  const lot = await lotOfRina();
  for (const _ of [2, 3, 4]) await sell([use({ lot_id: lot })]);
  later(1);
  const refund = { client_event_id: randomUUID(), reason: 'Pindah kota' };
  expect((await owner.post(`/v1/packages/${lot}/refund`, refund)).status).toBe(200);
  later(1);
  // Four uses earn 4 × 100,000 = 400,000. Of the 600,000 left, the fee of 60,000 is earned as
  // breakage and 540,000 goes back; together they make up the price.
  const sums = {
    sold_count: 1,
    sold_net: 1_000_000,
    refunded_net: 540_000,
    recognised_use: 400_000,
    recognised_breakage: 60_000,
  };
  expect((await shift()).paket_summary).toEqual(sums);
  const { packages } = await report('paket-sesi');
  expect(packages).toMatchObject([{ ...sums, name: '10 PT', used_sessions: 4 }]);
  // The sale was made at 23:00Z on the 5th, so a report cut by UTC days would show it here.
  expect((await report('paket-sesi', '2027-01-05')).packages).toEqual([]);
});

test('what is left of a package is earned on the day it ends, and a sale that was taken back has never been', async () => {
  const { line } = tenSessions();
  await sell([line]);
  const mistake = { client_event_id: randomUUID(), reason: 'Salah' };
  expect((await owner.post(`/v1/orders/${await sell([line])}/void`, mistake)).status).toBeLessThan(300);
  later(1);
  expect((await report('paket-sesi')).packages).toMatchObject([{ sold_count: 1, refunded_net: 0 }]);
  // It is now 15 February, past the end of a one-month package bought on 6 January. With no
  // session used, the whole 1,000,000 is earned on 6 February, and the day after shows nothing.
  later(24 * 40);
  owner = await gym.staff('owner');
  const { packages } = await report('paket-sesi', '2027-02-06');
  expect(packages).toMatchObject([{ sold_count: 0, recognised_use: 0, recognised_breakage: 1_000_000 }]);
  expect((await report('paket-sesi', '2027-02-07')).packages).toEqual([]);
});

test('a package that was taken back the next day was sold on the first, and given back on the second', async () => {
  const { line } = tenSessions();
  const order = await sell([line]);
  later(24);
  owner = await gym.staff('owner');
  const mistake = { client_event_id: randomUUID(), reason: 'Salah' };
  expect((await owner.post(`/v1/orders/${order}/void`, mistake)).status).toBeLessThan(300);
  later(1);
  // Sold and refunded stay apart: the later void leaves the first day's 1,000,000 alone, and a
  // window over both days shows both amounts instead of a net 0.
  const sums = async (from: string, to: string) => {
    const [row] = (await report('paket-sesi', from, to)).packages;
    return [row.sold_net, row.refunded_net];
  };
  expect(await sums('2027-01-06', '2027-01-06')).toEqual([1_000_000, 0]);
  expect(await sums('2027-01-07', '2027-01-07')).toEqual([0, 1_000_000]);
  expect(await sums('2027-01-06', '2027-01-07')).toEqual([1_000_000, 1_000_000]);
});

test('a flagged use is reviewed once, by whoever may adjust packages', async () => {
  const { line, use } = tenSessions();
  await sell([line]);
  const lot_id = await lotOfRina();
  const ani = aCustomer(gym.db, 'Ani');
  // Ani's sale draws on Rina's lot. The answer is not checked here; the flag read below shows that
  // the queued sale was taken.
  await till.outbox.post('/v1/sales', sale([use({ lot_id })], { customer_id: ani, queued: true }));
  later(1);
  const flags = async () => (await report('paket-sesi/flags')).flags;
  const [flag] = await flags();
  expect(flag).toMatchObject({
    flag: 'paket_use_other_customer',
    package_name: '10 PT',
    customer_name: 'Ani',
    reviewed_at: null,
  });
  // Each review carries a new event id, so the owner's second one is no replay of the first. The
  // hour between them would show if it overwrote `reviewed_at`.
  const review = (who: { post: typeof owner.post }) =>
    who.post(`/v1/reports/paket-sesi/flags/${flag.id}/reviewed`, { client_event_id: randomUUID() });
  expect((await review(till)).status).toBe(403);
  expect((await flags())[0].reviewed_at).toBe(null);
  await review(owner);
  const [{ reviewed_at }] = await flags();
  expect(reviewed_at).toBeTruthy();
  later(1);
  await review(owner);
  expect((await flags())[0].reviewed_at).toBe(reviewed_at);
});

test('members: who is new, who renews, and who comes for a day', async () => {
  const month = aPlan(gym.db);
  const day = aPlan(gym.db, { day_pass: true, duration_unit: 'days' }, 35_000);
  await sell([month.line()]);
  later(1);
  // The same customer buying the plan again makes this a renewal. The day pass after it is sold
  // without a customer, which overrides Rina.
  await sell([month.line()]);
  await sell([day.line()], { customer_id: undefined });
  later(1);
  const summary = (await shift()).member_summary;
  expect(summary).toEqual({
    new: { count: 1, amount_minor: 300_000 },
    renewal: { count: 1, amount_minor: 300_000 },
    day_pass: { count: 1, amount_minor: 35_000 },
    checkins: 0,
    visitors: 0,
  });
  const { sales } = await report('members');
  expect(sales.map(({ kind, count }: { kind: string; count: number }) => [kind, count])).toEqual(
    expect.arrayContaining([
      ['new', 1],
      ['renewal', 1],
      ['day_pass', 1],
    ]),
  );
});

test('a membership whose money went back was sold to nobody', async () => {
  const { line } = aPlan(gym.db);
  await sell([line()]);
  const order_id = await sell([line({ quantity: 2 })]);
  const [item] = gym.db.list(orderItems, { order_id });
  const lines = [{ order_item_id: item!.id, quantity: '1' }];
  const refund = () =>
    owner.post(`/v1/orders/${order_id}/refund`, { client_event_id: randomUUID(), reason: 'Salah', lines });
  const sold = async () => {
    later(1);
    const { sales } = await report('members');
    return sales.reduce((sum: number, each: { amount_minor: number }) => sum + each.amount_minor, 0);
  };
  // One membership and an order of two make 900,000. Each refund takes back one of the two,
  // leaving 600,000 and then 300,000.
  await refund();
  expect(await sold()).toBe(600_000);
  await refund();
  expect(await sold()).toBe(300_000);
});

const changedMind = () => ({ client_event_id: randomUUID(), reason: 'Pindah kota' });
/** Of three sales one is taken back at once and one the next day, when somebody also gives back a part of the third. */
async function giveBack({ refunded, voided, undone }: Record<'refunded' | 'voided' | 'undone', string>) {
  // Has to come before the clock moves: a void on the day of sale takes the sale out of that day,
  // while a later one is a minus on its own day.
  await owner.post(`/v1/orders/${undone}/void`, changedMind());
  later(24);
  owner = await gym.staff('owner');
  // Takes the first line of the order, so callers put the plan first.
  const [item] = gym.db.list(orderItems, { order_id: refunded });
  const back = { ...changedMind(), lines: [{ order_item_id: item!.id, quantity: '1' }] };
  expect((await owner.post(`/v1/orders/${refunded}/refund`, back)).status).toBeLessThan(300);
  expect((await owner.post(`/v1/orders/${voided}/void`, changedMind())).status).toBeLessThan(300);
}

test('what is given back or taken back on a later day goes off that day', async () => {
  const { line } = aPlan(gym.db);
  const yoga = anItem('Yoga', 75_000, { kind: 'service' });
  // The yoga line must not reach the members' sums, which stay multiples of 300,000.
  const [refunded, voided, undone] = [
    await sell([line({ quantity: 2 }), of(yoga, 75_000)]),
    await sell([line()]),
    await sell([line()]),
  ];
  await giveBack({ refunded, voided, undone });
  later(24);
  owner = await gym.staff('owner');
  expect((await owner.post(`/v1/orders/${refunded}/void`, changedMind())).status).toBeLessThan(300);
  later(1);
  const sums = async (from: string, to = from) => {
    const { sales } = await report('members', from, to);
    const sum = (of: 'count' | 'amount_minor') =>
      sales.reduce((all: number, each: Record<typeof of, number>) => all + each[of], 0);
    return [sum('count'), sum('amount_minor')];
  };
  // Day one keeps 2 + 1 memberships. Day two loses one by refund and one by void. On day three the
  // void takes back only the one not yet refunded, so the whole window ends at zero.
  expect(await sums('2027-01-06')).toEqual([3, 900_000]);
  expect(await sums('2027-01-07')).toEqual([-2, -600_000]);
  expect(await sums('2027-01-08')).toEqual([-1, -300_000]);
  expect(await sums('2027-01-06', '2027-01-08')).toEqual([0, 0]);
});

test('months of a course that are given back or taken back later go off that day, and stay where they were paid', async () => {
  const three = aPlan(gym.db, { billing: 'monthly_due', spp_months: 3 }, 900_000);
  const about = { outlet_id: gym.outlet.id, course_item_id: three.id, customer_id: rina };
  // The enrolment is posted first because the sale line refers to its id. One unit of the line
  // pays three months, so quantity 2 covers six.
  const pays = async (participant_name: string, quantity = 1) => {
    const enrolment_id = randomUUID();
    const child = { ...about, id: enrolment_id, participant_name, start_month: '2027-01' };
    expect((await till.post('/v1/kursus/enrolments', child)).status).toBeLessThan(300);
    const kursus = { line: 'spp', enrolment_id, billing_month: '2027-01' } as const;
    return sell([three.line({ quantity, kursus })]);
  };
  const [refunded, voided, undone] = [await pays('Alya', 2), await pays('Bima'), await pays('Citra')];
  await giveBack({ refunded, voided, undone });
  later(1);
  const sums = async (from: string, to = from) => {
    const { months, amount_minor } = (await report('members', from, to)).spp;
    return [months, amount_minor];
  };
  // The first day has 6 + 3 months at 300,000 each. The next day one of Alya's two units is
  // refunded and Bima's order voided, 3 + 3 months, which leaves three.
  expect(await sums('2027-01-06')).toEqual([9, 2_700_000]);
  expect(await sums('2027-01-07')).toEqual([-6, -1_800_000]);
  expect(await sums('2027-01-06', '2027-01-07')).toEqual([3, 900_000]);
});

test('classes count once they have begun, with what drop-ins have paid', async () => {
  const yoga = anItem('Yoga', 75_000, { kind: 'service' });
  await owner.post('/v1/class-templates', {
    outlet_id: gym.outlet.id,
    name: 'Yoga Pagi',
    class_item_id: yoga,
    instructor_staff_id: null,
    weekdays: [3],
    start_min: 420,
    duration_min: 60,
    capacity: 4,
    room_label: '',
    promotes: true,
    late_cancel_min: 120,
    no_show_paket: 'use',
    late_cancel_paket: 'keep',
    trial_allowed: true,
  });
  const day = `outlet_id=${gym.outlet.id}&from=2027-01-06&to=2027-01-06`;
  // The template's weekday 3 matches Wednesday the 6th, and its start, 420 minutes after midnight,
  // is 07:00, an hour ahead of the clock.
  const [held] = (await owner.get(`/v1/class-sessions?${day}`)).body.sessions;
  const once = () => ({ at: new Date().toISOString(), client_event_id: randomUUID() });
  const places = [rina, aCustomer(gym.db, 'Ani'), aCustomer(gym.db, 'Budi')].map((customer_id) => ({
    id: randomUUID(),
    customer_id,
    access: 'drop_in',
    ...once(),
  }));
  for (const place of places) await owner.post(`/v1/class-sessions/${held.id}/enrolments`, place);
  // One of the three drop-ins pays, hence 75,000 in the totals. Paid or not, the class has not
  // begun and counts for nothing yet.
  await sell([of(yoga, 75_000, { class_session_id: held.id, class_enrolment_id: places[0]!.id })]);
  expect((await report('kelas')).totals.sessions).toBe(0);

  later(3);
  // Marks go by position in `places`: the first two came, the third did not.
  for (const [at, mark] of ['attended', 'attended', 'no_show'].entries())
    await owner.post(`/v1/class-sessions/${held.id}/attendance`, {
      enrolment_id: places[at]!.id,
      mark,
      ...once(),
    });
  const { totals, by_template } = await report('kelas');
  // Two people in one session is 2.00, written as 200. The fill rate sets those who came against
  // capacity, 2 / 4 = 5,000 basis points, and not the three enrolled. No-shows are 1 of 3, or
  // 3,333.
  expect(totals).toMatchObject({
    sessions: 1,
    attended: 2,
    no_show: 1,
    avg_attended_x100: 200,
    fill_rate_bp: 5_000,
    no_show_rate_bp: 3_333,
    drop_in_minor: 75_000,
  });
  expect(by_template).toEqual([{ ...totals, name: 'Yoga Pagi' }]);
  expect((await shift()).kelas_summary).toEqual({
    sessions: 1,
    attended: 2,
    no_show: 1,
    paket_uses: 0,
    drop_in: { count: 1, amount_minor: 75_000 },
  });
});
