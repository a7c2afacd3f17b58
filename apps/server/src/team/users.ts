import { type User, UserList, UserQuery } from '@meradin/wire/team/users';
import { pins, type UserRow, users } from '../core/identity.ts';
import { resource } from '../core/resource.ts';

export const userRoutes = resource('users', (route) => {
  route.get(
    '/v1/users',
    {
      who: { everybody: 'The PIN pad lists them.', devices: ['cashier'] },
      query: UserQuery,
      answer: UserList,
    },
    ({ db, query, caller }) => {
      const people = db.list(users, query.include_archived ? {} : { archived_at: null });
      const withPin = new Set(db.list(pins).map(({ id }) => id));
      return {
        // A till that nobody has opened yet needs no more than their names.
        users: people.map((person) => ({
          ...userOf(caller.device ? { ...person, email: null } : person),
          has_pin: withPin.has(person.id),
        })),
      };
    },
  );
});

/** A person as the till knows them; where else they sign in is nobody's business. */
export function userOf({
  account_id: _account,
  phone_e164: _phone,
  earlier_roles: _before,
  email,
  ...user
}: UserRow): User {
  return { ...user, ...(email && { email }), outlet_id: user.outlet_ids[0] ?? null };
}
