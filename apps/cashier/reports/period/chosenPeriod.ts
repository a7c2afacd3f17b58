import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import { type PeriodPreset, periodOf, type ReportPeriod } from './reportPeriod';

/** A preset moves on with the days, so that only chosen dates are kept as dates. */
type Chosen = Exclude<PeriodPreset, 'custom'> | ReportPeriod;

const chosen = createStore<Chosen>('today');

export const choosePeriod = (period: Chosen) => chosen.set(period);

/** Leads from a figure elsewhere to what is behind it. */
export function openSalesReport(period: Chosen): void {
  choosePeriod(period);
  openView('penjualan');
}

export function useChosenPeriod(today: string): ReportPeriod {
  const period = useStore(chosen);
  return typeof period === 'string' ? periodOf(period, today)! : period;
}
