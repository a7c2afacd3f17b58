import { STOCK_MOVEMENT_KINDS } from '@meradin/domain/stock/movementKinds';
import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { Id, IdOf, Money, OneOf, Time } from '../fields.ts';
import { Day, Quantity } from '../stock/inventory.ts';

export const StockMovementQuery = Type.Object({
  from: Day,
  to: Day,
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});

/** Below zero for what left. Moves are worth what their goods cost then. */
export const StockFigure = Type.Object({ qty: Quantity, value_minor: Money });
export type StockFigure = Static<typeof StockFigure>;

export const StockMovementRow = Type.Object({
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  item_name: Names,
  variant_name: Type.Optional(Names),
  unit: Type.String(),
  /** Only the kinds that occurred, and both ends. Of what nobody has counted, it may be unknown how many are left. */
  moves: Type.Partial(Type.Record(OneOf(STOCK_MOVEMENT_KINDS), StockFigure)),
  /** Of what was thrown away, as far as somebody has said why. */
  reasons: Type.Array(Type.Object({ reason: Type.String(), qty: Quantity })),
  /** Nobody knows what some of it cost. It is worth nothing here. */
  is_uncosted: Type.Boolean(),
});
export type StockMovementRow = Static<typeof StockMovementRow>;

export const StockMovementReport = Type.Object({
  from: Day,
  to: Day,
  rows: Type.Array(StockMovementRow),
  totals: Type.Record(OneOf(STOCK_MOVEMENT_KINDS), StockFigure),
  uncosted_count: Type.Integer({ minimum: 0 }),
});
export type StockMovementReport = Static<typeof StockMovementReport>;

export const StockLossQuery = Type.Object({
  ...StockMovementQuery.properties,
  item_variant_id: IdOf('item_variants'),
});

/** Some goods that were thrown away, or that a count has missed; above zero where it has found more. */
export const StockLoss = Type.Object({
  id: Id,
  at: Time,
  outlet_id: IdOf('outlets'),
  kind: OneOf(['waste', 'adjustment']),
  qty: Quantity,
  /** It went into a dish that was cancelled after it had been begun. */
  of_dish: Type.Optional(Type.Boolean()),
  /** As it was chosen, and what somebody has added. */
  reason: Type.Optional(Type.String()),
  note: Type.Optional(Type.String()),
  /** Whoever did it or counted them, and who agreed; missing where nobody wrote that down. */
  by: Type.Optional(Type.String()),
  approved_by: Type.Optional(Type.String()),
});
export type StockLoss = Static<typeof StockLoss>;

/** All that makes up what a row says is missing, the latest first. */
export const StockLosses = Type.Object({ losses: Type.Array(StockLoss) });
export type StockLosses = Static<typeof StockLosses>;
