import type { MemberCheckin } from '@meradin/wire/membership/memberCheckins';
import { clockNow } from '../../api/http/serverClock';
import { holdCheckinOverrideToken } from '../../api/membership/checkinOverrides';
import { currentStatus } from '../../api/online/onlineStatus';
import { drain } from '../../api/outbox/drain';
import { enqueue } from '../../api/outbox/queue/queue';
import { newWrite } from '../../api/write/newWrite';

export interface DoorCheckin {
  outletId: string;
  deviceId: string;
  customerId: string;
  decision: MemberCheckin['decision'];
  shownJudged: string;
  membershipId?: string | undefined;
  /** Who agreed to it, with the token of their PIN where the server has seen it. */
  approval?: { userId: string; token?: string };
  /** They come for a class, without a membership. */
  classOnly?: boolean;
  now?: number;
}

/** Writes down who came, also without a connection. Rejects when the device can't keep it. */
export async function recordCheckin(checkin: DoorCheckin): Promise<string> {
  const { outletId, deviceId, customerId, decision, shownJudged, membershipId, approval, classOnly } =
    checkin;
  const write = newWrite();
  const at = new Date(checkin.now ?? clockNow()).toISOString();
  if (approval?.token) holdCheckinOverrideToken(write.clientEventId, approval.token);
  await enqueue({
    ...write,
    kind: 'memberCheckin',
    outletId,
    deviceId,
    customerId,
    at,
    decision,
    shownJudged,
    ...(membershipId && { membershipId }),
    ...(approval && { overrideApproved: true, approverUserId: approval.userId }),
    ...(classOnly && { checkinKind: 'class_only' }),
    ...(currentStatus() === 'offline' && { authoredOffline: true }),
  });
  void drain();
  return write.clientEventId;
}
