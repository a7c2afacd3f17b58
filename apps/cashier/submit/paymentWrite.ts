import type { CloseOrder } from '@meradin/wire/orderPayments';
import { newClientEventId } from '../api/clientEventId';
import { takeSequence } from '../api/device/saleSequence';
import { getPairedDeviceId } from '../api/http/pairedDevice';
import { isStaffTokenAwaited } from '../api/http/tokens';
import type { EntryOf } from '../api/outbox/entry';
import type { PaymentRecord } from '../api/paymentRecords';
import { getActiveTenant } from '../api/storage/activeTenant';
import { cashierStamp } from './cashierStamp';
import { buildSaleBody, type PaidCart, paidFields } from './saleBody';

export interface PaymentWrite extends PaymentRecord {
  entry: EntryOf<'sale'> | EntryOf<'closeAndPay'>;
  /** On the receipt of a guest who leaves before the server has answered. */
  localReceiptNumber: string;
}

/** The payment as it goes out, now or from the queue: made once, with the id by which the server knows it again. */
export async function paymentWriteOf(sale: PaidCart): Promise<PaymentWrite> {
  const { cart, outlet } = sale;
  const device_id = getPairedDeviceId() ?? undefined;
  const sequence = device_id ? await takeSequence() : undefined;
  const local_receipt_number = offlineReceiptNumber(sequence ?? Date.now() % 10_000);
  const clientEventId = newClientEventId();
  const now = new Date().toISOString();
  const written = {
    clientEventId,
    enqueuedAt: now,
    clientCreatedAt: now,
    tenantId: getActiveTenant() ?? undefined,
    // Who came in with an offline PIN sells before the server has seen it.
    ...(isStaffTokenAwaited() && { authoredOffline: true }),
  };
  const about = {
    client_event_id: clientEventId,
    client_created_at: now,
    device_id,
    local_receipt_number,
    ...cashierStamp(),
  };
  const entry: PaymentWrite['entry'] = cart.orderId
    ? {
        kind: 'closeAndPay',
        ...written,
        localOrderId: cart.orderId,
        body: { ...about, ...paidFields(sale) } satisfies CloseOrder,
        ...(cart.table && { paidTableId: cart.table.id }),
      }
    : { kind: 'sale', ...written, body: buildSaleBody(sale, { ...about, device_seq: sequence }) };
  return {
    entry,
    outletId: outlet.id,
    paidLineIds: cart.order.map(({ id }) => id),
    localReceiptNumber: local_receipt_number,
  };
}

export const offlineReceiptNumber = (number: number): string => `OFFLINE-${String(number).padStart(4, '0')}`;
