import { ensureCachesForTenant } from '../../api/clearCaches';
import type { DevicePairing } from '../../api/device/pairing';
import { isApiConfigured } from '../../api/http/serverAddress';
import { fetchSessionAccountMe, isCashierPinSetConfirmed } from '../../api/me';
import { currentStatus } from '../../api/online/onlineStatus';
import { getCachedStaff, hydrateStaffCache, listStaff } from '../../api/staff';
import { autoLockEnabledSync, idleExpiredAtBoot, readLastActivityMs } from '../lastActivity';
import { getSession } from '../merchantSession';
import { isOwnerLocked } from '../ownerLock';
import { hasLiveCachedPin } from '../pinCache';
import { enterAsOwner, getStaffSession, loadSession, lockStaff } from '../staffSession';
import type { MerchantSession } from '../types';
import { decideOwnerBoot, ownerBootRosterSource, storedSessionBoot } from './bootDecisions';
import { gateSlots } from './gateSlots';

/** What the gate shows until someone works the till. */
export type GateEntry = 'pin' | 'createPin';

/** As the till starts, and after it has got an outlet: lets in who may go straight on. */
export async function openGate({ tenantId }: DevicePairing): Promise<GateEntry> {
  // Nothing of another business may show behind this door.
  await ensureCachesForTenant(tenantId);
  if (getStaffSession()) return 'pin';
  const idleExpired = idleExpiredAtBoot(autoLockEnabledSync(), readLastActivityMs(), Date.now());
  const locked = (await isOwnerLocked()) || (await gateSlots.guestsHaveTheDevice());

  if (storedSessionBoot({ hasSession: true, locked: locked || idleExpired }) === 'pin') {
    // Who worked here last has to show the PIN again.
    await lockStaff().catch((error) => console.warn('gate: the last session stayed', error));
  } else if (await loadSession().catch(() => null)) {
    return 'pin';
  }

  const account = await getSession();
  await hydrateStaffCache();
  if (!account || account.user.kind === 'tenant_user') return 'pin';
  const decision = await decideForOwner(account, tenantId, { locked, idleExpired });
  if (decision === 'direct') enterAsOwner(account);
  return decision === 'createPin' ? 'createPin' : 'pin';
}

async function decideForOwner(
  { user }: MerchantSession,
  tenantId: string,
  lock: { locked: boolean; idleExpired: boolean },
) {
  const ownerUserId = user.userID;
  const offline = currentStatus() === 'offline';
  const mayAsk = isApiConfigured() && !offline;
  const cached = getCachedStaff() ?? null;
  const asksServer = ownerBootRosterSource(cached, ownerUserId, mayAsk) === 'network';
  const [roster, pinSet, ownerPinCached, askPinOnce] = await Promise.all([
    asksServer ? listStaff().catch(() => cached) : cached,
    asksServer ? ownPinSet(ownerUserId, tenantId) : knownPinSet(ownerUserId, tenantId),
    hasLiveCachedPin(ownerUserId),
    gateSlots.asksPinOnce(),
  ]);
  return decideOwnerBoot({ ...lock, roster, ownerUserId, pinSet, askPinOnce, offline, ownerPinCached });
}

/** False comes only from the server: somebody may have set a PIN on another device. */
const ownPinSet = (userId: string, tenantId: string): Promise<boolean | undefined> =>
  fetchSessionAccountMe().then(
    (me) => me.cashier_pin_set,
    () => knownPinSet(userId, tenantId),
  );

const knownPinSet = async (userId: string, tenantId: string) =>
  (await isCashierPinSetConfirmed(userId, tenantId)) || undefined;
