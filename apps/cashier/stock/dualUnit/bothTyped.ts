import { type CountedBoth, countInBoth } from '@meradin/domain/stock/dualCount';
import { type DualUnitFacts, estPerPiece, onShelf } from '@meradin/domain/stock/dualUnit';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { type PadUnit, padBaseQuantity } from '@meradin/domain/stock/stockUnits';

/** What somebody types who counts chickens: their number, and their weight where there are scales. */
export interface BothTyped {
  /** The shelf as it was when somebody turned to it. */
  facts: DualUnitFacts;
  pieces: string;
  /** Only the number was wrong. */
  keepsWeight?: boolean | undefined;
}

/** As a count keeps it: the weight in the unit of the stock. */
export interface FoundBoth {
  quantity: number;
  pieces: number;
  isWeighed: boolean;
  isCounted: boolean;
  keepsWeight?: boolean | undefined;
  estimated: CountedBoth['estimated'];
}

interface Typed {
  text: string;
  unit: PadUnit;
  both: BothTyped;
}

/**
 * Null while nothing is typed; "weigh" where nobody can know what so many weigh. Of what was thrown away, the shelf
 * says only that.
 */
export function foundBoth({ text, unit, both }: Typed, isWaste = false): FoundBoth | 'weigh' | null {
  const { facts, keepsWeight } = both;
  const weight = padBaseQuantity(text, unit);
  const pieces = both.pieces === '' ? null : Number(both.pieces);
  if (weight === null && pieces === null) return null;
  const shelf = onShelf(facts);
  const counted = countInBoth(
    [{ weight: weight === null ? null : weight * facts.gramFactor, pieces, keepsWeight }],
    isWaste ? { weight: 0, pieces: 0 } : { weight: shelf.grams, pieces: shelf.pieces },
    estPerPiece(facts)?.g ?? 0,
  );
  if (!counted) return 'weigh';
  return {
    quantity: roundQuantity(counted.weight / facts.gramFactor),
    pieces: counted.pieces,
    isWeighed: weight !== null,
    isCounted: pieces !== null,
    keepsWeight,
    estimated: counted.estimated,
  };
}

/** As a recount of one shelf has it. */
export function recountOf(found: FoundBoth, { facts }: BothTyped) {
  const { quantity, pieces, isWeighed, isCounted, keepsWeight } = found;
  return {
    ...(isWeighed && { count_to: String(quantity) }),
    ...(isCounted && { count_to_pieces: String(pieces) }),
    // Where none is left, nothing weighs anything.
    ...(!isWeighed && pieces > 0 && { keep_weight: keepsWeight || pieces === onShelf(facts).pieces }),
  };
}

/** Somebody says that the number is right. Undefined of what is kept in one unit. */
export const asBooked = ({ quantity, pieces }: { quantity: number; pieces?: number | undefined }) =>
  pieces === undefined
    ? undefined
    : ({ quantity, pieces, isWeighed: false, isCounted: true, estimated: null } satisfies FoundBoth);
