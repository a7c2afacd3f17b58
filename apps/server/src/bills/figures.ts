import type { CartTotals } from '@meradin/domain/bill/cartTotals';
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

export type FiguresFault = 'line_totals_mismatch' | 'grand_total_understated' | 'bill_charges_differ';

/** What doesn't agree in the figures that a till declares with those worked out here; null when all does. */
export function figuresFault(
  figures: BillFigures,
  lines: Subtotals,
  worked: CartTotals,
): FiguresFault | null {
  if (unseenLines(figures, lines) !== 0) return 'line_totals_mismatch';
  const { rounding_adjustment: rounding, grand_total } = figures;
  const unrounded = addAmounts([
    figures.subtotal,
    -figures.discount_total,
    figures.tax_total,
    figures.service_charge_total,
    figures.tip_amount,
    figures.delivery_fee_minor ?? 0,
  ]);
  if (grand_total !== unrounded + rounding) return 'grand_total_understated';
  // The same discount with its taxes may lie a rupiah beside this one, for each line and each charge.
  const slack = 2 * lines.length + 2;
  const isNear = (declared: number, own: number) => Math.abs(declared - own) <= slack;
  const agrees =
    isNear(figures.subtotal, worked.subtotal) &&
    isNear(figures.discount_total, worked.discount) &&
    isNear(figures.tax_total, worked.taxTotal) &&
    isNear(figures.service_charge_total, worked.serviceCharge) &&
    // At the edge of a step, that rupiah moves the rounded total by a whole one.
    Math.abs(grand_total - worked.totalRounded) <= worked.roundingStep + slack &&
    Math.abs(rounding) <= worked.roundingStep;
  return agrees ? null : 'bill_charges_differ';
}
