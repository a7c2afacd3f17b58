import { errorStatus, isNotFromApi } from '../../http/errors';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { OutboxEntry } from '../queue/entry';
import { acked } from '../step';
import { knownIsDone } from './settled';

/** Deletes a record that someone else may have deleted meanwhile. */
export async function deleteRecord(entry: OutboxEntry, path: string): Promise<DrainOutcome> {
  try {
    await sendEntry(entry, 'DELETE', path);
    return acked;
  } catch (error) {
    const isGone = errorStatus(error) === 404 && !isNotFromApi(error);
    return isGone ? acked : failureOutcome(error, knownIsDone);
  }
}
