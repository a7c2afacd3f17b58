import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { createCoalescer } from '../../api/async';
import { currentStatus } from '../../api/online/onlineStatus';
import { drainWithin, subscribeDrainEnd } from '../../api/outbox/drain';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists, subscribe as subscribeLists } from '../../api/outbox/queue/lists';
import {
  fetchXReport,
  getCachedXReport,
  getCachedXReportSync,
  subscribeXReport,
  type XReport,
} from '../../api/shift/shiftReports';
import { isLocalShiftId, type Shift } from '../../api/shift/shifts';
import { useOrderStream } from '../../api/stream/stream';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import { withTimeout } from '../../kit/load/withTimeout';
import { allOf } from '../../platform/allOf';
import { queuedOfShift, withQueuedShiftCash } from './queuedWrites';

const LOAD_MS = 12_000;
const DRAIN_MS = 4_000;
/** Other tills sell all the time. */
const NEWS_MS = 5_000;
const TELLING = ['order_changed', 'connected'];

export interface RunningReport {
  /** With everything that this till has taken, sent or not. Null while nothing is known. */
  report: XReport | null;
  isLoading: boolean;
  /** The server has answered just now; else other tills may have sold since `asOf`. */
  isLive: boolean;
  asOf: number | null;
  /** Why nothing is known. */
  error: unknown;
  queued: readonly OutboxEntry[];
  reload: () => void;
}

/**
 * What the running shift has sold and what its drawer should hold, at this moment. What this till sells is in it at once;
 * what others sell, within `newsMs`. Cash that moves beside the sales is rare: the server tells every till of it, and it is
 * read soon.
 */
export function useRunningReport(
  shift: Pick<Shift, 'id' | 'outlet_id'>,
  { newsMs = NEWS_MS } = {},
): RunningReport {
  const { id: shiftId, outlet_id: outletId } = shift;
  const [state, setState] = useState({ isLoading: true, isLive: false, error: null as unknown });
  const round = useRef(0);
  /** The last answer came while a sale was on its way: it may have it already, and count it twice. */
  const isUnsure = useRef(false);
  useOrderStream(outletId, ignore);

  const load = useCallback(
    async (sendsFirst: boolean) => {
      const mine = ++round.current;
      const show = (next: typeof state) => mine === round.current && setState(next);
      try {
        if (sendsFirst && currentStatus() === 'online' && hasQueued(shiftId, outletId))
          await drainWithin(DRAIN_MS);
        const { isCopy } = await withTimeout(read(shiftId), LOAD_MS);
        isUnsure.current = hasQueued(shiftId, outletId);
        show({ isLoading: false, isLive: !isCopy, error: null });
      } catch (error) {
        show({ isLoading: false, isLive: false, error });
      }
    },
    [shiftId, outletId],
  );

  useEffect(() => {
    void load(true);
    const read = () => void load(false);
    const news = createCoalescer(read, newsMs);
    const moved = createCoalescer(read, NEWS_MS);
    const ends = [
      subscribeDrainEnd(() => (isUnsure.current ? read() : news.trigger())),
      onOrderStreamSignal((where, { kind }) => {
        if (where !== outletId) return;
        if (kind === 'drawer_changed') moved.trigger();
        else if (TELLING.includes(kind)) news.trigger();
      }),
    ];
    return () => {
      round.current += 1;
      news.cancel();
      moved.cancel();
      allOf(ends)();
    };
  }, [load, outletId, newsMs]);

  useRetryWhenBack(!state.isLoading && !state.isLive, () => void load(true));

  const known = useSyncExternalStore(subscribeXReport, () => knownOf(shiftId));
  const { queue } = useSyncExternalStore(subscribeLists, getLists);
  // Also when the report changes: a sale that the server has taken leaves the queue a little later.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const queued = useMemo(
    () => queuedOfShift(queue, { id: shiftId, outlet_id: outletId }),
    [queue, shiftId, outletId, known],
  );
  const report = useMemo(() => known && withQueuedShiftCash(known, queued), [known, queued]);
  return {
    ...state,
    report,
    queued,
    asOf: getCachedXReportSync(shiftId)?.asOf ?? null,
    reload: () => {
      setState((last) => ({ ...last, isLoading: true }));
      void load(true);
    },
  };
}

const ignore = () => {};

const knownOf = (shiftId: string): XReport | null => getCachedXReportSync(shiftId)?.report ?? null;

const hasQueued = (id: string, outlet_id: string) =>
  queuedOfShift(getLists().queue, { id, outlet_id }).length > 0;

async function read(shiftId: string) {
  if (!isLocalShiftId(shiftId)) return fetchXReport(shiftId);
  const own = await getCachedXReport(shiftId);
  if (!own) throw new Error('close shift: nothing is known of this shift');
  // No other till has sold in it: the server doesn't know it yet.
  return { ...own, isCopy: false };
}
