import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';
import { PaidBy, Quantity, QuantityMoved } from './inventory.ts';

/** Goods of one size that came. Quantities are in the unit that the stock is kept in. */
export const DeliveryLine = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  variant_name: Type.Optional(Type.String()),
  unit: Type.String(),
  quantity: Quantity,
  /** How many of them went back to the supplier. */
  returned: Quantity,
  /** Of one, for whoever sees costs; null where nobody has said it. */
  unit_cost_micros: Type.Optional(Nullable(Type.Integer({ minimum: 0 }))),
  /** Each piece has a number: none comes or goes without it. */
  has_serials: Type.Optional(Type.Boolean()),
  /** It is counted in another unit by now, so its figures say nothing any more. */
  is_fixed: Type.Optional(Type.Boolean()),
});
export type DeliveryLine = Static<typeof DeliveryLine>;

export const Delivery = Type.Object({
  id: Id,
  received_at: Time,
  received_by: Type.String(),
  supplier_name: Type.Optional(Type.String()),
  /** Another outlet has sent it, and so has `received_by`. Nothing of it can be changed here. */
  from_outlet: Type.Optional(Type.String()),
  /** Of the order that it belongs to. */
  po_number: Type.Optional(Type.String()),
  note: Type.Optional(Type.String()),
  lines: Type.Array(DeliveryLine),
  /** Whose money it was, where whoever received it has said so instead of paying. */
  paid_by: Type.Optional(PaidBy),
  /** The supplier's bill for it, as long as some of it is owed. */
  bill: Type.Optional(Type.Object({ invoice_number: Type.String(), left_minor: Amount })),
  /** What was paid of that bill. */
  paid_minor: Type.Optional(Amount),
  /** What this supplier is owed for all that they have brought. */
  owed_minor: Type.Optional(Amount),
  /** What the drawer gave for it. */
  cash: Type.Optional(Type.Object({ amount_minor: Amount })),
  /** The drawer gave as much as was typed for it. For whoever sees no costs, who may have mistyped both. */
  has_cash: Type.Optional(Type.Boolean()),
});
export type Delivery = Static<typeof Delivery>;

export const DeliveryQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** The `received_at` of the last one that is known: only what came earlier. */
  before: Type.Optional(Time),
});
/** The latest first. */
export const DeliveryList = Type.Object({ deliveries: Type.Array(Delivery), has_more: Type.Boolean() });
export type DeliveryList = Static<typeof DeliveryList>;
export const DeliveryAnswer = Type.Object({
  delivery: Delivery,
  /** Customers for whom some of it was kept, though it isn't there: "A-0007 Budi". */
  wait_again: Type.Optional(Type.Array(Type.String())),
});
export type DeliveryAnswer = Static<typeof DeliveryAnswer>;

/** What came in truth, and what it cost. */
export const DeliveryCorrection = Type.Object({
  client_event_id: EventId,
  lines: Type.Array(
    Type.Object({
      id: Id,
      quantity: Type.Optional(QuantityMoved),
      unit_cost_micros: Type.Optional(Type.Integer({ minimum: 0, maximum: Number.MAX_SAFE_INTEGER })),
    }),
    { minItems: 1, maxItems: 500 },
  ),
  /** What was taken out of the drawer for it was mistyped as well; or it was right, and the goods cost as much as that. */
  corrects_cash: Type.Optional(Type.Boolean()),
  /** It was the money of somebody else than was said. */
  paid_by: Type.Optional(PaidBy),
});
export type DeliveryCorrection = Static<typeof DeliveryCorrection>;

/** Goods that go back to the supplier. */
export const DeliveryReturn = Type.Object({
  client_event_id: EventId,
  /** Less is owed, the supplier gives the money back, or neither: they bring others. */
  settles: OneOf(['bill', 'drawer', 'nothing']),
  /** What becomes of the part that is worth more than this supplier is owed. */
  rest: Type.Optional(OneOf(['drawer', 'nothing'])),
  lines: Type.Array(
    Type.Object({
      id: Id,
      quantity: QuantityMoved,
      /** One for each piece that has one. */
      serials: Type.Optional(Type.Array(Type.String({ maxLength: 100 }), { maxItems: 1_000 })),
    }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type DeliveryReturn = Static<typeof DeliveryReturn>;
