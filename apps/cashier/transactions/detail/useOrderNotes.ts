import { useCallback, useEffect } from 'react';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { getLists } from '../../api/outbox/queue/lists';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { listOrderNotes, type OrderNote } from '../../api/transactions/orderNotes';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { subscribeTakenWrites } from '../../api/write/takenWrites';
import { type OrderRead, useOrderRead } from './useOrderRead';

export type ShownNote = Omit<OrderNote, 'author_user_id'> & { isWaiting?: boolean };

const none: readonly ShownNote[] = [];

const isNoteOf = (orderId: string, entry: Pick<OutboxEntry, 'kind'> & { orderId?: string }): boolean =>
  entry.kind === 'addOrderNote' && resolveOrderId(entry.orderId ?? '') === orderId;

const waitingNotes = (orderId: string): ShownNote[] =>
  getLists()
    .queue.filter((entry) => entry.kind === 'addOrderNote')
    .filter((entry) => isNoteOf(orderId, entry))
    .map(({ clientEventId, body, enqueuedAt }) => ({
      id: `local-${clientEventId}`,
      body,
      created_at: enqueuedAt,
      isWaiting: true,
    }))
    .reverse();

/** What people wrote about an order, the latest first. Notes that still wait for the server come before all others. */
export function useOrderNotes(order: RecentOrder): OrderRead<readonly ShownNote[]> {
  const { data, error, retry } = useOrderRead(order, listOrderNotes);
  const readWaiting = useCallback(async () => waitingNotes(order.id), [order.id]);
  const waiting = useOutboxValue(readWaiting, none);
  useEffect(
    () => subscribeTakenWrites((write) => isNoteOf(order.id, write as OutboxEntry) && retry()),
    [order.id, retry],
  );
  return { data: waiting.length ? [...waiting, ...(data ?? none)] : data, error, retry };
}
