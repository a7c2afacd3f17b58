import { hydrateFastStorage } from '../../storage/fastStorage';
import type { EntryOf, OutboxEntry } from './entry';
import { getLists } from './lists';
import { byQueueOrder } from './queueOrder';

/** What a queued write will change once it is sent; cached bills and reservations show it already. */
export type QueuedHold =
  | { kind: 'close'; orderId: string; tableId?: string }
  | { kind: 'merge'; sourceOrderId: string; fromTableId?: string; toTableId?: string }
  | { kind: 'move'; orderId: string; fromTableId?: string; toTableId: string; toTableCode?: string }
  | { kind: 'seat'; reservationId: string; tableId: string; fromTableId?: string }
  | { kind: 'deposit'; reservationIds: readonly string[] }
  | { kind: 'rentalStart'; reservationId: string; tableId?: string; sessionId: string }
  | { kind: 'rentalUndo'; sessionId: string }
  | { kind: 'rentalMove'; sessionId: string; toTableId: string };

/** Money on an open bill that the server's bill doesn't show yet. */
export interface TabPayment {
  clientEventId: string;
  orderId: string;
  amountMinor: number;
}

function holdOf(entry: OutboxEntry): QueuedHold | null {
  switch (entry.kind) {
    case 'closeAndPay':
      return { kind: 'close', orderId: entry.localOrderId, tableId: entry.paidTableId };
    case 'orderAbsorb': {
      const { sourceOrderId, fromTableId, toTableId } = entry;
      return { kind: 'merge', sourceOrderId, fromTableId, toTableId };
    }
    case 'moveTable': {
      const { localOrderId: orderId, fromTableId, newTableId: toTableId, newTableCode: toTableCode } = entry;
      return { kind: 'move', orderId, fromTableId, toTableId, toTableCode };
    }
    case 'openTab':
      return entry.ahead
        ? { kind: 'deposit', reservationIds: entry.ahead.map(({ reservationId }) => reservationId) }
        : null;
    case 'reservationSeat': {
      const { reservationId, tableId, fromTableId } = entry;
      return { kind: 'seat', reservationId, tableId, fromTableId };
    }
    case 'rentalStart':
    case 'bookingArrive': {
      const { reservationId, tableId, sessionId } = entry;
      return reservationId ? { kind: 'rentalStart', reservationId, tableId, sessionId } : null;
    }
    case 'rentalEvent': {
      const { sessionId, body } = entry;
      if (body.type === 'undo') return { kind: 'rentalUndo', sessionId };
      if (body.type !== 'move') return null;
      return { kind: 'rentalMove', sessionId, toTableId: String(body.target_table_id) };
    }
    default:
      return null;
  }
}

/** Worked out once for each state of the queue: caches ask for every bill that they show. */
function fromQueue<T>(derive: (queue: readonly OutboxEntry[]) => T): () => T {
  let known: { queue: readonly OutboxEntry[]; value: T } | null = null;
  return () => {
    const { queue } = getLists();
    if (known?.queue !== queue) known = { queue, value: derive(queue) };
    return known.value;
  };
}

/** Before this, a browser's store may not be open yet and the queue would look empty. */
export const ensureQueueLoaded = hydrateFastStorage;

/** In the order in which the writes will be sent. */
export const queuedHoldsNow = fromQueue((queue): readonly QueuedHold[] =>
  [...queue].sort(byQueueOrder).flatMap((entry) => holdOf(entry) ?? []),
);

const isTabPayment = (entry: OutboxEntry): entry is EntryOf<'partialPayment'> =>
  entry.kind === 'partialPayment';

const paymentOf = ({ clientEventId, orderId, amountMinor }: EntryOf<'partialPayment'>): TabPayment => ({
  clientEventId,
  orderId,
  amountMinor,
});

export const queuedTabPaymentsNow = fromQueue((queue): readonly TabPayment[] =>
  queue.filter(isTabPayment).map(paymentOf),
);

const SENT_KEPT = 200;
let sent: readonly (TabPayment & { sentAt: number })[] = [];

/**
 * Payments that the server has taken. A bill read from it shows those taken before the read began: with
 * `sentAt` a cache leaves these out, or it would count them twice.
 */
export const sentTabPaymentsNow = () => sent;

export function noteTabPaymentSent(entry: EntryOf<'partialPayment'>) {
  sent = [...sent, { ...paymentOf(entry), sentAt: Date.now() }].slice(-SENT_KEPT);
}
