/*
 * Describes the people of a business in one answer: members, invitations and staff, beside what
 * the viewer may do about them. All three kinds of entry spread the same contact fields and use
 * the same role schema, so a change to either reaches each list.
 */
import Type, { type Static } from 'typebox';
import { Id, Time } from './fields.ts';
import { Role } from './users.ts';

/**
 * Plain properties to spread, not a schema of its own. An entry with neither phone nor email still
 * passes.
 */
const Contact = {
  display_name: Type.String(),
  phone_e164: Type.Optional(Type.String()),
  email: Type.Optional(Type.String()),
};

/** Owners and administrators: members of the business account itself. */
export const TeamMember = Type.Object({
  user_id: Id,
  membership_id: Id,
  ...Contact,
  role: Role,
  last_login_at: Type.Optional(Time),
  is_self: Type.Boolean(),
  has_till_pin: Type.Boolean(),
});
export type TeamMember = Static<typeof TeamMember>;

export const TeamInvitation = Type.Object({
  invitation_id: Id,
  ...Contact,
  role: Role,
  /** "expired", or anything else for one that is still open. */
  status: Type.String(),
  created_at: Time,
  invited_by: Type.Optional(Type.String()),
});
export type TeamInvitation = Static<typeof TeamInvitation>;

/**
 * An empty `outlet_ids` passes, since no minimum is set.
 */
export const TeamStaff = Type.Object({
  id: Id,
  ...Contact,
  role: Role,
  outlet_ids: Type.Array(Id),
  archived_at: Type.Optional(Time),
  last_login_at: Type.Optional(Time),
  /** Has an own sign-in beside the till's PIN. */
  can_sign_in: Type.Boolean(),
  contact_unproven: Type.Optional(Type.Boolean()),
  signin_link_expires_at: Type.Optional(Time),
});
export type TeamStaff = Static<typeof TeamStaff>;

/**
 * `business_role` is a plain string rather than `Role`, so "" passes.
 */
export const Team = Type.Object({
  business_id: Id,
  viewer: Type.Object({
    user_id: Id,
    /** "" for staff. */
    business_role: Type.String(),
    can_invite_owner: Type.Boolean(),
    can_invite_admin: Type.Boolean(),
    can_change_member_roles: Type.Boolean(),
    can_remove_members: Type.Boolean(),
  }),
  members: Type.Array(TeamMember),
  invitations: Type.Array(TeamInvitation),
  staff: Type.Array(TeamStaff),
});
export type Team = Static<typeof Team>;
