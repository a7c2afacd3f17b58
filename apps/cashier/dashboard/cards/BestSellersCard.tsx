/*
 * Lists the best sellers as rows of name and figure. `bestSellers` does the choosing and wording;
 * the card only lays out what it returns, in that order, and a missing `text` becomes an empty
 * value.
 */
import type { ItemSales } from '@meradin/wire/reports/salesReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { bestSellers } from '../../reports/sales/bestSellers';
import { CardRow } from './CardRow';
import { RowsCard } from './RowsCard';

export function BestSellersCard(props: { items: readonly ItemSales[]; onOpen: (() => void) | undefined }) {
  const t = useT();
  const locale = useLocale();
  return (
    <RowsCard
      testID="dasbor-items"
      title={t('ops.reports.topItems.title')}
      unit={t('dasbor.items.sold')}
      onOpen={props.onOpen}
    >
      {bestSellers(props.items, t, locale).map(({ key, name, text = '' }, index) => (
        <CardRow key={key} name={name} value={text} isFirst={index === 0} />
      ))}
    </RowsCard>
  );
}
