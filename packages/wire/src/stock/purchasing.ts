import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LARGEST_AMOUNT, Nullable, OneOf, Time } from '../fields.ts';
import { Day, GoodsGiven, GoodsPayment, PaidBy, QuantityMoved } from './inventory.ts';

export const Supplier = Type.Object({
  id: Id,
  name: Type.String({ minLength: 1, maxLength: 200 }),
  /** Nobody chooses them any more; what was bought there keeps their name. */
  archived_at: Type.Optional(Nullable(Time)),
});
export type Supplier = Static<typeof Supplier>;
export const SupplierList = Type.Object({ suppliers: Type.Array(Supplier) });
export type SupplierList = Static<typeof SupplierList>;
export const NewSupplier = Type.Object({
  client_event_id: EventId,
  name: Supplier.properties.name,
});

export const SupplierChange = Type.Partial(
  Type.Object({ name: Supplier.properties.name, archived: Type.Boolean() }),
);
export type SupplierChange = Static<typeof SupplierChange>;

/** Who sells an item to the business. */
export const ItemSupplier = Type.Object({ item_id: IdOf('items'), supplier_id: IdOf('suppliers') });
export const ItemSupplierQuery = Type.Object({ item_id: IdOf('items') });
export const ItemSupplierList = Type.Object({ item_suppliers: Type.Array(ItemSupplier) });
export const NewItemSupplier = Type.Object({ client_event_id: EventId, ...ItemSupplier.properties });

/** One size on an order. Quantities are in the unit that its stock is kept in. */
export const PurchaseOrderLine = Type.Object({
  id: Id,
  item_variant_id: IdOf('item_variants'),
  item_name: Type.Optional(Type.String()),
  variant_name: Type.Optional(Type.String()),
  sku: Type.Optional(Type.String()),
  /** In which the stock is kept, such as "kg". */
  unit: Type.Optional(Type.String()),
  /** Nobody counts it any more, so it reaches no stock. */
  is_uncounted: Type.Optional(Type.Boolean()),
  quantity_ordered: QuantityMoved,
  quantity_received: QuantityMoved,
  /** How many are in one of the packs that it was ordered in, and what the pack is called. */
  alt_unit_factor: Type.Optional(Type.Integer({ minimum: 2, maximum: 1e6 })),
  alt_unit_label: Type.Optional(Type.String({ maxLength: 60 })),
  /** Prices are for whoever sees costs; all 0 where none was agreed. */
  unit_cost: Type.Optional(Amount),
  unit_cost_micros: Type.Optional(Type.Integer({ minimum: 0 })),
  line_subtotal: Type.Optional(Amount),
});
export type PurchaseOrderLine = Static<typeof PurchaseOrderLine>;

export const PurchaseOrder = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  po_number: Type.String({ minLength: 1, maxLength: 60 }),
  /** "ended" where some of it will never come. */
  status: OneOf(['sent', 'partially_received', 'received', 'ended']),
  supplier_id: IdOf('suppliers'),
  created_at: Time,
  /** When it was asked for, or something came of it last; missing where nobody had noted it yet. */
  updated_at: Type.Optional(Time),
  expected_at: Type.Optional(Day),
  grand_total: Type.Optional(Amount),
  lines: Type.Array(PurchaseOrderLine),
});
export type PurchaseOrder = Static<typeof PurchaseOrder>;

export const PurchaseOrderQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  status: Type.Optional(PurchaseOrder.properties.status),
});
export const PurchaseOrderList = Type.Object({ purchase_orders: Type.Array(PurchaseOrder) });
export type PurchaseOrderList = Static<typeof PurchaseOrderList>;
export const PurchaseOrderAnswer = Type.Object({ purchase_order: PurchaseOrder });
export type PurchaseOrderAnswer = Static<typeof PurchaseOrderAnswer>;

const { item_variant_id, quantity_ordered, alt_unit_factor, alt_unit_label, line_subtotal } =
  PurchaseOrderLine.properties;
export const NewPurchaseOrder = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  supplier_id: IdOf('suppliers'),
  /** Counted by the server where nobody gives one. */
  po_number: Type.Optional(PurchaseOrder.properties.po_number),
  expected_at: PurchaseOrder.properties.expected_at,
  lines: Type.Array(
    Type.Object({ item_variant_id, quantity_ordered, alt_unit_factor, alt_unit_label, line_subtotal }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type NewPurchaseOrder = Static<typeof NewPurchaseOrder>;

/** The rest of an order won't come any more. */
export const EndPurchaseOrder = Type.Object({ client_event_id: EventId });

/** What has come of an order. */
export const PurchaseOrderReceipt = Type.Object({
  client_event_id: EventId,
  /** What people call it; no two need to differ. */
  gr_number: Type.String({ maxLength: 100 }),
  payment: Type.Optional(GoodsPayment),
  paid_by: Type.Optional(PaidBy),
  lines: Type.Array(
    Type.Object({
      purchase_order_item_id: IdOf('purchase_order_lines'),
      /** In the unit of the line: packs where it was ordered in packs. */
      quantity: QuantityMoved,
      /** What all of them cost, where that is another sum than was agreed, or none was. */
      line_total_minor: Type.Optional(Amount),
      /** Only counts where no price was agreed. */
      free: Type.Optional(Type.Literal(true)),
      ...GoodsGiven,
    }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type PurchaseOrderReceipt = Static<typeof PurchaseOrderReceipt>;

/** What a supplier wants for goods that came. */
export const SupplierInvoice = Type.Object({
  id: Id,
  supplier_id: IdOf('suppliers'),
  /** Where it belongs in the books. */
  outlet_id: Type.Optional(IdOf('outlets')),
  invoice_number: Type.String({ minLength: 1, maxLength: 60 }),
  /** "cancelled" where nothing was paid and nothing is owed any more. */
  status: OneOf(['open', 'partial_paid', 'paid', 'cancelled']),
  total_minor: Amount,
  paid_minor: Amount,
  /** How much of it isn't owed after all. */
  cancelled_minor: Type.Optional(Amount),
  due_date: Day,
});
export type SupplierInvoice = Static<typeof SupplierInvoice>;
export const SupplierInvoiceList = Type.Object({ supplier_invoices: Type.Array(SupplierInvoice) });
export type SupplierInvoiceList = Static<typeof SupplierInvoiceList>;

const {
  id: _id,
  status: _status,
  paid_minor: _paid,
  cancelled_minor: _cancelled,
  invoice_number,
  total_minor: _total,
  ...newInvoice
} = SupplierInvoice.properties;
export const NewSupplierInvoice = Type.Object({
  client_event_id: EventId,
  ...newInvoice,
  /** Counted by the server where nobody gives one. */
  invoice_number: Type.Optional(invoice_number),
  total_minor: Type.Integer({ minimum: 1, maximum: LARGEST_AMOUNT }),
  /** Its goods came before this till did, and the first count has found what is left of them. */
  is_from_before: Type.Optional(Type.Boolean()),
});
export type NewSupplierInvoice = Static<typeof NewSupplierInvoice>;

/** What is left of it isn't owed. */
export const CancelSupplierInvoice = Type.Object({ client_event_id: EventId });
