import { STOCK_MOVE_KINDS } from '@meradin/domain/stock/movementKinds';
import { Id, IdOf, LooseId, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { InventoryLevel } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { OPENING_ROWS } from './openingRows.ts';

const { quantity, variant_min_stock, last_movement_at } = InventoryLevel.properties;

/** When something happened, and which turn it had among what has the same millisecond. */
export interface Moment {
  at: string;
  turn: number;
}
const turn = Type.Integer({ default: 0 });

let turns = 0;
/** They begin anew with the server, which takes longer than a millisecond to start. */
export const nextTurn = (): number => ++turns;

const LONGEST_AGO_MS = 30 * 86_400_000;
/** When somebody was at the shelf whose device tells of it now: its clock may be years off, but it knows how long ago. */
export const momentAgo = (now: string, ago_ms: number): Moment => ({
  at: new Date(Date.parse(now) - Math.min(ago_ms, LONGEST_AGO_MS)).toISOString(),
  turn: nextTurn(),
});

/**
 * Everything that came to a shelf or left it, at the time when it did, whenever it got here. Also of what nobody
 * counts: reports want to know what was used.
 */
export const stockMoves = table(
  'stock_moves',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    item_variant_id: IdOf('item_variants'),
    at: Time,
    turn,
    /** "opening" is what was there when somebody counted it first, "ended" what is left when nobody does any more. */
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
  }),
  {
    indexes: [
      ['outlet_id', 'item_variant_id', 'at'],
      ['source_id'],
      // For what was last paid.
      ['item_variant_id', 'kind', 'at'],
    ],
  },
);
export type StockMove = RowOf<typeof stockMoves>;

/**
 * What is on the shelf: the sum of the moves. What lies on open bills has left it already. A size without a row is
 * one of which nobody has said how many there are, and of which none has come.
 */
export const stockLevels = table(
  'stock_levels',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    item_variant_id: IdOf('item_variants'),
    quantity,
    /** Of what is counted in pieces beside its weight. Half a melon is one half. */
    pieces: Nullable(Type.Number()),
    variant_min_stock: Nullable(variant_min_stock),
    last_movement_at,
    /** The time of the last count. */
    counted_at: Nullable(Time),
    counted_turn: Nullable(turn),
    /** Nobody has counted yet: what is known is what has come, and what has left since. */
    awaits_count: Nullable(Type.Boolean()),
    /** What one costs on average, where something was paid for them. */
    avg_micros: Nullable(Type.Integer()),
    /** What the books hold for them, in rupiah. */
    worth: Nullable(Type.Number()),
    updated_at: Time,
  }),
  {
    gone: ['unknown_counted', 'unknown_received'],
    unique: [['outlet_id', 'item_variant_id']],
    indexes: [['outlet_id', 'updated_at']],
    steps: OPENING_ROWS,
  },
);
export type LevelRow = RowOf<typeof stockLevels>;

/** One size at one outlet. */
export interface Shelf {
  outlet_id: string;
  item_variant_id: string;
}

export type OnShelf = Shelf & Moment;

/** Of `stock_moves`: what happened after a moment, or before it. */
export const LATER = '(at, turn) > (:at, :turn)';
export const EARLIER = '(at, turn) < (:at, :turn)';

export const movesOf = (
  db: Db,
  { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf,
  which: string,
  until?: Record<'until' | 'until_turn', string | number>,
): StockMove[] =>
  db.where(stockMoves, `outlet_id = :outlet AND item_variant_id = :size AND ${which}`, {
    outlet,
    size,
    at,
    turn,
    ...until,
  });

export function sumOf(
  db: Db,
  { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf,
  which: string,
  until?: Record<'until' | 'until_turn', string | number>,
): { quantity: number; pieces: number | null } {
  const [total] = db.select<{ quantity: number; pieces: number | null }>(
    `SELECT TOTAL(quantity) AS quantity, SUM(pieces) AS pieces FROM stock_moves
     WHERE outlet_id = :outlet AND item_variant_id = :size AND ${which}`,
    { outlet, size, at, turn, ...until },
  );
  return total!;
}

/** Whether somebody has counted since. */
export const isRecounted = ({ counted_at, counted_turn }: LevelRow, { at, turn }: Moment): boolean =>
  counted_at !== null && (counted_at > at || (counted_at === at && (counted_turn ?? 0) > turn));

export const levelOf = (db: Db, { outlet_id, item_variant_id }: Shelf): LevelRow | undefined =>
  db.first(stockLevels, { outlet_id, item_variant_id });
