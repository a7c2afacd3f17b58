/*
 * Turns the year and month of a tax query into the span of days and outlets that the reports read.
 */
import { monthPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { MonthQuery } from '@meradin/wire/reports/taxReports';
import type { BusinessCall } from '../../core/call.ts';
import { outletsOf } from '../salesReports.ts';
import type { SalesSpan } from '../soldWithin.ts';

const LATER_THAN_ALL = '9999-12-31';

/** A calendar month of business days, also when it isn't over. */
export function monthOf(call: BusinessCall, { year, month, outlet_id }: MonthQuery): SalesSpan {
  // The month is padded, so that 3 gives 2026-03-01 and not 2026-3-01.
  const { from, to } = monthPeriod(`${year}-${String(month).padStart(2, '0')}-01`, LATER_THAN_ALL);
  return { outlets: outletsOf(call, outlet_id), from, to };
}
