import { useEffect, useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { type CachedStaff, getOfflinePinCacheWrittenAt, listCachedStaff } from '../pinCache';
import { PIN_USABLE_FOR_MS } from './offlineApproval';

interface OfflineManagers {
  people: readonly CachedStaff[];
  /** Those whose PIN approves here without a connection; when there is none, those who would have to sign in again. */
  names: readonly string[];
  /** Until then each of them can; null when nobody can any more. */
  untilMs: number | null;
}

export async function readOfflineManagers(): Promise<OfflineManagers> {
  const managers = (await listCachedStaff()).filter(
    ({ staffRole }) => staffRole === 'Manajer' || staffRole === 'Pemilik',
  );
  const seen = await Promise.all(managers.map(({ staffId }) => getOfflinePinCacheWrittenAt(staffId)));
  const ends = seen.map((at) => (at ?? 0) + PIN_USABLE_FOR_MS);
  const counts = (end: number | undefined) => Number(end) > clockNow();
  const able = managers.filter((_, at) => counts(ends[at]));
  const names = (able.length > 0 ? able : managers).map(({ staffName }) => staffName);
  return { people: managers, names, untilMs: able.length > 0 ? Math.min(...ends.filter(counts)) : null };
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
