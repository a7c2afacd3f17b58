import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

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
  outlet_id: Nullable(IdOf('outlets')),
  /** None for people who may work at every outlet. */
  outlet_ids: Type.Array(IdOf('outlets')),
  created_at: Time,
  last_login_at: Nullable(Time),
  archived_at: Nullable(Time),
  /** Only in lists: who has none can't agree to anything at a till. */
  has_pin: Type.Optional(Type.Boolean()),
});
export type User = Static<typeof User>;

export const UserQuery = Type.Object({ include_archived: Type.Optional(Type.Boolean()) });

export const UserList = Type.Object({ users: Type.Array(User) });
export type UserList = Static<typeof UserList>;

const Name = Type.String({ maxLength: 120 });
const Email = Type.String({ maxLength: 254 });
const Phone = Type.String({ maxLength: 40 });

export const NewUser = Type.Object({
  display_name: Name,
  role: Type.Optional(Role),
  /** The first PIN. */
  pin: Type.String({ maxLength: 20 }),
  /** May be left out in a business with a single outlet. */
  outlet_id: Type.Optional(IdOf('outlets')),
  outlet_ids: Type.Optional(Type.Array(IdOf('outlets', { anywhere: true }))),
  email: Type.Optional(Email),
  phone_e164: Type.Optional(Phone),
  client_event_id: Type.Optional(EventId),
});
export type NewUser = Static<typeof NewUser>;

/** "" takes a number or an address away. */
export const UserChange = Type.Partial(
  Type.Object({
    display_name: Name,
    role: Role,
    outlet_id: IdOf('outlets'),
    outlet_ids: Type.Array(IdOf('outlets', { anywhere: true })),
    email: Email,
    phone_e164: Phone,
  }),
);
export type UserChange = Static<typeof UserChange>;

export const LeaveQuery = Type.Object({
  /** Those of their own, which are out with them, by their ids; missing where nobody was asked. */
  devices: Type.Optional(Type.String()),
  /** Nor do customers find them any more, at any outlet. */
  stops_serving: Type.Optional(Type.Boolean()),
  /** Those that they carry along to order for guests, by their ids. */
  waiter_codes: Type.Optional(Type.String()),
});
export type LeaveQuery = Static<typeof LeaveQuery>;
