import type {
  DashboardAttention,
  DashboardFigures,
  DashboardPromotions,
  DashboardStaff,
} from '@meradin/wire/reports/dashboard';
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

export const fetchDashboardStaff = (params: SalesReportParams) =>
  apiFetch<DashboardStaff>(`/v1/dashboard/staff?${queryOf(params)}`);

export const fetchDashboardPromotions = (params: SalesReportParams) =>
  apiFetch<DashboardPromotions>(`/v1/dashboard/promotions?${queryOf(params)}`);
