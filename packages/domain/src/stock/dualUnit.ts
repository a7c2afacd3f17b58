import { normUnit, unitFactor } from '../costing/units.ts';
import { formatNumber } from '../money/formatIDR.ts';

/** What the server says of goods that are kept by weight and counted in pieces, too. */
export interface DualLevel {
  /** With what lies on open bills, as `pieces`. */
  quantity: string;
  held_in_open_bills: { qty: string; pieces?: string } | null;
  /** The parts of it that still lie on the shelf. */
  held_in_open_titipan?: { qty: string };
  reserved_for_preorders?: { qty: string };
  /** The unit of the quantity. */
  base_unit_label?: string;
  /** The word for one of them. Goods without it are kept in one unit. */
  piece_unit_label?: string;
  pieces?: string;
  avg_qty_per_piece?: string;
  nominal_qty_per_piece?: string;
  reorder_threshold_pieces?: number;
  stock_value_minor?: number;
}

/** Goods that are kept by weight and counted in pieces, too: three chickens, 4.2 kg. */
export interface DualUnitFacts {
  /** The word for one of them, such as "ekor". */
  label: string;
  /** With those on open bills. Whoever counts finds `pieces` less `heldPieces`, and likewise with the weight. */
  pieces: number;
  heldPieces: number;
  grams: number;
  heldGrams: number;
  /** How many grams are in one unit of the stock. */
  gramFactor: number;
  /** What one weighs: by what is there, and as somebody has set it. In grams. */
  avg: number | null;
  nominal: number | null;
  /** Few are left at this number. */
  minPieces: number | null;
  /** In rupiah, for whoever sees costs. */
  wacPerGram: number | null;
}

/** More of them in one line is a slip of the finger. */
export const DUAL_MAX_SALE_PIECES = 999;

/** "2 ekor"; nothing where nobody has said how many there were. */
export const piecesText = (dual: { label: string } | undefined, pieces: number | undefined): string =>
  dual && pieces ? `${formatNumber(pieces)} ${dual.label}` : '';

/** Null for what is no unit of weight. */
export function gramsPerUnit(unit: string | null | undefined): number | null {
  const factor = unitFactor(normUnit(unit), 'gram', []);
  return factor && Number(factor.num) / Number(factor.den);
}

/** On the shelf for customers who will fetch it: whoever counts finds it there. */
export const putAsideOf = ({ held_in_open_titipan, reserved_for_preorders }: DualLevel): number =>
  Number(held_in_open_titipan?.qty ?? 0) + Number(reserved_for_preorders?.qty ?? 0);

/** Undefined for goods that are kept in one unit. */
export function dualOf(level: DualLevel): DualUnitFacts | undefined {
  const { piece_unit_label: label, held_in_open_bills: held, stock_value_minor: value } = level;
  const gramFactor = gramsPerUnit(level.base_unit_label);
  if (!label || !gramFactor) return undefined;
  const inGrams = (quantity: string | undefined) =>
    Math.round(Number(quantity ?? 0) * gramFactor * 1e6) / 1e6;
  const grams = inGrams(level.quantity);
  const heldGrams = inGrams(String(Number(held?.qty ?? 0) - putAsideOf(level)));
  return {
    label,
    pieces: Number(level.pieces ?? 0),
    heldPieces: Number(held?.pieces ?? 0),
    grams,
    heldGrams,
    gramFactor,
    avg: inGrams(level.avg_qty_per_piece) || null,
    nominal: inGrams(level.nominal_qty_per_piece) || null,
    minPieces: level.reorder_threshold_pieces ?? null,
    wacPerGram: value && grams > heldGrams ? value / (grams - heldGrams) : null,
  };
}

/** Of goods that are kept by weight and counted in pieces, too. */
export interface BothFigures {
  quantity: number;
  /** Half a melon is one half. */
  pieces: number;
}

/** Of half a melon people say that there is one. */
export const wholePieces = ({ quantity, pieces }: BothFigures): number =>
  Math.max(Math.round(pieces), quantity > 0 && pieces > 1e-3 ? 1 : -Infinity) || 0;

/** What sales have taken. */
export interface Taken {
  quantity: number;
  /** Where somebody has said how many it was; `uncounted` is the quantity of the others. */
  pieces: number;
  uncounted: number;
}

/** How many are left then; undefined for goods that are kept in one unit. */
export function piecesAfter(level: DualLevel, { quantity, pieces, uncounted }: Taken): string | undefined {
  if (level.pieces === undefined) return undefined;
  const one = Number(level.avg_qty_per_piece ?? level.nominal_qty_per_piece ?? 0);
  const left = Number(level.pieces) - pieces - (one && uncounted / one);
  return String(wholePieces({ quantity: Number(level.quantity) - quantity, pieces: left }));
}

/** What one weighs, in grams. Once none is there, what somebody has set is all that is known. */
export function estPerPiece(
  facts: Pick<DualUnitFacts, 'pieces' | 'avg' | 'nominal'>,
): { g: number; source: 'live' | 'nominal' } | null {
  if (facts.pieces > 0 && facts.avg) return { g: facts.avg, source: 'live' };
  return facts.nominal ? { g: facts.nominal, source: 'nominal' } : null;
}

/** What is left after open bills. */
export const onShelf = ({ pieces, heldPieces, grams, heldGrams }: DualUnitFacts) => ({
  pieces: pieces - heldPieces,
  grams: grams - heldGrams,
});

/** Of all sizes of an item, what is left after open bills; undefined where nobody counts pieces. */
export function piecesLeft(sizes: Iterable<DualUnitFacts>): { pieces: number; label: string } | undefined {
  const all = [...sizes];
  const pieces = all.reduce((sum, size) => sum + onShelf(size).pieces, 0);
  return all[0] && { pieces, label: all[0].label };
}

/** Where pieces and weight can't both be true, somebody has to look. */
export function dualNeedsSettle(facts: DualUnitFacts): 'pieces_gone' | 'weight_gone' | null {
  const { pieces, grams } = onShelf(facts);
  if (pieces <= 0 && grams > 0) return 'pieces_gone';
  return pieces > 0 && grams <= 0 ? 'weight_gone' : null;
}

export function dualStatus(facts: DualUnitFacts): 'out' | 'recount' | 'low' | 'ok' {
  const { pieces, grams } = onShelf(facts);
  if (pieces <= 0 && grams <= 0) return 'out';
  if (dualNeedsSettle(facts)) return 'recount';
  return facts.minPieces !== null && pieces <= facts.minPieces ? 'low' : 'ok';
}
