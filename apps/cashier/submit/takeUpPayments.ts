import { enqueue } from '../api/outbox/queue';
import { dropPaymentRecord, paymentRecords } from '../api/paymentRecords';
import { settleLiveCart } from './liveCart';

/** At the start: money that was taken right before the program ended. The server takes each payment once. */
export async function takeUpPayments(): Promise<void> {
  for (const { entry, outletId, paidLineIds } of paymentRecords()) {
    await enqueue(entry);
    settleLiveCart(outletId, paidLineIds);
    dropPaymentRecord(entry.clientEventId);
  }
}
