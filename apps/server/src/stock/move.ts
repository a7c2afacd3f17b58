import { STOCK_MOVE_KINDS } from '@meradin/domain/stock/movementKinds';
import { Id, IdOf, LooseId, Nullable, OneOf, Time } from '@meradin/wire/fields';
import Type, { type Static } from 'typebox';

/** What came to a shelf or left it, or was counted there. */
export const Move = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  at: Time,
  turn: Type.Integer({ default: 0 }),
  /**
   * "opening" is what was there when somebody counted it first, "ended" what is left when nobody does any more. An "adjustment"
   * is a count (`counted`), a difference that somebody has noted, a cost that was typed (of the quantity 0), or a count that began
   * another unit (without a `cost_source`).
   */
  kind: OneOf([...STOCK_MOVE_KINDS, 'ended']),
  /** Below zero for what left. */
  quantity: Type.Number(),
  /** The same in pieces, for what is counted in them beside its weight. */
  pieces: Nullable(Type.Number()),
  /** Of a count: the figure, which stands whatever else turns out to have happened before. */
  counted: Nullable(Type.Number()),
  /** The same, where a later count has shown that it was never true. */
  mistyped: Nullable(Type.Number()),
  /** What one cost then, and how that was known. */
  unit_cost_micros: Nullable(Type.Integer()),
  cost_source: Nullable(OneOf(['wac', 'last_purchase', 'catalog', 'all_outlets', 'none'])),
  /** The line, receipt, run or count that it came from. */
  source_id: Nullable(LooseId),
  /** The batch that came, or the one that somebody took. */
  batch_id: Nullable(IdOf('stock_batches')),
  /**
   * Of a count that belongs to the first one: what it finds differently had been there all the time. By how much that
   * is more than people knew of.
   */
  put_right: Nullable(Type.Number()),
  /** Of a sale: how many of the line have drawn this. Of a count that began another unit: what it found, in that one. */
  source_quantity: Nullable(Type.Number()),
  /** Of what was thrown away with a dish that nobody paid for: the line of that dish. */
  wasted_with: Type.Optional(IdOf('order_items')),
  /** When it got here. */
  created_at: Time,
});
export type Move = Static<typeof Move>;

/** When something happened, and which turn it had among what has the same millisecond. */
export interface Moment {
  at: string;
  turn: number;
}

/** A moment in which somebody stood before a shelf. */
export type OnShelf = Pick<Move, 'outlet_id' | 'item_variant_id' | 'at' | 'turn'>;
