import { type PeriodPreset, periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';

/** A preset moves on with the days, so that only chosen dates are kept as dates. */
export type ChosenPeriod = Exclude<PeriodPreset, 'custom'> | ReportPeriod;

/** The days that a report is about, as long as the till runs. */
export function createPeriodChoice(first: ChosenPeriod) {
  const chosen = createStore(first);
  return {
    choose: chosen.set,
    useChosen(today: string): ReportPeriod {
      const period = useStore(chosen);
      return typeof period === 'string' ? periodOf(period, today)! : period;
    },
  };
}

export const { choose: choosePeriod, useChosen: useChosenPeriod } = createPeriodChoice('today');

/** Leads from a figure elsewhere to what is behind it. */
export function openSalesReport(period: ChosenPeriod): void {
  choosePeriod(period);
  openView('penjualan');
}
