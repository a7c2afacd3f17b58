import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOrNone, Time } from '../fields.ts';

/** What a customer took on account. */
export const Debt = Type.Object({
  id: Id,
  source_order_id: Id,
  customer_id: Id,
  outlet_id: Id,
  amount_minor: Amount,
  /** Paid, or taken off by a refund. */
  paid_minor: Amount,
  notes: Type.String(),
  actor_user_id: Id,
  created_at: Time,
});
export type Debt = Static<typeof Debt>;

export const NewDebt = Type.Object({
  client_event_id: EventId,
  source_order_id: Id,
  customer_id: Id,
  outlet_id: Id,
  amount_minor: Amount,
  notes: Type.Optional(Type.String({ maxLength: 2000 })),
  actor_user_id: Type.Optional(IdOrNone),
});
export type NewDebt = Static<typeof NewDebt>;
