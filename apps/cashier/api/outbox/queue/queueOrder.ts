import type { OutboxEntry } from './entry';

type Ordered = Pick<OutboxEntry, 'queueSeq' | 'enqueuedAt'>;

/** The order in which the queue is sent: by admission number, before them the few that an older version left without one. */
export function byQueueOrder(a: Ordered, b: Ordered): number {
  if (a.queueSeq !== undefined && b.queueSeq !== undefined) return a.queueSeq - b.queueSeq;
  if (a.queueSeq !== undefined) return 1;
  if (b.queueSeq !== undefined) return -1;
  const [first, second] = [Date.parse(a.enqueuedAt), Date.parse(b.enqueuedAt)];
  if (Number.isNaN(first) || Number.isNaN(second))
    return Number(Number.isNaN(first)) - Number(Number.isNaN(second));
  return first - second;
}
