import type { ClosedShift } from '@meradin/wire/shift/shifts';
import { dateNow } from '../../api/http/serverClock';
import { drain } from '../../api/outbox/drain';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getLists } from '../../api/outbox/queue/lists';
import { discardWhere } from '../../api/outbox/queue/removal';
import { fetchZReportSummary, type XReport, type ZReportSummary } from '../../api/shift/shiftReports';
import {
  getCachedActiveShift,
  peekPriorShift,
  type Shift,
  saveCachedActiveShift,
  savePriorShift,
} from '../../api/shift/shifts';
import { clearCloseShiftNotice } from '../closeShiftNotice';
import { queuedOfShift } from '../running/queuedWrites';
import { forgetCount } from './count/storedCount';
import { provisionalZFromX } from './provisionalZ';
import type { CountedShift, SeenMoney, SentClose } from './sendClose';

export interface ClosedSummary {
  summary: ZReportSummary;
  /** The server has yet to learn of it, so the figures are this device's own. */
  isPending: boolean;
  /** How many sales and other money wait with it. */
  waiting: number;
}

/** Leaves the device as it should be after a close, and gives the report of the shift. */
export async function rememberClosed(
  sent: SentClose,
  about: {
    shift: Shift;
    closer: { staffName: string };
    counted: CountedShift;
    seen: SeenMoney;
    report: XReport;
  },
): Promise<ClosedSummary> {
  const { shift, counted, report } = about;
  const isPending = sent.kind === 'queued';
  const own = provisionalZFromX(report, counted, about.seen, {
    closed_at: dateNow().toISOString(),
    closed_by_name: about.closer.staffName,
  });
  const summary = isPending
    ? own
    : await fetchZReportSummary(resolveOrderId(shift.id)).catch(() => withAnswer(own, sent.closed));

  if (getCachedActiveShift(shift.device_id)?.id === shift.id) {
    void saveCachedActiveShift(shift.device_id, null);
  }
  void savePriorShift(shift.outlet_id, {
    shift_id: shift.id,
    closed_at: summary.closed_at,
    cashier_name: summary.cashier_name,
    closed_by_name: about.closer.staffName,
    auto_closed: false,
    opening_float: summary.opening_float,
    counted_cash: summary.counted_cash,
    in_drawer_minor: counted.cashCountSkipped ? undefined : summary.counted_cash,
    variance: summary.variance,
    net_sales_pretax: summary.net_sales_pretax,
    // What was opened without a connection knows of no other till.
    device_count: shift.device_count ?? peekPriorShift(shift.outlet_id)?.device_count,
  });
  settleShift(shift.id);
  const waiting = isPending ? queuedOfShift(getLists().queue, shift).length : 0;
  return { summary, isPending, waiting };
}

/** It is closed, by whomever: counts of it that the server had refused are settled with it. */
export function settleShift(shiftId: string): void {
  forgetCount(shiftId);
  clearCloseShiftNotice(shiftId);
  const refused = getLists().quarantine.filter(
    (entry) => entry.kind === 'closeShift' && entry.shiftId === shiftId,
  );
  // The sales of the next shift have waited for this one.
  if (refused.length > 0) void discardWhere((entry) => refused.includes(entry)).then(() => drain());
}

/** The report didn't come through, but the sums did. */
const withAnswer = (own: ZReportSummary, closed: ClosedShift | null): ZReportSummary =>
  closed ? { ...own, expected_cash: closed.expected_cash, variance: closed.variance } : own;
