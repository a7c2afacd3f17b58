import { useEffect } from 'react';
import { confirmOffline, useConnectivity } from '../../api/online/onlineStatus';

/** A link may be back at once, such as between two access points. */
const PATIENCE_MS = 4000;

/** Somebody who sells has to know soon that nothing gets through, also while the till asks for nothing. */
export function useLostLink(): void {
  const isLost = useConnectivity() === 'no_network';
  useEffect(() => {
    if (!isLost) return;
    const soon = setTimeout(() => void confirmOffline(), PATIENCE_MS);
    return () => clearTimeout(soon);
  }, [isLost]);
}
