import { monthNameOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import type { ReportId } from '../load/reportIds';
import { type ChosenPeriod, createPeriodChoice } from '../period/chosenPeriod';

const PREFIX = 'laporan-';
/** Those that the till had before it had a list of them. */
const OWN_KEYS: Partial<Record<ReportId, string>> = { salesReport: 'penjualan', zreports: 'riwayatShift' };

export const reportViewKey = (id: ReportId): string => OWN_KEYS[id] ?? PREFIX + id;

/** One choice for all of them, so that the next report tells about the same days. */
export const { choose: chooseReportDays, useChosen: useReportDays } = createPeriodChoice('7');
/** Taxes and books are told by the month, and the last one is what people file. */
const taxMonth = createPeriodChoice('lastMonth');
/** What members hold is asked for while it moves. */
const heldMonth = createPeriodChoice('month');

const months = { tax: taxMonth, held: heldMonth } as const;
export type MonthOf = keyof typeof months;

export const useReportMonth = (of: MonthOf, today: string): ReportPeriod => months[of].useChosen(today);

const isMonthChosen = createStore(false, 'choice');
/** Whether somebody wants to see that very month, or it is only where reports begin. */
export const useHasChosenMonth = (): boolean => useStore(isMonthChosen);

export function chooseReportMonth(period: ChosenPeriod): void {
  isMonthChosen.set(true);
  for (const { choose } of Object.values(months)) choose(period);
}

export function openReport(id: ReportId, period?: ReportPeriod): void {
  if (period) {
    chooseReportDays(period);
    chooseReportMonth(period.preset === 'month' ? 'month' : monthNameOf(period.from));
  }
  openView(reportViewKey(id));
}
