/*
 * Checks signing in in two steps, where a right password opens a gate and only a code then gives a
 * session. The server runs with codes after passwords switched on and shows each code in its
 * answer as `dev_code`. login repeats the same number and password with changes, and askCode uses
 * the gate token from its answer to get a code.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts, passwords } from '../core/identity.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

const PHONE = '+628123456789';
const EMAIL = 'ibu@kedai.test';
const sign = { phone: PHONE, password: 'rahasia-dapur' };

let server: TestServer;
beforeEach(async () => {
  server = await startTestServer({ settings: { codeAfterPassword: true, showCodes: true } });
  const { owner } = await server.business();
  const proven = { email_verified_at: 'then', phone_verified_at: 'then' };
  server.store.server.update(accounts, owner.user.id, { email: EMAIL, phone_e164: PHONE, ...proven });
  const hash = await server.hasher.password.hash(sign.password);
  // Stored under the account's id, which is how the password is looked up.
  server.store.server.insert(passwords, { id: owner.user.id, hash });
});
afterEach(async () => {
  // Runs first and after failed tests too, so that a shifted clock doesn't reach the next test.
  vi.useRealTimers();
  await server.close();
});

const login = (about: object = {}) => server.nobody.post('/v1/auth/login', { ...sign, ...about });
/**
 * Names neither number nor address: the gate token alone tells whose code it is.
 */
const askCode = (gate_token: string, channel?: string) =>
  server.nobody.post('/v1/auth/otp/request', { purpose: 'login', gate_token, channel });

test('a right password leads to a code, at the channel that the person likes', async () => {
  expect((await login({ password: 'salah' })).body.error).toBe('invalid_credentials');
  const gate = (await login()).body;
  // Of the ten digits after +62, seven are hidden and the last three shown.
  expect(gate).toMatchObject({ channel: 'whatsapp', masked: '+62•••••••789' });
  const first = (await askCode(gate.gate_token)).body.dev_code;
  const switched = (await askCode(gate.gate_token, 'email')).body;
  expect(switched).toMatchObject({ mode: 'send', channel: 'email', channels: ['whatsapp', 'email'] });
  // After the right password, it may be told where the code went.
  expect(switched.masked).toMatch(/@kedai\.test$/);
  expect(server.inbox.list(EMAIL)).toHaveLength(1);

  // Asking again makes the first code worthless. Two random codes can be equal by chance, and then
  // there is nothing to check.
  if (first !== switched.dev_code) expect((await login({ otp_code: first })).body.error).toBe('invalid_otp');
  // The right code doesn't make up for a wrong password, and this failed try must not use up the
  // code, which the next line still needs.
  expect((await login({ password: 'salah', otp_code: switched.dev_code })).status).toBe(401);
  expect((await login({ otp_code: switched.dev_code })).body.token).toEqual(expect.any(String));
});

test('a gate closes by itself and bears few switches', async () => {
  const { gate_token } = (await login()).body;
  const answers = [];
  for (let i = 0; i < 5; i++) answers.push((await askCode(gate_token, 'email')).body.error);
  // Four requests for the other channel pass, and the fifth is refused.
  expect(answers).toEqual([undefined, undefined, undefined, undefined, 'channel_switch_limited']);
  // Moves the clock ten minutes ahead. Only Date is faked, as frozen timers could leave the HTTP
  // requests hanging.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 });
  expect((await askCode(gate_token)).body.error).toBe('gate_expired');
});
