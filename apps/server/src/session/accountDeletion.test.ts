import { afterEach, beforeEach, expect, test } from 'vitest';
import { accounts, pins, tenants, users } from '../core/identity.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business({ name: 'Kedai Sri' });
});
afterEach(() => server.close());

const remove = (body: object) => shop.owner.post('/v1/users/me/delete', body);

test('deletes an account with its PIN, and keeps the name on what was sold', async () => {
  const { id } = shop.owner.user;
  expect((await remove({ pin: '2580' })).body.error).toBe('pin_required');
  await shop.owner.post('/v1/me/cashier-pin', { new_pin: '2580' });
  const wrong = await remove({ pin: '1111' });
  expect([wrong.status, wrong.body.error]).toEqual([403, 'current_pin_wrong']);
  expect((await shop.owner.get('/v1/users/me/deletion-preview')).body.closes).toEqual(['Kedai Sri']);

  expect((await remove({ pin: '2580' })).status).toBe(204);
  expect((await shop.owner.get('/v1/me')).body.error).toBe('session_expired');
  expect(server.store.server.find(accounts, id)).toBeUndefined();
  expect(shop.db.find(pins, id)).toBeUndefined();
  expect(shop.db.get(users, id)).toMatchObject({ display_name: 'Ibu Uji', email: null, account_id: null });
  expect(shop.db.get(tenants, shop.tenantId).suspended_at).not.toBeNull();
});

test('a business with another owner goes on', async () => {
  await shop.staff('owner');
  await shop.owner.post('/v1/me/cashier-pin', { new_pin: '2580' });
  expect((await shop.owner.get('/v1/users/me/deletion-preview')).body.closes).toEqual([]);
  await remove({ pin: '2580' });
  expect(shop.db.get(tenants, shop.tenantId).suspended_at).toBeNull();
});
