import type { FloorPlan } from '@meradin/wire/tables/floorPlans';
import { useEffect, useSyncExternalStore } from 'react';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import {
  loadCachedFloorPlan,
  peekFloorPlan,
  refreshFloorPlan,
  subscribeFloorPlans,
} from '../../api/tables/floorPlans';
import { allOf } from '../../platform/allOf';

/** The plan of an outlet as the device knows it, and soon as the server does. Undefined until either is known. */
export function usePlanDoc(outletId: string | undefined): FloorPlan | undefined {
  useEffect(() => {
    if (!outletId) return;
    const refresh = () => void refreshFloorPlan(outletId);
    void loadCachedFloorPlan(outletId).then(refresh);
    const ends = [
      onCatalogStreamSignal('tables_changed', refresh),
      onCatalogStreamSignal('connected', refresh),
    ];
    return allOf(ends);
  }, [outletId]);
  return useSyncExternalStore(subscribeFloorPlans, () => (outletId ? peekFloorPlan(outletId) : undefined));
}
