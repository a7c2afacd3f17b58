import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import {
  fetchExpiryReport,
  getCachedExpiryRows,
  loadCachedExpiryRows,
  refreshStockBatchesCache,
  saveCachedExpiryRows,
  subscribeExpiryRows,
} from '../../api/stock/stockBatches';
import { useT } from '../../i18n/I18nProvider';

/** What the device keeps, for a look without a connection. */
export const USUAL_DAYS = 30;

const useCached = (outletId: string) => {
  return useSyncExternalStore(subscribeExpiryRows, () => getCachedExpiryRows(outletId));
};

/** The batches that expire within the usual time, for a figure beside the way to them. */
export function useExpiryRows(): readonly ExpiryRow[] {
  const outletId = useTillPairing()?.outletId ?? '';
  useEffect(() => {
    if (outletId) void loadCachedExpiryRows(outletId).then(() => refreshStockBatchesCache(outletId));
  }, [outletId]);
  return useCached(outletId) ?? [];
}

interface Expiring {
  /** Undefined while nobody knows. */
  rows: readonly ExpiryRow[] | undefined;
  /** Why there are none, or only those of earlier. */
  error: string | null;
  retry: () => void;
}

export function useExpiring(days: number): Expiring {
  const t = useT();
  const outletId = useTillPairing()?.outletId ?? '';
  const cached = useCached(outletId);
  const [read, setRead] = useState<{ days: number; rows?: ExpiryRow[]; error?: string }>({ days });
  const [tries, setTries] = useState(0);
  // Whatever is thrown away changes what is kept, and then a longer list is read anew, too.
  const news = days === USUAL_DAYS ? undefined : cached;
  // biome-ignore lint/correctness/useExhaustiveDependencies: `tries` and `news` only say when.
  useEffect(() => {
    if (!outletId) return;
    let isOver = false;
    fetchExpiryReport(outletId, days).then(
      ({ rows }) => {
        if (isOver) return;
        setRead({ days, rows });
        if (days === USUAL_DAYS) void saveCachedExpiryRows(outletId, rows);
      },
      (error) => {
        if (!isOver) setRead({ days, error: translateApiError(error, t) });
      },
    );
    return () => {
      isOver = true;
    };
  }, [outletId, days, tries, news]);
  const rows = days === USUAL_DAYS ? cached : read.days === days ? read.rows : undefined;
  return {
    rows,
    error: read.days === days ? (read.error ?? null) : null,
    retry: () => setTries((count) => count + 1),
  };
}
