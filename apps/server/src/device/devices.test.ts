import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { accounts, devices, users } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { resources } from '../resources.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  shop = await server.business();
});
afterEach(() => {
  vi.useRealTimers();
});

const pair = (client: Client, about: object = {}) =>
  client.post('/v1/devices/pair-self', { install_id: 'tablet-1', platform: 'android', ...about });

test('the same installation at the same outlet stays the same device', async () => {
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  const first = await pair(shop.owner);
  expect(first.body).toMatchObject({ tenant_id: shop.tenantId, outlet_id: shop.outlet.id });
  const there = await pair(shop.owner, { outlet_id: depok.id });
  const back = await pair(shop.owner, { outlet_id: shop.outlet.id });
  expect(there.body.device_id).not.toBe(first.body.device_id);
  expect(back.body.device_id).toBe(first.body.device_id);

  const self = await new Client(server.url, first.body.token).get('/v1/devices/me');
  expect(self.body).toMatchObject({ outlet_name: 'Tebet', uses_kds: false, last_processed_seq: 0 });
});

test('no two tills of an outlet begin with the same numbers, which guests hear while nothing gets through', async () => {
  const tills = ['one', 'two', 'three'].map((install_id) => () => pair(shop.owner, { install_id }));
  const starts: number[] = [];
  for (const till of tills) starts.push((await till()).body.last_processed_seq);
  const [first, second, third] = starts as [number, number, number];
  // Further apart than a till sells while another catches up.
  expect(Math.min(second - first, third - second)).toBeGreaterThanOrEqual(1_000);
  // Whoever comes back goes on counting.
  expect((await tills[1]!()).body.last_processed_seq).toBe(second);
});

test('pairs only with outlets where the person may work', async () => {
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' });
  shop.db.update(users, shop.owner.user.id, { outlet_ids: [depok.id] });
  expect((await pair(shop.owner)).body.outlet_id).toBe(depok.id);
  expect((await pair(shop.owner, { outlet_id: shop.outlet.id })).body.error).toBe('outlet_not_accessible');
  const foreign = await server.business();
  expect((await pair(shop.owner, { outlet_id: foreign.outlet.id })).body.error).toBe('outlet_not_accessible');
  shop.db.update(outlets, depok.id, { archived_at: new Date().toISOString() });
  expect((await pair(shop.owner)).body.error).toBe('no_outlet');
});

test('a device that someone else removed comes back only with a new sign-in', async () => {
  const { device_id, token } = (await pair(shop.owner)).body;
  const manager = await shop.staff('manager');
  expect((await manager.delete(`/v1/devices/${device_id}`)).status).toBe(204);
  expect((await new Client(server.url, token).get('/v1/devices/me')).body.error).toBe('device_revoked');
  expect((await manager.get('/v1/devices')).body.devices).toEqual([]);
  expect((await pair(shop.owner)).body.error).toBe('device_revoked');
  expect((await pair(shop.ownerElsewhere())).body.device_id).toBe(device_id);
});

test('a till that was lost serves neither its account nor whoever has a PIN', async () => {
  const { device_id, token } = (await pair(shop.owner)).body;
  const sari = await shop.staff('cashier', { display_name: 'Sari' });
  const manager = await shop.staff('manager');
  const signIn = () =>
    new Client(server.url, token).post('/v1/auth/pin', { user_id: sari.user.id, pin: '1234' });
  const atTheTill = new Client(server.url, (await signIn()).body.token);
  expect((await atTheTill.get('/v1/devices')).body.devices).toMatchObject([
    { id: device_id, last_user: 'Sari' },
  ]);

  await manager.delete(`/v1/devices/${device_id}`);
  for (const lost of [
    await atTheTill.get('/v1/outlets'),
    await shop.owner.get('/v1/outlets'),
    await signIn(),
  ]) {
    expect([lost.status, lost.body.error]).toEqual([403, 'device_revoked']);
  }
  // Nor in another business of the same account.
  const branch = await server.business();
  await branch.staff('manager', { account_id: shop.owner.user.id });
  const there = await shop.owner.in(branch.tenantId).get('/v1/outlets');
  expect(there.body.error).toBe('device_revoked');
  // The owner's phone, and Sari at another till, go on.
  expect((await shop.ownerElsewhere().in(shop.tenantId).get('/v1/outlets')).status).toBe(200);
  expect((await sari.get('/v1/outlets')).status).toBe(200);
});

