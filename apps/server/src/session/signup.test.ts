import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts, tenants, users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { paymentMethodsOf } from '../payment/paymentMethods.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeEach(async () => {
  server = await startTestServer();
});
afterEach(async () => {
  vi.useRealTimers();
  await server.close();
});

const PHONE = '+628123456789';
const EMAIL = 'ibu@kedai.test';
const form = (about: object = {}) => ({
  owner_email: EMAIL,
  owner_password: 'rahasia-dapur',
  owner_display_name: 'Ibu Sri',
  business_legal_name: 'Kedai Sri',
  business_display_name: 'Kedai Sri',
  first_tenant_display_name: 'Kedai Sri',
  first_tenant_legal_name: 'Kedai Sri',
  first_tenant_outlet_code: 'OUT01',
  first_tenant_outlet_vertical: 'fnb',
  phone: PHONE,
  ...about,
});
const post = (path: string, body: object) => server.nobody.post(path, body);
const signup = (about: object = {}) => post('/v1/auth/signup', form(about));
const askCode = (about: object) => post('/v1/auth/otp/request', { purpose: 'signup', ...about });
const messageFrom = (from: string, text: string) =>
  post(server.ownPage('/v1/inbox/received').slice(server.url.length), { from, text });

test('opens a business with a proven number, once, and lets its owner in again', async () => {
  const client_request_id = randomUUID();
  expect((await signup({ client_request_id })).body.error).toBe('verification_required');
  const asked = await askCode({ phone: '0812-3456-789' });
  expect(asked.body).toMatchObject({ mode: 'send', channel: 'whatsapp', masked: '+62•••••••789' });
  expect(asked.body.dev_code).toBeUndefined();

  const otp_code = codeSentTo(server, PHONE);
  const made = await signup({ client_request_id, otp_code });
  expect(made.body).toMatchObject({ user: { kind: 'business_owner' }, skipped_identifiers: [] });
  // The answer got lost, and the till asks again.
  expect((await signup({ client_request_id, otp_code })).body.user).toEqual(made.body.user);
  expect((await signup({ client_request_id, owner_password: 'tebakan saja' })).body.error).toBe(
    'identifier_in_use',
  );
  expect(server.store.locate(tenants, {})).toHaveLength(1);

  const login = await post('/v1/auth/login', { phone: '0812 3456 789', password: 'rahasia-dapur' });
  expect(login.body.user).toEqual(made.body.user);
});

test.each([
  ['retail', undefined, true],
  ['fnb', 'warung_makan', true],
  ['fnb', 'coffee_shop', false],
  ['fnb', undefined, false],
])('a new business (%s, %s) sells on account from its first day: %s', async (vertical, type, isOffered) => {
  await askCode({ phone: PHONE });
  const otp_code = codeSentTo(server, PHONE);
  await signup({ otp_code, first_tenant_outlet_vertical: vertical, ...(type && { business_type: type }) });
  const db = server.store.business(server.store.locate(tenants, {})[0]!);
  const [outlet] = db.list(outlets);
  const ways = paymentMethodsOf(db, outlet!.id).flatMap(({ method, enabled }) => (enabled ? method : []));
  expect(ways.includes('tab')).toBe(isOffered);
});

test('a proven address works for the rest of the sign-up, and for that address only', async () => {
  await askCode({ email: ` ${EMAIL.toUpperCase()}` });
  const code = codeSentTo(server, EMAIL);
  const { email_proof } = (await post('/v1/auth/otp/verify', { purpose: 'signup', email: EMAIL, code })).body;
  expect((await signup({ email_proof, owner_email: 'lain@kedai.test' })).body.error).toBe(
    'email_proof_invalid',
  );
  expect((await signup({ email_proof, owner_password: 'pendek' })).body.error).toBe('password_too_short');
  expect((await signup({ email_proof })).status).toBe(200);
  expect((await signup({ email_proof, phone: '' })).body.error).toBe('email_proof_invalid');
});

