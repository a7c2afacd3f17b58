import { ScrollView, StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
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
        <SearchField query={sales.query} hint={t(HINTS[vertical])} onChange={sales.setQuery} />
        <SegmentedTabs
          fullWidth={isNarrow}
          segments={segments}
          value={sales.period}
          onChange={sales.setPeriod}
        />
      </View>
      {sales.filters.length > 1 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.chips}
          contentContainerStyle={styles.chipRow}
        >
          {sales.filters.map(({ id, labelKey }) => (
            <FilterChip
              key={id}
              label={t(labelKey)}
              active={id === sales.filter.id}
              onPress={() => sales.setFilter(id)}
            />
          ))}
        </ScrollView>
      )}
    </>
  );
}

function SearchField(props: { query: string; hint: string; onChange: (text: string) => void }) {
  const { query, hint, onChange } = props;
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.search}>
      <TextField
        purpose="search"
        onTray
        prefixIcon={I.Search}
        value={query}
        onChangeText={onChange}
        placeholder={hint}
        accessibilityLabel={hint}
      />
      {query !== '' && (
        <Press label={t('till.clearSearch')} onPress={() => onChange('')} style={styles.clear}>
          <I.X size={18} color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8, paddingHorizontal: 16 },
  inRow: { flexDirection: 'row', alignItems: 'center' },
  search: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
  clear: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chips: { flexGrow: 0, flexShrink: 0 },
  chipRow: { gap: 8, paddingHorizontal: 16 },
});
