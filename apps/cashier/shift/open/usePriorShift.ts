import { useEffect, useSyncExternalStore } from 'react';
import {
  loadPriorShift,
  type PriorClosedShift,
  peekPriorShift,
  refreshPriorShift,
  subscribePriorShift,
} from '../../api/shift/shifts';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';

/** How the outlet's last shift ended, as far as the device knows; the server's answer follows. */
export function usePriorShift(outletId: string): PriorClosedShift | null {
  useEffect(() => {
    const refresh = () => void refreshPriorShift(outletId);
    void loadPriorShift(outletId).then(refresh);
    return onOrderStreamSignal((where, { kind }) => {
      if (where === outletId && (kind === 'drawer_changed' || kind === 'connected')) refresh();
    });
  }, [outletId]);
  const read = () => peekPriorShift(outletId) ?? null;
  return useSyncExternalStore(subscribePriorShift, read, read);
}
