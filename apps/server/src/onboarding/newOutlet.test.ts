import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { users } from '../core/identity.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('a second outlet sells as the first one, once, and only those work there who were chosen', async () => {
  const { owner, outlet, db, ...shop } = await server.business({
    outlet: { pb1_rate: '10.00', rounding_strategy: 'nearest_500', phone: '021', uses_kds: true },
  });
  const [rani, dimas] = [await shop.staff('cashier'), await shop.staff('cashier')];
  const methods = [{ method: 'cash', enabled: true }];
  await owner.patch(`/v1/outlets/${outlet.id}/payment-methods`, { methods });
  const depok = {
    client_event_id: randomUUID(),
    source_outlet_id: outlet.id,
    name: ' Depok ',
    address_line1: 'Jalan Margonda 1',
    opens_at: '08:00',
    closes_at: '21:00',
    user_ids: [rani.user.id],
  };
  const { body } = await owner.post('/v1/outlets', depok);
  // The answer was lost.
  await owner.post('/v1/outlets', depok);
  const all = (await owner.get('/v1/outlets')).body.outlets;
  expect(all).toHaveLength(2);
  expect(all[1]).toMatchObject({ name: 'Depok', pb1_rate: '10.00', rounding_strategy: 'nearest_500' });
  expect(all[1].phone).toBeUndefined();
  // Its kitchen has no display.
  expect(all[1].uses_kds).toBe(false);
  const paid = async (id: string) => (await owner.get(`/v1/outlets/${id}/payment-methods`)).body.methods;
  expect(await paid(body.id)).toEqual(await paid(outlet.id));
  const places = [rani, dimas].map(({ user }) => db.get(users, user.id).outlet_ids);
  expect(places).toEqual([[outlet.id, body.id], [outlet.id]]);

  expect((await rani.post('/v1/outlets', { ...depok, client_event_id: randomUUID() })).status).toBe(403);
  const nameless = { ...depok, client_event_id: randomUUID(), name: ' ' };
  expect((await owner.post('/v1/outlets', nameless)).body.error).toBe('outlet_invalid');
});

test('an outlet keeps one clock: its time zone decides how far it is from UTC', async () => {
  const { owner, outlet } = await server.business({ outlet: { timezone: 'Asia/Makassar' } });
  expect(outlet.utc_offset_min).toBe(480);
  const { body } = await owner.patch(`/v1/outlets/${outlet.id}`, { timezone: 'Asia/Jayapura' });
  expect(body.utc_offset_min).toBe(540);
});
