import type { MemberCheckin, NewMemberCheckins } from '@meradin/wire/customers/memberCheckins';
import {
  CHECKIN_NEEDS_MANAGER,
  checkinOverrideToken,
  checkinWasParked,
  markCheckinParked,
  settleCheckinOverride,
} from '../../customers/checkinOverrides';
import { sendEntry } from '../drainRequest';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainMemberCheckin: DrainStep<'memberCheckin'> = async (entry) => {
  const { clientEventId, decision } = entry;
  const orphan = notYetSynced('member', entry.customerId);
  if (orphan) return orphan;
  const token = checkinOverrideToken(clientEventId);
  const needsManager = decision === 'in_override' && entry.overrideApproved === true;
  if (needsManager && !token && !checkinWasParked(clientEventId)) {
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
    decision: decision as MemberCheckin['decision'],
    shown_judged: entry.shownJudged,
    ...(token && { override_token: token }),
    authored_offline: entry.authoredOffline === true,
  };
  const outcome = await settled(sendEntry(entry, 'POST', '/v1/member-checkins', { checkins: [checkin] }));
  if (outcome.outcome === 'acked') settleCheckinOverride(clientEventId);
  return outcome;
};
