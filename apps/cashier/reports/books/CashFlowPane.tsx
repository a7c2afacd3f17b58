/*
 * Shows the cash flow of a month, from the opening balance through each activity to the closing
 * balance. Lines with the same caption are added up into one row before BooksPane draws them. The
 * sum above gives the change over the month, worked out here from the two balances.
 */
import type { CashFlow } from '@meradin/wire/books/books';
import { fetchCashFlow } from '../../api/books/books';
import { useT } from '../../i18n/I18nProvider';
import { ReportSum } from '../frame/ReportSum';
import { useMonthReport } from '../frame/useMonthReport';
import { BooksPane } from './BooksPane';
import type { StatementRow } from './Statement';
import { head, statementColumns, total } from './statementFile';

const columns = statementColumns('reports.books.col.amount');

type Activity = CashFlow['activities'][number];

/** Lines of one kind together, in the order in which the first of each comes. */
export function byCaption(lines: Activity['lines']): { caption: string; codes: string; amount: number }[] {
  // A Set keeps the order of insertion, which gives the order of first appearance. Lines a 5, b 3,
  // a -2 become a with 3 and b with 3.
  const captions = [...new Set(lines.map(({ caption }) => caption))];
  return captions.map((caption) => {
    // Nothing is dropped on the way: amounts are added with their sign, and codes are joined in
    // the order of the lines, repeats included.
    const own = lines.filter((line) => line.caption === caption);
    const amount = own.reduce((sum, { amount_minor }) => sum + amount_minor, 0);
    return { caption, codes: own.map(({ code }) => code).join(', '), amount };
  });
}

/** Where the money of a month came from, and where it went. */
export function CashFlowPane() {
  const t = useT();
  const { load, tools, name, period } = useMonthReport({
    id: 'cashFlow',
    fetch: (_, { from, to }) => fetchCashFlow({ from, to }),
    // A month without movement still shows if there was money at its start; both have to be
    // missing for it to be empty.
    isEmpty: ({ activities, opening_minor }: CashFlow) =>
      opening_minor === 0 && activities.every(({ lines }) => lines.length === 0),
    isOfAll: true,
  });
  const { from, to } = period;
  const { data } = load;
  // From 100 to 80 the change is -20, which picks the text for less and keeps its minus sign. No
  // change at all takes the text for more.
  const change = data ? data.closing_minor - data.opening_minor : 0;
  // The key joins activity and caption, since the same caption may come under two activities and
  // would clash on its own. The head shows the report's own total for the activity, not a sum of
  // the rows made here.
  const activities = (data?.activities ?? []).flatMap(({ activity, lines, total: sum }): StatementRow[] => [
    head(activity, t(`reports.books.cf.activity.${activity}`), sum),
    ...byCaption(lines).map(({ caption, amount }) => ({
      key: `${activity} ${caption}`,
      kind: 'account' as const,
      name: t(`reports.books.cf.caption.${caption}`),
      amounts: [amount],
    })),
  ]);
  // Until data is there the statement gets no rows at all, rather than an opening and a closing of
  // zero.
  return (
    <BooksPane
      id="cashFlow"
      load={load}
      tools={tools}
      days={{ from, to }}
      rows={
        data
          ? [
              head('opening', t('reports.books.cf.opening'), data.opening_minor),
              ...activities,
              total('closing', t('reports.books.cf.closing'), data.closing_minor),
            ]
          : []
      }
      columns={columns}
      empty={t('reports.books.none', { month: name })}
      file={{ period: name, name: `arus-kas-${from}_${to}` }}
      sum={
        data && (
          <ReportSum
            label={t(change < 0 ? 'reports.books.cf.lessTpl' : 'reports.books.cf.moreTpl', { month: name })}
            term="cashFlow"
            value={change}
            lines={[
              { label: t('reports.books.cf.opening'), value: data.opening_minor },
              { label: t('reports.books.cf.closing'), value: data.closing_minor, isTotal: true },
            ]}
          />
        )
      }
    />
  );
}
