import { useSyncExternalStore } from 'react';
import { getCachedActiveTabs, subscribeActiveTabs } from '../api/bills/tabsCache';
import type { ActiveTab } from '../api/bills/tabsView';
import { isMadeHere } from '../api/outbox/ids/serverIds';
import { wasSentHere } from '../api/write/raceOrEnqueue';
import { allOf } from '../platform/allOf';
import { createStore } from '../platform/createStore';

/** Orders that other tills have opened since somebody last looked at the board. */
const unseen = createStore<ReadonlySet<string>>(new Set());

export const noteNewOrder = (orderId: string) => unseen.set((ids) => new Set([...ids, orderId]));
export const markOrdersSeen = () => unseen.set((ids) => (ids.size > 0 ? new Set() : ids));

/** Also before the answer has come to the till that opened it. */
export const isOwnBill = ({ id, client_event_id }: ActiveTab): boolean =>
  isMadeHere(id) || wasSentHere(client_event_id);

function subscribe(listener: () => void): () => void {
  const ends = [unseen.subscribe(listener), subscribeActiveTabs(listener)];
  return allOf(ends);
}

/**
 * Without those that are paid by now, as most sales at a counter are at once, and without this till's own, of which the
 * server tells as well.
 */
export function useNewOrderCount(outletId: string | undefined): number {
  const count = () => {
    const ids = unseen.get();
    if (!outletId || ids.size === 0) return 0;
    return getCachedActiveTabs(outletId)?.filter((bill) => ids.has(bill.id) && !isOwnBill(bill)).length ?? 0;
  };
  return useSyncExternalStore(subscribe, count);
}
