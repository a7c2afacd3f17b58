import { afterEach, beforeEach, expect, test } from 'vitest';
import { accounts, passwords, pins, tenants, users } from '../core/identity.ts';
import { openTill } from '../testing/bills.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

const PHONE = '+628123456789';

let server: TestServer;
let shop: TestBusiness;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business({ name: 'Kedai Sri' });
  const { id } = shop.owner.user;
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash('rahasia-dapur') });
});
afterEach(() => server.close());

const remove = (body: object, by = shop.owner) => by.post('/v1/users/me/delete', body);
const preview = async (by = shop.owner) => (await by.get('/v1/users/me/deletion-preview')).body;
const isClosed = ({ db, tenantId }: TestBusiness) => db.get(tenants, tenantId).suspended_at !== null;

test('deletes an account with its password, and keeps the name on what was sold', async () => {
  const { id } = shop.owner.user;
  await shop.owner.post('/v1/me/cashier-pin', { new_pin: '2580' });
  expect((await remove({ pin: '2580' })).body.error).toBe('password_required');
  expect((await remove({ current_password: 'tebakan' })).body.error).toBe('invalid_current_password');

  const till = await openTill(shop);
  expect(await preview()).toMatchObject({
    closes: ['Kedai Sri'],
    open_shifts: [{ outlet_name: 'Tebet', cashier_name: till.user.display_name }],
    proof: 'password',
  });

  expect((await remove({ current_password: 'rahasia-dapur' })).status).toBe(204);
  expect((await shop.owner.get('/v1/me')).body.error).toBe('session_expired');
  expect(server.store.server.find(accounts, id)).toBeUndefined();
  expect(shop.db.find(pins, id)).toBeUndefined();
  expect(shop.db.get(users, id)).toMatchObject({ display_name: 'Ibu Uji', email: null, account_id: null });
  expect(isClosed(shop)).toBe(true);
});

test('an account without a password shows a code', async () => {
  const { id } = shop.owner.user;
  server.store.server.remove(passwords, id);
  server.store.server.update(accounts, id, { phone_e164: PHONE });
  expect((await preview()).proof).toBe('code');
  await shop.owner.post('/v1/users/me/delete/verify', {});
  expect((await remove({ otp_code: codeSentTo(server, PHONE) })).status).toBe(204);
});

test('a business with another owner goes on', async () => {
  await shop.staff('owner');
  expect((await preview()).closes).toEqual([]);
  await remove({ current_password: 'rahasia-dapur' });
  expect(isClosed(shop)).toBe(false);
});

test('an employer who knows a PIN ends only the place in their own business', async () => {
  const employer = await server.business();
  const worker = await employer.staff('cashier', { account_id: shop.owner.user.id });
  expect(await preview(worker)).toMatchObject({ closes: [], proof: 'pin' });
  expect((await remove({ pin: '1234' }, worker)).status).toBe(204);
  expect(employer.db.get(users, worker.user.id).archived_at).not.toBeNull();
  expect(server.store.server.find(accounts, shop.owner.user.id)).toBeDefined();
  expect(isClosed(shop)).toBe(false);

  const boss = await employer.staff('owner');
  employer.db.update(users, employer.owner.user.id, { archived_at: new Date().toISOString() });
  expect((await remove({ pin: '1234' }, boss)).body.error).toBe('last_owner');
});
