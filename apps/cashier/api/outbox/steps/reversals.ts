import type { ApiError } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainSteps } from '../step';

/** `done` lists the codes by which a conflict says that it has happened. */
async function reverse(
  entry: EntryOf<'voidOrder' | 'refundOrder'>,
  done: readonly (string | null)[],
): Promise<DrainOutcome> {
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    const isConflict = classifyError(drainErrorMessage(error)) === '409';
    if (!isConflict || !done.includes(apiErrorCode(error))) return failureOutcome(error);
    const { order_number, cash_returned_minor } = (error as ApiError).body ?? {};
    return cash_returned_minor
      ? { ...acked, voidedTwice: { orderNumber: String(order_number), amount: Number(cash_returned_minor) } }
      : acked;
  }
}

export const reversalSteps: DrainSteps = {
  voidOrder: (entry) => reverse(entry, ['order_already_voided']),
  // Any other conflict is a refusal: the money would have gone back without anyone knowing of it.
  refundOrder: (entry) => reverse(entry, [null, 'duplicate_request']),
};
