/*
 * Sends queued changes to staff and turns each answer into the outcome of a drain step. A new
 * member of staff comes back with the server's id beside the local one; both kinds of PIN change
 * share one path, which also updates the slots on this till.
 */
import { apiErrorCode } from '../../http/errors';
import { ENDED_SESSION } from '../../http/refusalEvents';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { slots } from '../slots';
import { acked, type DrainSteps } from '../step';
import { failureOf } from './settled';

/** A wrong PIN stays wrong, however often it is sent. Only an ended session says nothing about the PIN. */
async function changePin(
  entry: EntryOf<'changeOwnPin' | 'resetStaffPin'>,
  personId: string,
  sealedPin?: string,
): Promise<DrainOutcome> {
  const settled = await sendEntry(entry).then(
    () => acked,
    (error) =>
      failureOf(entry, error, { authIsPermanent: !ENDED_SESSION.includes(apiErrorCode(error) ?? '') }),
  );
  // Only once the server has taken the PIN; a refused or unsent one leaves the slots as they were.
  if (settled.outcome === 'acked') await slots.pinChanged(personId, sealedPin);
  return settled;
}

export const staffSteps: DrainSteps = {
  async createStaff(entry) {
    try {
      const { id } = await sendEntry<{ id: string }>(entry);
      return { outcome: 'acked', staffIdRewrite: { localUserId: entry.localUserId, userId: id } };
    } catch (error) {
      return failureOf(entry, error);
    }
  },
  changeOwnPin: (entry) => changePin(entry, entry.actorUserId, entry.newPin),
  // No new PIN is passed along here, so the slots learn just whose PIN has changed.
  resetStaffPin: (entry) => changePin(entry, entry.staffId),
};
