import { getPairing } from '../api/device/pairing';
import { setSessionRefresher, setStaffRefresher } from '../api/http/refreshedBearers';
import { onStaffSessionExpired } from '../api/http/sessionEvents';
import { openSeals } from '../api/outbox/queue/seal';
import { slots } from '../api/outbox/slots';
import { preload } from '../api/preload';
import { fetchMeAccess, hydrateMeAccess } from '../api/session/me';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { getCachedStaff, listStaff, subscribeStaffCache } from '../api/team/staff';
import { learnOwnId } from './account/ownIdHere';
import { getSession, refreshSessionToken } from './merchantSession';
import { hydrateRolePermissions } from './permissions/rolePermissions';
import { clearPinCache, forgetPinsOfFormerStaff, replaceCachedPin } from './pinCache';
import { proveOfflineSignIns } from './provePin';
import { followEntry, lockStaff, renewStaffToken } from './staffSession';

async function learnWhoseAccount(): Promise<void> {
  const [account, pairing] = [await getSession(), getPairing()];
  if (account && pairing) await learnOwnId(account.user, pairing.tenantId);
}

/** Once, when the program starts: lets the requests and the sessions know of each other. */
export function startSessions(): void {
  setSessionRefresher(refreshSessionToken);
  setStaffRefresher(renewStaffToken);
  onStaffSessionExpired(() => {
    lockStaff().catch((error) => console.warn('session: its record stayed', error));
  });
  proveOfflineSignIns();
  subscribeStaffCache(forgetPinsOfFormerStaff);
  subscribeStaffCache(() => followEntry(getCachedStaff() ?? []));
  slots.pinChanged = async (userId, sealedPin) => {
    const pin = sealedPin && (await openSeals(sealedPin));
    await (pin && pin !== sealedPin ? replaceCachedPin(userId, pin) : clearPinCache(userId));
  };
  onCatalogStreamSignal('settings_changed', () => {
    void hydrateRolePermissions();
    void fetchMeAccess();
    listStaff({ revalidate: true }).catch(() => undefined);
  });
  preload.hydrate.push(hydrateMeAccess);
  // A till that starts unlocked goes on with whoever worked it: where they work may have changed meanwhile, too.
  preload.refresh.push(hydrateRolePermissions, fetchMeAccess, () => listStaff().then(learnWhoseAccount));
}
