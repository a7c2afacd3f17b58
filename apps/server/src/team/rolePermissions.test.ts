import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('what a business decides holds at once, for that business', async () => {
  const [shop, other] = [await server.business(), await server.business()];
  const [manager, elsewhere] = [await shop.staff('manager'), await other.staff('manager')];
  const change = { role: 'manager', capability: 'staff.manage', mode: 'deny' };
  const changed = await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  expect(changed.body.modes['staff.manage']).toMatchObject({
    configured: true,
    modes: { owner: 'allow', manager: 'deny' },
  });
  const row = changed.body.rows.find(({ key }: { key: string }) => key === 'staff.manage');
  expect(row).toMatchObject({ roles: { manager: false }, pin_roles: [] });
  expect([(await manager.get('/v1/team')).status, (await elsewhere.get('/v1/team')).status]).toEqual([
    403, 200,
  ]);
});

test.each([
  ['owner', 'staff.manage', 'deny', 'role_not_changeable'],
  ['admin', 'staff.manage', 'deny', 'role_not_changeable'],
  ['cashier', 'drone.fly', 'allow', 'capability_unknown'],
  ['cashier', 'staff.manage', 'self_pin', 'mode_not_allowed'],
  // Nobody asks for a PIN there.
  ['cashier', 'menu.item.edit', 'approval', 'mode_not_allowed'],
])('refuses %s %s %s', async (role, capability, mode, error) => {
  const shop = await server.business();
  const changes = [
    { role: 'waiter', capability: 'staff.manage', mode: 'allow' },
    { role, capability, mode },
  ];
  expect((await shop.owner.patch('/v1/role-permissions', { changes })).body.error).toBe(error);
  expect((await shop.owner.get('/v1/role-permissions')).body.modes).toEqual({});
});

test('a cashier reads the permissions and changes none', async () => {
  const cashier = await (await server.business()).staff('cashier');
  expect((await cashier.get('/v1/role-permissions')).status).toBe(200);
  expect((await cashier.patch('/v1/role-permissions', { changes: [] })).status).toBe(403);
});
