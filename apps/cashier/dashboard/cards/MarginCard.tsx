/*
 * Lists items with the margin that remains of each, coloured by how good it is. `useCard` loads
 * the report for the given source; `MissedCard` stands in while there is no data, and without any
 * net sales the card vanishes. The rows keep the order of the report, so "most" depends on how it
 * arrives.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { ItemMarginReport, ItemMarginRow } from '@meradin/wire/reports/itemMargin';
import { fetchItemMargin } from '../../api/reports/itemMargin';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { formatPercent1 } from '../../kit/format/percent';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { marginTone } from '../../reports/margin/marginTile';
import { rowMarginPct } from '../../reports/margin/rowMargin';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import { type CardSource, useCard } from './useCard';

const SHOWN = 6;

/** What remains of the items that bring in most. */
export function MarginCard({ source, onOpen }: { source: CardSource; onOpen: () => void }) {
  const t = useT();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const theme = useThemeOnly();
  const load = useCard<ItemMarginReport>('itemMargin', source, fetchItemMargin);
  if (!load.data) return <MissedCard title={t('dasbor.marginByItem')} load={load} />;
  // Items whose sales were all refunded drop out: 3 sold and 3 refunded is gone, 3 and 2 stays.
  // This happens before the cut to six, so they don't use up places.
  const sold = load.data.rows.filter(({ qty_sold, qty_refunded }) => qty_sold > qty_refunded);
  if (sold.length === 0) return null;
  const inks = { low: theme.tonesRose.fg, thin: theme.tonesGold.fg, good: theme.tonesGreen.fg };
  const nameOf = (row: ItemMarginRow) => sizedName(row.name_localized, row.variant_name, locale, row.name);
  return (
    <RowsCard
      testID="dasbor-margin-items"
      title={t('dasbor.marginByItem')}
      unit={t('reports.term.margin.name')}
      onOpen={onOpen}
    >
      {sold.slice(0, SHOWN).map((row, index) => {
        // Can be null; such a row is muted and never reaches `marginTone`.
        const pct = rowMarginPct(row);
        return (
          <CardRow
            key={`${row.item_variant_id} ${row.name}`}
            name={nameOf(row)}
            value={formatPercent1(pct, lang)}
            ink={pct === null ? theme.textMuted : inks[marginTone(pct)]}
            isFirst={index === 0}
          />
        );
      })}
    </RowsCard>
  );
}
