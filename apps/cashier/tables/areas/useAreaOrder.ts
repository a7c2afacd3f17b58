/*
 * Loads an outlet's area order, refreshes it on tables_changed and reads it from a shared store.
 */
import { useEffect, useSyncExternalStore } from 'react';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import {
  loadCachedAreaOrder,
  peekAreaOrder,
  refreshAreaOrder,
  subscribeAreaOrders,
} from '../../api/tables/areaOrder';

/**
 * One shared array, since useSyncExternalStore compares snapshots by identity and a fresh one
 * would re-render without end.
 */
const NONE: readonly string[] = [];

/** The keys of the areas as the owner has arranged them. */
export function useAreaOrder(outletId: string | undefined): readonly string[] {
  useEffect(() => {
    if (!outletId) return;
    void loadCachedAreaOrder(outletId);
    return onCatalogStreamSignal('tables_changed', () => void refreshAreaOrder(outletId));
  }, [outletId]);
  return useSyncExternalStore(subscribeAreaOrders, () => (outletId && peekAreaOrder(outletId)) || NONE);
}
