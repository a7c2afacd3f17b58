import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Day, Quantity } from '../stock/inventory.ts';

const Count = Type.Integer({ minimum: 0 });

export const LossQuery = Type.Object({
  from: Day,
  to: Day,
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});

/** What an offer took off the sales of these days. */
export const DiscountRow = Type.Object({
  /** Null for what people took off by hand. */
  promotion_id: Nullable(IdOf('promotions')),
  name_localized: Type.Optional(Names),
  /** On how many bills. */
  count: Count,
  given_minor: Money,
});
export type DiscountRow = Static<typeof DiscountRow>;

export const DiscountReport = Type.Object({
  /** The most expensive first. */
  rows: Type.Array(DiscountRow),
  /** Of all sales; `given_minor` is the sales report's. */
  totals: Type.Object({
    count: Count,
    given_minor: Money,
    goods_minor: Money,
    /** Sales whose offers were given back whole: they can be used again, and stand here all the same. */
    reversed_count: Count,
  }),
});
export type DiscountReport = Static<typeof DiscountReport>;

export const CancelledLine = Type.Object({
  id: Id,
  order_id: IdOf('orders'),
  order_number: Type.String(),
  order_opened_at: Time,
  outlet_id: IdOf('outlets'),
  outlet_name: Type.String(),
  cancelled_at: Time,
  name: Type.String(),
  name_localized: Type.Optional(Names),
  variant_name: Type.Optional(Names),
  qty: Quantity,
  amount_minor: Money,
  reason: Type.String(),
  cancelled_by: Type.Optional(Type.String()),
  /** How far the kitchen was; "" where nobody has noted it. */
  from_state: Type.String(),
  /** Missing for lines of which nobody noted how they were cancelled. */
  kitchen_started: Type.Optional(Type.Boolean()),
  approval: OneOf(['approved', 'self_pin', 'none', '']),
  approved_by: Type.Optional(Type.String()),
});
export type CancelledLine = Static<typeof CancelledLine>;

export const CancelledLines = Type.Object({
  /** The latest first. */
  lines: Type.Array(CancelledLine),
  total_count: Count,
  total_minor: Money,
  unknown_state_count: Count,
  wasted_count: Count,
  /** What the kitchen had begun for nothing. */
  wasted_minor: Money,
});
export type CancelledLines = Static<typeof CancelledLines>;

export const UsedIngredient = Type.Object({
  item_variant_id: IdOf('item_variants'),
  item_name: Names,
  variant_name: Type.Optional(Names),
  unit: Type.String(),
  qty: Quantity,
  value_minor: Money,
  /** Nobody knows what some of it cost. */
  is_uncosted: Type.Boolean(),
});
export type UsedIngredient = Static<typeof UsedIngredient>;

export const IngredientUsage = Type.Object({
  /** The most expensive first. */
  rows: Type.Array(UsedIngredient),
  total_value_minor: Money,
  uncosted_count: Count,
});
export type IngredientUsage = Static<typeof IngredientUsage>;
