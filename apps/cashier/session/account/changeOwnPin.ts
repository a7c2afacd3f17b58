import { errorStatus, isNotFromApi } from '../../api/http/errors';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { enqueue } from '../../api/outbox/queue/queue';
import { newWrite } from '../../api/write/newWrite';
import { sendWrite } from '../../api/write/sendWrite';
import { replaceCachedPin } from '../pinCache';
import type { StaffPinSession } from '../types';

/** "queued": it counts as soon as the server has it; until then the old PIN does. */
export type PinChange = 'saved' | 'queued';

/** Rejects when the server refuses the change; then nothing is queued. */
export async function changeOwnPin(
  person: StaffPinSession,
  currentPin: string,
  newPin: string,
): Promise<PinChange> {
  const entry: EntryOf<'changeOwnPin'> = {
    ...newWrite(),
    kind: 'changeOwnPin',
    currentPin,
    newPin,
    actorUserId: person.staffId,
    authoredOffline: true,
  };
  if (!isOfflineConfirmed()) {
    const refusal = await sendWrite(entry).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    if (!refusal) {
      await replaceCachedPin(person.staffId, newPin);
      return 'saved';
    }
    if (wasRefused(refusal.error)) throw refusal.error;
  }
  await enqueue(entry);
  return 'queued';
}

/** Too many tries count, too: the queue would only go on trying. */
export function wasRefused(error: unknown): boolean {
  const status = errorStatus(error);
  return !isNotFromApi(error) && status !== null && status >= 400 && status < 500 && status !== 408;
}
