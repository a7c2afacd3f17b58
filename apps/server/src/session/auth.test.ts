import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts, passwords, users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
let till: Client;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business();
  till = shop.device();
});
afterEach(async () => {
  vi.useRealTimers();
  await server.close();
});

const HOUR = 3_600_000;
const later = (ms: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + ms });

const pinLogin = (about: { user_id: string; pin?: string }, by = till) =>
  by.post('/v1/auth/pin', { pin: '1234', ...about });

test('signs a person in at the till with their PIN', async () => {
  const { user } = await shop.staff('cashier', { display_name: 'Rani Puspita' });
  const { status, body } = await pinLogin({ user_id: user.id });
  expect([status, body.staff_name, body.role]).toEqual([200, 'Rani Puspita', 'cashier']);
  const me = await fetch(`${server.url}/v1/me`, { headers: { Authorization: `Bearer ${body.token}` } });
  expect(await me.json()).toMatchObject({
    user_id: user.id,
    resolved_role: 'cashier',
    cashier_pin_set: true,
  });
  expect(shop.db.get(users, user.id).last_login_at).not.toBeNull();
});

test('an administrator stands at the till as the owner', async () => {
  const { user } = await shop.staff('admin');
  expect((await pinLogin({ user_id: user.id })).body.role).toBe('owner');
});

test('refuses every wrong PIN sign-in alike', async () => {
  const elsewhere = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  const { user } = await shop.staff('cashier');
  const far = await shop.staff('cashier', { outlet_ids: [elsewhere.id] });
  const archived = await shop.staff('cashier', { archived_at: new Date().toISOString() });
  const other = await server.business();
  const answers = await Promise.all([
    pinLogin({ user_id: user.id, pin: '4321' }),
    pinLogin({ user_id: far.user.id }),
    pinLogin({ user_id: user.id }, other.device()),
    pinLogin({ user_id: archived.user.id }),
    pinLogin({ user_id: shop.owner.user.id }),
    pinLogin({ user_id: 'nobody' }),
  ]);
  for (const { status, body } of answers) expect([status, body]).toEqual([401, { error: 'wrong_pin' }]);
});

test('locks a PIN after five wrong tries, also when they come at once', async () => {
  const { user } = await shop.staff('cashier');
  const guesses = Array.from({ length: 30 }, (_, i) => pinLogin({ user_id: user.id, pin: `${1220 + i}` }));
  const statuses = (await Promise.all(guesses)).map(({ status }) => status);
  expect(statuses.filter((status) => status !== 429)).toHaveLength(5);

  const locked = await pinLogin({ user_id: user.id });
  expect([locked.status, locked.body.error]).toEqual([429, 'rate_limited']);
  expect(Number(locked.headers.get('retry-after'))).toBe(locked.body.retry_after_s);
  later(301_000);
  expect((await pinLogin({ user_id: user.id })).status).toBe(200);
});

test('locks a PIN for the day after twenty wrong tries', async () => {
  const { user } = await shop.staff('cashier');
  for (let round = 0; round < 4; round++) {
    for (let i = 0; i < 5; i++) await pinLogin({ user_id: user.id, pin: '0000' });
    later(301_000);
  }
  expect((await pinLogin({ user_id: user.id })).body.error).toBe('pin_locked_daily');
  later(24 * HOUR);
  expect((await pinLogin({ user_id: user.id })).status).toBe(200);
});

test('wrong tries of others lock nobody out of their own till', async () => {
  const [manager, waiter] = [await shop.staff('manager'), await shop.staff('waiter')];
  const ask = { user_id: manager.user.id, pin: '0000', outlet_id: shop.outlet.id };
  for (let i = 0; i < 5; i++) await waiter.post('/v1/auth/manager-override', ask);
  expect((await waiter.post('/v1/auth/manager-override', ask)).status).toBe(429);
  expect((await pinLogin({ user_id: manager.user.id })).status).toBe(200);
});

test('a PIN opens no till but those of its business', async () => {
  const { user } = await shop.staff('cashier');
  const refusal = async (by: Client) => {
    const { status, body } = await pinLogin({ user_id: user.id }, by);
    return [status, body.error];
  };
  // Earlier programs take it for an outage, and let people in as without a connection.
  expect(await refusal(server.nobody)).toEqual([503, 'till_unproven']);
  for (const by of [shop.owner, await shop.staff('manager'), shop.device('kds')]) {
    expect(await refusal(by)).toEqual([403, 'wrong_bearer']);
  }
});

test('strangers who guess at a PIN keep nobody out of the till', async () => {
  const { user } = await shop.staff('cashier');
  const guesses = Array.from({ length: 65 }, () =>
    pinLogin({ user_id: user.id, pin: '0000' }, server.nobody),
  );
  expect((await Promise.all(guesses)).every(({ status }) => status === 503)).toBe(true);
  expect((await pinLogin({ user_id: user.id })).status).toBe(200);
});

test('typing wrong now and then locks nobody', async () => {
  const { user } = await shop.staff('cashier');
  for (let i = 0; i < 10; i++) {
    await pinLogin({ user_id: user.id, pin: '0000' });
    expect((await pinLogin({ user_id: user.id })).status).toBe(200);
  }
});

async function givePassword(
  password: string,
  contact: { email?: string; phone_e164?: string; phone_verified_at?: string },
) {
  const { id } = shop.owner.user;
  server.store.server.update(accounts, id, contact);
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash(password) });
}

test.each([
  [{ email: ' Ibu@Kedai.test', password: 'rahasia' }, 200, undefined],
  [{ phone: '0812-3456-7890', password: 'rahasia' }, 200, undefined],
  [{ phone: '+62 0812 3456 7890', password: 'rahasia' }, 200, undefined],
  [{ email: 'ibu@kedai.test', password: 'Rahasia' }, 401, 'invalid_credentials'],
  [{ email: 'bapak@kedai.test', password: 'rahasia' }, 401, 'invalid_credentials'],
  [{ password: 'rahasia' }, 401, 'invalid_credentials'],
])('account sign-in with %o gives %i', async (login, status, error) => {
  await givePassword('rahasia', {
    email: 'ibu@kedai.test',
    phone_e164: '+6281234567890',
    phone_verified_at: 'now',
  });
  const answer = await server.nobody.post('/v1/auth/login', login);
  expect([answer.status, answer.body.error]).toEqual([status, error]);
  if (status === 200)
    expect(answer.body.user).toMatchObject({ user_id: shop.owner.user.id, kind: 'business_owner' });
});

test('an account without a password opens with no password at all', async () => {
  server.store.server.update(accounts, shop.owner.user.id, { email: 'ibu@kedai.test' });
  expect((await server.nobody.post('/v1/auth/login', { email: 'ibu@kedai.test', password: '' })).status).toBe(
    401,
  );
});

test('a number that was never verified signs nobody in', async () => {
  await givePassword('rahasia', { phone_e164: '+6281234567890' });
  const answer = await server.nobody.post('/v1/auth/login', { phone: '081234567890', password: 'rahasia' });
  expect([answer.status, answer.body.error]).toEqual([403, 'phone_not_verified']);
});
