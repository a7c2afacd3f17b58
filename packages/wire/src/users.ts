import Type, { type Static } from 'typebox';
import { Id, Nullable, OneOf, Time } from './fields.ts';

export const Role = OneOf([
  'owner',
  'admin',
  'manager',
  'accountant',
  'cashier',
  'waiter',
  'kitchen',
  'barista',
]);
export type Role = Static<typeof Role>;

/** A person of one business: everyone who can sign in at its tills, the owner included. */
export const User = Type.Object({
  id: Id,
  display_name: Type.String(),
  email: Type.Optional(Type.String()),
  role: Role,
  /** The first of `outlet_ids`. */
  outlet_id: Nullable(Id),
  /** None for people who may work at every outlet. */
  outlet_ids: Type.Array(Id),
  created_at: Time,
  last_login_at: Nullable(Time),
  archived_at: Nullable(Time),
});
export type User = Static<typeof User>;

export const UserQuery = Type.Object({ include_archived: Type.Optional(Type.Boolean()) });

export const UserList = Type.Object({ users: Type.Array(User) });
export type UserList = Static<typeof UserList>;
