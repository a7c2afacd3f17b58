/*
 * Shows the last scan miss as an alert and, if the miss carries an unknown code, offers what can
 * be done with it: sell it once as an open item with the code as its note, or register it as a new
 * item with the code as its barcode. The miss comes from `useScanMiss`, so whoever places the band
 * only says how much room there is. Without a miss it draws nothing.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { sellOpenItem } from '../openItem/manualItem';
import { openSheet } from '../sheets';
import { useScanMiss } from './scanMiss';

/** Tells of a code that sold nothing, without getting in the way of whoever scans on. */
export function ScanMissBand({ narrow }: { narrow: boolean }) {
  const t = useT();
  const { tonesRose } = useThemeOnly();
  const miss = useScanMiss();
  const mayCreate = useCan('menu.item.create');
  // Stays below the hooks, since React needs the same ones in the same order on each draw, with or
  // without a miss.
  if (!miss) return null;
  const code = miss.unknownCode;
  // Only both actions together need a second row. Without the right to create items just one is
  // left, and it fits beside the text even where it is narrow.
  const hasTwoRows = narrow && mayCreate && code !== undefined;
  return (
    <View role="alert" style={[styles.band, hasTwoRows && styles.twoRows, { backgroundColor: tonesRose.bg }]}>
      <I.AlertTri size={18} color={tonesRose.fg} />
      <Text numberOfLines={2} style={[styles.text, hasTwoRows && styles.ownRow, { color: tonesRose.fg }]}>
        {miss.text}
      </Text>
      {code && (
        <Action
          label={t('shop.sellOnce')}
          onPress={() => sellOpenItem({ note: code })}
          color={tonesRose.fg}
        />
      )}
      {code && mayCreate && (
        <Action
          label={t('shop.register')}
          onPress={() => openSheet({ kind: 'quickItem', barcode: code })}
          color={tonesRose.fg}
        />
      )}
    </View>
  );
}

const Action = ({ label, onPress, color }: { label: string; onPress: () => void; color: string }) => (
  <Press onPress={onPress} style={styles.action}>
    <Text style={[styles.actionText, { color }]}>{label}</Text>
    <I.Chevron size={16} color={color} />
  </Press>
);

/**
 * `ownRow` gives the text at least 80% of the width, which leaves no room for the actions beside
 * it, so `flexWrap` moves them to the row below, at its right end.
 */
const styles = StyleSheet.create({
  band: {
    minHeight: 44,
    marginHorizontal: 8,
    marginBottom: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 14,
    borderRadius: 14,
  },
  twoRows: { flexWrap: 'wrap', justifyContent: 'flex-end', paddingTop: 10, rowGap: 0 },
  ownRow: { minWidth: '80%' },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  action: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 10 },
  actionText: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
});
