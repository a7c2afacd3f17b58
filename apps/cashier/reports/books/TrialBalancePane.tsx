/*
 * Shows the balance of each account at the end of the chosen month, grouped by type, with debit
 * and credit side by side. The accounts come in one flat list from useMonthReport and are sorted
 * into groups here, while both totals are taken from the report as they are. Rows, columns and the
 * summary then go to BooksPane.
 */
import type { AccountType, TrialBalance } from '@meradin/wire/books/books';
import { fetchTrialBalance } from '../../api/books/books';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ReportSum } from '../frame/ReportSum';
import { useMonthReport } from '../frame/useMonthReport';
import { accountName } from './accountNames';
import { BooksPane } from './BooksPane';
import type { StatementRow } from './Statement';
import { head, statementColumns, total } from './statementFile';

/**
 * Debit before credit; the amounts of each row below have to keep this order, since a column picks
 * its amount by position.
 */
const columns = statementColumns('reports.books.col.debit', 'reports.books.col.credit');

/**
 * Sets the order of the groups. An account whose type is not in this list would get no row, though
 * the totals would not change.
 */
const TYPES: readonly AccountType[] = ['asset', 'liability', 'equity', 'revenue', 'expense'];

/** All accounts at the end of a month, on the side on which they stand. */
export function TrialBalancePane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, name, period } = useMonthReport({
    id: 'trialBalance',
    // Only the last day of the period is asked for, since balances are taken as of a day. The
    // outlet is not used.
    fetch: (_, { to }) => fetchTrialBalance(to),
    isEmpty: ({ accounts }: TrialBalance) => accounts.length === 0,
    isOfAll: true,
  });
  const { data } = load;
  // flatMap lets a type without accounts return an empty list and so leave out its heading too.
  // Headings carry null on both sides, which prints as blank where 0 would print a dash.
  const groups = TYPES.flatMap((type): StatementRow[] => {
    const own = data?.accounts.filter((account) => account.type === type) ?? [];
    if (own.length === 0) return [];
    return [
      head(type, t(`reports.books.type.${type}`), null, null),
      ...own.map((account) => ({
        key: account.id,
        kind: 'account' as const,
        code: account.code,
        name: accountName(account, locale),
        amounts: [account.debit, account.credit],
      })),
    ];
  });
  // Also true while nothing is loaded, as both sides are then undefined; it is read only where
  // `data` exists.
  const isBalanced = data?.debit_total === data?.credit_total;
  return (
    <BooksPane
      id="trialBalance"
      load={load}
      tools={tools}
      days={{ from: period.from, to: period.to }}
      rows={data ? [...groups, total('total', t('reports.total'), data.debit_total, data.credit_total)] : []}
      columns={columns}
      empty={t('reports.books.none', { month: name })}
      file={{ period: name, name: `neraca-saldo-${period.to}` }}
      sum={
        data && (
          <ReportSum
            label={t('reports.term.trialBalance.name')}
            term="trialBalance"
            value={t(isBalanced ? 'reports.books.tb.balanced' : 'reports.books.tb.differs')}
            lines={[
              { label: t('reports.books.col.debit'), value: data.debit_total },
              { label: t('reports.books.col.credit'), value: data.credit_total },
            ]}
          />
        )
      }
    />
  );
}
