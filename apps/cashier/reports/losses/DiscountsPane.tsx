/*
 * Shows the discounts given in a period, one row per offer and one for those given by hand, with
 * the totals beside them. useDaysReport brings rows and totals in one answer; the table draws the
 * rows, and the sum sets the discount against the value of the goods.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { DiscountReport, DiscountRow } from '@meradin/wire/reports/lossReports';
import { fetchDiscounts } from '../../api/reports/lossReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

const isEmpty = ({ totals }: DiscountReport) => totals.given_minor === 0;

/** What was taken off the sales, by offers and by hand. */
export function DiscountsPane() {
  const t = useT();
  const lang = useCurrentLang();
  const { load, tools, file } = useDaysReport({ id: 'discounts', fetch: fetchDiscounts, isEmpty });
  // No promotion_id means a discount by hand. An offer that has an id but no name left passes an
  // empty set of names, so the fallback text for a gone offer is used.
  const nameOf = ({ promotion_id, name_localized }: DiscountRow) =>
    promotion_id === null
      ? t('reports.discounts.byHand')
      : pickLocalized(name_localized ?? {}, langToLocale(lang), t('reports.discounts.gone'));
  const columns: readonly Column<DiscountRow>[] = [
    { label: 'reports.discounts.offer', kind: 'text', of: nameOf },
    { label: 'reports.discounts.bills', kind: 'count', of: ({ count }) => count, yields: 1 },
    {
      label: 'reports.discounts.average',
      kind: 'money',
      // Rounded to whole minor units: 10000 over 3 bills gives 3333. The floor of 1 keeps a count
      // of 0 from dividing by zero.
      of: ({ count, given_minor }) => Math.round(given_minor / Math.max(1, count)),
      yields: 2,
    },
    { label: 'reports.discounts.given', kind: 'money', of: ({ given_minor }) => given_minor, hasTotal: true },
  ];
  // Until data is there, rows is an empty list and totals undefined, which leaves out the sum. The
  // share in it is floored like the average: 5000 off goods of 200000 makes 2.5 percent.
  const { rows = [], totals } = load.data ?? {};
  return (
    <TablePane
      id="discounts"
      load={load}
      tools={tools}
      file={file}
      empty={t('reports.discounts.none')}
      rows={rows}
      columns={columns}
      keyOf={({ promotion_id }) => promotion_id ?? 'byHand'}
      sum={
        totals && (
          <ReportSum
            label={t('reports.term.discount.name')}
            term="discount"
            value={totals.given_minor}
            lines={[
              { label: t('reports.discounts.bills'), value: fmtCount(totals.count) },
              ...(totals.reversed_count > 0
                ? [{ label: t('reports.discounts.reversed'), value: fmtCount(totals.reversed_count) }]
                : []),
              { label: t('reports.discounts.goods'), value: totals.goods_minor },
              {
                label: t('reports.discounts.share'),
                value: formatPercent1((100 * totals.given_minor) / Math.max(1, totals.goods_minor), lang),
              },
            ]}
          />
        )
      }
    />
  );
}
