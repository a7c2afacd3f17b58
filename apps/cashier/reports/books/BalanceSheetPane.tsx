/*
 * Shows a balance sheet for the end of a chosen month. The loaded report is turned into flat
 * statement rows, a head with its total followed by the accounts, for assets, liabilities and
 * equity in turn. BooksPane draws and exports these rows and opens the ledger of an account beside
 * them. The sum above tells the same in three figures: what is owned, what is owed, and what
 * remains.
 */
import type { BalanceSheet } from '@meradin/wire/books/books';
import { fetchBalanceSheet } from '../../api/books/books';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { ReportSum } from '../frame/ReportSum';
import { useMonthReport } from '../frame/useMonthReport';
import { accountRows } from './accountNames';
import { BooksPane } from './BooksPane';
import { head, statementColumns, total } from './statementFile';

/**
 * Made once, outside the component. That works because it takes the key of a text and not a
 * translated word.
 */
const columns = statementColumns('reports.books.col.amount');

/** What the business owns at the end of a month, and to whom it belongs. */
export function BalanceSheetPane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, name, period } = useMonthReport({
    id: 'balanceSheet',
    // A balance is the state at one day, so only the end of the period is asked for. The start
    // still matters for the ledgers opened from here.
    fetch: (_, { to }) => fetchBalanceSheet(to),
    // Equity and net income don't count here: without asset and liability lines the month is shown
    // as empty.
    isEmpty: ({ assets, liabilities }: BalanceSheet) => assets.length + liabilities.length === 0,
    isOfAll: true,
  });
  const { data } = load;
  // Net income belongs to no account, so its row is made by hand at the end of equity. It isn't
  // added again below: the last row is liabilities_total + equity_total, so 300 and 700 give 1000,
  // to be held against the assets.
  const rows = data
    ? [
        head('assets', t('reports.books.bs.assets'), data.assets_total),
        ...accountRows(data.assets, locale),
        head('liabilities', t('reports.books.bs.liabilities'), data.liabilities_total),
        ...accountRows(data.liabilities, locale),
        head('equity', t('reports.term.equity.name'), data.equity_total),
        ...accountRows(data.equity, locale),
        {
          key: 'income',
          kind: 'account' as const,
          name: t('reports.books.bs.income'),
          amounts: [data.net_income],
        },
        total('total', t('reports.books.bs.both'), data.liabilities_total + data.equity_total),
      ]
    : [];
  // Liabilities are negated so that the lines read as a subtraction: 1000 owned, -300 owed, 700
  // left.
  return (
    <BooksPane
      id="balanceSheet"
      load={load}
      tools={tools}
      days={{ from: period.from, to: period.to }}
      rows={rows}
      columns={columns}
      empty={t('reports.books.none', { month: name })}
      file={{ period: name, name: `neraca-${period.to}` }}
      sum={
        data && (
          <ReportSum
            label={t('reports.books.bs.ownedTpl', { day: dayLabel(data.as_of, locale) })}
            term="balanceSheet"
            value={data.assets_total}
            lines={[
              { label: t('reports.books.bs.liabilities'), value: -data.liabilities_total },
              { label: t('reports.books.bs.yours'), term: 'equity', value: data.equity_total, isTotal: true },
            ]}
          />
        )
      }
    />
  );
}
