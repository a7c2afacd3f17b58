import Type, { type Static } from 'typebox';
import { Amount, IdOf } from '../fields.ts';

/** "Buy some, get some" as a bill had it when it was paid. What comes back of it is reckoned by this. */
export const SoldOffer = Type.Object({
  buy_qty: Type.Integer({ minimum: 1 }),
  get_qty: Type.Integer({ minimum: 1 }),
  get_discount_bp: Type.Integer(),
  /** Which units are given: "cheapest", or else by the order on the bill. */
  select: Type.String(),
  /** Every line that counted for it. */
  lines: Type.Array(
    Type.Object({ order_item_id: IdOf('order_items'), quantity: Type.Number(), unit_price: Amount }),
  ),
});
export type SoldOffer = Static<typeof SoldOffer>;
