import { wipeCaches } from './cache/cacheWipe';
import { wipeQueueLeaving } from './outbox/queue/removal';
import { clearBootSnapshotState } from './preload';
import { getActiveTenant, getLastActiveTenant } from './storage/activeTenant';
import { getStringSync, setStringSync } from './storage/fastStorage';
import { CACHE_OWNER_TENANT_KEY } from './storage/keys';

export interface ClearOptions {
  keepOutbox?: boolean;
  keepCarts?: boolean;
}

/**
 * For a sign-out or another person. Unsent work goes only with the business that is left: about it the person has
 * been asked, while that of others waits until somebody works for them again.
 */
export async function clearAllCaches({ keepOutbox, keepCarts }: ClearOptions = {}): Promise<void> {
  const left = getActiveTenant() ?? getLastActiveTenant() ?? getStringSync(CACHE_OWNER_TENANT_KEY);
  clearBootSnapshotState();
  await wipeCaches({ keepCarts });
  if (!keepOutbox) await wipeQueueLeaving(left);
}

/**
 * Before the till enters a business: nothing of another one may show there. Unsent work and begun carts stay, since
 * nobody has been asked about them.
 */
export async function ensureCachesForTenant(tenantId: string): Promise<void> {
  if (getStringSync(CACHE_OWNER_TENANT_KEY) === tenantId) return;
  clearBootSnapshotState();
  await wipeCaches({ keepCarts: true });
  setStringSync(CACHE_OWNER_TENANT_KEY, tenantId);
}
