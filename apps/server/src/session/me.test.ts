/*
 * Tests what people can see about themselves, their businesses and their colleagues, depending on
 * how they signed in and on their role. One server serves all the tests, so each creates its own
 * businesses and looks only at those.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { tenants, users } from '../core/identity.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

test('an account sees all its businesses, whichever it works in', async () => {
  const [cafe, shop] = [await server.business({ name: 'Kafe' }), await server.business({ name: 'Toko' })];
  const { id } = cafe.owner.user;
  // A user row with the same `account_id` is what makes the cafe's owner an accountant in the
  // second business.
  shop.db.insert(users, { account_id: id, display_name: 'Ibu Uji', role: 'accountant', outlet_ids: [] });
  shop.db.update(tenants, shop.tenantId, { suspended_at: new Date().toISOString(), cash_rounding_step: 100 });

  const workplaces = (await cafe.owner.get('/v1/me/workplaces', { 'X-Tenant-ID': '' })).body.workplaces;
  // The lengths of the lists must match too, so this also proves that there are exactly two
  // workplaces. The suspended one is still listed, marked as such.
  expect(workplaces).toMatchObject([
    { tenant_name: 'Kafe', role: 'owner', suspended: false, outlets: [{ name: 'Tebet', address: '' }] },
    { tenant_name: 'Toko', role: 'accountant', suspended: true },
  ]);
  const access = (await cafe.owner.get('/v1/me/access')).body;
  expect(access).toMatchObject({
    user_id: id,
    tenants: [{ cash_rounding_step: 0 }, { cash_rounding_step: 100 }],
  });
});

test('a PIN, which an employer can reset, tells nothing of where else somebody works', async () => {
  const [cafe, own] = [await server.business({ name: 'Kafe' }), await server.business({ name: 'Warung' })];
  // The cashier's row is linked to the account that owns the other business, so there is something
  // that the PIN sign-in could give away.
  const cashier = await cafe.staff('cashier', { account_id: own.owner.user.id });
  for (const path of ['/v1/me/workplaces', '/v1/me/access']) {
    const { body } = await cashier.get(path);
    // Searches the whole answer as text, so the other business's name would be noticed in any
    // field.
    expect(JSON.stringify(body)).toContain('Kafe');
    expect(JSON.stringify(body)).not.toContain('Warung');
  }
  // Nobody but the owner sets an owner's PIN.
  cafe.db.update(users, cashier.user.id, { role: 'owner' });
  // The same client now sees both businesses: the role is read anew on each request, not fixed at
  // sign-in.
  expect((await cashier.get('/v1/me/access')).body.tenants).toHaveLength(2);
});

test('staff see their own business and person only', async () => {
  const cafe = await server.business();
  const cashier = await cafe.staff('cashier');
  // A single tenant in the list means that no other business on the shared server shows up.
  expect((await cashier.get('/v1/me/access')).body).toMatchObject({
    user_id: cashier.user.id,
    tenants: [{ id: cafe.tenantId }],
  });
  expect((await cafe.owner.get('/v1/me')).body).toMatchObject({
    resolved_role: 'business_owner',
    cashier_pin_set: false,
    has_password: false,
    identifier_status: { email: 'none', phone: 'none' },
  });
});

test('lists people for the till and, to those who manage them, the team', async () => {
  const cafe = await server.business();
  const [cashier, manager] = [await cafe.staff('cashier'), await cafe.staff('manager')];
  await cafe.staff('waiter', { archived_at: new Date().toISOString() });

  const roles = (body: { users: { role: string }[] }) => body.users.map(({ role }) => role);
  // The archived waiter is left out unless asked for, which makes three people here and four on
  // the next line.
  expect(roles((await cashier.get('/v1/users')).body)).toEqual(['owner', 'cashier', 'manager']);
  expect(roles((await cashier.get('/v1/users?include_archived=true')).body)).toHaveLength(4);

  expect((await cashier.get('/v1/team')).status).toBe(403);
  // The owner is listed under `members` and the others under `staff`. The cashier was refused this
  // list above, though `/v1/users` is open to them.
  const team = (await manager.get('/v1/team?include_archived=true')).body;
  expect(team).toMatchObject({
    viewer: { user_id: manager.user.id, business_role: '', can_invite_admin: false },
    members: [{ role: 'owner', is_self: false, has_till_pin: false }],
    staff: [{ role: 'cashier' }, { role: 'manager' }, { role: 'waiter', archived_at: expect.any(String) }],
  });
});
