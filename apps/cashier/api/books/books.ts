/*
 * Builds the request paths of the accounting reports and hands them to `apiFetch`; no copy is kept
 * here. Reports of a moment take one day as `as_of`, those of a period the range that `daysQuery`
 * writes. A failed request rejects to the caller, except that of the unlinked debts.
 */
import type { ApAgingReport, ArAgingReport, UnlinkedDebt } from '@meradin/wire/books/aging';
import type {
  BalanceSheet,
  BooksAccount,
  CashFlow,
  Ledger,
  ProfitAndLoss,
  TrialBalance,
} from '@meradin/wire/books/books';
import { apiFetch } from '../http/client';
import { type DaysParams, daysQuery } from '../reports/daysQuery';

const asOf = (day: string) => `as_of=${encodeURIComponent(day)}`;

export const fetchPl = (params: DaysParams) =>
  apiFetch<ProfitAndLoss>(`/v1/accounting/pl?${daysQuery(params)}`);

/** The following three are of the whole business. */
export const fetchBalanceSheet = (day: string) =>
  apiFetch<BalanceSheet>(`/v1/accounting/balance-sheet?${asOf(day)}`);

export const fetchTrialBalance = (day: string) =>
  apiFetch<TrialBalance>(`/v1/accounting/trial-balance?${asOf(day)}`);

export const fetchCashFlow = ({ from, to }: DaysParams) =>
  apiFetch<CashFlow>(`/v1/accounting/cash-flow?${daysQuery({ from, to })}`);

/**
 * A reply without `accounts` counts as an empty list; a failed request still rejects.
 */
export const fetchLedgerAccounts = async (): Promise<BooksAccount[]> =>
  (await apiFetch<{ accounts?: BooksAccount[] }>('/v1/accounting/accounts')).accounts ?? [];

export const fetchLedger = (accountId: string, params: DaysParams) =>
  apiFetch<Ledger>(`/v1/accounting/ledger?account_id=${encodeURIComponent(accountId)}&${daysQuery(params)}`);

export interface ArAging {
  aging: ArAgingReport;
  /** Null when nobody could say whether there are any. */
  unlinked: UnlinkedDebt[] | null;
}

/**
 * Both requests start together. Without the aging report the whole call rejects, while a failure
 * of the second is caught on its own and gives null. A reply without `orders` gives an empty list,
 * so "none" and "unknown" stay apart.
 */
export async function fetchArAging(day: string): Promise<ArAging> {
  const [aging, unlinked] = await Promise.all([
    apiFetch<ArAgingReport>(`/v1/customers/debts/aging?${asOf(day)}`),
    apiFetch<{ orders?: UnlinkedDebt[] }>('/v1/customers/debts/unlinked').then(
      ({ orders = [] }) => orders,
      () => null,
    ),
  ]);
  return { aging, unlinked };
}

export const fetchApAging = (day: string) =>
  apiFetch<ApAgingReport>(`/v1/purchasing/payables/aging?${asOf(day)}`);
