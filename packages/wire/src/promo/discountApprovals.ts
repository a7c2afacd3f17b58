import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf, Nullable } from '../fields.ts';
import { Kept } from '../session/otp.ts';

const off = {
  outlet_id: IdOf('outlets'),
  /** Missing for a sale at the counter, which has no bill before it is paid. */
  order_id: Type.Optional(Nullable(IdOf('orders'))),
  /** All that people take off, and the prices that they take it from. */
  amount: Amount,
  base: Amount,
};

/** A manager has agreed to a discount on the spot: from now on it counts until the bill is paid. */
export const KeepDiscountApproval = Type.Object({
  client_event_id: EventId,
  ...off,
  override_token: Type.String({ maxLength: 200 }),
});
export type KeepDiscountApproval = Static<typeof KeepDiscountApproval>;

export const DiscountApproval = Type.Object({
  discount_approval_id: IdOf('discount_approvals'),
  approver_user_id: IdOf('users'),
  amount: Amount,
  base: Amount,
});
export type DiscountApproval = Static<typeof DiscountApproval>;

/** Owners who can be asked from afar. */
export const CodeRecipients = Type.Object({
  enabled: Type.Boolean(),
  recipients: Type.Array(Type.Object({ user_id: IdOf('users'), name: Type.String(), role: Type.String() })),
});
export type CodeRecipients = Static<typeof CodeRecipients>;

/** Asks one of them for the code that lets this discount through. Asked again, the same code goes out once more. */
export const AskDiscountCode = Type.Object({
  ...off,
  recipient_user_id: IdOf('users'),
  /** The cart that it is for, by a random name of the till's. */
  cart_ref: Type.String({ minLength: 8, maxLength: 80 }),
  /** How the till calls the order: what has no bill yet has no other name. */
  order_ref: Type.String({ maxLength: 60 }),
  reason: Type.Optional(Type.String({ maxLength: 80 })),
  /** No discount is asked for, but to book this payment as what it really came by. */
  payment_id: Type.Optional(IdOf('payments')),
});
export type AskDiscountCode = Static<typeof AskDiscountCode>;

export const DiscountCode = Type.Object({
  discount_code_id: IdOf('discount_codes'),
  /** Both in seconds, by the server's clock. */
  server_time: Type.Integer(),
  expires_at: Type.Integer(),
  /** Neither: it reached nobody. */
  sent: Type.Object({ whatsapp: Type.Boolean(), email: Type.Boolean() }),
  ...Kept,
  recipient_name: Type.String(),
  sends_left: Type.Integer(),
  tries_left: Type.Integer(),
});
export type DiscountCode = Static<typeof DiscountCode>;

export const TypedCode = Type.Object({
  client_event_id: EventId,
  code: Type.String({ pattern: '^\\d{6}$' }),
});
export type TypedCode = Static<typeof TypedCode>;

/** An owner has agreed that a payment is booked as what it really came by. Counts as a manager's PIN for it. */
export const PaymentApproval = Type.Object({ override_token: Type.String() });
export type PaymentApproval = Static<typeof PaymentApproval>;
