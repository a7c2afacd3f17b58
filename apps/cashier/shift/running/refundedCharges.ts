import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';
import type { Translate } from '../../i18n/translate';

/** Tips are shared by this figure, so it leaves out what went back. */
export const tipsKept = ({ tips, refunded_tips = 0 }: Pick<ShiftFigures, 'tips' | 'refunded_tips'>): number =>
  tips - refunded_tips;

/**
 * All that was given back beside the goods: without it the other rows don't come to the total. Where nobody has paid taxes,
 * it isn't called so; reports that were closed before don't know what went back of them.
 */
export function refundedCharges(report: ShiftFigures, t: Translate): [label: string, amount: number] {
  const { taxes, refunded_taxes, service_charges, delivery_fees, rounding } = report;
  const charged = taxes + service_charges + delivery_fees + tipsKept(report) + rounding;
  const isTaxed = taxes !== 0 || refunded_taxes !== 0;
  return [
    t(isTaxed ? 'closeShift.z.refundedCharges' : 'closeShift.z.refundedUntaxed'),
    report.net_sales - report.net_sales_pretax - charged,
  ];
}
