import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { allOf } from '../../platform/allOf';
import { createFollower } from '../cache/createFollower';
import { createScopedFileCache } from '../cache/fileCache';
import { getPairing } from '../device/pairing';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { subscribeAcked } from '../outbox/ids/memos';
import { resolveOrderId } from '../outbox/ids/serverIds';
import { onOrderStreamSignal } from '../stream/streamSignals';
import { boardKnowsUntil, type TitipanWrite } from './pendingWrites';
import { type BoardOptions, fetchTitipanBoard } from './titipan';

/** Changes that come together are read once. */
const SOON_MS = 150;
/** Where nobody looks, the copy for a day without a connection may be as old. */
const KEPT_MS = 5 * 60_000;

const isOpen = ({ status }: TitipanRow) => status !== 'collected' && status !== 'cancelled';

/** Things to fetch, kept on the device: a till that starts without a connection finds every one of them. */
export function createGoodsBoard(board: BoardOptions['board'], name: string) {
  const cache = createScopedFileCache<readonly TitipanRow[]>({
    name,
    field: 'rows',
    scopeKey: 'outletId',
    clearsUnseen: true,
    fileEveryMs: 5_000,
  });

  const refresh = (outletId: string): Promise<void> =>
    cache.refresh(outletId, async () => {
      const asked = performance.now();
      const rows = await fetchTitipanBoard(outletId, { board, calledOff: true });
      const ids = new Set([...(cache.peek(outletId) ?? []), ...rows].map(({ order_id }) => order_id));
      const isOnBoard = (write: TitipanWrite) =>
        write.kind === 'openTab'
          ? (write.body.titipan?.kind ?? 'dropoff') === (board ?? 'dropoff')
          : ids.has(resolveOrderId(write.orderId));
      // Right behind the new rows, so that nothing jumps back for a moment.
      queueMicrotask(() => setTimeout(() => boardKnowsUntil(asked, isOnBoard)));
      return rows;
    });

  /** Shows what the server has just answered before its whole list is read anew. */
  async function note(row: TitipanRow): Promise<void> {
    // One row is no board: a start without a connection would take it for all that there is.
    await cache.edit(row.outlet_id, (known) =>
      known?.some(({ order_id }) => order_id === row.order_id)
        ? known.map((each) => (each.order_id === row.order_id ? row : each))
        : known && [row, ...known],
    );
    if (!cache.peek(row.outlet_id)) return refresh(row.outlet_id);
    clearTimeout(rereading);
    rereading = setTimeout(() => void refresh(row.outlet_id), SOON_MS);
  }
  let rereading: ReturnType<typeof setTimeout> | undefined;

  const within = (ms: number) =>
    createFollower((outletId) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const read = () => {
        timer = undefined;
        void refresh(outletId);
      };
      const readSoon = () => {
        timer ??= setTimeout(read, ms);
      };
      void cache.load(outletId).then(read);
      return allOf([
        onOrderStreamSignal((of, { kind, isBack }) => {
          if (of === outletId && (kind === 'order_changed' || isBack)) readSoon();
        }),
        subscribeOnlineStatus((status) => status === 'online' && read()),
        subscribeAcked(readSoon),
        () => clearTimeout(timer),
      ]);
    });

  return {
    ...cache,
    refresh,
    note,
    /** How many this till's outlet still has. They are handed over also after the feature was switched off. */
    open: {
      get: () => (cache.peek(getPairing()?.outletId ?? '') ?? []).filter(isOpen).length,
      subscribe: (listener: () => void) => cache.subscribe(listener),
    },
    /** Keeps the board as it is on the server for as long as somebody looks at it. */
    follow: within(SOON_MS),
    /** Has it on the device before anybody looks, who may have no connection then. */
    keep: within(KEPT_MS),
  };
}
