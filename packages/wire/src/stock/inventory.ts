import Type, { type Static } from 'typebox';
import { Pieces } from '../catalog/dualUnit.ts';
import { Amount, EventId, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';

/** Quantities are decimal texts in the unit that the item is kept in. */
export const Quantity = Type.String({ pattern: '^-?\\d+(\\.\\d{1,20})?$' });
/** Of what came, was ordered or goes: never below zero. */
export const QuantityMoved = Type.String({ pattern: '^\\d{1,12}(\\.\\d{1,6})?$' });
/** A day as the outlet counts them, such as "2026-03-31". */
export const Day = Type.String({ format: 'date' });

/** Of goods that are kept by weight and counted in pieces, too. All others have none of these. */
const countedInPieces = {
  /** The word for one of them, such as "ekor". */
  piece_unit_label: Type.Optional(Type.String()),
  /** Whole ones, with those on open bills. */
  pieces: Type.Optional(Quantity),
  /** What one weighs in the unit of the quantity: by what is there, and as somebody has set it. */
  avg_qty_per_piece: Type.Optional(Quantity),
  nominal_qty_per_piece: Type.Optional(Quantity),
  /** Few are left at this number. `reorder_threshold` is what so many weigh. */
  reorder_threshold_pieces: Type.Optional(Type.Integer()),
};

/** The stock of one size of an item at one outlet. */
export const InventoryLevel = Type.Object({
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  variant_name: Type.Optional(Type.String()),
  sku: Type.String(),
  /** What is on the shelf, and what lies on open bills. */
  quantity: Quantity,
  /** The unit of ingredients and of what is counted in pieces, too, such as "gram". */
  base_unit_label: Type.Optional(Type.String()),
  /** For whoever sees costs. */
  stock_value_minor: Type.Optional(Money),
  /** At this quantity the item counts as low. */
  reorder_threshold: Nullable(Type.Number()),
  /** The size's own, where it has one. */
  variant_min_stock: Type.Optional(Type.Number()),
  /** Nobody has said how many there are, so its quantity means nothing. */
  never_counted: Type.Boolean(),
  /** Nobody has counted what lay there before the first delivery came: the quantity is that, less what has left. */
  awaits_count: Type.Optional(Type.Boolean()),
  last_movement_at: Nullable(Time),
  /** What lies on open bills, and what is kept for customers. Without the former, the quantity is what somebody finds who counts. */
  held_in_open_bills: Nullable(Type.Object({ qty: Quantity, pieces: Type.Optional(Quantity) })),
  /** The part of it that waits to be fetched with things that customers have left here, and with how many orders. */
  held_in_open_titipan: Type.Optional(Type.Object({ qty: Quantity, titipan_count: Type.Integer() })),
  /** The part of it that has come for customers who ordered it. */
  reserved_for_preorders: Type.Optional(Type.Object({ qty: Quantity })),
  /** All that customers have ordered and not fetched, also what hasn't come yet. */
  preorder_demand: Type.Optional(Type.Object({ qty: Quantity })),
  /** On the shelf, and wanted for parcels of online orders. The counter may still sell it. */
  held_for_marketplace: Type.Optional(Type.Object({ qty: Quantity })),
  ...countedInPieces,
  /** It is made here by a recipe before anybody orders it, so mostly nobody buys it. */
  is_made_here: Type.Optional(Type.Literal(true)),
  /** Nobody counts it: it is what its ingredients allow, and that may be unlimited. */
  is_derived: Type.Optional(Type.Boolean()),
  limited_by_unstocked: Type.Optional(Type.Boolean()),
  /** The ingredient that runs out first. */
  limited_by_item_id: Type.Optional(IdOf('items')),
});
export type InventoryLevel = Static<typeof InventoryLevel>;

export const InventoryLevelQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** Reservations stand apart from the quantity. */
  reserved: Type.Optional(OneOf(['split'])),
  /** Leaves out what this bill holds. */
  exclude_order: Type.Optional(IdOf('orders')),
  /** Only this item. */
  item_id: Type.Optional(IdOf('items')),
  /** The `cursor` of an earlier answer. */
  changed_since: Type.Optional(Type.String()),
});
export type InventoryLevelQuery = Static<typeof InventoryLevelQuery>;

