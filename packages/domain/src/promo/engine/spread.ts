import type { MoneyMinor } from '../../money/amounts.ts';
import { largestRemainder } from '../../money/largestRemainder.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import type { PromoTake } from './comboLines.ts';
import { firstById } from './lineViews.ts';
import type { BillLine } from './readBill.ts';
import type { EnginePromotion, PromoUnit } from './types.ts';

/** Shares one amount over the lines by what they cost. */
export function spreadGross(
  promotion: EnginePromotion,
  amount: MoneyMinor,
  lines: readonly BillLine[],
): PromoUnit[] {
  const weights = lines.map((line) => line.lineGross);
  const shares = largestRemainder(amount, weights);
  return lines
    .map((line, index) => pieceOn(line, promotion, line.qty, shares[index]!, false))
    .filter((piece) => piece !== null);
}

/** The pieces of a rule on units; `grosses` holds the discount of each take. */
export function fromTakes(
  promotion: EnginePromotion,
  takes: readonly PromoTake[],
  grosses: readonly MoneyMinor[],
  free: boolean,
  lines: readonly BillLine[],
): PromoUnit[] {
  const lineOf = firstById(lines);
  return takes
    .map((take, index) => pieceOn(lineOf.get(take.lineId), promotion, take.units, grosses[index]!, free))
    .filter((piece) => piece !== null);
}

function pieceOn(
  line: BillLine | undefined,
  promotion: EnginePromotion,
  units: number,
  discountGross: MoneyMinor,
  free: boolean,
): PromoUnit | null {
  // A line that costs nothing has nothing to take off, and no proportion of net to gross either.
  if (!line || discountGross <= 0 || line.lineGross <= 0) return null;
  const discountNet = mulDivHalfUp(discountGross, line.lineNet, line.lineGross);
  return { lineId: line.id, promotionId: promotion.id, units, discountNet, discountGross, free };
}
