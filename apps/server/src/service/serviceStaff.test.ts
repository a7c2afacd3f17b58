/*
 * Checks over HTTP how the people who serve at an outlet are written down, linked to accounts,
 * marked absent, archived and brought back. One server runs for the whole file, and each test asks
 * it for a business of its own, so lists start empty. Much of it is about order: changes are sent
 * with times in the past, and the answer's applied tells whether they still counted.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { linkSentTo, submitForm } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

/**
 * What is passed as more comes last and so replaces the defaults, client_updated_at among them.
 */
const aPerson = ({ outlet }: TestBusiness, more: object = {}) => ({
  outlet_id: outlet.id,
  name: 'Budi',
  nickname: null,
  role_label: null,
  color: '1',
  serves: true,
  regular_days_off: [],
  client_updated_at: new Date().toISOString(),
  ...more,
});
const pathOf = (id: string = randomUUID()) => `/v1/service-staff/${id}`;

test('names are kept without blanks around them, and must say something', async () => {
  const shop = await server.business();
  const add = (more: object) => shop.owner.put(pathOf(), aPerson(shop, more));
  expect((await add({ name: ' Budi ', nickname: ' ' })).body.staff).toMatchObject({
    name: 'Budi',
    nickname: null,
  });
  expect(await add({ name: '   ' })).toMatchObject({ status: 400, body: { fields: ['name'] } });
  expect(await add({ regular_days_off: [8] })).toMatchObject({ status: 400 });
  // Only the first of the three was stored; neither refusal left a row behind.
  expect((await shop.owner.get(`/v1/service-staff?outlet_id=${shop.outlet.id}`)).body.staff).toHaveLength(1);
});

test('an account stands for one person at an outlet, and the owner can’t be sent away', async () => {
  const shop = await server.business();
  const { owner } = shop;
  const [first, second] = [randomUUID(), randomUUID()];
  const linked = aPerson(shop, { user_id: owner.user.id });
  expect((await owner.put(pathOf(first), linked)).body.staff).toMatchObject({ linked_owner: true });
  // A different id with the same account at the same outlet is what makes the clash; the first id
  // could be sent again.
  expect(await owner.put(pathOf(second), linked)).toMatchObject({
    status: 422,
    body: { error: 'staff_account_taken', details: { name: 'Budi' } },
  });
  expect(await owner.post(`${pathOf(first)}/archive`)).toMatchObject({ status: 422 });
});

test('whoever runs the queue says who is ill, but doesn’t change who works here', async () => {
  const shop = await server.business();
  const id = randomUUID();
  await shop.owner.put(pathOf(id), aPerson(shop));
  const cashier = await shop.staff('cashier');
  const day = { business_date: '2026-03-20', status: 'off' };
  // Both day requests need only the right to run the queue, which a cashier has. Changing the
  // person needs service.staff.manage, hence the 403 at the end.
  expect((await cashier.put(`${pathOf(id)}/day`, day)).body.staff.days).toEqual([day]);
  expect((await cashier.delete(`${pathOf(id)}/day?business_date=2026-03-20`)).body.staff.days).toEqual([]);
  expect(await cashier.put(pathOf(id), aPerson(shop))).toMatchObject({ status: 403 });
});

test('what two tills change of a person stands side by side; of the same thing, the later word counts', async () => {
  const shop = await server.business();
  const id = randomUUID();
  // An hour back, so that minutes 0 to 20 all lie in the past.
  const begun = Date.now() - 3_600_000;
  const put = async (minute: number, change: object) => {
    const client_updated_at = new Date(begun + minute * 60_000).toISOString();
    // The body is always a whole person, with nickname null unless given. Only the fields named
    // here may be written, which is why the role sent for minute 10 doesn't wipe the nickname from
    // minute 20.
    const changed = Object.keys(change);
    const { body } = await shop.owner.put(
      pathOf(id),
      aPerson(shop, { ...change, client_updated_at, changed }),
    );
    return [body.applied, body.staff.nickname, body.staff.role_label];
  };
  await put(0, {});
  expect(await put(20, { nickname: 'Bud' })).toEqual([true, 'Bud', null]);
  // Both waited for the connection.
  expect(await put(10, { role_label: 'Kepala barber' })).toEqual([true, 'Bud', 'Kepala barber']);
  // Minute 15 is older than the 20 kept for nickname, so this one is dropped, though the row took
  // a change for minute 10 just before.
  expect(await put(15, { nickname: 'Buddy' })).toEqual([false, 'Bud', 'Kepala barber']);
  // A tablet with an empty battery woke up years ago.
  expect(await put(-4e6, { nickname: 'Budi B.' })).toEqual([true, 'Budi B.', 'Kepala barber']);
});

