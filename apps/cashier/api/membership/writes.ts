/*
 * Tells the outbox what a member check-in depends on and how its entry becomes a request, with the
 * manager's token looked up by clientEventId and not taken from the entry.
 */
import type { MemberCheckin, NewMemberCheckins } from '@meradin/wire/membership/memberCheckins';
import type { WriteKinds } from '../outbox/queue/kind';
import { checkinOverrideToken } from './checkinOverrides';

export interface MembershipWrites {
  memberCheckin: {
    customerId: string;
    outletId: string;
    deviceId: string;
    at: string;
    decision: MemberCheckin['decision'];
    shownJudged: string;
    /**
     * When left out, the request says 'member'.
     */
    checkinKind?: 'class_only';
    /** By which they came in. */
    membershipId?: string;
    /**
     * Stays with the entry: the request below doesn't carry it.
     */
    overrideApproved?: boolean;
    /** Whose PIN it was. */
    approverUserId?: string;
  };
}

export const membershipWrites: WriteKinds<MembershipWrites> = {
  memberCheckin: {
    kept: true,
    needs: ({ customerId }) => ({ member: customerId }),
    request: (entry) => {
      // Looked up at each build, because tokens live in memory only: after a restart the same
      // entry goes out without one until a manager's token is held again.
      const override_token = checkinOverrideToken(entry.clientEventId);
      const checkin: NewMemberCheckins['checkins'][number] = {
        id: entry.clientEventId,
        outlet_id: entry.outletId,
        device_id: entry.deviceId,
        customer_id: entry.customerId,
        at: entry.at,
        kind: entry.checkinKind ?? 'member',
        decision: entry.decision,
        ...(entry.membershipId && { membership_id: entry.membershipId }),
        shown_judged: entry.shownJudged,
        ...(entry.approverUserId && { approver_user_id: entry.approverUserId }),
        authored_offline: entry.authoredOffline === true,
        ...(override_token && { override_token }),
      };
      // The endpoint takes a list, but each entry sends just its own check-in.
      return { path: '/v1/member-checkins', body: { checkins: [checkin] } };
    },
  },
};
