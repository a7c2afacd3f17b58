/*
 * Builds the requests for the invitations and memberships of a business, and for the sign-in link
 * of one person. One helper makes the business paths, and each function hands the server's answer
 * or failure straight to its caller: nothing is cached or read again here.
 */
import type {
  AskSigninLink,
  InvitationSent,
  MemberChange,
  NewInvitation,
  SigninLink,
} from '@meradin/wire/team/team';
import { apiSend } from '../http/client';
import { type Leaving, leavingWith } from './leavingWith';

/**
 * Without an id, or with an empty one, this is the path of the whole collection; ('b1',
 * 'invitations', 'i2') gives "/v1/business/b1/invitations/i2".
 */
const inBusiness = (businessId: string, kind: 'invitations' | 'memberships', id?: string) =>
  `/v1/business/${encodeURIComponent(businessId)}/${kind}${id ? `/${encodeURIComponent(id)}` : ''}`;

export interface Invited {
  businessId: string;
  role: NewInvitation['role'];
  displayName: string;
  phoneE164?: string;
  email?: string;
  locale?: string;
}

/** Invites someone to the business account itself. */
export function inviteMember({ businessId, ...invited }: Invited): Promise<InvitationSent> {
  const email = invited.email?.trim().toLowerCase();
  // Optional fields are left out rather than sent empty. An e-mail of nothing but spaces is
  // trimmed to "" above and so drops out, too.
  const body: NewInvitation = {
    role: invited.role,
    display_name: invited.displayName.trim(),
    ...(invited.phoneE164 && { phone_e164: invited.phoneE164 }),
    ...(email && { email }),
    ...(invited.locale && { locale: invited.locale }),
  };
  return apiSend('POST', inBusiness(businessId, 'invitations'), body);
}

export const resendInvitation = (businessId: string, id: string, locale?: string): Promise<InvitationSent> =>
  apiSend('POST', `${inBusiness(businessId, 'invitations', id)}/resend`, {
    ...(locale && { locale }),
  });

export const cancelInvitation = (businessId: string, id: string): Promise<void> =>
  apiSend('DELETE', inBusiness(businessId, 'invitations', id));

export const changeMemberRole = (businessId: string, id: string, role: MemberChange['role']): Promise<void> =>
  apiSend('PATCH', inBusiness(businessId, 'memberships', id), { role } satisfies MemberChange);

/**
 * The query has to come last: leavingWith brings its own "?", or "" when nothing goes along.
 */
export const removeMember = (businessId: string, id: string, leaving: Leaving): Promise<void> =>
  apiSend('DELETE', `${inBusiness(businessId, 'memberships', id)}${leavingWith(leaving)}`);

/** Gives someone of the staff an own sign-in beside the till's PIN. */
export const createSigninLink = (
  userId: string,
  channel?: NonNullable<AskSigninLink['channel']>,
): Promise<SigninLink> =>
  apiSend('POST', `/v1/users/${encodeURIComponent(userId)}/signin-link`, {
    ...(channel && { channel }),
  } satisfies AskSigninLink);
