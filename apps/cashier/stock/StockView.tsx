import { useDeferredValue, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { getCachedInventoryLevels } from '../api/stock/inventoryLevels';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { FilterChip } from '../kit/controls/FilterChip';
import { SearchBox } from '../kit/form/SearchBox';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useStock } from '../till/menu/useStock';
import { StockSheet } from './StockSheet';
import { StockTableRow } from './StockTableRow';
import { type StockRow, stockRows } from './stockRows';

type Filter = 'all' | 'short' | 'uncounted';

const isIn = (row: StockRow, filter: Filter) =>
  filter === 'all' ||
  (filter === 'short' ? row.class === 'out' || row.class === 'low' : row.class === 'uncounted');

/** How many there are of everything that is counted, and what to buy. */
export function StockView() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { itemsById } = useCatalog();
  const stock = useStock();
  const outletId = useTillPairing()?.outletId ?? '';
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<Filter>('all');
  const [openId, setOpenId] = useState<string | null>(null);
  const rows = useMemo(
    () => (stock.size ? stockRows(getCachedInventoryLevels(outletId) ?? [], itemsById, locale) : []),
    [stock, outletId, itemsById, locale],
  );
  const wanted = useDeferredValue(query.trim().toLowerCase());
  const shown = rows.filter((row) => isIn(row, filter) && row.name.toLowerCase().includes(wanted));
  const open = rows.find(({ variantId }) => variantId === openId);
  const chip = (id: Filter, label: string, dot?: string) => (
    <FilterChip
      label={label}
      count={rows.filter((row) => isIn(row, id)).length}
      active={filter === id}
      dot={dot}
      onPress={() => setFilter(id)}
    />
  );
  return (
    <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
      <View style={styles.head}>
        <SearchBox value={query} onChange={setQuery} label={t('stock.search')} />
        <View style={styles.chips}>
          {chip('all', t('stock.filter.all'))}
          {chip('short', t('stock.filter.short'), theme.tonesGold.border)}
          {chip('uncounted', t('stock.filter.uncounted'))}
        </View>
      </View>
      <FlatList
        data={shown}
        keyExtractor={({ variantId }) => variantId}
        renderItem={({ item }) => <StockTableRow row={item} onPress={setOpenId} />}
        style={styles.list}
        contentContainerStyle={styles.rows}
        ListEmptyComponent={
          <Text style={[styles.empty, { color: theme.textMuted }]}>
            {t(rows.length ? 'stock.noneFound' : 'stock.empty')}
          </Text>
        }
      />
      {open && <StockSheet key={open.variantId} row={open} onClose={() => setOpenId(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  tray: {
    flex: 1,
    minHeight: 0,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 12 },
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  list: { flex: 1 },
  rows: { paddingHorizontal: 12, paddingBottom: 16, gap: 6 },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
