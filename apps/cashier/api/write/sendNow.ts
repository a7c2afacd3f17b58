import { ApiError } from '../http/apiError';
import { wasNotSent } from '../http/errors';
import { drain } from '../outbox/drain';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { isStorageOutdated } from '../storage/storageHealth';
import { belongsToNextShift } from './raceOrEnqueue';
import { isRefusal } from './refusal';
import { noteTakenWrite } from './takenWrites';

/** Then the cashier decides whether to go on asking. */
const PATIENCE_MS = 12_000;

/** Nothing was taken: the guest can pay in another way. */
export const needsConnection = () =>
  new ApiError('payment: only the server can take it', 422, { error: 'stored_value_needs_connection' });

/**
 * For payments that only the server can agree to. Without an answer the same one goes out again; rejects with the last
 * failure when none comes at all, and then only the same payment may be tried again.
 */
export async function sendNow<T>(entry: NewOutboxEntry, send: () => Promise<T>): Promise<T> {
  if (isStorageOutdated()) throw new Error('outbox: another tab works as this till');
  if (belongsToNextShift(entry)) throw needsConnection();
  const end = Date.now() + PATIENCE_MS;
  for (let pause = 1000, isFirst = true; ; pause *= 2, isFirst = false) {
    try {
      const answer = await send();
      noteTakenWrite(entry);
      drain().catch(() => undefined);
      return answer;
    } catch (error) {
      if (isFirst && wasNotSent(error)) throw needsConnection();
      if (isRefusal(error) || Date.now() + pause > end) throw error;
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}
