/*
 * Checks by which channels a shop's receipts, codes, invitations and daily sums go out, and what
 * becomes of them where a channel is missing or fails. `start` runs a server with the connections
 * of a test, `openShop` puts a shop with one paid sale on it, and `tryAll` boils down to a few
 * words what its till and owner can send. The mail and WhatsApp services are played by `outside`,
 * which the tests share: they switch its behaviour and read what arrived, and `afterEach` puts it
 * back and closes the servers.
 */
import { randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { addDays, businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { sendBookingMessages } from '../booking/bookingMessages.ts';
import { serviceBookings } from '../booking/rows.ts';
import { openSalon } from '../booking/salon.fixture.ts';
import { accounts, tenants, users } from '../core/identity.ts';
import { sendSalesSummaries } from '../reports/sendSalesSummaries.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { Client } from '../testing/client.ts';
import { type Outside, startOutside } from '../testing/outside.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let outside: Outside;
const open: TestServer[] = [];
beforeAll(async () => {
  outside = await startOutside();
});
// `void` keeps the spy from being returned: Vitest takes a function returned by `beforeEach` for a
// cleanup and would call it after the test.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterAll(() => outside.close());
afterEach(async () => {
  // `outside` is started once for all these tests, so one that made it refuse or fail would spoil
  // the next without this.
  outside.mail = 'takes';
  outside.whatsApp = { status: 200 };
  outside.mails.length = 0;
  outside.chats.length = 0;
  for (const server of open.splice(0)) await server.close();
});

async function start(connections = {}, dataDir?: string) {
  const settings = { url: 'https://melati.example' };
  const server = await startTestServer({
    settings,
    connections,
    jobs: [sendSalesSummaries, sendBookingMessages],
    ...(dataDir && { dataDir }),
  });
  open.push(server);
  return server;
}

const TODAY = new Date().toISOString();
/**
 * Numbers the owners' addresses, so that two shops on one server don't share one.
 */
let shops = 0;

/** Its owner has answered from their address, and its first guest has paid. */
async function openShop(server: TestServer, isReal = true) {
  const shop = await server.business({ name: 'Warung Melati', isReal });
  const owner = { email: `ani${shops++}@melati.example` };
  const account = { ...owner, email_verified_at: TODAY, locale: 'en-US' };
  // The address stands in two places under the same id: with the account, where it counts as
  // verified, and with the shop's own users.
  server.store.server.update(accounts, shop.owner.user.id, account);
  shop.db.update(users, shop.owner.user.id, owner);
  await shop.owner.patch('/v1/tenant', { discount_owner_code: true });
  const till = await openTill(shop);
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id))).body;
  const receipt = (body: object) => till.post(`/v1/orders/${order_id}/receipt/send`, body);
  return { ...shop, till, email: owner.email, receipt };
}

/** What a till offers, and what becomes of it. */
async function tryAll({ till, owner, tenantId, outlet, receipt }: Awaited<ReturnType<typeof openShop>>) {
  const invite = (contact: object) =>
    owner.post(`/v1/business/${tenantId}/invitations`, { role: 'admin', display_name: 'Budi', ...contact });
  // The order matters: an error wins over a failed delivery, and that over a message kept on the
  // server. An answer with none of the three counts as 'sent'.
  const outcome = ({ body: { error, is_kept, delivery_failed } }: Awaited<ReturnType<typeof invite>>) =>
    error ?? (delivery_failed ? 'failed' : is_kept ? 'kept' : 'sent');
  // This only asks who could get a code. The requests below run one after the other, since each is
  // awaited in its place, so mails arrive in that order: receipts, then invitations.
  const { body: codes } = await till.get(`/v1/discount-codes/recipients?outlet_id=${outlet.id}`);
  return {
    ways: (await till.get('/v1/me/access')).body.sends_by,
    receipts: [
      outcome(await receipt({ channel: 'wa', phone: '08123456789' })),
      outcome(await receipt({ channel: 'email', email: 'tamu@example.com' })),
    ],
    owners: codes.recipients.length,
    invitations: [
      outcome(await invite({ phone_e164: '08123456788' })),
      outcome(await invite({ email: 'budi@example.com' })),
      outcome(await invite({ phone_e164: '08123456787', email: 'sri@example.com' })),
    ],
  };
}

