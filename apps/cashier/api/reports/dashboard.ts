/*
 * Fetches the four parts of the dashboard, each with its own request, so one can fail without the
 * others. They share one query builder.
 */
import type {
  DashboardAttention,
  DashboardFigures,
  DashboardPromotions,
  DashboardStaff,
} from '@meradin/wire/reports/dashboard';
import { apiFetch } from '../http/client';
import type { SalesReportParams } from './salesReports';

export interface DashboardParams extends SalesReportParams {
  /** The days are a month, or what has come of it. */
  of?: 'month' | undefined;
}

/**
 * Missing or empty values are left out: with just an outlet "a" the query is outlet_id=a, and with
 * nothing it is empty.
 */
const queryOf = ({ from, to, outletId, of }: Partial<DashboardParams>): string =>
  `${new URLSearchParams({
    ...(from && { from }),
    ...(to && { to }),
    ...(outletId && { outlet_id: outletId }),
    ...(of && { of }),
  })}`;

export const fetchDashboardFigures = (params: DashboardParams) =>
  apiFetch<DashboardFigures>(`/v1/dashboard/figures?${queryOf(params)}`);

/**
 * Takes no days, unlike its neighbours, so only the outlet can narrow it.
 */
export const fetchDashboardAttention = (outletId?: string) =>
  apiFetch<DashboardAttention>(`/v1/dashboard/attention?${queryOf({ outletId })}`);

export const fetchDashboardStaff = (params: DashboardParams) =>
  apiFetch<DashboardStaff>(`/v1/dashboard/staff?${queryOf(params)}`);

export const fetchDashboardPromotions = (params: DashboardParams) =>
  apiFetch<DashboardPromotions>(`/v1/dashboard/promotions?${queryOf(params)}`);
