import Type, { type Static } from 'typebox';
import { BillLine, FulfillmentType, KitchenState, PaidWay, TaxesByCode } from '../bills/bills.ts';
import { OrderStatus } from '../bills/orders.ts';
import { LineKind } from '../bills/timeLine.ts';
import { Amount, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import { ApiReceiptLine, PromoTotals, ReceiptGoods } from '../payment/receipts.ts';
import { SoldOffer } from '../promo/soldOffer.ts';

export const RecentOrderQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  customer_id: Type.Optional(IdOf('customers')),
  limit: Type.Optional(Type.Integer({ minimum: 1, maximum: 500 })),
  offset: Type.Optional(Type.Integer({ minimum: 0 })),
  /** Whatever changed at this time or later. */
  updated_since: Type.Optional(Time),
  from: Type.Optional(Time),
  /** The older name of `from`. */
  since: Type.Optional(Time),
  to: Type.Optional(Time),
  /** A number on its paper, or its end, however long ago that was: its own, its nota's, the plate, that of an app. */
  number: Type.Optional(Type.String({ minLength: 2, maxLength: 40 })),
  payment_method: Type.Optional(Type.String()),
  status: Type.Optional(OrderStatus),
  /** "settled" looks at when orders were paid, else the range is about when they were opened. */
  window: Type.Optional(OneOf(['settled'])),
});
export type RecentOrderQuery = Static<typeof RecentOrderQuery>;

/** Money that came in. */
export const RecentPayment = Type.Object({
  id: Id,
  ...PaidWay.properties,
  amount: Amount,
  /** Of loyalty points: how many it took. */
  points: Type.Optional(Type.Integer({ minimum: 0 })),
  refunded: Amount,
  /** What the payment gateway has given back, and no refund has booked. */
  returned_minor: Type.Optional(Amount),
  deposit: Type.Boolean(),
  processed_at: Time,
  /** When the shift began in which it stands, where that was only later: it came after its own was counted. */
  late_shift_at: Type.Optional(Time),
});
export type RecentOrderPayment = Static<typeof RecentPayment>;

const Text = Type.Optional(Type.String());
const Flag = Type.Optional(Type.Boolean());

export const RecentLine = Type.Object({
  id: Id,
  /** The package that it is a part of. */
  parent_order_item_id: Type.Optional(IdOf('order_items')),
  name: Type.String(),
  /** JSON texts of locale to name. */
  name_localized: Text,
  variant_name_localized: Text,
  /** Decimal text. */
  quantity: Type.String(),
  /** Guests have cut one unit between them, and this is one of so many parts. */
  cut_parts: Type.Optional(Type.Integer()),
  /** Of what is sold by weight. */
  weight_unit_label: Text,
  /** Of work that is paid by what it weighs, such as a wash: it is one, however heavy. */
  measured_grams: Type.Optional(Type.Integer({ minimum: 1 })),
  ...Type.Pick(BillLine, ['charged_grams', 'bag_grams', 'receipt_rows']).properties,
  unit_price: Money,
  line_subtotal: Money,
  line_tax_total: Money,
  line_total: Money,
  /** With its taxes, where the price includes them. */
  line_gross: Type.Optional(Money),
  tax_inclusive: Flag,
  /** "time" and "time_adjust" are played time. */
  line_kind: LineKind,
  rental_session_id: Type.Optional(IdOf('rental_sessions')),
  /** How long was billed. A refund counts in these. */
  rental_minutes: Type.Optional(Type.Integer({ minimum: 0 })),
  /** From when to when they played. */
  played_from: Type.Optional(Time),
  played_to: Type.Optional(Time),
  /** The same as its receipt says it. */
  played: ApiReceiptLine.properties.played,
  /** It was billed, and then they played on. */
  rental_stop_reverted: Flag,
  cancelled: Type.Boolean(),
  cancel_reason: Text,
  /** Why another line took the place of a cancelled one. */
  replaced: Type.Optional(OneOf(['reweigh', 'estimate', 'resize', 'split'])),
  kitchen_state: KitchenState,
  modifiers: Type.Array(Type.String()),
  modifier_snapshots: Type.Optional(
    Type.Array(Type.Object({ name_localized: Type.String(), price_delta_minor: Money })),
  ),
  note: Text,
  allergy: Flag,
  promotions: Type.Optional(
    Type.Array(
      Type.Object({
        discount_minor: Money,
        /** So many of it were given away whole. */
        free_units: Type.Optional(Type.Number()),
      }),
    ),
  ),
  serials: Type.Optional(Type.Array(Type.Object({ serial_no: Type.String(), refunded: Flag }))),
  staff: Type.Optional(
    Type.Array(
      Type.Object({ staff_id: Type.String(), name: Type.String(), kind: OneOf(['utama', 'asisten']) }),
    ),
  ),
  staff_slot: Type.Optional(OneOf(['service', 'goods', 'none', 'paket', 'member'])),
  staff_corrected_by_name: Text,
  staff_corrected_at: Type.Optional(Time),
  tax_codes: Type.Optional(Type.Array(Type.String())),
  line_tax_codes: Type.Optional(Type.Array(Type.String())),
  line_discount_gross_minor: Type.Optional(Money),
  line_discount_net_minor: Type.Optional(Money),
  /** A session that was paid ahead is gone for it. */
  uses_session: Flag,
  /** No service charge was taken for it. */
  no_service: Flag,
  time_service_minor: Type.Optional(Money),
  /** Played time that can be given back by the minute. */
  minutes_refundable: Flag,
  /** Of time that only comes back whole. */
  billed_minutes: Type.Optional(Type.Number()),
  refunded_minutes: Type.Optional(Type.Number()),
});
export type RecentOrderLine = Static<typeof RecentLine>;

