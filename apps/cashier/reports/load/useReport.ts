import { type ReactNode, useEffect, useReducer, useRef, useState } from 'react';
import { cacheEpoch } from '../../api/cache/cacheEpoch';
import type { KeyedEntry } from '../../api/cache/keyedCache';
import { clockNow } from '../../api/http/serverClock';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { cacheReport, evictReport, readCachedReport, reportKey } from '../../api/reports/reportCache';
import {
  type FetchRecord,
  failedFetch,
  LOADING_FETCH,
  type LoadState,
  okFetch,
} from '../../kit/load/loadState';
import { useLoadView } from '../../kit/load/useLoadView';
import { useCan } from '../../session/permissions/useCan';
import { type ReportId, TILL_REPORT_CAPS } from './reportIds';
import { useReportReader } from './reportReader';

export interface ReportSource<T> {
  id: ReportId;
  /** Everything that the answer depends on. */
  params: object;
  /** A part of a long answer may be shown before the rest has arrived. */
  fetch: (showPart: (part: T) => void) => Promise<T>;
  isEmpty: (data: T) => boolean;
  /** Asks again whenever it changes. */
  follows?: unknown;
}

export interface ReportLoad<T> {
  data: T | null;
  /** When the server gave the data. */
  savedAt: number | null;
  state: LoadState;
  refresh: () => void;
  /** Leads to what has something to tell. */
  emptyLead?: ReactNode;
}

interface Held<T> {
  key: string;
  entry: KeyedEntry<T> | undefined;
  fetched: FetchRecord;
}

const FORBIDDEN = failedFetch({ status: 403 });

/**
 * A report as it last was, at once, and behind it the server's. Whoever lost the right to see it finds nothing, not
 * even the saved copy.
 */
export function useReport<T>({ id, params, fetch, isEmpty, follows }: ReportSource<T>): ReportLoad<T> {
  const can = useCan(TILL_REPORT_CAPS[id]);
  const online = useOnlineStatus() === 'online';
  const reader = useReportReader();
  const key = reportKey(id, { ...params, reader });
  const ask = useRef(fetch);
  ask.current = fetch;
  const [turn, refresh] = useReducer((count: number) => count + 1, 0);
  const fromCopy = (): Held<T> => ({
    key,
    entry: can ? readCachedReport<T>(key) : undefined,
    fetched: can ? LOADING_FETCH : FORBIDDEN,
  });
  const [loaded, setLoaded] = useState(fromCopy);
  // Figures of another period must not show for a moment below the new one.
  const held = loaded.key === key ? loaded : fromCopy();

  // biome-ignore lint/correctness/useExhaustiveDependencies: `turn` and `follows` ask again, and the key has the id.
  useEffect(() => {
    const entry = can ? readCachedReport<T>(key) : undefined;
    if (!can || !online) return setLoaded({ key, entry, fetched: can ? okFetch() : FORBIDDEN });
    let isWanted = true;
    setLoaded({ key, entry, fetched: LOADING_FETCH });
    const epoch = cacheEpoch();
    let shown = entry;
    const showPart = (data: T) => {
      // What was kept is whole.
      if (!isWanted || entry) return;
      shown = { data, savedAt: Date.now() };
      setLoaded({ key, entry: shown, fetched: LOADING_FETCH });
    };
    ask.current(showPart).then(
      (data) => {
        if (!isWanted) return;
        cacheReport(key, data, epoch);
        setLoaded({ key, entry: { data, savedAt: Date.now() }, fetched: okFetch() });
      },
      (error: unknown) => {
        if (!isWanted) return;
        const fetched = failedFetch(error);
        const isRefused = fetched.http === 403;
        if (isRefused) void evictReport(id);
        setLoaded({ key, entry: isRefused ? undefined : shown, fetched });
      },
    );
    return () => {
      isWanted = false;
    };
  }, [key, can, online, turn, follows]);

  const { entry, fetched } = held;
  return {
    data: entry?.data ?? null,
    // The device keeps its copies by its own clock, and people read that of the outlet.
    savedAt: entry ? entry.savedAt + clockNow() - Date.now() : null,
    state: useLoadView(fetched, entry !== undefined, entry !== undefined && isEmpty(entry.data)),
    refresh,
  };
}
