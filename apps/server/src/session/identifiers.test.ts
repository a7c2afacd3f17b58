/*
 * Tests how an account proves its e-mail address or phone number and how it changes them, over
 * HTTP against a fresh server for each test. The owner starts with a proven address, an unproven
 * number and a password, and codes are read back with `codeSentTo`. The tests also pin down which
 * sessions survive a change.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { accounts, passwords, users } from '../core/identity.ts';
import { Client } from '../testing/client.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

const OLD = 'ibu@kedai.test';
const PHONE = '+628123456789';

let server: TestServer;
let shop: TestBusiness;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business();
  const { id } = shop.owner.user;
  // No verification time is set for the number, so the first test can still prove it, while the
  // address already counts as verified.
  server.store.server.update(accounts, id, { email: OLD, email_verified_at: 'then', phone_e164: PHONE });
  server.store.server.insert(passwords, { id, hash: await server.hasher.password.hash('rahasia-dapur') });
});
afterEach(() => server.close());

test('an account proves its number later', async () => {
  const verify = (step: string, body: object) => shop.owner.post(`/v1/auth/verify-identifier/${step}`, body);
  expect((await verify('request', { channel: 'email' })).body.error).toBe('identifier_already_verified');
  await verify('request', { channel: 'phone' });
  const confirmed = await verify('confirm', { channel: 'phone', otp_code: codeSentTo(server, PHONE) });
  expect(confirmed.body.identifier_status).toEqual({ email: 'verified', phone: 'verified' });
});

test('a new address counts once it is proven, and ends the other sessions', async () => {
  const change = (about: object) =>
    shop.owner.post('/v1/account/identifier-changes', {
      channel: 'email',
      value: 'sri@kedai.test',
      ...about,
    });
  const current_password = 'rahasia-dapur';
  expect((await change({})).body.error).toBe('reauth_required');
  expect((await change({ current_password: 'tebakan' })).body.error).toBe('invalid_current_password');
  // The leading space is trimmed before comparing, so this is the address the account already has.
  expect((await change({ current_password, value: ` ${OLD}` })).body.error).toBe('identifier_unchanged');

  // Opened before the change, so its session still carries the old version and must end at the
  // confirmation.
  const other = shop.ownerElsewhere();
  const { change_id } = (await change({ current_password })).body;
  // Asking for the change leaves the account's address as it was; only the confirmation replaces
  // it.
  expect((await shop.owner.get('/v1/me')).body.email).toBe(OLD);
  const path = `/v1/account/identifier-changes/${change_id}/confirm`;
  const stranger = (await server.business()).owner;
  const proof = { otp_code: codeSentTo(server, 'sri@kedai.test') };
  // The change belongs to another account, so it is refused before the code is looked at. The
  // owner can therefore still use the same code on the next line.
  expect((await stranger.post(path, proof)).body.error).toBe('change_cancelled');
  const confirmed = await shop.owner.post(path, proof);
  expect(confirmed.body.session_kept).toBe(true);

  const renewed = new Client(server.url, confirmed.headers.get('x-session-token')!, shop.tenantId);
  expect((await renewed.get('/v1/me')).body.email).toBe('sri@kedai.test');
  // The new address also reaches the owner's user row in the business, not just the account.
  expect(shop.db.get(users, shop.owner.user.id).email).toBe('sri@kedai.test');
  expect((await other.get('/v1/me')).body.error).toBe('session_expired');
});

test('a first number replaces none, and ends no session', async () => {
  // With no number on the account there is nothing to replace, so the session version stays the
  // same and the second session goes on working.
  server.store.server.update(accounts, shop.owner.user.id, { phone_e164: null });
  const atTheShop = shop.ownerElsewhere();
  const { change_id } = (
    await shop.owner.post('/v1/account/identifier-changes', {
      channel: 'phone',
      value: PHONE,
      current_password: 'rahasia-dapur',
    })
  ).body;
  const proof = { otp_code: codeSentTo(server, PHONE) };
  await shop.owner.post(`/v1/account/identifier-changes/${change_id}/confirm`, proof);
  expect((await atTheShop.get('/v1/me')).status).toBe(200);
});
