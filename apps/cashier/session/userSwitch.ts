import type { WorkplaceList } from '@meradin/wire/session/me';
import { clearAllCaches } from '../api/clearCaches';
import { type DevicePairing, forgetPairing, getPairing } from '../api/device/pairing';
import { apiUrl } from '../api/http/serverAddress';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../api/http/timeLimits';
import { discardQueuedOf } from '../api/outbox/queue/removal';
import { clearAllCachedPins } from './pinCache';
import { slots } from './slots';
import { lockStaff } from './staffSession';

/**
 * Before another account signs in: its predecessor's people, pairing and data leave the device. Unsent work goes only
 * with the business for which the person has agreed to that; everything else waits until somebody works there again.
 * No failure keeps the person out.
 */
export async function wipeForUserSwitch(token: string, confirmedTenant: string | null): Promise<void> {
  await attempt(lockStaff);
  const pairing = getPairing();
  const staysHere = pairing !== null && (await mayEnter(token, pairing));
  if (!staysHere) {
    await attempt(forgetPairing);
    await attempt(clearAllCachedPins);
  }
  if (confirmedTenant) {
    await attempt(() => discardQueuedOf(confirmedTenant));
    await attempt(() => slots.forgetPendingBookingsOf(confirmedTenant));
  }
  // The shop's begun carts are still its customers' when a colleague signs in.
  await attempt(() => clearAllCaches({ keepOutbox: true, keepCarts: staysHere }));
}

async function attempt(step: () => unknown): Promise<void> {
  try {
    await step();
  } catch (error) {
    console.warn('session: something of the former account stayed', error);
  }
}

/** Asked with the new account's own bearer, which is not in use yet. */
async function mayEnter(token: string, { tenantId, outletId }: DevicePairing): Promise<boolean> {
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/me/workplaces`,
      { headers },
      QUICK_FETCH_TIMEOUT_MS,
    );
    const { workplaces }: WorkplaceList = await answer.json();
    const here = workplaces.find((place) => place.tenant_id === tenantId);
    return here !== undefined && !here.suspended && here.outlets.some(({ id }) => id === outletId);
  } catch {
    return false;
  }
}
