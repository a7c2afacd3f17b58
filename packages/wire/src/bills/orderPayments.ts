import Type, { type Static } from 'typebox';
import { MemberStand } from '../customers/points.ts';
import { Amount, IdOf, IdTextOf, OneOf, OrNone, Time } from '../fields.ts';
import { RentalStopInClose } from '../rental/rentalSessions.ts';
import { SplitOff } from './billSplits.ts';
import {
  Authorship,
  BillFigures,
  BillTerms,
  MissingVoucher,
  OtherPromotions,
  PaymentGap,
  Settlement,
  Tender,
} from './bills.ts';
import { BillDiscount } from './reductions.ts';

export const HandBackMethod = OneOf(['cash', 'original']);

/** Pays what is due of an open bill and closes it. */
export const CloseOrder = Type.Object({
  ...Authorship,
  ...BillFigures.properties,
  ...BillTerms.properties,
  ...Settlement,
  /** When more was paid ahead than the bill came to: how the difference goes back. */
  dp_change_method: Type.Optional(HandBackMethod),
  /** What of it the guest was given out of the drawer. Tills that don't say it gave all of it in cash. */
  hand_back_cash_minor: Type.Optional(Amount),
  /** The bill that is paid begins with this payment: its lines come from another one, which stays open. */
  split: Type.Optional(SplitOff),
  /** Played time that ends with this payment. */
  rental_stops: Type.Optional(Type.Array(RentalStopInClose, { maxItems: 100 })),
  device_id: Type.Optional(IdOf('devices')),
  /** What is cooked once it is paid: the till has printed its tickets, since nobody else could be reached. */
  kitchen_printed: Type.Optional(Type.Boolean()),
});
export type CloseOrder = Static<typeof CloseOrder>;

export const ClosedOrder = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  grand_total: Type.Integer(),
  /** "partial_paid": the bill was another one when the payment came than when it was taken, and a rest is still due. */
  status: OneOf(['closed', 'partial_paid']),
  /** The method by which an overpayment went back, or most of it. */
  hand_back_method: Type.Optional(Type.String()),
  voucher_missing: Type.Optional(MissingVoucher),
  /** The guest has paid a code as well: so much has to go back. */
  qris_to_return_minor: Type.Optional(Amount),
  ...PaymentGap,
  /** The server didn't know the bill, since its data was restored: it has the money, but not what was sold. */
  was_lost: Type.Optional(Type.Boolean()),
  promotion: Type.Optional(OtherPromotions),
  ...MemberStand.properties,
});
export type ClosedOrder = Static<typeof ClosedOrder>;

/** The bill as the till that takes a part payment sees it. */
export const BillBreakdown = Type.Object({
  ...Type.Partial(BillFigures).properties,
  promotions: Type.Optional(
    Type.Array(
      Type.Object({
        promotion_id: IdTextOf('promotions'),
        coupon: Type.Optional(Type.Boolean()),
      }),
    ),
  ),
  line_discounts_gross: BillTerms.properties.line_discounts_gross,
  manual_discount_gross: Type.Optional(Amount),
  manual_discount_reason: Type.Optional(Type.String()),
  manual_discount_preset_id: BillDiscount.properties.preset_id,
  manual_discount_rule: BillDiscount.properties.rule,
});
export type BillBreakdown = Static<typeof BillBreakdown>;

/** Money taken for a bill that stays open. */
export const PartialPayment = Type.Object({
  ...Authorship,
  ...Tender.properties,
  amount: Type.Integer({ minimum: 1, maximum: 1e12 }),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
  device_id: Type.Optional(IdOf('devices')),
  bill_total_minor: Type.Optional(Amount),
  bill_breakdown: Type.Optional(BillBreakdown),
  promo: BillTerms.properties.promo,
  promo_discount_amount: Type.Optional(Amount),
  notes: Type.Optional(Type.String({ maxLength: 2000 })),
  device_sent_at_ms: Type.Optional(Type.Number()),
  moment_deposit_total_minor: Type.Optional(Amount),
});
export type PartialPayment = Static<typeof PartialPayment>;

export const TakenPayment = Type.Object({
  payment_id: IdOf('payments'),
  order_id: IdOf('orders'),
  paid_to_date_minor: Amount,
  processed_at: Time,
  /** Another till was paid for all of the bill: so much has to go back. */
  overpaid: Type.Optional(Type.Object({ order_number: Type.String(), amount_minor: Amount })),
});
export type TakenPayment = Static<typeof TakenPayment>;
