import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { allOf, createFollower } from '../cache/createFollower';
import { createScopedFileCache } from '../cache/fileCache';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { subscribeAcked } from '../outbox/ids/memos';
import { onOrderStreamSignal } from '../stream/streamSignals';
import { boardKnowsUntil } from './pendingWrites';
import { fetchTitipanBoard } from './titipan';

/** What customers have left here, kept on the device: a till that starts without a connection finds every bag. */
const cache = createScopedFileCache<readonly TitipanRow[]>({
  name: 'titipan-board',
  field: 'rows',
  scopeKey: 'outletId',
  clearsUnseen: true,
  fileEveryMs: 5_000,
});

export const peekTitipanBoard = cache.peek;
export const titipanBoardSavedAt = cache.savedAt;
export const subscribeTitipanBoard = cache.subscribe;
export const loadTitipanBoard = cache.load;

export const refreshTitipanBoard = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const asked = performance.now();
    const rows = await fetchTitipanBoard(outletId);
    // Right behind the new rows, so that nothing jumps back for a moment.
    queueMicrotask(() => setTimeout(() => boardKnowsUntil(asked)));
    return rows;
  });

/** Shows what the server has just answered before its whole list is read anew. */
export function noteTitipanRow(row: TitipanRow): void {
  const known = cache.peek(row.outlet_id) ?? [];
  const isKnown = known.some(({ order_id }) => order_id === row.order_id);
  const rows = isKnown ? known.map((each) => (each.order_id === row.order_id ? row : each)) : [row, ...known];
  void cache.save(row.outlet_id, rows);
}

/** Changes that come together are read once. */
const SOON_MS = 150;

/** Keeps the board as it is on the server for as long as somebody looks at it. */
export const followTitipanBoard = createFollower((outletId) => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const read = () => void refreshTitipanBoard(outletId);
  const readSoon = () => {
    clearTimeout(timer);
    timer = setTimeout(read, SOON_MS);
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