test('who left, came back or is off today is what was said last, also when a till’s queue comes late', async () => {
  const shop = await server.business();
  const id = randomUUID();
  await shop.owner.put(pathOf(id), aPerson(shop));
  // Dates whatever comeLate sends to an hour ago, before anything that this test does directly.
  const written = { 'X-Queued-At': new Date(Date.now() - 3_600_000).toISOString() };
  const comeLate = async (method: 'POST' | 'PUT', path: string, more?: object) => {
    const body = { client_event_id: randomUUID(), ...more };
    return (await shop.owner.outbox.send(method, pathOf(id) + path, body, written)).body;
  };
  const day = { business_date: '2026-03-20', status: 'off' };

  await shop.owner.post(`${pathOf(id)}/archive`);
  // Its answer was lost, so that the till sends it again.
  expect((await comeLate('POST', '/archive')).applied).toBe(true);
  expect(await comeLate('POST', '/restore')).toMatchObject({
    applied: false,
    staff: { archived_at: expect.any(String) },
  });
  await shop.owner.post(`${pathOf(id)}/restore`);
  expect(await comeLate('POST', '/archive')).toMatchObject({ applied: false, staff: { archived_at: null } });

  // There is no such day to remove, yet the removal is remembered with its time, and that is what
  // the late PUT loses to. Times are kept for each date, so the 21st is still free to be set.
  await shop.owner.delete(`${pathOf(id)}/day?business_date=2026-03-20`);
  expect(await comeLate('PUT', '/day', day)).toMatchObject({ applied: false, staff: { days: [] } });
  const another = { ...day, business_date: '2026-03-21' };
  expect(await comeLate('PUT', '/day', another)).toMatchObject({ applied: true, staff: { days: [another] } });
});

test('whoever leaves the team serves at no outlet, and comes back to those of before', async () => {
  const shop = await server.business();
  const { user } = await shop.staff('cashier');
  const ids = [randomUUID(), randomUUID(), randomUUID()];
  const places = [shop.outlet.id, ...['Depok', 'Bogor'].map((name) => addOutlet(shop, name))];
  for (const [at, outlet_id] of places.entries()) {
    await shop.owner.put(pathOf(ids[at]!), aPerson(shop, { outlet_id, user_id: user.id }));
  }
  // Archived by hand before the account is, so its time differs from that of the account. Coming
  // back restores only rows whose archived_at equals the account's, and this third place stays
  // closed throughout.
  await shop.owner.post(`${pathOf(ids[2]!)}/archive`);
  // Each outlet has one person here, so the first of each list will do, and the answers keep the
  // order of places.
  const serving = async () => {
    const lists = places.map((id) => shop.owner.get(`/v1/service-staff?outlet_id=${id}`));
    return (await Promise.all(lists)).map(({ body }) => body.staff[0].archived_at === null);
  };
  const { staff } = (await shop.owner.get('/v1/team')).body;
  expect(staff[0].serves).toBe(true);
  await shop.owner.post(`/v1/users/${user.id}/archive?stops_serving=true`);
  expect(await serving()).toEqual([false, false, false]);
  await shop.owner.post(`/v1/users/${user.id}/unarchive`);
  expect(await serving()).toEqual([true, true, false]);

  await shop.owner.post(`/v1/users/${user.id}/archive?stops_serving=true`);
  const phone_e164 = '+628123456789';
  // The invitation goes to the number that the archived account already has, so accepting it
  // brings back the same user, and with them the two places.
  shop.db.update(users, user.id, { phone_e164 });
  await shop.owner.post(`/v1/business/${shop.tenantId}/invitations`, {
    role: 'admin',
    display_name: 'Sari',
    phone_e164,
  });
  await submitForm(linkSentTo(server, phone_e164), { password: 'rahasia-dapur' });
  expect(await serving()).toEqual([true, true, false]);
});

const addOutlet = ({ db }: TestBusiness, name: string) =>
  db.insert(outlets, { name, vertical: 'service' }).id;
