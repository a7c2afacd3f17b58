import { addDays } from '@meradin/domain/schedule/businessDay';
import { periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { createStore, useStore } from '../platform/createStore';

export const DASHBOARD_RANGES = ['today', 'week', 'month', 'lastMonth'] as const;
export type DashboardRange = (typeof DASHBOARD_RANGES)[number] | ReportPeriod;

const chosen = createStore<DashboardRange>('today');
export const chooseRange = chosen.set;
export const useRange = () => useStore(chosen);

/** Weeks begin on Monday. */
export function dashboardPeriod(range: DashboardRange, today: string): ReportPeriod {
  if (typeof range !== 'string') return range;
  if (range !== 'week') return periodOf(range, today)!;
  const sinceMonday = (new Date(today).getUTCDay() + 6) % 7;
  return { preset: 'custom', from: addDays(today, -sinceMonday), to: today };
}
