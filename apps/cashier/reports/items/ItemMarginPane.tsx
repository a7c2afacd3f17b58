/*
 * Shows the item margin report as a table with a sum above its figures. useDaysReport brings the
 * data, the chosen chip decides the order, and one list of columns serves both the table and the
 * file. Rows without a known cost stay in the list and in the revenue, but have no cost or profit,
 * and the sum rests on the costed sales alone. How many lack a cost is told in a note.
 */
import { pickLocalized, sizedName } from '@meradin/domain/catalog/localizedName';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import type { ItemMarginReport, ItemMarginRow } from '@meradin/wire/reports/itemMargin';
import { useState } from 'react';
import { fetchItemMargin } from '../../api/reports/itemMargin';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtIDR } from '../../kit/format/money';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum, SumHint, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { costlessText, missingCostCount } from '../margin/marginTile';
import { isCostKnown, isMissingCost, rowMarginPct } from '../margin/rowMargin';

type Row = ItemMarginRow;

const isEmpty = ({ rows }: ItemMarginReport) => rows.length === 0;
/**
 * What was sold less what came back: 5 sold and 2 refunded make 3. It falls below zero when
 * refunds outweigh sales.
 */
const quantityOf = ({ qty_sold, qty_refunded }: Row) => qty_sold - qty_refunded;
/**
 * Only a row with a weight unit gets a formatted text; for the others the empty or missing label
 * comes back as it is.
 */
const weightOf = (row: Row) =>
  row.weight_unit_label && formatWeighedQty(quantityOf(row), row.weight_unit_label);
/**
 * The estimated cost is a part of its own, not contained in cogs_minor, so both are needed.
 */
const costOf = ({ cogs_minor, estimated_cogs_minor }: Row) => cogs_minor + estimated_cogs_minor;

/**
 * Each gives the number to sort by, the largest first. An unknown profit or margin is minus
 * infinity, which puts it below even the worst loss. The keys are also the chips, in this order.
 */
const SORTS = {
  profit: (row: Row) => (isCostKnown(row) ? row.gross_profit_minor : Number.NEGATIVE_INFINITY),
  margin: (row: Row) => rowMarginPct(row) ?? Number.NEGATIVE_INFINITY,
  // 250 grams aren't more than ten shirts.
  qty: (row: Row) => row.times_sold ?? quantityOf(row),
  revenue: (row: Row) => row.revenue_minor,
};
type Sort = keyof typeof SORTS;

/**
 * Names the column that shows what is sorted by. phoneFigure finds it by comparing labels, so a
 * label changed only here or only in the columns leaves it undefined.
 */
const SORTED_BY: Record<Sort, string> = {
  profit: 'reports.margin.profit',
  margin: 'reports.margin.margin',
  qty: 'reports.margin.sold',
  revenue: 'reports.margin.revenue',
};

