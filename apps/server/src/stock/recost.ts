import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import {
  type BatchPart,
  changeBatch,
  countBatches,
  fitBatches,
  returnToBatches,
  takeFromBatches,
  undoWasted,
} from './batches.ts';
import { endedShelves } from './endedShelves.ts';
import { type Changed, plus, rounded, withChange } from './figures.ts';
import { piecesIn } from './pieces.ts';
import { productionRuns } from './recipes/productionRows.ts';
import { type Replayed, replay, shifted } from './replay.ts';
import {
  EARLIER,
  LATER,
  levelOf,
  type Moment,
  movesOf,
  type OnShelf,
  type Shelf,
  type StockMove,
  stockLevels,
  stockMoves,
  sumOf,
} from './rows.ts';
import { averageOf, type PastShelf, shelfAfter } from './shelf.ts';
import { stockValues, worthAfter } from './worth.ts';

export type NewMove = Shelf &
  Pick<StockMove, 'at' | 'kind' | 'quantity'> &
  Partial<
    Pick<
      StockMove,
      'turn' | 'pieces' | 'unit_cost_micros' | 'cost_source' | 'source_id' | 'source_quantity' | 'wasted_with'
    >
  > & {
    /** The one that comes; or leaves, instead of what expires first. */
    batch_id?: string | undefined;
  };

export type Told = NewMove & Pick<StockMove, 'pieces' | 'counted'> & Partial<Pick<StockMove, 'put_right'>>;

/** Another number had come or left than was known, or at another cost. */
export function changeMove(
  db: Db,
  id: string,
  {
    quantity,
    pieces,
    ...cost
  }: Partial<Pick<StockMove, 'quantity' | 'unit_cost_micros'>> & Pick<NewMove, 'pieces'>,
): void {
  const move = db.get(stockMoves, id);
  const by = rounded((quantity ?? move.quantity) - move.quantity);
  const both = { ...move, quantity: by, pieces: pieces || undefined };
  changeMoves(db, [
    {
      id,
      ...cost,
      ...(cost.unit_cost_micros && move.cost_source === 'none' && { cost_source: 'last_purchase' }),
      ...(by !== 0 && { by: { quantity: by, pieces: piecesIn(db, both, levelOf(db, move)) } }),
    },
  ]);
}

/**
 * Goes through all that has happened since, at each outlet to which such goods were sent on, and writes what differs: how
 * many the next count has found, what has left since has cost, and what was made of it.
 */
export function changeMoves(db: Db, changes: readonly Changed[]): BatchPart[] {
  const ids = changes.map(({ id }) => id);
  const move = db.get(stockMoves, ids.at(-1)!);
  const { item_variant_id } = move;
  const start = startOf(db, move);
  const before = movesSince(db, start);
  const shelves = new Map<string, Replayed>();
  const differing = replay(before, changes.reduce<StockMove[]>(withChange, before), ids, (outlet_id) => {
    const known = shelves.get(outlet_id);
    if (known) return known;
    const shelf = shelfBefore(db, { ...start, outlet_id });
    const begun = { was: shelf, now: shelf, micros: 0, beside: [] };
    shelves.set(outlet_id, begun);
    return begun;
  });
  for (const [, { id, quantity, pieces, counted, mistyped, unit_cost_micros, cost_source }] of differing)
    db.update(stockMoves, id, { quantity, pieces, counted, mistyped, unit_cost_micros, cost_source });
  const sum = (of: 'quantity' | 'pieces') =>
    rounded(differing.reduce((sum, [was, now]) => sum + (now[of] ?? 0) - (was[of] ?? 0), 0));
  const by = sum('quantity');
  const level = levelOf(db, move);
  const onShelf = Number(level?.quantity) + by;
  // Tills that ask what has changed hear of it, also where that is only what was found.
  const left = {
    quantity: quantityText(onShelf),
    pieces: plus(level?.pieces ?? null, sum('pieces') || null),
  };
  if (level) db.update(stockLevels, level.id, left);
  for (const [outlet_id, shelf] of shelves)
    if (shelf.was !== shelf.now || shelf.micros !== 0 || shelf.beside.length > 0)
      keepCost(db, { outlet_id, item_variant_id }, move, shelf);
  for (const [old, changed] of differing) followOn(db, old, changed);
  if (!level || by === 0) return [];
  const changed = db.get(stockMoves, move.id);
  const parts = moveBatches(db, changed, { by, onShelf, isNew: move.quantity === 0 });
  fitBatches(db, move, onShelf);
  return parts;
}

/** The first count tells how many there were to begin with, so whatever came before it changes that, too. */
const startOf = (db: Db, move: StockMove): OnShelf =>
  (isBeforeFirst(db, move) && openingBefore(db, move)) || move;

const isBeforeFirst = (db: Db, move: OnShelf): boolean =>
  movesOf(db, move, '(at, turn) >= (:at, :turn) AND put_right IS NOT NULL LIMIT 1').length > 0;

const openingBefore = (db: Db, move: OnShelf): StockMove | undefined =>
  movesOf(db, move, `kind = 'opening' AND ${EARLIER} ORDER BY at DESC, turn DESC LIMIT 1`)[0];

