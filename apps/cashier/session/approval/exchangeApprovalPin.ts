/*
 * Gets an approval from the server where it can and from this device otherwise.
 * `exchangeApprovalPin` asks the server when there is a line and the till isn't known to be
 * offline; a decision of the server is final and becomes an `ApprovalError` in `refusalOf`, while
 * a failure that decides nothing leads to `approveHere`. There the lock, the stored PIN and the
 * person's role are checked in that order. Both ways end in an `ApprovalGrant`, told apart by
 * `online`.
 */
import {
  type ApproverRole,
  approverRoleOf,
  type LineApprovalFacts,
  roleMayApprove,
} from '@meradin/domain/access/lineCancel';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { apiErrorCode } from '../../api/http/errors';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { getCachedStaff } from '../../api/team/staff';
import { getLineCancelSettings } from '../permissions/can';
import { type CachedStaff, hasLiveCachedPin, listCachedStaff, verifyOfflinePin } from '../pinCache';
import { roleFromLabel } from '../staffRoles';
import type { ApprovalGrant } from '../types';
import { notApproved } from './approvalError';
import { askServer, decidedStatus, otherRefusal, tooManyTries } from './askServer';
import { countTry, offlineExpiry, refuseLockedOut } from './offlineApproval';

export interface ApprovalPin {
  userId: string;
  outletId: string;
  pin: string;
  capability: CapabilityKey;
  /** The line of a bill that it is about. The server can't judge one that it doesn't know. */
  orderItemId?: string | null;
  /** Who asks; a person may confirm with their own PIN. */
  actorUserId: string;
  /**
   * Facts about the line for `roleMayApprove`. They are used when the device decides and aren't
   * sent to the server.
   */
  line?: LineApprovalFacts;
}

/** Turns a PIN into an approval of one thing, or fails with an `ApprovalError`. */
export async function exchangeApprovalPin(typed: ApprovalPin): Promise<ApprovalGrant> {
  const { userId, outletId, pin, capability } = typed;
  // `||` and not `??`, so that an empty id counts as no line, too.
  const orderItemId = typed.orderItemId || null;
  if (!orderItemId || isOfflineConfirmed()) return approveHere(typed, orderItemId);
  try {
    const approval = await askServer({
      user_id: userId,
      outlet_id: outletId,
      pin,
      capability,
      order_item_id: orderItemId,
    });
    return {
      online: true,
      userId: approval.user_id,
      staffName: approval.staff_name,
      role: approval.role,
      capability,
      orderItemId,
      token: approval.token,
      expiresAt: approval.expires_at,
    };
  } catch (failure) {
    const status = decidedStatus(failure);
    // Only for failures without a decision, such as a 503. If a 401 came here as well, a PIN that
    // the server has just refused could still be accepted by the device.
    if (status === null) return approveHere(typed, orderItemId);
    throw refusalOf(failure, status);
  }
}

function refusalOf(failure: unknown, status: number): Error {
  // null becomes undefined because a default parameter steps in for undefined alone; otherwise
  // 'manager_override_failed' in `otherRefusal` would not be used.
  const code = apiErrorCode(failure) ?? undefined;
  if (status === 401) return notApproved('pinRejected', failure);
  if (status === 429) return tooManyTries(failure);
  if (status !== 403) return otherRefusal(failure, code);
  // A 403 can mean the person or the PIN. Unless the code names the person, the text leaves both
  // open.
  return notApproved(code === 'approver_not_allowed' ? 'approverNotAllowed' : 'pinOrRoleRejected', failure);
}

async function approveHere(typed: ApprovalPin, orderItemId: string | null): Promise<ApprovalGrant> {
  const { userId, pin, capability, actorUserId, line } = typed;
  // Comes before any look at the PIN, so the right one doesn't open a lock either.
  await refuseLockedOut(userId);
  // A store that can't be read counts as having no PIN. This stands outside `countTry`, as no PIN
  // has been compared yet.
  if (!(await hasLiveCachedPin(userId).catch(() => false))) throw notApproved('personUnknownHere');
  const approver = await countTry(userId, async () => {
    // The PIN comes before the role: with a wrong one, nobody learns whether that person could
    // approve.
    if (!(await verifyOfflinePin(userId, pin))) throw notApproved('pinRejected');
    const person = (await listCachedStaff()).find(({ staffId }) => staffId === userId);
    const role = person ? roleHere(person, userId === actorUserId) : '';
    const mayApprove = roleMayApprove(role, capability, getLineCancelSettings(), line);
    // No role and a role without the right are refused alike. An unknown person has the role ''
    // and ends here, too.
    if (!person || !mayApprove) throw notApproved('approverNotAllowed');
    return { staffName: person.staffName, role };
  });
  // Unlike the server's grant, this one carries no token.
  return {
    online: false,
    userId,
    ...approver,
    capability,
    orderItemId,
    expiresAt: await offlineExpiry(userId, 'personExpired'),
  };
}

/** The list of the staff knows of changes since the person was here last. */
function roleHere({ staffId, staffRole, staffRoleKey }: CachedStaff, isActor: boolean): ApproverRole | '' {
  const listed = getCachedStaff()?.find(({ id }) => id === staffId);
  // Without a listing, the stored role is good enough for one's own doing, not for approving
  // somebody else's. The role key goes first; the label is read when there is no key.
  if (!listed) return isActor ? approverRoleOf(staffRoleKey || roleFromLabel(staffRole)) : '';
  // Somebody archived gets no role, even with a PIN still stored here and for their own request.
  if (listed.archivedAt) return '';
  // Listed without a role, the person who asks counts as a cashier, and anybody else has no say.
  return listed.role ? approverRoleOf(listed.role) : isActor ? 'cashier' : '';
}
