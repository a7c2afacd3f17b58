/*
 * Follows a member's points through the server: earned by sales, held back while a sale is owed,
 * spent as a payment, and returned or taken away with refunds. `aMember` sets up a shop with a
 * program, and the tests compare balances with sums worked out by hand. The later ones send queued
 * sales, which stand even where the points are missing.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { auditEvents } from '../core/audit.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { customers } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * A shop of its own for each call, with one member. One point is earned per 10,000 and worth 100,
 * and at least 10 must be spent at once. Starting points are granted by the owner, so they pass
 * through the same route as any grant.
 */
async function aMember(points = 0) {
  const shop = await server.business();
  const till = await openTill(shop);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  await shop.owner.put('/v1/loyalty-programs', {
    per_idr: 10_000,
    idr_per_point: 100,
    min_redemption_points: 10,
  });
  const grant = (points: number, person = shop.owner) =>
    person.post(`/v1/customers/${id}/points`, {
      client_event_id: randomUUID(),
      points,
      reason: 'Ulang tahun',
    });
  if (points) await grant(points);
  const buy = (payments: object[], more: object = {}) =>
    till.post(
      '/v1/sales',
      aSale(shop.outlet.id, {
        customer_id: id,
        payment: payments[0] as never,
        payments: payments as never,
        ...more,
      }),
    );
  const balance = async () => (await till.get(`/v1/customers/${id}`)).body.loyalty_points;
  const history = async () => (await till.get(`/v1/customers/${id}/points-history`)).body;
  const takeBack = (order: string, what: 'void' | 'refund', more: object = {}) =>
    shop.owner.post(`/v1/orders/${order}/${what}`, {
      client_event_id: randomUUID(),
      reason: 'Salah',
      ...more,
    });
  return { id, shop, till, grant, buy, balance, history, takeBack };
}

test('a sale earns points, and its refund takes them again', async () => {
  const { buy, balance, takeBack } = await aMember();
  const { body } = await buy([{ method: 'cash', amount: 28_000 }]);
  // 28,000 makes 2.8 points, and the part is dropped. After the refund of 10,000 the remaining
  // 18,000 makes 1, and after the void nothing is left.
  expect(body.points).toEqual({ earned: 2, pending: 0, balance: 2 });
  await takeBack(body.order_id, 'refund', { amount: 10_000, reason_code: 'other' });
  expect(await balance()).toBe(1);
  await takeBack(body.order_id, 'void');
  expect(await balance()).toBe(0);
});

test('guests of one table earn what a single payment would, however they divide it, and lose it with their money', async () => {
  const { id, shop, till, balance, takeBack } = await aMember();
  // The table is 0 or 1 at random, so one of the two bills may well start without a dish.
  const dish = fc.record({ price: fc.integer({ min: 1_000, max: 30_000 }), table: fc.nat(1) });
  await fc.assert(
    fc.asyncProperty(fc.array(dish, { minLength: 2, maxLength: 4 }), async (dishes) => {
      // All runs use the same member, so what counts is the difference from here.
      const before = await balance();
      const open = async (table: number) => {
        const at = dishes.filter((each) => each.table === table);
        const lines = at.map(({ price }) => aLine({ unit_price_minor: price }));
        const { body } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines, customer_id: id }));
        return body.order_id as string;
      };
      const [bill, other] = [await open(0), await open(1)];
      const paid: string[] = [];
      // Pays up to `count` lines of the bill, each as an order of its own split off from it. The
      // ids are kept so that all of them can be voided at the end.
      const payApart = async (count: number) => {
        const { lines } = (await till.get(`/v1/orders/${bill}`)).body;
        for (const line of lines.slice(0, count)) {
          const part = { order_item_id: line.id, units: 0 };
          const split = { parent_id: bill, client_event_id: randomUUID(), lines: [part] };
          const own = aClose([aLine({ unit_price_minor: line.unit_price })], { split });
          paid.push((await till.post(`/v1/orders/${randomUUID()}/close-and-pay`, own)).body.order_id);
        }
      };
      // Friends join them after the first has paid.
      if (dishes.filter(({ table }) => table === 0).length > 1) await payApart(1);
      await till.post(`/v1/orders/${bill}/absorb`, { client_event_id: randomUUID(), source_order_id: other });
      // The count is just an upper bound, as `slice` stops at the lines that the bill has.
      await payApart(dishes.length);
      const total = dishes.reduce((sum, { price }) => sum + price, 0);
      // Rounding must happen over the whole table. Dishes of 6,000 and 7,000 earn nothing each if
      // counted alone, but 13,000 together earns 1.
      expect((await balance()) - before).toBe(Math.floor(total / 10_000));
      for (const order of paid) expect((await takeBack(order, 'void')).status).toBe(200);
      expect(await balance()).toBe(before);
    }),
    { numRuns: 12 },
  );
});

