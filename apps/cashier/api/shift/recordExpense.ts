/*
 * Builds one entry for an expense and gives it to `raceOrEnqueue` both for sending and for the
 * queue, with three seconds of patience.
 */
import { getPairedDeviceId } from '../http/pairedDevice';
import type { EntryOf } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

export type PaidExpense = Pick<
  EntryOf<'expense'>,
  | 'clientEventId'
  | 'outletId'
  | 'actorUserId'
  | 'category'
  | 'categoryId'
  | 'supplierInvoiceId'
  | 'amountMinor'
  | 'note'
  | 'paymentSource'
  | 'person'
  | 'keptFrom'
  | 'paidAt'
  | 'recurring'
>;

const ANSWER_PATIENCE_MS = 3_000;

/** Records money that the business spent. Rejects when the server refuses it, or the device can't keep it. */
export async function recordExpense(expense: PaidExpense, approval?: string): Promise<{ queued: boolean }> {
  // The order matters: the trimmed `note` has to follow the spread of `expense`, which would
  // otherwise put the untrimmed one back. The caller's `clientEventId` is kept, so another try
  // carries the same id.
  const entry: EntryOf<'expense'> = {
    kind: 'expense',
    ...newWrite(expense.clientEventId),
    ...expense,
    note: expense.note.trim(),
    deviceId: getPairedDeviceId() ?? undefined,
  };
  const send = () => sendWrite(entry, { approval });
  const sent = await holdPaymentWhile(() => raceOrEnqueue(entry, send, ANSWER_PATIENCE_MS));
  return { queued: sent.kind === 'queued' };
}
