/*
 * Checks, for random kinds of booking and random changes after it, that raising the party from 4
 * to 5 leaves the rest of the booking as it was. Each run opens a business, books through the
 * till, applies the drawn events straight to the clock and the database, and then patches the
 * booking. The first answer is the measure for both the answer to the patch and the stored row.
 */
import { randomUUID } from 'node:crypto';
import type { Reservation } from '@meradin/wire/booking/reservations';
import fc from 'fast-check';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { rentalOutlets, rentalPackages } from '../rental/configRows.ts';
import { rentOut } from '../rental/hall.fixture.ts';
import { floorTables } from '../tables/tables.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { reservations } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());
afterEach(() => {
  vi.useRealTimers();
});

const KINDS = [
  'a table',
  'no table yet',
  'several tables',
  'an hour',
  'a package',
  'an hour booked elsewhere',
] as const;
const EVENTS = [
  'its hour passes',
  'places go',
  'packages go',
  'packages take longer',
  'platforms go',
] as const;

test('whatever has happened since, guests can become five, and all else that they were promised stays', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.constantFrom(...KINDS),
      fc.uniqueArray(fc.constantFrom(...EVENTS)),
      fc.boolean(),
      async (kind, events, sendsAll) => {
        // Only Date is faked, so real timers go on running while requests are awaited. 10:00
        // leaves 90 minutes until the booked 11:30.
        vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-07-15T10:00:00Z') });
        const { db, outlet, ...shop } = await server.business();
        const till = await openTill({ db, outlet, ...shop });
        const place = (code: string) =>
          db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id;
        const [one, other, unit] = [place('1'), place('2'), place('M1')];
        const { twoHours } = rentOut(db, outlet.id, [unit]);
        const allow = (booking_ayo: boolean) =>
          db.update(rentalOutlets, outlet.id, { settings: { booking_ayo } });
        // refusePlatform lets a platform booking through only while booking_ayo is true, so this
        // has to come before the booking.
        allow(true);
        const what = {
          'a table': { table_id: one },
          'no table yet': { table_id: null },
          'several tables': { table_id: one, more_table_ids: [other] },
          'an hour': { table_id: unit, hold_minutes: 60 },
          'a package': { table_id: unit, rental_package_id: twoHours.id },
          'an hour booked elsewhere': {
            table_id: unit,
            hold_minutes: 60,
            booking_platform: 'ayo',
            booking_platform_ref: 'AB12',
          },
        }[kind];
        const form = {
          contact_name: 'Rina',
          party_size: 4,
          reserved_for: '2026-07-15T11:30:00.000Z',
          ...what,
        };
        const event = () => ({ client_event_id: randomUUID() });
        const sent = { ...form, ...event(), outlet_id: outlet.id };
        const before: Reservation = (await till.post('/v1/reservations', sent)).body;
        vi.setSystemTime(Date.now() + 1_000);
        for (const happens of events) {
          // 12:09 is 39 minutes past the booked start. Events come in random order, and
          // archived_at is read after this step, so it follows the moved clock.
          if (happens === 'its hour passes') vi.setSystemTime(new Date('2026-07-15T12:09:00Z'));
          const archived_at = new Date().toISOString();
          if (happens === 'places go')
            for (const id of [one, other, unit]) db.update(floorTables, id, { archived_at });
          if (happens === 'packages go') db.update(rentalPackages, twoHours.id, { archived_at });
          // The booking was made for 120 minutes. packageOn prefers the booked duration_minutes to
          // the 180 that the package has now.
          if (happens === 'packages take longer')
            db.update(rentalPackages, twoHours.id, { duration_min: 180 });
          if (happens === 'platforms go') allow(false);
        }
        // party_size stands last to win over the 4 in the form. Without sendsAll, spreading false
        // adds nothing, and only the event id and the size are sent.
        const change = { ...(sendsAll && form), ...event(), party_size: 5 };
        const { status, body } = await till.patch(`/v1/reservations/${before.id}`, change);
        expect([status, body]).toEqual([200, { ...before, party_size: 5 }]);
        const { rental_package: _shown, ...stored } = before;
        expect(db.get(reservations, before.id)).toMatchObject({ ...stored, party_size: 5 });
      },
    ),
    { numRuns: 40 },
  );
}, 60_000);
