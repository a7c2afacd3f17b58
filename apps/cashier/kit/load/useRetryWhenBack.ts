import { useEffect, useEffectEvent, useRef } from 'react';
import { subscribeNetworkBack, subscribeOnlineStatus } from '../../api/online/onlineStatus';

/** What could not be loaded is loaded by itself once there is a connection again. */
export function useRetryWhenBack(failed: boolean, retry: () => void): void {
  const hasFailed = useRef(failed);
  /** It came back while something was still being loaded, which may have been sent a moment too early. */
  const wasMissed = useRef(false);
  const again = useEffectEvent(() => {
    wasMissed.current = !hasFailed.current;
    if (hasFailed.current) retry();
  });
  useEffect(() => {
    // A connection may come back before anyone has noticed that it was gone.
    const endNetwork = subscribeNetworkBack(() => again());
    const endStatus = subscribeOnlineStatus((status) => status === 'online' && again());
    return () => {
      endNetwork();
      endStatus();
    };
  }, []);
  useEffect(() => {
    hasFailed.current = failed;
    if (failed && wasMissed.current) again();
  }, [failed]);
}
