import { fastStore } from '../platform/fastStore';
import type { NewOutboxEntry } from './outbox/entry';
import { PAYMENT_RECORDS_KEY } from './storage/keys';
import { createListStore } from './storage/listStore';

/** Money that was taken and that neither the server nor the queue is known to hold yet. */
export interface PaymentRecord {
  /** What to put into the queue when the program has ended before that was settled. */
  entry: NewOutboxEntry;
  outletId: string;
  /** They leave the cart that a restart brings back. */
  paidLineIds: readonly string[];
}

const list = createListStore(fastStore, PAYMENT_RECORDS_KEY, () => {});

/** Stored before the first request goes out. Rejects when the device can't keep it. */
export async function keepPaymentRecord(record: PaymentRecord): Promise<void> {
  if (slotsOf(record.entry.clientEventId).length === 0) list.append(JSON.stringify(record));
  if (!(await fastStore.commitsSaved())) throw new Error('payment: the device could not keep its record');
}

/** The server has answered, or the queue holds it. Should the record stay, a start only sends the same once more. */
export function dropPaymentRecord(clientEventId: string): void {
  try {
    list.edit(slotsOf(clientEventId).map((slot) => [slot, null]));
  } catch (error) {
    console.warn('payment: a settled record stayed', error);
  }
}

export const paymentRecords = (): PaymentRecord[] => readRecords().map(({ record }) => record);

const readRecords = () =>
  list.items().map(({ slot, text }) => ({ slot, record: JSON.parse(text) as PaymentRecord }));

const slotsOf = (clientEventId: string) =>
  readRecords()
    .filter(({ record }) => record.entry.clientEventId === clientEventId)
    .map(({ slot }) => slot);
