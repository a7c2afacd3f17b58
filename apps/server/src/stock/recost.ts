import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import type { CostedStock } from './costState.ts';
import { endedShelves } from './endedShelves.ts';
import { bookMove, changeQuantity, type NewMove } from './ledger.ts';
import { productionRuns } from './recipes/productionRuns.ts';
import {
  averageOf,
  beginReplay,
  isSame,
  type PastShelf,
  type Replayed,
  replay,
  shelfAfter,
  shifted,
} from './replay.ts';
import {
  type LevelRow,
  levelOf,
  nextTurn,
  type Shelf,
  type StockMove,
  stockLevels,
  stockMoves,
} from './rows.ts';
import { stockValues, worthAfter } from './worth.ts';

/**
 * Books what a line took. A till may tell of it after the next delivery: it was taken from what lay there then, at what
 * that had cost, and what was left went on with the new goods.
 */
export function bookSold(db: Db, { pieces, ...move }: Omit<NewMove, 'kind'>): void {
  const sold = { ...move, kind: 'sold' as const, turn: move.turn ?? nextTurn() };
  const unit_cost_micros = levelOf(db, sold) && hasComeSince(db, sold) ? costThen(db, sold) : null;
  if (unit_cost_micros === null) {
    bookMove(db, { ...sold, pieces });
    return;
  }
  const then = { unit_cost_micros, cost_source: 'wac', quantity: 0, pieces: null } as const;
  const { id } = db.insert(stockMoves, { ...sold, ...then });
  changeMove(db, id, { quantity: move.quantity, pieces });
}

type OnShelf = Pick<StockMove, 'outlet_id' | 'item_variant_id' | 'at' | 'turn'>;

