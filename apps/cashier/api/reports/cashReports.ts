/*
 * Fetches the cash statement for a range of days, and joins two dashboard calls into one view of
 * the present.
 */
import type { CashStatement, OpenDrawer, OperationStats } from '@meradin/wire/reports/cashReports';
import { apiFetch } from '../http/client';
import { type DaysParams, daysQuery } from './daysQuery';

export const fetchCashStatement = (params: DaysParams) =>
  apiFetch<CashStatement>(`/v1/reports/cash-statement?${daysQuery(params)}`);

export interface Operasional {
  stats: OperationStats;
  shifts: OpenDrawer[];
}

/** What is going on right now. */
export async function fetchOperasional(): Promise<Operasional> {
  // Both are asked at once, and either failing rejects the whole. Missing shifts become an empty
  // list.
  const [{ stats }, { shifts = [] }] = await Promise.all([
    apiFetch<{ stats: OperationStats }>('/v1/dashboard/stats'),
    apiFetch<{ shifts?: OpenDrawer[] }>('/v1/dashboard/active-shifts'),
  ]);
  return { stats, shifts };
}
