import { beforeEach, expect, test, vi } from 'vitest';
import { tenants } from '../../../server/src/core/identity';
import { startTillServer } from '../../testing/startTillServer';
import { setActiveTenant } from '../storage/activeTenant';
import { apiFetch, apiFetchWithResponse } from './client';
import { jwtExpiryIso } from './jwtExpiry';
import { sessionWasAdopted, setKitchenPairingStore } from './refreshedBearers';
import { onBusinessSuspended, onSessionExpired, onStaffSessionExpired } from './sessionEvents';
import {
  getKitchenToken,
  getSessionToken,
  isRetiredStaffToken,
  setKitchenModeToken,
  setSessionToken,
  setToken,
} from './tokens';

const server = await startTillServer();
const heard: string[] = [];
onSessionExpired(() => heard.push('session'));
onStaffSessionExpired(() => heard.push('staff'));
onBusinessSuspended(() => heard.push('business'));

beforeEach(() => {
  heard.length = 0;
});

/** Bearers of that day: the server renews the one of an ageing session with its next answer. */
async function signedInDaysAgo(days: number) {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - days * 86_400_000 });
  try {
    const shop = await server.business();
    return { shop, cashier: await shop.staff('cashier'), kitchen: shop.device('kds') };
  } finally {
    vi.useRealTimers();
  }
}

test('keeps sessions in daily use alive', async () => {
  const { shop, kitchen } = await signedInDaysAgo(2);
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  const { res } = await apiFetchWithResponse('/v1/outlets');
  expect(sessionWasAdopted(res)).toBe(true);
  expect(getSessionToken()).not.toBe(shop.owner.token);

  const pairing = { deviceId: kitchen.deviceId, token: kitchen.token ?? '', expiresAt: 'soon' };
  const save = vi.fn();
  setKitchenPairingStore({ load: async () => pairing, save });
  setKitchenModeToken(pairing.token, shop.tenantId);
  await apiFetch('/v1/outlets', { kitchenScoped: true });
  const fresh = getKitchenToken() ?? '';
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledWith({ ...pairing, token: fresh, expiresAt: jwtExpiryIso(fresh) }),
  );
  setKitchenModeToken(null, null);
});

test('tells the end of a session, unless someone else has taken over', async () => {
  const { shop, cashier } = await signedInDaysAgo(10);
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  await expect(apiFetch('/v1/outlets')).rejects.toThrow('401');

  setToken(cashier.token);
  const late = apiFetch('/v1/outlets');
  setToken('the next cashier');
  await expect(late).rejects.toThrow('401');
  expect(heard).toEqual(['session']);

  setToken(cashier.token);
  await expect(apiFetch('/v1/outlets')).rejects.toThrow('401');
  expect(heard).toEqual(['session', 'staff']);
  setToken(null);
});

test('tells that a business is suspended when it is the one at the till', async () => {
  const shop = await server.business();
  shop.db.update(tenants, shop.tenantId, { suspended_at: new Date().toISOString() });
  setSessionToken(shop.owner.token);

  setActiveTenant('another business');
  const queued = { headers: { 'X-Tenant-ID': shop.tenantId } };
  await expect(apiFetch('/v1/outlets', queued)).rejects.toThrow('[business_suspended]');
  expect(heard).toEqual([]);
  setActiveTenant(shop.tenantId);
  await expect(apiFetch('/v1/outlets')).rejects.toThrow('[business_suspended]');
  expect(heard).toEqual(['business']);
});

test('remembers the last eight people who left the till', () => {
  for (let person = 0; person <= 9; person++) setToken(`person ${person}`);
  const retired = Array.from({ length: 10 }, (_, person) => isRetiredStaffToken(`person ${person}`));
  expect(retired).toEqual([false, true, true, true, true, true, true, true, true, false]);
  setToken(null);
});

test.each(['one-part', 'a.b.c', `a.${btoa('{"exp":"soon"}')}.c`, `a.${btoa('null')}`])(
  'finds no expiry in %s',
  (token) => {
    expect(jwtExpiryIso(token)).toBeNull();
  },
);
