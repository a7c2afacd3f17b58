import { type DualUnitFacts, estPerPiece } from './dualUnit.ts';

/** What a price on an invoice is for: a kilogram, one of them, or all that came. */
export type PriceBasis = 'unit' | 'piece' | 'total';

export interface CameInBoth {
  pieces: number;
  grams: number;
  /** Nobody has counted or weighed that one. */
  estimated: 'pieces' | 'grams' | null;
}

/** Of goods that are weighed and counted: whoever types one of the figures gets the other, where anybody can know it. */
export function cameInBoth(facts: DualUnitFacts, typed: { pieces: number; grams: number }): CameInBoth {
  const { pieces, grams } = typed;
  const one = estPerPiece(facts)?.g ?? 0;
  if (pieces > 0 && grams <= 0) return { pieces, grams: Math.round(pieces * one), estimated: 'grams' };
  if (grams > 0 && pieces <= 0 && one > 0) {
    return { pieces: Math.max(1, Math.round(grams / one)), grams, estimated: 'pieces' };
  }
  return { pieces, grams, estimated: null };
}

/** Most likely a figure is wrong: one weighs less than half of what the others do, or more than twice that. */
export function isOddWeight({ avg }: DualUnitFacts, { pieces, grams, estimated }: CameInBoth): boolean {
  if (estimated || !avg || pieces <= 0 || grams <= 0) return false;
  const one = grams / pieces;
  return one < avg / 2 || one > avg * 2;
}

/** The same money for something else; null where nobody knows how much of that came. */
export function priceFor(
  total: number,
  basis: PriceBasis,
  { pieces, units }: { pieces: number; units: number },
): number | null {
  const parts = { total: 1, piece: pieces, unit: units }[basis];
  return parts > 0 ? Math.round(total / parts) : null;
}
