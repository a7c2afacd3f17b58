import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { isElevatedStaffRole } from '@meradin/domain/access/roles';
import type { Role } from '@meradin/wire/team/users';
import type { BusinessCall } from '../core/call.ts';
import type { UserRow } from '../core/identity.ts';
import { refuseElsewhere } from '../core/ownOutlets.ts';
import { refuse } from '../core/refusal.ts';
import { modeOf } from '../core/rights.ts';
import { type GivenApproval, permit } from '../session/approvals.ts';

/** The business account belongs to its owners and administrators; everyone else is staff. */
export const isMember = ({ role }: { role: Role }): boolean => role === 'owner' || role === 'admin';

/** Refuses to whom someone may not give a role, alone or with an approval. */
export function allowRole(call: BusinessCall, role: Role, approval: GivenApproval | null): void {
  if (isMember({ role })) refuse(403, 'invitation_required');
  if (!isElevatedStaffRole(role)) return;
  const people = [call.user, ...(approval ? [approval.approver] : [])];
  const capability: CapabilityKey = 'staff.role.assign';
  if (people.some((person) => modeOf(call.db, person.role, capability) === 'allow')) return;
  refuse(403, 'capability_denied', { details: { capability } });
}

/** Whose word it is: a manager's, where one has agreed. */
export const deciderOf = ({ user }: BusinessCall, approval: GivenApproval | null): UserRow =>
  approval?.approver ?? user;

/**
 * Lets a staff member's record or PIN be changed by those who work with them. Owners and administrators look after their
 * own.
 */
export function allowManaging(
  call: BusinessCall,
  target: UserRow,
  capability: 'staff.manage' | 'staff.pin.reset',
): GivenApproval | null {
  if (isMember(target)) refuse(403, 'owner_self_managed');
  const approval = permit(call, { subject: target.id, capability });
  allowRole(call, target.role, approval);
  refuseElsewhere(deciderOf(call, approval), target.outlet_ids);
  return approval;
}