export const RecentOrder = Type.Object({
  id: Id,
  /** Copies on the device may be older than it. */
  outlet_id: Type.Optional(IdOf('outlets')),
  order_number: Type.String(),
  /** On the kitchen's ticket, where a till had to print it before the bill had its number. */
  kitchen_number: Text,
  /** Of ordered goods, and of what was left here. */
  preorder: Type.Optional(ReceiptGoods),
  dropoff: Type.Optional(ReceiptGoods),
  /** Their order was called off, and hasn't been taken up again. */
  goods_called_off: Type.Optional(Type.Literal(true)),
  /** So was this bill, which nobody had paid any of. */
  bill_called_off: Type.Optional(Type.Literal(true)),
  /** The number of the order that has taken the place of a cancelled one. */
  continued_as: Type.Optional(Type.String()),
  status: OrderStatus,
  /** What is no plain sale: a debt that was paid, or the down payment of a rental. */
  kind: Type.Optional(OneOf(['debt_settlement', 'saldo_topup', 'rental_dp'])),
  vertical: Vertical,
  opened_at: Time,
  /** It was an open bill before it was paid, or a part of one. */
  was_open: Flag,
  closed_at: Nullable(Time),
  updated_at: Time,
  /** When and why it was taken back. */
  voided_at: Type.Optional(Time),
  voided_reason: Text,
  table_id: Nullable(IdOf('floor_tables')),
  table_code: Type.Optional(Type.String()),
  customer_id: Nullable(IdOf('customers')),
  customer_name: Type.Optional(Type.String()),
  customer_tier: Text,
  /** Of a delivery: who got it for the customer, where that was, and who brought it. */
  delivery_recipient: Text,
  delivery_phone: Text,
  delivery_address: Text,
  driver_name: Text,
  fulfillment_type: Type.Optional(FulfillmentType),
  cashier_name: Text,
  /** The delivery app that it came from, and its number there. */
  sales_platform: Text,
  platform_order_ref: Text,
  price_list: Type.Optional(Type.String()),
  local_receipt_number: Type.Optional(Type.String()),
  subtotal: Money,
  tax_total: Money,
  taxes_by_code: TaxesByCode,
  discount_total: Money,
  /** The sums as its guests were told them. */
  promo_totals: Type.Optional(PromoTotals),
  promo_discount_amount: Type.Optional(Amount),
  service_charge_total: Money,
  rounding_adjustment: Money,
  tip_amount: Amount,
  delivery_fee_minor: Type.Optional(Amount),
  grand_total: Amount,
  open_debt_amount: Amount,
  /** Who owes it, where the order goes by another name, as the bag does. */
  debtor_name: Text,
  /** Goods have left without so much of their money. */
  left_unpaid_minor: Type.Optional(Amount),
  /** Paid by a code after the bill was paid in another way: the guest gets it back. */
  money_to_return_minor: Type.Optional(Amount),
  /** Paid at two tills: the guests haven't had it back yet. */
  overpaid_minor: Type.Optional(Amount),
  refund_count: Type.Integer(),
  fully_refunded: Flag,
  /** What stayed in the drawer of all that went back, refunds and change, for want of coins. Below zero: went out too. */
  refund_cash_rounding_minor: Type.Optional(Money),
  split_from_order_number: Text,
  has_rental: Flag,
  /** Paid ahead beyond the bill and handed back as it closed, by method: no refund, though it is `refunded` of its payment. */
  dp_paid_out: Type.Optional(Type.Record(Type.String(), Amount)),
  /** Counts as no sale. */
  no_sale: Flag,
  /** Used up for this bill until all of it is refunded. One without any value isn't here. */
  voucher: Type.Optional(Type.Object({ code: Type.String(), valid_to: Nullable(Time) })),
  staff_shown: Flag,
  tip_staff: Type.Optional(Type.Object({ staff_id: Type.String(), name: Type.String() })),
  /** Of which a refund takes into account what the guest keeps. */
  offers: Type.Optional(Type.Array(SoldOffer)),
  payments: Type.Array(RecentPayment),
  /** What a full stamp card has paid. Its stamps come back with it alone. */
  stamped_line_id: Type.Optional(IdOf('order_items')),
  lines: Type.Array(RecentLine),
});
export type RecentOrder = Static<typeof RecentOrder>;

/** Given back within a range, whenever the sale was. */
export const RefundsIssued = Type.Object({
  amount_minor: Amount,
  /** Of so many orders. */
  order_count: Type.Optional(Type.Integer()),
  by_method: Type.Array(Type.Object({ method: Type.String(), amount_minor: Amount })),
});
export type RefundsIssued = Static<typeof RefundsIssued>;

export const RecentOrderPage = Type.Object({
  orders: Type.Array(RecentOrder),
  /** More orders remain, from `next_offset` on. */
  truncated: Type.Boolean(),
  next_offset: Type.Optional(Type.Integer()),
  /** On the first page. */
  refunds_issued: Type.Optional(RefundsIssued),
});
export type RecentOrderPage = Static<typeof RecentOrderPage>;
