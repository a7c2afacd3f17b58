import Type, { type Static } from 'typebox';
import { Tender } from '../bills/bills.ts';
import { Names } from '../catalog/items.ts';
import { Amount, EventId, Id, IdOf, OrNone, Time } from '../fields.ts';

/** What a customer took on account. */
export const Debt = Type.Object({
  id: Id,
  source_order_id: IdOf('orders'),
  customer_id: IdOf('customers'),
  outlet_id: IdOf('outlets'),
  amount_minor: Amount,
  /** Paid, or taken off by a refund. */
  paid_minor: Amount,
  notes: Type.String(),
  actor_user_id: IdOf('users'),
  created_at: Time,
});
export type Debt = Static<typeof Debt>;

export const NewDebt = Type.Object({
  client_event_id: EventId,
  source_order_id: IdOf('orders'),
  customer_id: IdOf('customers'),
  outlet_id: IdOf('outlets'),
  amount_minor: Amount,
  notes: Type.Optional(Type.String({ maxLength: 2000 })),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
});
export type NewDebt = Static<typeof NewDebt>;

/** What a member still owes of one sale. */
export const CustomerDebt = Type.Object({
  ...Debt.properties,
  order_number: Type.String(),
  /** Of what they had left or ordered: the number on their paper. */
  nota_number: Type.Optional(Type.String()),
  /** What they took, in the words of the menu. */
  goods: Type.Array(
    Type.Object({ name: Type.String(), name_localized: Type.Optional(Names), quantity: Type.String() }),
  ),
  over_ceiling: Type.Boolean(),
  /** The sale names somebody else by now. */
  customer_mismatch: Type.Boolean(),
});
export type CustomerDebt = Static<typeof CustomerDebt>;

/** The open ones, the oldest first. */
export const CustomerDebts = Type.Object({
  debts: Type.Array(CustomerDebt),
  open_total_amount_minor: Amount,
  open_count: Type.Integer(),
  /** What one member may owe at most; missing without a limit. */
  ceiling_minor: Type.Optional(Amount),
});
export type CustomerDebts = Static<typeof CustomerDebts>;

/** Money for one debt, or for a part of it. */
export const NewDebtPayment = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  payment: Tender,
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
});
export type NewDebtPayment = Static<typeof NewDebtPayment>;

export const DebtPaymentAnswer = Type.Object({
  /** The record of the payment: it has a receipt, but is no sale. */
  settlement_order_id: IdOf('orders'),
  order_number: Type.String(),
  outstanding_minor: Amount,
});
export type DebtPaymentAnswer = Static<typeof DebtPaymentAnswer>;
