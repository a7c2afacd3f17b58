/*
 * Joins the outlet's rows with the writes that still wait on this till. `goodsOf` merges rows and
 * pending writes, then `preordersOf` lays the queued ready marks over them. A change in one of the
 * three stores, or a new minute, works the list out anew.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { getLists, subscribe as subscribeLists } from '../../api/outbox/queue/lists';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { preorderBoard } from '../../api/preorder/board';
import { pendingTitipan, subscribePendingTitipan } from '../../api/titipan/pendingWrites';
import { useCatalog } from '../../catalog/useCatalog';
import { useMinute } from '../../session/gate/useMinute';
import { goodsOf } from '../../titipan/board/goods';
import { type Preorder, preordersOf, type ReadyMark } from './preorder';

/**
 * Hands out the stored list as it is. Filtering here would make a new array at each call, and
 * `useSyncExternalStore` would take that for a change and render without end; the marks are picked
 * in the memo instead.
 */
const queue = () => getLists().queue;

/** All that customers have ordered at the outlet. Null until it is known. */
export function usePreorders(outletId: string): readonly Preorder[] | null {
  useEffect(() => preorderBoard.follow(outletId), [outletId]);
  const rows = useSyncExternalStore(preorderBoard.subscribe, () => preorderBoard.peek(outletId));
  const pending = useSyncExternalStore(subscribePendingTitipan, pendingTitipan);
  const queued = useSyncExternalStore(subscribeLists, queue);
  const { knownItemsById } = useCatalog();
  // A number, so that the memo compares the time by value and not a `Date` by identity.
  const now = useMinute().getTime();
  const offsetMin = outletClock(useTillOutlet()).utcOffsetMin;
  return useMemo(() => {
    // Queued orders show even before the rows are known. An empty array of rows is an answer, and
    // gives an empty board instead of null.
    if (!rows && pending.queued.length === 0) return null;
    const marks = queued.filter((entry): entry is ReadyMark => entry.kind === 'titipanLinesReady');
    return preordersOf(goodsOf(rows ?? [], pending, knownItemsById), marks, {
      now: new Date(now).toISOString(),
      offsetMin,
    });
  }, [rows, pending, queued, knownItemsById, now, offsetMin]);
}
