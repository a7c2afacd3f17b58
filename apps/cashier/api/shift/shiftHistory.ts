/*
 * Fetches a page of the Z history for a date range; without an outletId the query names no outlet.
 */
import type { ZHistoryPage } from '@meradin/wire/shift/shiftHistory';
import { apiFetch } from '../http/client';
import type { SalesReportParams } from '../reports/salesReports';

export const fetchZReportsRange = ({ from, to, outletId }: SalesReportParams) =>
  apiFetch<ZHistoryPage>(
    `/v1/reports/shifts?${new URLSearchParams({ from, to, ...(outletId && { outlet_id: outletId }) })}`,
  );
