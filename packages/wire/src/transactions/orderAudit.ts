import Type, { type Static } from 'typebox';
import { Money, Time } from '../fields.ts';

const Text = Type.Optional(Type.String());

/** Something about an order that an owner may want to look into. */
export const OrderAuditEvent = Type.Object({
  event_type: Type.String(),
  occurred_at: Time,
  /** The reason that was given, or what it was about. */
  payload_summary: Type.String(),
  actor_name: Text,
  approver_name: Text,
  /** Only the till says who did or approved it. */
  is_unproven: Type.Optional(Type.Boolean()),
  amount_minor: Type.Optional(Money),
  /** Of a line. */
  item_name: Text,
  /** Of a payment that was booked as another. */
  payment_id: Text,
  from_method: Text,
  to_method: Text,
  /** Of the outlet's own methods. */
  from_name: Text,
  to_name: Text,
});
export type OrderAuditEvent = Static<typeof OrderAuditEvent>;

/** The latest first. */
export const OrderAudit = Type.Object({ events: Type.Array(OrderAuditEvent) });
export type OrderAudit = Static<typeof OrderAudit>;
