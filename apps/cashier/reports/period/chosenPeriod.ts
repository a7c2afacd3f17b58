import { type PeriodName, periodAsOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';

export type ChosenPeriod = PeriodName | ReportPeriod;

/** What a report is about, as long as somebody looks at it. Its days are worked out when they are asked for. */
export function createPeriodChoice(first: ChosenPeriod) {
  const chosen = createStore(first, 'choice');
  return { choose: chosen.set, useChosen: (today: string) => periodAsOf(useStore(chosen), today) };
}

export const { choose: choosePeriod, useChosen: useChosenPeriod } = createPeriodChoice('today');

/** Leads from a figure elsewhere to what is behind it. */
export function openSalesReport(period: ChosenPeriod): void {
  choosePeriod(period);
  openView('penjualan');
}
