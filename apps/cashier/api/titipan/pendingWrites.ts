import { createChannel } from '../../platform/createChannel';
import { onCacheWipe } from '../cache/cacheWipe';
import { subscribeAcked } from '../outbox/ids/memos';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { isEntryHeld } from '../outbox/queue/guard';
import { getLists, subscribe as subscribeLists } from '../outbox/queue/lists';

export type TitipanWrite =
  | EntryOf<'openTab'>
  | EntryOf<'titipanStatus' | 'titipanPickup' | 'titipanCollect'>
  | EntryOf<'partialPayment'>;

export interface PendingTitipan {
  /** In the order in which they were made. */
  queued: readonly TitipanWrite[];
  /** Money that the server didn't take: a person has to decide about it. */
  refused: readonly EntryOf<'partialPayment'>[];
}

const isAboutGoods = (entry: OutboxEntry): entry is TitipanWrite =>
  entry.kind === 'openTab'
    ? entry.body.titipan !== undefined
    : ['titipanStatus', 'titipanPickup', 'titipanCollect', 'partialPayment'].includes(entry.kind);

/** Those of which no board ever hears, such as payments of a café. */
const TAKEN_KEPT = 200;

/** Writes that the server has taken, until a board that was asked for afterwards shows them. */
let taken: readonly { write: TitipanWrite; at: number }[] = [];
const news = createChannel('titipan writes');

export function noteTitipanWrite(write: TitipanWrite): void {
  taken = [...taken, { write, at: performance.now() }].slice(-TAKEN_KEPT);
  changed();
}

/** A board has come that was asked for then. Of what stands on another one it says nothing. */
export function boardKnowsUntil(asked: number, isOnBoard: (write: TitipanWrite) => boolean): void {
  const left = taken.filter(({ write, at }) => at > asked || !isOnBoard(write));
  if (left.length === taken.length) return;
  taken = left;
  changed();
}

subscribeAcked((clientEventId) => {
  // It leaves the queue a little later.
  const entry = getLists().queue.find((queued) => queued.clientEventId === clientEventId);
  if (entry && isAboutGoods(entry)) noteTitipanWrite(entry);
});
onCacheWipe(async () => {
  taken = [];
  changed();
});

let last: PendingTitipan | null = null;
function changed(): void {
  last = null;
  news.emit();
}

/** The same object until something changes. */
export function pendingTitipan(): PendingTitipan {
  if (last) return last;
  const { queue, quarantine } = getLists();
  const own = <E extends OutboxEntry>(entries: readonly E[]) =>
    entries.filter((entry) => !isEntryHeld(entry));
  const waiting = own(queue).filter(isAboutGoods);
  const ids = new Set(waiting.map(({ clientEventId }) => clientEventId));
  const known = taken.map(({ write }) => write).filter(({ clientEventId }) => !ids.has(clientEventId));
  last = {
    queued: [...known, ...waiting],
    refused: own(quarantine).filter((entry) => entry.kind === 'partialPayment'),
  };
  return last;
}

/** Also while no board is open: the next one must not begin with what was known then. */
subscribeLists(changed);
export const subscribePendingTitipan = news.subscribe;
