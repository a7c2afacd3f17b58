/*
 * Shows the value of the stock by category, with the share of each in the total. The outlet choice
 * of the reports decides what is loaded: one outlet, or all of them together. The answer feeds the
 * rows, the shares and the sum, while today's date goes to the exported file as its day, since
 * this report covers a moment and not a period.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { InventoryValuation } from '@meradin/wire/reports/stockMoney';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { fetchInventoryValuation } from '../../api/reports/stockMoney';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { OutletChoice, useAllKey, useReportOutlet, useReportOutletName } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';

type Category = InventoryValuation['categories'][number];

/**
 * Goods without a known cost count, too. Stock of 0 costed and 3 uncosted items has no value to
 * show but isn't empty, and the sum then tells of the 3.
 */
const isEmpty = (value: InventoryValuation) => value.costed_sku_count + value.uncosted_sku_count === 0;

/** How much money stands on the shelves, and in what. */
export function StockValuePane() {
  const t = useT();
  const allKey = useAllKey();
  const lang = useCurrentLang();
  const today = useShownToday();
  const outletId = useReportOutlet();
  const outletName = useReportOutletName();
  // Stays undefined when the choice names no single outlet; the sum then shows the text for all
  // outlets instead of a name.
  const outlet = useOutlets().find(({ id }) => id === outletId);
  const load = useReport({
    id: 'stockValue',
    params: { outletId },
    isEmpty,
    fetch: () => fetchInventoryValuation(outletId),
  });
  const { data } = load;
  // Zero until the report has loaded, so the columns can be built before there is any data.
  const total = data?.total_value_minor ?? 0;
  // Goods that belong to no category arrive without a name and get a translated one. The result is
  // the row's key as well as its text, so keys change with the language.
  const nameOf = ({ name_localized }: Category) =>
    name_localized ? pickLocalized(name_localized, langToLocale(lang), '') : t('dasbor.stock.uncategorized');
  const columns: readonly Column<Category>[] = [
    { label: 'reports.margin.category', kind: 'text', of: nameOf },
    {
      label: 'reports.usage.share',
      kind: 'text',
      // The floor of 1 guards the division: with a total of 0, a value of 0 gives 0 percent and
      // not NaN. Otherwise 250,000 of 1,000,000 gives 25.
      of: ({ value_minor }) => formatPercent1((100 * value_minor) / Math.max(1, total), lang),
      yields: 1,
    },
    { label: 'reports.usage.value', kind: 'money', of: ({ value_minor }) => value_minor, hasTotal: true },
  ];
  return (
    <TablePane
      id="stockValue"
      load={load}
      tools={<OutletChoice />}
      file={{ period: t('reports.item.stockValue').toLowerCase(), days: today, outlet: outletName }}
      empty={t('reports.stockValue.none')}
      rows={data?.categories ?? []}
      columns={columns}
      keyOf={nameOf}
      sum={
        data && (
          <ReportSum
            label={t('reports.item.stockValue')}
            value={total}
            lines={[
              { label: t('reports.dead.outlet'), value: outlet?.name ?? t(allKey) },
              { label: t('reports.dead.items'), value: fmtCount(data.costed_sku_count) },
              ...(data.uncosted_sku_count > 0
                ? [{ label: t('reports.dead.uncosted'), value: fmtCount(data.uncosted_sku_count) }]
                : []),
            ]}
          />
        )
      }
    />
  );
}
