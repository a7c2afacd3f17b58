import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import { type CostedStock, valueAfter, valuedAt } from './costState.ts';
import { endedShelves } from './endedShelves.ts';
import {
  bookMove,
  changeQuantity,
  levelOf,
  type NewMove,
  nextTurn,
  type StockMove,
  stockLevels,
  stockMoves,
} from './ledger.ts';
import { productionRuns } from './recipes/productionRuns.ts';
import { isTypedCost } from './revalue.ts';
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

function costThen(db: Db, move: OnShelf): number | null {
  const start = lastKnown(db, move);
  const before = movesAfter(db, move, start).filter(
    ({ at, turn }) => at < move.at || (at === move.at && turn < move.turn),
  );
  return before.reduce(shelfAfter, start.shelf).avg_micros || null;
}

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
  const start = lastKnown(db, move);
  const before = movesAfter(db, move, start);
  if (quantity !== undefined) changeQuantity(db, move, quantity, pieces);
  if (unit_cost_micros !== undefined && unit_cost_micros !== move.unit_cost_micros) {
    const cost_source = move.cost_source === 'none' ? 'last_purchase' : move.cost_source;
    db.update(stockMoves, id, { unit_cost_micros, cost_source });
  }
  const { was, now, changes, said, micros } = compare(move, start, before, movesAfter(db, move, start));
  for (const [, { id, unit_cost_micros }] of changes)
    db.update(stockMoves, id, { unit_cost_micros, cost_source: 'wac' });

  const level = levelOf(db, move);
  if (level) {
    const { unknown_counted = null, unknown_received = null } = now;
    const isPriced = was.unknown_received !== unknown_received || was.unknown_counted !== unknown_counted;
    const known = {
      avg_micros: shifted(level.avg_micros, was, now) || (now.avg_micros ?? null),
      ...(isPriced && { unknown_counted, unknown_received }),
    };
    // What nobody had a price for was among the stock at what somebody had typed for it, or for nothing.
    const cause = move.unit_cost_micros === null ? 'found' : 'sold';
    const { outlet_id, item_variant_id } = move;
    for (const { micros: more, ...when } of said)
      db.insert(stockValues, { outlet_id, item_variant_id, ...when, amount: more / MICROS_PER_RUPIAH });
    const worth = worthAfter(db, { ...level, ...known }, { at: move.at, micros, cause });
    db.update(stockLevels, level.id, { ...known, worth });
  } else {
    // What its shelf was when somebody stopped counting isn't true any more, so the next count is a first one.
    const { outlet_id, item_variant_id } = move;
    for (const { id } of db.list(stockMoves, { outlet_id, item_variant_id, kind: 'ended' }))
      if (db.find(endedShelves, id)) db.remove(endedShelves, id);
  }
  for (const [old, changed] of changes) followOn(db, old, changed);
}

/** Where to begin: the last time before it that something left at what one cost on average. */
interface Start {
  at: string;
  turn: number;
  shelf: CostedStock;
}

function lastKnown(db: Db, { outlet_id: outlet, item_variant_id: size, at, turn }: OnShelf): Start {
  const ofShelf = 'outlet_id = :outlet AND item_variant_id = :size';
  const before = { outlet, size, at, turn };
  const fromStart = { at: '', turn: 0, shelf: { quantity: '0' } };
  // The first count tells what had been there at the very beginning.
  const isBeforeFirst = `${ofShelf} AND put_right IS NOT NULL AND (at > :at OR at = :at AND turn > :turn) LIMIT 1`;
  if (db.where(stockMoves, isBeforeFirst, before).length > 0) return fromStart;
  const [left] = db.where(
    stockMoves,
    `${ofShelf} AND kind = 'sold' AND quantity < 0 AND cost_source = 'wac' AND (at < :at OR at = :at AND turn < :turn)
     ORDER BY at DESC, turn DESC LIMIT 1`,
    before,
  );
  if (!left) return fromStart;
  const [there] = db.select<{ quantity: number }>(
    `SELECT TOTAL(quantity) AS quantity FROM stock_moves
     WHERE ${ofShelf} AND (at < :at OR at = :at AND turn <= :turn)`,
    { ...before, at: left.at, turn: left.turn },
  );
  const shelf = { quantity: quantityText(there!.quantity), avg_micros: left.unit_cost_micros };
  return { at: left.at, turn: left.turn, shelf };
}

const movesAfter = (db: Db, { outlet_id, item_variant_id }: OnShelf, { at, turn }: Start): StockMove[] =>
  db.where(
    stockMoves,
    `outlet_id = :outlet AND item_variant_id = :size AND (at > :at OR at = :at AND turn > :turn)
     ORDER BY at, turn, created_at, id`,
    { outlet: outlet_id, size: item_variant_id, at, turn },
  );

