import type { StockMap } from '@meradin/domain/stock/stockSnapshot';
import { useEffect, useSyncExternalStore } from 'react';
import { createCoalescer } from '../../api/async';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { loadCachedInventoryLevels, refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { getStockMap, subscribeStockMap } from '../../api/stock/stockMap';
import { useOrderStream } from '../../api/stream/stream';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';

/** A rush hour of sales is one read for each second. */
const NEWS_MS = 1_000;

const TELLING = ['stock_changed', 'catalog_changed', 'connected'];

/** What the outlet has of each item, kept fresh while somebody looks at it. */
export function useStock(): StockMap {
  const outletId = useTillPairing()?.outletId;
  useOrderStream(outletId ?? null, ignore);
  useEffect(() => {
    if (!outletId) return;
    const read = () => void refreshInventoryLevelsCache(outletId);
    const news = createCoalescer(read, NEWS_MS);
    void loadCachedInventoryLevels(outletId).then(read);
    const end = onOrderStreamSignal((where, { kind }) => {
      if (where === outletId && TELLING.includes(kind)) news.trigger();
    });
    return () => {
      end();
      news.cancel();
    };
  }, [outletId]);
  return useKnownStock();
}

const ignore = () => {};

const NOTHING: StockMap = new Map();

/** The same for whoever stands beside a screen that has it read. With `isAsked` false nothing, and no news either. */
export function useKnownStock(isAsked = true): StockMap {
  const outletId = useTillPairing()?.outletId ?? '';
  return useSyncExternalStore(subscribeStockMap, () => (isAsked ? getStockMap(outletId) : NOTHING));
}
