import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import type { BillFigures, BillTerms } from '@meradin/wire/bills/bills';
import { grossOf, isTime } from './lines.ts';
import type { OrderItemRow } from './rows.ts';

type Told = Pick<BillFigures, 'subtotal'> & Pick<BillTerms, 'lines_gross_minor'>;

/**
 * How far the standing lines lie above those that a till has seen: it didn't know of some, or when below zero, of a
 * cancel. Parts of a dish may be a rupiah apart.
 */
export function unseenLines(
  { lines_gross_minor, subtotal }: Told,
  lines: readonly OrderItemRow[],
  worked: CartTotals,
): number {
  const ordered = addAmounts(lines.map(({ line_subtotal }) => line_subtotal));
  const gaps =
    lines_gross_minor === undefined
      ? // An earlier version only tells the amount without tax: by the taxes of today, or by those of the order.
        [worked.subtotal - subtotal, ordered - subtotal]
      : [addAmounts(lines.map(grossOf)) - lines_gross_minor];
  const gap = gaps.reduce((least, each) => (Math.abs(each) < Math.abs(least) ? each : least));
  return Math.abs(gap) <= lines.length ? 0 : gap;
}

export type FiguresFault = 'line_totals_mismatch' | 'grand_total_understated' | 'bill_charges_differ';

/**
 * What doesn't agree in the figures that a till declares with those worked out here; null when all does. A guest's part is
 * what their bill fell by, where `left` lines stay: each of them may be rounded otherwise without it.
 */
export function figuresFault(
  figures: BillFigures & Told,
  lines: readonly OrderItemRow[],
  worked: CartTotals,
  left = 0,
): FiguresFault | null {
  if (unseenLines(figures, lines, worked) !== 0) return 'line_totals_mismatch';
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
  const slack = 2 * (lines.length + left) + 2;
  const isNear = (declared: number, own: number) => Math.abs(declared - own) <= slack;
  const step = worked.roundingStep;
  // A part bears the rounding of the whole bill, less that of those who stay.
  const steps = left > 0 ? 2 : 1;
  const codes = Object.entries(figures.taxes_by_code ?? {});
  const agrees =
    isNear(figures.subtotal, worked.subtotal) &&
    isNear(figures.discount_total, worked.discount) &&
    isNear(figures.tax_total, worked.taxTotal) &&
    (left === 0 || codes.every(([code, amount]) => isNear(amount, worked.taxByCode.get(code) ?? 0))) &&
    isNear(figures.service_charge_total, worked.serviceCharge) &&
    // At the edge of a step, that rupiah moves the rounded total by a whole one.
    Math.abs(grand_total - worked.totalRounded) <= step + slack &&
    Math.abs(rounding) <= steps * step + slack;
  return agrees ? null : 'bill_charges_differ';
}

/** Each tax of a bill by the weight of `amounts`: together they make its `tax_total`, to the rupiah. */
export function taxesOf(
  tax_total: number,
  amounts: readonly (readonly [string, number])[],
): BillFigures['taxes_by_code'] {
  const weights = amounts.map(([, amount]) => amount);
  if (tax_total !== 0 && !weights.some((weight) => weight > 0)) return undefined;
  const shares = largestRemainder(tax_total, weights);
  return Object.fromEntries(amounts.map(([code], at) => [code, shares[at]!]));
}

/** What each line costs without tax, moved so that together they make the subtotal that was paid. */
export function netsOf(subtotal: number, lines: readonly OrderItemRow[], nets: readonly number[]) {
  const missing = subtotal - addAmounts(nets);
  if (missing === 0) return nets;
  // The price of played time stands.
  const goods = nets.map((net, at) => (isTime(lines[at]!) ? 0 : net));
  const shares = largestRemainder(addAmounts(goods) + missing, goods);
  return nets.map((net, at) => (isTime(lines[at]!) ? net : shares[at]!));
}