test('a till that was taken off the list gets into no address that is for people', async () => {
  const { device_id, token } = (await pair(shop.owner)).body;
  // Another account has signed in there since.
  const { user } = await shop.staff('admin');
  const { id: account_id } = server.store.server.insert(accounts, {
    display_name: 'Budi',
    session_version: 1,
  });
  shop.db.update(users, user.id, { account_id });
  const admin = server.signIn(account_id);
  await admin.get('/v1/me', { 'X-Till': `${device_id} 0 ${token}` });
  const till = new Client(server.url, token);
  const { body } = await till.post('/v1/auth/pin', { user_id: user.id, pin: '1234' });
  await (await shop.staff('manager')).delete(`/v1/devices/${device_id}`);

  const bearers = { till, pin: new Client(server.url, body.token), owner: shop.owner, admin };
  const routes = resources.flatMap((each) => each.routes).filter(({ reach }) => reach === 'person');
  expect(routes.length).toBeGreaterThan(10);
  const open: string[] = [];
  for (const { method, path } of routes) {
    for (const [who, client] of Object.entries(bearers)) {
      const answer = await client.send(method, path);
      if (answer.body?.error !== 'device_revoked') open.push(`${method} ${path} by ${who}`);
    }
  }
  expect(open).toEqual([]);
  const anew = server.signIn(account_id).in(shop.tenantId);
  expect((await pair(anew)).body.device_id).toBe(device_id);
  expect((await admin.get('/v1/me')).body.error).toBe('device_revoked');
});

test('a till that the data file doesn’t know any more comes back with what it has sold', async () => {
  const { device_id, token } = (await pair(shop.owner)).body;
  const manager = await shop.staff('manager');
  await openTill(shop);
  const body = { ...aSale(shop.outlet.id), device_id, device_seq: 5 };
  // As after an older copy of the data was restored.
  shop.db.remove(devices, device_id);
  expect((await manager.outbox.post('/v1/sales', body)).status).toBe(404);
  const till = { 'X-Till': `${device_id} 1 ${token}` };
  expect((await manager.outbox.post('/v1/sales', body, till)).status).toBe(200);
  expect((await pair(shop.ownerElsewhere())).body.device_id).toBe(device_id);

  await manager.delete(`/v1/devices/${device_id}`);
  expect((await new Client(server.url, token).get('/v1/devices/me', till)).body.error).toBe('device_revoked');
});

test('a till that moved away and removed itself may come back', async () => {
  const { device_id } = (await pair(shop.owner)).body;
  await shop.owner.delete(`/v1/devices/${device_id}`);
  expect((await pair(shop.owner)).status).toBe(200);
});

test('a cashier removes no device of others', async () => {
  const { device_id } = (await pair(shop.owner)).body;
  expect((await (await shop.staff('cashier')).delete(`/v1/devices/${device_id}`)).status).toBe(403);
});

test('a pairing code opens one device, once, for ten minutes', async () => {
  const order = { outlet_id: shop.outlet.id, device_kind: 'kds' };
  const newCode = async () => (await shop.owner.post('/v1/devices/pairing-codes', order)).body.code;
  const redeem = (pairing_code: string) => server.nobody.post('/v1/devices/pair', { pairing_code });
  const code = await newCode();
  const told: unknown[] = [];
  server.events.subscribe(({ tenantId, event }) => void told.push([tenantId, event]));
  const { status, body } = await redeem(` ${code.toLowerCase()} `);
  expect([status, body.device_kind, body.tenant_id]).toEqual([200, 'kds', shop.tenantId]);
  expect(told).toEqual([[shop.tenantId, { kind: 'settings_changed' }]]);
  expect((await redeem(code)).body.error).toBe('pairing_code_invalid');

  const late = await newCode();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 });
  expect((await redeem(late)).status).toBe(400);
});

test('nobody tries out pairing codes, not even between right ones', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
  const redeem = (pairing_code: string) => server.nobody.post('/v1/devices/pair', { pairing_code });
  const order = { outlet_id: shop.outlet.id, device_kind: 'kds' };
  for (let i = 0; i < 6; i++) await redeem(`BBBB${i + 10}`);
  const { code } = (await shop.owner.post('/v1/devices/pairing-codes', order)).body;
  expect((await redeem(code)).status).toBe(200);
  const later = [];
  for (let i = 0; i < 5; i++) later.push((await redeem(`CCCC${i + 10}`)).status);
  expect(later).toEqual([400, 400, 400, 400, 429]);

  vi.setSystemTime(Date.now() + 3_600_000);
  const guesses = Array.from({ length: 30 }, (_, i) =>
    server.nobody.post('/v1/devices/pair', { pairing_code: `AAAA${i + 10}` }),
  );
  const statuses = (await Promise.all(guesses)).map(({ status }) => status);
  expect(statuses.filter((status) => status === 400)).toHaveLength(10);
  expect(statuses.filter((status) => status === 429)).toHaveLength(20);
});

test('owners see which version a till has and what it still has to send', async () => {
  const { owner } = await server.business();
  const { device_id } = (await owner.post('/v1/devices/pair-self', {})).body;
  await owner.get('/v1/outlets', { 'X-Till': `${device_id} 3 secret 1.2.0` });
  const { devices } = (await owner.get('/v1/devices')).body;
  expect(devices).toMatchObject([{ id: device_id, app_version: '1.2.0', outbox_pending: 3 }]);
});
