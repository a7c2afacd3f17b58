import { drain } from '../outbox/drain';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { NewOutboxEntry, OutboxEntry } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { recordsOf } from '../outbox/refused/heldBack';
import { isLocalOrderId } from '../write/clientEventId';
import { raceOrEnqueue, type Sent } from '../write/raceOrEnqueue';

/** Requests that may still end in the queue, by the bill that they change. */
const underWay = new Map<string, Set<Promise<unknown>>>();

export function whileUnderWay<T>(orderId: string, request: Promise<T>): Promise<T> {
  const requests = underWay.get(orderId) ?? new Set();
  underWay.set(orderId, requests.add(request));
  const end = () => {
    requests.delete(request);
    if (requests.size === 0) underWay.delete(orderId);
  };
  request.then(end, end);
  return request;
}

export async function changesSettled(orderId: string): Promise<void> {
  await Promise.allSettled(underWay.get(orderId) ?? []);
}

/** Whether something about the bill waits in the queue that must come first. */
export const isBehindQueue = (bill: string): boolean =>
  isLocalOrderId(bill) || getLists().queue.some((entry) => concerns(entry, bill));

/**
 * Sends a change of these bills now, or has it wait behind what the queue still has of them. Then it goes as soon as
 * that has: the server may have it already, and nothing else would wake the queue.
 */
export async function sendInTurn<T>(
  bills: readonly string[],
  entry: NewOutboxEntry,
  send: (() => Promise<T>) | null,
  patienceMs: number,
): Promise<Sent<T>> {
  const isBehind = bills.some(isBehindQueue);
  const sent = await raceOrEnqueue(entry, isBehind ? null : send, patienceMs);
  if (isBehind) drain().catch(() => undefined);
  return sent;
}

/** Sales name no bill, and there may be thousands of them. */
const concerns = (entry: OutboxEntry, bill: string): boolean =>
  entry.kind !== 'sale' && recordsOf(entry).some((id) => resolveOrderId(id) === bill);
