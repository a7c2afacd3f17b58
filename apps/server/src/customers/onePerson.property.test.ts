/*
 * Plays random sequences of sales, top-ups, debts and package uses for two entries of one
 * customer, at three outlets, with a merge somewhere among them. Beside the server it keeps a
 * small model of what each name should have, and compares the two under both names as it goes.
 * After the merge either name must show the sum of both.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, expect, test } from 'vitest';
import { devices } from '../core/identity.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { outlets } from '../outlet/outlets.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketFlags, paketLots } from '../packs/rows.ts';
import { aLine, aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * `where` picks one of the three outlets and `as` one of the two customer ids; both are positions
 * in the arrays below. `isLate` decides whether a request is sent with a time and key of its own.
 */
const step = fc.record({
  does: fc.constantFrom('tops up', 'pays by balance', 'buys', 'owes', 'pays a debt', 'buys ten', 'uses one'),
  where: fc.nat({ max: 2 }),
  /** By which of the two names the till knows them. */
  as: fc.nat({ max: 1 }),
  isLate: fc.boolean(),
});

/**
 * What the test itself reckons a name has. Each debt is 30,000, so the number of entries is enough
 * to know the sum.
 */
interface Owned {
  balance: number;
  points: number;
  debts: number[];
  sessions: number;
}

