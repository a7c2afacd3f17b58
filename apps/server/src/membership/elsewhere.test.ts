/*
 * Checks that purchases made at one outlet reach the till of another outlet of the same business.
 * One till sells a membership and a package and enrols a customer in a course; a cashier who
 * belongs only to the second outlet then reads the three lists for that outlet.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { aCustomer, aPlan } from './gym.fixture.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('the till of another outlet knows what somebody has bought, before they have ever been there', async () => {
  const gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  // Inserted directly and never sold at, so whatever its lists show must come from the first
  // outlet.
  const depok = gym.db.insert(outlets, { name: 'Depok', vertical: 'service', utc_offset_min: 420 }).id;
  const till = await openTill(gym);
  const customer_id = aCustomer(gym.db);
  const piano = aPlan(gym.db, { billing: 'monthly_due' }, 400_000);
  const lines = [aPlan(gym.db).line(), aPackage(gym.db).thePackage()];
  await till.post('/v1/sales', aSale(gym.outlet.id, { vertical: 'service', customer_id, lines }));
  const course = { course_item_id: piano.id, customer_id, start_month: '2030-01' };
  const id = randomUUID();
  await till.post('/v1/kursus/enrolments', { ...course, id, outlet_id: gym.outlet.id });

  // Limited to the second outlet, so that the answers don't come from access to the first one.
  const there = await gym.staff('cashier', { outlet_ids: [depok] });
  const known = async (path: string) => (await there.get(path)).body;
  expect((await known(`/v1/memberships?outlet_id=${depok}`)).rows).toMatchObject([{ customer_id }]);
  expect((await known(`/v1/packages/sync?outlet=${depok}`)).lots).toMatchObject([{ customer_id }]);
  const courses = await known(`/v1/kursus/sync?outlet_id=${depok}`);
  // The enrolment belongs to the first outlet, so it has to come under elsewhere and leave
  // enrolments empty. toMatchObject compares array lengths too, so an extra row would fail.
  expect(courses).toMatchObject({ enrolments: [], elsewhere: [{ id }] });
});
