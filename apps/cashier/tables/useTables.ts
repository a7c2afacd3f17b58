import type { FloorTable } from '@meradin/wire/tables/tables';
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import {
  loadCachedTables,
  peekCachedTables,
  reloadTables,
  subscribeTables,
  subscribeTablesCache,
} from '../api/tables/tables';
import { type FetchRecord, failedFetch, LOADING_FETCH, okFetch, startFetch } from '../kit/load/loadState';
import { useOnAppResume } from '../kit/load/useOnAppResume';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { afterPaint } from '../platform/afterPaint';
import { allOf } from '../platform/allOf';

const RETRY_MS = 10_000;

export interface OutletTables {
  /** As the device knows them; null until it knows any list. */
  data: readonly FloorTable[] | null;
  /** Of the latest request behind them. */
  fetched: FetchRecord;
  refresh: () => void;
}

/**
 * The tables of an outlet: at once as the device remembers them, then as the server knows them. Another `reloadKey`
 * asks the server again.
 */
export function useTables(outletId: string | undefined, reloadKey = 0): OutletTables {
  const read = () => (outletId && peekCachedTables(outletId)) || null;
  const data = useSyncExternalStore(subscribeTablesCache, read);
  const [fetched, setFetched] = useState(LOADING_FETCH);
  const newest = useRef(0);

  const refresh = useCallback(() => {
    if (!outletId) return;
    const round = ++newest.current;
    const tell = (record: FetchRecord) => {
      if (round === newest.current) setFetched(record);
    };
    // Nobody has to hear that what they see is looked after.
    setFetched((last) => (last.status === 'ok' ? last : startFetch(last)));
    reloadTables(outletId).then(
      () => tell(okFetch()),
      (error) => tell(failedFetch(error)),
    );
  }, [outletId]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key is the wish to ask again.
  useEffect(() => {
    if (outletId) void loadCachedTables(outletId);
    const ends = [
      afterPaint(refresh),
      subscribeTables(refresh),
      onCatalogStreamSignal('tables_changed', refresh),
    ];
    return () => {
      allOf(ends)();
      newest.current += 1;
    };
  }, [outletId, refresh, reloadKey]);
  useOnAppResume(refresh, true);
  useRetryWhenBack(fetched.status === 'error', refresh);
  // A short cut is over before the till counts as offline, so nothing tells of its end.
  useEffect(() => {
    const { status, http } = fetched;
    const isRefused = http !== null && http >= 400 && http < 500;
    if (status !== 'error' || isRefused) return;
    const timer = setTimeout(refresh, RETRY_MS);
    return () => clearTimeout(timer);
  }, [fetched, refresh]);

  return { data, fetched, refresh };
}
