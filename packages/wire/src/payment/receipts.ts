import Type, { type Static } from 'typebox';
import { FulfillmentType, TaxesByCode } from '../bills/bills.ts';
import { OrderStatus } from '../bills/orders.ts';
import { Names } from '../catalog/items.ts';
import { Amount, Id, Money, Nullable, OneOf, Time } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import { NewReceiptLink } from './receiptLinks.ts';

const Text = Type.Optional(Type.String());

export const ApiReceiptLine = Type.Object({
  name: Type.String(),
  name_localized: Type.Optional(Names),
  variant_name_localized: Type.Optional(Names),
  /** Decimal text. */
  quantity: Type.String(),
  /** Of what is sold by weight. */
  weight_unit_label: Text,
  unit_price: Money,
  line_total: Money,
  modifiers: Type.Array(Type.String()),
  note: Text,
  allergy: Type.Optional(Type.Boolean()),
  /** A part of the package above it. */
  is_bundle_child: Type.Boolean(),
});
export type ApiReceiptLine = Static<typeof ApiReceiptLine>;

/** What was sold and how it was paid, as the server keeps it. */
export const ApiReceipt = Type.Object({
  order_id: Id,
  order_number: Type.String(),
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
  delivery_recipient: Text,
  delivery_phone: Text,
  delivery_address: Text,

  /** Nothing in it contains pork or alcohol, or is said not to be halal. */
  halal_safe: Type.Optional(Type.Boolean()),
  lines: Type.Array(ApiReceiptLine),
  subtotal: Money,
  discount_total: Money,
  /** The label is a tax's code, perhaps with its rate: "PB1 10%". */
  tax_lines: Type.Array(Type.Object({ label: Type.String(), amount: Money })),
  tax_total: Money,
  taxes_by_code: TaxesByCode,
  service_charge_total: Money,
  delivery_fee_minor: Type.Optional(Amount),
  tip_amount: Amount,
  rounding_adjustment: Money,
  grand_total: Amount,
  payments: Type.Array(
    Type.Object({
      method: Type.String(),
      custom_method_name: Text,
      amount: Amount,
      tendered_amount: Type.Optional(Money),
      change_amount: Type.Optional(Money),
      deposit: Type.Boolean(),
    }),
  ),
  /** What has gone back since. */
  refunds: Type.Array(Type.Object({ created_at: Time, amount: Amount })),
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
});
export type SentReceipt = Static<typeof SentReceipt>;
