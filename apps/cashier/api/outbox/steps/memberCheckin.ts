import { apiErrorCode } from '../../http/errors';
import {
  CHECKIN_NEEDS_MANAGER,
  checkinOverrideToken,
  checkinWasParked,
  forgetCheckinOverride,
  markCheckinParked,
  settleCheckinOverride,
} from '../../membership/checkinOverrides';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { settled } from './settled';

export const drainMemberCheckin: DrainStep<'memberCheckin'> = async (entry) => {
  const { clientEventId, decision, approverUserId } = entry;
  const token = checkinOverrideToken(clientEventId);
  const needsManager = decision === 'in_override' && entry.overrideApproved === true;
  if (needsManager && !token && !approverUserId && !checkinWasParked(clientEventId)) {
    // A restart has lost the approval. Once a person has taken the entry back, the server decides.
    markCheckinParked(clientEventId);
    return { outcome: 'quarantine', error: CHECKIN_NEEDS_MANAGER };
  }
  const outcome = await settled(
    entry,
    sendEntry(entry).catch((error) => {
      if (!token || apiErrorCode(error) !== 'manager_override_invalid') throw error;
      // The connection came back later than the token was good for. Who agreed stands in the entry.
      forgetCheckinOverride(clientEventId);
      return sendEntry(entry);
    }),
  );
  if (outcome.outcome === 'acked') settleCheckinOverride(clientEventId);
  return outcome;
};
