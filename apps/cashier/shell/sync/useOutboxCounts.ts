import { useEffect, useState } from 'react';
import { ownPendingCount, ownQuarantineCount } from '../../api/outbox/counts';
import { subscribe } from '../../api/outbox/lists';
import { subscribeActiveTenant } from '../../api/storage/activeTenant';

/** What the outbox holds of the active business. A failed look keeps what was seen last. */
export function useOutboxCounts() {
  const [counts, setCounts] = useState({ pending: 0, quarantined: 0 });
  useEffect(() => {
    let mounted = true;
    const look = () =>
      void Promise.all([ownPendingCount(), ownQuarantineCount()]).then(
        ([pending, quarantined]) => mounted && setCounts({ pending, quarantined }),
        () => undefined,
      );
    look();
    const ends = [subscribe(look), subscribeActiveTenant(look)];
    return () => {
      mounted = false;
      for (const end of ends) end();
    };
  }, []);
  return counts;
}
