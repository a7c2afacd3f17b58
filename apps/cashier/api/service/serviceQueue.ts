/*
 * Reads and changes the service queue of an outlet, also while the server is out of reach. Reads
 * land in queueCache, which followServiceQueue keeps up to date while somebody looks. Changes are
 * outbox entries handed to raceOrEnqueue: an answer within the patience goes into the cache
 * through keepEntry, otherwise the entry waits in the outbox. queueWritesOf finds those waiting
 * entries again, so that they can be shown along with the cached queue.
 */
import { nextQueueNo, type QueueWrite, type SoldWork } from '@meradin/domain/service/queue';
import type {
  QueueEntry,
  QueueEntryAnswer,
  QueueSettings,
  QueueView,
  TellBusy,
} from '@meradin/wire/service/serviceQueue';
import { allOf } from '../../platform/allOf';
import { createCoalescer } from '../async';
import { createFollower } from '../cache/createFollower';
import { isCustomerMissing } from '../customers/customerSync';
import { apiFetch, apiSend } from '../http/client';
import { getPairedDeviceId } from '../http/pairedDevice';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { onOrderStreamSignal } from '../stream/streamSignals';
import { newClientEventId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { keepEntry, queueCache } from './queueCache';
import { refusalOf } from './queueRefusal';

export type { QueueEntry, QueueView };

const pathOf = (outletId: string) => `/v1/service-queue?outlet_id=${encodeURIComponent(outletId)}`;

export const fetchServiceQueue = (outletId: string): Promise<QueueView> =>
  apiFetch<QueueView>(pathOf(outletId), { revalidateBootReuse: true });

/** With which number each day begins. */
export const saveFirstNumber = (outletId: string, number_start: number): Promise<QueueSettings> =>
  apiSend('PATCH', `/v1/outlets/${encodeURIComponent(outletId)}/service-queue-settings`, { number_start });

export const peekCachedServiceQueue = queueCache.peek;
export const subscribeServiceQueueCache = queueCache.subscribe;
export const refreshServiceQueueCache = (outletId: string) =>
  queueCache.refresh(outletId, () => fetchServiceQueue(outletId));

/** Several changes within this time are read at once. */
const NEWS_MS = 400;
const POLL_MS = 30_000;

/** Keeps the queue as it is on the server for as long as somebody looks at it. */
export const followServiceQueue = createFollower((outletId) => {
  const read = () => void refreshServiceQueueCache(outletId);
  const news = createCoalescer(read, NEWS_MS);
  // The copy on the device is loaded first, so there can be something to show while the server is
  // asked.
  void queueCache.load(outletId).then(read);
  const poll = setInterval(read, POLL_MS);
  // Everything that has to end with the watch: both subscriptions, a read still pending in news,
  // and the poll. Signals go through news, so a burst of them leads to one read, while the poll
  // reads directly.
  return allOf([
    onOrderStreamSignal(
      (of, signal) =>
        of === outletId && (signal.kind === 'antrian_changed' || signal.isBack) && news.trigger(),
    ),
    subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
    news.cancel,
    () => clearInterval(poll),
  ]);
});

interface SoldLine {
  item_id: string;
  quantity: number;
  staff?: readonly { staff_id: string }[];
}

/**
 * One piece of work for each person and unit: a quantity of 2 with two people gives four. A
 * quantity of 0.4 rounds to 0 but still counts as 1, and a line without staff gives none.
 */
const workOn = (lines: readonly SoldLine[] = []): SoldWork =>
  lines.flatMap(({ item_id, quantity, staff = [] }) =>
    staff.flatMap(({ staff_id }) =>
      Array.from({ length: Math.max(1, Math.round(quantity)) }, () => ({ staff_id, item_id })),
    ),
  );

/** What this device has done and the server doesn't know yet; refused writes stay until somebody deletes them. */
export function queueWritesOf(outletId: string): {
  writes: QueueWrite[];
  servedBySale: Map<string, SoldWork>;
} {
  const { queue, quarantine } = getLists();
  // Refused entries come first. Where two sales name the same queue entry, the Map below keeps the
  // later one, so a sale still waiting wins over a refused one.
  const all: readonly OutboxEntry[] = [...quarantine, ...queue];
  const writes = all.flatMap((entry): QueueWrite[] =>
    entry.kind === 'queueWrite' && entry.outletId === outletId
      ? [
          {
            op: entry.op,
            entryId: entry.entryId,
            at: entry.clientCreatedAt ?? entry.enqueuedAt,
            body: entry.body,
          },
        ]
      : [],
  );
  const servedBySale = new Map(
    all.flatMap((entry): [string, SoldWork][] => {
      if (entry.kind !== 'sale' && entry.kind !== 'openTab') return [];
      const { queue_entry_id: id, lines } = entry.body;
      return typeof id === 'string' ? [[id, workOn(lines as SoldLine[] | undefined)]] : [];
    }),
  );
  // The times are compared as text, which is right as long as they share one ISO form. The sort
  // works in place, on an array made here and not on the outbox's own lists.
  return { writes: writes.sort((one, other) => one.at.localeCompare(other.at)), servedBySale };
}

export interface Joining {
  customer_name: string | null;
  customer_id: string | null;
  wanted_staff_id: string | null;
  wanted_item_ids: string[];
}

/** Whoever stands in the door waits no longer for their number. */
const NUMBER_PATIENCE_MS = 1_000;
const END_PATIENCE_MS = 400;
/**
 * The longest of the three, because callFromQueue can report another till's call only if the
 * refusal comes within this time.
 */
const CALL_PATIENCE_MS = 2_000;

/** Answers the number that the customer is told. Without an answer the till gives it, and the server keeps it. */
export async function joinQueue(outletId: string, view: QueueView, about: Joining): Promise<number> {
  const entryId = newClientEventId();
  const write = newWrite();
  const proposed = nextQueueNo(view);
  const body = { ...about, joined_at: write.clientCreatedAt, queue_no: proposed };
  // The stored entry is marked offline and the direct one in send is not, so the server can tell a
  // number already spoken from a mere proposal.
  const entry: EntryOf<'queueWrite'> = {
    kind: 'queueWrite',
    ...write,
    entryId,
    outletId,
    op: 'join',
    body: { ...body, offline: true },
  };
  let [isTold, given] = [false, proposed];
  const send = async () => {
    // An id of its own: what the queue sends later may have to mend the number.
    const answer = await sendWrite<QueueEntryAnswer>({ ...entry, clientEventId: newClientEventId(), body });
    // Told 1 and answered 1 is fine. Told 1 and answered 3 counts as a failure, because the stored
    // entry with the told number still has to reach the server.
    if (isTold && answer.entry.queue_no !== proposed) throw new Error('queue: they were told another number');
    given = answer.entry.queue_no;
    return answer;
  };
  // A customer whom the server doesn't have yet can't be named in a direct request, so such a join
  // goes to the outbox without a try.
  const sent = await raceOrEnqueue(
    entry,
    isCustomerMissing(about.customer_id) ? null : send,
    NUMBER_PATIENCE_MS,
  );
  if (sent.kind === 'answered') keepEntry(outletId, sent.answer.entry);
  // Nothing is awaited between here and the return, so an answer that comes later finds the number
  // already given away.
  isTold = true;
  return given;
}

export type Called = { kind: 'called' } | { kind: 'elsewhere'; entry: QueueEntry };

/** Calls somebody to a chair. Another till may have been faster. */
export async function callFromQueue(
  outletId: string,
  entryId: string,
  staffId: string | null,
): Promise<Called> {
  const write = newWrite();
  const body = {
    staff_id: staffId,
    device_id: getPairedDeviceId() ?? null,
    called_at: write.clientCreatedAt,
  };
  try {
    await tell({ kind: 'queueWrite', ...write, entryId, outletId, op: 'call', body }, CALL_PATIENCE_MS);
    // Also the result when the patience runs out and the call waits in the outbox. A refusal after
    // that can't be returned from here.
    return { kind: 'called' };
  } catch (error) {
    const taken = refusalOf(error);
    if (!taken) throw error;
    // Puts the other till's call into the cache, so the queue shows it without a new read.
    keepEntry(outletId, taken);
    return { kind: 'elsewhere', entry: taken };
  }
}

export const endWait = (outletId: string, entryId: string, status: 'left' | 'no_show'): Promise<void> =>
  tell(
    { kind: 'queueWrite', ...newWrite(), entryId, outletId, op: 'end', body: { status } },
    END_PATIENCE_MS,
  );

export const restoreToQueue = (outletId: string, entryId: string): Promise<void> =>
  tell({ kind: 'queueWrite', ...newWrite(), entryId, outletId, op: 'restore', body: {} }, END_PATIENCE_MS);

async function tell(entry: EntryOf<'queueWrite'>, patienceMs: number): Promise<void> {
  // Unlike joinQueue this sends the entry under its own event id, so a repeat from the outbox
  // carries the same id as the first try.
  const sent = await raceOrEnqueue(entry, () => sendWrite<QueueEntryAnswer>(entry), patienceMs);
  if (sent.kind === 'answered') keepEntry(entry.outletId, sent.answer.entry);
}

/** What other tills show of the people at work here. Nobody waits for it. */
export function tellBusyStaff(body: TellBusy): void {
  // A failure is dropped and not kept in the outbox: sent later, it would show a state that has
  // passed.
  apiSend('PUT', '/v1/service-queue/busy', body).catch(() => undefined);
}
