/*
 * Sends staff writes through one shared function and notes those that the server took but didn't
 * apply.
 */
import type { PutStaffAnswer } from '@meradin/wire/service/serviceStaff';
import { markStaffWriteNotApplied } from '../../team/notAppliedStaffWrites';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { OutboxEntry } from '../queue/entry';
import { acked, type DrainSteps } from '../step';
import { failureOf } from './settled';

/** Whoever changed somebody hears when others have changed the same since, and that counts. */
async function told(entry: OutboxEntry): Promise<DrainOutcome> {
  try {
    const answer = await sendEntry<PutStaffAnswer | undefined>(entry);
    // Only an explicit false counts, so an empty answer passes as applied. The entry is
    // acknowledged either way, and the mark under its clientEventId is what remains of it.
    if (answer?.applied === false) markStaffWriteNotApplied(entry.clientEventId, answer.staff.name);
    return acked;
  } catch (error) {
    return failureOf(entry, error);
  }
}

export const serviceStaffSteps: DrainSteps = {
  serviceStaffPut: told,
  serviceStaffArchive: told,
  serviceStaffRestore: told,
  serviceStaffDay: told,
  serviceStaffDayClear: told,
};
