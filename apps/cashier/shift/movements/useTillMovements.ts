import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getLists, subscribe as subscribeLists } from '../../api/outbox/queue/lists';
import { isLocalShiftId } from '../../api/shift/shifts';
import {
  getCachedTillMovements,
  loadCachedTillMovements,
  type MovementRow,
  queuedMovementRows,
  refreshTillMovements,
  subscribeTillMovements,
  withQueuedMovements,
} from '../../api/shift/tillMovements';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';

/** What moved in and out of a shift's drawer beside the sales, the latest first. Undefined while nothing is known. */
export function useTillMovements(localOrServerId: string): readonly MovementRow[] | undefined {
  const shiftId = resolveOrderId(localOrServerId);
  const isLocal = isLocalShiftId(shiftId);
  const known = useSyncExternalStore(subscribeTillMovements, () => getCachedTillMovements(shiftId));
  const { queue } = useSyncExternalStore(subscribeLists, getLists);
  useEffect(() => {
    const refresh = () => (isLocal ? undefined : refreshTillMovements(shiftId));
    void loadCachedTillMovements(shiftId).then(refresh);
    // Another till takes cash out of the same drawer.
    return onCatalogStreamSignal('drawer_changed', () => void refresh());
  }, [shiftId, isLocal]);
  useRetryWhenBack(known === undefined && !isLocal, () => void refreshTillMovements(shiftId));
  return useMemo(() => {
    const queued = queuedMovementRows(queue, shiftId);
    if (!known && !isLocal && queued.length === 0) return undefined;
    return [...withQueuedMovements(known ?? [], queued)].reverse();
  }, [known, queue, shiftId, isLocal]);
}
