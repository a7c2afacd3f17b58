import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { outletDayTime } from '../../kit/format/days';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { countDesk } from './countDesk';
import { useCounted, useCountShare } from './countLines';

/** How far everybody has come together, and since when: somebody may have been called away weeks ago. */
export function CountProgress() {
  const t = useT();
  const theme = useThemeOnly();
  const { n, total } = useCountShare();
  const counted = useCounted();
  const people = new Set([...counted.values()].flatMap(({ by }) => by || []));
  const locale = useLocale();
  const open = useStore(countDesk, (desk) => desk.open);
  const when = open ? outletDayTime(open.opened_at, outletUtcOffsetMin(open.outlet_id), locale) : '';
  const who = [...people].join(', ') || open?.opened_by;
  const label = [t('count.progressTpl', { n, total, when }), who].filter(Boolean).join(' · ');
  const share = total > 0 ? n / total : 0;
  return (
    <View style={styles.progress}>
      <SubText numberOfLines={2} style={styles.label}>
        {label}
      </SubText>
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
