/*
 * Fetches the profit and loss of the chosen month and outlet and lays it out as statement rows
 * with a summary above them. useMonthReport supplies the loaded data, the period and the outlet;
 * the rows and the sum are derived from that data on each render and handed to BooksPane. Until
 * there is data, the rows are empty and no sum is shown.
 */
import type { ProfitAndLoss } from '@meradin/wire/books/books';
import { fetchPl } from '../../api/books/books';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { useMonthReport } from '../frame/useMonthReport';
import { useReportLead } from '../frame/useReportLead';
import { accountRows } from './accountNames';
import { BooksPane } from './BooksPane';
import { head, statementColumns, total } from './statementFile';

/**
 * One label makes one money column, which matches the single amount that each row below carries.
 * Built once, so the array stays the same between renders.
 */
const columns = statementColumns('reports.books.col.amount');

/**
 * Code looked for among the expenses; a positive amount on it holds back the note about items
 * without a cost.
 */
const INGREDIENTS = '64001';

/** What a month has earned, and what it has cost. */
export function PlPane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, name, period, outletId, outletName } = useMonthReport({
    id: 'pl',
    fetch: ({ outletId: outlet }, { from, to }) => fetchPl({ from, to, outletId: outlet }),
    // Judged by lines and not by sums: a month whose revenue and costs cancel out to 0 still has
    // something to show.
    isEmpty: (pl: ProfitAndLoss) => pl.revenue.length + pl.cogs.length + pl.expenses.length === 0,
  });
  const { from, to } = period;
  const leadTo = useReportLead(period);
  const { data } = load;
  // What no item has as its cost stands there as shopping that nothing was sold of.
  const knowsShopping = data?.expenses.some(({ code, amount }) => code === INGREDIENTS && amount > 0);
  // The order is that of the statement: each heading carries the sum of its section, gross profit
  // follows the cost of goods, and net income closes. The sums are taken from the report as they
  // come and are not added up here.
  const rows = data
    ? [
        head('revenue', t('reports.books.pl.revenue'), data.revenue_total),
        ...accountRows(data.revenue, locale),
        head('cogs', t('reports.books.pl.cogs'), data.cogs_total),
        ...accountRows(data.cogs, locale),
        total('gross', t('reports.books.pl.grossProfit'), data.gross_profit),
        head('expenses', t('reports.books.pl.expenses'), data.expenses_total),
        ...accountRows(data.expenses, locale),
        total('net', t('reports.books.pl.netIncome'), data.net_income),
      ]
    : [];
  // Costs are negated for the summary only, so that its lines add up towards net income: a
  // cogs_total of 12,000 stands there as -12,000 but stays positive in the rows.
  return (
    <BooksPane
      id="pl"
      load={load}
      tools={tools}
      days={{ from, to, outletId }}
      rows={rows}
      columns={columns}
      empty={t('reports.books.none', { month: name })}
      file={{ period: name, name: `laba-rugi-${from}_${to}`, outlet: outletName }}
      sum={
        data && (
          <ReportSum
            label={t('reports.books.pl.netOfTpl', { month: name })}
            term="netIncome"
            value={data.net_income}
            lines={[
              { label: t('reports.books.pl.revenue'), value: data.revenue_total },
              { label: t('reports.books.pl.cogs'), term: 'hpp', value: -data.cogs_total },
              { label: t('reports.books.pl.expenses'), value: -data.expenses_total },
            ]}
          >
            {data.uncosted.count > 0 && !knowsShopping && (
              <SumNote
                title={t('reports.margin.uncostedTpl', { n: data.uncosted.count })}
                text={t('reports.books.pl.costIncomplete', { amount: fmtIDR(data.uncosted.revenue_minor) })}
                onPress={leadTo('itemMargin')}
              />
            )}
          </ReportSum>
        )
      }
    />
  );
}
