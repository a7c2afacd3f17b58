import { type QueueEntry, queueSections } from '@meradin/domain/service/queue';
import { estimateWaits, type QueueTimes, type WaitEstimate } from '@meradin/domain/service/queueTimes';
import { useMemo } from 'react';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { createStore, useStore } from '../../platform/createStore';
import { useParkedOrders } from '../../submit/parkedOrders';
import { useQueue, useQueueTimes } from './useQueue';

const chosen = createStore<string | null>(null);
export const chooseWaiting = chosen.set;

export interface Waiting {
  waiting: readonly QueueEntry[];
  /** Called here, and their ticket is gone; or called on an earlier day. Somebody has to say what became of them. */
  open: readonly QueueEntry[];
  done: readonly QueueEntry[];
  waits: ReadonlyMap<string, WaitEstimate | null>;
  times: QueueTimes | null;
  chosen: QueueEntry | null;
}

/** Who waits, and who of them is next: the first for whom somebody is free, else the first. */
export function useWaiting(isOn = true): Waiting {
  const view = useQueue(isOn);
  const times = useQueueTimes(view);
  const wanted = useStore(chosen);
  const parked = useParkedOrders(useTillPairing()?.outletId ?? '');
  const here = useCart(({ queue }) => queue?.entryId);
  return useMemo(() => {
    const { waiting, called, done } = queueSections(view ?? { entries: [] });
    const waits = times ? estimateWaits(times) : new Map<string, WaitEstimate | null>();
    const isHeld = ({ id }: QueueEntry) => id === here || parked.some(({ queue }) => queue?.entryId === id);
    const isOwn = ({ called_device_id }: QueueEntry) => called_device_id === (getPairedDeviceId() ?? null);
    // No till answers for them, and their chair shows somebody else by now.
    const isLost = ({ called_device_id, called_staff_id, called_at }: QueueEntry) =>
      called_device_id === null &&
      called.some((other) => other.called_staff_id === called_staff_id && other.called_at! > called_at!);
    const open = [
      ...(view?.stale_open ?? []),
      ...called.filter((entry) => (isOwn(entry) || isLost(entry)) && !isHeld(entry)),
    ];
    const next = waiting.find(({ id }) => waits.get(id)?.waitMin === 0) ?? waiting[0] ?? null;
    const picked = [...waiting, ...open].find(({ id }) => id === wanted);
    return { waiting, open, done, waits, times, chosen: picked ?? next };
  }, [view, times, wanted, parked, here]);
}

/** For the tab: how many wait. */
export function useWaitingCount(isOn: boolean): number {
  const view = useQueue(isOn);
  return useMemo(() => (view ? queueSections(view).waiting.length : 0), [view]);
}
