import Type, { type Static } from 'typebox';
import { FulfillmentType, KitchenState } from './bills.ts';
import { Amount, Id, Money, Nullable, OneOf, Time } from './fields.ts';
import { OrderStatus } from './orders.ts';
import { Vertical } from './outlets.ts';

export const RecentOrderQuery = Type.Object({
  outlet_id: Id,
  customer_id: Type.Optional(Id),
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 500 })),
  offset: Type.Optional(Type.Integer({ minimum: 0 })),
  /** Whatever changed at this time or later. */
  updated_since: Type.Optional(Time),
  from: Type.Optional(Time),
  /** The older name of `from`. */
  since: Type.Optional(Time),
  to: Type.Optional(Time),
  payment_method: Type.Optional(Type.String()),
  status: Type.Optional(OrderStatus),
  /** "settled" looks at when orders were paid, else the range is about when they were opened. */
  window: Type.Optional(OneOf(['settled'])),
});
export type RecentOrderQuery = Static<typeof RecentOrderQuery>;

export const RecentPayment = Type.Object({
  id: Id,
  method: Type.String(),
  custom_method_name: Type.Optional(Type.String()),
  amount: Amount,
  refunded: Amount,
  deposit: Type.Boolean(),
  processed_at: Time,
});

export const RecentLine = Type.Object({
  id: Id,
  name: Type.String(),
  /** JSON texts of locale to name. */
  name_localized: Type.Optional(Type.String()),
  variant_name_localized: Type.Optional(Type.String()),
  quantity: Type.String(),
  unit_price: Money,
  line_subtotal: Money,
  line_tax_total: Money,
  line_total: Money,
  line_kind: OneOf(['item']),
  cancelled: Type.Boolean(),
  kitchen_state: KitchenState,
  modifiers: Type.Array(Type.String()),
  note: Type.Optional(Type.String()),
  allergy: Type.Optional(Type.Boolean()),
});

export const RecentOrder = Type.Object({
  id: Id,
  order_number: Type.String(),
  status: OrderStatus,
  vertical: Vertical,
  opened_at: Time,
  closed_at: Nullable(Time),
  updated_at: Time,
  table_id: Nullable(Id),
  table_code: Type.Optional(Type.String()),
  customer_id: Nullable(Id),
  customer_name: Type.Optional(Type.String()),
  fulfillment_type: Type.Optional(FulfillmentType),
  price_list: Type.Optional(Type.String()),
  local_receipt_number: Type.Optional(Type.String()),
  subtotal: Money,
  tax_total: Money,
  discount_total: Money,
  promo_discount_amount: Type.Optional(Amount),
  service_charge_total: Money,
  rounding_adjustment: Money,
  tip_amount: Amount,
  grand_total: Amount,
  open_debt_amount: Amount,
  /** Paid by a code after the bill was paid in another way: the guest gets it back. */
  money_to_return_minor: Type.Optional(Amount),
  refund_count: Type.Integer(),
  fully_refunded: Type.Boolean(),
  payments: Type.Array(RecentPayment),
  lines: Type.Array(RecentLine),
});
export type RecentOrder = Static<typeof RecentOrder>;

export const RecentOrderPage = Type.Object({
  orders: Type.Array(RecentOrder),
  /** More orders remain, from `next_offset` on. */
  truncated: Type.Boolean(),
  next_offset: Type.Optional(Type.Integer()),
  /** On the first page: what was given back within the range, whenever the sale was. */
  refunds_issued: Type.Optional(
    Type.Object({
      amount_minor: Amount,
      by_method: Type.Array(Type.Object({ method: Type.String(), amount_minor: Amount })),
    }),
  ),
});
export type RecentOrderPage = Static<typeof RecentOrderPage>;
