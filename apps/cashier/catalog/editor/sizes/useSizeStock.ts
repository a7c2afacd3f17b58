import type { StockSnapshot } from '@meradin/domain/stock/stockSnapshot';
import { useEffect, useSyncExternalStore } from 'react';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { loadCachedInventoryLevels, refreshInventoryLevelsCache } from '../../../api/stock/inventoryLevels';
import { getStockMap, subscribeStockMap } from '../../../api/stock/stockMap';
import { onOutletVisibilityWritten } from '../../visibilitySignal';

/** What this outlet has of each size. */
export function useSizeStock(itemId: string): StockSnapshot | undefined {
  const outletId = useTillOutlet()?.id ?? '';
  useEffect(() => {
    if (!outletId) return;
    const read = () => void refreshInventoryLevelsCache(outletId);
    void loadCachedInventoryLevels(outletId).then(read);
    // A size that is sold again has what lay there.
    return onOutletVisibilityWritten(read);
  }, [outletId]);
  return useSyncExternalStore(subscribeStockMap, () => getStockMap(outletId).get(itemId));
}
