import Type, { type Static } from 'typebox';
import { FulfillmentType, PaidWay, TaxesByCode } from '../bills/bills.ts';
import { OrderStatus } from '../bills/orders.ts';
import { ReceiptRow } from '../bills/serviceLine.ts';
import { Names } from '../catalog/items.ts';
import { MemberStand } from '../customers/points.ts';
import { Amount, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import { Kept } from '../session/otp.ts';
import { TitipanSettings } from '../titipan/titipanSettings.ts';
import { NewReceiptLink } from './receiptLinks.ts';

const Text = Type.Optional(Type.String());

/** The sums of a bill at the prices of the menu, as its guests were told them: with something off, or taxes within. */
export const PromoTotals = Type.Object({
  subtotal_minor: Money,
  promotions: Type.Array(
    Type.Object({ promotion_id: IdOf('promotions'), name_localized: Names, amount_gross_minor: Amount }),
  ),
  /** Of the whole bill. */
  manual_discount_minor: Amount,
  /** Of a discount that the business has a name for. */
  manual_discount_name: Text,
  /** Those that are included are in the other sums already. */
  taxes: Type.Array(Type.Object({ code: Type.String(), included: Type.Boolean(), amount_minor: Money })),
});
export type PromoTotals = Static<typeof PromoTotals>;

/** An offer that took something off some units of a line. */
export const LinePromo = Type.Object({
  name_localized: Names,
  units: Type.Number(),
  /** The units were given away whole. */
  free: Type.Boolean(),
});
export type LinePromo = Static<typeof LinePromo>;

/** A line of a receipt, whether the server or a till writes it. */
export const ApiReceiptLine = Type.Object({
  name: Type.String(),
  name_localized: Type.Optional(Names),
  variant_name_localized: Type.Optional(Names),
  /** Decimal text. */
  quantity: Type.String(),
  /** Of what is sold by weight. */
  weight_unit_label: Text,
  unit_price: Type.Optional(Money),
  line_total: Money,
  /** What it costs less by itself, which isn't off the total yet. */
  line_discount_minor: Type.Optional(Amount),
  promo: Type.Optional(Type.Array(LinePromo)),
  modifiers: Type.Optional(Type.Array(Type.String())),
  /** The same in the languages of the menu. */
  modifier_names: Type.Optional(Type.Array(Names)),
  /** What else stands below it, such as until when it is good. */
  rows: Type.Optional(Type.Array(ReceiptRow)),
  /** The pieces that were sold, by which a guarantee is claimed. */
  serial_nos: Type.Optional(Type.Array(Type.String())),
  /** Of a unit that is rented by the hour. */
  played: Type.Optional(
    Type.Object({
      from: Type.Integer(),
      to: Type.Optional(Type.Integer()),
      minutes: Type.Integer(),
      afterPackage: Type.Optional(Type.Boolean()),
    }),
  ),
  /** Hours that a member has bought ahead, and the last day on which they can be played. */
  prepaid: Type.Optional(Type.Object({ minutes: Type.Integer(), last_day: Text })),
  /** Who served, where the business shows it. */
  people: Type.Optional(Type.Array(Type.String())),
  note: Text,
  allergy: Type.Optional(Type.Boolean()),
  /** A part of the package above it. */
  is_bundle_child: Type.Optional(Type.Boolean()),
});
export type ApiReceiptLine = Static<typeof ApiReceiptLine>;

/** Goods that were left here or ordered, as their customer finds them again. */
export const ReceiptGoods = Type.Object({
  nota_number: Type.String(),
  /** Such as a number plate, and what the outlet asks for there. */
  ref_label: Text,
  ...Type.Pick(TitipanSettings, ['ref_field', 'ref_field_label']).properties,
  item_desc: Text,
  /** Somebody else than the customer. */
  picked_up_by: Text,
});
export type ReceiptGoods = Static<typeof ReceiptGoods>;

/** What was sold and how it was paid, as the server keeps it. */
export const ApiReceipt = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  /** On the kitchen's ticket, where a till had to print it before the bill had its number. */
  kitchen_number: Text,
  status: OrderStatus,
  vertical: Vertical,
  fulfillment_type: Type.Optional(FulfillmentType),
  opened_at: Time,
  closed_at: Nullable(Time),

  tenant_name: Type.String(),
  tenant_npwp: Text,
  outlet_name: Type.String(),
  outlet_address: Text,
  outlet_phone: Text,
  table_code: Text,
  cashier_name: Text,
  order_customer_name: Text,
  /** Who owes it, where that is somebody else. */
  debtor_name: Text,
  goods: Type.Optional(ReceiptGoods),
  delivery_recipient: Text,
  delivery_phone: Text,
  delivery_address: Text,

  /** Nothing in it contains pork or alcohol, or is said not to be halal. */
  halal_safe: Type.Optional(Type.Boolean()),
  lines: Type.Array(ApiReceiptLine),
  subtotal: Money,
  discount_total: Money,
  promo_totals: Type.Optional(PromoTotals),
  /** The label is a tax's code, perhaps with its rate: "PB1 10%". */
  tax_lines: Type.Array(Type.Object({ label: Type.String(), amount: Money })),
  tax_total: Money,
  taxes_by_code: TaxesByCode,
  /** What the outlet calls its entertainment tax, and its number for it. */
  hiburan: Type.Optional(Type.Object({ label: Text, npwpd: Text })),
  service_charge_total: Money,
  delivery_fee_minor: Type.Optional(Amount),
  tip_amount: Amount,
  /** Who gets it, where receipts name who served. */
  tip_for: Text,
  rounding_adjustment: Money,
  grand_total: Amount,
  payments: Type.Array(
    Type.Object({
      ...PaidWay.properties,
      amount: Amount,
      tendered_amount: Type.Optional(Money),
      change_amount: Type.Optional(Money),
      deposit: Type.Boolean(),
    }),
  ),
  /** What has gone back since. */
  refunds: Type.Array(Type.Object({ created_at: Time, amount: Amount })),
  /** What has come since for the debt that it ended with. */
  debt_payments: Type.Optional(Type.Array(Type.Object({ created_at: Time, amount: Amount }))),
  ...MemberStand.properties,
});
export type ApiReceipt = Static<typeof ApiReceipt>;

/** Brings the address of the receipt's page to a guest. */
export const SendReceipt = Type.Object({
  channel: OneOf(['wa', 'email']),
  /** Missing: where the server knows to reach the order's customer. */
  phone: Type.Optional(Type.String({ maxLength: 60 })),
  email: Type.Optional(Type.String({ maxLength: 254 })),
  token: Type.Optional(NewReceiptLink.properties.token),
});
export type SendReceipt = Static<typeof SendReceipt>;

export const SentReceipt = Type.Object({
  /** The number or address that it went to. */
  to: Type.String(),
  ...Kept,
});
export type SentReceipt = Static<typeof SentReceipt>;
