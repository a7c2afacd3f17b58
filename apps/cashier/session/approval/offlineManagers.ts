import { useEffect, useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { type CachedStaff, getOfflinePinCacheWrittenAt, listCachedStaff } from '../pinCache';
import { PIN_USABLE_FOR_MS } from './offlineApproval';

interface OfflineManagers {
  people: readonly CachedStaff[];
  /** Those whose PIN this device has seen. */
  names: readonly string[];
  /** Until then at least one of them can approve here without a connection; null when nobody can any more. */
  untilMs: number | null;
}

export async function readOfflineManagers(): Promise<OfflineManagers> {
  const managers = (await listCachedStaff()).filter(
    ({ staffRole }) => staffRole === 'Manajer' || staffRole === 'Pemilik',
  );
  const seen = await Promise.all(managers.map(({ staffId }) => getOfflinePinCacheWrittenAt(staffId)));
  const last = Math.max(0, ...seen.map((at) => at ?? 0)) + PIN_USABLE_FOR_MS;
  const names = managers.map(({ staffName }) => staffName);
  return { people: managers, names, untilMs: last > clockNow() ? last : null };
}

/** Who can approve here while the server is out of reach; null until it is known. */
export function useOfflineManagers(): OfflineManagers | null {
  const status = useOnlineStatus();
  const [managers, setManagers] = useState<OfflineManagers | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever signed in meanwhile counts anew
  useEffect(() => {
    readOfflineManagers().then(setManagers, () => setManagers({ people: [], names: [], untilMs: null }));
  }, [status]);
  return managers;
}