test('what is owed earns once it is paid, by the rate of the day it was sold', async () => {
  const { id, shop, till, buy, balance, history, takeBack } = await aMember();
  const { body } = await buy([{ method: 'tab', amount: 28_000 }], { bon: { customer_id: id } });
  // The 2 points are known at the sale but wait as pending, and the balance stays 0 until the
  // money comes.
  expect(body.points).toEqual({ earned: 0, pending: 2, balance: 0 });
  expect((await history()).pending).toMatchObject([{ points: 2, bon_outstanding_minor: 28_000 }]);

  // By this rate the same 28,000 would earn 28. The 2 expected after the payment show that the
  // rate of the sale was kept.
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 1_000 });
  const [debt] = (await till.get(`/v1/customers/${id}/debts`)).body.debts;
  const paid = await till.post(`/v1/debts/${debt.id}/payments`, {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    payment: { method: 'cash', amount: 28_000 },
  });
  expect([await balance(), (await history()).pending]).toEqual([2, []]);
  // Voiding the payment opens the debt again, so its points leave the balance and are pending once
  // more.
  await takeBack(paid.body.settlement_order_id, 'void');
  expect([await balance(), (await history()).pending.length]).toEqual([0, 1]);
});

test('members who have spent more earn faster, from the sale after the one that took them there', async () => {
  const { id, shop, till, buy, balance } = await aMember();
  const path = `/v1/loyalty-programs/${(await shop.owner.get('/v1/loyalty-programs')).body.loyalty_programs[0].id}/tiers`;
  const level = (name: string, threshold_amount: number, earn_multiplier: string) => ({
    name_localized: { 'id-ID': name },
    threshold_amount,
    earn_multiplier,
  });
  const gold = (await shop.owner.post(path, level('Emas', 28_000, '2.50'))).body;
  await shop.owner.post(path, level('Perak', 0, '1.00'));
  // This starts at 0 like the level before it, and two levels of one program can't share a
  // threshold.
  expect((await shop.owner.post(path, level('Perunggu', 0, '1.00'))).body.error).toBe('loyalty_tier_taken');
  expect((await till.post(path, level('Kasir', 1, '9.00'))).status).toBe(403);

  const pays = { method: 'cash', amount: 28_000 };
  await buy([pays]);
  // The sale itself brings the member to 28,000, but it still earns at the level held before it:
  // 2.8 times 1.00, so 2.
  expect(await balance()).toBe(2);
  const record = async () =>
    (await till.get(`/v1/customers/${id}`)).body.loyaltyTier?.name_localized['id-ID'];
  expect(await record()).toBe('Emas');
  await buy([pays]);
  // Now 2.8 times 2.50 makes 7. Rounding to 2 before multiplying would give 5, so the part may be
  // dropped only at the end.
  expect(await balance()).toBe(2 + 7);

  // With that level archived the member falls back to the one from 0, and the next sale earns 2
  // again. The 9 points earned so far stay.
  await shop.owner.delete(`/v1/loyalty-tiers/${gold.id}`);
  expect(await record()).toBe('Perak');
  await buy([pays]);
  expect(await balance()).toBe(9 + 2);
});

test('points pay, earn nothing, and come back with the money', async () => {
  const { buy, balance, takeBack } = await aMember(200);
  const parts = [
    { method: 'loyalty_points', amount: 10_000 },
    { method: 'cash', amount: 18_000 },
  ];
  const { body } = await buy(parts);
  // 10,000 costs 100 points, and only the 18,000 in cash earns, which makes 1: 200 - 100 + 1.
  expect(body.points).toEqual({ earned: 1, pending: 0, balance: 101 });
  const refund = await takeBack(body.order_id, 'refund', { amount: 5_000, reason_code: 'other' });
  expect(refund.body.tenders).toMatchObject([{ kind: 'points', amount_minor: 5_000 }]);
  // The refund goes to the points first, as the tenders show: 5,000 is 50 points, and 101 becomes
  // 151. The cash is untouched, so its 1 point stays until the void, which returns the other 50
  // and takes that 1 away.
  expect(await balance()).toBe(151);
  await takeBack(body.order_id, 'void');
  expect(await balance()).toBe(200);
});

