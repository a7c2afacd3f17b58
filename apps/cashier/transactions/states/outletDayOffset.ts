import { businessDayShiftMs, outletClock } from '@meradin/domain/schedule/businessDay';
import { useEffect, useSyncExternalStore } from 'react';
import {
  getOutlet,
  loadCachedOutlets,
  peekCachedOutlets,
  subscribeOutletsCache,
} from '../../api/outlet/outlets';

/** How far UTC is moved to read the outlet's day off it: what is sold after midnight may belong to the evening before. */
export const outletDayOffsetMin = (outletId: string): number =>
  businessDayShiftMs(outletClock(getOutlet(outletId))) / 60_000;

export function useOutletDayOffsetMin(outletId: string): number {
  useEffect(() => {
    if (!peekCachedOutlets()) void loadCachedOutlets();
  }, []);
  return useSyncExternalStore(subscribeOutletsCache, () => outletDayOffsetMin(outletId));
}