/** Goes through the same moves as they were and as they are, and finds which of them cost something else. */
function compare(
  delivery: StockMove,
  { shelf }: Start,
  before: readonly StockMove[],
  after: readonly StockMove[],
) {
  let [was, now] = [shelf, shelf];
  let micros = 0;
  const changes: [was: StockMove, now: StockMove][] = [];
  /** By how much what lay there was worth more for a cost that somebody typed, or that the next delivery had. */
  const said: { at: string; cause: 'priced' | 'found'; micros: number }[] = [];
  const delivered = after.find(({ id }) => id === delivery.id)!;
  for (const [at, old] of before.entries()) {
    const move = after[at]!;
    const isFrom = move.source_id === delivery.source_id && move.kind === 'returned_to_supplier';
    const isSame = move.id === delivery.id || (!isFrom && hasOwnCost(move));
    const back = [old, before[at - 1]].find((each) => each && isBack(each) && isSameGoods(each, old));
    const sale = back && changes.find(([{ source_id }]) => source_id === back.source_id);
    // Also where nobody knew what that one cost.
    const known = isSame ? move : isFrom ? delivered : (sale?.[1] ?? back);
    const cost = known ? known.unit_cost_micros : shifted(old.unit_cost_micros, was, now);
    const changed = { ...move, unit_cost_micros: cost };
    // Where a first count came after this, another number had been there to begin with.
    if (move.kind === 'opening') micros = begunWith(changed) - begunWith(old);
    else micros += changed.quantity * (cost ?? 0) - old.quantity * (old.unit_cost_micros ?? 0);
    if (!isSame && cost !== old.unit_cost_micros) changes.push([old, changed]);
    const more = isTypedCost(move)
      ? valueSaid(now, cost) - valueSaid(was, cost)
      : valueFound(now, changed) - valueFound(was, old);
    if (Math.abs(more) >= MICROS_PER_RUPIAH) {
      said.push({ at: move.at, cause: isTypedCost(move) ? 'priced' : 'found', micros: more });
      micros += more;
    }
    [was, now] = [shelfAfter(was, old), shelfAfter(now, changed)];
  }
  return { was, now, changes, said, micros };
}

const begunWith = ({ counted, quantity, unit_cost_micros }: StockMove): number =>
  (counted ?? quantity) * (unit_cost_micros ?? 0);

/** What a customer brings back costs what it did when it was sold, whatever the others cost by now. */
const isBack = ({ kind, quantity }: StockMove): boolean => kind === 'sold' && quantity > 0;

/** Brought back to another outlet, it has gone there at once. */
const isSameGoods = (back: StockMove, { id, kind, at, quantity }: StockMove): boolean =>
  back.id === id || (kind === 'transfer_out' && back.at === at && back.quantity === -quantity);

const valueSaid = ({ quantity, avg_micros }: CostedStock, cost: number | null): number =>
  cost && avg_micros ? Math.max(0, Number(quantity)) * (cost - avg_micros) : 0;

/** Goods that somebody had counted before anybody knew what they cost are worth as much as those that come. */
function valueFound(shelf: CostedStock, move: StockMove): number {
  const isForSold = Number(shelf.quantity) < 0 && Boolean(move.unit_cost_micros);
  if (move.kind === 'opening' || move.quantity <= 0 || isForSold) return 0;
  const worth = ({ quantity, avg_micros }: CostedStock) => Number(quantity) * (avg_micros ?? 0);
  return worth(shelfAfter(shelf, move)) - worth(shelf) - move.quantity * (move.unit_cost_micros ?? 0);
}

/** What was paid for it, or typed by somebody: no delivery before it changes that. */
const hasOwnCost = (move: StockMove): boolean =>
  ['received', 'transfer_in', 'produced_in', 'opening', 'returned_to_supplier'].includes(move.kind) ||
  isTypedCost(move);

function shelfAfter(shelf: CostedStock, move: StockMove): CostedStock {
  const { kind, unit_cost_micros } = move;
  if (isTypedCost(move)) return { quantity: shelf.quantity, avg_micros: unit_cost_micros };
  if (kind === 'opening') {
    const quantity = move.counted ?? move.quantity;
    const found = { kind, quantity, unit_cost_micros };
    return { quantity: quantityText(quantity), ...(quantity > 0 && valueAfter({ quantity: '0' }, found)) };
  }
  if (move.quantity === 0) return shelf;
  const quantity = quantityText(Number(shelf.quantity) + move.quantity);
  const known = move.quantity > 0 ? valuedAt(shelf, shelf.avg_micros ?? null) : shelf;
  return { ...known, ...valueAfter(known, move), quantity };
}

/** By as much as the average has changed. What nobody knew costs as much as that is now. */
function shifted(cost: number | null, was: CostedStock, now: CostedStock): number | null {
  const [before, after] = [was.avg_micros ?? 0, now.avg_micros ?? 0];
  if (before === after) return cost;
  const next = before && cost ? cost + after - before : after;
  return next > 0 ? next : after || null;
}

function followOn(db: Db, old: StockMove, { source_id, unit_cost_micros, ...move }: StockMove): void {
  if (!source_id || unit_cost_micros === null) return;
  const { kind, item_variant_id } = move;
  if (kind === 'transfer_out') {
    // Some of it may have come back meanwhile, and changed it once more.
    const { unit_cost_micros } = db.get(stockMoves, move.id);
    for (const { id } of db.list(stockMoves, { source_id, item_variant_id, kind: 'transfer_in' }))
      changeMove(db, id, { unit_cost_micros });
  }
  const run = kind === 'production_out' ? db.find(productionRuns, source_id) : undefined;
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
