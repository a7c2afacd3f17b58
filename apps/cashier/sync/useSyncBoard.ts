import { useEffect, useMemo, useState } from 'react';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { listOwnEntries, listOwnQuarantineEntries } from '../api/outbox/counts';
import { heldGroups } from '../api/outbox/guard';
import { subscribe } from '../api/outbox/lists';
import { getActiveTenant, subscribeActiveTenant } from '../api/storage/activeTenant';
import { type BoardInput, buildSyncBoard, type SyncBoard } from './syncBoard';
import { useMinuteClock } from './useMinuteClock';

type Outbox = Pick<BoardInput, 'queued' | 'rejected' | 'held' | 'hasBusiness'>;

async function readOutbox(): Promise<Outbox> {
  const [queued, rejected] = await Promise.all([listOwnEntries(), listOwnQuarantineEntries()]);
  return { queued, rejected, held: heldGroups(), hasBusiness: getActiveTenant() !== null };
}

/** The outbox as it is now; null until it has been read. A failed read keeps what was seen last. */
export function useSyncBoard(selectedKey: string | null): SyncBoard | null {
  const [outbox, setOutbox] = useState<Outbox | null>(null);
  useEffect(() => {
    let isGone = false;
    const look = () =>
      void readOutbox().then(
        (present) => !isGone && setOutbox(present),
        () => undefined,
      );
    look();
    const ends = [subscribe(look), subscribeActiveTenant(look)];
    return () => {
      isGone = true;
      for (const end of ends) end();
    };
  }, []);

  const online = useOnlineStatus() === 'online';
  const nowMs = useMinuteClock(outbox !== null && outbox.queued.length > 0);
  return useMemo(
    () => outbox && buildSyncBoard({ ...outbox, online, nowMs, selectedKey }),
    [outbox, online, nowMs, selectedKey],
  );
}
