import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtStock } from '../kit/format/quantity';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { StockClass, StockRow } from './stockRows';

const toneOf = (theme: CashierTheme, kind: StockClass) =>
  ({ out: theme.tonesRose, low: theme.tonesGold, ok: theme.tonesGreen, uncounted: theme.tonesSteel })[kind];

export const StockTableRow = memo(function StockTableRow(props: {
  row: StockRow;
  onPress: (variantId: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { row } = props;
  const state = t(`stock.class.${row.class}`);
  const quantity = row.class === 'uncounted' ? '—' : fmtStock(row.quantity, row.unit);
  const name = row.size ? `${row.name} · ${row.size}` : row.name;
  return (
    <Press
      label={`${name}, ${state}, ${quantity}`}
      onPress={() => props.onPress(row.variantId)}
      style={[styles.row, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <View style={[styles.dot, { backgroundColor: toneOf(theme, row.class).border }]} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text style={[styles.state, { color: theme.textMuted }]}>
          {row.minimum > 0 && row.class !== 'uncounted'
            ? t('stock.withMinimumTpl', { state, minimum: fmtStock(row.minimum, row.unit) })
            : state}
        </Text>
      </View>
      <Text style={styles.quantity}>{quantity}</Text>
    </Press>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  state: { fontSize: 13, lineHeight: 18 },
  quantity: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
