import type { ShiftFigures } from '@meradin/wire/shift/shiftReports';

/** The taxes and charges in what was given back: without them the other rows don't come to the total. */
export const refundedCharges = (report: ShiftFigures): number =>
  report.net_sales -
  report.net_sales_pretax -
  (report.taxes + report.service_charges + report.delivery_fees + report.tips + report.rounding);
