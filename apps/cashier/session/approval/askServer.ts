import { roleFromServer } from '@meradin/domain/access/roles';
import type { Approval, AskApproval } from '@meradin/wire/session/approvals';
import { apiSend } from '../../api/http/client';
import { apiErrorCode, errorMessage, errorStatus, isNotFromApi } from '../../api/http/errors';
import { cachePinInBackground } from '../pinCache';
import { staffRoleFromServer } from '../staffRoles';
import { ApprovalError, notApproved } from './approvalError';
import { forgetTries } from './offlineApproval';

/**
 * The approver's PIN was seen by the server, so their tries on this device are forgiven. Most managers never sign in at
 * a cashier's till: by this they can approve there without a connection, too.
 */
export async function askServer(request: AskApproval): Promise<Approval> {
  const approval = await apiSend<Approval>('POST', '/v1/auth/manager-override', request);
  cachePinInBackground({
    staffId: approval.user_id,
    staffName: approval.staff_name,
    staffRole: staffRoleFromServer(approval.role),
    staffRoleKey: roleFromServer(approval.role),
    pin: request.pin,
  });
  await forgetTries(request.user_id);
  return approval;
}

/** With these the server has decided; after anything else the device may. */
const DECIDED = [400, 401, 403, 404, 405, 406, 407, 409, 410, 411, 412, 413, 414, 415, 416, 417, 422, 429];

/** The status of a decision, or null when nobody decided. */
export function decidedStatus(failure: unknown): number | null {
  const status = isNotFromApi(failure) ? null : errorStatus(failure);
  return status !== null && DECIDED.includes(status) ? status : null;
}

export const tooManyTries = (failure: unknown): ApprovalError =>
  notApproved(apiErrorCode(failure) === 'pin_locked_daily' ? 'lockedDaily' : 'locked', failure);

export const otherRefusal = (failure: unknown, code = 'manager_override_failed'): ApprovalError =>
  new ApprovalError(code, errorMessage(failure), { cause: failure });
