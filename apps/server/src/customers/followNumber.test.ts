import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { reservations, serviceBookings, waitlistEntries } from '../booking/rows.ts';
import { openSalon, type Salon } from '../booking/salon.fixture.ts';
import { allTables } from '../core/store/table.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { WHERE_NUMBERS_ARE } from './followNumber.ts';

const server = await startTestServer();
afterAll(() => server.close());

let salon: Salon;
beforeAll(async () => {
  salon = await openSalon(server);
});

const WRONG = '0812 9999 0001';
const RIGHT = '+6281299990002';
const tomorrow = new Date(Date.now() + 86_400_000).toISOString();

/** By table, since each of them keeps a number of its own. */
const promise = async (customer_id: string, contact_phone: string) => {
  const { shop, till, book } = salon;
  const guests = {
    outlet_id: shop.outlet.id,
    contact_name: 'Rina',
    customer_id,
    contact_phone,
    party_size: 2,
  };
  const table = { ...guests, table_id: null, reserved_for: tomorrow };
  const rows = [
    await book(`${tomorrow.slice(0, 10)} 12:00`, {
      customer_id,
      contact_phone_e164: contact_phone,
      is_here: true,
    }),
    await till.post('/v1/reservations', { ...table, client_event_id: randomUUID() }),
    await till.post('/v1/waitlist', { ...guests, client_event_id: randomUUID() }),
  ];
  const [visit, reserved, waiting] = rows.map(({ body }) => body.id);
  return () => [
    shop.db.get(serviceBookings, visit).contact_phone_e164,
    shop.db.get(reservations, reserved).contact_phone,
    shop.db.get(waitlistEntries, waiting).contact_phone,
  ];
};

test.each([
  ['put right', async (id: string) => salon.till.patch(`/v1/customers/${id}`, { phone: RIGHT })],
  [
    'that of somebody who turns out to be the same person',
    async (id: string) => {
      const { body: other } = await salon.till.post('/v1/customers', { name: 'Rina P.', phone: RIGHT });
      const merge = { client_event_id: randomUUID(), to_customer_id: other.id };
      return salon.shop.owner.post(`/v1/customers/${id}/merge`, merge);
    },
  ],
])('whatever is promised to a member has their number once it is %s', async (_, correct) => {
  const { body: member } = await salon.till.post('/v1/customers', { name: 'Rina', phone: WRONG });
  const own = await promise(member.id, WRONG);
  const husbands = await promise(member.id, '+6281255550005');
  expect((await correct(member.id)).status).toBeLessThan(300);
  expect(own()).toEqual([RIGHT, RIGHT, RIGHT]);
  expect(husbands()).toEqual(Array(3).fill('+6281255550005'));
  // It is another's in the next case.
  const { body } = await salon.till.get(`/v1/customers?q=${RIGHT.slice(3)}`);
  await salon.till.patch(`/v1/customers/${body.customers[0].id}`, { phone: '+6281299990003' });
});

test('every table that keeps a number says whether it follows its member', () => {
  const kept = allTables().flatMap(({ name, columns }) =>
    columns.map((column) => `${name}.${column.name}`).filter((column) => /_phone(_e164)?$/.test(column)),
  );
  expect(Object.keys(WHERE_NUMBERS_ARE).sort()).toEqual(kept.sort());
});
