import { apiErrorCode } from '../../http/errors';
import { drainErrorMessage } from '../classify';
import type { DrainOutcome } from '../outcome';

/** Accepted, with the promotion that the server booked otherwise than the till had given it. */
export const ackWithPromo = (
  clientEventId: string,
  answer: { promotion?: unknown } | undefined,
): DrainOutcome => ({
  outcome: 'acked',
  ...(answer?.promotion != null && { promoRejected: { clientEventId, promotion: answer.promotion } }),
});

/** The server books money into an open shift only: the payment waits until there is one. */
export const waitForShift = (error: unknown): DrainOutcome | null =>
  apiErrorCode(error) === 'no_open_shift_to_settle'
    ? { outcome: 'transient', error: drainErrorMessage(error), needsShift: true }
    : null;
