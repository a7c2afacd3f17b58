import { hasSaldoLeg } from '../api/customers/saldoLeg';
import { drain } from '../api/outbox/drain';
import { isKitchenRound } from '../api/outbox/kitchenRound';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { enqueue } from '../api/outbox/queue/queue';
import { slots } from '../api/outbox/slots';
import { dropRecord, setUnreadableAside, type WriteRecord, writeRecords } from '../api/write/writeRecords';
import { createStore } from '../platform/createStore';
import { settleLiveCart } from './liveCart';
import { settleParkedOrders } from './parkedOrders';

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
  const records = writeRecords();
  for (const record of records) {
    // Better a slip twice than a dish that nobody cooks.
    if (isKitchenRound(record.entry as OutboxEntry))
      await slots.setPrintState(record.entry.clientEventId, { state: 'pending', liveAttemptEnded: true });
    await leaveToQueue(record);
  }
  // The queue may have found itself empty already, and would look again at its next beat.
  if (records.length > 0) void drain({ sendWhileOffline: true }).catch(() => undefined);
  setUnreadableAside();
}

/** From now on the queue asks what became of it, and nobody at the till has to. */
export async function leaveToQueue({ entry, outletId, lineIds }: WriteRecord): Promise<void> {
  await enqueue(entry);
  settleLiveCart(outletId, lineIds);
  settleParkedOrders(outletId, lineIds);
  dropRecord(entry.clientEventId);
  if (entry.kind === 'sale' || entry.kind === 'closeAndPay') {
    const { grand_total, payment, payments } = entry.body;
    const isFromBalance = hasSaldoLeg(payment?.method, payments);
    takenUpPayments.set((known) => [...known, { amount: Number(grand_total), isFromBalance }]);
  }
}
