import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, OrNone, Time } from '../fields.ts';
import { PartySize } from './reservations.ts';

export const WaitlistStatus = OneOf(['waiting', 'seated', 'cancelled']);

/** Guests who wait for a table. */
export const WaitlistEntry = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  contact_name: Type.String(),
  contact_phone: Type.Optional(Type.String()),
  party_size: Type.Integer(),
  customer_id: Nullable(IdOf('customers')),
  area_preference: Type.Optional(Type.String()),
  note: Type.Optional(Type.String()),
  status: WaitlistStatus,
  seated_table_id: Nullable(IdOf('floor_tables')),
  /** Since when they sit there; null again once they have paid or left. */
  seated_at: Type.Optional(Nullable(Time)),
  called_at: Nullable(Time),
  created_at: Time,
});
export type WaitlistEntry = Static<typeof WaitlistEntry>;

export const WaitlistQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  status: Type.Optional(WaitlistStatus),
  /** Also who has been seated and is still there: their table looks free until they order. */
  with_seated: Type.Optional(Type.Boolean()),
});
/** In the order in which they came. */
export const Waitlist = Type.Object({ waitlist: Type.Array(WaitlistEntry) });

export const NewWaitlistEntry = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  contact_name: Type.String({ minLength: 1, maxLength: 200, pattern: '\\S' }),
  contact_phone: Type.Optional(Type.String({ maxLength: 60 })),
  customer_id: Type.Optional(Nullable(OrNone(IdOf('customers')))),
  party_size: PartySize,
  area_preference: Type.Optional(Type.String({ maxLength: 200 })),
  note: Type.Optional(Type.String({ maxLength: 1000 })),
});
export type NewWaitlistEntry = Static<typeof NewWaitlistEntry>;

export const SetWaitlistStatus = Type.Object({
  client_event_id: Type.Optional(EventId),
  status: WaitlistStatus,
  seated_table_id: Type.Optional(IdOf('floor_tables')),
  /** Where they sit already, and go from there to another table. */
  moved_from: Type.Optional(IdOf('floor_tables')),
});
export type SetWaitlistStatus = Static<typeof SetWaitlistStatus>;

export const CallWaitlistEntry = Type.Object({ client_event_id: EventId, called_at: Time });
export type CallWaitlistEntry = Static<typeof CallWaitlistEntry>;
