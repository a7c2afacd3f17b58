import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { getLists, subscribe as subscribeLists } from '../../api/outbox/queue/lists';
import {
  isCloseWaiting,
  loadPriorShift,
  type PriorClosedShift,
  peekPriorShift,
  refreshPriorShift,
  subscribePriorShift,
} from '../../api/shift/shifts';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { withUnsentCash } from './withUnsentCash';

/** How the outlet's last shift ended and what lies in its drawer, as far as the device knows; the server's answer follows. */
export function usePriorShift(outletId: string): PriorClosedShift | null {
  const { queue } = useSyncExternalStore(subscribeLists, getLists);
  const isWaiting = useSyncExternalStore(subscribeLists, isCloseWaiting);
  useEffect(() => {
    // Once it has arrived, the server knows more.
    if (isWaiting) return void loadPriorShift(outletId);
    const refresh = () => void refreshPriorShift(outletId);
    void loadPriorShift(outletId).then(refresh);
    return onOrderStreamSignal((where, { kind }) => {
      if (where === outletId && (kind === 'drawer_changed' || kind === 'connected')) refresh();
    });
  }, [outletId, isWaiting]);
  const prior = useSyncExternalStore(subscribePriorShift, () => peekPriorShift(outletId) ?? null);
  return useMemo(() => prior && withUnsentCash(prior, outletId, queue), [prior, outletId, queue]);
}
