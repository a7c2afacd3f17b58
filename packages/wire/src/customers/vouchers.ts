/*
 * Describes a voucher as it is read, and the request that redeems one for an order.
 */
import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

export const Voucher = Type.Object({
  id: Id,
  code: Type.String(),
  value_minor: Amount,
  status: OneOf(['unused', 'used', 'expired', 'void']),
  valid_from: Nullable(Time),
  valid_to: Nullable(Time),
});
export type Voucher = Static<typeof Voucher>;

/**
 * Names the order but not the voucher; without `client_event_id`, nothing in it marks a repeat.
 */
export const RedeemVoucher = Type.Object({
  client_event_id: Type.Optional(EventId),
  order_id: IdOf('orders'),
  actor_authenticated_offline: Type.Optional(Type.Boolean()),
});
export type RedeemVoucher = Static<typeof RedeemVoucher>;
