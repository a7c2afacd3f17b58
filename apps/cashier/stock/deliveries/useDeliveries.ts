import type { Delivery } from '@meradin/wire/stock/deliveries';
import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchDeliveries } from '../../api/stock/deliveries';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';

interface Known {
  deliveries: Delivery[];
  hasMore: boolean;
}

/** What has come, the latest first; earlier ones as somebody scrolls to them. */
export function useDeliveries(outletId: string) {
  const [known, setKnown] = useState<Known>();
  const [error, setError] = useState<unknown>(null);
  const isReading = useRef(false);
  const read = useCallback(
    async (before?: string) => {
      if (!outletId || isReading.current) return;
      isReading.current = true;
      try {
        const { deliveries, has_more: hasMore } = await fetchDeliveries(outletId, before);
        setKnown((now) => ({
          deliveries: before ? [...(now?.deliveries ?? []), ...deliveries] : deliveries,
          hasMore,
        }));
        setError(null);
      } catch (failure) {
        setError(failure);
      } finally {
        isReading.current = false;
      }
    },
    [outletId],
  );
  useEffect(() => {
    void read();
  }, [read]);
  const last = known?.deliveries.at(-1)?.received_at;
  const retry = () => void read(last);
  useRetryWhenBack(error !== null, retry);

  const update = (changed: readonly Delivery[]) => {
    const now = new Map(changed.map((each) => [each.id, each]));
    setKnown(
      (before) =>
        before && { ...before, deliveries: before.deliveries.map((each) => now.get(each.id) ?? each) },
    );
  };
  const turn = useRef(0);
  const [isOld, setOld] = useState(false);
  /** What goes back is taken off any bill of its supplier, so other deliveries may owe less, too. */
  const readAgain = async () => {
    const own = ++turn.current;
    try {
      for (let before: string | undefined, isLeft = true; isLeft; ) {
        const page = await fetchDeliveries(outletId, before);
        if (own !== turn.current) return;
        update(page.deliveries);
        before = page.deliveries.at(-1)?.received_at;
        isLeft = page.has_more && before !== undefined && last !== undefined && before > last;
      }
      setOld(false);
    } catch {
      setOld(true);
    }
  };
  useRetryWhenBack(isOld, () => void readAgain());
  return {
    deliveries: known?.deliveries,
    error,
    retry,
    readMore: () => {
      if (known?.hasMore) void read(last);
    },
    replace: (changed: Delivery) => {
      update([changed]);
      void readAgain();
    },
  };
}
