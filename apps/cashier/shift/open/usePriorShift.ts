import { useEffect, useSyncExternalStore } from 'react';
import {
  loadPriorShift,
  type PriorClosedShift,
  peekPriorShift,
  refreshPriorShift,
  subscribePriorShift,
} from '../../api/shift/shifts';

/** How the outlet's last shift ended, as far as the device knows; the server's answer follows. */
export function usePriorShift(outletId: string): PriorClosedShift | null {
  useEffect(() => {
    void loadPriorShift(outletId).then(() => refreshPriorShift(outletId));
  }, [outletId]);
  const read = () => peekPriorShift(outletId) ?? null;
  return useSyncExternalStore(subscribePriorShift, read, read);
}
