import type { DashboardParams } from '../../api/reports/dashboard';
import type { ReportId } from '../../reports/load/reportIds';
import { type ReportLoad, useReport } from '../../reports/load/useReport';

/** The days and the outlet that the whole page is about, and what makes it ask again. */
export interface CardSource {
  params: DashboardParams;
  follows: unknown;
}

const neverEmpty = () => false;

export const useCard = <T>(
  id: ReportId,
  { params, follows }: CardSource,
  fetch: (params: DashboardParams) => Promise<T>,
): ReportLoad<T> => useReport({ id, params, fetch: () => fetch(params), isEmpty: neverEmpty, follows });
