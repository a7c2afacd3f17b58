/*
 * Shows what the stock of one outlet is worth, with the sum in the head and the categories from
 * valueRows below. The number of items without a cost goes to CardNote.
 */
import type { InventoryValuation } from '@meradin/wire/reports/stockMoney';
import { fetchInventoryValuation } from '../../api/reports/stockMoney';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { useReport } from '../../reports/load/useReport';
import { CardNote } from './CardNote';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import { valueRows } from './valueRows';

export interface StockCardProps {
  /** Stock is told of one outlet, never of all together. */
  outletId: string;
  /** Its name, beside figures of all the others. */
  at: string | undefined;
  follows: unknown;
}

/**
 * An outlet without stock is told by its counts further down, so no answer is called empty here.
 */
const isEmpty = () => false;
const signed = (amount: number) => (amount < 0 ? `−${fmtNum(-amount)}` : fmtNum(amount));

/** How much money stands on the shelves, and in what. */
export function StockValueCard({ outletId, at, follows }: StockCardProps) {
  const t = useT();
  const locale = useLocale();
  // Only the outlet is in the params: the days chosen for the rest of the page have no say in this
  // value.
  const load = useReport<InventoryValuation>({
    id: 'stockValue',
    params: { outletId },
    isEmpty,
    follows,
    fetch: () => fetchInventoryValuation(outletId),
  });
  const { data } = load;
  if (!data)
    return <MissedCard title={[t('dasbor.stock.value'), at].filter(Boolean).join(', ')} load={load} />;
  // Items without a cost count as stock too. With 0 costed and 4 uncosted the card is drawn, and
  // its head says that there are no costs instead of a sum; only 0 and 0 draw nothing.
  if (data.costed_sku_count + data.uncosted_sku_count === 0) return null;
  return (
    <RowsCard
      testID="dasbor-stock-value"
      title={[t('dasbor.stock.value'), at].filter(Boolean).join(', ')}
      unit={data.costed_sku_count > 0 ? fmtIDR(data.total_value_minor) : t('dasbor.noCosts')}
    >
      {valueRows(data, locale, t).map(({ name, value }, index) => (
        <CardRow key={name} name={name} value={signed(value)} isFirst={index === 0} />
      ))}
      <CardNote uncosted={data.uncosted_sku_count} />
    </RowsCard>
  );
}
