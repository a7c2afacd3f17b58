import { contactLocale } from '@meradin/domain/contact/contactLocale';
import {
  AskSigninLink,
  InvitationSent,
  MemberChange,
  NewInvitation,
  ResendInvitation,
  SigninLink,
} from '@meradin/wire/team/team';
import { LeaveQuery, type Role } from '@meradin/wire/team/users';
import { perDay } from '../core/attempts.ts';
import type { BusinessCall } from '../core/call.ts';
import { newRole, tenants, type UserRow, users } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Sender } from '../core/sender.ts';
import type { RowOf } from '../core/store/table.ts';
import { endAccessLinks, inviterIn, newAccessLink } from '../session/accessLinks.ts';
import { isLastOwner } from '../session/accountDeletion.ts';
import { permit } from '../session/approvals.ts';
import { delivers } from '../session/codes.ts';
import { type Contact, contactOf, type Proven } from '../session/contacts.ts';
import { invitations } from './invitationRows.ts';
import { leaveTeam } from './leave.ts';
import { allowManaging, allowRole, isMember } from './staffRules.ts';

const TEXTS = {
  id: (business: string, url: string) => `Anda diundang ke Meradin oleh ${business}: ${url}`,
  en: (business: string, url: string) => `You are invited to Meradin by ${business}: ${url}`,
  zh: (business: string, url: string) => `您受邀使用 Meradin，邀请方：${business}，链接：${url}`,
};

/** They reach people who may never have heard of the business. */
const TO_ONE = perDay(10, 'messages_limit');
const OF_BUSINESS = perDay(80, 'messages_limit');
const NAME_MAX = 60;

// Links are made anew for each answer: they open accounts, and none may be kept for repeats.
const secretAnswer = true;

export const invitationRoutes = resource('invitations', (route) => {
  route.post(
    '/v1/business/:business/invitations',
    {
      who: { asks: 'staff.manage' },
      body: NewInvitation,
      answer: InvitationSent,
      secretAnswer,
      // What was sent can't be taken back, and whoever invites hears whether it went.
      prepare: async (call): Promise<InvitationSent> => {
        const { db, body, user, params } = call;
        checkBusiness(call, params.business);
        allowInviting(call, body.role);
        const display_name = body.display_name.trim();
        const contacts = contactsIn(body);
        const about = { display_name, role: body.role, invited_by: user.id };
        // The answer was lost, or a colleague was quicker: nobody stands on the list twice.
        const known = db.first(invitations, contacts);
        if (known) allowInviting(call, known.role);
        const receiver = countReceiver(call, contacts);
        const invitation = known
          ? db.update(invitations, known.id, about)
          : db.insert(invitations, { ...about, ...contacts, expires_at: call.now });
        return invite(call, invitation, receiver);
      },
    },
    ({ ready }) => ready,
  );

  route.post(
    '/v1/business/:business/invitations/:invitation_id/resend',
    {
      who: { asks: 'staff.manage' },
      body: ResendInvitation,
      answer: InvitationSent,
      secretAnswer,
      prepare: async (call): Promise<InvitationSent> => {
        const { db, params } = call;
        checkBusiness(call, params.business!);
        const invitation = db.get(invitations, params.invitation_id!);
        allowInviting(call, invitation.role);
        return invite(call, invitation, countReceiver(call, invitation));
      },
    },
    ({ ready }) => ready,
  );

  route.delete(
    '/v1/business/:business/invitations/:invitation_id',
    { who: { asks: 'staff.manage' } },
    (call) => {
      const { db, params } = call;
      checkBusiness(call, params.business);
      const invitation = db.get(invitations, params.invitation_id);
      allowInviting(call, invitation.role);
      endAccessLinks(db, invitation.id);
      db.remove(invitations, invitation.id);
    },
  );

  route.patch(
    '/v1/business/:business/memberships/:user_id',
    { who: { can: 'staff.role.assign' }, body: MemberChange, tells: 'settings_changed' },
    (call) => {
      const { db, body, now } = call;
      const member = memberFor(call, call.params);
      if (body.role !== 'owner' && isLastOwner(db, member)) refuse(422, 'last_owner');
      db.update(users, member.id, newRole(member, body.role, now));
    },
  );

  route.delete(
    '/v1/business/:business/memberships/:user_id',
    { who: { can: 'staff.role.assign' }, query: LeaveQuery, tells: 'settings_changed' },
    (call) => {
      const member = memberFor(call, call.params);
      if (isLastOwner(call.db, member)) refuse(422, 'last_owner');
      leaveTeam(call, member);
    },
  );

  route.post(
    '/v1/users/:user_id/signin-link',
    {
      who: { asks: 'staff.manage' },
      body: AskSigninLink,
      answer: SigninLink,
      secretAnswer,
      prepare: async (call): Promise<SigninLink> => {
        const { db, body, params } = call;
        const person = db.get(users, params.user_id!);
        allowManaging(call, person, 'staff.manage');
        const receiver = countReceiver(call, person, body.channel);
        const { url, expires_at, ownUrl } = newAccessLink(call, person.id, receiver);
        const { kind: channel, value: identifier } = receiver.contact;
        return { url, expires_at, channel, identifier, ...(await tell(call, receiver, ownUrl)) };
      },
    },
    ({ ready }) => ready,
  );
});

