import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import type { RowOf } from '../core/store/table.ts';
import { type CostedStock, valueAfter, valuedAt } from './costState.ts';
import { isTypedCost } from './revalue.ts';
import type { StockMove } from './rows.ts';
import type { stockValues } from './worth.ts';

export interface PastShelf extends CostedStock {
  /** Nobody wanted to know how many there were: one cost what was paid last. */
  isUncounted?: true;
}

/** A shelf on its way through its moves, as they were and as they are. */
export interface Replayed {
  was: PastShelf;
  now: PastShelf;
  last?: StockMove;
  /** By how much its moves are worth more. */
  micros: number;
  /** By how much it is worth more beside them, such as for a cost that somebody typed, or that the next delivery had. */
  beside: { at: string; cause: Cause; micros: number }[];
  /** The same, until nobody counted it any more: a later count begins another shelf, but the books remember this one. */
  ended: Replayed['beside'];
}
type Cause = RowOf<typeof stockValues>['cause'];

export const beginReplay = (shelf: PastShelf): Replayed => ({
  was: shelf,
  now: shelf,
  micros: 0,
  beside: [],
  ended: [],
});

export const isSame = ({ was, now, micros, beside, ended }: Replayed): boolean =>
  was === now && micros === 0 && beside.length === 0 && ended.length === 0;

/**
 * Goes through the same moves of a size as they were and as they are, at all outlets that it may change, since what is sent
 * on takes its cost along. Answers those that cost something else for `changed`.
 */
export function replay(
  before: readonly StockMove[],
  after: readonly StockMove[],
  changed: string,
  shelfOf: (outlet_id: string) => Replayed,
): [was: StockMove, now: StockMove][] {
  const changes: [was: StockMove, now: StockMove][] = [];
  const costs = new Map<string, [was: number, now: number]>();
  for (const [at, was] of before.entries()) {
    const move = after[at]!;
    const shelf = shelfOf(move.outlet_id);
    const source = sourceOf(was, shelf.last);
    const others = source ? costs.get(source) : ([averageOf(shelf.was), averageOf(shelf.now)] as const);
    const isSaid = move.id === changed || isPaidOrTyped(move);
    const unit_cost_micros =
      isSaid || !others ? move.unit_cost_micros : shifted(was.unit_cost_micros, ...others);
    const cost_source = shelf.was.isUncounted ? move.cost_source : 'wac';
    const now = { ...move, unit_cost_micros, cost_source };
    if (unit_cost_micros !== was.unit_cost_micros) {
      costs.set(`${was.kind} ${was.source_id}`, [was.unit_cost_micros ?? 0, unit_cost_micros ?? 0]);
      if (!isSaid) changes.push([was, now]);
    }
    follow(shelf, was, now);
  }
  return changes;
}

/** What was paid for it, or typed by somebody: no delivery before it changes that. */
const isPaidOrTyped = (move: StockMove): boolean =>
  ['received', 'produced_in', 'opening'].includes(move.kind) || isTypedCost(move) || isOtherUnit(move);

/** With which the stock went over to another unit: the same goods, worth as much, whatever turns out to have left before. */
const isOtherUnit = ({ kind, source_quantity }: StockMove): boolean =>
  kind === 'adjustment' && source_quantity !== null;

/** Whose cost it has, whatever the others cost by now: what comes back, or has come from another outlet. */
function sourceOf(move: StockMove, last: StockMove | undefined): string | undefined {
  const { kind, quantity, source_id, at } = move;
  if (kind === 'sold' && quantity > 0) return `sold ${source_id}`;
  if (kind === 'transfer_in') return `transfer_out ${source_id}`;
  if (kind === 'returned_to_supplier') return `received ${source_id}`;
  // Brought back to another outlet, it has gone there at once.
  const isSentOn = kind === 'transfer_out' && last?.at === at && last.quantity === -quantity;
  return isSentOn && last.kind === 'sold' ? `sold ${last.source_id}` : undefined;
}

