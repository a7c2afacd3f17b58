import type { InventoryLevel } from '@meradin/wire/stock/inventory';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import {
  getCachedInventoryLevels,
  loadCachedInventoryLevels,
  refreshInventoryLevelsCache,
  subscribeInventoryLevels,
} from '../../api/stock/inventoryLevels';

type Stock = ReadonlyMap<string, readonly InventoryLevel[]>;

/** What the outlet has of each item, size by size. */
export function useStock(): Stock {
  const outletId = useTillPairing()?.outletId;
  useEffect(() => {
    if (outletId) void loadCachedInventoryLevels(outletId).then(() => refreshInventoryLevelsCache(outletId));
  }, [outletId]);
  return useKnownStock();
}

/** The same for whoever stands beside a screen that has it read. */
export function useKnownStock(): Stock {
  const outletId = useTillPairing()?.outletId ?? '';
  const read = () => getCachedInventoryLevels(outletId);
  const levels = useSyncExternalStore(subscribeInventoryLevels, read, read);
  return useMemo(() => {
    const byItem = new Map<string, InventoryLevel[]>();
    for (const level of levels ?? []) {
      const sizes = byItem.get(level.item_id);
      if (sizes) sizes.push(level);
      else byItem.set(level.item_id, [level]);
    }
    return byItem;
  }, [levels]);
}
