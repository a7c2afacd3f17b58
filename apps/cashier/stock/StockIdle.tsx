import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { getCachedInventoryLevels } from '../api/stock/inventoryLevels';
import { useCostAccess } from '../catalog/costAccess';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Rupiah } from '../kit/text/Rupiah';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useStore } from '../platform/createStore';
import { useOnItsWay } from './receive/useOnItsWay';
import { SaveStockButton } from './SaveStockButton';
import { readyEntries, stockDraft } from './stockDraft';
import type { StockRow } from './stockRows';
import { isIn } from './stockRows';
import { leftText, stockLine } from './stockTexts';

const SHOWN = 5;

/** Beside the list while nothing is chosen: what to buy first. */
export function StockIdle(props: { rows: readonly StockRow[]; onPick: (row: StockRow) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const coming = useOnItsWay();
  const short = props.rows.filter((row) => isIn(row, 'short')).slice(0, SHOWN);
  const uncounted = props.rows.filter((row) => isIn(row, 'uncounted')).length;
  const hasEntries = readyEntries(useStore(stockDraft)).length > 0;
  return (
    <View style={styles.pane}>
      <Text role="heading" style={styles.title}>
        {short.length > 0
          ? t('stock.idle.short')
          : uncounted > 0
            ? t('stock.idle.uncountedTpl', { n: uncounted })
            : t('stock.idle.fine')}
      </Text>
      {short.map((row) => (
        <Press
          key={row.itemId}
          onPress={() => props.onPick(row)}
          style={[styles.pick, { backgroundColor: theme.chip }]}
        >
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {row.name}
            </Text>
            <Text
              numberOfLines={1}
              style={[styles.line, { color: row.class === 'out' ? theme.tonesRose.fg : theme.tonesGold.fg }]}
            >
              {[stockLine(t, row), coming(row.sizes, row.unit)].filter(Boolean).join(' · ')}
            </Text>
          </View>
          <Text style={styles.figure}>{leftText(t, row)}</Text>
          <I.Chevron size={18} color={theme.textMuted} />
        </Press>
      ))}
      <SubText style={[styles.hint, styles.how]}>{t('stock.idle.hint')}</SubText>
      <View style={styles.rest} />
      <StockValue />
      {hasEntries && <SaveStockButton />}
    </View>
  );
}

/** For whoever sees costs. */
function StockValue() {
  const t = useT();
  const outletId = useTillPairing()?.outletId ?? '';
  const isVisible = useCostAccess().visible;
  const values = (getCachedInventoryLevels(outletId) ?? []).map((level) => level.stock_value_minor ?? 0);
  const total = values.reduce((sum, value) => sum + value, 0);
  if (!isVisible || total === 0) return null;
  return (
    <View style={styles.value}>
      <SubText style={styles.hint}>{t('stock.value')}</SubText>
      <Rupiah amount={total} style={styles.figure} />
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, gap: 8, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 12 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', marginBottom: 4 },
  hint: { fontSize: 14, lineHeight: 20 },
  how: { marginTop: 4 },
  pick: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  line: { fontSize: 13, lineHeight: 17, fontWeight: '600' },
  figure: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  rest: { flex: 1 },
  value: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', paddingVertical: 8 },
});
