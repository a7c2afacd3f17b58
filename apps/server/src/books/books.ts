import {
  AsOfQuery,
  BalanceSheet,
  BooksAccounts,
  BooksQuery,
  CashFlow,
  Ledger,
  LedgerQuery,
  ProfitAndLoss,
  TrialBalance,
} from '@meradin/wire/books/books';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { allOutlets, spanOf } from '../reports/salesReports.ts';
import { accounts } from './accounts.ts';
import { balanceSheet, cashFlow, ledgerOf, profitAndLoss, trialBalance } from './statements.ts';

/** What can't be told of a part of the business is for those who may know of all its parts. */
function wholeBusiness(call: BusinessCall): Outlet[] {
  const all = allOutlets(call);
  return all.every(({ id }) => worksAt(call.user, id)) ? all : refuse(403, 'outlet_not_accessible');
}

const who = { can: 'report.accounting.view' } as const;

/** The books are a view of what the business has recorded anyway: there is nothing to enter, and nothing to differ. */
export const booksRoutes = resource('books', (route) => {
  route.get('/v1/accounting/accounts', { who, answer: BooksAccounts, aside: true }, () => ({
    accounts: accounts.map(({ systemPurpose: _purpose, ...account }) => account),
  }));
  route.get('/v1/accounting/pl', { who, query: BooksQuery, answer: ProfitAndLoss, aside: true }, (call) =>
    profitAndLoss(call.db, spanOf(call, call.query)),
  );
  route.get('/v1/accounting/cash-flow', { who, query: BooksQuery, answer: CashFlow, aside: true }, (call) =>
    cashFlow(call.db, {
      ...spanOf(call, call.query),
      ...(!call.query.outlet_id && { outlets: wholeBusiness(call) }),
    }),
  );
  route.get('/v1/accounting/ledger', { who, query: LedgerQuery, answer: Ledger, aside: true }, (call) =>
    ledgerOf(call.db, spanOf(call, call.query), call.query.account_id),
  );
  route.get(
    '/v1/accounting/balance-sheet',
    { who, query: AsOfQuery, answer: BalanceSheet, aside: true },
    (call) => balanceSheet(call.db, wholeBusiness(call), call.query.as_of),
  );
  route.get(
    '/v1/accounting/trial-balance',
    { who, query: AsOfQuery, answer: TrialBalance, aside: true },
    (call) => trialBalance(call.db, wholeBusiness(call), call.query.as_of),
  );
});
