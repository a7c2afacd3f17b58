import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { countDesk } from './countDesk';
import { inScope, useCounted, useShelves } from './countLines';

/** How far everybody has come together. */
export function CountProgress() {
  const t = useT();
  const theme = useThemeOnly();
  const open = useStore(countDesk, (desk) => desk.open);
  const shelves = useShelves();
  const counted = useCounted();
  const lines = inScope(shelves, open).flatMap((shelf) => shelf.lines);
  const n = lines.filter(({ key }) => counted.has(key)).length;
  const people = new Set([...counted.values()].flatMap(({ by }) => by || []));
  const label = [t('count.progressTpl', { n, total: lines.length }), [...people].join(', ')]
    .filter(Boolean)
    .join(' · ');
  const share = lines.length > 0 ? n / lines.length : 0;
  return (
    <View style={styles.progress}>
      <Text numberOfLines={1} style={[styles.label, { color: theme.textSub }]}>
        {label}
      </Text>
      <View style={[styles.track, { backgroundColor: theme.chipBorder }]}>
        <View style={[styles.bar, { backgroundColor: theme.brand, width: `${share * 100}%` }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: 6, paddingTop: 12, paddingBottom: 10, paddingHorizontal: 16 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  track: { height: 4, borderRadius: 2, overflow: 'hidden' },
  bar: { height: 4, borderRadius: 2 },
});
