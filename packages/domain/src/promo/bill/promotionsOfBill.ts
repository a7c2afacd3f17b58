import { isFixedCartLine, isPaketComponent, lineDiscountGross, lineGross } from '../../bill/billLine.ts';
import type { TaxContext } from '../../bill/cartTotals.ts';
import { rateBp } from '../../bill/lineTaxBreakdown.ts';
import type { TaxedLine } from '../../bill/taxContext.ts';
import type { MoneyMinor } from '../../money/amounts.ts';
import { extractInclusiveTax } from '../../money/percent.ts';
import { type ClockedOutlet, outletClock } from '../../schedule/businessDay.ts';
import { evaluatePromotions } from '../engine/evaluatePromotions.ts';
import type { PromoEngineLine, PromoEngineResult } from '../engine/types.ts';
import { askedOf, type BillContext, type GivenPromotion } from './paidBy.ts';

export interface OrderedLine extends TaxedLine {
  /** Missing: at this moment. */
  orderedAt?: string | undefined;
}

export interface BillPromotions {
  result: PromoEngineResult;
  /** What they take off each line, with its tax where the price includes it. */
  byLine: ReadonlyMap<string, MoneyMinor>;
}

/** The lines of a bill as promotions see them. */
export const promoLines = <Line extends OrderedLine>(
  lines: readonly Line[],
  context: TaxContext<Line>,
  at: string,
): PromoEngineLine[] =>
  lines.map((line) => {
    const listed = lineGross(line);
    const gross = listed - lineDiscountGross(line, listed);
    const taxBp = context.inclusiveForLine(line)
      ? (context.rulesForLine(line) ?? []).reduce((sum, rule) => sum + rateBp(rule), 0)
      : 0;
    const qty = line.qty || 1;
    return {
      id: line.id,
      itemId: line.isOpenItem || isPaketComponent(line) ? '' : (line.itemId ?? ''),
      variantId: '',
      categoryId: '',
      qty: line.qty,
      weighed: Boolean(line.qtyUnitLabel),
      fixed: isFixedCartLine(line),
      unitGross: Math.floor(gross / qty),
      listUnitGross: line.price,
      lineGross: gross,
      lineNet: taxBp ? extractInclusiveTax(gross, taxBp, 'half_up').base : gross,
      ...(taxBp > 0 && { taxBp }),
      orderedAt: line.orderedAt ?? at,
    };
  });

/** What the given promotions take off a bill: the same at the till and on the server. */
export function promotionsOfBill(
  lines: readonly PromoEngineLine[],
  given: readonly GivenPromotion[],
  ctx: BillContext,
): BillPromotions {
  const result = evaluatePromotions({
    lines,
    selectedIds: given.map(({ promotion }) => promotion.id),
    ...askedOf(given, ctx),
  });
  const byLine = new Map<string, MoneyMinor>();
  for (const { lineId, discountGross } of result.units)
    byLine.set(lineId, (byLine.get(lineId) ?? 0) + discountGross);
  return { result, byLine };
}

/** By which days and hours an outlet's offers run. */
export function promoClock(outlet: ClockedOutlet | undefined) {
  const { utcOffsetMin, cutoffSeconds } = outletClock(outlet);
  return { utcOffsetMin, dayCutoffMin: Math.floor(cutoffSeconds / 60) };
}
