import { useCallback, useEffect, useMemo, useState } from 'react';
import { getCachedActiveTabs } from '../api/bills/tabsCache';
import { clockNow } from '../api/http/serverClock';
import { useOrderStream } from '../api/stream/stream';
import {
  getCachedRecentOrders,
  listRecentOrders,
  loadCachedRecentOrdersAsync,
  type RecentOrder,
} from '../api/transactions/recentOrders';
import { failedFetch, LOADING_FETCH, okFetch, startFetch } from '../kit/load/loadState';
import { useLoadView } from '../kit/load/useLoadView';
import { useRetryWhenBack } from '../kit/load/useRetryWhenBack';
import { outletMidnightMs } from '../transactions/api/txPeriod';
import { useOutletDayOffsetMin } from '../transactions/states/outletDayOffset';

const MOST = 100;

/** By when they were cancelled: an order of yesterday may be given up today. */
const cancelledSince = (from: string, outletId: string) => ({
  outletId,
  from,
  limit: MOST,
  status: 'voided',
  window: 'settled',
});

/** Read anew whenever `moment` changes. */
export function useCancelledToday(outletId: string, moment: string) {
  const offsetMin = useOutletDayOffsetMin(outletId);
  // A till that is never closed begins anew with each day of the outlet.
  const from = new Date(outletMidnightMs(clockNow(), offsetMin)).toISOString();
  const query = useMemo(() => cancelledSince(from, outletId), [from, outletId]);
  const [orders, setOrders] = useState<readonly RecentOrder[] | null>(() => getCachedRecentOrders(query));
  const [fetched, setFetched] = useState(LOADING_FETCH);

  const load = useCallback(
    async (isWanted: () => boolean = () => true) => {
      setFetched(startFetch);
      const known = loadCachedRecentOrdersAsync(query).then((kept) => {
        if (isWanted()) setOrders((shown) => shown ?? kept);
      });
      try {
        const answer = await listRecentOrders(query);
        await known;
        if (!isWanted()) return;
        setOrders(answer);
        setFetched(okFetch());
      } catch (error) {
        if (isWanted()) setFetched(failedFetch(error));
      }
    },
    [query],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: each moment asks again
  useEffect(() => {
    let isHere = true;
    void load(() => isHere);
    return () => {
      isHere = false;
    };
  }, [load, moment]);
  // Also this till's own: the card has gone before the server knows.
  useOrderStream(outletId || null, ({ order_id }) => {
    if (!getCachedActiveTabs(outletId)?.some(({ id }) => id === order_id)) void load();
  });
  useRetryWhenBack(fetched.status === 'error', () => void load());

  // With another bill in its place, its guests still wait for what they ordered.
  const given = orders?.filter((order) => !order.continued_as);
  const state = useLoadView(fetched, orders !== null, given?.length === 0);
  return { orders: given ?? [], count: given?.length, state, savedAt: fetched.at, reload: load };
}
