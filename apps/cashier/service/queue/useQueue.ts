import { applyQueueWrites, type QueueView } from '@meradin/domain/service/queue';
import { asServicePayTiming, fallbackServiceMin, type QueueTimes } from '@meradin/domain/service/queueTimes';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import {
  followServiceQueue,
  peekCachedServiceQueue,
  queueWritesOf,
  refreshServiceQueueCache,
  subscribeServiceQueueCache,
} from '../../api/service/serviceQueue';
import { useCatalog } from '../../catalog/useCatalog';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useServiceStaff } from '../people/useServiceStaff';

const none: ReturnType<typeof queueWritesOf> = { writes: [], servedBySale: new Set() };
const readWrites = async () => queueWritesOf(getTillOutlet()?.id ?? '');

/** The queue of the day with what this till has done since; null until anything is known of it. */
export function useQueue(isOn: boolean): QueueView | null {
  const outletId = useTillOutlet()?.id ?? '';
  useEffect(() => (isOn && outletId ? followServiceQueue(outletId) : undefined), [isOn, outletId]);
  const read = () => peekCachedServiceQueue(outletId);
  const view = useSyncExternalStore(subscribeServiceQueueCache, read, read);
  const { writes, servedBySale } = useOutboxValue(readWrites, none);
  const unsent = writes.length + servedBySale.size;
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something was sent, the server knows more.
  useEffect(() => {
    if (isOn && outletId) void refreshServiceQueueCache(outletId);
  }, [unsent]);
  return useMemo(
    () => (view && isOn ? applyQueueWrites(view, writes, servedBySale) : null),
    [view, isOn, writes, servedBySale],
  );
}

/** What the waits are worked out from, told anew every minute. */
export function useQueueTimes(view: QueueView | null): QueueTimes | null {
  const { working } = useServiceStaff();
  const { knownItemsById } = useCatalog();
  const payTiming = asServicePayTiming(useTillOutlet()?.service_pay_timing);
  const nowMs = useMinuteNow(view !== null);
  const fallbackMin = useMemo(() => fallbackServiceMin([...knownItemsById.values()]), [knownItemsById]);
  return useMemo(
    () =>
      view && {
        ...{ working, view, nowMs, fallbackMin, payTiming },
        durationOf: (itemId) => knownItemsById.get(itemId)?.duration_minutes,
      },
    [working, view, nowMs, fallbackMin, payTiming, knownItemsById],
  );
}
