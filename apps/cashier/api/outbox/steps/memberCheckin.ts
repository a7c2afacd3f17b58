import type { NewMemberCheckins } from '@meradin/wire/membership/memberCheckins';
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
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainMemberCheckin: DrainStep<'memberCheckin'> = async (entry) => {
  const { clientEventId, decision } = entry;
  const orphan = notYetSynced('member', entry.customerId);
  if (orphan) return orphan;
  const token = checkinOverrideToken(clientEventId);
  const { approverUserId } = entry;
  const needsManager = decision === 'in_override' && entry.overrideApproved === true;
  if (needsManager && !token && !approverUserId && !checkinWasParked(clientEventId)) {
    // A restart has lost the approval. Once a person has taken the entry back, the server decides.
    markCheckinParked(clientEventId);
    return { outcome: 'quarantine', error: CHECKIN_NEEDS_MANAGER };
  }
  const checkin: NewMemberCheckins['checkins'][number] = {
    id: clientEventId,
    outlet_id: entry.outletId,
    device_id: entry.deviceId,
    customer_id: entry.customerId,
    at: entry.at,
    kind: entry.checkinKind ?? 'member',
    decision,
    ...(entry.membershipId && { membership_id: entry.membershipId }),
    shown_judged: entry.shownJudged,
    ...(approverUserId && { approver_user_id: approverUserId }),
    authored_offline: entry.authoredOffline === true,
  };
  const send = (override_token?: string) =>
    sendEntry(entry, 'POST', '/v1/member-checkins', {
      checkins: [{ ...checkin, ...(override_token && { override_token }) }],
    });
  const outcome = await settled(
    send(token).catch((error) => {
      if (!token || apiErrorCode(error) !== 'manager_override_invalid') throw error;
      // The connection came back later than the token was good for. Who agreed stands in the entry.
      forgetCheckinOverride(clientEventId);
      return send();
    }),
  );
  if (outcome.outcome === 'acked') settleCheckinOverride(clientEventId);
  return outcome;
};
