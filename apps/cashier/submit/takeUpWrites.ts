import { hasSaldoLeg } from '../api/customers/saldoLeg';
import { isKitchenRound } from '../api/outbox/kitchenRound';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { enqueue } from '../api/outbox/queue/queue';
import { slots } from '../api/outbox/slots';
import { dropRecord, writeRecords } from '../api/write/writeRecords';
import { createStore } from '../platform/createStore';
import { settleLiveCart } from './liveCart';

let isDone = false;

/**
 * What was paid right before the program ended: nobody at the till saw that it was booked. From a balance it may yet be
 * refused.
 */
export const takenUpPayments = createStore<readonly { amount: number; isFromBalance: boolean }[]>([]);

/**
 * At the start: payments and kitchen rounds that were on their way when the program ended. Never later: what this run
 * has under way may still be refused, and the queue would tell the server that it has happened.
 */
export async function takeUpWrites(): Promise<void> {
  if (isDone) return;
  isDone = true;
  for (const { entry, outletId, lineIds } of writeRecords()) {
    // Better a slip twice than a dish that nobody cooks.
    if (isKitchenRound(entry as OutboxEntry))
      await slots.setPrintState(entry.clientEventId, { state: 'pending', liveAttemptEnded: true });
    await enqueue(entry);
    settleLiveCart(outletId, lineIds);
    dropRecord(entry.clientEventId);
    if (entry.kind === 'sale' || entry.kind === 'closeAndPay') {
      const { grand_total, payment, payments } = entry.body;
      const isFromBalance = hasSaldoLeg(payment?.method, payments);
      takenUpPayments.set((known) => [...known, { amount: Number(grand_total), isFromBalance }]);
    }
  }
}