/** Of what is counted. */
export const InventoryLevelList = Type.Object({
  levels: Type.Array(InventoryLevel),
  /** Only what has changed since the cursor that was asked with; otherwise everything. */
  is_partial: Type.Boolean(),
  /** Sizes that are counted no longer. */
  gone: Type.Array(IdOf('item_variants')),
  cursor: Type.String(),
  /** Ids of the latest writes that the levels show: a till may still wait for the answer to its own. */
  taken_writes: Type.Optional(Type.Array(Type.String())),
});
export type InventoryLevelList = Static<typeof InventoryLevelList>;

/** A batch that expires soon, or has. */
export const ExpiryRow = Type.Object({
  id: Id,
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  sku: Type.String(),
  batch_code: Type.String(),
  /** The last good day, such as "2026-03-31". */
  expiry_date: Type.String(),
  available_qty: Quantity,
  value_minor: Type.Optional(Amount),
  /** Below zero once it is past. */
  days_to_expiry: Type.Integer(),
  expired: Type.Boolean(),
});
export type ExpiryRow = Static<typeof ExpiryRow>;

export const ExpiryQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** 30 when missing. */
  within_days: Type.Optional(Type.Integer({ minimum: 0, maximum: 3650 })),
});
export const ExpiryReport = Type.Object({ rows: Type.Array(ExpiryRow) });
export type ExpiryReport = Static<typeof ExpiryReport>;

/** One change of the stock of a size: by so many, or to so many when somebody has counted them. */
export const InventoryMovement = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  movement_type: OneOf(['count_correction', 'adjustment_in', 'adjustment_out', 'waste']),
  quantity: Type.Optional(Quantity),
  count_to: Type.Optional(Quantity),
  /**
   * Of what is counted in pieces, too: how many there are, and how many were thrown away. What they weigh is estimated
   * where nobody has said so.
   */
  count_to_pieces: Type.Optional(Pieces),
  pieces: Type.Optional(Pieces),
  /** Only the pieces were wrong. */
  keep_weight: Type.Optional(Type.Boolean()),
  /** The count covers what is there, not what customers have brought. */
  count_basis: Type.Optional(OneOf(['shelf'])),
  /** Why there are fewer. */
  reason: Type.Optional(Type.String({ maxLength: 100 })),
  note: Type.Optional(Type.String({ maxLength: 500 })),
  /** How long ago somebody was at the shelf; now where nobody says. */
  ago_ms: Type.Optional(Type.Integer({ minimum: 0 })),
});
export type InventoryMovement = Static<typeof InventoryMovement>;

/** A till whose latest sales may not have arrived yet. */
export const UnsyncedTill = Type.Object({
  device_id: IdOf('devices'),
  /** Whose shift it is, where that is known. */
  name: Type.String(),
  /** How many sales waited in its queue when it was heard last. */
  unsent: Type.Integer(),
  /** When it was heard last; null while it can be reached. */
  silent_since: Nullable(Time),
});
export type UnsyncedTill = Static<typeof UnsyncedTill>;

/** By how many a count differs from what was expected. */
export const CountAnswer = Type.Object({
  delta: Quantity,
  /** Of a count. */
  unsynced_tills: Type.Optional(Type.Array(UnsyncedTill)),
  /** Somebody has counted since, and that stands. */
  is_recounted: Type.Optional(Type.Boolean()),
  /** Of what was thrown away, by which a slip is undone. */
  waste_id: Type.Optional(IdOf('stock_movements')),
});
export type CountAnswer = Static<typeof CountAnswer>;

/** It is still there, or was another number. */
export const UndoWaste = Type.Object({ client_event_id: EventId });

/**
 * What is left of earlier goods whose pieces were gone by the books, though some weight was there. It counts only as long
 * as the shelf is as it was seen.
 */
export const OldPieces = Type.Object({ seen_quantity: Quantity, old_pieces: Pieces });
export type OldPieces = Static<typeof OldPieces>;

