import type { InventoryLevel, InventoryLevelList } from '@meradin/wire/stock/inventory';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

/** Whole lists only: an answer that leaves out what one bill holds doesn't belong here. */
const cache = createScopedFileCache<InventoryLevel[]>({
  name: 'inventory-levels',
  field: 'levels',
  scopeKey: 'outletId',
});

export const getCachedInventoryLevels = cache.peek;
export const loadCachedInventoryLevels = cache.load;
export const saveCachedInventoryLevels = cache.save;
export const clearInventoryLevelsCache = cache.clear;
export const subscribeInventoryLevels = cache.subscribe;
export const refreshInventoryLevelsCache = (outletId: string) =>
  cache.refresh(outletId, async () => {
    const path = `/v1/inventory/levels?outlet_id=${encodeURIComponent(outletId)}&reserved=split`;
    return (await apiFetch<InventoryLevelList>(path)).levels;
  });
