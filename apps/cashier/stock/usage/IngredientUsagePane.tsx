/*
 * Shows how much of each ingredient was used over the chosen days, as a table with a sum.
 * useDaysReport fetches the figures, and its load, tools and file go on to TablePane as they are.
 * The columns are plain data whose `of` picks or works out a value from a row. Rows without a
 * known cost stay in the table with a note, and their number stands with the total.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { IngredientUsage, UsedIngredient } from '@meradin/wire/reports/lossReports';
import { fetchIngredientUsage } from '../../api/reports/lossReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../../reports/frame/columns';
import { ReportSum, SumNote } from '../../reports/frame/ReportSum';
import { TablePane } from '../../reports/frame/TablePane';
import { useDaysReport } from '../../reports/frame/useDaysReport';
import { stockText } from '../stockTexts';

const isEmpty = ({ rows }: IngredientUsage) => rows.length === 0;

/** What the sales took from the shelf by their recipes. */
export function IngredientUsagePane() {
  const t = useT();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const { load, tools, file } = useDaysReport({
    id: 'ingredientUsage',
    fetch: fetchIngredientUsage,
    isEmpty,
  });
  // As long as there is no data, these defaults let the columns and the sum be built all the same.
  const { rows = [], total_value_minor: total = 0, uncosted_count: uncosted = 0 } = load.data ?? {};
  const nameOf = (row: UsedIngredient) => sizedName(row.item_name, row.variant_name, locale);
  const columns: readonly Column<UsedIngredient>[] = [
    { label: 'reports.usage.item', kind: 'text', of: nameOf },
    {
      label: 'reports.usage.used',
      kind: 'text',
      // One text for amount and unit together; the two columns after this one give them apart, the
      // amount as a number.
      of: ({ qty, unit }) => stockText(t, Number(qty), unit),
      yields: 1,
    },
    { label: 'reports.usage.qty', kind: 'quantity', of: ({ qty }) => Number(qty), onlyInFile: true },
    { label: 'reports.usage.unit', kind: 'text', of: ({ unit }) => unit, onlyInFile: true },
    {
      label: 'reports.usage.share',
      kind: 'text',
      // A value of 2,500 in a total of 10,000 gives 100 × 2,500 / 10,000 = 25. The total counts as
      // at least 1, so a total of 0 never becomes a division by zero.
      of: ({ value_minor }) => formatPercent1((100 * value_minor) / Math.max(1, total), lang),
      yields: 2,
    },
    { label: 'reports.usage.value', kind: 'money', of: ({ value_minor }) => value_minor, hasTotal: true },
  ];
  return (
    <TablePane
      id="ingredientUsage"
      load={load}
      tools={tools}
      file={file}
      empty={t('reports.usage.none')}
      rows={rows}
      columns={columns}
      keyOf={({ item_variant_id }) => item_variant_id}
      noteOf={({ is_uncosted }) => (is_uncosted ? t('reports.usage.uncosted') : undefined)}
      sum={
        <ReportSum label={t('reports.usage.total')} term="hpp" value={total}>
          {uncosted > 0 && (
            <SumNote
              title={t('reports.usage.uncostedTpl', { n: uncosted })}
              text={t('reports.usage.uncostedHint')}
            />
          )}
        </ReportSum>
      }
    />
  );
}