const BETWEEN = `${LATER} AND (at, turn) < (:until, :until_turn)`;
const IS_SALE = "(kind = 'sold' AND quantity < 0)";

/** What leaves a shelf says what one costs there on average, so the last time before is where to begin. */
export function shelfBefore(db: Db, move: OnShelf): PastShelf {
  const opening = openingBefore(db, move);
  if (!opening) return { quantity: '0', isUncounted: true };
  const until = { until: move.at, until_turn: move.turn };
  const isAtAverage = `${IS_SALE} AND cost_source = 'wac'`;
  const [left] = movesOf(
    db,
    opening,
    `${BETWEEN} AND ${isAtAverage} ORDER BY at DESC, turn DESC LIMIT 1`,
    until,
  );
  // But how many there were before the first count, nobody knew then.
  const start = left && !isBeforeFirst(db, left) ? left : opening;
  const began =
    start === left
      ? {
          quantity: quantityText(sumOf(db, left, `NOT ${LATER}`).quantity),
          avg_micros: left.unit_cost_micros,
        }
      : shelfAfter({ quantity: '0' }, opening);
  const others = `${BETWEEN} AND NOT ${IS_SALE} ORDER BY at, turn, created_at, id`;
  const [shelf, last] = movesOf(db, start, others, until).reduce<[PastShelf, StockMove]>(
    ([shelf, last], other) => {
      // What was taken back stands where its sale did, and after it.
      const there = afterSales(db, shelf, last, { at: other.at, turn: other.turn + 1 });
      return [shelfAfter(there, other, last), other];
    },
    [began, start],
  );
  return afterSales(db, shelf, last, move);
}

/** Sales change no cost, so they are only summed up: who writes down no delivery has sold thousands since. */
function afterSales(db: Db, shelf: PastShelf, last: StockMove, { at, turn }: Moment): PastShelf {
  const sold = sumOf(db, last, `${BETWEEN} AND ${IS_SALE}`, { until: at, until_turn: turn });
  const quantity = quantityText(Number(shelf.quantity) + sold.quantity);
  return shelf.isUncounted ? shelf : { ...shelf, quantity };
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
     AND item_variant_id = :size AND (at, turn) >= (:at, :turn)
     ORDER BY at, turn, created_at, id`,
    { outlet, size, at, turn },
  );

function keepCost(
  db: Db,
  place: Shelf,
  move: StockMove,
  { was, now, micros, beside, isOwed }: Replayed,
): void {
  for (const { micros, ...about } of beside)
    db.insert(stockValues, { ...place, ...about, amount: micros / MICROS_PER_RUPIAH });
  const level = levelOf(db, place);
  if (!level) {
    // What a shelf was when somebody stopped counting isn't true any more, so the next count is a first one.
    const ended = move.quantity === 0 ? [] : db.list(stockMoves, { ...place, kind: 'ended' });
    for (const { id } of ended) if (db.find(endedShelves, id)) db.remove(endedShelves, id);
    return;
  }
  const average = shifted(level.avg_micros, averageOf(was), averageOf(now)) || averageOf(now) || null;
  const avg_micros = was.isPrice && now.isPrice ? level.avg_micros : average;
  // What nobody had a price for was among the stock at what somebody had typed for it, or for nothing.
  const isFound = move.unit_cost_micros === null || (move.put_right !== null && !isOwed);
  const about = { at: move.at, micros, cause: isFound ? ('found' as const) : ('sold' as const) };
  db.update(stockLevels, level.id, { avg_micros, worth: worthAfter(db, { ...level, avg_micros }, about) });
}

function followOn(db: Db, old: StockMove, { source_id, unit_cost_micros, ...move }: StockMove): void {
  if (!source_id || unit_cost_micros === null || unit_cost_micros === old.unit_cost_micros) return;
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

/** What is told late has moved nothing at first, at what the others cost then. Answers its id. */
export function tellLate(
  db: Db,
  { counted: _, ...move }: Told & Moment,
  price: Pick<StockMove, 'unit_cost_micros' | 'cost_source'>,
): string {
  const { avg_micros } = levelOf(db, move) ? shelfBefore(db, move) : {};
  const isOther = avg_micros && avg_micros !== price.unit_cost_micros;
  const then = isOther ? ({ unit_cost_micros: avg_micros, cost_source: 'wac' } as const) : price;
  return db.insert(stockMoves, { ...then, ...move, quantity: 0, pieces: null }).id;
}

export function moveBatches(
  db: Db,
  move: StockMove,
  { by, onShelf, isNew }: { by: number; onShelf: number; isNew: boolean },
): BatchPart[] {
  const { kind, counted } = move;
  if (kind === 'opening') return [];
  if (counted !== null) countBatches(db, move, { onShelf, found: by });
  else if (by < 0 && (isNew || kind === 'sold')) return takeFromBatches(db, move, -by);
  else if (kind === 'sold' || kind === 'production_out') return returnToBatches(db, move, by);
  else if (kind === 'waste') undoWasted(db, move, { onShelf, back: by });
  // Whoever receives goods has written down their batch.
  else if (!isNew) changeBatch(db, move, by);
  return [];
}
