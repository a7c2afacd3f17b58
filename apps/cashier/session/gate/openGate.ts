/*
 * Decides whether the till opens straight away or the gate asks for a PIN. It waits for a
 * workplace switch and for the wipe of other tenants' caches, then takes up a stored session
 * unless the device is locked or was idle too long, and last weighs the owner's account through
 * decideOwnerBoot. Each step may end the run, so their order matters: the staff cache is filled
 * after the wipe, and the owner's facts are gathered when no session could be taken up.
 */
import { ensureCachesForTenant } from '../../api/clearCaches';
import type { DevicePairing } from '../../api/device/pairing';
import { isApiConfigured } from '../../api/http/serverAddress';
import { currentStatus } from '../../api/online/onlineStatus';
import { fetchSessionAccountMe, isCashierPinSetConfirmed } from '../../api/session/me';
import { getCachedStaff, hydrateStaffCache, listStaff } from '../../api/team/staff';
import { inTime } from '../../platform/inTime';
import { learnOwnId, ownIdHere } from '../account/ownIdHere';
import { autoLockEnabledSync, idleExpiredAtBoot, readLastActivityMs } from '../lastActivity';
import { getSession } from '../merchantSession';
import { isOwnerLocked } from '../ownerLock';
import { hasLiveCachedPin } from '../pinCache';
import { enterAsOwner, getStaffSession, loadSession, lockStaff } from '../staffSession';
import type { MerchantSession } from '../types';
import { workplaceSwitchSettled } from '../workplace/switchWorkplace';
import {
  decideOwnerBoot,
  type OwnerBootInput,
  ownerBootRosterSource,
  pinAskIsSkippable,
  storedSessionBoot,
} from './bootDecisions';
import { gateSlots } from './gateSlots';
import { pinAskAfterSignInPending } from './pinAsk';

const WIPE_AGAIN_MS = 2_000;
const OWN_ID_MS = 3_000;

/** What the gate shows until someone works the till; "pinOnce" lets the owner put it off. */
export type GateEntry = 'pin' | 'pinOnce' | 'createPin';

/** As the till starts, and after it has got an outlet: lets in who may go straight on. */
export async function openGate({ tenantId }: DevicePairing): Promise<GateEntry> {
  // A switch still under way has to end first, because the wipe below goes by the tenant.
  await workplaceSwitchSettled();
  await wipeOtherBusinesses(tenantId);
  // With somebody already at work the entry has no effect yet; it counts once the gate shows.
  if (getStaffSession()) return 'pin';
  // Kept apart from the lock, since decideOwnerBoot gets both as separate facts.
  const idleExpired = idleExpiredAtBoot(autoLockEnabledSync(), readLastActivityMs(), Date.now());
  const locked = (await gateSlots.guestsHaveTheDevice()) || (await isOwnerLocked());

  // The stored session hasn't been read yet, so one is assumed; loadSession below tells whether
  // there is any.
  if (storedSessionBoot({ hasSession: true, locked: locked || idleExpired }) === 'pin') {
    // Who worked here last has to show the PIN again.
    await lockStaff().catch((error) => console.warn('gate: the last session stayed', error));
  } else if (await loadSession().catch(() => null)) {
    return 'pin';
  }

  const account = await getSession();
  await hydrateStaffCache();
  if (!account) return 'pin';
  // Started for staff accounts as well, but they return below without waiting for it.
  const learned = learnOwnId(account.user, tenantId);
  if (account.user.kind === 'tenant_user') return 'pin';
  // ownerFacts looks the id up with ownIdHere, so learning it gets its chance first, though not
  // for longer than OWN_ID_MS.
  await inTime(learned, OWN_ID_MS, () => undefined);
  const facts = await ownerFacts(account, tenantId, { locked, idleExpired });
  const decision = decideOwnerBoot(facts);
  if (decision === 'createPin') return decision;
  // The owner is let in here, before the return; the entry returned is what the gate shows later.
  if (decision === 'direct') enterAsOwner(account);
  return pinAskIsSkippable(facts) ? 'pinOnce' : 'pin';
}

/** Nothing of another business may show behind this door, so it stays shut until that is certain. */
async function wipeOtherBusinesses(tenantId: string): Promise<void> {
  // There is no limit to the tries: while the wipe fails, openGate stays pending and tries again
  // after a pause of two seconds.
  for (;;) {
    try {
      // The await belongs here: without it a rejection would leave the function instead of
      // reaching the catch.
      return await ensureCachesForTenant(tenantId);
    } catch (error) {
      console.warn('gate: data of another business is still here', error);
      await new Promise((resolve) => setTimeout(resolve, WIPE_AGAIN_MS));
    }
  }
}

async function ownerFacts(
  { user }: MerchantSession,
  tenantId: string,
  lock: { locked: boolean; idleExpired: boolean },
): Promise<OwnerBootInput> {
  const ownerUserId = ownIdHere(user);
  const offline = currentStatus() === 'offline';
  // An unknown connection still counts as worth asking; only a status of 'offline' rules it out.
  const mayAsk = isApiConfigured() && !offline;
  const cached = getCachedStaff() ?? null;
  const asksServer = ownerBootRosterSource(cached, ownerUserId, mayAsk) === 'network';
  // These don't depend on each other and run side by side. A failed roster request falls back to
  // the cached list, which may be null.
  const [roster, pinSet, ownerPinCached, askPinOnce] = await Promise.all([
    asksServer ? listStaff().catch(() => cached) : cached,
    asksServer ? ownPinSet(ownerUserId, tenantId) : knownPinSet(ownerUserId, tenantId),
    hasLiveCachedPin(ownerUserId),
    pinAskAfterSignInPending().catch(() => false),
  ]);
  return { ...lock, roster, ownerUserId, pinSet, askPinOnce, offline, ownerPinCached };
}

/** False comes only from the server: somebody may have set a PIN on another device. */
const ownPinSet = (userId: string, tenantId: string): Promise<boolean | undefined> =>
  fetchSessionAccountMe().then(
    (me) => me.cashier_pin_set,
    () => knownPinSet(userId, tenantId),
  );

/**
 * A missing confirmation becomes undefined, which means unknown, because this device can't prove
 * that no PIN exists.
 */
const knownPinSet = async (userId: string, tenantId: string) =>
  (await isCashierPinSetConfirmed(userId, tenantId)) || undefined;