function follow(shelf: Replayed, old: StockMove, move: StockMove): void {
  const { was, now, last } = shelf;
  const isUntouched = was === now && worthOfMove(old) === worthOfMove(move) && old.quantity === move.quantity;
  shelf.was = shelfAfter(was, old, last);
  shelf.now = isUntouched || isOtherUnit(move) ? shelf.was : shelfAfter(now, move, last);
  shelf.last = old;
  if (move.kind === 'opening') {
    // Nobody had counted what was there before.
    shelf.micros = worthOfMove(move) - worthOfMove(old);
    shelf.beside = [];
  } else if (!isUntouched) {
    shelf.micros += worthOfMove(move) - worthOfMove(old);
    const before = { cause: causeOf(was, old), micros: worthOf(shelf.was) - worthOf(was) - worthOfMove(old) };
    const after = {
      cause: causeOf(now, move),
      micros: worthOf(shelf.now) - worthOf(now) - worthOfMove(move),
    };
    for (const cause of ['found', 'priced', 'sold'] as const) {
      const micros =
        (after.cause === cause ? after.micros : 0) - (before.cause === cause ? before.micros : 0);
      if (Math.abs(micros) >= MICROS_PER_RUPIAH) shelf.beside.push({ at: move.at, cause, micros });
    }
  }
  if (move.kind === 'ended') {
    shelf.ended.push(...shelf.beside);
    shelf.beside = [];
    shelf.micros = 0;
  }
}

const worthOf = ({ quantity, avg_micros }: CostedStock): number => Number(quantity) * (avg_micros ?? 0);

const worthOfMove = ({ kind, quantity, counted, unit_cost_micros }: StockMove): number =>
  (kind === 'opening' ? (counted ?? quantity) : quantity) * (unit_cost_micros ?? 0);

/** Why a shelf is worth more or less beside what has moved. */
function causeOf({ quantity, avg_micros }: CostedStock, move: StockMove): Cause {
  const isOwed = Number(quantity) < 0;
  if (isTypedCost(move)) return isOwed ? 'sold' : avg_micros ? 'priced' : 'found';
  const isNew = move.quantity > 0 && (!move.unit_cost_micros || !isOwed);
  return isNew || move.put_right !== null ? 'found' : 'sold';
}

/** What lies there after a move, as far as people knew then. */
export function shelfAfter(shelf: PastShelf, move: StockMove, last?: StockMove): PastShelf {
  const { kind, unit_cost_micros, counted, mistyped } = move;
  if (isTypedCost(move)) return { quantity: shelf.quantity, avg_micros: unit_cost_micros };
  if (kind === 'opening') {
    const quantity = counted ?? move.quantity;
    const found = { kind, quantity, unit_cost_micros };
    return { quantity: quantityText(quantity), ...(quantity > 0 && valueAfter({ quantity: '0' }, found)) };
  }
  if (kind === 'ended') return { quantity: '0', avg_micros: shelf.avg_micros ?? null, isUncounted: true };
  if (shelf.isUncounted)
    return isPaidOrTyped(move) && unit_cost_micros ? { ...shelf, avg_micros: unit_cost_micros } : shelf;
  if (isOtherUnit(move) && counted)
    return { quantity: quantityText(counted), avg_micros: Math.round(worthOf(shelf) / counted) };
  // Where a shelf began with a delivery, only its first count says that others had been there.
  const isFirst = last?.kind === 'opening' && last.at === move.at && move.quantity > 0;
  const there = isFirst ? { quantity: '0' } : shelf;
  const quantity = quantityText(counted ?? mistyped ?? Number(there.quantity) + move.quantity);
  if (quantity === there.quantity) return there;
  const known = move.quantity > 0 ? valuedAt(there, there.avg_micros ?? null) : there;
  return { ...known, ...valueAfter(known, move), quantity };
}

export const averageOf = ({ avg_micros }: CostedStock): number => avg_micros ?? 0;

/** By as much as the others have changed. What nobody knew costs as much as these do now. */
export function shifted(cost: number | null, before: number, after: number): number | null {
  if (before === after) return cost;
  const next = before && cost ? cost + after - before : after;
  return next > 0 ? next : after || null;
}
