/*
 * Reads the tax reports of one month, all with the query that monthQuery builds.
 */
import type { MonthReconciliation, Pb1Report, TaxPayableReport } from '@meradin/wire/reports/taxReports';
import { apiFetch } from '../http/client';

export interface MonthParams {
  year: number;
  /** 1 to 12. */
  month: number;
  /** All outlets when missing. */
  outletId?: string | undefined;
}

/**
 * The month goes out without a leading zero: March 2026 becomes year=2026&month=3. Date.getMonth()
 * counts from 0, so a caller who starts from a Date has to add 1.
 */
export const monthQuery = ({ year, month, outletId }: MonthParams): string =>
  `${new URLSearchParams({ year: `${year}`, month: `${month}`, ...(outletId && { outlet_id: outletId }) })}`;

export const fetchPb1Report = (params: MonthParams) =>
  apiFetch<Pb1Report>(`/v1/reports/pb1?${monthQuery(params)}`);

/** Always of the whole business. */
export const fetchTaxPayable = ({ year, month }: MonthParams) =>
  apiFetch<TaxPayableReport>(`/v1/reports/tax-payable?${monthQuery({ year, month })}`);

export const fetchMonthReconciliation = (params: MonthParams) =>
  apiFetch<MonthReconciliation>(`/v1/reports/month-reconciliation?${monthQuery(params)}`);
