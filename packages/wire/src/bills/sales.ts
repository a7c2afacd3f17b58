import Type, { type Static } from 'typebox';
import { MemberStand } from '../customers/points.ts';
import { IdOf, LooseId, Nullable, OrNone } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import {
  Authorship,
  BillFigures,
  BillLine,
  BillTerms,
  Delivery,
  FulfillmentType,
  KitchenPrinting,
  KitchenPrintOwner,
  MissingVoucher,
  OtherPromotions,
  PaymentGap,
  PlatformOrder,
  Settlement,
} from './bills.ts';
import { CloseOrder } from './orderPayments.ts';

/** A sale that is paid at once, without an open bill before it. */
export const NewSale = Type.Object({
  ...Authorship,
  outlet_id: IdOf('outlets'),
  vertical: Vertical,
  fulfillment_type: Type.Optional(FulfillmentType),
  table_id: Type.Optional(Nullable(IdOf('floor_tables'))),
  guest_count: Type.Optional(Type.Integer({ minimum: 0, maximum: 10_000 })),
  customer_id: Type.Optional(Nullable(OrNone(IdOf('customers')))),
  customer_name: Type.Optional(Type.String({ maxLength: 200 })),
  ...PlatformOrder,
  ...Delivery.properties,
  lines: Type.Array(BillLine, { minItems: 1, maxItems: 1000 }),
  ...BillFigures.properties,
  ...BillTerms.properties,
  ...Settlement,
  ...KitchenPrinting,
  /** Of a customer with an appointment, who may have paid more ahead than the visit came to. */
  ...Type.Pick(CloseOrder, ['dp_change_method', 'hand_back_cash_minor']).properties,
  /** The customer has ordered something ahead in the same go. */
  visit_id: Type.Optional(LooseId),
  /** The device counts its sales, so that none gets lost unnoticed. */
  device_id: Type.Optional(IdOf('devices')),
  device_seq: Type.Optional(Type.Integer({ minimum: 1, maximum: Number.MAX_SAFE_INTEGER })),
});
export type NewSale = Static<typeof NewSale>;

export const SaleAnswer = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  grand_total: Type.Integer(),
  kitchen_print_owner: KitchenPrintOwner,
  /** The customer isn't one of this business, so the sale stands without. */
  customer_link_dropped: Type.Optional(Type.Boolean()),
  ...PaymentGap,
  voucher_missing: Type.Optional(MissingVoucher),
  promotion: Type.Optional(OtherPromotions),
  ...MemberStand.properties,
});
export type SaleAnswer = Static<typeof SaleAnswer>;

/**
 * The 409 for a number that this device has used: the only refusal without an `error`. The till goes on from
 * `last_processed_seq`.
 */
export const SequenceConflict = Type.Object({
  device_id: IdOf('devices'),
  last_processed_seq: Type.Integer(),
});
export type SequenceConflict = Static<typeof SequenceConflict>;
