/*
 * Lists the notes of an order and adds new ones. Reading asks the server and keeps a copy per
 * order; adding builds a queue entry and races its sending against a time limit, so that a note
 * outlasts a missing answer.
 */
import type { OrderNote, OrderNoteList } from '@meradin/wire/transactions/orderNotes';
import { answerOrCopy } from '../cache/answerOrCopy';
import { createKeyedCache } from '../cache/keyedCache';
import { apiFetch } from '../http/client';
import { currentStatus } from '../online/onlineStatus';
import { isPlaceholderId } from '../outbox/ids/placeholders';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { getCachedMeAccess } from '../session/me';
import { TAB_ACK_RACE_MS } from '../write/acknowledgement';
import { newWrite } from '../write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

export type { OrderNote } from '@meradin/wire/transactions/orderNotes';

/**
 * 86,400,000 ms is 24 hours, the "last day" that the list falls back on.
 */
const cache = createKeyedCache<OrderNote[]>({
  name: 'order-notes-cache',
  maxAgeMs: 86_400_000,
  maxEntries: 200,
});

const pathOf = (orderId: string) => `/v1/orders/${encodeURIComponent(orderId)}/notes`;

/** The latest first. Without a connection, as of the last day; what waits in the queue is not among them. */
export const listOrderNotes = (orderId: string): Promise<OrderNote[]> =>
  answerOrCopy(cache, orderId, async () => (await apiFetch<OrderNoteList>(pathOf(orderId))).notes);

/** Rejects when the server refuses it. Without an answer it waits in the queue. */
export async function addOrderNote(order: string, text: string): Promise<'answered' | 'queued'> {
  // An order opened offline may have got its server id since the caller read the local one.
  const orderId = resolveOrderId(order);
  const entry: EntryOf<'addOrderNote'> = {
    kind: 'addOrderNote',
    ...newWrite(),
    orderId,
    body: text,
    actorUserId: getCachedMeAccess()?.user_id ?? '',
  };
  // With a placeholder id the path would name an order that the server can't find, so even an
  // online till leaves the note to the queue.
  const mustWait = isPlaceholderId(orderId) || currentStatus() === 'offline';
  // Null instead of a sender means that no direct try is made.
  const sent = await raceOrEnqueue(entry, mustWait ? null : () => sendWrite(entry), TAB_ACK_RACE_MS);
  return isHeldBack(sent) ? 'queued' : 'answered';
}
