import { Team } from '@meradin/wire/team/team';
import { UserQuery } from '@meradin/wire/team/users';
import { pins, type UserRow, users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { linkEnds } from '../session/accessLinks.ts';
import { invitations } from './invitationRows.ts';
import { isMember } from './staffRules.ts';

export const teamRoutes = resource('team', (route) => {
  route.get(
    '/v1/team',
    { query: UserQuery, answer: Team, who: { can: 'staff.manage' } },
    ({ db, query, user, tenantId, now }) => {
      const people = db.list(users, query.include_archived ? {} : { archived_at: null });
      const withPin = new Set(db.list(pins).map(({ id }) => id));
      const serving = new Set(db.list(serviceStaff, { archived_at: null }).map(({ user_id }) => user_id));
      const isOwner = user.role === 'owner';
      const ends = linkEnds(db);
      return {
        business_id: tenantId,
        viewer: {
          user_id: user.id,
          business_role: isMember(user) ? user.role : '',
          can_invite_owner: isOwner,
          can_invite_admin: isMember(user),
          can_change_member_roles: isOwner,
          can_remove_members: isOwner,
        },
        members: people
          .filter((person) => isMember(person) && !person.archived_at)
          .map((person) => ({
            ...contactOf(person),
            user_id: person.id,
            membership_id: person.id,
            is_self: person.id === user.id,
            has_till_pin: withPin.has(person.id),
            serves: serving.has(person.id),
          })),
        invitations: db.list(invitations).map((invitation) => ({
          ...contactOf(invitation),
          invitation_id: invitation.id,
          status: invitation.expires_at <= now ? 'expired' : 'pending',
          created_at: invitation.created_at,
          invited_by: db.find(users, invitation.invited_by)?.display_name,
        })),
        staff: people
          .filter((person) => !isMember(person))
          .map((person) => ({
            ...contactOf(person),
            id: person.id,
            outlet_ids: person.outlet_ids,
            archived_at: person.archived_at ?? undefined,
            can_sign_in: person.account_id !== null,
            contact_unproven: person.account_id === null && (person.phone_e164 ?? person.email) !== null,
            signin_link_expires_at: ends.get(person.id),
            serves: serving.has(person.id),
          })),
      };
    },
  );
});

type Person = Pick<UserRow, 'display_name' | 'role' | 'phone_e164' | 'email'> & Partial<UserRow>;

const contactOf = ({ display_name, role, phone_e164, email, last_login_at }: Person) => ({
  display_name,
  role,
  phone_e164: phone_e164 ?? undefined,
  email: email ?? undefined,
  last_login_at: last_login_at ?? undefined,
});
