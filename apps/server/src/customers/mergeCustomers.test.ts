/*
 * Runs merges through the server and then reads both the tables and the customer search. The first
 * test sells to two entries of one person, merges them twice and checks that sales, package,
 * memberships, points and phone numbers end up with the one that stays. The second checks which
 * tier survives.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { aCustomer, aPlan } from '../membership/gym.fixture.ts';
import { memberships } from '../membership/rows.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketLots } from '../packs/rows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { customers } from './rows.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('who was entered twice is one person, with all that both had', async () => {
  const gym = await server.business({ outlet: { vertical: 'service', utc_offset_min: 420 } });
  const till = await openTill(gym);
  const [lala, twice] = [
    aCustomer(gym.db, 'Lala', '+6281200001'),
    aCustomer(gym.db, 'Lala Putri', '+6281200002'),
  ];
  const plan = aPlan(gym.db);
  const sell = (customer_id: string, lines: ReturnType<typeof plan.line>[]) =>
    till.post('/v1/sales', aSale(gym.outlet.id, { vertical: 'service', customer_id, lines }));
  await sell(lala, [plan.line()]);
  await sell(twice, [plan.line(), aPackage(gym.db).thePackage()]);
  // Written straight onto the row, with no point move behind it, so the 40 expected below can come
  // only from the merge adding up both balances.
  gym.db.update(customers, twice, { loyalty_points: 40 });
  const merge = () =>
    gym.owner.post(`/v1/customers/${twice}/merge`, { client_event_id: randomUUID(), to_customer_id: lala });
  expect((await merge()).status).toBeLessThan(300);
  // This has a fresh event id, so it isn't a mere repeat of the first request. The merge has to
  // notice that both names are one already and change nothing: the points stay 40, not 80.
  expect((await merge()).status).toBeLessThan(300);
  expect(gym.db.list(orders, { customer_id: lala })).toHaveLength(2);
  expect(gym.db.list(paketLots, { customer_id: lala })).toHaveLength(1);
  expect(gym.db.list(memberships, { customer_id: lala })).toHaveLength(2);
  expect(gym.db.get(customers, lala)).toMatchObject({ loyalty_points: 40, phone: '+6281200001' });
  const found = async (q: string) =>
    (await till.get(`/v1/customers?q=${q}`)).body.customers.map(({ name }: { name: string }) => name);
  expect(await found('')).toEqual(['Lala']);

  // By the number that they had before, too, until somebody else has it.
  expect(await found('081200002')).toEqual(['Lala']);
  const next = { client_event_id: randomUUID(), name: 'Beni', phone: '+628120000002' };
  // The entry that was merged away now has Beni's number as its former one. That must not stop
  // Beni from being added, and the search must then give Beni alone, not Lala as well.
  gym.db.update(customers, twice, { phone: next.phone });
  expect((await till.post('/v1/customers', next)).status).toBe(200);
  expect(await found('08120000002')).toEqual(['Beni']);
});

// The tier of the one that stays gives way only to one known to be higher, or to anything else if
// it is "reguler". So gold entered again as VIP stays VIP, while bronze entered again as silver is
// silver by rank.
test.each([
  ['VIP', 'reguler', 'VIP'],
  ['reguler', 'VIP', 'VIP'],
  ['gold', 'silver', 'gold'],
  ['bronze', 'silver', 'silver'],
  ['gold', 'VIP', 'VIP'],
])('%s who was entered again as %s is %s', async (from, into, expected) => {
  const { db, owner } = await server.business();
  const [twice, one] = [aCustomer(db, 'Lala', '+6281200001'), aCustomer(db, 'Lala Putri', '+6281200002')];
  db.update(customers, twice, { tier: from });
  db.update(customers, one, { tier: into });
  const merge = { client_event_id: randomUUID(), to_customer_id: one };
  expect((await owner.post(`/v1/customers/${twice}/merge`, merge)).status).toBeLessThan(300);
  expect(db.get(customers, one).tier).toBe(expected);
});
