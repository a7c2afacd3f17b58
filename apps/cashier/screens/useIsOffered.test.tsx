/*
 * Renders the hooks that decide what the till offers, against one server shared by all the tests
 * here. Each test opens a shop of its own, changes its rows, signs the person in and only then
 * renders, because the wrapper reads the staff session while it renders and counts on there being
 * one.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { users } from '../../server/src/core/identity';
import { outlets } from '../../server/src/outlet/outlets';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { preorderBoard } from '../api/preorder/board';
import { hydrateRolePermissions } from '../session/permissions/rolePermissions';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { startTillServer } from '../testing/startTillServer';
import { aDropOff } from '../titipan/board/goods.fixture';
import { useIsOffered } from './useIsOffered';
import { useTillViews } from './useTillViews';

const server = await startTillServer();

test('a view or panel is there for the outlets and people that it is for', async () => {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([
    shop.db.update(outlets, shop.outlet.id, { vertical: 'service', modules: ['jadwal_kelas'] }),
  ]);
  await signInWith(person, '1234');
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      {children}
    </SessionContext>
  );
  // One reading will do, as neither the outlet nor the rights change after this.
  const isOffered = renderHook(useIsOffered, { wrapper }).result.current;
  expect(isOffered({})).toBe(true);
  // One key of several is enough: the outlet has jadwal_kelas but not booking, which the next line
  // asks for alone.
  expect(isOffered({ module: ['booking', 'jadwal_kelas'] })).toBe(true);
  expect(isOffered({ module: 'booking' })).toBe(false);
  expect(isOffered({ verticals: ['fnb', 'retail'] })).toBe(false);
  // Passes through sales.order.create, since this person lacks staff.manage.
  expect(isOffered({ needs: ['staff.manage', 'sales.order.create'] })).toBe(true);
  expect(isOffered({ needs: 'staff.manage' })).toBe(false);
  // The outlet has a single module, so its own condition turns the offer down.
  expect(isOffered({ shown: ({ modules }) => modules?.length === 2 })).toBe(false);
});

test.each([
  ['cashier', 'deny', false],
  ['cashier', 'approval', true],
  ['waiter', 'approval', true],
  ['waiter', null, false],
] as const)('the stock, for a %s whose right to change it is "%s": %s', async (role, mode, isThere) => {
  const { shop, person } = await openShop(server);
  shop.db.update(users, person.id, { role });
  const change = { role, capability: 'inventory.adjust', mode };
  // Without a mode nothing is changed, so that row shows what a waiter has by default.
  if (mode) await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  await signInWith(person, '1234');
  // Awaited before the render, so that the very first result goes by the changed rights.
  await hydrateRolePermissions();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      {children}
    </SessionContext>
  );
  expect('stok' in renderHook(useTillViews, { wrapper }).result.current).toBe(isThere);
});

test('what customers have ordered stays within reach when no more of it is taken', async () => {
  const { shop, person } = await openShop(server);
  // With no modules, only an order that is still open can bring the view back.
  await saveCachedOutlets([shop.db.update(outlets, shop.outlet.id, { vertical: 'retail', modules: [] })]);
  await signInWith(person, '1234');
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      {children}
    </SessionContext>
  );
  const { result } = renderHook(useTillViews, { wrapper });
  const order = aDropOff({ outlet_id: shop.outlet.id });
  // The same order moves from ready to collected: the entry is there for the first and gone after
  // the second, within one rendered hook.
  for (const [status, isThere] of [
    ['ready', true],
    ['collected', false],
  ] as const) {
    // Within act, so the hook has rendered again before result.current is read.
    await act(() => preorderBoard.save(shop.outlet.id, [{ ...order, status }]));
    expect('preorder' in result.current).toBe(isThere);
  }
});
