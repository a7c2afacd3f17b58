import type { BillLine, KitchenState } from '@meradin/wire/bills/bills';
import { lineCancelWire } from '../bills/lineCancel';
import type { EntryCommon, WriteKinds, WriteRequest } from '../outbox/queue/kind';

/** The fields that the three ways to cancel a line share. */
interface LineCancelFields {
  reason?: string;
  /** The manager who approved. */
  approverUserId?: string;
  /** Sealed at rest, like every credential of the outbox. */
  overrideToken?: string;
  overrideExpiresAt?: string;
  /** The bill: it can't be paid before the cancel has got through. */
  orderId?: string;
  /** By which the cashier knows the line, should the server refuse. */
  lineName?: string;
  /** A cancel slip that this device still owes the kitchen. */
  kitchenCancelPrint?: unknown;
}

export interface KitchenWrites {
  /** All that is held back, or one course of it. */
  fireCourse: { localOrderId: string; courseNo?: number };
  kitchenState: { orderItemId: string; state: KitchenState } & Partial<LineCancelFields>;
  /** Of a line that the till sent to the kitchen before it knew the server's id of it. */
  cancelSentLine: {
    orderId: string;
    line: Partial<BillLine>;
    resolvedOrderItemId?: string;
    /** Of a part of the line. */
    cancelQty?: number;
  } & LineCancelFields;
  splitCancel: { orderItemId: string; cancelQty: number } & LineCancelFields;
}

const needsLine = ({ orderItemId }: { orderItemId: string }) => ({ order_item: orderItemId });

export const kitchenWrites: WriteKinds<KitchenWrites> = {
  fireCourse: {
    // A conflict says that it was fired already, by this till or another.
    knownIsDone: true,
    needs: ({ localOrderId }) => ({ 'parent tab': localOrderId }),
    request: ({ localOrderId, courseNo }) => ({
      path: `/v1/orders/${encodeURIComponent(localOrderId)}/fire-course`,
      body: { course_no: courseNo },
    }),
  },
  kitchenState: {
    needs: needsLine,
    request: (entry) => lineChange(entry, entry.orderItemId, entry.state),
  },
  cancelSentLine: {
    needs: ({ orderId, resolvedOrderItemId }) => ({ 'parent tab': resolvedOrderItemId ? null : orderId }),
    request: (entry) => lineChange(entry, entry.resolvedOrderItemId ?? '', 'cancelled', entry.cancelQty),
  },
  splitCancel: {
    needs: needsLine,
    request: (entry) => lineChange(entry, entry.orderItemId, 'cancelled', entry.cancelQty),
  },
};

/** How far the kitchen is with a line, or that all or some of its units are cancelled. */
function lineChange(
  entry: EntryCommon & Partial<LineCancelFields>,
  lineId: string,
  state: KitchenState,
  units?: number,
): WriteRequest {
  const cancel = state === 'cancelled' ? lineCancelWire(entry) : { headers: {}, body: {} };
  return {
    method: units ? 'POST' : 'PATCH',
    path: `/v1/order-items/${encodeURIComponent(lineId)}/${units ? 'split-cancel' : 'kitchen-state'}`,
    body: {
      ...(units ? { cancel_qty: units } : { state }),
      client_event_id: entry.clientEventId,
      ...cancel.body,
      kitchen_needs_printer: entry.needsPrinter,
    },
    headers: cancel.headers,
  };
}