/** What each item leaves when its cost is paid. */
export function ItemMarginPane() {
  const t = useT();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const [sort, setSort] = useState<Sort>('profit');
  const { load, tools, file } = useDaysReport({ id: 'itemMargin', fetch: fetchItemMargin, isEmpty });
  const { data } = load;
  const by = SORTS[sort];
  // Sorts a copy, because sort would reorder the loaded data itself. Two rows without a figure
  // give minus infinity less minus infinity, which is NaN; like the 0 of equal rows it is falsy,
  // so the larger revenue decides.
  const rows = [...(data?.rows ?? [])].sort((a, b) => by(b) - by(a) || b.revenue_minor - a.revenue_minor);
  const nameOf = (row: Row) => sizedName(row.name_localized, row.variant_name, locale, row.name);
  const columns: readonly Column<Row>[] = [
    { label: 'reports.margin.item', kind: 'text', of: nameOf },
    {
      label: 'reports.margin.category',
      kind: 'text',
      of: (row) => pickLocalized(row.category_name_localized, locale, row.category_name ?? ''),
      onlyInFile: true,
    },
    { label: 'reports.margin.sold', kind: 'quantity', of: quantityOf, textOf: weightOf, yields: 2 },
    { label: 'reports.dead.unit', kind: 'text', of: (row) => row.weight_unit_label, onlyInFile: true },
    {
      label: 'reports.margin.revenue',
      kind: 'money',
      of: (row) => row.revenue_minor,
      yields: 3,
      hasTotal: true,
    },
    // Less the cost it is the profit, also at the end of the file.
    {
      label: 'reports.margin.costedSales',
      kind: 'money',
      // Say two rows have a revenue of 100 and 50, and only the first has a cost, 60. Revenue then
      // adds up to 150 but this column to 100, which less 60 is the profit of 40.
      of: (row) => (isCostKnown(row) ? row.revenue_minor : null),
      onlyInFile: true,
      hasTotal: true,
    },
    {
      label: 'reports.margin.cost',
      kind: 'money',
      // Null and not 0, which would pass for an item that costs nothing.
      of: (row) => (isCostKnown(row) ? costOf(row) : null),
      yields: 4,
      hasTotal: true,
    },
    { label: 'reports.margin.margin', kind: 'percent', of: rowMarginPct, yields: 1 },
    {
      label: 'reports.margin.profit',
      kind: 'money',
      of: (row) => (isCostKnown(row) ? row.gross_profit_minor : null),
      hasTotal: true,
    },
  ];
  const coverage = data?.cost_coverage;
  const uncosted = coverage ? missingCostCount(coverage) : 0;
  // Without costed sales there is no profit to tell, so the sum shows a text in place of the
  // amount and has no lines.
  const hasCosts = data !== null && data.costed_net_sales_minor > 0;
  // A profit of 30 on costed sales of 120 is 100 * 30 / 120 = 25 percent; the check also keeps the
  // division from being by zero. The cost line takes profit less sales, here -90, so that it and
  // the sales add up to the profit.
  const share =
    data && data.costed_net_sales_minor > 0
      ? formatPercent1((100 * data.costed_gross_profit_minor) / data.costed_net_sales_minor, lang)
      : '—';
  return (
    <TablePane
      id="itemMargin"
      load={load}
      tools={tools}
      file={file}
      empty={t('reports.margin.none')}
      filters={
        <ChipRow>
          {(Object.keys(SORTS) as Sort[]).map((each) => (
            <FilterChip
              key={each}
              label={t(`reports.margin.sort.${each}`)}
              active={sort === each}
              onPress={() => setSort(each)}
            />
          ))}
        </ChipRow>
      }
      rows={rows}
      columns={columns}
      phoneFigure={columns.find(({ label }) => label === SORTED_BY[sort])}
      keyOf={(row) => `${row.item_variant_id} ${row.name}`}
      noteOf={(row) => (isMissingCost(row) ? t(`reports.margin.status.${row.cogs_status}`) : undefined)}
      sum={
        data && (
          <ReportSum
            label={t('reports.term.grossProfit.name')}
            term="grossProfit"
            value={
              hasCosts
                ? data.costed_gross_profit_minor
                : t(uncosted > 0 ? 'dasbor.noCosts' : costlessText(data.cost_coverage))
            }
            note={!hasCosts && uncosted > 0 && <SumHint text={t('ops.reports.margin.notYet')} />}
            lines={
              !hasCosts
                ? []
                : [
                    { label: t('reports.margin.costedSales'), value: data.costed_net_sales_minor },
                    {
                      label: t('reports.term.hpp.name'),
                      term: 'hpp',
                      value: data.costed_gross_profit_minor - data.costed_net_sales_minor,
                    },
                    { label: t('reports.term.margin.name'), term: 'margin', value: share, isTotal: true },
                  ]
            }
          >
            {uncosted > 0 && (
              <SumNote
                title={t('reports.margin.uncostedTpl', { n: uncosted })}
                text={t('reports.margin.uncostedHint', {
                  amount: fmtIDR(coverage?.uncosted_revenue_minor ?? 0),
                })}
              />
            )}
          </ReportSum>
        )
      }
    />
  );
}
