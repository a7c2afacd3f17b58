import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Money, Nullable, Time } from '../fields.ts';
import { PointLevel } from './pointLevels.ts';

export const Customer = Type.Object({
  id: Id,
  name: Type.String(),
  /** "+62…" */
  phone: Nullable(Type.String()),
  email: Nullable(Type.String()),
  tier: Type.String(),
  loyalty_points: Type.Integer(),
  notes: Type.String(),
  created_at: Time,
  updated_at: Time,
  archived_at: Nullable(Time),
});
export type Customer = Static<typeof Customer>;

export const ListedCustomer = Type.Object({
  ...Customer.properties,
  open_debt_amount_minor: Amount,
  /** Since when the oldest of it is owed. */
  open_debt_since: Type.Optional(Time),
  /** What they have paid ahead and can still spend; missing where that is nothing. */
  stored_value_balance_minor: Type.Optional(Amount),
});
export type ListedCustomer = Static<typeof ListedCustomer>;

export const CustomerRecord = Type.Object({
  ...ListedCustomer.properties,
  summary: Type.Object({
    order_count: Type.Integer(),
    last_visit_at: Nullable(Time),
    lifetime_net_spend_minor: Money,
  }),
  /** What they have reached by spending. */
  loyaltyTier: Type.Optional(Type.Pick(PointLevel, ['name_localized', 'earn_multiplier'])),
});
export type CustomerRecord = Static<typeof CustomerRecord>;

export const NewCustomer = Type.Object({
  client_event_id: Type.Optional(EventId),
  name: Type.String({ minLength: 1, maxLength: 200 }),
  phone: Type.Optional(Nullable(Type.String({ maxLength: 60 }))),
});
export type NewCustomer = Static<typeof NewCustomer>;

/** Only what has changed. */
export const CustomerChange = Type.Object({
  client_event_id: Type.Optional(EventId),
  name: Type.Optional(Type.String({ minLength: 1, maxLength: 200 })),
  phone: Type.Optional(Type.String({ maxLength: 60 })),
  email: Type.Optional(Nullable(Type.String({ maxLength: 200 }))),
  tier: Type.Optional(Type.String({ maxLength: 60 })),
  notes: Type.Optional(Type.String({ maxLength: 1000 })),
});
export type CustomerChange = Static<typeof CustomerChange>;

/** Somebody who was entered twice: all that is theirs goes to the other one. */
export const MergeCustomer = Type.Object({ client_event_id: EventId, to_customer_id: IdOf('customers') });

/**
 * `q` looks in names, phone numbers and e-mail addresses; without it, whoever came last comes first. `debt` gives only
 * those who owe something, `saldo` those who have paid ahead, `tier` only one kind of member.
 */
export const CustomerQuery = Type.Object({
  q: Type.Optional(Type.String({ maxLength: 200 })),
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 1000 })),
  debt: Type.Optional(Type.Boolean()),
  saldo: Type.Optional(Type.Boolean()),
  tier: Type.Optional(Type.String({ maxLength: 60 })),
});
export type CustomerQuery = Static<typeof CustomerQuery>;

export const CustomerList = Type.Object({ customers: Type.Array(ListedCustomer) });
export type CustomerList = Static<typeof CustomerList>;
