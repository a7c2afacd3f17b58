import Type, { type Static } from 'typebox';
import { Tender } from '../bills/bills.ts';
import { Amount, EventId, Id, IdOf, Money, Nullable, OneOf, OrNone, Time } from '../fields.ts';

/** What a business promises to those who pay ahead. */
export const StoredValueSettings = Type.Object({
  enabled: Type.Boolean(),
  min_topup_minor: Amount,
  max_balance_minor: Amount,
  bonus_enabled: Type.Boolean(),
  /** From this amount on, so much of it comes on top. */
  tiers: Type.Array(Type.Object({ from_minor: Amount, percent: Type.Integer() }), { maxItems: 10 }),
});
export type StoredValueSettings = Static<typeof StoredValueSettings>;

export const StoredValueKind = OneOf(['topup', 'topup_void', 'spend', 'refund', 'adjust', 'cash_out']);

/** One movement of a balance. What isn't paid of it is bonus. */
export const StoredValueEntry = Type.Object({
  id: Id,
  kind: StoredValueKind,
  /** Below zero what leaves the balance. */
  amount_minor: Money,
  paid_minor: Money,
  bonus_minor: Money,
  /** Of the bill or the top-up that it belongs to. */
  method: Type.Optional(Type.String()),
  order_id: Type.Optional(IdOf('orders')),
  order_number: Type.Optional(Type.String()),
  outlet_name: Type.String(),
  /** Of a correction. */
  reason: Type.Optional(Type.String()),
  actor_name: Nullable(Type.String()),
  /** Who agreed to a correction. */
  approver_name: Type.Optional(Type.String()),
  created_at: Time,
});
export type StoredValueEntry = Static<typeof StoredValueEntry>;

export const StoredValue = Type.Object({
  balance_minor: Amount,
  /** The part that the member has paid for. */
  paid_balance: Amount,
  /** The latest first. */
  entries: Type.Array(StoredValueEntry),
  settings: StoredValueSettings,
});
export type StoredValue = Static<typeof StoredValue>;

export const NewTopUp = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  payment: Tender,
  /** The code that the member has paid it by. */
  charge_id: Type.Optional(IdOf('qris_charges')),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
  /** When the money was taken, out of a queue. */
  client_created_at: Type.Optional(Time),
});
export type NewTopUp = Static<typeof NewTopUp>;

/** Asks for a code that takes exactly this amount. Once it is paid, the balance has it by itself. */
export const NewTopUpCode = Type.Object({ outlet_id: IdOf('outlets'), amount: Amount });
export type NewTopUpCode = Static<typeof NewTopUpCode>;

export const TopUpAnswer = Type.Object({
  tx_id: IdOf('stored_value_moves'),
  /** The record of the payment: it has a receipt, but is no sale. */
  order_id: IdOf('orders'),
  order_number: Type.String(),
  balance: Amount,
  paid_balance: Amount,
  bonus: Amount,
});
export type TopUpAnswer = Static<typeof TopUpAnswer>;

const Reason = Type.String({ minLength: 3, maxLength: 200 });

export const AdjustBalance = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  direction: OneOf(['+', '-']),
  amount_minor: Amount,
  reason: Reason,
});
export type AdjustBalance = Static<typeof AdjustBalance>;

/** Gives back money that a member has paid in. */
export const CashOutBalance = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  amount_minor: Amount,
  reason: Reason,
});
export type CashOutBalance = Static<typeof CashOutBalance>;

/** Takes back the latest top-up, with its bonus. The member gets the money in cash. */
export const VoidTopUp = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  tx_id: IdOf('stored_value_moves'),
  reason: Reason,
});
export type VoidTopUp = Static<typeof VoidTopUp>;

export const CorrectedBalance = Type.Object({
  tx_id: IdOf('stored_value_moves'),
  balance: Amount,
  paid_balance: Amount,
  /** What went with the money that was paid out. */
  forfeited_bonus: Type.Optional(Amount),
});
export type CorrectedBalance = Static<typeof CorrectedBalance>;
