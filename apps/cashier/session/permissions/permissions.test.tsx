/*
 * Checks that permission decisions reach the hooks and the plain getters alike, and how a mode is
 * resolved. The first test runs against a till server and walks one cache through its life:
 * defaults, an owner's change, a wipe, a reload by a cashier and a reload without a connection.
 * The others need no server and call the resolving functions directly.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { wipeCaches } from '../../api/cache/cacheWipe';
import { startTillServer } from '../../testing/startTillServer';
import { SessionContext } from '../SessionContext';
import { anAccount, cutConnection, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { enterAsOwner, lockStaff } from '../staffSession';
import type { StaffPinSession } from '../types';
import { capConfigured, capMode, roleCan, roleForSession, sessionCapMode } from './can';
import { resolveCapMode } from './capModes';
import { hydrateRolePermissions, patchRolePermissions } from './rolePermissions';
import { useCan, useLineCancelSettings } from './useCan';

const server = await startTillServer();

const cashier = { staffId: 'sari', role: 'Kasir', roleKey: 'cashier' } as StaffPinSession;
/**
 * The hooks see this fixed cashier throughout, whoever signs in below, so a changed result comes
 * from the permissions and not from another role.
 */
const AtTill = ({ children }: { children: ReactNode }) => (
  <SessionContext value={{ session: cashier, signOutForKitchen: vi.fn() }}>{children}</SessionContext>
);

test('what the owner decides holds on the screen at once, and without a connection too', async () => {
  const { shop, person } = await openShop(server);
  const { result } = renderHook(
    () => ({
      gives: useCan('sales.discount.manual'),
      refunds: useCan('sale.refund'),
      cancel: useLineCancelSettings(),
    }),
    { wrapper: AtTill },
  );
  // The starting point: two of these values have to flip later, or the change would prove nothing.
  expect(result.current).toMatchObject({
    gives: true,
    refunds: false,
    cancel: { cancel: { configured: false } },
  });

  enterAsOwner(anAccount(shop));
  await act(() =>
    patchRolePermissions([
      { role: 'cashier', capability: 'sales.discount.manual', mode: 'deny' },
      { role: 'cashier', capability: 'sale.refund', mode: 'allow' },
      { role: 'cashier', capability: 'sales.line.cancel', mode: 'self_pin' },
    ]),
  );
  const decided = {
    gives: false,
    refunds: true,
    cancel: { cancel: { configured: true, modes: { cashier: 'self_pin' } } },
  };
  expect(result.current).toMatchObject(decided);
  // The getters read the same cache outside React.
  expect([capMode('sales.line.cancel', 'cashier'), capConfigured('sales.line.cancel')]).toEqual([
    'self_pin',
    true,
  ]);

  // Another till of the shop learns it, and a cashier can't change it.
  await act(() => wipeCaches());
  // Back to the default, which proves that the wipe worked and that the values below come from the
  // server again.
  expect(roleCan('cashier', 'sale.refund')).toBe(false);
  await lockStaff();
  await signInWith(person, '1234');
  await act(hydrateRolePermissions);
  expect(result.current).toMatchObject(decided);
  const raise = patchRolePermissions([{ role: 'cashier', capability: 'staff.manage', mode: 'allow' }]);
  // The rejection comes before the cache is saved, so the copy on the till stays as it was.
  await expect(raise).rejects.toThrow('capability_denied');

  const mend = cutConnection(server);
  // Has to resolve although the server can't be reached, and keep the copy it has.
  await act(hydrateRolePermissions);
  expect(result.current).toMatchObject(decided);
  mend();
  await lockStaff();
});

test.each([
  ['owner', 'sale.refund', 'allow'],
  ['', 'sales.order.create', 'deny'],
  ['cashier', 'sale.refund', 'self_pin'],
  ['waiter', 'sales.void.open', 'approval'],
  ['manager', 'sales.void.open', 'deny'],
  ['cashier', 'shift.close', 'allow'],
  ['kitchen', 'sales.line.cancel', 'deny'],
] as const)('the mode of "%s" for %s is %s', (role, capability, mode) => {
  // The owner's 'deny' must be ignored, and the cashier's 'self_pin' must count although
  // `configured` is false.
  const settings = {
    'sale.refund': { configured: false, modes: { owner: 'deny', cashier: 'self_pin' } },
  } as const;
  expect(resolveCapMode(settings, { manager: { 'sales.void.open': false } }, role, capability)).toBe(mode);
});

test('a session that names no role may do nothing', () => {
  // Without a roleKey the label decides, and a missing label ends as the empty role.
  expect([roleForSession({ role: 'Manajer' }), roleForSession({}), roleForSession(null)]).toEqual([
    'manager',
    '',
    '',
  ]);
  expect(sessionCapMode({}, 'sales.order.create')).toBe('deny');
});
