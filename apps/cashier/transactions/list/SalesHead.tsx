import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { ListSearch } from '../../kit/form/ListSearch';
import { useShift } from '../../shift/ShiftContext';
import type { TxPeriod } from '../api/txPeriod';
import type { Sales } from './useSales';

const PERIODS: readonly TxPeriod[] = ['shift', 'today', 'yesterday', '7d'];
/** Goods come back weeks later. */
const SHOP_PERIODS: readonly TxPeriod[] = ['shift', 'today', '7d', '30d'];

const HINTS = { fnb: 'tx.search', retail: 'tx.searchGoods', service: 'tx.searchServices' } as const;

/** What somebody remembers of a sale, when it was, and of what kind. */
export function SalesHead({ sales, isNarrow }: { sales: Sales; isNarrow: boolean }) {
  const t = useT();
  const hasShift = useShift().shift !== null;
  const vertical = useTillOutlet()?.vertical ?? 'fnb';
  const isShop = vertical === 'retail';
  const segments = (isShop ? SHOP_PERIODS : PERIODS)
    .filter((id) => id !== 'shift' || hasShift)
    .map((id) => ({
      id,
      label: t(`tx.period.${id}`),
    }));
  return (
    <>
      <View style={[styles.head, !isNarrow && styles.inRow]}>
        <ListSearch
          value={sales.query}
          onChange={sales.setQuery}
          label={t(HINTS[vertical])}
          hint={isNarrow ? t('rules.search') : undefined}
        />
        <SegmentedTabs
          fullWidth={isNarrow}
          segments={segments}
          value={sales.period}
          onChange={sales.setPeriod}
        />
      </View>
      {sales.filters.length > 1 && (
        <ChipRow inset={16}>
          {sales.filters.map(({ id, labelKey, label }) => (
            <FilterChip
              key={id}
              label={label ?? t(labelKey)}
              active={id === sales.filter.id}
              onPress={() => sales.setFilter(id)}
            />
          ))}
        </ChipRow>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8, paddingHorizontal: 16 },
  inRow: { flexDirection: 'row', alignItems: 'center' },
});
