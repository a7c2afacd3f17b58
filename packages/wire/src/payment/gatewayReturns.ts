import Type, { type Static } from 'typebox';
import { Amount, Id, Time } from '../fields.ts';

/** A payment that the gateway has given back to the guest, and that no refund has booked yet. */
export const GatewayReturn = Type.Object({
  payment_id: Id,
  order_id: Id,
  order_number: Type.String(),
  /** When its bill was paid, by which lists of sales find it. */
  closed_at: Time,
  amount: Amount,
});
export type GatewayReturn = Static<typeof GatewayReturn>;

export const GatewayReturns = Type.Object({
  rows: Type.Array(GatewayReturn),
  /** Deposits of preorders that went back twice. */
  returned_twice: Type.Array(Type.Unknown()),
});
export type GatewayReturns = Static<typeof GatewayReturns>;
