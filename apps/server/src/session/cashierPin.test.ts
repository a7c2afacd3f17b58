import { afterEach, beforeEach, expect, test } from 'vitest';
import { accounts, passwords } from '../core/identity.ts';
import { Client } from '../testing/client.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Client;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business();
  till = shop.device();
});
afterEach(() => server.close());

const change = (by: Client, body: object) => by.post('/v1/me/cashier-pin', body);
const opens = async (user_id: string, pin: string) =>
  (await till.post('/v1/auth/pin', { user_id, pin })).status === 200;

test('a new owner sets the first PIN, also when the answer gets lost', async () => {
  expect((await change(shop.owner, { new_pin: '2580' })).status).toBe(204);
  expect((await change(shop.owner, { new_pin: '2580' })).status).toBe(204);
  const other = await change(shop.owner, { new_pin: '1111' });
  expect([other.status, other.body.error]).toEqual([401, 'current_pin_wrong']);
  expect(await opens(shop.owner.user.id, '2580')).toBe(true);
});

test.each([
  [{ current_pin: '9999', new_pin: '2580' }, 401, 'current_pin_wrong'],
  [{ current_pin: '1234', new_pin: '1234' }, 400, 'pin_same_as_current'],
  [{ current_pin: '1234', new_pin: '258' }, 400, 'pin_invalid_length'],
  [{ current_pin: '1234', new_pin: 'abcd' }, 400, 'pin_must_be_digits'],
  [{ current_password: 'rahasia', new_pin: '2580' }, 422, 'no_password_set'],
  [{ otp_code: '123456', new_pin: '2580' }, 403, 'full_sign_in_required'],
])('refuses %o', async (body, status, error) => {
  const cashier = await shop.staff('cashier');
  const answer = await change(cashier, body);
  expect([answer.status, answer.body.error]).toEqual([status, error]);
  expect(await opens(cashier.user.id, '1234')).toBe(true);
});

test('a change from the queue is for the one who made it, and counts once', async () => {
  const [rani, dimas] = [await shop.staff('cashier'), await shop.staff('cashier')];
  const queued = { actor_user_id: rani.user.id, new_pin: '2580', client_event_id: 'change-1' };
  expect((await change(dimas, queued)).body.error).toBe('current_pin_wrong');
  expect((await change(dimas, { ...queued, current_pin: '1234' })).status).toBe(204);
  expect((await change(dimas, { ...queued, current_pin: '1234' })).status).toBe(204);
  expect([await opens(rani.user.id, '2580'), await opens(dimas.user.id, '1234')]).toEqual([true, true]);
});

test('the password or a code to the phone replaces a forgotten PIN', async () => {
  const { id } = shop.owner.user;
  await change(shop.owner, { new_pin: '2580' });
  expect((await shop.owner.post('/v1/me/cashier-pin/verify', {})).body.error).toBe('phone_missing');
  server.store.server.update(accounts, id, { phone_e164: '+628123456789' });
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash('rahasia-dapur') });

  const wrong = await change(shop.owner, { current_password: 'tebakan', new_pin: '1111' });
  expect([wrong.status, wrong.body.error]).toEqual([401, 'invalid_current_password']);
  await change(shop.owner, { current_password: 'rahasia-dapur', new_pin: '3690' });
  expect(await opens(id, '3690')).toBe(true);

  for (let wrong = 0; wrong < 5; wrong++) await opens(id, '9999');
  expect(await opens(id, '3690')).toBe(false);
  await shop.owner.post('/v1/me/cashier-pin/verify', { holds_secret: true });
  const otp_code = codeSentTo(server, '+628123456789');
  expect((await change(shop.owner, { otp_code, new_pin: '1470' })).status).toBe(204);
  expect((await change(shop.owner, { otp_code, new_pin: '1111' })).body.error).toBe('otp_consumed');
  expect(await opens(id, '1470')).toBe(true);
});

test('a new PIN ends what the old one opened, except where its owner changed it', async () => {
  const { user } = await shop.staff('cashier');
  const signIn = async (pin: string) =>
    (await till.post('/v1/auth/pin', { user_id: user.id, pin })).body.token;
  const here = new Client(server.url, await signIn('1234'), shop.tenantId);
  const elsewhere = new Client(server.url, await signIn('1234'), shop.tenantId);
  const changed = await change(here, { current_pin: '1234', new_pin: '2580' });
  expect((await elsewhere.get('/v1/users')).body.error).toBe('staff_session_expired');
  const after = new Client(server.url, changed.headers.get('x-staff-token')!, shop.tenantId);
  expect((await after.get('/v1/users')).status).toBe(200);
});

test('a PIN is reset by those who may, never on a claim', async () => {
  const [cashier, manager, target] = [
    await shop.staff('cashier'),
    await shop.staff('manager'),
    await shop.staff('waiter'),
  ];
  const reset = (by: Client, id: string, headers = {}, claim = {}) =>
    by.post(`/v1/users/${id}/cashier-pin/reset`, { new_pin: '2580', ...claim }, headers);
  const claim = { manager_override_user_id: manager.user.id, actor_authenticated_offline: true };
  expect((await reset(cashier, target.user.id, {}, claim)).status).toBe(403);

  const approvalFor = async (capability?: string) => {
    const ask = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234', capability };
    const { token } = (await cashier.post('/v1/auth/manager-override', ask)).body;
    return { 'X-Manager-Override': `Bearer ${token}` };
  };
  const forSomethingElse = [await approvalFor(), await approvalFor('sale.refund')];
  for (const approved of forSomethingElse) {
    expect((await reset(cashier, target.user.id, approved)).body.error).toBe('manager_override_invalid');
  }
  expect((await reset(cashier, target.user.id, await approvalFor('staff.pin.reset'))).status).toBe(204);
  expect(await opens(target.user.id, '2580')).toBe(true);

  const refusals = await Promise.all([
    reset(manager, manager.user.id),
    reset(manager, shop.owner.user.id),
    reset(manager, (await shop.staff('accountant')).user.id),
  ]);
  expect(refusals.map(({ body }) => body.error)).toEqual([
    'cannot_reset_own_pin',
    'owner_self_managed',
    'capability_denied',
  ]);
});
