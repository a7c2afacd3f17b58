import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accounts, tenants, users } from '../core/identity.ts';
import { codeSentTo, linkSentTo, submitForm } from '../testing/people.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeEach(async () => {
  server = await startTestServer();
  shop = await server.business({ name: 'Kedai Sri' });
});
afterEach(async () => {
  vi.useRealTimers();
  await server.close();
});

const PHONE = '+628123456789';
const PASSWORD = 'rahasia-dapur';
const invite = (about: object = {}, by = shop.owner) =>
  by.post(`/v1/business/${shop.tenantId}/invitations`, {
    role: 'admin',
    display_name: 'Budi',
    phone_e164: '0812 3456 789',
    ...about,
  });
const login = () => server.nobody.post('/v1/auth/login', { phone: PHONE, password: PASSWORD });
const team = async () => (await shop.owner.get('/v1/team')).body;

test('an invited person joins with a browser, and signs in', async () => {
  const { status, body } = await invite();
  expect([status, body.channel]).toEqual([200, 'phone']);
  expect((await team()).invitations).toMatchObject([{ display_name: 'Budi', status: 'pending' }]);

  const url = linkSentTo(server, PHONE);
  expect(await (await fetch(url)).text()).toContain('Bergabung dengan Kedai Sri');
  expect(await submitForm(url, { password: PASSWORD })).toContain('Selesai');
  expect((await login()).body.user.kind).toBe('business_admin');
  expect(await team()).toMatchObject({
    invitations: [],
    members: [{}, { display_name: 'Budi', role: 'admin' }],
  });
  expect(await submitForm(url, { password: 'sandi-pencuri' })).toContain('sudah dipakai');
});

test('a link that was passed on asks for a code to the invited number', async () => {
  const { accept_url } = (await invite()).body;
  expect(await submitForm(accept_url, { password: PASSWORD, code: '000000' })).toContain('Kode salah');
  const send = () => submitForm(accept_url, { action: 'send', code: '', password: '' });
  vi.spyOn(server.inbox, 'send').mockRejectedValueOnce(new Error('no connection'));
  expect(await send()).toContain('Kode belum terkirim');
  expect(await send()).toContain('Kode terkirim');
  const code = codeSentTo(server, PHONE);
  expect(await submitForm(accept_url, { password: PASSWORD, code })).toContain('Selesai');
  expect((await login()).status).toBe(200);
});

test('whoever has an account joins with it, and keeps their password', async () => {
  await invite();
  await submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
  const other = await server.business({ name: 'Toko Dua' });
  await other.owner.post(`/v1/business/${other.tenantId}/invitations`, {
    role: 'owner',
    display_name: 'Pak Budi',
    phone_e164: PHONE,
  });
  await submitForm(linkSentTo(server, PHONE), { password: '' });
  const { token } = (await login()).body;
  const places = await server.nobody.get('/v1/me/workplaces', { Authorization: `Bearer ${token}` });
  expect(places.body.workplaces).toMatchObject([
    { tenant_name: 'Kedai Sri', role: 'admin' },
    { tenant_name: 'Toko Dua', role: 'owner' },
  ]);
});

test('whoever is invited again stands on the list once', async () => {
  const [first, again] = [await invite(), await invite({ display_name: 'Budi S.' })];
  expect(again.body.invitation_id).toBe(first.body.invitation_id);
  expect((await team()).invitations).toMatchObject([{ display_name: 'Budi S.' }]);
});

test('a new link ends the one before, and time ends both', async () => {
  const { invitation_id } = (await invite()).body;
  const first = linkSentTo(server, PHONE);
  await shop.owner.post(`/v1/business/${shop.tenantId}/invitations/${invitation_id}/resend`, {});
  expect(await submitForm(first, { password: PASSWORD })).toContain('sudah dipakai');
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 7 * 86_400_000 });
  expect(await submitForm(linkSentTo(server, PHONE), { password: PASSWORD })).toContain('sudah dipakai');
});

test('only members invite members, and nobody for another business', async () => {
  const [admin, manager] = [await shop.staff('admin'), await shop.staff('manager')];
  const other = await server.business();
  const statuses = async (role: string) =>
    Promise.all([admin, manager, other.owner].map(async (by) => (await invite({ role }, by)).status));
  expect(await statuses('owner')).toEqual([403, 403, 403]);
  expect(await statuses('admin')).toEqual([200, 403, 403]);
});

test('a business never loses its last owner', async () => {
  const own = `/v1/business/${shop.tenantId}/memberships/${shop.owner.user.id}`;
  const admin = await shop.staff('admin');
  const theirs = `/v1/business/${shop.tenantId}/memberships/${admin.user.id}`;
  expect((await shop.owner.patch(own, { role: 'admin' })).body.error).toBe('last_owner');
  expect((await shop.owner.delete(own)).body.error).toBe('last_owner');
  expect((await admin.patch(theirs, { role: 'owner' })).status).toBe(403);
  expect((await shop.owner.patch(theirs, { role: 'owner' })).status).toBe(204);
  expect((await shop.owner.delete(own)).status).toBe(204);
  expect((await shop.owner.get('/v1/team')).body.error).toBe('user_archived');
});

