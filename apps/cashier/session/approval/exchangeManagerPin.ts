/*
 * Asks the server to approve a manager's PIN and falls back to the device when the server is known
 * to be offline or gives no decision. A decision of the server is final and becomes an
 * `ApprovalError`. On the device the order matters: the lock, then whether a PIN is cached, then a
 * counted check of PIN and role, and last the expiry.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { roleForSession, roleMayApprove } from '../permissions/can';
import { type CachedStaff, hasLiveCachedPin, listCachedStaff, verifyOfflinePin } from '../pinCache';
import type { ManagerOverride } from '../types';
import { type ApprovalRefusal, notApproved } from './approvalError';
import { askServer, decidedStatus, otherRefusal, tooManyTries } from './askServer';
import { countTry, offlineExpiry, refuseLockedOut } from './offlineApproval';

export interface ManagerPin {
  userId: string;
  outletId: string;
  pin: string;
  /** The approval then counts for nothing else. */
  capability?: CapabilityKey | undefined;
  /** For what can't be queued: the device may not approve by itself. */
  requireOnline?: boolean;
}

/** Turns a manager's PIN into an approval, or fails with an `ApprovalError`. */
export async function exchangeManagerPin(typed: ManagerPin): Promise<ManagerOverride> {
  if (isOfflineConfirmed()) return approveHere(typed, 'managerRejected');
  try {
    const { userId: user_id, outletId: outlet_id, pin, capability } = typed;
    const approval = await askServer({ user_id, outlet_id, pin, ...(capability && { capability }) });
    return {
      userId: approval.user_id,
      staffName: approval.staff_name,
      role: approval.role,
      token: approval.token,
      expiresAt: approval.expires_at,
    };
  } catch (failure) {
    const status = decidedStatus(failure);
    // No decision, as after a 503. A PIN that fails on the device is then reported as not
    // checkable here, not as wrong, because the server might have accepted it.
    if (status === null) return approveHere(typed, 'managerUnknownHere');
    if (status === 401 || status === 403) throw notApproved('managerRejected', failure);
    throw status === 429 ? tooManyTries(failure) : otherRefusal(failure);
  }
}

async function approveHere(
  { userId, pin, requireOnline, capability }: ManagerPin,
  refusal: ApprovalRefusal,
): Promise<ManagerOverride> {
  // Comes first, so that such a request neither counts as a try nor meets the lock.
  if (requireOnline) throw notApproved('requiresOnline');
  await refuseLockedOut(userId);
  // Whose PIN this device has never seen hasn't mistyped it.
  if (!(await hasLiveCachedPin(userId))) throw notApproved('managerUnknownHere');
  // PIN, person and role are checked inside the counted try: a right PIN whose role may not
  // approve this costs a try as well, and only a returned person clears the count.
  const manager = await countTry(userId, async () => {
    const isRight = await verifyOfflinePin(userId, pin);
    const person = (await listCachedStaff()).find(({ staffId }) => staffId === userId);
    if (!isRight || !person || !canApproveOffline(person, capability)) throw notApproved(refusal);
    return person;
  });
  // The token stays empty because no server issued one; `offlineAuthored` marks such an approval.
  // An outdated PIN still fails here, after its tries were cleared.
  return {
    userId,
    staffName: manager.staffName,
    role: manager.staffRole,
    token: '',
    expiresAt: await offlineExpiry(userId, 'managerExpired'),
    offlineAuthored: true,
  };
}

const canApproveOffline = ({ staffRole, staffRoleKey }: CachedStaff, capability?: CapabilityKey): boolean =>
  roleMayApprove(roleForSession({ role: staffRole, roleKey: staffRoleKey }), capability);
