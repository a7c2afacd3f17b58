/*
 * Runs the customer, points and stored value reports against a started test server and checks the
 * scoring helpers of loyalty.ts directly. aShop gives a test a business of its own with an open
 * till, so exact totals hold only what that test put there. Sales go through the HTTP API and are
 * then moved to another day in the database, while point moves and some stored value moves are
 * inserted straight into their tables. Dates hang on the current day and month, so the expected
 * rows are built from the same values instead of fixed dates.
 */
import { randomUUID } from 'node:crypto';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, expect, test } from 'vitest';
import { orders, refunds } from '../../bills/rows.ts';
import { pointMoves } from '../../customers/pointMoves.ts';
import { customers } from '../../customers/rows.ts';
import { storedValueMoves } from '../../customers/storedValueRows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { aSale, openTill } from '../../testing/bills.ts';
import { startTestServer } from '../../testing/startTestServer.ts';
import { latelyOf, scoresOf, segmentOf } from './loyalty.ts';

const server = await startTestServer();
afterAll(() => server.close());

const today = businessToday(Date.now(), outletClock({}));
const month = today.slice(0, 7);

/**
 * Returns small helpers bound to one business: read asks as the owner and gives the body, member
 * inserts a customer row and gives its id.
 */
async function aShop() {
  const shop = await server.business();
  const till = await openTill(shop);
  return {
    shop,
    till,
    read: async (path: string) => (await shop.owner.get(path)).body,
    member: (name: string) =>
      shop.db.insert(customers, { name, tier: 'reguler', loyalty_points: 0, notes: '' }).id,
    // The API closes a sale at the present moment, so closed_at is rewritten afterwards to put it
    // on the wanted day. Without a customer_id the order stays anonymous.
    async sell(customer_id: string | undefined, day = today) {
      const about = customer_id ? { customer_id } : {};
      const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id, about))).body;
      shop.db.update(orders, order_id, { closed_at: `${day}T05:00:00.000Z` });
    },
  };
}

test('whoever came first in a month is followed through the later ones', async () => {
  const { member, sell, read } = await aShop();
  const [ani, budi] = [member('Ani'), member('Budi')];
  // One day before the first of this month is the last day of the month before, also across a new
  // year.
  const last = addDays(`${month}-01`, -1);
  await sell(ani, last);
  await sell(ani, last);
  await sell(budi, last);
  await sell(ani);
  await sell(member('Citra'));
  await sell(undefined);
  // Ani and Budi both start last month and only Ani returns, hence 2 and then 1; her two sales of
  // last month count as one visitor. The sale without a customer is the sixth order but not an
  // identified one.
  expect(await read('/v1/reports/customer-cohorts?months=6')).toEqual({
    rows: [
      { cohort_month: last.slice(0, 7), size: 2, active: [2, 1] },
      { cohort_month: month, size: 1, active: [1] },
    ],
    identified_orders: 5,
    total_orders: 6,
  });
  const { customers: found } = await read('/v1/reports/rfm');
  expect(found[0]).toMatchObject({ name: 'Ani', orders: 3, r: 5, f: 5, m: 5, segment: 'champions' });
});

test('who bought once is new where most have, and what was given back wasn’t spent', async () => {
  const { shop, member, sell, read } = await aShop();
  const [ani, budi] = [member('Ani'), member('Budi')];
  await sell(ani);
  await sell(ani);
  await sell(budi);
  // The rows keep the order of the answer, so these checks also cover the sorting by what was
  // spent.
  const segments = async () =>
    (await read('/v1/reports/rfm')).customers.map((row: Record<string, unknown>) => [
      row['name'],
      row['segment'],
      row['spent_minor'],
    ]);
  // By fifths alone Budi would score 5 - floor(5 × 1 / 2) = 3 for frequency and be a
  // potential_loyalist; a single order is held at 1, which makes him new.
  expect(await segments()).toEqual([
    ['Ani', 'champions', 56_000],
    ['Budi', 'new', 28_000],
  ]);
  // Giving back both orders whole brings Ani's 56,000 to 0 and puts her behind Budi, yet her two
  // visits still count, so she keeps her segment.
  for (const { id } of shop.db.list(orders, { customer_id: ani }))
    shop.db.insert(refunds, { order_id: id, amount: 28_000, lines: [] } as never);
  expect(await segments()).toEqual([
    ['Budi', 'new', 28_000],
    ['Ani', 'champions', 0],
  ]);
});

// In the last case 10 stands at place 1 of 2 and gets 5 - floor(5 / 2) = 3. Three equal values
// share place 0 and so the score of 5.
test.each([
  [
    [1, 2, 3, 4, 5],
    [1, 2, 3, 4, 5],
  ],
  [
    [7, 7, 7],
    [5, 5, 5],
  ],
  [
    [20, 10],
    [5, 3],
  ],
])('%j score %j', (values, scores) => {
  expect(scoresOf(values)).toEqual(scores);
});

