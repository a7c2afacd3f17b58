import { Team } from '@meradin/wire/team';
import { UserQuery } from '@meradin/wire/users';
import { pins, type UserRow, users } from './core/identity.ts';
import { resource } from './core/resource.ts';

export const teamRoutes = resource('team', (route) => {
  route.get(
    '/v1/team',
    { query: UserQuery, answer: Team, needs: 'staff.manage' },
    ({ db, query, user, tenantId }) => {
      const people = db.list(users, query.include_archived ? {} : { archived_at: null });
      const withPin = new Set(db.list(pins).map(({ id }) => id));
      const isOwner = user.role === 'owner';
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
          })),
        invitations: [],
        staff: people
          .filter((person) => !isMember(person))
          .map((person) => ({
            ...contactOf(person),
            id: person.id,
            outlet_ids: person.outlet_ids,
            archived_at: person.archived_at ?? undefined,
            can_sign_in: person.account_id !== null,
          })),
      };
    },
  );
});

/** The business account belongs to its owners and administrators; everyone else is staff. */
const isMember = ({ role }: UserRow) => role === 'owner' || role === 'admin';

const contactOf = ({ display_name, role, phone_e164, email, last_login_at }: UserRow) => ({
  display_name,
  role,
  phone_e164: phone_e164 ?? undefined,
  email: email ?? undefined,
  last_login_at: last_login_at ?? undefined,
});
