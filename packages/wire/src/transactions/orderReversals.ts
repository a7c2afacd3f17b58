import Type, { type Static } from 'typebox';
import { Authorship, KitchenPrinting, TaxesByCode } from '../bills/bills.ts';
import { SeenBill } from '../bills/seenBill.ts';
import { Amount, Id, IdOf, Money, OrNone, Time } from '../fields.ts';

const Reversal = {
  ...Authorship,
  reason: Type.String({ maxLength: 2000 }),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
  manager_override_user_id: Type.Optional(OrNone(IdOf('users'))),
  device_id: Type.Optional(IdOf('devices')),
};

export const VoidOrder = Type.Object({
  ...Reversal,
  /** Of an open bill. */
  seen: Type.Optional(SeenBill),
  /** The wrong table's bill was paid or called off, and its guests still sit there: it is an open bill again. */
  opens_again: Type.Optional(Type.Boolean()),
  kitchen_needs_printer: KitchenPrinting.kitchen_needs_printer,
});
export type VoidOrder = Static<typeof VoidOrder>;

/** Gives back what guests have paid beyond their bill, since two tills were paid for the same. */
export const ReturnOverpaidBill = Type.Omit(Type.Object(Reversal), ['reason']);

/** What left the drawer with it. */
export const VoidResult = Type.Object({ cash_hand_over_minor: Amount });
export type VoidResult = Static<typeof VoidResult>;

/** Gives back some lines, or else an amount. */
export const RefundOrder = Type.Object({
  ...Reversal,
  lines: Type.Optional(
    Type.Array(
      Type.Object({
        order_item_id: IdOf('order_items'),
        /** Decimal text. */
        quantity: Type.String({ pattern: '^\\d{1,10}(\\.\\d{1,6})?$' }),
        /** Of something rented by the hour. */
        minutes: Type.Optional(Type.Integer({ minimum: 0 })),
      }),
      { minItems: 1 },
    ),
  ),
  amount: Type.Optional(Type.Integer({ minimum: 1, maximum: 1e12 })),
  reason_code: Type.Optional(Type.String({ maxLength: 60 })),
  /** What the till showed: the refund is refused when the server arrives at another sum. */
  expected_amount_minor: Type.Optional(Amount),
  cash_hand_over_minor: Type.Optional(Amount),
  /** What the till can show of the sum; an older one leaves these parts out. */
  shows_aggregator_return: Type.Optional(Type.Boolean()),
  shows_cash_rounding: Type.Optional(Type.Boolean()),
  /** The tip goes back too: with the last of the goods, or without any. */
  refund_tip: Type.Optional(Type.Boolean()),
  /** It never came: what was asked for bringing it goes back, too. */
  refund_delivery: Type.Optional(Type.Boolean()),
});
export type RefundOrder = Static<typeof RefundOrder>;

export const RefundTender = Type.Object({
  kind: Type.String(),
  method: Type.String(),
  payment_id: Type.String(),
  amount_minor: Amount,
});

/** How a refund went back. */
export const RefundResult = Type.Object({
  refund_id: IdOf('refunds'),
  amount: Money,
  tenders: Type.Array(RefundTender),
  debt_reduced_minor: Amount,
  stored_value_returned_minor: Type.Optional(Amount),
  aggregator_returned_minor: Type.Optional(Amount),
  cash_hand_over_minor: Amount,
  cash_rounding_minor: Type.Optional(Money),
  /** With the last of the goods, the voucher that paid for them can be used again. */
  frees_voucher: Type.Optional(Type.Boolean()),
});
export type RefundResult = Static<typeof RefundResult>;

/** An earlier refund, by the lines that it gave back. */
export const OrderRefund = Type.Object({
  id: Id,
  created_at: Time,
  amount: Amount,
  /** Of that, what was a tip. */
  tip_minor: Type.Optional(Amount),
  reason: Type.String(),
  reason_code: Type.Optional(Type.String()),
  actor_name: Type.Optional(Type.String()),
  /** What left the drawer, and what its rounding kept back. */
  cash_hand_over_minor: Type.Optional(Amount),
  cash_rounding_minor: Type.Optional(Money),
  /** Of the taxes that went back with its lines. */
  taxes_by_code: TaxesByCode,
  lines: Type.Array(
    Type.Object({
      order_item_id: IdOf('order_items'),
      /** Decimal text. */
      quantity: Type.String(),
      /** Without tax and service. */
      amount_minor: Money,
      tax_refunded_minor: Money,
      service_refunded_minor: Money,
    }),
  ),
});
export type OrderRefund = Static<typeof OrderRefund>;

export const OrderRefundList = Type.Object({ refunds: Type.Array(OrderRefund) });
export type OrderRefundList = Static<typeof OrderRefundList>;
