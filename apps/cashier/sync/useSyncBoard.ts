/*
 * Builds the board from the till's own queued and refused entries, the connection and the time.
 * The minute clock runs only while something is queued, so with an empty queue the passing of time
 * rebuilds nothing.
 */
import { useMemo } from 'react';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { listOwnEntries, listOwnQuarantineEntries } from '../api/outbox/queue/counts';
import { heldGroups } from '../api/outbox/queue/guard';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { getActiveTenant } from '../api/storage/activeTenant';
import { type BoardInput, buildSyncBoard, type SyncBoard } from './syncBoard';
import { useMinuteNow } from './useMinuteNow';

type Outbox = Pick<BoardInput, 'queued' | 'rejected' | 'held' | 'hasBusiness'>;

async function readOutbox(): Promise<Outbox | null> {
  const [queued, rejected] = await Promise.all([listOwnEntries(), listOwnQuarantineEntries()]);
  // Read after both lists have arrived, so held groups and tenant are as they stand at that
  // moment.
  return { queued, rejected, held: heldGroups(), hasBusiness: getActiveTenant() !== null };
}

/** The outbox as it is now; null until it has been read. */
export function useSyncBoard(): SyncBoard | null {
  const outbox = useOutboxValue(readOutbox, null);
  const online = useOnlineStatus() === 'online';
  const nowMs = useMinuteNow(outbox !== null && outbox.queued.length > 0);
  // The memo keeps the same board object until the outbox, the connection or the time changes; a
  // null outbox passes straight through.
  return useMemo(() => outbox && buildSyncBoard({ ...outbox, online, nowMs }), [outbox, online, nowMs]);
}
