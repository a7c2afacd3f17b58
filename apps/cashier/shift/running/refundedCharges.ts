import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';

/** Tips are shared by this figure, so it leaves out what went back. */
export const tipsKept = ({ tips, refunded_tips = 0 }: Pick<ShiftFigures, 'tips' | 'refunded_tips'>): number =>
  tips - refunded_tips;

/** The taxes and charges in what was given back: without them the other rows don't come to the total. */
export const refundedCharges = (report: ShiftFigures): number =>
  report.net_sales -
  report.net_sales_pretax -
  (report.taxes + report.service_charges + report.delivery_fees + tipsKept(report) + report.rounding);
