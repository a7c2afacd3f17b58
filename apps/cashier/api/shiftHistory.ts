import type { ZHistoryPage } from '@meradin/wire/shiftHistory';
import { apiFetch } from './http/client';
import type { SalesReportParams } from './salesReports';

export const fetchZReportsRange = ({ from, to, outletId }: SalesReportParams) =>
  apiFetch<ZHistoryPage>(
    `/v1/reports/shifts?${new URLSearchParams({ from, to, ...(outletId && { outlet_id: outletId }) })}`,
  );
