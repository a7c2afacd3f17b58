import { monthPeriod, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { openView } from '../../shell/currentView';
import type { ReportId } from '../load/reportIds';
import { createPeriodChoice } from '../period/chosenPeriod';

const PREFIX = 'laporan-';

/** The view of a report that has no other place. */
export const reportViewKey = (id: ReportId): string => PREFIX + id;

/** One choice for all of them, so that the next report tells about the same days. */
export const { choose: chooseReportDays, useChosen: useReportDays } = createPeriodChoice('7');
/** Taxes and books are told by the month, and the last one is what people file. */
export const { choose: chooseReportMonth, useChosen: useReportMonth } = createPeriodChoice('lastMonth');

export function openReport(id: ReportId, period?: ReportPeriod): void {
  if (period) {
    chooseReportDays(period);
    chooseReportMonth(period.preset === 'month' ? 'month' : monthPeriod(period.from, period.to));
  }
  openView(reportViewKey(id));
}
