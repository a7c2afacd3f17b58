import Type, { type Static } from 'typebox';
import { Id, IdOf, OneOf, Time } from '../fields.ts';
import { Kept } from '../session/otp.ts';
import { Role } from './users.ts';

const Contact = {
  display_name: Type.String(),
  phone_e164: Type.Optional(Type.String()),
  email: Type.Optional(Type.String()),
};
/** Customers can choose them at some outlet. */
const serves = Type.Optional(Type.Boolean());

/** Owners and administrators: members of the business account itself. */
export const TeamMember = Type.Object({
  user_id: IdOf('users'),
  membership_id: IdOf('memberships'),
  ...Contact,
  role: Role,
  last_login_at: Type.Optional(Time),
  is_self: Type.Boolean(),
  has_till_pin: Type.Boolean(),
  serves,
});
export type TeamMember = Static<typeof TeamMember>;

export const TeamInvitation = Type.Object({
  invitation_id: IdOf('invitations'),
  ...Contact,
  role: Role,
  /** "expired", or anything else for one that is still open. */
  status: Type.String(),
  created_at: Time,
  invited_by: Type.Optional(Type.String()),
});
export type TeamInvitation = Static<typeof TeamInvitation>;

export const TeamStaff = Type.Object({
  id: Id,
  ...Contact,
  role: Role,
  outlet_ids: Type.Array(IdOf('outlets')),
  archived_at: Type.Optional(Time),
  last_login_at: Type.Optional(Time),
  /** Has an own sign-in beside the till's PIN. */
  can_sign_in: Type.Boolean(),
  contact_unproven: Type.Optional(Type.Boolean()),
  signin_link_expires_at: Type.Optional(Time),
  serves,
});
export type TeamStaff = Static<typeof TeamStaff>;

export const Team = Type.Object({
  business_id: IdOf('tenants'),
  viewer: Type.Object({
    user_id: IdOf('users'),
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

export const NewInvitation = Type.Object({
  role: Role,
  display_name: Type.String({ maxLength: 120 }),
  phone_e164: Type.Optional(Type.String({ maxLength: 40 })),
  email: Type.Optional(Type.String({ maxLength: 254 })),
  locale: Type.Optional(Type.String({ maxLength: 20 })),
});
export type NewInvitation = Static<typeof NewInvitation>;

const SentBy = OneOf(['phone', 'email']);
/** The link is made all the same: it can be sent again, or passed on by hand. */
const Outcome = { delivery_failed: Type.Optional(Type.Boolean()), ...Kept };

export const InvitationSent = Type.Object({
  invitation_id: IdOf('invitations'),
  expires_at: Time,
  channel: SentBy,
  /** For passing on by hand. Whoever opens this copy also has to prove the number or the address. */
  accept_url: Type.Optional(Type.String()),
  ...Outcome,
});
export type InvitationSent = Static<typeof InvitationSent>;

export const ResendInvitation = Type.Object({ locale: Type.Optional(Type.String({ maxLength: 20 })) });

export const MemberChange = Type.Object({ role: OneOf(['owner', 'admin']) });
export type MemberChange = Static<typeof MemberChange>;

export const AskSigninLink = Type.Object({ channel: Type.Optional(SentBy) });
export type AskSigninLink = Static<typeof AskSigninLink>;

/** Gives a staff member an own sign-in beside the till's PIN. */
export const SigninLink = Type.Object({
  url: Type.String(),
  expires_at: Time,
  channel: SentBy,
  identifier: Type.String(),
  ...Outcome,
});
export type SigninLink = Static<typeof SigninLink>;
