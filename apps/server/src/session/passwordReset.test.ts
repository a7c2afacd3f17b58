/*
 * Checks both ways to a new password, the mailed link and the code to a phone, and signing in with
 * a code alone. Each test starts its own server with one business whose owner has a proven address
 * and number, then acts as a stranger over HTTP and reads links and codes from the server's inbox.
 * Much of it guards what strangers may learn, how often they may try, and that each proof works
 * once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts } from '../core/identity.ts';
import { codeSentTo, linkSentTo, submitForm } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
// PHONE and EMAIL are declared further down, which works because this runs only after the whole
// module has loaded.
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business();
  // The owner's account has the same id as their user row here. Any text will do as a proof time,
  // since only its presence matters to these tests.
  server.store.server.update(accounts, shop.owner.user.id, {
    email: EMAIL,
    phone_e164: PHONE,
    email_verified_at: 'then',
    phone_verified_at: 'then',
  });
});
afterEach(() => server.close());

const PHONE = '+628123456789';
const EMAIL = 'ibu@kedai.test';
const NEW = 'sandi-yang-baru';
const post = (path: string, body: object) => server.nobody.post(path, body);

test('a link in the mail sets a new password, once, and ends the old sessions', async () => {
  // An unknown address gets the same empty answer as a known one would; only the inbox shows that
  // nothing was sent.
  expect((await post('/v1/auth/forgot', { email: 'siapa@kedai.test' })).body).toEqual({});
  expect(server.inbox.list()).toEqual([]);
  await post('/v1/auth/forgot', { email: EMAIL, locale: 'en-GB' });
  const url = linkSentTo(server, EMAIL);
  expect(url.startsWith(server.url.replace('127.0.0.1', 'localhost'))).toBe(true);

  expect(await (await fetch(url)).text()).toContain('type="password"');
  // The refused password must leave the link usable, as the next line saves with the same one.
  expect(await submitForm(url, { password: 'pendek' })).toContain('terlalu pendek');
  expect(await submitForm(url, { password: NEW })).toContain('tersimpan');
  expect(await submitForm(url, { password: 'sandi-pencuri' })).toContain('sudah dipakai');
  // The owner's session dates from before the reset, so it must have ended.
  expect((await shop.owner.get('/v1/me')).body.error).toBe('session_expired');
  expect((await post('/v1/auth/login', { email: EMAIL, password: NEW })).status).toBe(200);
});

test('a stranger who asks for ever new addresses is stopped, and leaves few rows in the data file', async () => {
  // Each request names a new address, so the limit per mailbox never applies and only the one per
  // asker can stop them.
  const ask = (_: unknown, at: number) => post('/v1/auth/forgot', { email: `siapa${at}@kedai.test` });
  const answers = await Promise.all(Array.from({ length: 120 }, ask));
  // 50 of the 120 get through and the other 70 are refused.
  expect(answers.filter(({ status }) => status === 429)).toHaveLength(70);
  const [[rows]] = server.store.statement('SELECT COUNT(*) FROM attempts').all();
  // Room for about one row per admitted request. If refused ones left rows too, 120 addresses
  // would go well past 60.
  expect(rows).toBeLessThan(60);
});

test('a code resets the password of the number that it was sent to', async () => {
  const reset = (about: object = {}) =>
    post('/v1/auth/reset-by-phone', { phone: PHONE, new_password: NEW, ...about });
  expect((await post('/v1/auth/otp/request', { purpose: 'reset' })).body.error).toBe('phone_required');
  expect((await reset()).body.error).toBe('otp_required');
  await post('/v1/auth/otp/request', { purpose: 'login', phone: PHONE });
  // The code is real and went to the same number, but it was made for signing in, so a reset
  // doesn't take it.
  expect((await reset({ otp_code: codeSentTo(server, PHONE) })).body.error).toBe('invalid_otp');

  await post('/v1/auth/otp/request', { purpose: 'reset', phone: PHONE });
  const otp_code = codeSentTo(server, PHONE);
  // A password that is too short must not use up the code: the next line succeeds with the same
  // one.
  expect((await reset({ otp_code, new_password: 'pendek' })).body.error).toBe('password_too_short');
  expect((await reset({ otp_code })).status).toBe(204);
  expect((await reset({ otp_code })).body.error).toBe('invalid_otp');
  expect((await post('/v1/auth/login', { phone: PHONE, password: NEW })).status).toBe(200);
});

test('whoever has neither link nor code is refused before anything is hashed, and their guesses count', async () => {
  await post('/v1/auth/otp/request', { purpose: 'reset', phone: PHONE });
  const otp_code = codeSentTo(server, PHONE);
  // Any attempt to hash would now fail with 'hashed' instead of the expected refusals, and the
  // spy's count confirms at the end that none was made.
  const hash = vi.spyOn(server.hasher.password, 'hash').mockRejectedValue(new Error('hashed'));
  const reset = (code: string) =>
    post('/v1/auth/reset-by-phone', { phone: PHONE, new_password: NEW, otp_code: code });
  expect(await submitForm(`${server.url}/v1/auth/reset/abcdefgh`, { password: NEW })).toContain(
    'sudah dipakai',
  );
  for (let guess = 0; guess < 5; guess++) expect((await reset('salah')).body.error).toBe('invalid_otp');
  // The right code comes sixth. Five wrong guesses have already made it worthless.
  expect((await reset(otp_code)).body.error).toBe('invalid_otp');
  expect(hash).not.toHaveBeenCalled();
});

test('a link or code that comes twice at once sets one password', async () => {
  await post('/v1/auth/forgot', { email: EMAIL });
  const url = linkSentTo(server, EMAIL);
  await post('/v1/auth/otp/request', { purpose: 'reset', phone: PHONE });
  const otp_code = codeSentTo(server, PHONE);
  // Sends two different passwords without waiting in between, so both requests can pass their
  // first check before either uses up the proof.
  const both = <Answer>(ask: (password: string) => Promise<Answer>) =>
    Promise.all([ask(NEW), ask('sandi-pencuri')]);

  const pages = await both((password) => submitForm(url, { password }));
  expect(pages.filter((page) => page.includes('tersimpan'))).toHaveLength(1);
  const answers = await both((new_password) =>
    post('/v1/auth/reset-by-phone', { phone: PHONE, new_password, otp_code }),
  );
  // A 204 has no body, hence the status in its place. The default sort compares as text, which
  // puts 204 first whichever request won. The loser gets 'otp_consumed', not 'invalid_otp' as in
  // the test that comes back later, because its code was still good when first checked.
  expect(answers.map(({ status, body }) => body?.error ?? status).sort()).toEqual([204, 'otp_consumed']);
});

// In the last row the number names the account, but the code goes to the address behind it. The
// request says so with `channel`, the login with `otp_via`.
test.each([
  ['the number', { phone: PHONE }, PHONE, {}, {}],
  ['the address', { email: EMAIL }, EMAIL, {}, {}],
  ['the address behind the number', { phone: PHONE }, EMAIL, { channel: 'email' }, { otp_via: 'email' }],
])('a code at %s signs in without a password', async (_where, contact, receiver, by, via) => {
  await post('/v1/auth/otp/request', { purpose: 'login', ...contact, ...by });
  const login = { ...contact, ...via, otp_code: codeSentTo(server, receiver) };
  expect((await post('/v1/auth/login', login)).body.user?.user_id).toBe(shop.owner.user.id);
  expect((await post('/v1/auth/login', login)).body.error).toBe('invalid_otp');
});

test('only whoever proves a number learns that it has no account', async () => {
  const asked = { phone: '+628777777777' };
  const known = await post('/v1/auth/otp/request', { purpose: 'login', phone: PHONE, channel: 'email' });
  const unknown = await post('/v1/auth/otp/request', { purpose: 'login', ...asked, channel: 'email' });
  // The expiry depends on the moment of asking, so it is blanked on both sides. Everything else
  // must be equal, or the answer would show which number has an account.
  expect({ ...unknown.body, expires_at: '' }).toEqual({ ...known.body, expires_at: '' });

  await post('/v1/auth/otp/request', { purpose: 'login', ...asked });
  expect((await post('/v1/auth/login', { ...asked, otp_code: '12345' })).body.error).toBe('invalid_otp');
  const otp_code = codeSentTo(server, asked.phone);
  // Only the right code, read from that number's own messages, brings out 'no_account'; the wrong
  // guess above got the usual refusal.
  expect((await post('/v1/auth/login', { ...asked, otp_code })).body.error).toBe('no_account');
});

test('an unproven number opens nothing beside a proven address', async () => {
  // Takes back the proof of the phone only. The address stays proven, so the code is right and the
  // login still fails.
  server.store.server.update(accounts, shop.owner.user.id, { phone_verified_at: null });
  await post('/v1/auth/otp/request', { purpose: 'login', phone: PHONE });
  const login = await post('/v1/auth/login', { phone: PHONE, otp_code: codeSentTo(server, PHONE) });
  expect(login.body.error).toBe('identifier_unproven');
});
