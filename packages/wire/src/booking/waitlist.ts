import Type, { type Static } from 'typebox';
import { EventId, Id, Nullable, Time } from '../fields.ts';

/** Guests who wait for a table. */
export const WaitlistEntry = Type.Object({
  id: Id,
  outlet_id: Id,
  contact_name: Type.String(),
  contact_phone: Type.Optional(Type.String()),
  party_size: Type.Integer(),
  customer_id: Nullable(Id),
  area_preference: Type.Optional(Type.String()),
  note: Type.Optional(Type.String()),
  status: Type.String(),
  seated_table_id: Nullable(Id),
  called_at: Nullable(Time),
});
export type WaitlistEntry = Static<typeof WaitlistEntry>;

export const CallWaitlistEntry = Type.Object({ client_event_id: EventId, called_at: Time });
export type CallWaitlistEntry = Static<typeof CallWaitlistEntry>;
