/*
 * Fetches the reports on customers: cohorts, RFM, points and prepaid balances. Most are single
 * requests; the saldo view joins four of them into one object.
 */
import type {
  CustomerCohorts,
  PointsMonth,
  Rfm,
  SaldoBalances,
  SaldoMonth,
  SaldoMovementRow,
  SaldoSummary,
} from '@meradin/wire/reports/customerReports';
import { apiFetch } from '../http/client';
import { type DaysParams, daysQuery } from './daysQuery';

export const fetchCustomerCohorts = (months: number) =>
  apiFetch<CustomerCohorts>(`/v1/reports/customer-cohorts?months=${months}`);

export const fetchRfm = () => apiFetch<Rfm>('/v1/reports/rfm');

export const fetchPointsMonth = (month: string) =>
  apiFetch<PointsMonth>(`/v1/loyalty/points-month?month=${encodeURIComponent(month)}`);

/**
 * Without a cursor the parameter is left out altogether, not sent empty.
 */
export const fetchSaldoBalances = (cursor?: string) =>
  apiFetch<SaldoBalances>(
    `/v1/stored-value/balances${cursor ? `?cursor=${encodeURIComponent(cursor)}` : ''}`,
  );

export interface Saldo {
  summary: SaldoSummary;
  month: SaldoMonth;
  days: SaldoMovementRow[];
  balances: SaldoBalances;
}

/** What members have paid ahead: now, over a month, day by day, and each of them. */
export async function fetchSaldo(month: string, days: DaysParams): Promise<Saldo> {
  // The four requests run side by side, and one that fails rejects them all. The balances are
  // asked without a cursor, so further ones need fetchSaldoBalances with a cursor of their own.
  const [summary, ofMonth, { rows }, balances] = await Promise.all([
    apiFetch<SaldoSummary>('/v1/stored-value/summary'),
    apiFetch<SaldoMonth>(`/v1/stored-value/month?month=${encodeURIComponent(month)}`),
    apiFetch<{ rows: SaldoMovementRow[] }>(`/v1/stored-value/movements?${daysQuery(days)}&group=day`),
    fetchSaldoBalances(),
  ]);
  return { summary, month: ofMonth, days: rows, balances };
}
