import { addAmounts } from '@meradin/domain/money/amounts';
import type { BillFigures } from '@meradin/wire/bills/bills';

type Subtotals = readonly { line_subtotal: number }[];

/**
 * How far the standing lines lie above the subtotal that a till declares: it didn't know of some, or when below
 * zero, of a cancel. Net amounts may be a rupiah apart for each line, since part of a line was rounded here.
 */
export function unseenLines(figures: BillFigures, lines: Subtotals): number {
  const gap = addAmounts(lines.map(({ line_subtotal }) => line_subtotal)) - figures.subtotal;
  return Math.abs(gap) <= lines.length ? 0 : gap;
}

/**
 * What doesn't agree in the figures that a till declares; null when all does. Taxes and charges count as
 * declared. This is the place to work them out again, once tills and server compose totals with the same code.
 */
export function figuresFault(
  figures: BillFigures,
  lines: Subtotals,
): 'line_totals_mismatch' | 'grand_total_understated' | null {
  if (unseenLines(figures, lines) !== 0) return 'line_totals_mismatch';
  const total = addAmounts([
    figures.subtotal,
    -figures.discount_total,
    figures.tax_total,
    figures.service_charge_total,
    figures.tip_amount,
    figures.delivery_fee_minor ?? 0,
    figures.rounding_adjustment,
  ]);
  return figures.grand_total === total ? null : 'grand_total_understated';
}