/** What tells goods apart that are kept in batches or by their numbers. They can't come without. */
export const GoodsGiven = {
  /** Of what is counted in them beside its weight; without them as many as weigh that much. */
  pieces: Type.Optional(Pieces),
  settle: Type.Optional(OldPieces),
  batch_code: Type.Optional(Type.String({ maxLength: 60 })),
  /** The last good day. */
  expiry_date: Type.Optional(Day),
  /** One for each piece. */
  serials: Type.Optional(Type.Array(Type.String({ maxLength: 100 }), { maxItems: 1_000 })),
};

export const StockBatch = Type.Object({
  id: Id,
  batch_code: Type.String(),
  expiry_date: Nullable(Day),
  quantity_remaining: Quantity,
  received_at: Time,
});
export const StockBatchQuery = Type.Object({ outlet_id: IdOf('outlets'), variant_id: IdOf('item_variants') });
export const StockBatchList = Type.Object({ batches: Type.Array(StockBatch) });

/** Throws away what is left of a batch, or some of it. */
export const BatchWriteOff = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  quantity: QuantityMoved,
  /** Without it, what expires first. */
  batch_id: Type.Optional(IdOf('stock_batches')),
  note: Type.Optional(Type.String({ maxLength: 500 })),
});
export type BatchWriteOff = Static<typeof BatchWriteOff>;
/** By which a slip is undone. */
export const BatchWrittenOff = Type.Object({ waste_id: IdOf('stock_movements') });
export type BatchWrittenOff = Static<typeof BatchWrittenOff>;

/** How goods are paid: at once with cash from the drawer, or later, for which the supplier's bill is kept. */
export const GoodsPayment = Type.Object({
  from: OneOf(['drawer', 'bank', 'later']),
  /** As it stands on the bill, which may have a delivery fee or a discount. */
  total_minor: Type.Integer({ minimum: 1, maximum: Number.MAX_SAFE_INTEGER }),
  /** By when it is to be paid; today where nobody says. */
  due_date: Type.Optional(Day),
  /** What stands beside the cash among the movements of the drawer. */
  reason: Type.Optional(Type.String({ maxLength: 200 })),
});
export type GoodsPayment = Static<typeof GoodsPayment>;

/** The outlet whose money has paid for goods that came to another one; "other" is money that no outlet writes down. */
export const PaidBy = Type.Union([OneOf(['other']), IdOf('outlets', { anywhere: true })]);

/** Goods that came without an order. */
export const GoodsReceipt = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  supplier_id: Type.Optional(IdOf('suppliers')),
  /** They were ordered after all: what this order still owes of them has come. */
  purchase_order_id: Type.Optional(IdOf('purchase_orders')),
  note: Type.Optional(Type.String({ maxLength: 500 })),
  payment: Type.Optional(GoodsPayment),
  paid_by: Type.Optional(PaidBy),
  lines: Type.Array(
    Type.Object({
      item_variant_id: IdOf('item_variants'),
      /** In packs where `alt_unit_factor` says how many are in one. */
      quantity: Type.Number({ exclusiveMinimum: 0, maximum: 1e9 }),
      alt_unit_factor: Type.Optional(Type.Integer({ minimum: 2, maximum: 1e6 })),
      /** Of one, or of one pack. Goods without it have no known cost; with 0 they were free. */
      unit_cost_minor: Type.Optional(Amount),
      /** Of all of them, where the invoice has no price for one. */
      line_total_minor: Type.Optional(Amount),
      ...GoodsGiven,
    }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type GoodsReceipt = Static<typeof GoodsReceipt>;

/** Goods that go from one outlet to another. */
export const StockTransfer = Type.Object({
  client_event_id: EventId,
  source_outlet_id: IdOf('outlets'),
  destination_outlet_id: IdOf('outlets', { anywhere: true }),
  note: Type.Optional(Type.String({ maxLength: 500 })),
  lines: Type.Array(
    Type.Object({
      item_variant_id: IdOf('item_variants'),
      quantity: QuantityMoved,
      pieces: GoodsGiven.pieces,
      /** Of the pieces that have one. */
      serials: GoodsGiven.serials,
    }),
    { minItems: 1, maxItems: 500 },
  ),
});
export type StockTransfer = Static<typeof StockTransfer>;
