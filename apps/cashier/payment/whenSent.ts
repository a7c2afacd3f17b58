import { type BookedOrder, bookedAs, subscribeAcked, wasAcked } from '../api/outbox/ids/memos';

let stop: (() => void) | undefined;

/**
 * Tells once when the queue has sent a payment. Only the last one is still on a screen: after a long day without a
 * connection, thousands would listen.
 */
export function whenSent(clientEventId: string, tell: (booked: BookedOrder | undefined) => void): void {
  stop?.();
  stop = undefined;
  if (wasAcked(clientEventId)) {
    tell(bookedAs(clientEventId));
    return;
  }
  const end = subscribeAcked((sent) => {
    if (sent !== clientEventId) return;
    end();
    tell(bookedAs(clientEventId));
  });
  stop = end;
}