test('a message from the number proves it, to the device that asked', async () => {
  server.inbox.whatsApp = 'reverse';
  const asked = (await askCode({ phone: PHONE, holds_secret: true })).body;
  expect(asked.mode).toBe('reverse');
  const text = new URL(asked.wa_url).searchParams.get('text')!;
  const status = async (secret = asked.holder_secret) => {
    const path = `/v1/auth/otp/status?token=${asked.token}&phone=`;
    return (await server.nobody.get(path, { 'X-OTP-Holder-Secret': secret })).body.status;
  };
  const otp_token = `${asked.token}.${asked.holder_secret}`;

  expect(await status()).toBe('pending');
  expect((await signup({ otp_token })).body.error).toBe('not_verified');
  await messageFrom('+628999999999', text);
  expect(await status()).toBe('wrong_sender');
  await messageFrom('08123456789', text);
  expect([await status(), await status('another')]).toEqual(['verified', 'expired']);

  expect((await signup({ otp_token: asked.token })).body.error).toBe('invalid_otp');
  expect((await signup({ otp_token })).status).toBe(200);
  expect(await status()).toBe('consumed');
  expect((await signup({ otp_token, owner_email: '' })).body.error).toBe('otp_consumed');
});

test('after five wrong codes the right one is dead too, and old ones are', async () => {
  await askCode({ phone: PHONE });
  const right = codeSentTo(server, PHONE);
  const wrong = right === '000000' ? '000001' : '000000';
  for (let i = 0; i < 5; i++) expect((await signup({ otp_code: wrong })).body.error).toBe('invalid_otp');
  expect((await signup({ otp_code: right })).body.error).toBe('invalid_otp');

  await askCode({ phone: PHONE });
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 });
  expect((await signup({ otp_code: codeSentTo(server, PHONE) })).body.error).toBe('otp_expired');
});

test('nobody loses a number to someone who only wrote it down', async () => {
  const signUpWith = async (phone: string, about: object = {}) => {
    await askCode({ phone });
    return signup({ phone, otp_code: codeSentTo(server, phone), ...about });
  };
  const first = await signUpWith(PHONE);
  // The address is on the first account without proof; its owner comes now.
  await askCode({ email: EMAIL });
  const code = codeSentTo(server, EMAIL);
  const { email_proof } = (await post('/v1/auth/otp/verify', { purpose: 'signup', email: EMAIL, code })).body;
  const second = await signup({ email_proof });
  expect(second.body.skipped_identifiers).toEqual(['phone']);
  expect(server.store.server.get(accounts, first.body.user.user_id)).toMatchObject({
    phone_e164: PHONE,
    email: null,
  });
  expect((await signUpWith(PHONE)).body.error).toBe('identifier_in_use');

  // The warung was sold, and its former owner opens the next one.
  const account_id = first.body.user.user_id;
  const [sold] = server.store.locate(users, { account_id });
  const db = server.store.business(sold!);
  db.update(users, db.first(users, { account_id })!.id, { archived_at: new Date().toISOString() });
  const next = await signUpWith(PHONE);
  expect(next.body.user.kind).toBe('business_owner');
  expect(next.body.user.user_id).not.toBe(account_id);
});

test('says when WhatsApp is down, and sends no more than a few codes', async () => {
  server.inbox.whatsApp = 'down';
  expect((await askCode({ phone: PHONE })).body).toMatchObject({
    error: 'wa_unavailable',
    password_login: true,
  });
  server.inbox.whatsApp = 'send';
  const answers = [];
  for (let i = 0; i < 6; i++) answers.push((await askCode({ phone: PHONE })).status);
  expect(answers).toEqual([200, 200, 200, 200, 200, 429]);
});

test.each([
  ['billiard', 'nearest_500'],
  ['daging_ikan', 'nearest_100', 'retail'],
  ['coffee_shop', undefined],
])('a new %s rounds totals by %s', async (business_type, rounding, first_tenant_outlet_vertical = 'fnb') => {
  await askCode({ phone: '0812-3456-789' });
  const about = { business_type, first_tenant_outlet_vertical };
  const made = await signup({ ...about, otp_code: codeSentTo(server, PHONE) });
  expect(made.status).toBe(200);
  const [tenant] = server.store.locate(tenants, {});
  expect(server.store.business(tenant!).first(outlets, {})?.rounding_strategy ?? undefined).toBe(rounding);
});