test('who was entered twice has all that both had, at every outlet, also by the name that a till still knows', async () => {
  const shop = await server.business({ outlet: { vertical: 'service' } });
  const { db, owner, outlet } = shop;
  const others = ['Kemang', 'Bekasi'].map((name) =>
    db.insert(outlets, { ...outlet, id: randomUUID(), name }),
  );
  const places = [outlet, ...others].map(({ id }) => id);
  const till = shop.ownerElsewhere();
  for (const outlet_id of places) {
    const device = {
      outlet_id,
      device_kind: 'cashier',
      paired_at: new Date().toISOString(),
      last_processed_seq: 0,
    } as const;
    // Sales are sent for all three outlets, so each gets its own device and an open shift.
    const { id: device_id } = db.insert(devices, device);
    const shift = { client_event_id: randomUUID(), outlet_id, device_id, cashier_user_id: owner.user.id };
    expect((await till.post('/v1/shifts', { ...shift, opening_float: 0 })).status).toBeLessThan(300);
  }
  // At one point per 10,000 a cut of 30,000 earns 3, the number that the model adds below.
  await owner.put('/v1/loyalty-programs', { per_idr: 10_000, idr_per_point: 100, min_redemption_points: 0 });
  const { training, thePackage, aUse } = aPackage(db);

  // The seed is fixed, so a failure can be repeated. All runs share one business, and two new
  // customers in each keep them apart.
  await fc.assert(
    fc.asyncProperty(
      fc.array(step, { minLength: 3, maxLength: 12 }),
      fc.nat({ max: 8 }),
      async (steps, mergesAfter) => {
        const names = [aCustomer(db), aCustomer(db)];
        const none = (): Owned => ({ balance: 0, points: 0, debts: [], sessions: 0 });
        const owned = [none(), none()];
        for (const [n, { does, where, as, isLate }] of steps.entries()) {
          // The merge comes before the step of this number: at 0 nothing precedes it, and with 3
          // steps and a 5 it never happens, which tests the two names apart.
          if (n === mergesAfter) {
            const body = { client_event_id: randomUUID(), to_customer_id: names[0] };
            expect((await owner.post(`/v1/customers/${names[1]}/merge`, body)).status).toBeLessThan(300);
            const [one, other] = owned as [Owned, Owned];
            // Both names get the very same object, not a copy each. Whatever a later step changes
            // under one name is thereby expected under the other.
            owned[0] = owned[1] = {
              balance: one.balance + other.balance,
              points: one.points + other.points,
              debts: [...one.debts, ...other.debts],
              sessions: one.sessions + other.sessions,
            };
          }
          const customer_id = names[as]!;
          const outlet_id = places[where]!;
          const has = owned[as]!;
          const send = (path: string, body: { client_event_id: string }) =>
            isLate
              ? till.send(
                  'POST',
                  path,
                  { ...body, client_created_at: new Date().toISOString() },
                  { 'Idempotency-Key': body.client_event_id },
                )
              : till.post(path, body);
          const sell = (line: ReturnType<typeof aLine>, method = 'cash') => {
            const payment = { method, amount: line.unit_price_minor } as never;
            return send(
              '/v1/sales',
              aSale(outlet_id, {
                vertical: 'service',
                customer_id,
                lines: [line],
                payment,
                payments: [payment],
              }),
            );
          };
          const cut = () => aLine({ unit_price_minor: 30_000 });
          if (does === 'tops up') {
            const payment = { method: 'cash', amount: 50_000 };
            const body = { client_event_id: randomUUID(), outlet_id, payment };
            expect((await send(`/v1/customers/${customer_id}/stored-value/topup`, body)).status).toBe(200);
            has.balance += 50_000;
          } else if (does === 'pays by balance') {
            const { status } = await sell(cut(), 'stored_value');
            // The sale must succeed exactly when the model has enough. After one top-up of 50,000
            // the first cut leaves 20,000, and a second one has to be refused.
            expect(status === 200).toBe(has.balance >= 30_000);
            if (status !== 200) continue;
            has.balance -= 30_000;
            has.points += 3;
          } else if (does === 'buys') {
            expect((await sell(cut())).status).toBe(200);
            has.points += 3;
          } else if (does === 'owes') {
            expect((await sell(cut(), 'tab')).status).toBe(200);
            // No points yet: a sale that is owed earns its 3 when the debt is paid.
            has.debts.push(30_000);
          } else if (does === 'pays a debt') {
            const { body } = await till.get(`/v1/customers/${customer_id}/debts`);
            expect(body.open_total_amount_minor).toBe(has.debts.length * 30_000);
            // With no debt there is nothing to pay. Otherwise it doesn't matter which one is taken
            // off here and which is paid below, as all have the same amount.
            if (!has.debts.pop()) continue;
            const payment = { method: 'cash', amount: 30_000 };
            const paid = await till.post(`/v1/debts/${body.debts[0].id}/payments`, {
              client_event_id: randomUUID(),
              outlet_id,
              payment,
            });
            expect(paid.status).toBe(200);
            has.points += 3;
          } else if (does === 'buys ten') {
            expect((await sell(thePackage())).status).toBe(200);
            has.points += 100;
            has.sessions += 10;
          } else {
            // The lots are read from the table, not through a request, so the test has to know
            // itself that after the merge they are listed under the first id, even when the step
            // uses the second.
            const owner = n < mergesAfter ? customer_id : names[0]!;
            const lot = db
              .list(paketLots, { customer_id: owner })
              .find(({ contents }) => contents[0]!.sessions_left > 0);
            expect(lot !== undefined).toBe(has.sessions > 0);
            if (!lot) continue;
            expect((await sell(aUse({ lot_id: lot.id, content_item_id: training }))).status).toBe(200);
            has.sessions--;
          }
          // Checked after a step under both ids, so a change that lands on the wrong name shows at
          // once, before as well as after the merge.
          for (const [at, id] of names.entries()) {
            const { balance, points, debts } = owned[at]!;
            const { body } = await till.get(`/v1/customers/${id}`);
            expect([
              body.stored_value_balance_minor ?? 0,
              body.loyalty_points,
              body.open_debt_amount_minor,
            ]).toEqual([balance, points, debts.length * 30_000]);
          }
        }
      },
    ),
    { numRuns: 25, seed: 7 },
  );
  // Nobody is suspected of using somebody else's package.
  expect(db.list(paketFlags)).toEqual([]);
});
