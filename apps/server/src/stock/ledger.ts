import type { BothFigures } from '@meradin/domain/stock/dualUnit';
import { STOCK_MOVE_KINDS } from '@meradin/domain/stock/movementKinds';
import { Id, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { InventoryLevel } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { type BatchPart, changeBatch, fitBatches, returnToBatches, takeFromBatches } from './batches.ts';
import { costState, valueAfter, valuedAt, valueInflow, valueOutflow } from './costState.ts';
import { OPENING_ROWS } from './openingRows.ts';
import { piecesIn } from './pieces.ts';
import { costNow } from './unitCosts.ts';
import { worthAfter } from './worth.ts';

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

/** Of `stock_moves`: what happened after a moment. */
const LATER = '(at >= :at AND (at > :at OR turn > :turn))';

/**
 * Everything that came to a shelf or left it, at the time when it did, whenever it got here. Also of what nobody
 * counts: reports want to know what was used.
 */
export const stockMoves = table(
  'stock_moves',
  Type.Object({
    id: Id,
    outlet_id: Id,
    item_variant_id: Id,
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
    /** What one cost then, and how that was known. */
    unit_cost_micros: Nullable(Type.Integer()),
    cost_source: Nullable(OneOf(['wac', 'last_purchase', 'catalog', 'all_outlets', 'none'])),
    /** The line, receipt, run or count that it came from. */
    source_id: Nullable(Id),
    /** The batch that came, or the one that somebody took. */
    batch_id: Nullable(Id),
    /** Of a sale: how many of the line have drawn this. Of a count that began another unit: what it found, in that one. */
    source_quantity: Nullable(Type.Number()),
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
 * one of which nobody has said how many there are.
 */
export const stockLevels = table(
  'stock_levels',
  Type.Object({
    id: Id,
    outlet_id: Id,
    item_variant_id: Id,
    quantity,
    /** Of what is counted in pieces beside its weight. Half a melon is one half. */
    pieces: Nullable(Type.Number()),
    variant_min_stock: Nullable(variant_min_stock),
    last_movement_at,
    /** The time of the last count. */
    counted_at: Nullable(Time),
    counted_turn: Nullable(turn),
    ...costState,
    updated_at: Time,
  }),
  {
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

export type NewMove = Shelf &
  Pick<StockMove, 'at' | 'kind' | 'quantity'> &
  Partial<
    Pick<StockMove, 'turn' | 'pieces' | 'unit_cost_micros' | 'cost_source' | 'source_id' | 'source_quantity'>
  > & {
    /** The one that comes; or leaves, instead of what expires first. */
    batch_id?: string | undefined;
  };

/**
 * Books what came or left, and answers from which batches it was taken, or to which it went back. What happened before a
 * count changes nothing about it: whoever counted has seen it.
 */
export function bookMove(db: Db, move: NewMove): BatchPart[] {
  const quantity = rounded(move.quantity);
  if (quantity === 0) return [];
  const arrives = quantity > 0 && move.kind !== 'sold';
  const level = levelOf(db, move) ?? (arrives && isCounted(db, move) ? beginShelf(db, move) : undefined);
  const { at, turn = nextTurn() } = move;
  const pieces = piecesIn(db, { ...move, quantity }, level);
  const before = costNow(db, move, level);
  const booked = db.insert(stockMoves, { ...before, ...move, turn, quantity, pieces });
  const micros = quantity * (booked.unit_cost_micros ?? 0);
  if (level && isRecounted(level, { at, turn })) {
    const corrected = correctNextCount(db, { ...move, turn }, { quantity, pieces });
    // What had cost nothing when it was sold, as nobody knew, was there all the same, and is missed now.
    const cause = quantity > 0 && booked.unit_cost_micros === null ? 'found' : 'sold';
    // Tills that ask what has changed hear of it, too.
    db.update(stockLevels, level.id, {
      // What a first count found was all there was.
      ...(corrected !== null && {
        worth: worthAfter(db, level, { at, micros: micros + corrected, cause }),
      }),
    });
  } else if (level) {
    const cost = valueAfter(quantity > 0 ? valuedAt(level, before.unit_cost_micros) : level, move);
    const left = { quantity: Number(level.quantity) + quantity, pieces: plus(level.pieces, pieces) };
    setLevel(db, level, left, at, { ...cost, micros });
    if (quantity < 0) return takeFromBatches(db, move, -quantity);
    if (move.kind === 'sold') return returnToBatches(db, move, quantity);
  } else {
    // Perhaps it had left before its shelf ended.
    correctNextCount(db, { ...move, turn }, { quantity, pieces });
  }
  return [];
}

/** Whether anybody wants to know how many there are. */
const isCounted = (db: Db, { item_variant_id: size }: Shelf): boolean =>
  db.select(
    `SELECT size.id FROM item_variants size JOIN items item ON item.id = size.item_id
     WHERE size.id = :size AND item.is_inventory_tracked AND item.archived_at IS NULL AND size.archived_at IS NULL`,
    { size },
  ).length > 0;

/** What left before anybody knew of the shelf was never among the stock, so all that arrives first is there. */
function beginShelf(db: Db, { outlet_id, item_variant_id, at }: NewMove): LevelRow {
  bookCount(db, { outlet_id, item_variant_id, at, counted: 0 });
  return levelOf(db, { outlet_id, item_variant_id })!;
}

/**
 * Fixes how many there were at that moment; answers the difference to what was expected then. Where nobody has counted
 * the pieces of what is weighed, one weighs as much as before.
 */
export function bookCount(
  db: Db,
  {
    isOtherUnit = false,
    ...count
  }: Shelf & {
    at: string;
    turn?: number;
    counted: number;
    pieces?: number;
    source_id?: string;
    /** The goods are the same, and worth as much; only their figure is another one. */
    isOtherUnit?: boolean;
  },
): number {
  const { counted, at, turn = nextTurn() } = count;
  const level = levelOf(db, count);
  const since = sumOf(db, { ...count, turn }, LATER);
  const expected = level ? bothAt(level, since) : sumOf(db, { ...count, turn }, `NOT ${LATER}`);
  const missing = rounded(expected.quantity - counted);
  const sold = level && missing > 0 && !isOtherUnit ? soldFirst(db, level, missing) : NONE_SOLD;
  const quantity = rounded(sold.quantity - missing);
  const countedPieces = piecesIn(db, { ...count, quantity: counted }, expected);
  const pieces = countedPieces === null ? null : rounded(countedPieces - expected.pieces);
  const kind = level ? 'adjustment' : 'opening';
  const isLatest = !level || !isRecounted(level, { at, turn });
  const corrected = isLatest ? 0 : correctNextCount(db, { ...count, turn }, { quantity, pieces });
  const unit = isOtherUnit ? { unit_cost_micros: null } : costNow(db, count, level);
  const found = isOtherUnit && { source_quantity: counted };
  db.insert(stockMoves, { ...unit, ...count, ...found, turn, kind, quantity, pieces });
  const micros = quantity * (unit.unit_cost_micros ?? 0) - sold.micros;
  const left = {
    quantity: counted + since.quantity,
    pieces: countedPieces === null ? null : rounded(countedPieces + since.pieces),
  };
  if (!level) {
    const { outlet_id, item_variant_id } = count;
    const begun = db.insert(stockLevels, {
      outlet_id,
      item_variant_id,
      quantity: quantityText(left.quantity),
      pieces: left.pieces,
      last_movement_at: at,
      counted_at: at,
      counted_turn: turn,
      ...(left.quantity > 0 && valueInflow({ quantity: '0' }, { kind, quantity: left.quantity })),
    });
    db.update(stockLevels, begun.id, { worth: worthAfter(db, begun, { at, micros: 0, cause: 'found' }) });
    return counted;
  }
  if (isLatest) {
    const cost = quantity > 0 ? valueInflow(level, { kind, quantity }) : valueOutflow(level, quantity);
    const counting = { ...cost, counted_at: at, counted_turn: turn };
    setLevel(db, level, left, at, { ...counting, ...(!isOtherUnit && { micros }) });
    fitBatches(db, count, left.quantity);
  } else if (corrected) {
    const worth = worthAfter(db, level, { at, micros: micros + corrected, cause: 'sold' });
    db.update(stockLevels, level.id, { worth });
  }
  return quantity;
}

const NONE_SOLD = { quantity: 0, micros: 0 };

/**
 * A shelf that began with a delivery, and that nobody has counted since: what is missing there was sold before somebody
 * wrote that delivery down. It was taken from it after all.
 */
function soldFirst(db: Db, level: LevelRow, missing: number): typeof NONE_SOLD {
  const { outlet_id, item_variant_id, counted_at, counted_turn } = level;
  const began = db.first(stockMoves, { outlet_id, item_variant_id, kind: 'opening', source_id: null });
  const isLast = began?.at === counted_at && began?.turn === counted_turn;
  if (!began || !isLast || began.counted !== 0 || began.quantity <= 0) return NONE_SOLD;
  const quantity = Math.min(missing, began.quantity);
  db.update(stockMoves, began.id, { counted: -quantity, quantity: rounded(began.quantity - quantity) });
  return { quantity, micros: quantity * (began.unit_cost_micros ?? 0) };
}

/** Counted in another unit from now on. The goods are the same, and all of them together have cost as much. */
export function changeStockUnit(db: Db, level: LevelRow, counted: number, at: string): LevelRow {
  const { outlet_id, item_variant_id, pieces, quantity } = level;
  const { unit_cost_micros } = costNow(db, level, level);
  const count = { outlet_id, item_variant_id, at, counted, ...(pieces !== null && { pieces }) };
  bookCount(db, { ...count, isOtherUnit: true });
  const cost = counted > 0 ? Math.round((Number(quantity) * (unit_cost_micros ?? 0)) / counted) : 0;
  const changed = db.update(stockLevels, level.id, {
    avg_micros: cost > 0 ? cost : null,
    unknown_counted: cost > 0 ? null : quantityText(counted),
    unknown_received: null,
  });
  const worth = worthAfter(db, changed, { at, micros: 0, cause: 'found' });
  return db.update(stockLevels, level.id, { worth });
}

/** Of what is kept by weight alone from now on. */
export function forgetPieces(db: Db, item_variant_id: readonly string[]): void {
  for (const { id } of db.list(stockLevels, { item_variant_id }))
    db.update(stockLevels, id, { pieces: null });
}

/** Another number had come or left than was known. Whoever has counted since has seen how many there really were. */
export function changeQuantity(db: Db, move: StockMove, quantity: number, said?: number | null): void {
  const by = rounded(quantity - move.quantity);
  if (by === 0) return;
  const level = levelOf(db, move);
  const { item_variant_id } = move;
  const pieces = piecesIn(db, { item_variant_id, quantity: by, ...(said && { pieces: said }) }, level);
  db.update(stockMoves, move.id, { quantity: rounded(quantity), pieces: plus(move.pieces, pieces) });
  if (!level || isRecounted(level, move)) {
    correctNextCount(db, move, { quantity: by, pieces });
    // Tills that ask what has changed hear of it, too.
    if (level) db.update(stockLevels, level.id, {});
    return;
  }
  const left = Number(level.quantity) + by;
  db.update(stockLevels, level.id, { quantity: quantityText(left), pieces: plus(level.pieces, pieces) });
  if (move.kind === 'sold') takeFromBatches(db, move, -by);
  else changeBatch(db, move, by);
  fitBatches(db, move, left);
}

/** What should have been there at an earlier moment. */
export const expectedAt = (db: Db, level: LevelRow, { at, turn }: Moment): BothFigures =>
  bothAt(level, sumOf(db, { ...level, at, turn }, LATER));

/** Whether somebody has counted since. */
export const isRecounted = ({ counted_at, counted_turn }: LevelRow, { at, turn }: Moment): boolean =>
  counted_at !== null && (counted_at > at || (counted_at === at && (counted_turn ?? 0) > turn));

const bothAt = (level: LevelRow, since: BothFigures): BothFigures => ({
  quantity: rounded(Number(level.quantity) - since.quantity),
  pieces: rounded((level.pieces ?? 0) - since.pieces),
});

/** Of what is kept in one unit, nobody counts the pieces. */
const plus = (pieces: number | null, more: number | null): number | null =>
  pieces === null && more === null ? null : rounded((pieces ?? 0) + (more ?? 0));

export const levelOf = (db: Db, { outlet_id, item_variant_id }: Shelf): LevelRow | undefined =>
  db.first(stockLevels, { outlet_id, item_variant_id });

function setLevel(
  db: Db,
  level: LevelRow,
  left: { quantity: number; pieces: number | null },
  at: string,
  { micros, ...more }: Partial<LevelRow> & { micros?: number },
): void {
  const { last_movement_at } = level;
  const quantity = quantityText(left.quantity);
  const after = { ...level, ...more, quantity };
  // Somebody had brought what came without a price. What was sold before it came is another matter.
  const isNew = left.quantity > Number(level.quantity) && (micros === 0 || Number(level.quantity) >= 0);
  const cause = isNew ? 'found' : 'sold';
  db.update(stockLevels, level.id, {
    ...more,
    ...(micros !== undefined && { worth: worthAfter(db, after, { at, micros, cause }) }),
    quantity,
    pieces: left.pieces,
    last_movement_at: last_movement_at && last_movement_at > at ? last_movement_at : at,
  });
}

/**
 * The next count has found the difference that this explains now. Answers by what that changes its worth, and null for
 * the first count of all.
 */
function correctNextCount(
  db: Db,
  { outlet_id, item_variant_id, at, turn }: Shelf & Moment,
  by: { quantity: number; pieces: number | null },
): number | null {
  const [next] = db.select<Pick<StockMove, 'id' | 'kind' | 'quantity' | 'pieces' | 'unit_cost_micros'>>(
    `SELECT id, kind, quantity, pieces, unit_cost_micros FROM stock_moves
     WHERE outlet_id = :outlet AND item_variant_id = :size AND ${LATER} AND counted IS NOT NULL
     ORDER BY at, turn LIMIT 1`,
    { outlet: outlet_id, size: item_variant_id, at, turn },
  );
  if (!next) return 0;
  const { quantity, pieces } = next;
  db.update(stockMoves, next.id, {
    quantity: rounded(quantity - by.quantity),
    pieces: plus(pieces, by.pieces && -by.pieces),
  });
  return next.kind === 'opening' ? null : -by.quantity * (next.unit_cost_micros ?? 0);
}

function sumOf(
  db: Db,
  { outlet_id, item_variant_id, at, turn }: Shelf & Moment,
  condition: string,
): BothFigures {
  const [total] = db.select<BothFigures>(
    `SELECT TOTAL(quantity) AS quantity, TOTAL(pieces) AS pieces FROM stock_moves
     WHERE outlet_id = :outlet AND item_variant_id = :size AND ${condition}`,
    { outlet: outlet_id, size: item_variant_id, at, turn },
  );
  return total!;
}

const rounded = (quantity: number) => Number(quantityText(quantity));
