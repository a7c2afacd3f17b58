/*
 * Gives a component the outlet's UTC offset in minutes, rendering again when the outlets cache
 * changes it, and loads that cache if empty.
 */
import { useEffect, useSyncExternalStore } from 'react';
import {
  loadCachedOutlets,
  outletUtcOffsetMin,
  peekCachedOutlets,
  subscribeOutletsCache,
} from '../../api/outlet/outlets';

export function useOutletUtcOffsetMin(outletId: string): number {
  useEffect(() => {
    if (!peekCachedOutlets()) void loadCachedOutlets();
  }, []);
  const read = () => outletUtcOffsetMin(outletId);
  return useSyncExternalStore(subscribeOutletsCache, read, read);
}