const sample = {
  ways: ['whatsapp', 'email'],
  receipts: ['kept', 'kept'],
  owners: 1,
  invitations: ['kept', 'kept', 'kept'],
};

test('nothing pretends: a shop writes only by what is connected, and a sample to nobody outside', async () => {
  const alone = await start();
  expect(await tryAll(await openShop(alone))).toEqual({
    ways: [],
    receipts: ['wa_unavailable', 'email_send_failed'],
    owners: 0,
    // Whoever runs the server passes them on.
    invitations: ['kept', 'kept', 'kept'],
  });
  expect(await tryAll(await openShop(alone, false))).toEqual(sample);

  const { whatsAppUrl, whatsAppAuth, whatsAppBody, ...byMail } = outside.settings;
  const connected = await start(byMail);
  // The sample comes first, while nothing has been sent yet: the two empty lists show that it
  // reached nobody outside although mail is connected.
  expect(await tryAll(await openShop(connected, false))).toEqual(sample);
  expect([outside.mails, outside.chats]).toEqual([[], []]);
  // With mail connected, an invitation to a number alone is refused, where the server without
  // connections kept it. The third has a number and an address, and goes by mail.
  expect(await tryAll(await openShop(connected))).toEqual({
    ways: ['email'],
    receipts: ['wa_unavailable', 'sent'],
    owners: 1,
    invitations: ['wa_unavailable', 'sent', 'sent'],
  });
  expect(outside.mails.map(({ to }) => to[0])).toEqual([
    'tamu@example.com',
    'budi@example.com',
    'sri@example.com',
  ]);
});

test('a receipt that didn’t go doesn’t count', async () => {
  const { receipt } = await openShop(await start(outside.settings));
  const send = async () => (await receipt({ channel: 'email', email: 'tamu@example.com' })).body;
  outside.mail = 'refuses';
  // Eleven refusals in a row give the same error each time, not one about too many tries, and the
  // twelfth receipt still goes.
  for (let at = 0; at < 11; at++) expect((await send()).error).toBe('email_send_failed');
  outside.mail = 'takes';
  expect(await send()).toEqual({ to: 'tamu@example.com' });
});

test('the sums of a day that nobody got come an hour later, also when the next day has begun', async () => {
  const server = await start(outside.settings);
  const shop = await openShop(server);
  const clock = outletClock(shop.outlet);
  // The start of the business day after the one in which `openShop` made its sale, in
  // milliseconds. The hours given to `run` count from here.
  const midnight = businessDayStart(addDays(businessToday(Date.now(), clock), 1), clock).getTime();
  const at = (hours: number) => new Date(midnight + hours * 3_600_000).toISOString();
  // Runs the jobs as if it were that hour, waits until their messages are settled, and takes the
  // mails out, so that each call sees only its own.
  const run = async (hours: number) => {
    server.timer.run(at(hours));
    await server.messages.settled();
    return outside.mails
      .splice(0)
      .map(({ to, content }) => [to[0], /^Money received: .*$/m.exec(content)?.[0]]);
  };
  outside.mail = 'refuses';
  expect(await run(6)).toEqual([]);
  outside.mail = 'takes';
  // The refused try was 6 hours into the day. 6.9 is 54 minutes after it, so nothing comes yet;
  // 7.1 is 66 minutes after it, and the sums go out. At 9 they aren't sent again.
  expect(await run(6.9)).toEqual([]);
  expect(await run(7.1)).toEqual([[shop.email, 'Money received: Rp 28.000']]);
  expect(await run(9)).toEqual([]);
});

