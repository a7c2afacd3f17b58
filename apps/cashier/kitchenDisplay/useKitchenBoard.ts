import type { KitchenState } from '@meradin/wire/bills/bills';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useEffect, useRef, useState } from 'react';
import { errorStatus } from '../api/http/errors';
import { advanceKitchenState, fetchKitchenBoard } from '../api/kitchen/kitchenBoard';
import { playNewOrderSound } from '../shell/newOrderChime';

const POLL_MS = 3000;

export type BoardConnection = 'loading' | 'online' | 'offline' | 'unpaired';

/** Asks for the kitchen's work again and again; a tap shows at once, and goes back when the server refuses it. */
export function useKitchenBoard(outletId: string) {
  const [rows, setRows] = useState<readonly KitchenTicketRow[]>([]);
  const [moved, setMoved] = useState<ReadonlyMap<string, KitchenState>>(new Map());
  const [connection, setConnection] = useState<BoardConnection>('loading');
  const seen = useRef<Set<string> | null>(null);
  /** Counts the taps: an answer that was asked for before the last one knows nothing of it. */
  const taps = useRef(0);

  useEffect(() => {
    const leaving = new AbortController();
    let next: ReturnType<typeof setTimeout> | undefined;
    async function poll() {
      const before = taps.current;
      try {
        const fresh = await fetchKitchenBoard(outletId, leaving.signal);
        if (leaving.signal.aborted) return;
        const isNews = seen.current && fresh.some(({ item_id }) => !seen.current?.has(item_id));
        seen.current = new Set(fresh.map(({ item_id }) => item_id));
        if (isNews) void playNewOrderSound({ force: true });
        setRows(fresh);
        if (before === taps.current) setMoved((now) => (now.size ? new Map() : now));
        setConnection('online');
      } catch (error) {
        if (leaving.signal.aborted) return;
        const isRefused = [401, 403].includes(errorStatus(error) ?? 0);
        setConnection(isRefused ? 'unpaired' : 'offline');
        if (isRefused) return;
      }
      next = setTimeout(poll, POLL_MS);
    }
    void poll();
    return () => {
      leaving.abort();
      clearTimeout(next);
    };
  }, [outletId]);

  /** Fails when one of them could not be moved; that one then stands where it was. */
  async function move(lineIds: readonly string[], state: KitchenState): Promise<void> {
    const count = () => {
      taps.current += 1;
    };
    count();
    setMoved((now) => new Map([...now, ...lineIds.map((id) => [id, state] as const)]));
    const outcomes = await Promise.allSettled(lineIds.map((id) => advanceKitchenState(id, state)));
    // An answer that is on its way may have been made before the server knew.
    count();
    const failed = lineIds.filter((_, at) => outcomes[at]?.status === 'rejected');
    if (failed.length === 0) return;
    setMoved((now) => new Map([...now].filter(([id]) => !failed.includes(id))));
    throw (outcomes.find(({ status }) => status === 'rejected') as PromiseRejectedResult).reason;
  }
  return { rows, moved, connection, move };
}
