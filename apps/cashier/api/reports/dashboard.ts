import type { DashboardAttention, DashboardFigures } from '@meradin/wire/reports/dashboard';
import { apiFetch } from '../http/client';
import type { SalesReportParams } from './salesReports';

const queryOf = (params: Partial<SalesReportParams>): string => {
  const { from, to, outletId } = params;
  return `${new URLSearchParams({ ...(from && { from }), ...(to && { to }), ...(outletId && { outlet_id: outletId }) })}`;
};

export const fetchDashboardFigures = (params: SalesReportParams) =>
  apiFetch<DashboardFigures>(`/v1/dashboard/figures?${queryOf(params)}`);

export const fetchDashboardAttention = (outletId?: string) =>
  apiFetch<DashboardAttention>(`/v1/dashboard/attention?${queryOf({ outletId })}`);
