import { takeSequence } from '../api/device/saleSequence';
import { getPairedDeviceId } from '../api/http/pairedDevice';
import type { EntryOf } from '../api/outbox/queue/entry';
import { newWrite } from '../api/write/newWrite';
import type { WriteRecord } from '../api/write/writeRecords';
import { localIdOf } from './billLines';
import { buildClosePayBody, buildSaleBody, type PaidCart } from './saleBody';
import { stampCashier } from './stampCashier';

export interface PaymentWrite extends WriteRecord {
  entry: EntryOf<'sale'> | EntryOf<'closeAndPay'>;
  /** On the receipt of a guest who leaves before the server has answered. */
  localReceiptNumber: string;
}

/** The payment as it goes out, now or from the queue: made once, with the id by which the server knows it again. */
export async function paymentWriteOf(sale: PaidCart): Promise<PaymentWrite> {
  const { cart, outlet } = sale;
  const device_id = getPairedDeviceId() ?? undefined;
  const sequence = device_id ? await takeSequence() : undefined;
  const localReceiptNumber = offlineReceiptNumber(sequence ?? Date.now() % 10_000);
  const write = newWrite();
  const isFromBalance = sale.tenders.some(({ method }) => method === 'stored_value');
  const about = stampCashier({
    client_event_id: write.clientEventId,
    client_created_at: write.clientCreatedAt,
    device_id,
    local_receipt_number: localReceiptNumber,
  });
  const entry: PaymentWrite['entry'] = cart.orderId
    ? {
        kind: 'closeAndPay',
        ...write,
        localOrderId: cart.orderId,
        body: buildClosePayBody(sale, about),
        // The other guests still sit there.
        paidTableId: sale.terms?.split ? undefined : cart.table?.id,
      }
    : {
        kind: 'sale',
        ...write,
        // Sent at once or not at all, it needs no place among those that may wait.
        body: buildSaleBody(sale, { ...about, ...(!isFromBalance && { device_seq: sequence }) }),
        tableCode: cart.orderType === 'dinein' ? cart.table?.code : undefined,
      };
  return { entry, outletId: outlet.id, lineIds: cart.order.map(localIdOf), localReceiptNumber };
}

export const offlineReceiptNumber = (number: number): string => `OFFLINE-${String(number).padStart(4, '0')}`;
