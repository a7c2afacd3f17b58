import Type, { type Static } from 'typebox';
import { Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

export const AuditQuery = Type.Object({
  from: Day,
  to: Day,
  event_type: Type.Optional(Type.String({ maxLength: 60 })),
  scope: Type.Optional(OneOf(['sensitive'])),
  outlet_id: Type.Optional(IdOf('outlets')),
  /** What one person does all day may be one line of what is sensitive: earlier tills can't read such a line. */
  together: Type.Optional(Type.Boolean()),
  /** Only what the line with this event stands for; on other days than its own it narrows nothing. */
  line_of: Type.Optional(IdOf('audit_events')),
  cursor: Type.Optional(Type.String({ maxLength: 100 })),
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 200 })),
});
export type AuditQuery = Static<typeof AuditQuery>;

const SettingValue = Nullable(Type.Union([Type.String(), Type.Number(), Type.Boolean()]));
/** One thing that was set differently afterwards. */
export const SettingChange = Type.Object({
  /** "method" for a way to pay, "module" for a feature, else the field's name. */
  field: Type.String(),
  /** Which one of them. */
  name: Type.Optional(Type.String()),
  /** Null on both sides for what can't be said in a few words. */
  from: SettingValue,
  to: SettingValue,
});
export type SettingChange = Static<typeof SettingChange>;

export const AuditEvent = Type.Object({
  id: Id,
  event_type: Type.String(),
  /** By the till, whose clock may be off. */
  client_created_at: Time,
  server_received_at: Time,
  /** The outlet's day on which it came. */
  received_on: Day,
  actor_name: Nullable(Type.String()),
  outlet_name: Nullable(Type.String()),
  /** The clock by which its day goes. */
  utc_offset_min: Type.Integer(),
  manager_override_name: Nullable(Type.String()),
  /** Who brought it out of a queue without having the right. */
  sender_name: Type.Optional(Type.String()),
  /** Only the till says who did or approved it. */
  is_unproven: Type.Boolean(),
  amount_minor: Type.Optional(Money),
  /** It stands for so many of the same person, outlet and day; the amount is that of all. */
  times: Type.Optional(Type.Integer()),
  /** What people said, and what else is known of it. */
  payload: Type.Record(Type.String(), Type.Union([Type.String(), Type.Number(), Type.Boolean()])),
  /** Of settings: what was changed, and from what to what. */
  changes: Type.Optional(Type.Array(SettingChange)),
  /** The bill that it is about, and by when it is found. */
  order: Type.Optional(
    Type.Object({ id: Id, outlet_id: IdOf('outlets'), order_number: Type.String(), opened_at: Time }),
  ),
  /** The day of the shift that it is about. */
  shift_on: Type.Optional(Day),
});
export type AuditEvent = Static<typeof AuditEvent>;

export const AuditPage = Type.Object({
  /** What came last first. */
  events: Type.Array(AuditEvent),
  next_cursor: Type.Optional(Type.String()),
  /** Of all days asked for, whatever else was. */
  counts: Type.Array(Type.Object({ event_type: Type.String(), count: Type.Integer() })),
  sensitive_count: Type.Integer(),
});
export type AuditPage = Static<typeof AuditPage>;