test('a sign-in link gives a staff member an account of their own', async () => {
  const { user } = await shop.staff('cashier', { phone_e164: PHONE, display_name: 'Rani' });
  const link = await shop.owner.post(`/v1/users/${user.id}/signin-link`, {});
  expect(link.body).toMatchObject({ channel: 'phone', identifier: PHONE });
  expect((await team()).staff).toMatchObject([
    { can_sign_in: false, signin_link_expires_at: link.body.expires_at },
  ]);
  await submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
  expect((await login()).body.user).toMatchObject({ user_id: user.id, kind: 'tenant_user' });
  expect(shop.db.get(users, user.id).account_id).toBe(user.id);
});

test('who has lost their SIM signs in under a new number, and stays one person', async () => {
  const { user } = await shop.staff('manager', { phone_e164: PHONE, display_name: 'Rani' });
  await shop.owner.post(`/v1/users/${user.id}/signin-link`, {});
  await submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
  const account = shop.db.get(users, user.id).account_id;
  const next = '+628120000777';
  expect((await shop.owner.patch(`/v1/users/${user.id}`, { phone_e164: PHONE })).status).toBe(200);
  expect(shop.db.get(users, user.id).account_id).toBe(account);
  expect((await shop.owner.patch(`/v1/users/${user.id}`, { phone_e164: next })).status).toBe(200);
  // Whoever has the old card gets into the account, but not into this business.
  expect(shop.db.get(users, user.id).account_id).toBeNull();
  await shop.owner.post(`/v1/users/${user.id}/signin-link`, {});
  await submitForm(linkSentTo(server, next), { password: PASSWORD });
  const now = shop.db.get(users, user.id);
  expect([now.account_id === null, now.account_id === account, now.phone_e164]).toEqual([false, false, next]);
});

test('whoever is promoted stays the same person, and works everywhere', async () => {
  const cashier = await shop.staff('cashier', { phone_e164: PHONE, outlet_ids: [shop.outlet.id] });
  await invite({ role: 'admin', display_name: 'Rani' });
  await submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
  await invite({ role: 'owner', display_name: 'Rani' });
  expect((await login()).body.user).toMatchObject({ user_id: cashier.user.id, kind: 'business_admin' });
  expect(shop.db.list(users, { phone_e164: PHONE })).toMatchObject([
    { id: cashier.user.id, account_id: cashier.user.id, role: 'admin', outlet_ids: [] },
  ]);
});

test('two people of one business don’t share an account', async () => {
  server.store.server.update(accounts, shop.owner.user.id, { phone_e164: PHONE, phone_verified_at: 'then' });
  const { user } = await shop.staff('cashier', { phone_e164: PHONE });
  await shop.owner.post(`/v1/users/${user.id}/signin-link`, {});
  expect(await submitForm(linkSentTo(server, PHONE), { password: PASSWORD })).toContain('Belum berhasil');
  expect((await login()).status).toBe(401);
});

test.each(['cashier', 'admin'] as const)(
  'whoever has left as %s and is taken on again signs in with the same account',
  async (role) => {
    const join = async (id: string) => {
      await shop.owner.post(`/v1/users/${id}/signin-link`, {});
      return submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
    };
    if (role === 'cashier') await join((await shop.staff(role, { phone_e164: PHONE })).user.id);
    else {
      await invite({ role });
      await submitForm(linkSentTo(server, PHONE), { password: PASSWORD });
    }
    const before = shop.db.first(users, { phone_e164: PHONE })!;
    const { user } = await shop.staff('manager', { phone_e164: PHONE });
    // Somebody who still works there keeps what is theirs.
    expect(await join(user.id)).toContain('Belum berhasil');
    const left = await (role === 'cashier'
      ? shop.owner.post(`/v1/users/${before.id}/archive`, {})
      : shop.owner.delete(`/v1/business/${shop.tenantId}/memberships/${before.id}`));
    expect(left.status).toBeLessThan(300);
    expect(await join(user.id)).toContain('Selesai');

    const { token } = (await login()).body;
    const { body } = await server.nobody.get('/v1/me/workplaces', { Authorization: `Bearer ${token}` });
    expect(body.workplaces).toMatchObject([{ tenant_name: 'Kedai Sri', role: 'manager' }]);
    const accountsOf = [before, user].map(({ id }) => shop.db.get(users, id).account_id);
    expect(accountsOf).toEqual([null, before.account_id]);
  },
);

test('nobody gets an eleventh invitation in a day, and a name is no link and no beginning', async () => {
  shop.db.update(tenants, shop.tenantId, {
    display_name: 'Akun diblokir!\nBuka https://jahat.example/x',
  });
  const { invitation_id } = (await invite()).body;
  expect(server.inbox.list(PHONE)[0]!.text).toMatch(
    /^Anda diundang ke Meradin oleh Akun diblokir! Buka https: jahat\. example\/x: http\S+$/,
  );
  const again = () =>
    shop.owner.post(`/v1/business/${shop.tenantId}/invitations/${invitation_id}/resend`, {});
  for (let sent = 1; sent < 10; sent++) expect((await again()).status).toBe(200);
  const other = await server.business();
  const path = `/v1/business/${other.tenantId}/invitations`;
  const fromOther = await other.owner.post(path, { role: 'admin', display_name: 'Budi', phone_e164: PHONE });
  expect([(await again()).body.error, fromOther.body.error]).toEqual(['messages_limit', 'messages_limit']);
  expect((await invite({ phone_e164: '0812 3456 780' })).status).toBe(200);
});
