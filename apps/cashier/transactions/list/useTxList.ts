import { useCallback, useEffect, useRef, useState } from 'react';
import {
  getCachedRecentOrders,
  getCachedRefundsIssued,
  listRecentOrders,
  listRecentOrdersAll,
  loadCachedRecentOrdersAsync,
  type RecentOrder,
  type RefundsIssued,
} from '../../api/recentOrders';
import { recentOrdersSavedAt } from '../../api/recentOrdersCache';
import { type FetchRecord, failedFetch, LOADING_FETCH, okFetch, startFetch } from '../../kit/load/loadState';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import { salesQuery } from '../api/salesQuery';
import type { TxRange } from '../api/txPeriod';
import { mergeChanges } from './mergeChanges';

/** More changes than this are read with the whole list. */
const MOST_CHANGES = 200;

export interface TxList {
  /** The latest first; null until something can be shown. */
  orders: readonly RecentOrder[] | null;
  /** The period has more sales than are listed. */
  truncated: boolean;
  refundsIssued?: RefundsIssued;
  savedAt: number | null;
}

const NOTHING: TxList = { orders: null, truncated: false, savedAt: null };

/** The outlet's sales of a period: what the device has at once, and the server's behind it. */
export function useTxList(outletId: string, { from, to, window }: TxRange) {
  const [list, setList] = useState(NOTHING);
  const [fetch, setFetch] = useState<FetchRecord>(LOADING_FETCH);
  const [error, setError] = useState<unknown>(null);
  const shown = useRef<{ key: string; list: TxList }>({ key: '', list: NOTHING });
  /** Numbers the loads: one that was overtaken changes nothing. */
  const latest = useRef(0);

  const show = useCallback((next: TxList) => {
    shown.current.list = next;
    setList(next);
  }, []);

  const load = useCallback(async () => {
    const query = salesQuery(outletId, { from, to, window });
    const asked = ++latest.current;
    const isWanted = () => asked === latest.current;
    const key = [outletId, from, to].join('|');
    const saved = (orders: RecentOrder[] | null): TxList => ({
      ...NOTHING,
      orders,
      refundsIssued: getCachedRefundsIssued(query),
      savedAt: recentOrdersSavedAt(query),
    });

    setFetch(startFetch);
    if (shown.current.key !== key) {
      shown.current.key = key;
      show(saved(getCachedRecentOrders(query)));
      if (!shown.current.list.orders) {
        void loadCachedRecentOrdersAsync(query).then((orders) => {
          if (isWanted() && !shown.current.list.orders) show(saved(orders));
        });
      }
    }
    try {
      const found = await listRecentOrdersAll(query);
      if (!isWanted()) return;
      show({ ...found, savedAt: Date.now() });
      setFetch(okFetch());
    } catch (failure) {
      if (!isWanted()) return;
      setError(failure);
      setFetch(failedFetch(failure));
    }
  }, [outletId, from, to, window, show]);

  useEffect(() => {
    void load();
    return () => {
      latest.current += 1;
    };
  }, [load]);
  useRetryWhenBack(fetch.status === 'error', load);

  /** Asks only for what has changed: a week of sales is too much to read again for each new one. */
  const catchUp = useCallback(async () => {
    const { orders } = shown.current.list;
    const asked = latest.current;
    const since = orders
      ?.map(({ updated_at }) => updated_at)
      .sort()
      .at(-1);
    if (!orders || !since) return load();
    try {
      const changed = await listRecentOrders({ outletId, updatedSince: since, limit: MOST_CHANGES });
      if (asked !== latest.current) return;
      const merged = changed.length < MOST_CHANGES && mergeChanges(orders, changed, { from, to });
      if (!merged) return load();
      if (merged !== orders) show({ ...shown.current.list, orders: merged, savedAt: Date.now() });
    } catch {
      // What is shown stays; the next change or the connection's return asks again.
    }
  }, [outletId, from, to, load, show]);

  return { ...list, fetch, error, load, catchUp };
}
