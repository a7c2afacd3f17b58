import Type, { type Static } from 'typebox';
import { Amount, IdOf, Time } from '../fields.ts';

/** A payment that the gateway has given back to the guest, and that no refund has booked yet. */
export const GatewayReturn = Type.Object({
  payment_id: IdOf('payments'),
  order_id: IdOf('orders'),
  order_number: Type.String(),
  /** When its bill was paid, by which lists of sales find it. */
  closed_at: Time,
  amount: Amount,
});
export type GatewayReturn = Static<typeof GatewayReturn>;

/** A deposit of ordered goods that the shop has handed back, and the gateway once more. */
export const ReturnedTwice = Type.Object({
  payment_id: IdOf('payments'),
  order_id: IdOf('orders'),
  /** As it stands on the customer's paper. */
  order_number: Type.String(),
  customer_name: Type.String(),
  amount: Amount,
  /** The second time. */
  returned_at: Time,
});
export type ReturnedTwice = Static<typeof ReturnedTwice>;

export const GatewayReturns = Type.Object({
  rows: Type.Array(GatewayReturn),
  returned_twice: Type.Array(ReturnedTwice),
});
export type GatewayReturns = Static<typeof GatewayReturns>;
