import { resolveOrderId } from '../outbox/ids/serverIds';
import type { OutboxEntry } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { recordsOf } from '../outbox/refused/heldBack';
import { isLocalOrderId } from '../write/clientEventId';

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

/** Sales name no bill, and there may be thousands of them. */
const concerns = (entry: OutboxEntry, bill: string): boolean =>
  entry.kind !== 'sale' && recordsOf(entry).some((id) => resolveOrderId(id) === bill);
