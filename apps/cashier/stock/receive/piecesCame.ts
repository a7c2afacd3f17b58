import { type CameInBoth, cameInBoth, type PriceBasis } from '@meradin/domain/stock/dualReceive';
import { type DualUnitFacts, onShelf } from '@meradin/domain/stock/dualUnit';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { type PadUnit, padBaseQuantity } from '@meradin/domain/stock/stockUnits';
import { padMoney } from '../../kit/pad/padValue';

/** What is typed of goods that are weighed and counted in pieces, too, beside their weight. */
export interface PiecesCame {
  /** The shelf as it was when somebody turned to them. */
  facts: DualUnitFacts;
  pieces: string;
  basis: PriceBasis;
  /** How many old ones are still there, where the books have some weight but no pieces; null until somebody says it. */
  old: string | null;
}

export const noneCame = (facts: DualUnitFacts): PiecesCame => ({
  facts,
  pieces: '',
  basis: 'unit',
  old: null,
});

interface Typed {
  text: string;
  unit: PadUnit;
  both: PiecesCame;
}

export function bothOf({ text, unit, both }: Typed): CameInBoth {
  const grams = (padBaseQuantity(text, unit) ?? 0) * both.facts.gramFactor;
  return cameInBoth(both.facts, { pieces: padMoney(both.pieces), grams });
}

/** In the unit that the stock is kept in. */
export const weightOf = (line: Typed): number =>
  roundQuantity(bothOf(line).grams / line.both.facts.gramFactor);

/** As a delivery has it. What was only estimated isn't said. */
export function piecesGiven({ both }: { both: PiecesCame }) {
  const { facts, pieces, old } = both;
  const seen_quantity = String(roundQuantity(onShelf(facts).grams / facts.gramFactor));
  return {
    ...(padMoney(pieces) > 0 && { pieces: String(padMoney(pieces)) }),
    ...(old && { settle: { seen_quantity, old_pieces: String(padMoney(old)) } }),
  };
}
