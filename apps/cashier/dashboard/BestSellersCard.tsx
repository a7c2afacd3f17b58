/*
 * Turns item sales into a titled card of numbered rows. The words and locale of the current
 * language go to bestSellers, which makes the rows, and RankedRows draws them.
 */
import type { ItemSales } from '@meradin/wire/reports/salesReports';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { RankedRows } from '../reports/cards/RankedRows';
import { ReportCard } from '../reports/cards/ReportCard';
import { bestSellers } from '../reports/sales/bestSellers';
import { CardLink } from './CardLink';

export function BestSellersCard(props: { items: readonly ItemSales[]; onOpen: (() => void) | undefined }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  // Undefined leaves the card's head without a link; the rows are shown either way.
  const { onOpen } = props;
  return (
    <ReportCard
      testID="dasbor-items"
      title={t('ops.reports.topItems.title')}
      trailing={onOpen && <CardLink label={t('dasbor.items.all')} onPress={onOpen} />}
    >
      <RankedRows numbered rows={bestSellers(props.items, t, locale)} />
    </ReportCard>
  );
}
