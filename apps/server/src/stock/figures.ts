import { quantityText } from '../bills/lines.ts';
import type { Move } from './move.ts';

export interface Figures {
  quantity: number;
  pieces: number | null;
}

export const negative = ({ quantity, pieces }: Figures): Figures => ({
  quantity: -quantity,
  pieces: pieces && -pieces,
});

export const rounded = (quantity: number): number => Number(quantityText(quantity));

/** Of what is kept in one unit, nobody counts the pieces. */
export const plus = (pieces: number | null, more: number | null): number | null =>
  pieces === null && more === null ? null : rounded((pieces ?? 0) + (more ?? 0));

function add(move: Move, by: Figures): void {
  move.quantity = rounded(move.quantity + by.quantity);
  move.pieces = plus(move.pieces, by.pieces);
}

/**
 * How many are missing since they were there, of what a first count finds. The others had been sold before somebody wrote the
 * first delivery down, and were taken from that one after all.
 */
export const lostOf = (found: number, opening: Move): number =>
  Math.min(0, found + Math.max(0, opening.quantity));

function beginWith(opening: Move, count: Move): void {
  const lost = lostOf(count.quantity, opening);
  const by = { quantity: count.quantity - lost, pieces: lost ? null : count.pieces };
  opening.counted = rounded((opening.counted ?? opening.quantity) + by.quantity);
  add(opening, by);
  add(count, negative(by));
}

export interface Changed
  extends Partial<Pick<Move, 'counted' | 'mistyped' | 'unit_cost_micros' | 'cost_source'>> {
  id: string;
  /** By how much more have come. */
  by?: Figures;
}

/**
 * The same moves with one of them changed. Whoever has counted since has seen what was there, so they find so much less; the
 * first count says how many there were to begin with.
 */
export function withChange(moves: readonly Move[], { id, by, ...to }: Changed): Move[] {
  const after = moves.map((move) => ({ ...move }));
  const move = Object.assign(after.find((move) => move.id === id)!, to);
  if (!by) return after;
  add(move, by);
  const ofShelf = after.filter(({ outlet_id }) => outlet_id === move.outlet_id);
  const next = ofShelf.slice(ofShelf.indexOf(move) + 1).find(({ counted }) => counted !== null);
  if (next) add(next, negative(by));
  const first = next ?? move;
  const opening = ofShelf.slice(0, ofShelf.indexOf(first)).findLast(({ kind }) => kind === 'opening');
  if (opening && first.put_right !== null) beginWith(opening, first);
  return after;
}