test('points whose value went back in notes don’t come back as well', async () => {
  const { id, shop, till, balance, takeBack } = await aMember(560);
  const event = () => ({ client_event_id: randomUUID() });
  const wanted = anOrder(shop.outlet.id, { customer_id: id, lines: [aLine(), aLine()] });
  const { order_id, line_ids } = (await till.post('/v1/orders', wanted)).body;
  // The whole bill of two dishes is paid ahead with all 560 points.
  const ahead = { ...event(), method: 'loyalty_points', amount: 56_000, bill_total_minor: 56_000 };
  await till.post(`/v1/orders/${order_id}/partial-pay`, ahead);
  const cancel = { ...event(), state: 'cancelled', reason: 'Habis' };
  await shop.owner.patch(`/v1/order-items/${line_ids[0]}/kitchen-state`, cancel);
  // One dish was cancelled after that, so 28,000 is too much and goes back in cash at closing.
  const change = { payment: { method: 'cash', amount: 0 }, dp_change_method: 'cash', queued: true } as const;
  await till.outbox.post(`/v1/orders/${order_id}/close-and-pay`, aClose([aLine()], change));
  await takeBack(order_id, 'refund', { amount: 28_000, reason_code: 'other' });
  // Only the second 28,000 came back as points. If the cash counted too, the member would have all
  // 560 again and the notes besides.
  expect(await balance()).toBe(280);
});

// Each case passes the checks that come before its own. 28,000 needs 280 points where there are
// 200; 900 needs 9, which the member has, but the minimum is 10.
test.each([
  { has: 200, pays: 28_000, error: 'loyalty_points_insufficient' },
  { has: 9, pays: 900, error: 'loyalty_points_below_minimum' },
  { has: 200, pays: 10_000, customer_id: null, error: 'loyalty_needs_member' },
  { has: 200, pays: 10_000, isOff: true, error: 'loyalty_program_inactive' },
])('refuses: $error', async ({ has, pays, isOff, error, ...more }) => {
  const { shop, buy, balance } = await aMember(has);
  if (isOff) {
    const { body } = await shop.owner.get('/v1/loyalty-programs');
    await shop.owner.patch(`/v1/loyalty-programs/${body.loyalty_programs[0].id}`, { is_active: false });
  }
  // Cash covers what the points don't. Where they cover everything, no payment of 0 is sent.
  const rest = { method: 'cash', amount: 28_000 - pays };
  const answer = await buy(
    [{ method: 'loyalty_points', amount: pays }, ...(rest.amount ? [rest] : [])],
    more,
  );
  expect(answer.body.error).toBe(error);
  expect(await balance()).toBe(has);
});

test('two tills without a connection spend the same points: both sales stand, and the owner learns of it', async () => {
  const { id, shop, till, balance } = await aMember(280);
  const payment = { method: 'loyalty_points', amount: 28_000 };
  // The balance is 280 and each sale costs 280. The first leaves 0, the second is taken all the
  // same and leaves -280.
  for (const _till of [1, 2]) {
    const late = aSale(shop.outlet.id, { customer_id: id, payment, queued: true });
    expect((await till.outbox.post('/v1/sales', late)).status).toBe(200);
  }
  expect(await balance()).toBe(-280);
  const missing = shop.db.list(auditEvents, { event_type: 'loyalty_points_missing' });
  // Only the second sale is recorded, with the balance as it was before its points were taken.
  expect(missing.map(({ details }) => details)).toEqual([{ amount: 28_000, points: 280, balance: 0 }]);
});

test('points that were spent without a connection cost what the member was told, and earn by the rate of then', async () => {
  const { id, shop, till, balance } = await aMember(512);
  // Not in the very millisecond of the change.
  const client_created_at = new Date(Date.now() - 1).toISOString();
  // From now on a point is worth half as much and is earned ten times as fast, but the sale below
  // carries a time before this change.
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 1_000, idr_per_point: 50 });
  const payments = [
    { method: 'loyalty_points', amount: 18_000 },
    { method: 'cash', amount: 10_000 },
  ];
  const sale = { customer_id: id, payment: payments[0]!, payments, queued: true, client_created_at };
  expect((await till.outbox.post('/v1/sales', aSale(shop.outlet.id, sale))).status).toBe(200);
  // By the old rates 18,000 costs 180 points and 10,000 in cash earns 1. The new ones would take
  // 360 and give 10.
  expect(await balance()).toBe(512 - 180 + 1);
});

test('a cashier gives nobody points', async () => {
  const { till, grant, balance } = await aMember();
  expect((await grant(50, till as never)).status).toBe(403);
  // The owner may grant points, but can't take 50 from a member who has none.
  expect((await grant(-50)).body.error).toBe('loyalty_points_insufficient');
  expect(await balance()).toBe(0);
});
