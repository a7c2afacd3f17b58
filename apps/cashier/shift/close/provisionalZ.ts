/*
 * Builds a closing report from the running one and the count, without asking the server.
 * Reconciliation is worked out locally, after countsByNow has related the typed amounts to the
 * money seen while counting.
 */
import { countsByNow, localReconciliation } from '@meradin/domain/shift/noncashReconciliation';
import type { XReport, ZReportSummary } from '../../api/shift/shiftReports';
import type { CountedShift, SeenMoney } from './sendClose';

/** The report of a closed shift as this device knows it, until the server has made its own. */
export function provisionalZFromX(
  report: XReport,
  counted: CountedShift,
  seen: SeenMoney,
  closed: Pick<ZReportSummary, 'closed_at' | 'closed_by_name'>,
): ZReportSummary {
  // Takes three fields out so that the spread below doesn't carry them into the summary.
  const {
    cash_sales: _cash,
    variance_threshold_minor: _threshold,
    noncash_reconcile: _classes,
    ...figures
  } = report;
  const isSkipped = counted.cashCountSkipped === true;
  // Later fields override the copied figures. Counting 480,000 against 500,000 expected gives a
  // variance of −20,000.
  return {
    ...figures,
    shift_id: counted.shiftId,
    ...closed,
    counted_cash: counted.countedCash,
    variance: counted.countedCash - report.expected_cash,
    is_end_of_day: counted.isEndOfDay,
    cash_count_skipped: isSkipped && report.expected_cash === 0,
    cash_count_skipped_with_cash: isSkipped && report.expected_cash !== 0,
    noncash_reconciliation: localReconciliation(
      report,
      counted.noncashCounts && countsByNow(counted.noncashCounts, seen.noncash, report),
    ),
  };
}
