/*
 * Describes voiding, refunding and annotating an order as queue entries, and how each becomes a
 * request. An entry holds plain fields; the table at the end says what it needs first and builds
 * path and body from it. Both reversals share one part of the body.
 */
import type { SeenBill } from '@meradin/wire/bills/seenBill';
import type { NewOrderNote } from '@meradin/wire/transactions/orderNotes';
import type { RefundOrder, VoidOrder } from '@meradin/wire/transactions/orderReversals';
import { byWhom, type EntryCommon, type WriteKinds } from '../outbox/queue/kind';

interface Reversal {
  orderId: string;
  reason: string;
  actorUserId: string;
  managerOverrideUserId: string;
}

export interface TransactionWrites {
  voidOrder: Reversal & {
    deviceId?: string;
    /** Of an open bill; missing in entries of earlier versions. */
    seen?: SeenBill | undefined;
  };
  refundOrder: Reversal & { lines?: { orderItemId: string; quantity: number }[]; amount?: number };
  addOrderNote: { orderId: string; body: string; actorUserId: string };
}

const pathOf = ({ orderId }: { orderId: string }, action: string) =>
  `/v1/orders/${encodeURIComponent(orderId)}/${action}`;

/**
 * Id and time are taken from the entry, not made here, so sending it again repeats the same ones.
 */
const reversalOf = (entry: Reversal & EntryCommon) => ({
  reason: entry.reason,
  actor_user_id: entry.actorUserId,
  manager_override_user_id: entry.managerOverrideUserId,
  client_event_id: entry.clientEventId,
  client_created_at: entry.clientCreatedAt,
  ...byWhom(entry),
});

const needsOrder = ({ orderId }: { orderId: string }) => ({ 'source order': orderId });

export const transactionWrites: WriteKinds<TransactionWrites> = {
  voidOrder: {
    money: true,
    needs: needsOrder,
    request: (entry) => ({
      path: pathOf(entry, 'void'),
      body: {
        ...reversalOf(entry),
        device_id: entry.deviceId,
        seen: entry.seen,
        kitchen_needs_printer: entry.needsPrinter,
      } satisfies VoidOrder,
    }),
  },
  refundOrder: {
    money: true,
    needs: needsOrder,
    // Lines win over an amount: given both, only the lines go out. No lines and an amount of 5000
    // sends { amount: 5000 }; with neither, or an amount of 0, the body has just the reversal
    // fields.
    request: (entry) => {
      const { lines = [], amount = 0 } = entry;
      // Quantities travel as text: 2 becomes "2".
      const returned = lines.map(({ orderItemId, quantity }) => ({
        order_item_id: orderItemId,
        quantity: String(quantity),
      }));
      const what = lines.length > 0 ? { lines: returned } : { ...(amount > 0 && { amount }) };
      const body = { ...reversalOf(entry), ...what } satisfies RefundOrder;
      return { path: pathOf(entry, 'refund'), body };
    },
  },
  addOrderNote: {
    knownIsDone: true,
    needs: ({ orderId }) => ({ 'parent tab': orderId }),
    request: (entry) => ({
      path: pathOf(entry, 'notes'),
      body: {
        body: entry.body,
        client_event_id: entry.clientEventId,
        client_created_at: entry.clientCreatedAt,
        actor_user_id: entry.actorUserId,
        ...byWhom(entry),
      } satisfies NewOrderNote,
    }),
  },
};