function checkBusiness({ tenantId }: BusinessCall, business: string): void {
  if (business !== tenantId) refuse(403, 'tenant_forbidden');
}

/** Owners invite everyone, administrators other administrators; staff come in like any staff member. */
function allowInviting(call: BusinessCall, role: Role): void {
  const { user, can } = call;
  if (!isMember({ role })) {
    allowRole(call, role, permit(call, { subject: '', capability: 'staff.manage' }));
  } else if (
    !can('staff.manage') ||
    (user.role !== 'owner' && !(role === 'admin' && user.role === 'admin'))
  ) {
    refuse(403, 'capability_denied');
  }
}

/** Only owners change who else belongs to the business account. */
function memberFor(
  call: BusinessCall,
  { business, user_id }: { business: string; user_id: string },
): UserRow {
  checkBusiness(call, business);
  if (call.user.role !== 'owner') refuse(403, 'capability_denied');
  const member = call.db.get(users, user_id);
  return isMember(member) && !member.archived_at ? member : refuse(404, 'not_found');
}

async function invite(
  call: BusinessCall & { body: { locale?: string } },
  { id: invitation_id }: RowOf<typeof invitations>,
  receiver: Receiver,
): Promise<InvitationSent> {
  const { url: accept_url, expires_at, ownUrl } = newAccessLink(call, invitation_id, receiver);
  call.db.update(invitations, invitation_id, { expires_at });
  const { kind: channel } = receiver.contact;
  const outcome = await tell(call, receiver, ownUrl, call.body.locale);
  return { invitation_id, expires_at, channel, accept_url, ...outcome };
}

async function tell(
  { db, tenantId }: BusinessCall,
  { contact, sender, takeBack }: Receiver,
  ownUrl: string,
  locale?: string,
): Promise<Pick<InvitationSent, 'delivery_failed' | 'is_kept'>> {
  const text = TEXTS[contactLocale(locale ?? null)];
  const { display_name } = db.get(tenants, tenantId);
  const isDelivered = await delivers(sender, contact, text(lineWithoutLinks(display_name, NAME_MAX), ownUrl));
  if (!isDelivered) takeBack();
  return { ...(!isDelivered && { delivery_failed: true }), ...(sender.keeps && { is_kept: true }) };
}

interface Receiver extends Proven {
  sender: Sender;
  /** For a message that didn't go. */
  takeBack(): void;
}

/** Where the message goes, counted. */
function countReceiver(call: BusinessCall, reachable: Reachable, wanted?: Contact['kind']): Receiver {
  const { countAttempt, tenantId, share } = call;
  const sender = inviterIn(call, tenantId);
  const contact = receiverOf(reachable, { wanted, isWhatsAppDown: sender.whatsApp === 'down' });
  const { key, daily } = share();
  const counted = [
    countAttempt(`invitations to ${contact.value}`, TO_ONE),
    countAttempt(`invitations of ${tenantId}`, OF_BUSINESS),
    countAttempt(key, perDay(daily, 'messages_limit')),
  ];
  const takeBack = () => {
    for (const forget of counted) forget();
  };
  return { contact, sender, wasSent: !sender.keeps, takeBack };
}

const contactsIn = ({ email, phone_e164 }: Partial<Reachable>): Reachable => ({
  email: email ? contactOf('email', email).value : null,
  phone_e164: phone_e164 ? contactOf('phone', phone_e164).value : null,
});

type Reachable = Pick<UserRow, 'email' | 'phone_e164'>;

function receiverOf(
  { email, phone_e164 }: Reachable,
  { wanted, isWhatsAppDown }: { wanted: Contact['kind'] | undefined; isWhatsAppDown: boolean },
): Contact {
  const byPhone = phone_e164 && wanted !== 'email';
  if (byPhone && !isWhatsAppDown) return { kind: 'phone', value: phone_e164 };
  if (email && wanted !== 'phone') return { kind: 'email', value: email };
  return refuse(422, byPhone ? 'wa_unavailable' : 'identifier_missing');
}
