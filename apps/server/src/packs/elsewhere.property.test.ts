/*
 * Sells a package at one outlet and tries to use it at another, over generated time zones, ends of
 * day, moments and scopes of use. Each run adds two outlets, each with a till and a shift, and a
 * customer of its own, then holds the sync answer and the status of the sale against a date worked
 * out here. The runs share one business and one package item, so what they change there is set
 * again each time.
 */
import { randomUUID } from 'node:crypto';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { items } from '../catalog/itemRows.ts';
import { devices } from '../core/identity.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { outlets } from '../outlet/outlets.ts';
import { aSale } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { aPackage } from './packages.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const HOUR_MS = 3_600_000;
/** Hours east of Greenwich, and how long after midnight the day ends. */
const clock = fc.record({ east: fc.constantFrom(7, 8, 9), late: fc.constantFrom(0, 2, 4) });
type Clock = typeof clock extends fc.Arbitrary<infer Of> ? Of : never;
/**
 * Shifts the moment to local time, takes off the hours by which the day ends late, and cuts the
 * date from the UTC text. At 17:00 UTC on 12 April, seven hours east, it is midnight: with late 0
 * that is the 13th, with late 2 still the 12th.
 */
const dateBy = ({ east, late }: Clock, at: number) =>
  new Date(at + (east - late) * HOUR_MS).toISOString().slice(0, 10);

test('a package is good until the date on its receipt, by the clock of whoever takes it, where it was sold for', async () => {
  const gym = await server.business({ outlet: { vertical: 'service' } });
  const { ten, training, thePackage, aUse } = aPackage(gym.db);
  const { paket } = gym.db.get(items, ten);
  await fc.assert(
    fc.asyncProperty(
      ...[clock, clock, fc.boolean(), fc.integer({ min: -30, max: 30 })],
      async (seller, user, isOnlyThere, hours) => {
        // Only Date is faked, so real timers keep running for the server and its requests. The
        // clock is put back in each run because the one before left it in April.
        vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-12T05:00:00Z') });
        const [sold, used] = await Promise.all(
          [seller, user].map(async ({ east, late }) => {
            const place = { name: 'Studio', vertical: 'service', utc_offset_min: east * 60 } as const;
            const { id } = gym.db.insert(outlets, { ...place, day_end_cutoff_time: `0${late}:00` });
            const till = {
              outlet_id: id,
              device_kind: 'cashier',
              paired_at: new Date().toISOString(),
            } as const;
            const { id: device_id } = gym.db.insert(devices, { ...till, last_processed_seq: 0 });
            const cashier_user_id = gym.owner.user.id;
            const shift = { client_event_id: randomUUID(), outlet_id: id, device_id, cashier_user_id };
            await gym.ownerElsewhere().post('/v1/shifts', { ...shift, opening_float: 0 });
            return id;
          }),
        );
        const use_scope = isOnlyThere ? 'selling_outlet' : 'any_outlet';
        gym.db.update(items, ten, { paket: { ...paket!, rules: { ...paket!.rules, use_scope } } });
        const customer_id = aCustomer(gym.db);
        // Whoever may extend a package may also take it after its end.
        const sell = async (outlet: string, line: ReturnType<typeof thePackage>) =>
          (await gym.staff('cashier', { outlet_ids: [outlet] })).post(
            '/v1/sales',
            aSale(outlet, { vertical: 'service', customer_id, lines: [line] }),
          );
        expect(await sell(sold!, thePackage())).toMatchObject({ status: 200 });

        // Across the generated clocks, 12 April ends between 15:00 and 21:00 UTC. Thirty hours to
        // either side of 17:00 therefore reach well before and after each of those ends.
        const at = Date.parse('2027-04-12T17:00:00Z') + hours * HOUR_MS;
        vi.setSystemTime(at);
        const { body } = await gym.ownerElsewhere().get(`/v1/packages/sync?outlet=${used}`);
        const lot = body.lots.find((each: { customer_id: string }) => each.customer_id === customer_id);
        // Dates in this form compare correctly as text. The clock is that of the outlet using the
        // package; the seller's plays no part.
        const isGood = dateBy(user, at) <= '2027-04-12' && !isOnlyThere;
        if (isGood) expect(lot.last_day).toBe('2027-04-12');
        // A lot that is not good may be absent from the sync, and then there is nothing to use. A
        // good one cannot slip out here, since reading last_day of undefined has already failed
        // the run.
        if (!lot) return;
        const { status } = await sell(used!, aUse({ lot_id: lot.lot_id, content_item_id: training }));
        expect(status < 300).toBe(isGood);
      },
    ),
    { numRuns: 40, seed: 104 },
  );
});