/** Whether one may cost something else by now. */
const hasComeSince = (db: Db, { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf): boolean =>
  db.where(
    stockMoves,
    `outlet_id = :outlet AND item_variant_id = :size AND (at > :at OR at = :at AND turn > :turn)
     AND (quantity >= 0 OR kind = 'returned_to_supplier') LIMIT 1`,
    { outlet, size, at, turn },
  ).length > 0;

const costThen = (db: Db, move: OnShelf): number | null => shelfBefore(db, move).avg_micros || null;

/**
 * A delivery was another one than somebody had typed. What has left the shelf since then was taken from it at its cost,
 * so that changes, too, and with it whatever was made of it or carried to another outlet.
 */
export function changeMove(
  db: Db,
  id: string,
  {
    quantity,
    pieces,
    unit_cost_micros,
  }: Partial<Pick<StockMove, 'quantity' | 'unit_cost_micros'>> & Pick<NewMove, 'pieces'>,
): void {
  const move = db.get(stockMoves, id);
  const start = startOf(db, move);
  const before = movesSince(db, start);
  if (quantity !== undefined) changeQuantity(db, move, quantity, pieces);
  if (unit_cost_micros !== undefined && unit_cost_micros !== move.unit_cost_micros) {
    const cost_source = move.cost_source === 'none' ? 'last_purchase' : move.cost_source;
    db.update(stockMoves, id, { unit_cost_micros, cost_source });
  }
  const shelves = new Map<string, Replayed>();
  const changes = replay(before, movesSince(db, start), id, (outlet_id) => {
    const shelf = shelves.get(outlet_id) ?? beginReplay(shelfBefore(db, { ...start, outlet_id }));
    shelves.set(outlet_id, shelf);
    return shelf;
  });
  for (const [, { id, unit_cost_micros, cost_source }] of changes)
    db.update(stockMoves, id, { unit_cost_micros, cost_source });
  for (const [outlet_id, shelf] of shelves) {
    if (isSame(shelf)) continue;
    const place = { outlet_id, item_variant_id: move.item_variant_id };
    const level = levelOf(db, place);
    noteValues(db, place, shelf.ended);
    if (level) keepCost(db, level, move, shelf);
    else forgetEnded(db, place);
  }
  for (const [old, changed] of changes) followOn(db, old, changed);
}

/** The first count tells how many there were to begin with, so whatever came before it changes that, too. */
const startOf = (db: Db, move: StockMove): OnShelf =>
  (isBeforeFirst(db, move) && openingBefore(db, move)) || move;

const isBeforeFirst = (db: Db, { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf): boolean =>
  db.where(
    stockMoves,
    `outlet_id = :outlet AND item_variant_id = :size AND put_right IS NOT NULL
     AND (at > :at OR at = :at AND turn > :turn) LIMIT 1`,
    { outlet, size, at, turn },
  ).length > 0;

const openingBefore = (db: Db, { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf) =>
  db.where(
    stockMoves,
    // The plus keeps SQLite from going through all that has moved since.
    `+outlet_id = :outlet AND item_variant_id = :size AND kind = 'opening' AND (at < :at OR at = :at AND turn < :turn)
     ORDER BY at DESC, turn DESC LIMIT 1`,
    { outlet, size, at, turn },
  )[0];

/** What leaves a shelf says what one costs there on average, so the last time before is where to begin. */
function shelfBefore(db: Db, move: OnShelf): PastShelf {
  const opening = openingBefore(db, move);
  if (!opening) return { quantity: '0', isUncounted: true };
  const [left] = movesBetween(
    db,
    opening,
    move,
    `AND kind = 'sold' AND quantity < 0 AND cost_source = 'wac' ORDER BY at DESC, turn DESC LIMIT 1`,
  );
  // But how many there were before the first count, nobody knew then.
  const start = left && !isBeforeFirst(db, left) ? left : opening;
  const shelf = start === opening ? shelfAfter({ quantity: '0' }, opening) : shelfAtSale(db, start);
  return movesBetween(db, start, move, 'ORDER BY at, turn, created_at, id').reduce(
    (shelf, move, n, moves) => shelfAfter(shelf, move, moves[n - 1] ?? start),
    shelf,
  );
}

const movesBetween = (db: Db, after: OnShelf, before: OnShelf, rest: string): StockMove[] =>
  db.where(
    stockMoves,
    `outlet_id = :outlet AND item_variant_id = :size AND (at > :after OR at = :after AND turn > :after_turn)
     AND (at < :before OR at = :before AND turn < :before_turn) ${rest}`,
    {
      outlet: after.outlet_id,
      size: after.item_variant_id,
      after: after.at,
      after_turn: after.turn,
      before: before.at,
      before_turn: before.turn,
    },
  );

function shelfAtSale(db: Db, sale: StockMove): CostedStock {
  const { outlet_id: outlet, item_variant_id: size, at, turn, unit_cost_micros: avg_micros } = sale;
  const [there] = db.select<{ quantity: number }>(
    `SELECT TOTAL(quantity) AS quantity FROM stock_moves
     WHERE outlet_id = :outlet AND item_variant_id = :size AND (at < :at OR at = :at AND turn <= :turn)`,
    { outlet, size, at, turn },
  );
  return { quantity: quantityText(there!.quantity), avg_micros };
}

/** Also at the outlets to which some were sent on since: they take their cost along. */
const movesSince = (db: Db, { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf): StockMove[] =>
  db.where(
    stockMoves,
    `outlet_id IN (
       WITH RECURSIVE reached(outlet) AS (
         SELECT :outlet
         UNION SELECT came.outlet_id FROM reached
           CROSS JOIN stock_moves sent ON sent.item_variant_id = :size AND sent.kind = 'transfer_out'
             AND sent.at >= :at AND sent.outlet_id = outlet
           CROSS JOIN stock_moves came ON came.source_id = sent.source_id AND came.kind = 'transfer_in'
             AND came.item_variant_id = :size
       ) SELECT outlet FROM reached)
     AND item_variant_id = :size AND at >= :at AND (at > :at OR turn >= :turn)
     ORDER BY at, turn, created_at, id`,
    { outlet, size, at, turn },
  );

/** What a shelf was when somebody stopped counting isn't true any more, so the next count is a first one. */
function forgetEnded(db: Db, { outlet_id, item_variant_id }: Shelf): void {
  for (const { id } of db.list(stockMoves, { outlet_id, item_variant_id, kind: 'ended' }))
    if (db.find(endedShelves, id)) db.remove(endedShelves, id);
}

function noteValues(db: Db, { outlet_id, item_variant_id }: Shelf, values: Replayed['beside']): void {
  for (const { micros, ...about } of values)
    db.insert(stockValues, { outlet_id, item_variant_id, ...about, amount: micros / MICROS_PER_RUPIAH });
}

function keepCost(db: Db, level: LevelRow, move: StockMove, { was, now, micros, beside }: Replayed): void {
  const { avg_micros } = level;
  const { unknown_counted = null, unknown_received = null } = now;
  const isPriced = was.unknown_received !== unknown_received || was.unknown_counted !== unknown_counted;
  const known = {
    avg_micros: shifted(avg_micros, averageOf(was), averageOf(now)) || averageOf(now) || null,
    ...(isPriced && { unknown_counted, unknown_received }),
  };
  noteValues(db, level, beside);
  const more = beside.reduce((sum, each) => sum + each.micros, micros);
  // What nobody had a price for was among the stock at what somebody had typed for it, or for nothing.
  const cause = move.unit_cost_micros === null ? 'found' : 'sold';
  const worth = worthAfter(db, { ...level, ...known }, { at: move.at, micros: more, cause });
  db.update(stockLevels, level.id, { ...known, worth });
}

function followOn(db: Db, old: StockMove, { source_id, unit_cost_micros, ...move }: StockMove): void {
  if (!source_id || unit_cost_micros === null) return;
  const run = move.kind === 'production_out' ? db.find(productionRuns, source_id) : undefined;
  const made = run && db.first(stockMoves, { source_id, kind: 'produced_in' });
  if (!run || !made) return;
  const total_micros = Math.round(
    (run.total_micros ?? 0) - move.quantity * (unit_cost_micros - (old.unit_cost_micros ?? 0)),
  );
  const one = Math.round(total_micros / made.quantity);
  const isKnown = db
    .list(stockMoves, { source_id, kind: 'production_out' })
    .every(({ unit_cost_micros }) => unit_cost_micros !== null);
  const status = isKnown ? 'costed' : 'partial';
  db.update(productionRuns, run.id, { total_micros, unit_cost_micros: one, status });
  changeMove(db, made.id, { unit_cost_micros: one || null });
}
