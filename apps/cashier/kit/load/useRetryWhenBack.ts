import { useEffect, useEffectEvent } from 'react';
import { subscribeNetworkBack, subscribeOnlineStatus } from '../../api/online/onlineStatus';

/** What could not be loaded is loaded by itself once there is a connection again. */
export function useRetryWhenBack(failed: boolean, retry: () => void): void {
  const again = useEffectEvent(retry);
  useEffect(() => {
    if (!failed) return;
    // A connection may come back before anyone has noticed that it was gone.
    const endNetwork = subscribeNetworkBack(() => again());
    const endStatus = subscribeOnlineStatus((status) => status === 'online' && again());
    return () => {
      endNetwork();
      endStatus();
    };
  }, [failed]);
}
