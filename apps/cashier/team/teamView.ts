import type { Team, TeamStaff } from '@meradin/wire/team/team';
import type { StaffMember } from '../api/team/staff';

export type PersonStatus =
  | { kind: 'never' }
  | { kind: 'last'; at: string }
  | { kind: 'invited'; at: string }
  | { kind: 'expired'; at: string }
  | { kind: 'archived' };

/** Someone of the team: a member of the business account, someone invited to it, or staff of the till. */
export interface TeamPerson {
  key: string;
  kind: 'member' | 'invite' | 'staff';
  id: string;
  membershipId: string | null;
  name: string;
  role: string;
  outletIds: readonly string[];
  phoneE164: string;
  email: string;
  status: PersonStatus;
  isSelf: boolean;
  /** Has an own sign-in beside the till's PIN. */
  canSignIn: boolean;
  contactUnproven: boolean;
  signinLinkExpiresAt: string | null;
  hasTillPin: boolean;
  /** Customers can choose them at some outlet. */
  serves: boolean;
  invitedBy: string;
}

export interface TeamViewer {
  userId: string;
  /** "" for staff. */
  businessRole: string;
  canInviteOwner: boolean;
  canInviteAdmin: boolean;
  canChangeMemberRoles: boolean;
  canRemoveMembers: boolean;
}

export interface TeamView {
  businessId: string;
  viewer: TeamViewer;
  people: TeamPerson[];
  archived: TeamPerson[];
  ownerCount: number;
}

export function teamFromWire(team: Team): TeamView {
  const { viewer } = team;
  const staff = team.staff.map((person) => staffPerson(person, viewer.user_id));
  const isArchived = ({ status }: TeamPerson) => status.kind === 'archived';
  return {
    businessId: team.business_id,
    viewer: {
      userId: viewer.user_id,
      businessRole: viewer.business_role,
      canInviteOwner: viewer.can_invite_owner,
      canInviteAdmin: viewer.can_invite_admin,
      canChangeMemberRoles: viewer.can_change_member_roles,
      canRemoveMembers: viewer.can_remove_members,
    },
    people: [
      ...team.members.map(memberPerson),
      ...team.invitations.map(invitedPerson),
      ...staff.filter((person) => !isArchived(person)),
    ],
    archived: staff.filter(isArchived),
    ownerCount: team.members.filter(({ role }) => role === 'owner').length,
  };
}

const lastSeen = (at?: string): PersonStatus => (at ? { kind: 'last', at } : { kind: 'never' });

const plain = {
  membershipId: null,
  outletIds: [],
  isSelf: false,
  canSignIn: false,
  contactUnproven: false,
  signinLinkExpiresAt: null,
  hasTillPin: false,
  serves: false,
  invitedBy: '',
};

const contact = (person: { display_name: string; phone_e164?: string; email?: string }) => ({
  name: person.display_name,
  phoneE164: person.phone_e164 ?? '',
  email: person.email ?? '',
});

const memberPerson = (member: Team['members'][number]): TeamPerson => ({
  ...plain,
  ...contact(member),
  key: `m:${member.user_id}`,
  kind: 'member',
  id: member.user_id,
  membershipId: member.membership_id,
  role: member.role,
  status: lastSeen(member.last_login_at),
  isSelf: member.is_self,
  canSignIn: true,
  hasTillPin: member.has_till_pin,
  serves: member.serves === true,
});

const invitedPerson = (invitation: Team['invitations'][number]): TeamPerson => ({
  ...plain,
  ...contact(invitation),
  key: `i:${invitation.invitation_id}`,
  kind: 'invite',
  id: invitation.invitation_id,
  role: invitation.role,
  status: { kind: invitation.status === 'expired' ? 'expired' : 'invited', at: invitation.created_at },
  invitedBy: invitation.invited_by ?? '',
});

export const staffPerson = (staff: TeamStaff, viewerId: string): TeamPerson => ({
  ...plain,
  ...contact(staff),
  key: `s:${staff.id}`,
  kind: 'staff',
  id: staff.id,
  role: staff.role || 'cashier',
  outletIds: staff.outlet_ids ?? [],
  status: staff.archived_at ? { kind: 'archived' } : lastSeen(staff.last_login_at),
  isSelf: staff.id === viewerId,
  canSignIn: staff.can_sign_in,
  contactUnproven: staff.contact_unproven === true,
  signinLinkExpiresAt: staff.signin_link_expires_at ?? null,
  hasTillPin: true,
  serves: staff.serves === true,
});

/** The person as the rest of the till knows its staff. */
export const asStaffMember = (person: TeamPerson): StaffMember => ({
  id: person.id,
  displayName: person.name,
  email: person.email,
  role: person.role === 'admin' ? 'owner' : person.role,
  outletId: person.outletIds[0] ?? null,
  outletIds: [...person.outletIds],
  createdAt: '',
  lastLoginAt: person.status.kind === 'last' ? person.status.at : null,
  archivedAt: person.status.kind === 'archived' ? 'archived' : null,
});
