/*
 * Loads goods that haven't sold for at least 30 days and lists up to five of them with quantity,
 * idle time and the money tied up. Until there is data, `MissedCard` stands in and gets the whole
 * `load`; a count of zero removes the card.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { DeadStock, DeadStockRow } from '@meradin/wire/reports/stockMoney';
import { fetchDeadStock } from '../../api/reports/stockMoney';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { fmtStock } from '../../kit/format/quantity';
import { useReport } from '../../reports/load/useReport';
import { requestReport } from '../../shell/reportRequest';
import { CardNote } from './CardNote';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import type { StockCardProps } from './StockValueCard';

const SHOWN = 5;
const isEmpty = () => false;

/** What lies on the shelves and doesn't sell. */
export function DeadStockCard({ outletId, at, follows }: StockCardProps) {
  const t = useT();
  const locale = useLocale();
  // The same object goes to `useReport` and to the fetch, so the two can't ask for different
  // things.
  const params = { outletId, minIdleDays: 30, limit: SHOWN };
  const load = useReport<DeadStock>({
    id: 'deadStock',
    params,
    isEmpty,
    follows,
    fetch: () => fetchDeadStock(params),
  });
  const { data } = load;
  if (!data)
    return <MissedCard title={[t('dasbor.stock.dead'), at].filter(Boolean).join(', ')} load={load} />;
  // Emptiness is judged here by the full count, as `isEmpty` above never reports it.
  if (data.count === 0) return null;
  const nameOf = (row: DeadStockRow) =>
    sizedName(row.name_localized, row.variant_name, locale, row.item_name);
  // The head shows the tied-up money as long as at least one item has a known cost. With 4 items
  // and 4 uncosted it falls back to the number 4, since a sum would cover none of them.
  return (
    <RowsCard
      testID="dasbor-dead-stock"
      title={[t('dasbor.stock.dead'), at].filter(Boolean).join(', ')}
      unit={
        data.count > data.uncosted_count
          ? fmtIDR(data.tied_up_value_minor)
          : t('dasbor.stock.countTpl', { n: data.count })
      }
      onOpen={() => requestReport({ id: 'deadStock' })}
    >
      {data.rows.map((row, index) => (
        <CardRow
          key={row.item_variant_id}
          name={nameOf(row)}
          more={t(row.days_since_last_sale === null ? 'dasbor.stock.neverTpl' : 'dasbor.stock.idleTpl', {
            qty: fmtStock(row.on_hand, row.unit),
            days: row.idle_days,
          })}
          value={row.tied_up_value_minor === null ? '—' : fmtNum(row.tied_up_value_minor)}
          isFirst={index === 0}
        />
      ))}
      <CardNote uncosted={data.uncosted_count} />
    </RowsCard>
  );
}