test('what was proven by the inbox opens the account, and hears nothing before a code has arrived there', async () => {
  const dataDir = await mkdtemp(join(tmpdir(), 'meradin-'));
  const email = 'ani@gmial.example';
  const password = 'rahasia-dapur';
  const before = await start({}, dataDir);
  const asked = await before.nobody.post('/v1/auth/otp/request', { purpose: 'signup', email });
  expect(asked.body.is_kept).toBe(true);
  const proof = { purpose: 'signup', email, code: codeSentTo(before, email) };
  const { email_proof } = (await before.nobody.post('/v1/auth/otp/verify', proof)).body;
  await before.nobody.post('/v1/auth/signup', {
    owner_email: email,
    owner_password: password,
    email_proof,
    phone: '',
    owner_display_name: 'Ani',
    business_legal_name: '',
    business_display_name: 'Warung Ani',
    first_tenant_display_name: 'Warung Ani',
    first_tenant_legal_name: '',
    first_tenant_outlet_code: 'OUT01',
    first_tenant_outlet_vertical: 'fnb',
  });
  // Closed before the next server opens the same directory, and taken out of `open` so that
  // `afterEach` doesn't close it again.
  await open.pop()!.close();

  const server = await start(outside.settings, dataDir);
  const { body: session } = await server.nobody.post('/v1/auth/login', { email, password });
  const [tenantId] = server.store.locate(users, { account_id: session.user.user_id });
  const owner = new Client(server.url, session.token, tenantId);
  const heard = async () => [
    (await owner.get('/v1/me')).body.identifier_status.email,
    (await owner.get('/v1/sales-summary-settings/me')).body.daily_email,
  ];
  // The login works with the address, but the code that proved it was kept on the server and not
  // delivered, so the address is unverified and no daily mail is set.
  expect(await heard()).toEqual(['unverified', undefined]);
  await owner.post('/v1/auth/verify-identifier/request', { channel: 'email' });
  const otp_code = /\b\d{6}\b/.exec(outside.mails[0]!.content)![0];
  await owner.post('/v1/auth/verify-identifier/confirm', { channel: 'email', otp_code });
  expect(await heard()).toEqual(['verified', true]);
  await rm(dataDir, { recursive: true });
});

test('an owner’s code comes by e-mail where WhatsApp fails, in their language, and counts', async () => {
  const { till, owner, outlet, db, email } = await openShop(await start(outside.settings));
  const phone_e164 = '+628123456789';
  // With a number the owner is written to by WhatsApp as well, so there is a try that can fail.
  db.update(users, owner.user.id, { phone_e164 });
  outside.whatsApp = { status: 500 };
  const discount = {
    outlet_id: outlet.id,
    cart_ref: 'this-cart',
    order_ref: 'Budi',
    amount: 50_000,
    base: 100_000,
  };
  const { body } = await till.post('/v1/discount-codes', { ...discount, recipient_user_id: owner.user.id });
  expect(body).toMatchObject({ sent: { whatsapp: false, email: true }, sends_left: 2 });
  expect([outside.chats.length, outside.mails[0]!.to]).toEqual([1, [email]]);
  const code = /tell the cashier the code (\d{6})/.exec(outside.mails[0]!.content)![1];
  const typed = { client_event_id: randomUUID(), code };
  expect((await till.post(`/v1/discount-codes/${body.discount_code_id}/verify`, typed)).status).toBe(200);
});

test('whoever only knows a number doesn’t learn whether somebody has an address behind it', async () => {
  const server = await start(outside.settings);
  const shop = await openShop(server);
  const phone_e164 = '+628123456789';
  server.store.server.update(accounts, shop.owner.user.id, { phone_e164, phone_verified_at: TODAY });
  // Mail to the address behind the known number fails now, while the other number belongs to
  // nobody here. Both answers have to be alike even so.
  outside.mail = 'refuses';
  const ask = async (phone: string) => {
    const { body } = await server.nobody.post('/v1/auth/otp/request', {
      purpose: 'login',
      channel: 'email',
      phone,
    });
    // Blanked because the two requests are made at different moments.
    return { ...body, expires_at: '' };
  };
  expect(await ask(phone_e164)).toEqual(await ask('+628123456780'));
});

test('a shop that writes to its customers itself isn’t told of each who got no message', async () => {
  const server = await start();
  const { book, shop } = await openSalon(server);
  shop.db.update(tenants, shop.tenantId, { is_sample: false });
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  await book(`${tomorrow} 10:00`, { contact_phone_e164: '0812 0000 177' });
  // At noon nobody is asleep.
  server.timer.run(`${new Date().toISOString().slice(0, 10)}T05:00:00.000Z`);
  // Neither confirmed nor marked as unreached. The list also has to hold exactly this one booking.
  expect(shop.db.list(serviceBookings)).toMatchObject([{ unreached_at: null, confirm_sent_at: null }]);
});