// The limits are exclusive: 14 days before 2026-12-24 is 2026-12-10, which already scores 4, while
// the day after it still scores 5. In the same way 120 days before is 2026-08-26, which falls to
// 1.
test.each([
  ['2026-12-24', 5],
  ['2026-12-11', 5],
  ['2026-12-10', 4],
  ['2026-10-26', 3],
  ['2026-08-27', 2],
  ['2026-08-26', 1],
])('whoever came last on %s scores %i', (lastOn, score) => {
  expect(latelyOf(lastOn, '2026-12-24')).toBe(score);
});

test.each([
  [5, 4, 'champions'],
  [5, 1, 'new'],
  [3, 2, 'needs_attention'],
  [1, 5, 'at_risk'],
  [1, 1, 'lost'],
])('lately %i and often %i is %s', (r, f, segment) => {
  expect(segmentOf(r, f)).toBe(segment);
});

test('points of a month lead from what there was to what is left', async () => {
  const { shop, member, read } = await aShop();
  const customer_id = member('Ani');
  const move = (kind: 'earned' | 'redeemed' | 'granted', points: number, day = today) =>
    shop.db.insert(pointMoves, {
      customer_id,
      kind,
      points,
      actor_user_id: shop.owner.user.id,
      created_at: `${day}T05:00:00.000Z`,
    });
  move('earned', 100, addDays(`${month}-01`, -1));
  move('earned', 50);
  move('redeemed', -30);
  move('granted', -5);
  // Of the 100 points before the month, 100 + 50 - 30 - 5 leaves 115. Redeemed points are stored
  // negative and told as a positive number, whereas an adjustment keeps its sign.
  const sums = { opening: 100, earned: 50, redeemed: 30, adjusted: -5, closing: 115 };
  expect(await read(`/v1/loyalty/points-month?month=${month}`)).toMatchObject(sums);
});

test('balances of members are what the books say of them', async () => {
  const { shop, till, member, read } = await aShop();
  const customer_id = member('Ani');
  const topUp = {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    payment: { method: 'cash', amount: 100_000 },
  };
  await till.post(`/v1/customers/${customer_id}/stored-value/topup`, topUp);
  const payment = { method: 'stored_value', amount: 28_000 };
  // Paying 28,000 out of the 100,000 topped up leaves 72,000, the figure that the month, the
  // summary, the movements and the balances below must agree on.
  await till.post('/v1/sales', aSale(shop.outlet.id, { customer_id, payment }));
  expect(await read(`/v1/stored-value/month?month=${month}`)).toMatchObject({
    opening_face: 0,
    spent: 28_000,
    closing_face: 72_000,
    ledger_22002: 72_000,
    ledger_gap: 0,
    topups_by_method: [{ method: 'cash', paid: 100_000, bonus: 0 }],
  });
  expect(await read('/v1/stored-value/summary')).toMatchObject({ face_total: 72_000, members_with_saldo: 1 });
  const window = `from=${today}&to=${today}`;
  const moved = { topup_paid: 100_000, spend_face: 28_000, net_face_delta: 72_000 };
  expect((await read(`/v1/stored-value/movements?${window}`)).rows).toMatchObject([{ key: today, ...moved }]);
  expect((await read(`/v1/stored-value/movements?${window}&group=shift`)).rows).toMatchObject([
    { shift_id: till.shiftId, ...moved },
  ]);
  expect((await read('/v1/stored-value/balances')).rows).toMatchObject([
    { customer_name: 'Ani', face: 72_000, last_outlet_id: shop.outlet.id },
  ]);
});

test('what moves after midnight belongs to the month of its own outlet, as in the books', async () => {
  const { shop, member, read } = await aShop();
  // Only the id and the end of the day differ from the first outlet, so a move at one in the
  // morning still falls on the day before here.
  const late = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), day_end_cutoff_time: '04:00' });
  // One in the morning of the first.
  const created_at = new Date(Date.parse(`${month}-01T01:00:00.000Z`) - 7 * 3_600_000).toISOString();
  shop.db.insert(storedValueMoves, {
    customer_id: member('Ani'),
    kind: 'adjust',
    amount_minor: 50_000,
    paid_minor: 50_000,
    outlet_id: late.id,
    actor_user_id: shop.owner.user.id,
    created_at,
  } as never);
  const sums = { closing_face: 50_000, ledger_22002: 50_000, ledger_gap: 0 };
  const before = addDays(`${month}-01`, -1).slice(0, 7);
  // The move counts as adjusted in the earlier month and is only carried over as opening in the
  // later one. The gap of 0 in both shows that the ledger draws the line between months at the
  // same hour.
  expect(await read(`/v1/stored-value/month?month=${before}`)).toMatchObject({ adjusted: 50_000, ...sums });
  expect(await read(`/v1/stored-value/month?month=${month}`)).toMatchObject({
    opening_face: 50_000,
    ...sums,
  });
});
